using MessagePack;

/// <summary>An adventure battle, from its start to its result.</summary>
[MessagePackObject]
public sealed class BattleRQ() : Request(MsgCode.BATTLE_RQ)
{
    public const int Start = 1;
    public const int Result = 2;
    public const int History = 3; // a list of HistoryBattleLevelRP
    public const int GoalReached = 4;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public string? BattleCode { get; set; } // at the start: the level
    [Key(7)] public string? BattleData { get; set; } // at the start: the last battle that the client heard of; else enciphered under the battle's own key

    [IgnoreMember] public override bool HasReply => Type != GoalReached;
}

/// <summary>The token of a battle that starts, or the reward of one that is over.</summary>
[MessagePackObject]
public sealed class BattleRP
{
    [Key(0)] public int Type { get; set; }
    [Key(1)] public string? Result { get; set; }
}

/// <summary>The player's best on one level.</summary>
[MessagePackObject]
public sealed class HistoryBattleLevelRP
{
    [Key(0)] public string? LevelCode { get; set; }
    [Key(1)] public int BattleNum { get; set; }
    [Key(2)] public int MaxMark { get; set; }
    [Key(3)] public int MaxStar { get; set; }
}

/// <summary>The kinds of props that help in a battle.</summary>
public static class LevelItems
{
    public const int Reset = 1;
    public const int Hammer = 2;
    public const int Wand = 3;
}

/// <summary>Buys props of one kind.</summary>
[MessagePackObject]
public sealed class LevelItemBuyRQ() : Request(MsgCode.LEVELITEMBUY_RQ)
{
    [Key(5)] public int Type { get; set; }
    [Key(6)] public int Num { get; set; }
}

/// <summary>Uses a prop. The reply carries it out.</summary>
[MessagePackObject]
public sealed class LevelItemUseRQ() : Request(MsgCode.LEVELITEMUSE_RQ)
{
    [Key(5)] public int Type { get; set; }
    [Key(6)] public string? BattleCode { get; set; }
}

/// <summary>Buys stamina. The new value comes as a push, never in the reply.</summary>
[MessagePackObject]
public sealed class BuyPowerRQ() : Request(MsgCode.BUYPOWER_RQ)
{
    public const int TenPoints = 1;
    public const int FillUp = 2;

    [Key(5)] public int Type { get; set; }
}

/// <summary>Buys five more moves for the open battle.</summary>
[MessagePackObject]
public sealed class BuyMoveTimesRQ() : Request(MsgCode.BUYMOVETIMES_RQ);

/// <summary>The rewards for the stars of a chapter.</summary>
[MessagePackObject]
public sealed class LevelCateRewardRQ() : Request(MsgCode.LEVELCATEREWARD_RQ)
{
    public const int Claimed = 1; // a list of texts, "chapter,stars"
    public const int Claim = 2;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public int CateId { get; set; }
    [Key(7)] public int Star { get; set; }
}

/// <summary>Takes the reward of a daily task. The answer is one text.</summary>
[MessagePackObject]
public sealed class TaskRQ() : Request(MsgCode.TASK_RQ)
{
    public const int Claim = 1;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public int Id { get; set; }
}
