using MessagePack;
using MessagePack.Formatters;

namespace Orvane.Protocol;

/// <summary>Knows every record, every list of them and the few simple things that travel alone. Nothing else is packed or unpacked.</summary>
internal sealed class RecordResolver : IFormatterResolver
{
    public static readonly RecordResolver Instance = new();

    public IMessagePackFormatter<T> GetFormatter<T>() => (IMessagePackFormatter<T>?)Of<T>.Formatter ?? throw Formatters.Missing(typeof(T));
}

/// <summary>The one formatter of a type, made when it is first needed: a start should not wait for messages that come later or never.</summary>
internal static class Of<T>
{
    public static readonly IMessagePackFormatter<T?> Formatter = (IMessagePackFormatter<T?>)Formatters.For(typeof(T))!;
}

internal static partial class Formatters
{
    public static IMessagePackFormatter? For(Type type) => ForRecord(type) ?? ForOther(type);

    /// <summary>What a new record meets before its formatter is written.</summary>
    public static Exception Missing(Type type) =>
        new MessagePackSerializationException($"{type.Name} has no formatter yet. \"dotnet test tests/protocol\" writes it, and the next build has it.");

    private static IMessagePackFormatter? ForOther(Type type)
    {
        if (type == typeof(string)) return NullableStringFormatter.Instance;
        if (type == typeof(List<string>)) return new ListFormatter<string>(NullableStringFormatter.Instance);
        if (type == typeof(List<int>)) return new ListFormatter<int>(Int32Formatter.Instance);
        if (type == typeof(Dictionary<int, List<List<string>>>)) return new BoardsFormatter();
        if (type == typeof(Request)) return new RequestFormatter();
        if (type.IsConstructedGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return (ForRecord(type.GenericTypeArguments[0]) as IRecordFormatter)?.ForList();

        return null;
    }

    /// <summary>A body in the form of bytes. Some servers pack it as if it were a text.</summary>
    private static byte[]? ReadBytes(ref MessagePackReader reader)
    {
        if (reader.TryReadNil()) return null;

        var bytes = reader.NextMessagePackType == MessagePackType.String ? reader.ReadStringSequence() : reader.ReadBytes();
        return bytes is { } sequence ? System.Buffers.BuffersExtensions.ToArray(sequence) : null;
    }
}
