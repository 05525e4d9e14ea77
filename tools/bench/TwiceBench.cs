using System.Diagnostics;
using System.Numerics;
using Orvane.Engine;
using Orvane.Game.Tests;

namespace Orvane.Bench;

/// <summary>
/// Taps everything in every room. Where that brings something that costs under the finger, it taps again on the same spot after pauses up
/// to a second, and compares what she has with what a single tap leaves her: the second one must cost nothing. Nor may the same thing
/// take her crystals twice. Each room is played in a process of its own.
/// </summary>
internal static class TwiceBench
{
    public const string Name = "twice";

    /// <summary>Seconds after which a tap has taken what it takes.</summary>
    private const float Wait = 2;

    /// <summary>Pixels between two places of the screen that are tried.</summary>
    private const int Pitch = 20;

    /// <summary>The game looks at what can be touched in every fourth frame only, so what goes well in one frame may go wrong in the next.</summary>
    private const int Frames = 4;

    private const string Itself = "itself";

    /// <summary>Whoever taps the same thing again after so many seconds wants another one.</summary>
    private const float OneMore = 0.9f;

    private static readonly float[] pauses = [0.1f, 0.225f, 0.35f, 0.475f, 0.6f, 0.725f, 0.85f, 0.975f, 1.05f];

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
        List<Target> targets;
        Belongings before;
        using (var game = EveryRoom.Enter(room))
        {
            targets = Targets(withWays: room == EveryRoom.Home);
            before = new Belongings(game);
        }

        var (taps, faults) = (0, new List<string>());
        foreach (var target in targets)
        {
            var (once, prices) = TapOnce(room, target);
            var paid = once.LostSince(before);
            if (paid.Length > 0 && !target.IsMarked) faults.Add($"{target.Path} is not marked, and takes {paid}");
            if (paid.Contains("crystals", StringComparison.Ordinal)) prices[Itself] = target.Places[^1];
            foreach (var (price, place) in prices)
            {
                var tries = (from pause in pauses
                             where price != Itself || pause < OneMore
                             from frame in Enumerable.Range(0, Frames)
                             select (Pause: pause, Lost: TapTwice(room, place, frame, pause).LostSince(once))).ToList();
                var bad = tries.FindAll(static second => second.Lost.Length > 0);
                taps += tries.Count;
                if (bad.Count > 0) faults.Add($"{target.Path}, then {price} at {place}, {bad.Count} of {tries.Count} times, first after {bad[0].Pause} s: {bad[0].Lost}");
            }
        }

        Console.WriteLine($"{room}: {targets.Count} things, {taps} second taps. Of {before} they took {(faults.Count == 0 ? "nothing" : "too much:")}{string.Concat(faults.Select(static fault => "\n  " + fault))}");
        return faults.Count == 0;
    }

    /// <summary>All that can be tapped on the screen.</summary>
    /// <param name="withWays">Also the bar's, which lead to the same rooms from everywhere.</param>
    private static List<Target> Targets(bool withWays) =>
    [
        .. from x in Enumerable.Range(0, Screen.Width / Pitch)
           from y in Enumerable.Range(0, Screen.Height / Pitch)
           let place = new Vector2(x + 0.5f, y + 0.5f) * Pitch
           let node = Input.Over(place)
           where node?.Get<IClickable>() is not null && (withWays || !IsWay(node))
           group place by node into places
           let middle = places.Aggregate(Vector2.Add) / places.Count()
           select new Target(places.Key.Path, places.Key.Get<Collider>()!.IsWatched, [.. places.OrderByDescending(place => Vector2.Distance(place, middle))]),
    ];

    /// <returns>What she has afterwards, and what costs something and has come under her finger meanwhile, with a place for each.</returns>
    private static (Belongings Left, Dictionary<string, Vector2> Prices) TapOnce(string room, Target target)
    {
        using var game = EveryRoom.Enter(room);
        game.IgnoresFaults = true;
        var tapped = Input.Over(target.Places[^1]);
        Tap(game, target.Places[^1]);
        var prices = new Dictionary<string, Vector2>();
        for (var end = Clock.ExactTime + pauses[^1]; Clock.ExactTime < end;)
        {
            game.Step(0.1f);
            foreach (var place in target.Places)
                if (Input.Over(place) is { } node && node != tapped && node.Get<Collider>()!.IsWatched && !IsWay(node)) prices[node.Name] = place;
        }

        game.Step(Wait);
        return (new Belongings(game), prices);
    }

    private static Belongings TapTwice(string room, Vector2 place, int frame, float pause)
    {
        using var game = EveryRoom.Enter(room);
        game.IgnoresFaults = true;
        game.Step(frame * Runtime.FrameLength);
        Tap(game, place);
        game.Step(pause);
        Tap(game, place);
        game.Step(Wait);
        return new Belongings(game);
    }

    /// <summary>It leads to another room, which costs nothing.</summary>
    private static bool IsWay(Node node) => node.Get<PageGoToBTN>() is not null;

    private static void Tap(TestGame game, Vector2 place)
    {
        Hand.Down(place);
        game.Step();
        Hand.Up();
        game.Step();
    }

    /// <param name="Places">Where it lies open, from its edge to its middle.</param>
    private sealed record Target(string Path, bool IsMarked, List<Vector2> Places);
}
