using System.Globalization;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Three shelves in the activity centre, a pack on each, to be had once a day.</summary>
public sealed class SalePane : Script
{
    private const int Pitch = 105;

    /// <summary>The packs, and where the first thing of each stands.</summary>
    [SameInEveryRun]
    private static readonly (string Code, int X, int Y)[] shelves = [("TH0007", -43, 146), ("TH0008", -100, -61), ("TH0009", -68, -285)];

    [Child("icon")] private Node icon = null!;

    /// <summary>The activity's key.</summary>
    public string btnKey { get; set; } = "";

    private static ShopProxy Shop => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!;

    protected override void Created()
    {
        icon.Active = false;
        var packs = new List<myspace.SaleItem>();
        for (var i = 0; i < shelves.Length; i++)
        {
            var (code, x, y) = shelves[i];
            var pack = Node.Child("btn" + i.ToString(CultureInfo.InvariantCulture))!;
            pack.Active = false;
            if (Shop.Shop.Rule_discount.Find(row => row.Code == code) is not { } row) continue;

            foreach (var goods in Packs.GoodsOf(row))
            {
                var cell = icon.Copy();
                ViewUtil.AddChild(Node, cell, x, y, 0);
                cell.Active = true;
                cell.GetOrAdd<AwardItem>().setInfo(goods.rawName, goods.Value, 1, "");
                x += Pitch;
            }

            var item = pack.GetOrAdd<myspace.SaleItem>();
            item.curDiscount = row;
            packs.Add(item);
        }

        // What was bought today is asked anew each time: it may have been bought elsewhere.
        Sheets.Ask<List<GetSalesRP>>(Node.Above<ISheet>()!, new GetSalesRQ(), sales =>
        {
            Shop.salesRecord = sales ?? [];
            Show();
        }, Show);

        void Show()
        {
            foreach (var pack in packs) pack.SetInfo();
        }
    }
}
