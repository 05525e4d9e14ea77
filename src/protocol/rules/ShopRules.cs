using MessagePack;

/// <summary>Crystals for money.</summary>
[MessagePackObject]
public sealed class RuleConf_pay
{
    [Key(0)] public int Id { get; set; } // goods id of the payment
    [Key(1)] public int Base_num { get; set; }
    [Key(2)] public int Give_num { get; set; }
    [Key(3)] public int Num { get; set; }
    [Key(4)] public int Price { get; set; }
    [Key(5)] public string? Product_id { get; set; }
    [Key(6)] public int Status { get; set; } // tag: 0 none, 1 hot, 2 limited time
}

/// <summary>Goods of the shop.</summary>
[MessagePackObject]
public sealed class RuleConf_items
{
    [Key(0)] public int Id { get; set; } // what a purchase names
    [Key(1)] public int Item_id { get; set; }
    [Key(2)] public string? Code { get; set; }
    [Key(3)] public string? Name { get; set; }
    [Key(4)] public int Num { get; set; }
    [Key(5)] public int Cost_type { get; set; } // 1 money, 2 crystals
    [Key(6)] public int Price { get; set; }
    [Key(7)] public int Status { get; set; } // tag, as for crystals
    [Key(8)] public string? Product_id { get; set; }
    [Key(9)] public string? Item_desc { get; set; }
}

/// <summary>A pack on offer for a time.</summary>
[MessagePackObject]
public sealed class RuleConf_sales
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public string? Name { get; set; }
    [Key(3)] public int Cost_type { get; set; } // 1 money, 2 crystals
    [Key(4)] public int Price { get; set; }
    [Key(5)] public int Limit_type { get; set; } // 0 none, 1 for ever, 2 daily
    [Key(6)] public int Limit_num { get; set; }
    [Key(7)] public int Status { get; set; } // tag, as for crystals
    [Key(8)] public string? Up_time { get; set; } // "0" always
    [Key(9)] public string? Down_time { get; set; }
    [Key(10)] public string? Product_id { get; set; }
}

/// <summary>When a pack can be had. The game shows it, and the server goes by it.</summary>
public static class SaleTimes
{
    /// <summary>None: it stays.</summary>
    public static DateTime? EndOf(RuleConf_sales pack) => Read(pack.Up_time) is null ? null : Read(pack.Down_time);

    /// <param name="grace">How long after its end it can still be had.</param>
    public static bool IsOnSale(RuleConf_sales pack, DateTime now, TimeSpan grace = default) => !(now < Read(pack.Up_time) || now >= EndOf(pack) + grace);

    private static DateTime? Read(string? time) => time is null or "" or "0" ? null : DateTime.Parse(time);
}

/// <summary>What a pack holds.</summary>
[MessagePackObject]
public sealed class RuleConf_sales_goods
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; } // of the pack
    [Key(2)] public int Goods_type { get; set; }
    [Key(3)] public string? Goods_code { get; set; }
    [Key(4)] public int Goods_num { get; set; }
    [Key(5)] public int Flag { get; set; }
}

/// <summary>An offer of the summoning gate's exchange.</summary>
[MessagePackObject]
public sealed class RuleConf_exchange
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Type { get; set; } // slot it can fill
    [Key(2)] public string? Goods_code { get; set; }
    [Key(3)] public int Goods_num { get; set; }
    [Key(4)] public int Rate { get; set; } // of 10000 within the slot
    [Key(5)] public int Need { get; set; } // brands
    [Key(6)] public int Limit_times { get; set; }
    [Key(7)] public int Flag { get; set; }
    [Key(8)] public string? Remark { get; set; }
}

/// <summary>Odds of the summoning gate by category. No bundle carries them.</summary>
[MessagePackObject]
public sealed class RuleConf_sk_category
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public int Free_rate { get; set; }
    [Key(3)] public int Item_rate { get; set; }
    [Key(4)] public int Pay_item_rate { get; set; }
    [Key(5)] public int Flag { get; set; }
}

/// <summary>Odds of the summoning gate by item. No bundle carries them.</summary>
[MessagePackObject]
public sealed class RuleConf_sk_item
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Category_code { get; set; }
    [Key(2)] public string? Item_code { get; set; }
    [Key(3)] public int Item_count { get; set; }
    [Key(4)] public int Level { get; set; }
    [Key(5)] public int Free_rate { get; set; }
    [Key(6)] public int Item_rate { get; set; }
    [Key(7)] public int Pay_item_rate { get; set; }
    [Key(8)] public int Pay_item_rate_activity { get; set; }
    [Key(9)] public string? Repeat_item_code { get; set; }
    [Key(10)] public string? Repeat_item_count { get; set; }
    [Key(11)] public int Flag { get; set; }
}
