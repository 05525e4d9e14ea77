using System.Numerics;

namespace Orvane.Engine;

/// <summary>A cut that a panel makes, together with those of the panels above it.</summary>
internal sealed class Cut(Panel panel, Cut? above)
{
    public Panel Panel { get; } = panel;

    public Cut? Above { get; } = above;

    /// <summary>On the screen, in pixels: left, top, right, bottom.</summary>
    public Vector4 Outer { get; private set; }

    /// <summary>Where nothing has faded yet.</summary>
    public Vector4 Inner { get; private set; }

    public void Place(Camera? camera)
    {
        var centre = new Vector2(Panel.ClipRect.X, Panel.ClipRect.Y) + Panel.ClipOffset;
        var half = Panel.ViewSize / 2;
        Outer = Box(camera, centre, half);
        Inner = Box(camera, centre, Vector2.Max(half - Panel.Softness, Vector2.Zero));
        if (Above is null) return;

        Above.Place(camera);
        Outer = Both(Outer, Above.Outer);
        Inner = Both(Inner, Above.Inner);
    }

    private Vector4 Box(Camera? camera, Vector2 centre, Vector2 half)
    {
        var a = Canvas.ToTop(camera, Panel.Node.ToWorld(centre - half));
        var b = Canvas.ToTop(camera, Panel.Node.ToWorld(centre + half));
        return new Vector4(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    private static Vector4 Both(Vector4 a, Vector4 b) =>
        new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Min(a.Z, b.Z), MathF.Min(a.W, b.W));
}
