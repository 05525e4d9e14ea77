using System.Numerics;

namespace Orvane.Engine;

/// <summary>How the device is held, from −1 to 1 each way. A desktop has no such sense: the pointer's distance from the middle stands in.</summary>
public static class Tilt
{
    private static readonly PerRun<Sense> sense = new(() => new Sense());

    private sealed class Sense
    {
        public bool IsOn;
    }

    public static bool Enabled { get => sense.Value.IsOn; set => sense.Value.IsOn = value; }

    /// <summary>Seconds between two readings that make sense.</summary>
    public static float Interval { get; } = 1f / 40;

    /// <summary>Rest while it is off, and in stepped runs.</summary>
    public static Vector2 Now
    {
        get
        {
            if (!Enabled || Runtime.Current.Options.Stepped) return Vector2.Zero;

            var half = new Vector2(Screen.Width, Screen.Height) / 2;
            return Vector2.Clamp((Input.Position - half) / half, -Vector2.One, Vector2.One);
        }
    }
}
