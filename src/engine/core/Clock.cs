using System.Diagnostics;

namespace Orvane.Engine;

/// <summary>
/// The only source of time. Game time and, in stepped runs, the date and the uptime too advance with the loop.
/// <see cref="Now"/> and <see cref="Uptime"/> may be read from any thread.
/// </summary>
public static class Clock
{
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public readonly long Start = Stopwatch.GetTimestamp();
        public double Time;
        public float Delta;
        public bool Stepped;
        public DateTime Begin;
        public double SetAt;
    }

    /// <summary>Seconds of game time. In a fixed-rate tick it is that tick's time, and never 0.</summary>
    public static float Time => (float)state.Value.Time;

    /// <summary>Game time without the loss of precision that a long evening brings.</summary>
    public static double ExactTime => state.Value.Time;

    /// <summary>Length of the last frame in seconds.</summary>
    public static float Delta => state.Value.Delta;

    /// <summary>The device's local date and time.</summary>
    public static DateTime Now
    {
        get
        {
            var now = state.Value;
            return now.Stepped ? now.Begin.AddSeconds(now.Time - now.SetAt) : TimeProvider.System.GetLocalNow().DateTime;
        }
    }

    /// <summary>Seconds since the start; never jumps.</summary>
    public static double Uptime
    {
        get
        {
            var now = state.Value;
            return now.Stepped ? now.Time : Stopwatch.GetElapsedTime(now.Start).TotalSeconds;
        }
    }

    /// <summary>How long to wait for what happens outside the loop. The time of a stepped run stands still meanwhile, so nobody loses patience there.</summary>
    public static TimeSpan Patience(TimeSpan usual) => state.Value.Stepped ? Timeout.InfiniteTimeSpan : usual;

    /// <summary>Sets the date of a stepped run ahead, between two steps.</summary>
    public static void SetNow(DateTime date)
    {
        var now = state.Value;
        if (!now.Stepped) throw new InvalidOperationException("Only a stepped run can choose its date.");

        now.Begin = date;
        now.SetAt = now.Time;
    }

    internal static void Begin(bool stepped, DateTime date)
    {
        state.Value = new State { Stepped = stepped, Begin = date };
    }

    internal static void Set(double time, float delta)
    {
        var now = state.Value;
        now.Time = time;
        now.Delta = delta;
    }

    internal static void SetTime(double time) => state.Value.Time = time;
}
