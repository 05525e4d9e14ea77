using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;

namespace Orvane.World;

/// <summary>What a client reports of a battle that is over.</summary>
internal sealed record BattleReport(string Code, bool HasPassed, int Moves, int Score, int Stars, IReadOnlyList<Amount> Deeds)
{
    private const int Fields = 8;

    /// <returns>None when the text is no report.</returns>
    public static BattleReport? Read(string? text)
    {
        // The last field holds commas of its own. Nobody reads it.
        if (text?.Split(',', Fields) is not [var code, var passed, var moves, _, var score, var stars, var deeds, _]) return null;
        if (!int.TryParse(moves, out var moveCount) || !int.TryParse(score, out var points) || !int.TryParse(stars, out var starCount)) return null;

        try
        {
            return new BattleReport(code, passed == "1", moveCount, points, starCount, Amount.List(deeds));
        }
        catch (FormatException)
        {
            return null;
        }
    }
}

/// <summary>
/// Battles are played by the client. Here they are opened, their goals noted, and their results weighed: generously, but nothing
/// impossible is rewarded.
/// </summary>
internal static class Battles
{
    private const int StepsInOnePurchase = 5;
    private const int MostStars = 3;

    // The best of twenty thousand tried battles brought 7000 for each of its moves.
    private const int MostPointsAMove = 30_000;
    private const int MostMovesThatBringPoints = 100;

    private const int MostDeedsAMove = 64;
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    private const string GivesMoves = "3001";

    /// <summary>What is done on the board and asked for by tasks.</summary>
    public static readonly IReadOnlyList<string> Deeds =
    [
        "level_clear", "level_water_clear", "level_light_clear", "level_fire_clear", "level_soil_clear", "level_wind_clear",
        "gen_skill_ball", "gen_super_skill_ball", "kill_enemy",
    ];

    public static Battle Open(Turn turn, int level) =>
        new() { Code = RandomNumberGenerator.GetString(Letters, 12), Key = RandomNumberGenerator.GetString(Letters, 16), Level = level, Rules = turn.Tables.Mark };

    /// <summary>It has been paid for, but the client never heard of it or has forgotten it, and nothing has happened in it.</summary>
    /// <param name="held">The battle that the client knows of.</param>
    public static bool IsUnheard([NotNullWhen(true)] Battle? battle, int level, string? held) =>
        battle is { Reward: null, GoalsReached.Count: 0, PropsUsed.Count: 0, StepsBought: 0 } && battle.Level == level && battle.Code != held;

    /// <summary>What the client needs to know of the battle, under the key that it shares with the world.</summary>
    public static string Token(Turn turn, Battle battle) => AESHelper.AesEncrypt($"{battle.Code}_{battle.Key}", turn.Realm.Keys.TokenKey)!;

    public static RuleConf_road_level Level(Turn turn, int level) => Find(turn, level) ?? throw new Refusal(Refused.WrongData);

    public static Battle Current(Battle? battle, string? code) =>
        battle is { Reward: null } && battle.Code == code ? battle : throw new Refusal(Refused.WrongData);

    /// <summary>A level's goal, as its row has it, "kind:count".</summary>
    public static void NoteGoal(Turn turn, Battle battle, string? data)
    {
        var goal = Decipher(battle, data);
        if (goal is not null && Goals(Level(turn, battle.Level)).Contains(goal) && !battle.GoalsReached.Contains(goal)) battle.GoalsReached.Add(goal);
    }

    /// <summary>Refuses what can't have happened.</summary>
    public static BattleReport Judge(Turn turn, Battle battle, string? data)
    {
        // It may have been taken away meanwhile.
        var level = Find(turn, battle.Level);
        if (BattleReport.Read(Decipher(battle, data)) is not { } report || report.Code != battle.Code) throw new Refusal(Refused.WrongData);

        var isPossible = report.Moves >= 0
            && report.Score >= 0 && report.Score <= MostPoints(level, report.Moves)
            && report.Stars is >= 0 and <= MostStars
            // Nobody knows what the board asked for before it was changed.
            && (battle.Rules != turn.Tables.Mark || (level is not null && IsWhatTheBoardAsks(turn, battle, level, report)));
        Turn.Require(isPossible, Refused.WrongData);
        return report;
    }

