using MessagePack;

/// <summary>Draws at the summoning gate.</summary>
[MessagePackObject]
public sealed class SkRQ() : Request(MsgCode.SK_RQ)
{
    public const int ForFriendCoins = 1;
    public const int ForStarKey = 2;
    public const int ForCrystals = 3; // or for nothing, when the time has come

    [Key(5)] public int Type { get; set; }
}

/// <summary>What was drawn: a new knight, a new skin, one met again, or items.</summary>
[MessagePackObject]
public sealed class SkRP
{
    [Key(0)] public KnightProperty? Knight { get; set; } // a new one
    [Key(1)] public int MeetKnightId { get; set; } // met again
    [Key(2)] public int MeetTimes { get; set; }
    [Key(3)] public int Type { get; set; }
    [Key(4)] public int IsFree { get; set; }
    [Key(5)] public string? LastSkFreeTime { get; set; }
    [Key(6)] public int TodaySkFreeTimes { get; set; }
    [Key(7)] public string? ItemCode { get; set; } // joined by ","
    [Key(8)] public string? ItemCount { get; set; } // joined by ","
    [Key(9)] public string? TodaySkFreeLastTime { get; set; }
    [Key(10)] public int LastSkTimes { get; set; }
    [Key(11)] public SkinProperty? Skin { get; set; }
    [Key(12)] public string? MeetSkinCode { get; set; }
    [Key(13)] public int MeetSkinTimes { get; set; }
}

/// <summary>Takes an offer of the gate's exchange.</summary>
[MessagePackObject]
public sealed class ExchangeRQ() : Request(MsgCode.EXCHANGE_RQ)
{
    [Key(5)] public int Id { get; set; }
}

/// <summary>What the exchange gave: an item, or a knight.</summary>
[MessagePackObject]
public sealed class ExchangeRP
{
    [Key(0)] public KnightProperty? Knight { get; set; } // a new one
    [Key(1)] public int MeetKnightId { get; set; } // met again
    [Key(2)] public string? ItemCode { get; set; }
    [Key(3)] public int ItemCount { get; set; }
    [Key(4)] public SkinProperty? Skin { get; set; }
    [Key(5)] public string? MeetSkinCode { get; set; }
    [Key(6)] public int MeetSkinTimes { get; set; }
}

/// <summary>Asks what was exchanged today: a list of <see cref="ExchangeLimitRP"/>.</summary>
[MessagePackObject]
public sealed class ExchangeLimitRQ() : Request(MsgCode.EXCHANGELIMIT_RQ);

/// <summary>How often goods of one slot were exchanged.</summary>
[MessagePackObject]
public sealed class ExchangeLimitRP
{
    [Key(0)] public int Type { get; set; }
    [Key(1)] public int Num { get; set; }
}

/// <summary>Asks for the goods on offer.</summary>
[MessagePackObject]
public sealed class ExchangeRefreshRQ() : Request(MsgCode.EXCHANGEREFRESH_RQ);

/// <summary>The goods on offer, as a reply and as a push.</summary>
[MessagePackObject]
public sealed class ExchangeRefreshRP
{
    [Key(0)] public int ExchangeRefresh { get; set; }
    [Key(1)] public List<int>? ExchangeItems { get; set; }
}
