/*
 * Times pieces of work and prints figures as lines of name and value. Medians are used instead of
 * averages, so that a few rounds held up by something else hardly count.
 */
using System.Diagnostics;

namespace Orvane.Bench;

/// <summary>Measures and prints.</summary>
internal static class Figures
{
    public static void Print(string name, double value) =>
        Console.WriteLine($"{name}: {value.ToString("0.###")}");

    /// <summary>Milliseconds of the middle one of many rounds, after some to warm up.</summary>
    public static double Median(int rounds, Action work)
    {
        // A quarter of the rounds again, untimed: 50 before 200.
        for (var i = 0; i < rounds / 4; i++) work();
        var times = new double[rounds];
        for (var i = 0; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(times);
        // With an even number this is the upper of the two middle values, index 100 of 200.
        return times[rounds / 2];
    }

    /// <summary>
    /// Sorts the caller's own list, which must not be empty: 4, 1, 3, 2 gives 3.
    /// </summary>
    public static double Middle(List<double> values)
    {
        values.Sort();
        return values[values.Count / 2];
    }

    /// <summary>Two works in turn, so that whatever else the machine does falls on both.</summary>
    public static (double First, double Second) Medians(int rounds, Action first, Action second)
    {
        var times = (new double[rounds], new double[rounds]);
        // Negative turns are the warm-up; both works run in them, but their times are dropped.
        for (var i = -(rounds / 4); i < rounds; i++)
        {
            var one = Once(first);
            var two = Once(second);
            if (i >= 0) (times.Item1[i], times.Item2[i]) = (one, two);
        }

        Array.Sort(times.Item1);
        Array.Sort(times.Item2);
        return (times.Item1[rounds / 2], times.Item2[rounds / 2]);
    }

    /// <summary>
    /// The time includes the call through the delegate, which is the same for both works.
    /// </summary>
    private static double Once(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
