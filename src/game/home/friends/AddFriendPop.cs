/*
 * Offers the ways to a new friend. AddFriendPop fetches recommended players into rows of
 * RecommendFriendItem, and its second side leads to SearchFriendPop and QRCodePop. SearchFriendPop
 * shows its find in the same kind of item, so both ways end in the item's button, which sends the
 * request through FriendRequests.Ask.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Players whom the street recommends, and behind them the ways to somebody one knows already.</summary>
public sealed class AddFriendPop : BasePopWindow
{
    /// <summary>
    /// The prefab is looked up under the name of the class, so the two must be renamed together.
    /// </summary>
    private readonly LazyProperty<Node> prefab = new(static () => AssetManager.GetInstance().loadModuleComPrefab("rank", nameof(RecommendFriendItem)));

    public Button BTN_Cancle { get; set; } = null!;

    public Button BTN_SearchFriend { get; set; } = null!;

    public Button BTN_SearchByScanQRCode { get; set; } = null!;

    public Button? BTN_AddWeChatFriend { get; set; }

    public Button BTN_GoToR { get; set; } = null!;

    public Button BTN_GoToL { get; set; } = null!;

    public Grid Grid_L { get; set; } = null!;

    /// <summary>
    /// Each side is found as the parent of the button that leads away from it, so these buttons
    /// must stay direct children of their sides.
    /// </summary>
    private Node L => BTN_GoToR.Node.Parent!;

    private Node R => BTN_GoToL.Node.Parent!;

    public override void Pop()
    {
        // Comes before the window pops, so that it opens on the left side whichever side it was
        // closed on.
        Turn(toRight: false);
        base.Pop();
    }

    public override void Fetch() => Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Recommended }, players => Show(players ?? []));

    protected override void Created()
    {
        if (BTN_AddWeChatFriend is not null) BTN_AddWeChatFriend.Node.Active = false;
        WhenTapped(BTN_Cancle, Close);
        WhenTapped(BTN_GoToR, () => Turn(toRight: true));
        WhenTapped(BTN_GoToL, () => Turn(toRight: false));
        WhenTapped(BTN_SearchFriend, static () => Sheets.Open<SearchFriendPop>());
        WhenTapped(BTN_SearchByScanQRCode, static () => Sheets.Open<QRCodePop>());
    }

    private void Turn(bool toRight)
    {
        L.Active = !toRight;
        R.Active = toRight;
    }

    private void Show(List<FriendRP> players)
    {
        Utils.AdjItemNum(players.Count, Grid_L, prefab);
        for (var i = 0; i < players.Count; i++)
        {
            // Rows are reused and may be hidden from an earlier, shorter list, so hidden ones are
            // counted too and each is switched on again.
            var row = Grid_L.ChildAt(i, hidden: true)!;
            row.Active = true;
            row.Get<RecommendFriendItem>()!.SetVO(players[i]);
        }

        Grid_L.Reposition();
    }
}

/// <summary>A player and the button that asks her.</summary>
public sealed class RecommendFriendItem : Script
{
    private const float NodTime = 0.25f;

    /// <summary>
    /// The tap handler is added once and reads this at the time of the tap, so a reused row asks
    /// the player it shows now.
    /// </summary>
    private FriendRP vo = null!;

    public PictureWidget PlayerFace { get; set; } = null!;

    public Label PlayerName { get; set; } = null!;

    public Button BTN_AddFriend { get; set; } = null!;

    public void SetVO(FriendRP rp)
    {
        vo = rp;
        // A reused row may still be disabled from a tap for the player before.
        BTN_AddFriend.IsEnabled = true;
        PlayerName.Text = rp.PlayerName ?? "";
        DownLoadIMG.StartDownLoad(PlayerFace, rp.PlayerId, rp.PlayerFace);
    }

    protected override void Created() => BTN_AddFriend.onClick.Add(() =>
    {
        // Keeps a second tap from sending the request again; SetVO enables the button for the next
        // player.
        BTN_AddFriend.IsEnabled = false;
        var face = PlayerFace.Node;
        Tween.Kill(this);
        // The sine starts at 0, reaches 4 degrees halfway and returns to 0, so the face ends
        // upright.
        Tween.Value(0f, share => face.Euler = new Vector3(0, 0, 4 * MathF.Sin(share * MathF.PI)), 1, NodTime).Id(this).Play();
        FriendRequests.Ask(vo.PlayerId);
    });
}

/// <summary>Finds a player by number or name.</summary>
public sealed class SearchFriendPop : BasePopWindow
{
    public Button BTN_Cancle { get; set; } = null!;

    public Button BTN_Search { get; set; } = null!;

    public TextInput Input { get; set; } = null!;

    public Button BTN_Copy { get; set; } = null!;

    public Label TX_MyID { get; set; } = null!;

    /// <summary>Who was found.</summary>
    public RecommendFriendItem PlayerItem { get; set; } = null!;

    public Node NoneTip { get; set; } = null!;

    private string MyId => Players.Client.PlayerGameId ?? "";

    public override void Pop()
    {
        base.Pop();
        Input.Value = "";
        PlayerItem.Node.Active = false;
        NoneTip.Active = true;
        TX_MyID.Text = $"我的游戏ID：{MyId}";
        CheckValidation();
        Input.Select();
    }

    /// <summary>
    /// Counts the text untrimmed: blanks alone enable the button, and Search then reports nobody
    /// found without asking the server.
    /// </summary>
    public void CheckValidation() => BTN_Search.IsEnabled = Input.Value.Length > 0;

    protected override void Created()
    {
        Input.onChange.Add(_ => CheckValidation());
        Input.onSubmit.Add(_ => Search());
        WhenTapped(BTN_Cancle, Close);
        WhenTapped(BTN_Search, Search);
        WhenTapped(BTN_Copy, () =>
        {
            Clipboard.Text = MyId;
            GM.facade.Send(Notices.ShowBubble, "已复制游戏ID至剪切板");
        });
    }

    private void Search()
    {
        // Submitting from the input field does not pass through the button, so its state is
        // checked here as well.
        if (!BTN_Search.IsEnabled) return;

        var wanted = Input.Value.Trim();
        // The player's own number or name is answered here and never reaches the server.
        if (wanted == MyId || wanted == Players.Client.PlayerName)
        {
            GM.facade.Send(Notices.ShowBubble, "想和自己做朋友么？不行～");
            return;
        }

        // Whoever has no name yet is not looked for.
        if (wanted.Length == 0) ShowFound([]);
        else Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Search, FindString = wanted }, ShowFound);
    }

    /// <summary>
    /// Shows the first player of the answer only; no list and an empty list both count as nobody
    /// found.
    /// </summary>
    private void ShowFound(List<FriendRP>? found)
    {
        if (found is not [var player, ..])
        {
            GM.facade.Send(Notices.ShowBubble, "未找到所要查找的玩家");
            return;
        }

        PlayerItem.Node.Active = true;
        PlayerItem.SetVO(player);
        NoneTip.Active = false;
    }
}

/// <summary>The place of the code that phones read from each other.</summary>
public sealed class QRCodePop : BasePopWindow
{
    public Button BTN_Cancle { get; set; } = null!;

    protected override void Created() => WhenTapped(BTN_Cancle, Close);
}
