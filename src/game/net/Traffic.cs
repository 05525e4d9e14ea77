using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Counts what the client has sent and what has come back. A stepped run waits with its next frame until both sides are quiet,
/// so that a reply comes in the same frame on every machine.
/// </summary>
public static class Traffic
{
    private static readonly PerRun<Counts> counts = new(() => new Counts());

    private sealed class Counts
    {
        public long FramesSent;
        public long FramesReceived;
        public long OpenCalls;
    }

    public static long FramesSent => Interlocked.Read(ref counts.Value.FramesSent);

    public static long FramesReceived => Interlocked.Read(ref counts.Value.FramesReceived);

    /// <summary>Frames are counted for one connection at a time: what was under way on the last one never arrives.</summary>
    internal static void BeginConnection()
    {
        Interlocked.Exchange(ref counts.Value.FramesSent, 0);
        Interlocked.Exchange(ref counts.Value.FramesReceived, 0);
    }

    /// <summary>Connects, ends and web requests whose outcome has not been handed to the main thread yet, and frames that have not been written.</summary>
    public static long OpenCalls => Interlocked.Read(ref counts.Value.OpenCalls);

    internal static void Sent() => Interlocked.Increment(ref counts.Value.FramesSent);

    internal static void Received() => Interlocked.Increment(ref counts.Value.FramesReceived);

    /// <returns>Ends the call; to be called once, from any thread.</returns>
    internal static Action Call()
    {
        var now = counts.Value;
        Interlocked.Increment(ref now.OpenCalls);
        return () => Interlocked.Decrement(ref now.OpenCalls);
    }
}
