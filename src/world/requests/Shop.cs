/*
 * Sells packs and single goods for crystals, and keeps the pack rules that Payment uses for money
 * as well. A purchase is checked first, then paid with Take, then handed over. GivePack also
 * counts limited packs, in Progress for those limited for ever and in Today for daily ones;
 * IsBelowLimit and PacksBought read these same counts.
 */
namespace Orvane.World;

/// <summary>What the shop sells.</summary>
internal static class Shop
{
    public const int ForMoney = 1;
    public const int ForCrystals = 2;
    private const int ForEver = 1;
    private const int Daily = 2;

    /// <summary>Whoever has just tapped a pack still gets it.</summary>
    public static readonly TimeSpan Grace = TimeSpan.FromSeconds(60);

    public static RuleConf_sales Pack(Turn turn, string? code) => turn.Tables.All.Conf_saless!.Find(row => row.Code == code) ?? throw new Refusal(Refused.WrongData);

    /// <summary>
    /// A pack never bought counts as 0, so a limit of 2 lets counts 0 and 1 through. Other limit
    /// types have no limit.
    /// </summary>
    public static bool IsBelowLimit(Turn turn, RuleConf_sales pack) => pack.Limit_type switch
    {
        ForEver => turn.Me.Progress.Packs.GetValueOrDefault(pack.Code!) < pack.Limit_num,
        Daily => turn.Today.Packs.GetValueOrDefault(pack.Code!) < pack.Limit_num,
        _ => true,
    };

    /// <summary>
    /// Neither checks the limit nor takes a price: the caller must have done both.
    /// </summary>
    public static void GivePack(Turn turn, RuleConf_sales pack)
    {
        // A pack may have several rows under its code, one for each kind of goods.
        foreach (var goods in turn.Tables.All.Conf_sales_goodss!.Where(row => row.Code == pack.Code)) turn.Give(goods.Goods_code!, goods.Goods_num);
        if (pack.Limit_type == ForEver) Count(turn.Me.Progress.Packs);
        if (pack.Limit_type == Daily) Count(turn.Today.Packs);

        void Count(Dictionary<string, int> packs) => packs[pack.Code!] = packs.GetValueOrDefault(pack.Code!) + 1;
    }
}

/// <summary>Buys a pack for crystals.</summary>
internal sealed class BuyPack : Rule<SalesRQ>
{
    protected override Answer Play(SalesRQ request, Turn turn)
    {
        var pack = Shop.Pack(turn, request.SalesCode);
        Turn.Require(pack.Cost_type == Shop.ForCrystals, Refused.WrongData);
        Turn.Require(SaleTimes.IsOnSale(pack, turn.Now, Shop.Grace), Refused.IsOver);
        Turn.Require(Shop.IsBelowLimit(turn, pack), Refused.SoldOut);
        turn.Player.Take(Goods.Crystals, pack.Price);
        Shop.GivePack(turn, pack);
        return Answer.Done;
    }
}

/// <summary>Tells whether a pack can still be had.</summary>
internal sealed class CheckPack : Rule<CheckSalesRQ>
{
    protected override Answer Play(CheckSalesRQ request, Turn turn)
    {
        var pack = Shop.Pack(turn, request.SalesCode);
        // Asked without Grace, unlike in BuyPack, where a pack may still be bought in that extra
        // minute.
        Turn.Require(SaleTimes.IsOnSale(pack, turn.Now) && Shop.IsBelowLimit(turn, pack), Refused.SoldOut);
        return Answer.Done;
    }
}

/// <summary>Tells which packs were bought. The activity centre takes every entry for one of today, so only limited packs are named.</summary>
internal sealed class PacksBought : Rule<GetSalesRQ>
{
    /// <summary>
    /// BuyTime carries the number bought, as text: "2" for a pack bought twice.
    /// </summary>
    protected override Answer Play(GetSalesRQ request, Turn turn) =>
        Answer.Of(turn.Today.Packs.Concat(turn.Me.Progress.Packs).Select(static pack => new GetSalesRP { SalesCode = pack.Key, BuyTime = $"{pack.Value}" }).ToList());
}

/// <summary>Buys goods of the shop for crystals.</summary>
internal sealed class BuyItem : Rule<BuyItemRQ>
{
    protected override Answer Play(BuyItemRQ request, Turn turn)
    {
        var row = turn.Tables.All.Conf_itemss!.Find(row => row.Id == request.Id) ?? throw new Refusal(Refused.WrongData);
        // The amount must be checked before it is multiplied: below 1, the price would be zero or
        // negative.
        Turn.Require(row.Cost_type == Shop.ForCrystals && request.Num is >= 1 and <= Limits.BoughtAtOnce, Refused.WrongData);
        // Num of the row is what one purchase brings: at price 300 and Num 10, buying 5 takes 1500
        // crystals and gives 50.
        turn.Player.Take(Goods.Crystals, (long)row.Price * request.Num);
        turn.Give(row.Code!, (long)row.Num * request.Num);
        return Answer.Done;
    }
}
