using Orvane.Engine;

namespace Orvane;

/// <summary>The shop page.</summary>
public sealed class ShopUI : LaterPage
{
    private const int WindowDepth = 101;

    /// <summary>Props of the battle follow each other from here, in the order of their kinds.</summary>
    private const int FirstProp = 3;

    /// <summary>The tabs.</summary>
    public enum PageName { Nil, Pay, Discount, Item }

    /// <summary>The tab that shows when the page opens.</summary>
    public PageName curPage { get; set; }

    /// <summary>Offers one of an item for crystals, wherever the player is.</summary>
    public static void ShowMultyItemPop(int item)
    {
        if (UUPack.RuleData?.Conf_itemss?.Find(row => row.Item_id == item) is not { } row) return;

        var pop = new PoshVO(WindowDepth, PopBlockerType.BlackBlocker, "ConfirmPop");
        pop.Extra = new ConfirmVO
        {
            Title = row.Name,
            Content = $"{row.Item_desc}\n用 {row.Price} 颗光耀水晶换一个吗？",
            PopStyle = ConfirmVO.PopStyle_Type.Double,
            CancleAction = () => GM.facade.Send(Notices.Push, pop),
            ConfirmAction = () =>
            {
                GM.facade.Send(Notices.Push, pop);
                if (ViewUtil.CanPay(row.Price)) RequestManager.GetInstance().send(new LevelItemBuyRQ { Type = item - FirstProp + 1 });
            },
        };
        GM.facade.Send(Notices.Pop, pop);
    }

    // The shop can be visited from a battle, too.
    protected override void Leave()
    {
        if (!GM.inPkModule)
        {
            base.Leave();
            return;
        }

        PageManager.Instance?.ShowLastPage();
    }
}

public sealed class ShopMediator() : Mediator(Pages.Shop);
