namespace Orvane.Engine;

/// <summary>What an animator can change on an object.</summary>
internal enum Keyed
{
    X,
    Y,
    ScaleX,
    ScaleY,
    Rotation,
    Color,
    Alpha,
    Active,
    Sprite,
}

internal readonly record struct KeyedValue(float Number, Color Color = default, string? Text = null);

// No struct: for queries over those the runtime makes code when they are first asked, and an effect would begin late.
internal sealed record AnimatorPoint(float Time, KeyEase Ease, KeyedValue Value);

/// <summary>One property of one object over the time of a state.</summary>
internal sealed class AnimatorTrack(string path, Keyed property, AnimatorPoint[] points)
{
    public string Path => path;

    public Keyed Property => property;

    public float End => points[^1].Time;

    public static IEnumerable<AnimatorTrack> Of(string path, AnimatorKey[] keys)
    {
        foreach (var property in Enum.GetValues<Keyed>())
        {
            var points = keys
                .Select(key => Value(key, property) is { } value ? new AnimatorPoint(key.T, key.Ease, value) : null)
                .OfType<AnimatorPoint>()
                .OrderBy(static point => point.Time)
                .ToArray();
            if (points.Length > 0) yield return new AnimatorTrack(path, property, points);
        }
    }

    /// <summary>The value at a time. Before the first key and after the last one it stays at theirs.</summary>
    public KeyedValue At(float time)
    {
        var next = 0;
        while (next < points.Length && points[next].Time <= time) next++;
        if (next == 0) return points[0].Value;

        var (began, ease, from) = points[next - 1];
        if (next == points.Length || ease == KeyEase.Hold || property is Keyed.Active or Keyed.Sprite) return from;

        var (ends, _, to) = points[next];
        var share = At(ease, (time - began) / (ends - began));
        return new KeyedValue(from.Number + ((to.Number - from.Number) * share), Color.Mix(from.Color, to.Color, share));
    }

    internal static float At(KeyEase ease, float share) => ease switch
    {
        KeyEase.Linear => share,
        KeyEase.In => share * share,
        KeyEase.Out => share * (2 - share),
        _ => (1 - MathF.Cos(MathF.PI * share)) / 2,
    };

    private static KeyedValue? Value(AnimatorKey key, Keyed property) => property switch
    {
        Keyed.X => Number(key.X),
        Keyed.Y => Number(key.Y),
        Keyed.ScaleX => Number(key.ScaleX ?? key.Scale),
        Keyed.ScaleY => Number(key.ScaleY ?? key.Scale),
        Keyed.Rotation => Number(key.Rotation),
        Keyed.Alpha => Number(key.Alpha),
        Keyed.Color => key.Color is null ? null : new KeyedValue(0, Color.Parse(key.Color)),
        Keyed.Active => key.Active is { } active ? new KeyedValue(active ? 1 : 0) : null,
        Keyed.Sprite => key.Sprite is null ? null : new KeyedValue(0, Text: key.Sprite),
        _ => null,
    };

    private static KeyedValue? Number(float? number) => number is { } value ? new KeyedValue(value) : null;
}
