/*
 * Moves the camera's viewport by small random offsets for 0.4 seconds after shakeCamera, then puts
 * it back to the full screen.
 */
using System.Numerics;
using Orvane.Engine;

namespace myspace;

/// <summary>Shakes the picture for a moment.</summary>
public sealed class SC_shakeCamera : Script
{
    private const float Duration = 0.4f;
    private const float Gap = 1 / 20f;

    /// <summary>Farthest way, as a share of the screen.</summary>
    private const float Reach = 0.005f;

    private float left;
    private float sinceLast;

    /// <summary>
    /// Starting at Gap lets the first frame move the picture at once; a call during a shake
    /// restarts the full time.
    /// </summary>
    public void shakeCamera() => (left, sinceLast) = (Duration, Gap);

    protected override void EveryFrame()
    {
        if (left <= 0 || Get<Camera>() is not { } camera) return;

        left -= Clock.Delta;
        sinceLast += Clock.Delta;
        if (left <= 0)
        {
            // Otherwise the last offset would stay.
            camera.Viewport = new Vector4(0, 0, 1, 1);
        }
        else if (sinceLast > Gap)
        {
            sinceLast = 0;
            camera.Viewport = new Vector4(Offset(), Offset(), 1, 1);
        }
    }

    private static float Offset() => Dice.Next(-Reach, Reach);
}
