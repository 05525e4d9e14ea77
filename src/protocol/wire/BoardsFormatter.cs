/*
 * Writes the boards as a map from level number to nested lists, or nil for null, and reads them
 * back in the same order. The nested ListFormatter does the work for rows and cells, and refuses a
 * missing row or cell when reading.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Orvane.Protocol;

/// <summary>Packs one layer of all boards: level number → rows → cells.</summary>
internal sealed class BoardsFormatter : IMessagePackFormatter<Dictionary<int, List<List<string>>>?>
{
    private readonly ListFormatter<List<string>> rows = new(new ListFormatter<string>(NullableStringFormatter.Instance));

    public void Serialize(ref MessagePackWriter writer, Dictionary<int, List<List<string>>>? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }

        writer.WriteMapHeader(value.Count);
        foreach (var (level, board) in value)
        {
            writer.Write(level);
            rows.Serialize(ref writer, board, options);
        }
    }

    public Dictionary<int, List<List<string>>>? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil()) return null;

        // The options supply the comparer, so that keys chosen to collide cannot slow the
        // dictionary down when the data is untrusted.
        var boards = new Dictionary<int, List<List<string>>>(options.Security.GetEqualityComparer<int>());
        for (var left = reader.ReadMapHeader(); left > 0; left--)
        {
            var level = reader.ReadInt32();
            // The indexer lets a repeated level replace the earlier one, where Add would throw.
            boards[level] = rows.Deserialize(ref reader, options) ?? throw new MessagePackSerializationException("A board has no rows.");
        }

        return boards;
    }
}
