using System.Text.Json;

namespace Orvane.Engine;

/// <summary>A number drawn anew each time between two bounds. Templates write [low, high], or one fixed number.</summary>
public readonly record struct Spread(float Low, float High) : IWritten<Spread>
{
    public static implicit operator Spread(float value) => new(value, value);

    public static Spread Read(JsonElement json) => json.ValueKind == JsonValueKind.Number
        ? json.GetSingle()
        : new Spread(json[0].GetSingle(), json[1].GetSingle());

    public float Draw() => Low == High ? Low : Dice.Next(Low, High);
}

/// <summary>Colours over a share of time. Templates write [[0, "#FFFFFF00"], [1, "#FFFFFF"]].</summary>
public sealed class ColorCurve((float Time, Color Color)[] keys) : IWritten<ColorCurve>
{
    public static ColorCurve Read(JsonElement json) =>
        new([.. json.EnumerateArray().Select(key => (key[0].GetSingle(), Color.Parse(key[1].GetString()!)))]);

    public Color At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys.Length > 0 ? keys[0].Color : Color.White;
        if (next == keys.Length) return keys[^1].Color;

        var (from, to) = (keys[next - 1], keys[next]);
        return Color.Mix(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
    }
}

/// <summary>So many particles at once at a moment. Templates write [seconds, count].</summary>
public readonly record struct Burst(float Time, int Count) : IWritten<Burst>
{
    public static Burst Read(JsonElement json) => new(json[0].GetSingle(), json[1].GetInt32());
}
