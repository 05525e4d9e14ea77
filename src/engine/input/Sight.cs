using System.Numerics;

namespace Orvane.Engine;

/// <summary>How the screen's points and the objects meet: cameras, clipping and the order of drawing, as touches need them.</summary>
internal static class Sight
{
    /// <summary>Units to a pixel of the screen.</summary>
    public static float UnitsPerPixel => 1 / Screen.Scale;

    /// <summary>All points of the world that some camera shows at that pixel: mostly one.</summary>
    public static void Find(Vector2 pixel, List<Vector2> points)
    {
        points.Clear();
        foreach (var camera in Canvas.Current.Cameras)
            if (Canvas.FromPixel(camera, pixel) is var point && !points.Contains(point)) points.Add(point);

        if (points.Count == 0) points.Add(Canvas.FromPixel(null, pixel));
    }

    /// <summary>The point in the world that an object shows at that pixel; none where the object can't be seen.</summary>
    public static Vector2? Point(Node node, Vector2 pixel)
    {
        if (node.IsDead) return null;

        var camera = Canvas.Current.CameraOf(node);
        if (camera is null && Canvas.Current.Cameras.Count > 0) return null;

        var point = Canvas.FromPixel(camera, pixel);
        for (var at = node; at is not null; at = at.Parent)
            if (at.Get<Panel>() is { IsClipping: true } panel && !panel.Shows(point)) return null;

        return point;
    }

    /// <summary>Where a point of the object is seen on the screen.</summary>
    public static Vector2 Pixel(Node node, Vector2 world) => Canvas.ToPixel(Canvas.Current.CameraOf(node), world);

    /// <summary>Whether one object is drawn after another.</summary>
    public static bool IsAbove(Node node, Node other) => Canvas.Current.IsAbove(node, other);
}
