using System.Diagnostics;
using NetCore;
using Orvane.Engine;
using Orvane.World;

namespace Orvane;

/// <summary>
/// For runs whose clock lies in somebody's hand: before each frame everything sent has been worked on and answered, so a reply comes in
/// the same frame on every machine.
/// </summary>
internal static class Stillness
{
    // Only what has broken takes as long, however busy the machine is.
    private static readonly TimeSpan patience = TimeSpan.FromMinutes(1);

    public static void Await(WorldHost world)
    {
        for (var clock = Stopwatch.StartNew(); Traffic.OpenCalls > 0 || WebRequest.OpenCount > 0 || !world.IsQuiet(Traffic.FramesSent, NetCoreClient.Connected ? Traffic.FramesReceived : null); Thread.Yield())
            if (clock.Elapsed > patience) throw new TimeoutException("Client and world do not come to rest.");
    }
}
