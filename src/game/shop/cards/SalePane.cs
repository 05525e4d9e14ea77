/*
 * Builds the shelves once in Created and leaves them hidden; Draw has SetInfo show each pack after
 * Packs.Know has called back. A shelf whose code isn't among the discount rules doesn't enter the
 * list and so stays hidden.
 */
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Three shelves in the activity centre, a pack on each, to be had once a day.</summary>
public sealed class SalePane : ActivityPane
{
    /// <summary>
    /// The goods of a pack stand side by side: on the first shelf at x -43, 62, 167 and so on.
    /// </summary>
    private const int Pitch = 105;

    /// <summary>The packs, and where the first thing of each stands.</summary>
    [SameInEveryRun]
    private static readonly (string Code, int X, int Y)[] shelves = [("TH0007", -43, 146), ("TH0008", -100, -61), ("TH0009", -68, -267)];

    private readonly List<myspace.SaleItem> packs = [];

    [Child("icon")] private Node icon = null!;

    private static ShopProxy Shop => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!;

    public override void Draw(ActivityInfoRP info) => Packs.Know(View, () =>
    {
        foreach (var pack in packs) pack.SetInfo();
    });

    protected override void Created()
    {
        icon.Active = false;
        for (var i = 0; i < shelves.Length; i++)
        {
            // x is a copy, so moving it along below leaves the shared table as it is.
            var (code, x, y) = shelves[i];
            var pack = Node.Child("btn" + i.ToString())!;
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
            // SetInfo reads this row, so it has to be there before the first Draw.
            item.curDiscount = row;
            packs.Add(item);
        }
    }
}
