using System.Diagnostics;
using System.Globalization;

namespace Orvane.Bench;

/// <summary>Whole battles without a window: how many a second, and how often each level is won.</summary>
internal static class BattleBench
{
    private const int Rounds = 200;

    // By then the runtime has translated the rules for good; before, its own work is what is measured.
    private const int WarmUps = 3;

    public static void Run()
    {
        var tables = BoardPlayer.ReadTables();
        for (var i = 0; i < WarmUps; i++) PlayAll();
        var start = Stopwatch.GetTimestamp();
        PlayAll();
        Figures.Print("battles.per-second", tables.LevelCount * 10 / Stopwatch.GetElapsedTime(start).TotalSeconds);

        void PlayAll()
        {
            for (var level = 1; level <= tables.LevelCount; level++) Play(tables, level, 10);
        }
    }

    /// <summary>A table of all levels, for those who balance them.</summary>
    public static void Levels()
    {
        var tables = BoardPlayer.ReadTables();
        Console.WriteLine("level,moves,won,left when won,links,longest,stars,hit points");
        var lines = new string[tables.LevelCount];
        Parallel.For(0, lines.Length, i => lines[i] = Line(Play(tables, i + 1, Rounds)));
        foreach (var line in lines) Console.WriteLine(line);

        string Line((int Level, int Moves, double Won, double Left, double Links, double Longest, double Stars, int Hp) row) =>
            string.Create(CultureInfo.InvariantCulture, $"{row.Level},{row.Moves},{row.Won:0%},{row.Left:0.0},{row.Links:0.0},{row.Longest:0.0},{row.Stars:0.0},{row.Hp}");
    }

    private static (int Level, int Moves, double Won, double Left, double Links, double Longest, double Stars, int Hp) Play(BattleTables tables, int level, int rounds)
    {
        var (won, left, length, links, longest, stars, hp, moves) = (0, 0, 0.0, 0, 0.0, 0, 0, 0);
        for (var seed = 0; seed < rounds; seed++)
        {
            var battle = new Battle(tables, level, BoardPlayer.Party(tables, level), seed, new UnseenBattle());
            var player = new BoardPlayer(battle, new Random(seed));
            moves = battle.Rules.MaxStep;
            hp = battle.Rules.Waves.Sum(id => PieceKind.Number(tables.Enemies[id].Hp, 0));
            if (player.Play(isGood: true))
            {
                won++;
                left += player.MovesLeft;
                stars += battle.Score.starCount;
            }

            length += battle.Statistic.lineLength;
            links += battle.Statistic.passStep;
            longest += player.Longest;
        }

        return (level, moves, (double)won / rounds, (double)left / Math.Max(won, 1), length / Math.Max(links, 1), longest / rounds, (double)stars / Math.Max(won, 1), hp);
    }
}
