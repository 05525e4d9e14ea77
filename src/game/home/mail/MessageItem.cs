/*
 * Shows one letter as a row that grows around its middle when unfolded. MessageGridManager makes
 * the row, binds its three buttons once and then calls Display with a new MessageItemVO whenever
 * the list is laid out. Display keeps that VO, which the buttons read when tapped, and passes on
 * to Unfold for the text and the heights and to ShowRewards for the goods. The text's height is
 * measured by the grid and only used here.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What a row shows.</summary>
/// <param name="TextHeight">Of the unfolded letter; 0 while it is folded.</param>
/// <param name="DefaultSize">Of a folded row.</param>
public sealed record MessageItemVO(MessageRP messageRP, bool isUnfold, float TextHeight, Vector2 DefaultSize);

/// <summary>A letter: its kind, title and date, what lies in it, and unfolded its text.</summary>
public sealed class MessageItem : BaseGO
{
    private const int FewRewards = 3;
    private const float FadeTime = 0.2f;

    /// <summary>
    /// Made when first needed and kept for later letters; those too many are hidden, not destroyed.
    /// </summary>
    private readonly List<MessageRewardItem> rewards = [];

    /// <summary>
    /// The order counts: a letter's Type is cast to this, so 0 is Activity and 1 is System.
    /// </summary>
    private enum MessageType { Activity, System }

    public Sprite IMG_Type { get; set; } = null!;

    public Sprite IMG_BG { get; set; } = null!;

    public Label TX_Title { get; set; } = null!;

    public Label TX_Date { get; set; } = null!;

    public Label TX_Content { get; set; } = null!;

    public Grid Grid_Reward { get; set; } = null!;

    public Grid Grid_Interact { get; set; } = null!;

    public Node GO_ReadTag { get; set; } = null!;

    public Button BTN_Read { get; set; } = null!;

    public Button BTN_Gain { get; set; } = null!;

    public Button BTN_Delete { get; set; } = null!;

    /// <summary>What stays above the text, and what stays below it.</summary>
    public Node TF_Top { get; set; } = null!;

    public Node TF_Bottom { get; set; } = null!;

    public ScrollView SV_Reward { get; set; } = null!;

    public MessageItemVO? VO { get; private set; }

    public void Display(MessageItemVO vo)
    {
        // Compared before VO is replaced, or the two would always be equal. On the first call VO
        // is null, which counts as another letter.
        var isOther = VO?.messageRP.MessageId != vo.messageRP.MessageId;
        VO = vo;
        var mail = vo.messageRP;
        BTN_Read.NormalSprite = vo.isUnfold ? "Fold" : "Read";
        TX_Title.Text = mail.Title ?? "";
        // Keeps what stands before the first space and swaps the dashes: "yyyy-mm-dd hh:mm"
        // becomes "yyyy.mm.dd". A missing time gives an empty label.
        TX_Date.Text = (mail.SendTime ?? "").Split(' ')[0].Replace('-', '.');
        GO_ReadTag.Active = mail.ReadFlag == 0;
        // A Type outside the enum leaves the sprite as it was.
        if (Enum.IsDefined((MessageType)mail.Type)) IMG_Type.EXP_SetSprite(mail.Type == (int)MessageType.System ? "系统" : "活动");
        Unfold(vo);
        // HoldsReward also guards the ! behind it, since it is false for a null or empty Reward.
        // Once the reward is taken the list is empty and the strip shows nothing.
        ShowRewards(MessagePop.HoldsReward(mail) ? mail.Reward!.EXP_DecryptNeed2NeedVOs() : []);
        BTN_Gain.Node.Active = MessagePop.HoldsReward(mail);
        // Delete is offered only for a letter that has been read and has nothing left to take, so
        // the two buttons never show together. Grid_Interact is arranged after both are switched.
        BTN_Delete.Node.Active = !BTN_Gain.Node.Active && mail.ReadFlag != 0;
        Grid_Interact.Reposition();
        // Only another letter sends the strip back to its start; redrawing the same one leaves it
        // where the player dragged it.
        if (isOther) SV_Reward.ResetPosition();
    }

    public void SetDepth(int depth)
    {
        if (SV_Reward.Get<Panel>() is { } strip) (strip.Depth, strip.Order) = (depth, depth);
    }

    internal void Bind(Action<MessageRP> read, Action<MessageRP> gain, Action<MessageRP> delete)
    {
        // The handlers look up VO at the tap, so one binding serves every letter the row comes to
        // show. Display must have run before the first tap.
        BTN_Read.onClick.Set(Sheets.NotTwice(() => read(VO!.messageRP), Sheets.SlowDoublePress));
        BTN_Gain.onClick.Set(() => gain(VO!.messageRP));
        BTN_Delete.onClick.Set(() => delete(VO!.messageRP));
    }

    protected override void InitialAction() { }

    private void Unfold(MessageItemVO vo)
    {
        // Has to come before Active is set below, which wipes out the old state. Only a row that
        // was folded fades in; an open one that is drawn again doesn't flicker.
        if (vo.isUnfold && !TX_Content.Node.Active)
        {
            TX_Content.Alpha = 0;
            AlphaTween.Begin(TX_Content.Node, FadeTime, 1);
        }

        TX_Content.Node.Active = vo.isUnfold;
        if (vo.isUnfold) TX_Content.Text = vo.messageRP.Content ?? "";
        // Half the text's height goes up and half down. With a folded height of 100 and a text of
        // 60, the top part rises by 30, the bottom part sinks by 30 and the background becomes
        // 160. The grid sets the row itself 30 lower, so its upper edge stays in place.
        TF_Top.Position = new Vector3(0, vo.TextHeight / 2, 0);
        TF_Bottom.Position = new Vector3(0, -vo.TextHeight / 2, 0);
        IMG_BG.Height = (int)(vo.DefaultSize.Y + vo.TextHeight);
    }

    private void ShowRewards(List<NeedVO> goods)
    {
        // Starts at the number already made, so only the missing ones are copied.
        for (var i = rewards.Count; i < goods.Count; i++)
        {
            var made = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("message", nameof(MessageRewardItem)));
            Grid_Reward.AddChild(made);
            rewards.Add(made.Get<MessageRewardItem>()!);
        }

        for (var i = 0; i < rewards.Count; i++)
        {
            rewards[i].Node.Active = i < goods.Count;
            // Three goods stay fixed, a fourth makes the strip draggable. Each visible item is
            // told, because the count may differ from the last letter's.
            if (i < goods.Count) rewards[i].SetInfo(goods[i].rawName, goods[i].Value, isDraggable: goods.Count > FewRewards);
        }

        Grid_Reward.Reposition();
    }
}

/// <summary>A thing in a letter, and how many of it.</summary>
public sealed class MessageRewardItem : Script
{
    private const int maxLength = 36;

    public PictureWidget IMG_Item { get; set; } = null!;

    public Label TX_Num { get; set; } = null!;

    /// <param name="isDraggable">The strip is longer than its place.</param>
    public void SetInfo(string code, string count, bool isDraggable)
    {
        SaleItem.Show(IMG_Item, code, maxLength);
        // A count that is no whole number, or too big for an int, leaves the label empty; "05" is
        // shown as "x5".
        TX_Num.Text = int.TryParse(count, out var number) ? $"x{number}" : "";
        if (Node.Below<BoxCollider>(hidden: true) is { } area) area.On = isDraggable;
    }
}
