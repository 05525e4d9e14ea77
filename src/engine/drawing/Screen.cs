using System.Numerics;

namespace Orvane.Engine;

/// <summary>The picture that the player sees, without the dark parts beside it. Its height is always 1280 units.</summary>
public static class Screen
{
    public const int UnitHeight = 1280;

    private const float NarrowestAspect = 0.45f;
    private const float WidestAspect = 0.625f;
    private const float TallAspect = 0.52f;

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public Vector2 Size = new(720, UnitHeight);
    }

    /// <summary>Pixels.</summary>
    public static int Width => (int)state.Value.Size.X;

    public static int Height => (int)state.Value.Size.Y;

    public static float Aspect => state.Value.Size.X / state.Value.Size.Y;

    public static float UnitWidth => UnitHeight * Aspect;

    /// <summary>Pixels to a unit.</summary>
    public static float Scale => state.Value.Size.Y / UnitHeight;

    public static bool IsTall => (Width + 0.1f) / (Height + 0.1f) < TallAspect;

    /// <summary>The aspect a window's picture takes at the start and keeps.</summary>
    internal static float FitAspect(float aspect) => Math.Clamp(aspect, NarrowestAspect, WidestAspect);

    /// <summary>Sets the picture's size in pixels. In stepped runs a test chooses its screen so.</summary>
    public static void Resize(int width, int height)
    {
        var size = new Vector2(Math.Max(1, width), Math.Max(1, height));
        if (state.Value.Size == size) return;

        state.Value.Size = size;
        Canvas.Current.Rescale();
    }
}
