using System.Diagnostics;
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Bench;

/// <summary>
/// Taps everything in every room twice on the same spot, with pauses up to a second, and compares what she has with what a single tap
/// leaves her: the second one must cost nothing, unless it is the same button. Each room is played in a process of its own.
/// </summary>
internal static class TwiceBench
{
    public const string Name = "twice";

    private const float Wait = 4;

    private static readonly float[] pauses = [0.1f, 0.25f, 0.4f, 0.55f, 0.7f, 0.85f, 1];

    /// <param name="arguments">A room; without one, all of them.</param>
    public static void Run(string[] arguments)
    {
        if (arguments is [var room])
        {
            Environment.ExitCode = Play(room) ? 0 : 1;
            return;
        }

        var bad = 0;
        Parallel.ForEach(EveryRoom.Names, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, name =>
        {
            using var player = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Name, name]))!;
            player.WaitForExit();
            if (player.ExitCode != 0) Interlocked.Increment(ref bad);
        });
        Console.WriteLine($"{EveryRoom.Names.Count - bad} of {EveryRoom.Names.Count} rooms take nothing for a second tap");
        Environment.ExitCode = bad > 0 ? 1 : 0;
    }

    private static bool Play(string room)
    {
        List<(string Path, Vector2 Place)> things;
        Belongings before;
        using (var game = EveryRoom.Enter(room))
        {
            things = EveryRoom.Things().ConvertAll(static thing => (thing.Path, Hand.MiddleOf(thing)));
            before = new Belongings(game);
        }

        var (taps, faults) = (0, new List<string>());
        foreach (var (path, place) in things)
        {
            var (once, _, costs) = Tap(room, place, null);
            if (once.LostSince(before) is { Length: > 0 } paid && !costs) faults.Add($"{path} is not marked, and takes {paid}");
            foreach (var pause in pauses)
            {
                taps++;
                var (twice, same, _) = Tap(room, place, pause);
                if (!same && twice.LostSince(once) is { Length: > 0 } lost) faults.Add($"{path}, again after {pause} s: {lost}");
            }
        }

        Console.WriteLine($"{room}: {things.Count} things, {taps} second taps. Of {before} they took {(faults.Count == 0 ? "nothing" : "too much:")}{string.Concat(faults.Select(static fault => "\n  " + fault))}");
        return faults.Count == 0;
    }

    /// <returns>What she has afterwards, whether both taps met the same, and whether the first met something that costs.</returns>
    private static (Belongings Left, bool IsSame, bool Costs) Tap(string room, Vector2 place, float? pause)
    {
        using var game = EveryRoom.Enter(room);
        game.IgnoresFaults = true;
        var first = Input.Over(place);
        var costs = first?.Get<Collider>() is { Costs: true };
        Press();
        Node? second = null;
        if (pause is { } seconds)
        {
            game.Step(seconds);
            second = Input.Over(place);
            Press();
        }

        game.Step(Wait - (pause ?? 0));
        return (new Belongings(game), second == first, costs);

        void Press()
        {
            Hand.Down(place);
            game.Step();
            Hand.Up();
            game.Step();
        }
    }
}
