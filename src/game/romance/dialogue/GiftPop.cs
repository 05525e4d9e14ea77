/*
 * Builds a strip with an item for each present whose number is above zero, and keeps in target,
 * targetCode and index what is chosen and how far the strip has moved. Taps on an item come in
 * through Choose, changes of its amount through Refresh, which sets the buttons. Arrows and the
 * end of a drag both lead to GoTo, which keeps the index in range. Give sends the choice to the
 * server, and the answer closes the window, tells the opener and later starts the thanks.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What the opener of the gift window does beside it. The window closes itself.</summary>
/// <param name="ConfirmAction">The player gives nothing after all.</param>
/// <param name="CancleAction">The present has been taken.</param>
/// <param name="CancleAction_">He has said his thanks.</param>
public sealed record GiftPopVO(Action? ConfirmAction, Action? CancleAction, Action? CancleAction_);

/// <summary>Presents that the player owns, four of them in view: one is chosen, as many as she likes, and given to the index knight.</summary>
public sealed class GiftPop : BasePopWindow
{
    private const int InView = 4;
    private const float Strength = 12;
    private const float ThanksAfter = 0.5f;

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("gift", nameof(GiftItem)));
    private List<GiftProperty> gifts = [];
    private GiftPopVO? vo;
    /// <summary>
    /// Items belong to places in the strip, not to presents, so after a redraw the same item may
    /// show another one. The code is kept beside it to find the choice again.
    /// </summary>
    private GiftItem? target;
    private string targetCode = "";
    private Vector3 start;
    /// <summary>
    /// The grid's X as created. Each redraw counts from here, so shifts don't add up: two presents
    /// move it by one cell width, three by half of one.
    /// </summary>
    private float first;
    private int index;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_cancle")] private Button BTN_cancle = null!;
    [Child("BTN_pre")] private Button BTN_pre = null!;
    [Child("BTN_next")] private Button BTN_next = null!;
    [Child("title")] private Label title = null!;
    [Child("strip")] private ScrollView SV_gift = null!;
    [Child("strip/grid")] private Grid Grid_Item = null!;

    protected override bool ClosesBeside => true;

    /// <summary>
    /// The furthest first place in view: six presents give 2, four or fewer give 0.
    /// </summary>
    private int LastIndex => Math.Max(0, gifts.Count - InView);

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (GiftPopVO?)extra;
    }

    public override void Pop()
    {
        base.Pop();
        DisplayAction(backToTop: true);
    }

    public override void Draw() => DisplayAction(backToTop: false);

    /// <param name="backToTop">Else what she has chosen stays chosen, as long as she has it.</param>
    public void DisplayAction(bool backToTop)
    {
        title.Text = $"送{KnightTables.Knights.GetKnightByCode(Players.GetIndexKnight()?.Code)?.Knight_name}什么好";
        gifts = (Players.Client.Gifts ?? []).FindAll(static gift => gift.Num > 0);
        Utils.AdjItemNum(gifts.Count, Grid_Item, template);
        // Read before the loop, because Clear sets an item's giveNum to 0 and the chosen present
        // may now stand in another place.
        var (chosen, count) = backToTop ? ("", 0) : (targetCode, target?.giveNum ?? 0);
        (target, targetCode) = (null, "");
        for (var i = 0; i < gifts.Count; i++)
        {
            var (gift, item) = (gifts[i], Grid_Item.ChildAt(i, hidden: true)!.Get<GiftItem>()!);
            item.Node.Active = true;
            item.Initial();
            item.SetNum(gift.Num);
            item.SetItemImg(gift.Code ?? "");
            item.SetOnclick(() => Choose(item, gift.Code ?? ""));
            ViewUtil.Explain(item.Img_BG.Node, gift.Code ?? "");
            item.SetOnGiveNumChange(Refresh);
            if (gift.Code != chosen)
            {
                item.Clear();
                continue;
            }

            (target, targetCode) = (item, chosen);
            item.Choice(true);
            // Must follow Choice, which sets the amount to 1. If five were chosen and three are
            // left, three remain.
            item.SetGiveNum(Math.Min(count, gift.Num));
        }

        // A few of them stand in the middle.
        Grid_Item.Node.X = first + (Math.Max(0, InView - gifts.Count) / 2f * Grid_Item.CellWidth);
        Grid_Item.Reposition();
        BTN_pre.Node.Active = BTN_next.Node.Active = gifts.Count > InView;
        // With fewer presents the old index may lie too far: 2 of six becomes 1 when five are
        // left.
        index = backToTop ? 0 : Math.Min(index, LastIndex);
        if (backToTop) SV_gift.ResetPosition();
        Refresh();
    }

    public void NextGift() => GoTo(index + 1);

    public void PreGift() => GoTo(index - 1);

    /// <summary>
    /// Takes the resting places of strip and grid, which DisplayAction and GoTo later count from,
    /// so it has to run before either moves them.
    /// </summary>
    protected override void Created()
    {
        (start, first) = (SV_gift.Node.Position, Grid_Item.Node.X);
        SV_gift.onDragStarted.Add(ItemTip.HideAtTime);
        SV_gift.onDragFinished.Add(Settle);
        WhenTapped(BTN_confirm, Give);
        WhenTapped(BTN_cancle, () =>
        {
            Close();
            vo?.ConfirmAction?.Invoke();
        });
        WhenTapped(BTN_pre, PreGift);
        WhenTapped(BTN_next, NextGift);
    }

    // A strip that still runs rests where it is heading for, with four whole presents in view.
    private void Settle()
    {
        var speed = SV_gift.currentMomentum;
        // The strip moves to smaller X as it advances, hence start minus place minus the way still
        // to run. With cells of 100, start 0, place -250 and -60 to run, this is 310, which rounds
        // to index 3.
        var way = start.X - SV_gift.Node.X - ScrollView.Dampen(ref speed, ScrollView.Friction, 2).X;
        GoTo((int)MathF.Round(way / Grid_Item.CellWidth));
    }

    private void GoTo(int to)
    {
        index = Math.Clamp(to, 0, LastIndex);
        // Counted from start and not from the present place, so an unfinished glide leaves no
        // error behind.
        PanelSpring.Begin(SV_gift.Node, start - new Vector3(index * Grid_Item.CellWidth, 0, 0), Strength);
        Refresh();
    }

    private void Choose(GiftItem item, string code)
    {
        if (!interactive || Sheets.IsAsking(this)) return;

        // The old one is cleared before the new one is chosen. A tap on the item already chosen
        // thus sets it back to an amount of 1; the other way round it would end up unchosen.
        target?.Clear();
        (target, targetCode) = (item, code);
        item.Choice(true);
        Refresh();
    }

    private void Refresh()
    {
        BTN_confirm.IsEnabled = target is { giveNum: > 0 };
        BTN_next.IsEnabled = index < LastIndex;
        BTN_pre.IsEnabled = index > 0;
    }

    private void Give()
    {
        if (target is not { } item) return;

        // Copied, since a redraw before the answer may change targetCode, and the thanks must fit
        // what was sent.
        var code = targetCode;
        Ask<KnightProperty>(new GiftRQ { Gifts = [new GiftProperty { Code = code, Num = item.giveNum }] }, _ =>
        {
            Close();
            vo?.CancleAction?.Invoke();
            var line = GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)?.GetThanks(code, Players.GetIndexKnight()?.Code ?? "");
            // Runs on NetManager because this window is closed by then. CancleAction_ travels
            // along as the Callback of the dialogue.
            NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(() => GM.facade.Send(Notices.Dialogue, new DialogueVO
            {
                DailyDialogue = line,
                Callback = vo?.CancleAction_,
            }), ThanksAfter));
        });
    }
}

/// <summary>A present in the gift window, and how many of it are given.</summary>
public sealed class GiftItem : BaseGO
{
    private int num;
    private Action? OnGiveNumChange;

    public Sprite Img_BG { get; set; } = null!;

    public PictureWidget Img_Item { get; set; } = null!;

    public Label TX_Num { get; set; } = null!;

    public Label TX_GiveNum { get; set; } = null!;

    public Node InteractPart { get; set; } = null!;

    public Node BTN_Add { get; set; } = null!;

    public Node BTN_Sub { get; set; } = null!;

    /// <summary>
    /// 0 while unchosen, otherwise from 1 to num. SetGiveNum doesn't check this; Step and the
    /// redraw keep to it.
    /// </summary>
    public int giveNum { get; private set; }

    public void SetNum(int owned)
    {
        num = owned;
        TX_Num.Text = $"x{num}";
    }

    public void SetGiveNum(int count)
    {
        giveNum = count;
        TX_GiveNum.Text = giveNum.ToString();
    }

    public void SetItemImg(string name) => Img_Item.Picture = GM.asset.getTexture(name, Config.Path_Texture_Item);

    public void Choice(bool enable)
    {
        Img_BG.EXP_SetSprite(enable ? "选中icon" : "icon框");
        InteractPart.Active = enable;
        SetGiveNum(enable ? 1 : 0);
    }

    public void Clear() => Choice(false);

    public void SetOnclick(Action handler) => ViewUtil.AddClickListener(Img_BG.Node, _ => handler());

    public void SetOnGiveNumChange(Action action) => OnGiveNumChange = action;

    protected override void InitialAction()
    {
        Bind(BTN_Add, () => Step(1));
        Bind(BTN_Sub, () => Step(-1));
    }

    /// <summary>
    /// Press and release both stop the item's running routines first, so a release ends the hold
    /// and a new press can't leave two of them counting.
    /// </summary>
    private void Bind(Node button, Action step) => ViewUtil.AddClickListener(button, _ => step(), (_, isDown) =>
    {
        StopRoutines();
        if (isDown) StartRoutine(Config.Coroutine.HoldCoroutine(step));
    });

    private void Step(int by)
    {
        // With three owned, a step up from 3 or down from 1 does nothing and isn't reported. To
        // give none, another present is chosen or the window is left.
        if (giveNum + by < 1 || giveNum + by > num) return;

        SetGiveNum(giveNum + by);
        OnGiveNumChange?.Invoke();
    }
}
