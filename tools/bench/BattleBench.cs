/*
 * Plays battles with a computer player and turns them into figures. Run times short passes over
 * all levels for the speed, while Levels plays many rounds of each level and prints a table for
 * balancing. Both go through Play, which condenses the rounds of one level into a Result. Climb
 * then needs no battles: it throws dice against the shares of won tower battles to estimate how
 * many a day in the tower takes.
 */
using System.Diagnostics;
using Orvane.World;

namespace Orvane.Bench;

/// <summary>Whole battles without a window: how many a second, and how often each level is won.</summary>
internal static class BattleBench
{
    private const int Rounds = 1000;
    private const int AllStars = 3;

    // By then the runtime has translated the rules for good; before, its own work is what is measured.
    private const int WarmUps = 3;

    /// <summary>
    /// Won and Full are shares of all rounds, from 0 to 1; Left and Stars are averages over the won
    /// rounds only.
    /// </summary>
    private sealed record Result(int Moves, double Won, double Left, double Links, double Longest, double Stars, double Full, int Hp);

    public static void Run()
    {
        var tables = BoardPlayer.ReadTables();
        for (var i = 0; i < WarmUps; i++) PlayAll();
        var start = Stopwatch.GetTimestamp();
        PlayAll();
        // Ten battles a level: 100 levels in 2 seconds would give 500.
        Figures.Print("battles.per-second", tables.LevelCount * 10 / Stopwatch.GetElapsedTime(start).TotalSeconds);

        void PlayAll()
        {
            for (var level = 1; level <= tables.LevelCount; level++) Play(tables, level, 10);
        }
    }

    /// <summary>A table of all levels, for those who balance them: on the road, and where the tower has them, there.</summary>
    public static void Levels()
    {
        var tables = BoardPlayer.ReadTables();
        Console.WriteLine("level,moves,won,left when won,links,longest,stars,hit points,won in the tower,stars,hit points");
        var road = new Result[tables.LevelCount];
        var tower = new Result?[tables.LevelCount];
        var squads = Squads(tables);
        // Each turn writes only to its own index, and printing waits until all are done, so the
        // rows come out in the order of the levels.
        Parallel.For(0, road.Length, i =>
        {
            road[i] = Play(tables, i + 1, Rounds);
            if (tables.TowerLevels.ContainsKey($"{i + 1}")) tower[i] = Play(tables, i + 1, Rounds, squads);
        });
        // The road's part ends with a comma, so the two commas for a level without a tower leave
        // three empty columns.
        for (var i = 0; i < road.Length; i++)
            Console.WriteLine($"{i + 1},{road[i].Moves},{road[i].Won:0%},{road[i].Left:0.0},{road[i].Links:0.0},{road[i].Longest:0.0},{road[i].Stars:0.0},{road[i].Hp},"
                + (tower[i] is { } there ? $"{there.Won:0%},{there.Stars:0.0},{there.Hp}" : ",,"));

        Console.WriteLine("passed levels,battles until all three are won,until all have three stars");
        for (var passed = 30; passed <= tables.LevelCount; passed += 10) Console.WriteLine(Climb(passed, tower));
    }

    /// <summary>What a day in the tower takes, as its levels are won that often.</summary>
    private static string Climb(int passed, Result?[] tower)
    {
        const int Days = 20_000;
        var dice = new Random(1);
        var levels = Enumerable.Range(0, passed).Where(i => tower[i] is not null).ToArray();
        var (toTheTop, toAllStars) = (0, 0);
        for (var day = 0; day < Days; day++)
        {
            dice.Shuffle(levels);
            // Three different levels, the lowest first. At least three of the passed levels must
            // be in the tower, or the range throws.
            var ladder = levels[..3].Order().Select(i => tower[i]!).ToArray();
            var isFull = new bool[ladder.Length];
            // A defeat sends the climb back to the first floor, and every battle counts: won,
            // lost, won, won, won makes five. The loop ends only if each floor has a Won above
            // zero.
            for (var next = 0; next < ladder.Length; toTheTop++) next = Plays(next) ? next + 1 : 0;
            // Floors that got full stars on the way up are skipped. The others are repeated one by
            // one, without falling back, so Plays is called only for its mark in isFull.
            for (var next = 0; next < ladder.Length; next++)
                for (; !isFull[next]; toAllStars++) Plays(next);

            bool Plays(int floor)
            {
                // One throw decides both, as Full is never above Won: with Full 0.2 and Won 0.5, a
                // throw of 0.3 wins without full stars.
                var luck = dice.NextDouble();
                isFull[floor] |= luck < ladder[floor].Full;
                return luck < ladder[floor].Won;
            }
        }

        return $"{passed},{(double)toTheTop / Days:0.0},{(double)(toTheTop + toAllStars) / Days:0.0}";
    }

    /// <summary>Those whom the tower lends, others in each round.</summary>
    private static Func<int, Fighter?[]> Squads(BattleTables tables)
    {
        var (rules, settings) = (Content.Load(Content.FindAssets()!), new WorldSettings());
        // The random numbers depend on the seed alone, so every level meets the same sequence of
        // them in the same round.
        return seed => Roster.Lent(tables, Tables.Goddess, ChallengeTower.Lend(rules, settings, new Random(seed)));
    }

    /// <param name="squads">By the seed of the round; in the tower only.</param>
    private static Result Play(BattleTables tables, int level, int rounds, Func<int, Fighter?[]>? squads = null)
    {
        // The sums that start as 0.0 are doubles, so that the divisions at the end keep their
        // fractions.
        var (won, left, length, links, longest, stars, full, hp, moves) = (0, 0, 0.0, 0, 0.0, 0, 0, 0, 0);
        for (var seed = 0; seed < rounds; seed++)
        {
            // The seed of the round feeds the squad, the battle and the player, so a run can be
            // repeated.
            var battle = new Battle(tables, level, squads?.Invoke(seed) ?? BoardPlayer.Party(tables, level), seed, new UnseenBattle(), isTower: squads is not null);
            var player = new BoardPlayer(battle, new Random(seed));
            moves = battle.Rules.MaxStep;
            hp = battle.Rules.Waves.Sum(id => PieceKind.Number(tables.Enemies[id].Hp, 0));
            if (player.Play(isGood: true))
            {
                won++;
                left += player.MovesLeft;
                stars += battle.Score.starCount;
                if (battle.Score.starCount == AllStars) full++;
            }

            length += battle.Statistic.lineLength;
            links += battle.Statistic.passStep;
            longest += player.Longest;
        }

        // Links are averaged over lost battles too. The Max calls give 0 instead of a division by
        // zero when nothing was won or linked; 400 wins with 1000 stars give 2.5 stars.
        return new Result(moves, (double)won / rounds, (double)left / Math.Max(won, 1), length / Math.Max(links, 1), longest / rounds, (double)stars / Math.Max(won, 1), (double)full / rounds, hp);
    }
}
