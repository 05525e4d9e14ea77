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

/// <summary>What the summoning gate gives, and how often. The server draws by it, and the player can read it.</summary>
public static class DrawChances
{
    /// <summary>Percent of all draws that bring a knight or a skin; the others bring items.</summary>
    public const int Skin = 40;

    /// <summary>Percent of the draws of items that bring one kind; the others bring two.</summary>
    public const int OneItem = 70;

    /// <summary>Every seventh draw is certain to be good.</summary>
    public const int Certain = 7;

    /// <summary>Weights of the qualities 0 to 2. One that nobody behind the gate has is left out.</summary>
    public static IReadOnlyList<int> Qualities { get; } = [70, 25, 5];

    /// <summary>The same for a draw that is certain to be good.</summary>
    public static IReadOnlyList<int> CertainQualities { get; } = [0, 25, 5];

    public static IReadOnlyList<(string Code, int Count, int Weight)> Items { get; } =
    [
        ("gold", 300, 30), ("fire_stone", 5, 12), ("soil_stone", 5, 12), ("wind_stone", 5, 12), ("water_stone", 5, 12),
        ("brand", 3, 8), ("item_hammer", 1, 5), ("item_reset", 1, 5), ("magic_dice", 1, 3), ("dawn_stone", 1, 1),
    ];

    /// <summary>What a knight or a skin brings along that the player has already.</summary>
    public static IReadOnlyList<(string Code, int Count)> MetAgain { get; } = [("dawn_stone", 1), ("brand", 5)];

    /// <summary>Percent of the draws of items that bring this one, be it alone or as one of two.</summary>
    public static double PercentOf(string code)
    {
        double all = Items.Sum(static item => item.Weight);
        var own = Items.First(item => item.Code == code).Weight;
        var second = Items.Where(item => item.Code != code).Sum(first => first.Weight / all * own / (all - first.Weight));
        return (100 * own / all) + ((100 - OneItem) * second);
    }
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
