using MessagePack;
using MessagePack.Formatters;

namespace Orvane.Protocol;

/// <summary>
/// Packs a record as the array of its members. A member that the other side left out is at its default, one that it has in addition is skipped.
/// </summary>
internal abstract class RecordFormatter<T>(int members) : IMessagePackFormatter<T?>, IRecordFormatter where T : class
{
    public void Serialize(ref MessagePackWriter writer, T? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }

        writer.WriteArrayHeader(members);
        Write(ref writer, value, options);
    }

    public T? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil()) return null;

        options.Security.DepthStep(ref reader);
        var count = reader.ReadArrayHeader();
        var value = Read(ref reader, count, options);
        for (var i = members; i < count; i++) reader.Skip();
        reader.Depth--;
        return value;
    }

    void IRecordFormatter.Serialize(ref MessagePackWriter writer, object value, MessagePackSerializerOptions options) =>
        Serialize(ref writer, (T)value, options);

    object? IRecordFormatter.Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) => Deserialize(ref reader, options);

    IMessagePackFormatter IRecordFormatter.ForList() => new ListFormatter<T>(this);

    protected abstract void Write(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options);

    protected abstract T Read(ref MessagePackReader reader, int count, MessagePackSerializerOptions options);
}

/// <summary>A record's formatter for those who learn only at run time which record it is.</summary>
internal interface IRecordFormatter : IMessagePackFormatter
{
    void Serialize(ref MessagePackWriter writer, object value, MessagePackSerializerOptions options);

    object? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options);

    IMessagePackFormatter ForList();
}
