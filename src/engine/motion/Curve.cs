using System.Text.Json;

namespace Orvane.Engine;

/// <summary>A point of a curve. The slopes say how steeply the curve arrives there and how steeply it leaves.</summary>
public readonly record struct CurveKey(float Time, float Value, float In, float Out);

/// <summary>
/// A value over time, run through its keys. It never changes, so that tweens and templates can share one.
/// Before the first key and after the last one it stays at their values.
/// </summary>
public sealed class Curve : IWritten<Curve>
{
    /// <summary>Straight from 0 to 1.</summary>
    [SameInEveryRun] public static readonly Curve Straight = new(new CurveKey(0, 0, 0, 1), new CurveKey(1, 1, 1, 0));

    private readonly CurveKey[] keys;

    public Curve(params ReadOnlySpan<CurveKey> keys)
    {
        if (keys.IsEmpty) throw new FormatException("A curve needs at least one key.");
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time <= keys[i - 1].Time) throw new FormatException($"The keys of a curve stand in the order of their times, but {keys[i].Time} follows {keys[i - 1].Time}.");

        this.keys = keys.ToArray();
    }

    public ReadOnlySpan<CurveKey> Keys => keys;

    /// <summary>Takes keys as templates write them: [time, value, in, out], or [time, value] for straight lines.</summary>
    public static Curve From(params IReadOnlyList<float>[] keys)
    {
        var read = new CurveKey[keys.Length];
        for (var i = 0; i < read.Length; i++)
        {
            read[i] = keys[i] switch
            {
                [var time, var value, var into, var outOf] => new CurveKey(time, value, into, outOf),
                [var time, var value] => new CurveKey(time, value, Slope(keys, i - 1), Slope(keys, i)),
                _ => throw new FormatException($"Key {i} of a curve has {keys[i].Count} numbers: write [time, value, in, out] or [time, value]."),
            };
        }

        return new Curve(read);
    }

    public static Curve Read(JsonElement json)
    {
        try
        {
            return From(json.Deserialize<float[][]>()!);
        }
        catch (JsonException)
        {
            throw new FormatException("A curve is a list of keys: [[time, value], …] or [[time, value, in, out], …].");
        }
    }

    public float At(float time)
    {
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;

        var next = 1;
        while (keys[next].Time < time) next++;

        // A straight line between the keys, bent by what the slopes differ from it: an even curve stays exact.
        var (from, to) = (keys[next - 1], keys[next]);
        var length = to.Time - from.Time;
        var share = (time - from.Time) / length;
        var rise = to.Value - from.Value;
        var bend = ((1 - share) * ((from.Out * length) - rise)) + (share * (rise - (to.In * length)));
        return from.Value + (share * rise) + (share * (1 - share) * bend);
    }

    private static float Slope(IReadOnlyList<float>[] keys, int from) =>
        from < 0 || from + 1 >= keys.Length ? 0 : (keys[from + 1][1] - keys[from][1]) / (keys[from + 1][0] - keys[from][0]);
}
