/*
 * Draws one row of a ranking from the grid's row data and answers its taps. Display fills the
 * common parts, and a friend's row adds a gift button whose picture follows the lists in
 * RankProxy. A tap on that button goes to Take or Send, and both run through Ask, which changes
 * the list at once, redraws, sends the request and lets the answer confirm or undo the change.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A player's place, face, name and stars. A tap shows more of her.</summary>
public abstract class WidgetRankUnlimitedItem : BaseUnlimitedItem
{
    private const string specialBackground = "底（1-3名）";
    private const string normalBackground = "底（4名）";
    private const int Medals = 3;

    /// <summary>
    /// The f makes this a float division; 66 / 255 between integers would give 0.
    /// </summary>
    private static readonly Color specialColor = new(66 / 255f, 112 / 255f, 138 / 255f);
    private static readonly Color normalColor = new(158 / 255f, 136 / 255f, 74 / 255f);

    public PictureWidget PlayerFace { get; set; } = null!;

    public Label ScoreNum { get; set; } = null!;

    public Label Name { get; set; } = null!;

    public Sprite IMGRank { get; set; } = null!;

    public Label TxtRank { get; set; } = null!;

    public Sprite Background { get; set; } = null!;

    public Node BTN_PlayerPop { get; set; } = null!;

    /// <summary>
    /// Read afresh at each use, so a tap acts on the player the row shows at that moment and not on
    /// the one it was first made for.
    /// </summary>
    protected WidgetRankUnlimitedGridVO Row => (WidgetRankUnlimitedGridVO)GetVO()!;

    public override void Display()
    {
        base.Display();
        ScoreNum.Text = Row.Star.ToString();
        Name.Text = Row.PlayerName;
        SetRank(Row.Rank);
        // A list can still roll out while its window has gone.
        if (PlayerFace.IsActive) DownLoadIMG.StartDownLoad(PlayerFace, Row.PlayerID, Row.PlayerFace);
    }

    protected override void InitialAction() => ViewUtil.AddClickListener(BTN_PlayerPop, _ =>
    {
        if (!Row.IsMe) Sheets.Open<PlayerPop>(new PlayerPopVO(Row.PlayerID, Row.PlayerName, Row.PlayerFace, Row.Star, Row.MaxLevel));
    });

    private void SetRank(int rank)
    {
        // Rank 3 shows the sprite named "3" and hides the label; rank 4 hides the sprite and
        // writes "4". Both nodes are switched each time, because the same row may have shown
        // another rank before.
        var hasMedal = rank <= Medals;
        var text = rank.ToString();
        IMGRank.Node.Active = hasMedal;
        TxtRank.Node.Active = !hasMedal;
        if (hasMedal) IMGRank.EXP_SetSprite(text);
        else TxtRank.Text = text;
        Name.Color = hasMedal ? specialColor : normalColor;
        Background.EXP_SetSprite(hasMedal ? specialBackground : normalBackground);
    }
}

public sealed class WidgetGlobalRankUnlimitedItem : WidgetRankUnlimitedItem;

/// <summary>A friend's row, with the gift that can be sent or taken.</summary>
public sealed class WidgetFriendRankUnlimitedItem : WidgetRankUnlimitedItem
{
    private const string Folder = "rank";
    private const float PopTime = 0.25f;

    /// <summary>
    /// True from the tap until the answer, agreed or refused; further taps on the gift button are
    /// ignored meanwhile. It belongs to the row, not to the friend in it.
    /// </summary>
    private bool isAsking;

    public PictureWidget BTN_Gift { get; set; } = null!;

    private WidgetFriendRankUnlimitedGridVO Friend => (WidgetFriendRankUnlimitedGridVO)Row;

    public override void Display()
    {
        base.Display();
        DisplayGiftBTN();
    }

    protected override void InitialAction()
    {
        // The base adds the tap that opens the player's card; without this call a friend's row
        // would lose it.
        base.InitialAction();
        ViewUtil.AddClickListener(BTN_Gift.Node, _ =>
        {
            if (isAsking) return;

            // What was sent to her comes first.
            if (Friend.Gift is { } gift) Take(gift);
            else if (Friend.canSendGift) Send(Friend.PlayerID);
            else GM.facade.Send(Notices.ShowBubble, Config.Readonly.CannotSendGiftTip);
        });
    }

    private void DisplayGiftBTN()
    {
        BTN_Gift.Node.Active = !Row.IsMe;
        // The same order as in the tap handler, a waiting gift before one to send, so the picture
        // tells what a tap will do. Keep the two in step.
        BTN_Gift.Picture = GM.asset.getTexture(Friend.canReceiveGift ? "Receive" : Friend.canSendGift ? "Send" : "Send_Fade", Folder);
    }

    // The button changes at the tap; a refusal takes that back.
    private void Take(FriendRP gift)
    {
        // The list is held on to, so a refusal puts the gift back where it was taken from, even if
        // the proxy has been given a new list meanwhile.
        var waiting = RankUI.Proxy.cachedToMyGiftRPs;
        // For this request PlayerId carries the gift's own number, not the sender's. The red dot
        // below goes by the sender's.
        Ask(new FriendRQ { Type = FriendRQ.TakeGift, PlayerId = gift.GiftId }, () => waiting.Remove(gift), () =>
        {
            GM.facade.Send(Notices.ShowBubble, Config.Readonly.ReceiveGiftSucceedTip);
            DotNotificationManager.Instance?.RemoveLeafNode(RankProxy.GiftDot(gift.PlayerId));
        }, () =>
        {
            waiting.Add(gift);
            GM.facade.Send(Notices.ShowBubble, Config.Readonly.ReceiveGiftFailedTip);
        });
    }

    private void Send(int friend)
    {
        // Adding the friend's number makes canSendGift false, so the button fades at once. A
        // refusal takes the number out again and shows no bubble.
        var sent = RankUI.Proxy.cachedTodaySend;
        Ask(new FriendRQ { Type = FriendRQ.SendGift, PlayerId = friend }, () => sent.Add(RankProxy.Text(friend)),
            static () => GM.facade.Send(Notices.ShowBubble, Config.Readonly.SendGiftSucceedTip),
            () => sent.Remove(RankProxy.Text(friend)));
    }

    private void Ask(FriendRQ request, Action now, Action agreed, Action refused)
    {
        isAsking = true;
        // The list has to change before the redraw, since DisplayGiftBTN reads its picture from
        // there.
        now();
        DisplayGiftBTN();
        GM.sound.Play("YX105");
        // A pop still running under this id is stopped first, so that two tweens don't pull at the
        // same scale.
        Tween.Kill(BTN_Gift);
        BTN_Gift.Node.Scale = new System.Numerics.Vector3(1.15f, 1.15f, 1);
        Tween.Scale(BTN_Gift.Node, System.Numerics.Vector3.One, PopTime).Id(BTN_Gift).Play();
        NetManager.Send(request, _ => End(agreed), _ => End(refused));

        void End(Action next)
        {
            isAsking = false;
            next();
            // The answer can come after the row has gone or been hidden. The lists are still put
            // right by next, which works with the gift or friend of the tap; only the drawing is
            // skipped. What is drawn is the friend the row shows by now.
            if (this.Alive() && Node.ActiveInTree) DisplayGiftBTN();
        }
    }
}
