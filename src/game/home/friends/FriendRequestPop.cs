/*
 * Lists the friend requests and sends the answers. Fetch stores the server's list in RankProxy and
 * Draw builds the rows from there, so a redraw needs no new question. FriendRequestItem changes
 * that shared list before the server has replied, and takes the change back if the reply is an
 * error.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Who would like to be the player's friend.</summary>
public sealed class FriendRequestPop : BasePopWindow
{
    private readonly LazyProperty<Node> prefab = new(static () => AssetManager.GetInstance().loadModuleComPrefab("rank", nameof(FriendRequestItem)));

    public Button BTN_Cancle { get; set; } = null!;

    public Grid Grid { get; set; } = null!;

    public Node NoneTip { get; set; } = null!;

    public override void Fetch() => Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests }, players =>
    {
        RankUI.Proxy.cachedRequests = players ?? [];
        Draw();
    });

    public override void Draw()
    {
        var players = RankUI.Proxy.cachedRequests;
        Utils.AdjItemNum(players.Count, Grid, prefab);
        for (var i = 0; i < players.Count; i++)
        {
            var row = Grid.ChildAt(i, hidden: true)!;
            row.Active = true;
            row.Get<FriendRequestItem>()!.SetVO(players[i]);
        }

        Grid.Reposition();
        // Tells that nobody has asked, also once the last request has been answered and the list
        // is redrawn.
        NoneTip.Active = players.Count == 0;
    }

    protected override void Created() => WhenTapped(BTN_Cancle, Close);
}

/// <summary>A player who has asked, and the two answers.</summary>
public sealed class FriendRequestItem : Script
{
    private FriendRP vo = null!;

    public PictureWidget PlayerFace { get; set; } = null!;

    public Label PlayerName { get; set; } = null!;

    public Button BTN_Agree { get; set; } = null!;

    public Button BTN_Ignore { get; set; } = null!;

    public void SetVO(FriendRP rp)
    {
        vo = rp;
        PlayerName.Text = rp.PlayerName ?? "";
        DownLoadIMG.StartDownLoad(PlayerFace, rp.PlayerId, rp.PlayerFace);
    }

    protected override void Created()
    {
        BTN_Agree.onClick.Add(() => SendRQ(agree: true));
        BTN_Ignore.onClick.Add(() => SendRQ(agree: false));
    }

    // The row goes at once; a refusal brings it back, dot and all.
    private void SendRQ(bool agree)
    {
        // Both are held in locals because the row may show another player by the time the reply
        // comes.
        var (asked, cache) = (vo, RankUI.Proxy);
        // A second tap while the row fades finds the request gone already and sends nothing.
        if (!cache.cachedRequests.Remove(asked)) return;

        DotNotificationManager.Instance?.RemoveLeafNode(RankProxy.RequestDot(asked.PlayerId));
        if (agree) cache.cachedFriendRPs.Add(asked);
        LeavingRow.Fade(Node, static () => Sheets.Redraw());
        NetManager.Send(new FriendRQ { Type = FriendRQ.Answer, PlayerId = asked.PlayerId, Agree = agree }, errorCallback: _ =>
        {
            if (agree) cache.cachedFriendRPs.Remove(asked);
            // The request returns at the end of the list, not at its former position.
            cache.cachedRequests.Add(asked);
            DotNotificationManager.Instance?.AddLeafNode(RankProxy.RequestDot(asked.PlayerId));
            Sheets.Redraw();
        });
    }
}
