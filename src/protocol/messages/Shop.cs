using MessagePack;

/// <summary>Buys a pack for crystals. What it holds comes as a push.</summary>
[MessagePackObject]
public sealed class SalesRQ() : Request(MsgCode.SALES_RQ)
{
    [Key(5)] public string? SalesCode { get; set; }
}

/// <summary>Asks whether a pack can still be had. Only the reply's success counts.</summary>
[MessagePackObject]
public sealed class CheckSalesRQ() : Request(MsgCode.CHECKSALES_RQ)
{
    [Key(5)] public string? SalesCode { get; set; }
}

/// <summary>Asks for the packs bought, a list of <see cref="GetSalesRP"/>.</summary>
[MessagePackObject]
public sealed class GetSalesRQ() : Request(MsgCode.GETSALES_RQ);

/// <summary>How often a pack was bought.</summary>
[MessagePackObject]
public sealed class GetSalesRP
{
    [Key(0)] public string? SalesCode { get; set; }
    [Key(1)] public string? BuyTime { get; set; } // a count, whatever its name says
}

/// <summary>Buys goods of the shop for crystals. They come as a push.</summary>
[MessagePackObject]
public sealed class BuyItemRQ() : Request(MsgCode.BUYITEM_RQ)
{
    [Key(5)] public int Id { get; set; }
    [Key(6)] public int Num { get; set; }
}

/// <summary>Takes the day's reward of a card, or asks which cards have none left: a list of numbers.</summary>
[MessagePackObject]
public sealed class GetMonthCardRewardRQ() : Request(MsgCode.GETMONTHCARDREWARD_RQ)
{
    public const int MonthCard = 1;
    public const int WeekCard = 2;
    public const int State = 99;

    [Key(5)] public int Type { get; set; }
}

/// <summary>Asks how long the cards run. The answer is one text, "month card,week card".</summary>
[MessagePackObject]
public sealed class UpdateMonthCardRQ() : Request(MsgCode.UPDATEMONTHCARD_RQ);
