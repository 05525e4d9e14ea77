using System.Text.Json.Serialization;
using MessagePack;

/// <summary>
/// All the server knows of the player. It comes with the logon, and what comes later changes it in place.
/// Times are texts, "yyyy-MM-dd HH:mm:ss" in the server's own time.
/// </summary>
[MessagePackObject]
public sealed class Client
{
    [Key(0)] public string? ServerTime { get; set; }
    [Key(1), JsonIgnore] public string? SessionId { get; set; } // a key to the account: records are logged as JSON
    [Key(2)] public int PlayerId { get; set; }
    [Key(3)] public string? PlayerCode { get; set; } // the account's user code
    [Key(4)] public string? PlayerName { get; set; }
    [Key(5)] public string? PlayerFace { get; set; }
    [Key(6)] public string? PlayerGameId { get; set; } // what friends search for
    [Key(7)] public int PlayerLevel { get; set; }
    [Key(8)] public int Money { get; set; } // crystals
    [Key(9)] public int Gold { get; set; }
    [Key(10)] public int FireStone { get; set; }
    [Key(11)] public int SoilStone { get; set; }
    [Key(12)] public int WindStone { get; set; }
    [Key(13)] public int WaterStone { get; set; }
    [Key(14)] public int StarKey { get; set; }
    [Key(15)] public int BreakCount { get; set; } // the goddess's awakening
    [Key(16)] public int Attack { get; set; }
    [Key(17)] public int Power { get; set; } // stamina
    [Key(18)] public int MaxPower { get; set; }
    [Key(19)] public int Brand { get; set; }
    [Key(20)] public int GuideStep { get; set; }
    [Key(21)] public int ItemReset { get; set; }
    [Key(22)] public int ItemHammer { get; set; }
    [Key(23)] public int ItemWand { get; set; }
    [Key(24)] public int DawnStone { get; set; }
    [Key(25)] public int FriendCoin { get; set; }
    [Key(26)] public int MagicDice { get; set; }
    [Key(27)] public List<SkillProperty>? SelectedSkills { get; set; }
    [Key(28)] public string? SkinCode { get; set; } // worn by the goddess
    [Key(29)] public int MaxBattleLevel { get; set; }
    [Key(30)] public string? LastSkFreeTime { get; set; }
    [Key(31)] public int LastSkTimes { get; set; } // draws since the last guaranteed one
    [Key(32)] public int TodaySkFreeTimes { get; set; }
    [Key(33)] public string? LastSkKeyTime { get; set; }
    [Key(34)] public string? TodaySkFreeLastTime { get; set; }
    [Key(35)] public string? MonthCardExpiredTime { get; set; }
    [Key(36)] public string? WeekCardExpiredTime { get; set; }
    [Key(37)] public string? LastPowerRecyleTime { get; set; }
    [Key(38)] public string? LastIntimacyTime { get; set; } // the main screen's heart
    [Key(39)] public int LastIntimacyValue { get; set; }
    [Key(40)] public int ExchangeRefresh { get; set; } // 0: the goods must be asked for
    [Key(41)] public List<int>? ExchangeItems { get; set; }
    [Key(42)] public int ContinueLoginDays { get; set; }
    [Key(43)] public int BattleLevelStar { get; set; } // stars of all levels
    [Key(44)] public int ChangedName { get; set; }
    [Key(45)] public List<KnightProperty>? Knights { get; set; }
    [Key(46)] public List<SkillProperty>? Skills { get; set; }
    [Key(47)] public List<SkinProperty>? Skins { get; set; } // the goddess's, and album pictures won
    [Key(48)] public List<GiftProperty>? Gifts { get; set; }
    [Key(49)] public List<TaskProperty>? Tasks { get; set; }
}

/// <summary>A skill and its level.</summary>
[MessagePackObject]
public sealed class SkillProperty
{
    [Key(0)] public string? SkillCode { get; set; }
    [Key(1)] public int SkillLevel { get; set; }
}

/// <summary>A skin somebody owns.</summary>
[MessagePackObject]
public sealed class SkinProperty
{
    [Key(0)] public string? SkinCode { get; set; }
    [Key(1)] public int MeetTimes { get; set; }
}

/// <summary>Presents of one kind.</summary>
[MessagePackObject]
public sealed class GiftProperty
{
    [Key(0)] public string? Code { get; set; }
    [Key(1)] public int Num { get; set; }
}

/// <summary>A daily task of the player.</summary>
[MessagePackObject]
public sealed class TaskProperty
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? TaskCode { get; set; }
    [Key(2)] public string? TaskCon { get; set; } // "kind:count reached"
    [Key(3)] public int Finished { get; set; }
    [Key(4)] public string? CreateTime { get; set; }
}
