using System.Numerics;

namespace Orvane.Engine;

/// <summary>How fast a finger has moved of late. One that rests before it lifts leaves no speed.</summary>
internal sealed class Pace
{
    private readonly (Vector2 Way, float Seconds)[] frames = new (Vector2, float)[4];
    private Vector2 way;
    private int count;

    public Vector2 Speed
    {
        get
        {
            var (sum, seconds) = (Vector2.Zero, 0f);
            for (var i = 0; i < Math.Min(count, frames.Length); i++)
            {
                sum += frames[i].Way;
                seconds += frames[i].Seconds;
            }

            return seconds > 0 ? sum / seconds : Vector2.Zero;
        }
    }

    public void Clear() => (way, count) = (Vector2.Zero, 0);

    public void Add(Vector2 moved) => way += moved;

    public void Next(float seconds)
    {
        frames[count++ % frames.Length] = (way, seconds);
        way = Vector2.Zero;
    }
}
