/*
 * Reads and writes the text form of rewards and prices, and keeps the books on what a player owns.
 * A code from the counters table stands for a property of Client, a picture is an entry in Skins,
 * and what is left is an entry in Gifts. Take and Give both reckon the new number from Count and
 * store it through Set, except that Give puts a picture straight into Skins. Gifts and Skins must
 * not be null.
 */
namespace Orvane.World;

/// <summary>So many of one kind.</summary>
internal readonly record struct Amount(string Code, int Count)
{
    /// <summary>Reads "code:count;code:count", the form of all rewards and prices.</summary>
    public static List<Amount> List(string? text)
    {
        var list = new List<Amount>();
        foreach (var entry in (text ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            // "gold:100;power:5" gives two amounts, and null or empty text gives none. An entry
            // without exactly one colon, or without a whole number after it, ends the reading with
            // an exception instead of being skipped.
            if (entry.Split(':') is not [var code, var number] || !int.TryParse(number, out var count))
                throw new FormatException($"\"{entry}\" is no amount.");

            list.Add(new Amount(code, count));
        }

        return list;
    }

    /// <summary>
    /// Joining calls ToString on each amount, so that override has to keep the form that List
    /// reads.
    /// </summary>
    public static string Text(IEnumerable<Amount> amounts) => string.Join(';', amounts);

    /// <summary>The text of all together, each kind once.</summary>
    public static string Sum(IEnumerable<Amount> amounts) =>
        Text(amounts.GroupBy(static one => one.Code).Select(static same => new Amount(same.Key, same.Sum(static one => one.Count))).Where(static one => one.Count > 0));

    public override string ToString() => $"{Code}:{Count}";
}

/// <summary>What a player owns by number, under the codes that rewards and prices use.</summary>
internal static class Goods
{
    public const string Crystals = "money";
    public const string Gold = "gold";
    public const string Stamina = "power";
    public const string Brand = "brand";
    public const string DawnStone = "dawn_stone";
    public const string StarKey = "star_key";
    public const string MagicDice = "magic_dice";
    public const string FriendCoin = "friend_coin";

    /// <summary>
    /// Each code has its getter, its setter and the reason given when there is too little. A new
    /// counter needs a name in ItemNames.All as well, since Take looks it up for the message, and a
    /// line in Counters.Of if the client is to see it change.
    /// </summary>
    private static readonly Dictionary<string, (Func<Client, int> Get, Action<Client, int> Set, Refused Lack)> counters = new()
    {
        [Crystals] = (static p => p.Money, static (p, n) => p.Money = n, Refused.NoCrystals),
        [Gold] = (static p => p.Gold, static (p, n) => p.Gold = n, Refused.NoGold),
        [Stamina] = (static p => p.Power, static (p, n) => p.Power = n, Refused.NoStamina),
        [Brand] = (static p => p.Brand, static (p, n) => p.Brand = n, Refused.NoBrand),
        [DawnStone] = (static p => p.DawnStone, static (p, n) => p.DawnStone = n, Refused.NoMaterial),
        ["fire_stone"] = (static p => p.FireStone, static (p, n) => p.FireStone = n, Refused.NoMaterial),
        ["soil_stone"] = (static p => p.SoilStone, static (p, n) => p.SoilStone = n, Refused.NoMaterial),
        ["wind_stone"] = (static p => p.WindStone, static (p, n) => p.WindStone = n, Refused.NoMaterial),
        ["water_stone"] = (static p => p.WaterStone, static (p, n) => p.WaterStone = n, Refused.NoMaterial),
        [StarKey] = (static p => p.StarKey, static (p, n) => p.StarKey = n, Refused.NoItem),
        [MagicDice] = (static p => p.MagicDice, static (p, n) => p.MagicDice = n, Refused.NoItem),
        [FriendCoin] = (static p => p.FriendCoin, static (p, n) => p.FriendCoin = n, Refused.NoItem),
        ["item_reset"] = (static p => p.ItemReset, static (p, n) => p.ItemReset = n, Refused.NoItem),
        ["item_hammer"] = (static p => p.ItemHammer, static (p, n) => p.ItemHammer = n, Refused.NoItem),
        ["item_wand"] = (static p => p.ItemWand, static (p, n) => p.ItemWand = n, Refused.NoItem),
    };

    public static bool IsCounter(string code) => counters.ContainsKey(code);

    /// <summary>
    /// "CG" counts in capitals only, "SMAP" in any case.
    /// </summary>
    public static bool IsPicture(string code) => code.Contains("CG", StringComparison.Ordinal) || code.Contains("SMAP", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// A gift without an entry counts as 0. Skins are not looked at, so a picture that Give has put
    /// there is not counted.
    /// </summary>
    public static int Count(this Client player, string code) =>
        counters.TryGetValue(code, out var counter) ? counter.Get(player) : player.Gifts!.Find(gift => gift.Code == code)?.Num ?? 0;

    /// <summary>Takes what a price or a gift costs.</summary>
    /// <exception cref="Refusal">There is not enough.</exception>
    public static void Take(this Client player, string code, long count)
    {
        // Taking a negative count would add to what she owns.
        if (count < 0) throw new Refusal(Refused.WrongData);

        // Reckoned as long, so a huge count can't wrap around. With 30 crystals and a price of 50,
        // left is -20 and the refusal comes before anything is written; with exactly 50, left is 0
        // and the price is paid.
        var left = player.Count(code) - count;
        if (left < 0) throw counters.TryGetValue(code, out var counter) ? new Refusal(counter.Lack, $"{ItemNames.All[code]}不足") : new Refusal(Refused.NoItem);

        Set(player, code, left);
    }

    /// <summary>
    /// A picture is owned once: count plays no part for it, and giving it again changes nothing.
    /// </summary>
    public static void Give(this Client player, string code, long count)
    {
        if (!IsPicture(code)) Set(player, code, player.Count(code) + count);
        else if (!player.Skins!.Exists(skin => skin.SkinCode == code)) player.Skins.Add(new SkinProperty { SkinCode = code, MeetTimes = 1 });
    }

    /// <summary>
    /// Stores the new total, not a difference. A gift that falls to 0 loses its entry, while a
    /// counter simply holds 0.
    /// </summary>
    private static void Set(Client player, string code, long count)
    {
        // What goes beyond the range of int stays at its maximum: 2,147,483,000 and 1,000 more
        // make 2,147,483,647.
        var number = (int)Math.Min(count, int.MaxValue);
        if (counters.TryGetValue(code, out var counter)) counter.Set(player, number);
        else if (player.Gifts!.Find(gift => gift.Code == code) is not { } gift) player.Gifts.Add(new GiftProperty { Code = code, Num = number });
        else if (number > 0) gift.Num = number;
        else player.Gifts.Remove(gift);
    }
}
