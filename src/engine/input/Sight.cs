using System.Numerics;

namespace Orvane.Engine;

/// <summary>How the screen's points and the objects meet: cameras, clipping and the order of drawing, as touches need them.</summary>
internal static class Sight
{
    private static readonly Vector2 screen = new(720, 1280);

    /// <summary>Units to a pixel of the screen.</summary>
    public static float UnitsPerPixel => 1;

    /// <summary>The point in the world that an object shows at that pixel; none where the object can't be seen.</summary>
    public static Vector2? Point(Node node, Vector2 pixel) => node.IsDead ? null : (pixel - (screen / 2)) * UnitsPerPixel;

    /// <summary>Where a point of the object is seen on the screen.</summary>
    public static Vector2 Pixel(Node node, Vector2 world) => (world / UnitsPerPixel) + (screen / 2);

    /// <summary>Whether one object is drawn after another.</summary>
    public static bool IsAbove(Node node, Node other) => (node.Get<Widget>()?.Depth ?? 0) >= (other.Get<Widget>()?.Depth ?? 0);
}
