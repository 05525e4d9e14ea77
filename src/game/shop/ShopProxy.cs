using Orvane.Engine;

namespace Orvane;

/// <summary>The four tables of the shop.</summary>
public sealed class ShopDataVO
{
    public required List<RuleConf_pay> Rule_money { get; init; }

    public required List<RuleConf_sales> Rule_discount { get; init; }

    public required List<RuleConf_sales_goods> Rule_discount_item { get; init; }

    public required List<RuleConf_items> Rule_item { get; init; }
}

/// <summary>What the shop sells, and how often packs were bought.</summary>
public sealed class ShopProxy() : JsonProxy(NAME, GetShopConf())
{
    public const string NAME = "ShopProxy";

    private List<GetSalesRP>? record;
    private DateTime recordDay;

    /// <summary>None until the server has told, and again on the next day: what is limited daily can be had anew.</summary>
    public List<GetSalesRP>? salesRecord
    {
        get => recordDay == GameManager.ServerTime.Date ? record : null;
        set => (record, recordDay) = (value, GameManager.ServerTime.Date);
    }

    public ShopDataVO Shop => (ShopDataVO)Data!;

    public static ShopDataVO GetShopConf() => new()
    {
        Rule_money = Rules.Conf_pays ?? [],
        Rule_discount = Rules.Conf_saless ?? [],
        Rule_discount_item = Rules.Conf_sales_goodss ?? [],
        Rule_item = Rules.Conf_itemss ?? [],
    };

    public int GetBuyTime(string? code) =>
        int.TryParse(salesRecord?.Find(one => one.SalesCode == code)?.BuyTime, out var times) ? times : 0;

    public RuleConf_items? GetItemRuleByID(int id) => Shop.Rule_item.Find(row => row.Item_id == id);

    /// <summary>A pack was bought once more.</summary>
    public void RecordSale(string code)
    {
        Log.Info("RecordSale" + code);
        var times = (GetBuyTime(code) + 1).ToString();
        var sales = salesRecord ??= [];
        if (sales.Find(one => one.SalesCode == code) is { } known) known.BuyTime = times;
        else sales.Add(new GetSalesRP { SalesCode = code, BuyTime = times });
    }
}
