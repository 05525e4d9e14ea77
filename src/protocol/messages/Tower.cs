using MessagePack;

/// <summary>The challenge tower.</summary>
[MessagePackObject]
public sealed class ActivityBattleRQ() : Request(MsgCode.ACTIVITYBATTLE_RQ)
{
    public const int Load = 1;
    public const int Start = 2;
    public const int Result = 3;
    public const int Ranks = 4; // a list of SortRP
    public const int BuyMoves = 5;
    public const int UseItem = 6; // BattleData: one of LevelItems, as decimal text
    public const int GoalReached = 7;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public string? BattleCode { get; set; } // at the start: the level
    [Key(7)] public string? BattleData { get; set; } // as in an adventure battle

    [IgnoreMember] public override bool HasReply => Type != GoalReached;
}

/// <summary>The tower as it stands today.</summary>
[MessagePackObject]
public sealed class ActivityLevelRP
{
    [Key(0)] public string? Level { get; set; } // three levels, joined by ","
    [Key(1)] public List<KnightProperty>? Knights { get; set; } // lent for the day
    [Key(2)] public int StartLevel { get; set; } // next one, 0 to 3
    [Key(3)] public int AllOk { get; set; }
    [Key(4)] public List<int>? Marks { get; set; }
    [Key(5)] public List<int>? Stars { get; set; }
}

/// <summary>The token of a tower battle that starts, or the reward of one that is over.</summary>
[MessagePackObject]
public sealed class ActivityLevelBattleRP
{
    [Key(0)] public int Type { get; set; }
    [Key(1)] public string? Result { get; set; }
    [Key(2)] public int StartLevel { get; set; }
}
