namespace Orvane.World;

/// <summary>
/// The only source of time: the date for everything that is kept and compared, and seconds that never jump for limits and patience.
/// </summary>
public sealed class WorldClock(Func<DateTime> now, Func<double> uptime)
{
    public static WorldClock Device { get; } = new(static () => TimeProvider.System.GetLocalNow().DateTime, static () => Environment.TickCount64 / 1000.0);

    /// <summary>In whole seconds, as all times are kept: a wait that the client shows as over is over here, too.</summary>
    public DateTime Now => now() is var time ? time.AddTicks(-(time.Ticks % TimeSpan.TicksPerSecond)) : default;

    public double Uptime => uptime();
}
