/*
 * Serves as a quad writer that draws nothing: Add counts the quad and stretches Low and High over
 * its four corners.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Widgets;

/// <summary>Counts quads and remembers how far they reach, without keeping anything of them.</summary>
internal sealed class QuadLog : QuadWriter
{
    public int Count { get; private set; }

    /// <summary>
    /// Starts at the largest float, so the first corner replaces it; before any Add, Low lies above
    /// High.
    /// </summary>
    public Vector2 Low { get; private set; } = new(float.MaxValue);

    public Vector2 High { get; private set; } = new(float.MinValue);

    public override void Add(Region region, in Corner a, in Corner b, in Corner c, in Corner d, Color color)
    {
        Count++;
        Low = Vector2.Min(Vector2.Min(Low, a.Place), Vector2.Min(Vector2.Min(b.Place, c.Place), d.Place));
        High = Vector2.Max(Vector2.Max(High, a.Place), Vector2.Max(Vector2.Max(b.Place, c.Place), d.Place));
    }
}
