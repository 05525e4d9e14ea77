/*
 * Measures a MessagePack body before anything is built from it. IsFair descends through nested
 * arrays with one reader passed by ref, and AreFair turns its errors into a refusal and also
 * demands that no bytes follow the value.
 */
using MessagePack;

namespace Orvane.World;

/// <summary>No honest request is larger than this.</summary>
internal static class Sizes
{
    private const int DeepestNesting = 8;
    private const int LongestText = 4 * 1024;
    private const int LongestBattle = 48 * 1024;
    private const int LongestList = 200;
    private const int BattleData = 7;

    public static bool AreFair(byte[] body)
    {
        try
        {
            var reader = new MessagePackReader(body);
            return IsFair(ref reader, 0, LongestText) && reader.End;
        }
        catch (Exception)
        {
            // A hostile message can bring about any of the reader's errors.
            return false;
        }
    }

    private static bool IsFair(ref MessagePackReader reader, int depth, int longest)
    {
        if (reader.NextMessagePackType is MessagePackType.String or MessagePackType.Binary)
            return (reader.NextMessagePackType == MessagePackType.String ? reader.ReadStringSequence() : reader.ReadBytes())?.Length <= longest;

        if (reader.NextMessagePackType != MessagePackType.Array)
        {
            // Maps are refused; numbers, nil and other plain values are skipped.
            var isMap = reader.NextMessagePackType == MessagePackType.Map;
            if (!isMap) reader.Skip();
            return !isMap;
        }

        var count = reader.ReadArrayHeader();
        // Checked before descending, which bounds the recursion: arrays at depths 0 to 7 pass, one
        // at depth 8 fails.
        if (count > LongestList || depth >= DeepestNesting) return false;

        // Just the outermost array's element 7 may reach 48 KiB.
        for (var i = 0; i < count; i++)
            if (!IsFair(ref reader, depth + 1, depth == 0 && i == BattleData ? LongestBattle : LongestText)) return false;
        return true;
    }
}
