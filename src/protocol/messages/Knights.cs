using MessagePack;

/// <summary>Raises a knight by a level.</summary>
[MessagePackObject]
public sealed class KnightLevelUpRQ() : Request(MsgCode.KNIGHTLEVELUP_RQ)
{
    [Key(5)] public int KnightId { get; set; }
}

/// <summary>A knight after a level.</summary>
[MessagePackObject]
public sealed class KnightLevelRP
{
    [Key(0)] public int KnightId { get; set; }
    [Key(1)] public int KnightLevel { get; set; }
    [Key(2)] public int KnightAttack { get; set; }
}

/// <summary>Awakens a knight.</summary>
[MessagePackObject]
public sealed class KnightAwakeUpRQ() : Request(MsgCode.KNIGHTAWAKEUP_RQ)
{
    [Key(5)] public int KnightId { get; set; }
}

/// <summary>A knight after an awakening.</summary>
[MessagePackObject]
public sealed class KnightAwakeRP
{
    [Key(0)] public int KnightId { get; set; }
    [Key(1)] public int AwakenLevel { get; set; }
    [Key(2)] public int KnightAttack { get; set; }
}

/// <summary>Puts a knight in the foreground.</summary>
[MessagePackObject]
public sealed class KnightIndexShowRQ() : Request(MsgCode.KNIGHTINDEXSHOW_RQ)
{
    public const int OnMainScreen = 1;
    public const int OnHomePage = 2;

    [Key(5)] public string? KnightCode { get; set; }
    [Key(6)] public int Show { get; set; }
}

/// <summary>Dresses a knight. The answer is one text, "knight,skin,attack".</summary>
[MessagePackObject]
public sealed class SetKnightSkinRQ() : Request(MsgCode.SETKNIGHTSKIN_RQ)
{
    [Key(5)] public string? SkinCode { get; set; }
    [Key(6)] public string? KnightCode { get; set; }
}

/// <summary>Buys a skin for brands.</summary>
[MessagePackObject]
public sealed class KnightSkinExchangeRQ() : Request(MsgCode.KNIGHTSKINEXCHANGE_RQ)
{
    [Key(5)] public string? SkinCode { get; set; }
}

/// <summary>The skin bought, and its knight when he comes with it.</summary>
[MessagePackObject]
public sealed class KnightSKinExchangeRP
{
    [Key(0)] public KnightProperty? Knight { get; set; }
    [Key(1)] public int MeetKnightId { get; set; }
    [Key(2)] public int MeetTimes { get; set; }
    [Key(3)] public SkinProperty? Skin { get; set; }
    [Key(4)] public string? MeetSkinCode { get; set; }
    [Key(5)] public int MeetSkinTimes { get; set; }
}
