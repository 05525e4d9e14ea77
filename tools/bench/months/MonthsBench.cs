/*
 * Simulates many players over 150 days and prints their progress as tables, one column for each
 * kind of habits or each day looked at. Run loads the shared rules once and lets Live play each
 * life on its own, in parallel, into a Diary. Day, Won, Strength and Read then boil the diaries of
 * one kind of habits down to a single cell. Diaries hold plain positions instead of names, so the
 * order of milestones, purse and looks decides which row or column a value lands in.
 */
using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Bench;

/// <summary>What players have after weeks and months, as tables for those who change a price or a reward.</summary>
internal static class MonthsBench
{
    /// <summary>
    /// An odd number gives Day a true middle: of 27 sorted lives it takes index 13, the fourteenth.
    /// </summary>
    private const int Lives = 27;
    private const int Days = 150;
    private const int LevelsInPart = 6;
    /// <summary>
    /// 18 parts of 6 levels cover levels 1 to 108; a longer road needs more parts here.
    /// </summary>
    private const int Parts = 18;

    /// <summary>
    /// In rising order and none beyond Days, because Live adds one purse as each of these days
    /// passes and Run finds it by position.
    /// </summary>
    private static readonly int[] looks = [7, 30, 60, 100, 150];
    /// <summary>
    /// Both ends count. The last range must end latest, since Live stops measuring the reading
    /// there.
    /// </summary>
    private static readonly (int First, int Last)[] weeks = [(1, 3), (4, 7), (8, 14), (15, 21), (22, 30)];
    private static readonly DateTime begin = new(2026, 3, 2);

    private static readonly (string Name, Func<SimulatedPlayer, bool> IsReached)[] milestones =
    [
        ("four elements", static player => player.Fights.Party.Count() == 4),
        ("level 60", static player => player.Life.Player.MaxBattleLevel >= 60),
        ("level 108", static player => player.Fights.HasWonAll),
        ("eighth knight", static player => player.Life.Knights.Count >= 8),
        ("tenth knight", static player => player.Life.Knights.Count >= 10),
        ("all clothes", static player => player.Life.Tables.Skins.All(skin => player.Life.Owns(skin.Skin_code!))),
        ("first full awakening", static player => Awake(player) >= 1),
        ("goddess and four fighters awake", static player => Awake(player) >= 5),
        ("all eleven awake", static player => Awake(player) == 11),
        ("all eleven at level 30", static player => player.Life.Player.PlayerLevel == Limits.TopLevel && player.Life.Knights.Count(static one => one.KnightLevel == Limits.TopLevel) == 10),
    ];

    private static readonly (string Name, string[] Codes)[] purse =
    [
        ("gold", ["gold"]),
        ("crystals", ["money"]),
        ("皮肤券", ["brand"]),
        ("友情币", ["friend_coin"]),
        ("恋爱券", ["magic_dice"]),
        ("觉醒石", ["dawn_stone"]),
        ("stones of the elements", ["fire_stone", "soil_stone", "water_stone", "wind_stone"]),
    ];

    public static void Run()
    {
        var (tables, battles, keys) = (Content.Load(Content.FindAssets()), BoardPlayer.ReadTables(), SharedKeys.Read(KeyFile.Draw()));
        var diaries = Habits.All.Select(static _ => new Diary[Lives]).ToArray();
        // With three habits, i = 7 is life 2 of habits 1, played with seed 7. No two runs share a
        // seed or write to the same place, so the diaries need no lock.
        Parallel.For(0, Habits.All.Length * Lives, i => diaries[i % Habits.All.Length][i / Habits.All.Length] = Live(tables, battles, keys, Habits.All[i % Habits.All.Length], i));

        var names = Habits.All.Select(static habits => habits.Name).ToArray();
        Print("Day of", names, milestones.Select((milestone, i) => (milestone.Name, diaries.Select(all => Day(all, i)))));
        Print("Won at the first try", names, Enumerable.Range(0, Parts).Select(part => ($"levels {(part * LevelsInPart) + 1} to {(part + 1) * LevelsInPart}", diaries.Select(all => Won(all, part)))));
        Print("Attack, goddess and knights", names, Enumerable.Range(1, Parts).Select(part => ($"at level {part * LevelsInPart}", diaries.Select(all => Strength(all, part * LevelsInPart)))));
        Print("Minutes of new reading a day", names, weeks.Select(week => ($"days {week.First} to {week.Last}", diaries.Select(all => Read(all, week)))));
        foreach (var (all, name) in diaries.Zip(names))
            Print($"Left over: {name}", looks.Select(static day => $"day {day}"), purse.Select((goods, i) => (goods.Name, looks.Select((_, look) => Number(all.Average(one => one.Purses[look][i]))))));
    }

