/*
 * Trims each quad to the band between Left and Right and hands what remains to Target, which has
 * to be set before a visible quad arrives.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>Passes upright quads on, cut off at a left and a right edge.</summary>
internal sealed class ClippedQuads : QuadWriter
{
    public QuadWriter? Target { get; set; }

    public float Left { get; set; }

    public float Right { get; set; }

    public override void Add(Region region, in Corner a, in Corner b, in Corner c, in Corner d, Color color)
    {
        var (from, to) = (a.Place.X, b.Place.X);
        if (to <= Left || from >= Right || to <= from) return;

        // Shares of the quad's width: one from 10 to 30 with Left 15 and Right 40 keeps 0.25 to 1,
        // of its picture too.
        var (left, right) = (MathF.Max(0, (Left - from) / (to - from)), MathF.Min(1, (Right - from) / (to - from)));
        Target!.Add(region, Between(a, b, left), Between(a, b, right), Between(d, c, right), Between(d, c, left), color);
    }

    private static Corner Between(in Corner from, in Corner to, float share) =>
        new(Vector2.Lerp(from.Place, to.Place, share), Vector2.Lerp(from.Point, to.Point, share));
}
