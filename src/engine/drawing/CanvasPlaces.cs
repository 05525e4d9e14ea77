using System.Numerics;

namespace Orvane.Engine;

/// <summary>Where the things of the world are on the screen.</summary>
internal sealed partial class Canvas
{
    /// <summary>From an object's space to the picture's pixels, counted from its upper left corner.</summary>
    public static Matrix3x2 ToScreen(Camera? camera, in Matrix4x4 world)
    {
        var view = Projection(camera);
        return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42) * view;
    }

    public static Vector2 ToTop(Camera? camera, Vector2 world) => Vector2.Transform(world, Projection(camera));

    public static Vector2 ToPixel(Camera? camera, Vector2 world)
    {
        var top = ToTop(camera, world);
        return top with { Y = Screen.Height - top.Y };
    }

    public static Vector2 FromPixel(Camera? camera, Vector2 pixel) =>
        Matrix3x2.Invert(Projection(camera), out var back) ? Vector2.Transform(pixel with { Y = Screen.Height - pixel.Y }, back) : Vector2.Zero;

    /// <summary>The part of the picture that a camera fills: left, top, right, bottom.</summary>
    public static Vector4 ViewBox(Camera? camera)
    {
        if (camera is null) return new Vector4(0, 0, Screen.Width, Screen.Height);

        camera = camera.Eye;
        var (left, bottom, width, height) = (camera.Viewport.X, camera.Viewport.Y, camera.Viewport.Z, camera.Viewport.W);
        return new Vector4(left * Screen.Width, (1 - bottom - height) * Screen.Height, (left + width) * Screen.Width, (1 - bottom) * Screen.Height);
    }

    private static Matrix3x2 Projection(Camera? camera)
    {
        var scale = Screen.Scale;
        if (camera is null) return new Matrix3x2(scale, 0, 0, -scale, Screen.Width / 2f, Screen.Height / 2f);

        camera = camera.Eye;
        var box = ViewBox(camera);
        scale *= camera.Viewport.W / camera.Size;
        var at = camera.Node.WorldPosition;
        return new Matrix3x2(scale, 0, 0, -scale, ((box.X + box.Z) / 2) - (at.X * scale), ((box.Y + box.W) / 2) + (at.Y * scale));
    }
}
