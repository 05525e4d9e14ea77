using System.Numerics;

namespace Orvane.Engine;

/// <summary>How the device is held, as a phone's sensor tells it. Here the pointer's way from the middle of the screen stands for it.</summary>
public static class Tilt
{
    private static readonly PerRun<Sensor> sensor = new(() => new Sensor());

    private sealed class Sensor
    {
        public bool IsOn;
        public float Interval;
    }

    public static bool IsOn { get => sensor.Value.IsOn; set => sensor.Value.IsOn = value; }

    /// <summary>Seconds between two measurements; the pointer is always up to date.</summary>
    public static float Interval { get => sensor.Value.Interval; set => sensor.Value.Interval = value; }

    /// <summary>Each part from −1 to 1. A stepped run lies still.</summary>
    public static Vector2 Value
    {
        get
        {
            if (!IsOn || Runtime.Current.Options.Stepped || !Input.HasPointer) return Vector2.Zero;

            var middle = new Vector2(Screen.Width, Screen.Height) / 2;
            return Vector2.Clamp((Input.Position - middle) / middle, -Vector2.One, Vector2.One);
        }
    }
}
