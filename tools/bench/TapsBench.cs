using System.Diagnostics;
using Orvane.Engine;

namespace Orvane.Bench;

/// <summary>Restless players in all rooms. Each seed plays in a process of its own; one that gets stuck says where, and its number plays it again.</summary>
internal static class TapsBench
{
    public const string Name = "taps";

    private const int Seeds = 20;
    private const int Deeds = 5000;

    /// <param name="arguments">A seed and a number of deeds; without them, many seeds play all deeds.</param>
    public static void Run(string[] arguments)
    {
        var numbers = Array.ConvertAll(arguments, static text => int.Parse(text));
        if (numbers.Length > 0)
        {
            Environment.ExitCode = Play(numbers[0], numbers.ElementAtOrDefault(1) is > 0 and var deeds ? deeds : Deeds) ? 0 : 1;
            return;
        }

        var stuck = 0;
        Parallel.For(1, Seeds + 1, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, seed =>
        {
            using var player = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Name, seed.ToString()]))!;
            player.WaitForExit();
            if (player.ExitCode != 0) Interlocked.Increment(ref stuck);
        });
        Console.WriteLine($"{Seeds - stuck} of {Seeds} always found a way on");
        Environment.ExitCode = stuck > 0 ? 1 : 0;
    }

    private static bool Play(int seed, int deeds)
    {
        using var player = new RestlessPlayer(seed);
        var clock = Stopwatch.StartNew();
        try
        {
            player.Play(deeds);
            Console.WriteLine($"seed {seed}: {deeds} deeds in {clock.Elapsed.TotalSeconds:0} s, over {player.Met.Count} screens: {string.Join(' ', player.Met.Order())}");
            return true;
        }
        catch (StuckException error)
        {
            var picture = Path.Combine(Path.GetTempPath(), $"stuck-{seed}.png");
            File.WriteAllBytes(picture, Runtime.Shot());
            Console.WriteLine($"seed {seed}: {error}\nIt looked like {picture}");
            return false;
        }
    }
}
