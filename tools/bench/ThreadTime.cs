using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Orvane.Bench;

/// <summary>What the calling thread has had of a processor; the time that has passed where the system does not say.</summary>
internal static partial class ThreadTime
{
    private const int Thread = 3;

    public static TimeSpan Now =>
        OperatingSystem.IsLinux() && clock_gettime(Thread, out var time) == 0 ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000) : Stopwatch.GetElapsedTime(0);

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out Time time);

    [StructLayout(LayoutKind.Sequential)]
    private struct Time
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
