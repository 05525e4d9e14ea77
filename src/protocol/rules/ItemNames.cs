/// <summary>What players call the things that they own by number.</summary>
public static class ItemNames
{
    /// <summary>
    /// Keys are the codes that costs and rewards use, so "money:100;brand:10" reads as 100 光耀水晶 and
    /// 10 皮肤券. Lookup is case-sensitive, and indexing with a code that has no entry throws
    /// KeyNotFoundException.
    /// </summary>
    public static IReadOnlyDictionary<string, string> All { get; } = new Dictionary<string, string>
    {
        ["power"] = "体力",
        ["gold"] = "奥林币",
        ["fire_stone"] = "火之石",
        ["soil_stone"] = "土之石",
        ["wind_stone"] = "风之石",
        ["water_stone"] = "水之石",
        ["money"] = "光耀水晶",
        ["star_key"] = "星门之钥",
        ["brand"] = "皮肤券",
        ["item_hammer"] = "锤子",
        ["item_wand"] = "取色魔棒",
        ["item_reset"] = "刷新",
        ["magic_dice"] = "恋爱券",
        ["friend_coin"] = "友情币",
        ["dawn_stone"] = "觉醒石",
    };
}
