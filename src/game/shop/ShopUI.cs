using Orvane.Engine;

namespace Orvane;

/// <summary>The shop page.</summary>
public sealed class ShopUI : LaterPage
{
    private static readonly PerRun<string?[]> goods = new(() => new string?[1]);

    /// <summary>The tabs.</summary>
    public enum PageName { Nil, Pay, Discount, Item }

    /// <summary>What the last purchase brings, until the player has been told.</summary>
    public static string? thisisabullshit { get => goods.Value[0]; set => goods.Value[0] = value; }

    /// <summary>The tab that shows when the page opens.</summary>
    public PageName curPage { get; set; }

    /// <summary>Offers a prop for sale.</summary>
    public static void ShowMultyItemPop(int item) => GM.facade.Send(Notices.ShowBubble, "敬请期待");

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

public sealed class ShopMediator() : Mediator("ShopMediator");