    private static Diary Live(Tables tables, BattleTables battles, SharedKeys keys, Habits habits, int seed)
    {
        using var player = new SimulatedPlayer(tables, battles, keys, habits, begin.AddHours(habits.Hours[0]), seed);
        var (days, purses) = (new int?[milestones.Length], new List<int[]>());
        // The leading 0 makes the index equal to the day, so that Read can take the day before day
        // 1.
        var read = new List<int> { 0 };
        for (var day = 1; day <= Days; day++)
        {
            foreach (var hour in habits.Hours) player.Visit(begin.AddDays(day - 1).AddHours(hour));
            // Looked at after all visits of the day, and only the first day is kept, even if the
            // player later falls below the mark.
            for (var i = 0; i < milestones.Length; i++)
                if (days[i] is null && milestones[i].IsReached(player)) days[i] = day;
            if (day <= weeks[^1].Last) read.Add(Reading.Characters(player.Life, day * habits.Hours.Length));
            if (looks.Contains(day)) purses.Add([.. purse.Select(goods => goods.Codes.Sum(player.Life.Player.Count))]);
        }

        return new Diary(days, purses, player.Fights.FirstTries, read);
    }

    /// <summary>
    /// Ten knights and the goddess make the eleven that the milestones count up to.
    /// </summary>
    private static int Awake(SimulatedPlayer player) =>
        player.Life.Knights.Count(static one => one.AwakenLevel == Limits.TopAwakening) + (player.Life.Player.BreakCount == Limits.TopAwakening ? 1 : 0);

    /// <summary>The middle one of all lives.</summary>
    private static string Day(Diary[] all, int milestone) =>
        all.Select(one => one.Days[milestone] ?? int.MaxValue).Order().ElementAt(all.Length / 2) is var day and < int.MaxValue ? $"{day}" : "–";

    /// <summary>
    /// Pools the first tries of all lives. Levels count from 1, hence the minus one: level 6 falls
    /// into part 0 and level 7 into part 1.
    /// </summary>
    private static string Won(Diary[] all, int part)
    {
        var tries = all.SelectMany(static one => one.FirstTries).Where(one => (one.Key - 1) / LevelsInPart == part).ToArray();
        return tries.Length == 0 ? "–" : $"{100.0 * tries.Count(static one => one.Value.IsWon) / tries.Length:0} %";
    }

    /// <summary>
    /// Averages just the lives that have fought on this level, so late levels may rest on a few
    /// strong players.
    /// </summary>
    private static string Strength(Diary[] all, int level)
    {
        var tries = all.Where(one => one.FirstTries.ContainsKey(level)).Select(one => one.FirstTries[level]).ToArray();
        return tries.Length == 0 ? "–" : $"{Number(tries.Average(static one => one.Goddess))}, {Number(tries.Average(static one => one.Knights))}";
    }

    /// <summary>
    /// For days 4 to 7 it takes Read[7] - Read[3]. If that is 4800 characters on average, it makes
    /// 1200 a day over four days, and 4.0 minutes at a pace of 300.
    /// </summary>
    private static string Read(Diary[] all, (int First, int Last) week) =>
        $"{all.Average(one => one.Read[week.Last] - one.Read[week.First - 1]) / (week.Last - week.First + 1) / Reading.Pace:0.0}";

    private static string Number(double value) => value.ToString("#,0");

    private static void Print(string title, IEnumerable<string> columns, IEnumerable<(string Name, IEnumerable<string> Values)> rows)
    {
        Console.WriteLine($"| {title} | {string.Join(" | ", columns)} |");
        Console.WriteLine($"|---|{string.Concat(columns.Select(static _ => "---:|"))}");
        foreach (var (name, values) in rows) Console.WriteLine($"| {name} | {string.Join(" | ", values)} |");
        Console.WriteLine();
    }

    private sealed record Diary(int?[] Days, List<int[]> Purses, Dictionary<int, FirstTry> FirstTries, List<int> Read);
}
