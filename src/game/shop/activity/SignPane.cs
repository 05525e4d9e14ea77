/*
 * Shows a month of daily rewards and lets the player sign today or pay for the days missed. Draw
 * hands the month's data to setInfo, which adds SignItems until there is one for each day and
 * gives each day shown its state. A tap on today's item claims that day. The button leads through
 * rqsResginAll, AskToPay and Resign, which read the missed days, prices and rewards from the items
 * themselves, so the items must be up to date before they are counted.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>A page of the calendar: a small thing for each day. Days that were missed can be signed later, for crystals.</summary>
public sealed class SignPane : ActivityPane
{
    private const int PerRow = 5;
    private const int Pitch = 108;
    private const int RowHeight = 150;
    private const int RowsSeen = 3;
    /// <summary>
    /// Sent where a single signing sends the index of its item.
    /// </summary>
    private const string AllMissed = "-1";

    private readonly List<SignItem> items = [];
    /// <summary>
    /// The day last scrolled to, 0 before the first. The list jumps only when the day changes, so
    /// another redraw leaves the player's scrolling alone.
    /// </summary>
    private int today;

    [Child("scrollPane")] private ScrollView scroll = null!;
    [Child("scrollPane/dayItem")] private SignItem first = null!;
    [Child("getAwardBtn")] private Node getAwardBtn = null!;

    public override void Draw(ActivityInfoRP info)
    {
        if (info.MonthSigns is { } signs) setInfo(signs);
    }

    public void setInfo(ActivityMonthSignInfoVO signInfo)
    {
        if (signInfo.FreeDay != 0 && signInfo.FreeDay != today) GoTo(signInfo);
        while (items.Count < signInfo.TotalDay) Add();
        // Items outlive a longer month: with 31 made and 30 needed, the last is hidden. It keeps
        // its old state, which is why AskToPay checks Active as well.
        for (var day = 1; day <= items.Count; day++)
        {
            var item = items[day - 1];
            item.Node.Active = day <= signInfo.TotalDay;
            if (item.Node.Active) item.setInfo(day - 1, StateOf(day, signInfo));
        }
    }

    protected override void Created() => WhenTapped(getAwardBtn, rqsResginAll);

    /// <summary>
    /// The first match wins: the free day is Today whatever the lists say, and Missed goes before
    /// Signed.
    /// </summary>
    private static SignItem.State StateOf(int day, ActivityMonthSignInfoVO signs) =>
        day == signs.FreeDay ? SignItem.State.Today
        : signs.CanSignDays?.Contains(day) == true ? SignItem.State.Missed
        : signs.SignedDays?.Contains(day) == true ? SignItem.State.Signed
        : SignItem.State.Later;

    private void Add()
    {
        var i = items.Count;
        var item = i == 0 ? first : first.Node.Copy().Get<SignItem>()!;
        // Item 7 stands in column 2 of row 1: x is 2 * 108 - 187 = 29 and y is -150 - 50 = -200.
        ViewUtil.AddChild(scroll.Node, item.Node, (i % PerRow * Pitch) - 187, (i / PerRow * -RowHeight) - 50, 0);
        WhenTapped(item.Node, () =>
        {
            if (item.state == SignItem.State.Today) rqsSign(item);
        }, shrinks: false);
        items.Add(item);
    }

    /// <summary>Today is seen at once, late in the month, too.</summary>
    private void GoTo(ActivityMonthSignInfoVO signs)
    {
        today = signs.FreeDay;
        var rows = (signs.TotalDay + PerRow - 1) / PerRow;
        scroll.ResetPosition();
        // Puts today's row in the middle of the three seen, unless the month ends there. Day 23 of
        // 31 lies in row 4 of 7, so three rows, 450, are scrolled away; day 31 is held at four.
        // Math.Clamp throws when its upper bound is below 0, so the month needs at least three
        // rows.
        scroll.MoveRelative(new Vector3(0, Math.Clamp(((today - 1) / PerRow) - 1, 0, rows - RowsSeen) * RowHeight, 0));
    }

    /// <summary>
    /// The index counts from 0, so day 1 is sent as "0". setGray comes first, so that the stamped
    /// node already shows the signed sprite.
    /// </summary>
    private void rqsSign(SignItem item) => Claim(ActivityRQ.SignIn, item.index.ToString(), () =>
    {
        item.setGray();
        Stamp(item.StampNode);
    });

    /// <summary>
    /// The state is asked for anew, so that days and price are current when the player is asked to
    /// pay. Without an answer in info, the items count as they were last drawn.
    /// </summary>
    private void rqsResginAll() => Sheets.Ask<ActivityInfoRP>(View, new ActivityRQ { Type = ActivityRQ.State }, info =>
    {
        if (info is not null) Draw(info);
        AskToPay();
    });

    private void AskToPay()
    {
        var missed = items.FindAll(static item => item.Node.Active && item.state == SignItem.State.Missed);
        var cost = missed.Sum(static item => item.resign_cost);
        if (cost < 1)
        {
            GM.facade.Send(Notices.ShowBubble, "没有需要补签的");
            return;
        }

        var day = GameManager.ServerTime.Date;
        Sheets.Open<AlertPane>(new AlertVO
        {
            content = $"要花费{cost}水晶补签吗？",
            sureCallBack = () =>
            {
                // Midnight has added a day to it, and its price.
                if (GameManager.ServerTime.Date == day) Resign(missed);
                else rqsResginAll();
            },
        });
    }

    private void Resign(List<SignItem> missed) => Sheets.Ask(View, new ActivityRQ { Type = ActivityRQ.SignIn, Args = AllMissed }, () =>
    {
        // Rewards of the same name become one entry: two missed days with 10 each show 20.
        var rewards = missed.GroupBy(static item => item.awardName).Select(static same =>
            new AlertItemInfo(same.Key, same.Sum(static item => item.awardNum).ToString()));
        Sheets.Open<AlertItemsPane>(new AlertItemsVO { itemInfos = [.. rewards] });
        foreach (var item in missed) item.setGray();
        ActivityProxy.Ask();
    }, ActivityProxy.Ask);
}

/// <summary>A day of the calendar.</summary>
public sealed class SignItem : Script
{
    private const float IconScale = 0.4f;

    [Child("iconTex")] private PictureWidget iconTex = null!;
    [Child("awardLabel")] private Label awardNameLabel = null!;
    [Child("state")] private Sprite stateSprite = null!;
    [Child("reSign")] private Node resignGO = null!;
    [Child("reSign/Label")] private Label resignLabel = null!;
    [Child("glow")] private Node glow = null!;

    /// <summary>
    /// Later is the default value, so an item that has not been drawn yet does not take a tap as
    /// today's.
    /// </summary>
    public enum State { Later, Signed, Missed, Today }

    [NotCopied] public int index { get; private set; }

    [NotCopied] public State state { get; private set; }

    internal Node StampNode => stateSprite.Node;

    public string awardName { get; private set; } = "";

    public int awardNum { get; private set; }

    /// <summary>Crystals for signing it later.</summary>
    public int resign_cost { get; private set; }

    public void setInfo(int index, State state)
    {
        this.index = index;
        // The rule table needs a row for each day shown. Only the first reward of that row is
        // used, and its value must be a whole number, or int.Parse throws.
        var row = UUPack.RuleData!.Tb_activity_conf_month_sign_rewards![index];
        var reward = (row.Reward ?? "").EXP_DecryptNeed2NeedVOs()[0];
        (awardName, awardNum, resign_cost) = (reward.rawName, int.Parse(reward.Value), row.Resign_cost);
        iconTex.Picture = GM.asset.getTexture(awardName, Config.Path_Texture_Item);
        iconTex.MakePixelPerfect();
        iconTex.Node.Scale = new Vector3(IconScale, IconScale, 1);
        awardNameLabel.Text = $"{awardNum}{awardName.EXP_DecryptNeed2ItemName()}";
        resignLabel.Text = resign_cost.ToString();
        Draw(state);
    }

    /// <summary>
    /// Changes only the look and the state; the award and its price stay as setInfo left them.
    /// </summary>
    public void setGray() => Draw(State.Signed);

    protected override void Created() => ViewUtil.AddClickListener(Node, null, (_, isDown) => ViewUtil.ShowItemTip(Node, awardName, isDown));

    private void Draw(State state)
    {
        this.state = state;
        stateSprite.Node.Active = state != State.Later;
        if (state != State.Later)
        {
            // Later is ruled out above, so the last case is Today.
            stateSprite.sprite = state switch { State.Signed => "daySignHasGet", State.Missed => "可补签", _ => "点击领取" };
            stateSprite.MakePixelPerfect();
        }

        Get<Sprite>()!.sprite = state == State.Signed ? "暗色" : "蓝色";
        iconTex.Look = state == State.Signed ? Look.Grey : Look.Plain;
        resignGO.Active = state == State.Missed;
        glow.Active = state == State.Today;
    }
}
