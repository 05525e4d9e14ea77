/*
 * Chooses a record formatter by the runtime type when writing, and by the code inside the message
 * when reading. Both ways go through For, which keeps the formatters it has looked up.
 */
using System.Collections.Concurrent;
using MessagePack;
using MessagePack.Formatters;

namespace Orvane.Protocol;

/// <summary>Packs a request as what it really is, and unpacks it as what its code says.</summary>
internal sealed class RequestFormatter : IMessagePackFormatter<Request?>
{
    private readonly ConcurrentDictionary<Type, IRecordFormatter> formatters = new();

    public void Serialize(ref MessagePackWriter writer, Request? value, MessagePackSerializerOptions options)
    {
        if (value is null) writer.WriteNil();
        else For(value.GetType()).Serialize(ref writer, value, options);
    }

    public Request? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil()) return null;

        // Peeking leaves the reader itself before the array header, which the record's formatter
        // has to read again.
        var ahead = reader.CreatePeekReader();
        // The code is the second element, so the first is skipped unread.
        if (ahead.ReadArrayHeader() < 2) throw new MessagePackSerializationException("A request has no code.");
        ahead.Skip();
        var code = ahead.ReadInt16();
        var type = Formatters.RequestOf(code) ?? throw new MessagePackSerializationException($"There is no request {code}.");

        return (Request?)For(type).Deserialize(ref reader, options);
    }

    /// <summary>
    /// A type without a formatter throws inside the factory, so nothing is stored for it.
    /// </summary>
    private IRecordFormatter For(Type type) => formatters.GetOrAdd(type, static type => (IRecordFormatter?)Formatters.For(type) ?? throw Formatters.Missing(type));
}
