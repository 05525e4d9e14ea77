using Orvane.Engine;

namespace Orvane;

/// <summary>Friends and ranks: two lists, one at a time, and the ways to new friends.</summary>
public sealed class RankPop : BasePopWindow
{
    private const string ToFriends = "我的好友";
    private const string ToServer = "全服排行";

    private RankUI? curUI;
    private RankProxy? known;
    private DateTime day;

    public Button BTN_addFriend { get; set; } = null!;

    public Button BTN_request { get; set; } = null!;

    /// <summary>Names the other list.</summary>
    public Button BTN_switch { get; set; } = null!;

    public Button BTN_cancle { get; set; } = null!;

    public FriendRank friendRank { get; set; } = null!;

    public GlobalRank globalRank { get; set; } = null!;

    public Panel[] panels { get; set; } = [];

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        if (BTN_request.Node.Below<DotNotificationer>(hidden: true) is { } dot)
            DotNotificationManager.Instance?.InitialIDotNotification(dot, [DotNotificationManager.Rank, DotNotificationManager.FriendRequest]);
        friendRank.Initial();
        globalRank.Initial();
        if (known == RankUI.Proxy) return;

        // Another session begins with her friends: the cards in both lists go by them.
        known = RankUI.Proxy;
        Show(friendRank);
    }

    public override void SetDepth(int depth)
    {
        for (var i = 0; i < panels.Length; i++) panels[i].Depth = panels[i].Order = depth + Math.Min(i, 1);
    }

    /// <summary>Shows the list last seen. What cannot be asked now is asked the next time.</summary>
    public override void Fetch()
    {
        day = GameManager.ServerTime.Date;
        Ask<string>(new FriendRQ { Type = FriendRQ.GiftsToday }, ledger =>
        {
            RankUI.Proxy.ReadLedger(ledger);
            AskGifts();
        }, AskGifts);
    }

    /// <summary>The friends as they are known now; the whole street is only asked for.</summary>
    public override void Draw()
    {
        friendRank.GetCachedAndDisplay();
        // A new day allows new gifts.
        if (interactive && day != GameManager.ServerTime.Date) Fetch();
    }

    protected override void Created()
    {
        WhenTapped(BTN_cancle, Close);
        WhenTapped(BTN_addFriend, static () => Sheets.Open<AddFriendPop>());
        WhenTapped(BTN_request, static () => Sheets.Open<FriendRequestPop>());
        WhenTapped(BTN_switch, Sheets.NotTwice(Switch, Sheets.SlowDoublePress));
    }

    private void AskGifts() => Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Gifts }, gifts =>
    {
        RankUI.Proxy.cachedToMyGiftRPs = gifts ?? [];
        Display();
    }, Display);

    private void Switch()
    {
        Show(curUI == friendRank ? globalRank : friendRank);
        Display();
    }

    private void Show(RankUI list)
    {
        curUI?.Hide();
        curUI = list;
        BTN_switch.NormalSprite = BTN_switch.HoverSprite = list == friendRank ? ToServer : ToFriends;
        list.Show();
    }

    private void Display() => curUI!.GetRankDataAndDisplay(this);
}

/// <summary>One of the two lists.</summary>
public abstract class RankUI : BaseGO
{
    /// <summary>The player's own place.</summary>
    public Label myRank { get; set; } = null!;

    public static RankProxy Proxy
    {
        get
        {
            if (GM.facade.RetrieveProxy<RankProxy>(RankProxy.NAME) is { } known) return known;

            var made = new RankProxy();
            MvcExpand.EXP_RegisterProxy(GM.facade, made);
            return made;
        }
    }

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    /// <summary>Asks for the list and shows it.</summary>
    public abstract void GetRankDataAndDisplay(ISheet window);
}

/// <summary>The player among her friends.</summary>
public sealed class FriendRank : RankUI
{
    private WidgetFriendRankUnlimitedGrid grid = null!;

    public override void GetRankDataAndDisplay(ISheet window) => Sheets.Ask<List<FriendRP>>(window, new FriendRQ { Type = FriendRQ.Friends }, friends =>
    {
        Proxy.cachedFriendRPs = friends ?? [];
        grid.SV_ToTop();
        GetCachedAndDisplay();
    });

    /// <summary>Shows what is known, without asking.</summary>
    public void GetCachedAndDisplay()
    {
        if (!Node.ActiveInTree) return;

        grid.Fill(Proxy.cachedFriendRPs);
        myRank.Text = $"我的排名：{grid.PlayerRank}";
    }

    protected override void InitialAction()
    {
        grid = Node.Below<WidgetFriendRankUnlimitedGrid>(hidden: true)!;
        grid.Initial();
    }
}

/// <summary>The player among all.</summary>
public sealed class GlobalRank : RankUI
{
    private WidgetGlobalRankUnlimitedGrid grid = null!;

    public override void GetRankDataAndDisplay(ISheet window) => Sheets.Ask<List<SortRP>>(window, new SortRQ { Type = SortRQ.WholeServer }, ranking =>
    {
        grid.SV_ToTop();
        grid.Fill(ranking ?? []);
        myRank.Text = grid.PlayerRank < 0 ? "我的排名： 未上榜" : $"我的排名： {grid.PlayerRank}";
    });

    protected override void InitialAction()
    {
        grid = Node.Below<WidgetGlobalRankUnlimitedGrid>(hidden: true)!;
        grid.Initial();
    }
}
