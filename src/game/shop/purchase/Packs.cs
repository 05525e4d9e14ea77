namespace Orvane;

/// <summary>Packs of goods that are sold together: what they hold, and the way to buy one.</summary>
public static class Packs
{
    private static ShopProxy Shop => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!;

    public static List<NeedVO> GoodsOf(RuleConf_sales pack) =>
        [.. Shop.Shop.Rule_discount_item.Where(row => row.Code == pack.Code).Select(static row => new NeedVO(row.Goods_code!, row.Goods_num.ToString()))];

    /// <summary>Goes on once it is known how often each pack was bought. That is asked when nobody knows it any more.</summary>
    public static void Know(ISheet sheet, Action next)
    {
        if (Shop.salesRecord is null) Sheets.Ask<List<GetSalesRP>>(sheet, new GetSalesRQ(), sales =>
        {
            Shop.salesRecord = sales ?? [];
            next();
        });
        else next();
    }

    /// <summary>Asks the server whether the pack can still be had, and then for the money.</summary>
    /// <param name="sheet">Waits for the server's answer.</param>
    /// <param name="bought">Runs when it is paid.</param>
    public static void Pay(ISheet sheet, RuleConf_sales pack, Action? bought = null)
    {
        if (Payments.IsBusy) return;

        Sheets.Ask(sheet, new CheckSalesRQ { SalesCode = pack.Code }, () => Payments.Pay(new Purchase(pack.Price, "TH_" + pack.Code, pack.Name!, GoodsOf(pack)), isPaid =>
        {
            if (!isPaid) return;

            // This store counts for itself, so the server is asked again.
            if (PlatformName.IsAliGames) Shop.salesRecord = null;
            else Shop.RecordSale(pack.Code!);
            bought?.Invoke();
        }));
    }
}
