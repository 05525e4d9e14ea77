using MessagePack;
using MessagePack.Formatters;

namespace Orvane.Protocol;

/// <summary>Packs a list. No element may be missing, so that nobody who walks through it has to ask.</summary>
internal sealed class ListFormatter<T>(IMessagePackFormatter<T?> element) : IMessagePackFormatter<List<T>?>
{
    // A hostile message can announce as many elements as it has bytes, and lists in lists.
    private const int RoomInAdvance = 4096;

    public void Serialize(ref MessagePackWriter writer, List<T>? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }

        writer.WriteArrayHeader(value.Count);
        foreach (var item in value) element.Serialize(ref writer, item, options);
    }

    public List<T>? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil()) return null;

        var count = reader.ReadArrayHeader();
        var list = new List<T>(Math.Min(count, RoomInAdvance));
        for (var i = 0; i < count; i++)
            list.Add(element.Deserialize(ref reader, options) ?? throw new MessagePackSerializationException("An element of a list is missing."));

        return list;
    }
}
