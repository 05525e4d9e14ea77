/*
 * Builds large records without any chance in them, so equal arguments give equal content. Logon
 * and Levels write their members out, with Knight as a helper. Rules and Boards walk over the
 * properties of their class instead, so a new table or layer is filled without a change here, as
 * long as its type has the same shape as the others.
 */
using System.Collections;

namespace Orvane.Protocol.Tests;

/// <summary>Messages and rules of the size they reach in a long game.</summary>
public static class Samples
{
    private const string Day = "2026-05-20 13:14:15";
    /// <summary>
    /// Stands in each text column named Content, so that these rows have the length of real talk
    /// and not of a short code.
    /// </summary>
    private const string Talk = "#Face1你今天看起来很开心，是有什么好事吗？|^他轻轻地笑了，把手里的花递了过来。|Face3这是给你的。";

    /// <summary>The logon of a rich player: 30 knights with 200 talks between them.</summary>
    public static LogonRP Logon(int knights = 30, int dialogues = 200)
    {
        // Dialogues are shared out by integer division: 200 among 30 knights gives 6 each, 180 in
        // all. With no knights the division is never reached.
        var client = new Client
        {
            ServerTime = Day,
            SessionId = new string('a', 64),
            PlayerId = 100001,
            PlayerCode = "U100001",
            PlayerName = "星河女神",
            PlayerFace = "DEFAULTPLAYERFACE",
            PlayerGameId = "100001",
            PlayerLevel = 30,
            Money = 123_456,
            Gold = 9_876_543,
            Power = 60,
            MaxPower = 60,
            GuideStep = 330,
            SkinCode = "GG001",
            MaxBattleLevel = 300,
            LastSkFreeTime = Day,
            LastPowerRecyleTime = Day,
            ExchangeItems = [1, 7, 12, 18, 25, 31],
            BattleLevelStar = 900,
            SelectedSkills = [],
            Knights = [.. Enumerable.Range(1, knights).Select(id => Knight(id, dialogues / knights))],
            Skills = [],
            Skins = [.. Enumerable.Range(1, 40).Select(i => new SkinProperty { SkinCode = $"SMap{i:000}", MeetTimes = 1 })],
            Gifts = [.. Enumerable.Range(1, 20).Select(i => new GiftProperty { Code = $"Gift{i:000}", Num = i })],
            Tasks = [.. Enumerable.Range(1, 3).Select(i => new TaskProperty { Id = i, TaskCode = $"Task{i:000}", TaskCon = "level_clear:120", CreateTime = Day })],
        };
        return new LogonRP { Result = LogonRP.LoggedOn, Client = client };
    }

    /// <summary>The player's best on every level.</summary>
    public static List<HistoryBattleLevelRP> Levels(int count = 300) =>
        [.. Enumerable.Range(1, count).Select(level => new HistoryBattleLevelRP { LevelCode = level.ToString(), BattleNum = level % 7 + 1, MaxMark = 1000 * level, MaxStar = 3 })];

    /// <summary>All 42 tables, with some 11,000 rows.</summary>
    public static RuleModelVO Rules()
    {
        var rules = new RuleModelVO();
        // The property's name decides the number of rows and its type decides what a row is.
        foreach (var table in typeof(RuleModelVO).GetProperties())
            table.SetValue(rules, Table(table.PropertyType, Rows(table.Name)));
        return rules;
    }

    /// <summary>The boards of all levels in their seven layers.</summary>
    public static MapInfoVO Boards(int levels = 300)
    {
        var boards = new MapInfoVO();
        // Each layer must be a dictionary from level number to board, as SetValue accepts nothing
        // else. Levels count from 1, and the EquMap layer alone gets full boards.
        foreach (var layer in typeof(MapInfoVO).GetProperties())
            layer.SetValue(boards, Enumerable.Range(1, levels).ToDictionary(level => level, level => Board(level, layer.Name == nameof(boards.EquMap))));
        return boards;
    }

    /// <summary>
    /// Ids of dialogues are built from the knight's: the third of knight 2 is 2003, with the code
    /// SKBoy002_03. They stay distinct while a knight has fewer than 1000.
    /// </summary>
    private static KnightProperty Knight(int id, int dialogues) => new()
    {
        Id = id,
        PlayerId = 100001,
        Code = $"SKBoy{id:000}",
        KnightLevel = 30,
        AwakenLevel = 3,
        Attack = 4321,
        Skill = new SkillProperty { SkillCode = $"Skill{id:000}_3", SkillLevel = 1 },
        IntimacyLevel = 4,
        IntimacyExp = 1234,
        SkinCode = $"SKBoy{id:000}",
        Stories = [],
        Mood = 100,
        HistoryDialogues = [.. Enumerable.Range(1, dialogues).Select(i => new KnightDialogueVO { Id = 1000 * id + i, KnightId = id, DialogueCode = $"SKBoy{id:000}_{i:00}", DialogueStateA = 1 })],
        Dialogues = [],
        MeetTimes = 5,
        Skins = [.. Enumerable.Range(1, 3).Select(i => new SkinProperty { SkinCode = $"SKBoy{id:000}_{i}", MeetTimes = 1 })],
    };

    /// <summary>
    /// The ten tables named here have 10,310 rows together; each of the others gets 40. Using
    /// nameof makes a renamed table fail to compile and not slip silently to 40.
    /// </summary>
    private static int Rows(string table) => table switch
    {
        nameof(RuleModelVO.Conf_knight_levels) => 3600,
        nameof(RuleModelVO.Conf_storys) => 3000,
        nameof(RuleModelVO.Conf_daily_dialogues) or nameof(RuleModelVO.Conf_dialogues) => 800,
        nameof(RuleModelVO.Conf_knight_awakens) or nameof(RuleModelVO.Conf_knight_skills) => 480,
        nameof(RuleModelVO.Conf_road_levels) or nameof(RuleModelVO.Conf_drops) or nameof(RuleModelVO.Conf_activity_levels) => 300,
        nameof(RuleModelVO.Conf_hinders) => 250,
        _ => 40,
    };

    /// <summary>
    /// The type must be a concrete generic list, since it is created by its constructor and its
    /// first type argument is taken as the row.
    /// </summary>
    private static IList Table(Type type, int rows)
    {
        var row = type.GenericTypeArguments[0];
        var columns = row.GetProperties();
        var table = (IList)Activator.CreateInstance(type)!;
        for (var i = 1; i <= rows; i++)
        {
            table.Add(Activator.CreateInstance(row));
            // Numbers start again after 999: row 1000 holds 0 and row 1001 holds 1. Columns that
            // are not int receive a text, so one of another type would make SetValue throw. Row 7
            // of a column Code would hold Code_7.
            foreach (var column in columns)
                column.SetValue(table[^1], column.PropertyType == typeof(int) ? i % 1000 : column.Name == "Content" ? Talk : $"{column.Name}_{i}");
        }

        return table;
    }

    /// <summary>
    /// A full board has 8 in all 64 fields. Otherwise 4010 lies where level, row and column add up
    /// to a multiple of 9, which shifts the pattern with the level. On level 1 row and column must
    /// add up to 8, which gives seven such fields, from row 1, column 7 to row 7, column 1.
    /// </summary>
    private static List<List<string>> Board(int level, bool full) =>
        [.. Enumerable.Range(0, 8).Select(row => Enumerable.Range(0, 8).Select(column => full ? "8" : (level + row + column) % 9 == 0 ? "4010" : "0").ToList())];
}