    /// <summary>What was done on the board counts for the day's tasks, won or lost.</summary>
    public static void CountDeeds(Turn turn, BattleReport report)
    {
        foreach (var (kind, count) in report.Deeds.Where(static deed => Deeds.Contains(deed.Code)).DistinctBy(static deed => deed.Code))
            DailyTasks.Count(turn, kind, Math.Min(count, MostDeedsAMove * (report.Moves + 1)));
    }

    public static string Drop(Turn turn, int level, BattleReport report, bool isFirstPass)
    {
        var row = turn.Tables.All.Conf_drops!.Find(row => row.Level_code == $"{level}");
        if (row is null) return "";
        if (!report.HasPassed) return row.Fail_drop ?? "";

        var drop = Amount.List(isFirstPass ? row.Success_drop : row.Repeat_success_drop);
        var (gold, stones) = report.Stars switch { >= 3 => (row.Gold3, row.Stone3), 2 => (row.Gold2, row.Stone2), 1 => (row.Gold1, row.Stone1), _ => (0, 0) };
        drop.Add(new Amount(Goods.Gold, gold));
        if (Find(turn, level) is { } board) drop.Add(new Amount(MainStone(turn, board), stones));
        return Amount.Sum(drop);
    }

    private static RuleConf_road_level? Find(Turn turn, int level) => turn.Tables.All.Conf_road_levels!.ElementAtOrDefault(level - 1);

    private static bool IsWhatTheBoardAsks(Turn turn, Battle battle, RuleConf_road_level level, BattleReport report) =>
        (IsEndless(turn, battle.Level, level) || report.Moves <= int.Parse(level.Max_step!) + (StepsInOnePurchase * battle.StepsBought))
        && report.Stars == (report.HasPassed ? Stars(level, report.Score) : 0)
        && (!report.HasPassed || Goals(level).All(goal => goal.EndsWith(":0", StringComparison.Ordinal) || battle.GoalsReached.Contains(goal)));

    /// <summary>Moves that are left at the end bring points, too.</summary>
    private static int MostPoints(RuleConf_road_level? level, int moves) =>
        MostPointsAMove * Math.Min(Math.Max(level is null ? MostMovesThatBringPoints : int.Parse(level.Max_step!), moves + 1), MostMovesThatBringPoints);

    private static int Stars(RuleConf_road_level level, int score) => level.Star_mark!.Split(',').Count(mark => score >= int.Parse(mark));

    private static string[] Goals(RuleConf_road_level level) => (level.Finish_condition ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);

    private static string? Decipher(Battle battle, string? data)
    {
        try
        {
            return AESHelper.AesDecrypt(data, battle.Key);
        }
        catch (ProtocolException)
        {
            return null;
        }
    }

    /// <summary>Where balls can give moves, nobody knows how many there were.</summary>
    private static bool IsEndless(Turn turn, int number, RuleConf_road_level level)
    {
        if (level.Max_step == "-1") return true;

        var hinders = turn.Tables.All.Conf_hinders!;
        var givers = hinders.Where(static row => row.Skill_id == GivesMoves).Select(static row => row.Code!).ToHashSet();
        // A ball drawn at random may turn out to be one.
        givers.UnionWith(hinders.Where(row => row.Color is { Length: > 1 } colors && givers.Any(colors.Contains)).Select(static row => row.Code!).ToArray());
        var maps = turn.Tables.Maps;
        return (level.Special_item ?? "").Split(';').Any(givers.Contains)
            || new[] { maps.EquMap, maps.MaskHinderMap, maps.RectHinderMap }.Any(layer => layer!.GetValueOrDefault(number)?.Any(row => row.Any(givers.Contains)) == true);
    }

    /// <summary>The stone of the colour that falls most; where several fall alike, the one she has fewest of. Light leaves no stones.</summary>
    private static string MainStone(Turn turn, RuleConf_road_level level)
    {
        string[] stones = ["fire_stone", "soil_stone", "water_stone", "wind_stone"];
        var shares = level.Power_ball!.Split(',').Skip(1).Select(int.Parse).ToArray();
        return stones.Where((_, i) => shares[i] == shares.Max()).MinBy(turn.Player.Count)!;
    }
}
