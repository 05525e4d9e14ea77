using MessagePack;

/// <summary>The mailbox. Its list holds <see cref="MessageRP"/>.</summary>
[MessagePackObject]
public sealed class MessageRQ() : Request(MsgCode.MESSAGE_RQ)
{
    public const int All = 1;
    public const int TakeReward = 2;
    public const int Delete = 3;
    public const int MarkRead = 4;

    [Key(5)] public int Id { get; set; }
    [Key(6)] public int Type { get; set; }
}

/// <summary>A mail.</summary>
[MessagePackObject]
public sealed class MessageRP
{
    [Key(0)] public int MessageId { get; set; }
    [Key(1)] public int PlayerId { get; set; }
    [Key(2)] public int Type { get; set; } // 0 activity, 1 system
    [Key(3)] public string? Title { get; set; }
    [Key(4)] public string? Content { get; set; }
    [Key(5)] public int ReadFlag { get; set; } // 0 or 1
    [Key(6)] public string? Reward { get; set; }
    [Key(7)] public int RewardFlag { get; set; } // 1: taken
    [Key(8)] public string? SendTime { get; set; }
}

/// <summary>Friends, their requests and presents. The answer is a list of <see cref="FriendRP"/>, for today's presents one text.</summary>
[MessagePackObject]
public sealed class FriendRQ() : Request(MsgCode.FRIEND_RQ)
{
    public const int Requests = 2;
    public const int Friends = 3;
    public const int Ask = 4;
    public const int Answer = 5;
    public const int Remove = 6;
    public const int Search = 7;
    public const int Recommended = 8;
    public const int Gifts = 9;
    public const int SendGift = 10;
    public const int TakeGift = 11; // PlayerId carries the gift's id
    public const int GiftsToday = 12;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public int PlayerId { get; set; }
    [Key(7)] public bool Agree { get; set; }
    [Key(8)] public string? FindString { get; set; }
}

/// <summary>Another player, as a friend or one who would like to be.</summary>
[MessagePackObject]
public sealed class FriendRP
{
    [Key(0)] public int PlayerId { get; set; }
    [Key(1)] public string? PlayerName { get; set; }
    [Key(2)] public string? PlayerFace { get; set; }
    [Key(3)] public string? Gift { get; set; }
    [Key(4)] public int Star { get; set; }
    [Key(5)] public int MaxBattleLevel { get; set; }
    [Key(6)] public int GiftId { get; set; }
}

/// <summary>Asks for a ranking, a list of <see cref="SortRP"/>.</summary>
[MessagePackObject]
public sealed class SortRQ() : Request(MsgCode.SORT_RQ)
{
    public const int WholeServer = 1;
    public const int OneLevel = 2;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public string? LevelCode { get; set; }
}

/// <summary>A row of a ranking.</summary>
[MessagePackObject]
public sealed class SortRP
{
    [Key(0)] public int Sort { get; set; } // place
    [Key(1)] public int PlayerId { get; set; }
    [Key(2)] public string? PlayerName { get; set; }
    [Key(3)] public string? PlayerFace { get; set; }
    [Key(4)] public int Star { get; set; }
    [Key(5)] public int MaxBattleLevel { get; set; }
    [Key(6)] public int LevelMark { get; set; } // score
    [Key(7)] public int Type { get; set; } // on one level: 1 friends, 2 server
}
