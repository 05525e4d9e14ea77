/*
 * Shows lists of rewards in four recycled rows and lets the player claim from them. A pane's
 * setInfo turns the server's data into curDatas, one state for each reward; the first time it
 * calls Lay to place the rows, later only Redraw. Scrolling calls moveDeal, which takes rows from
 * one end to the other and gives them their new reward through Put. A tap reaches the pane's
 * Tapped, which claims the reward and leaves it to getAwardCallBack to mark it as claimed. Created
 * must have made the rows before they are laid out.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;
using static Orvane.RewardState;

namespace Orvane;

/// <summary>What has become of a reward in a list.</summary>
internal static class RewardState
{
    /// <summary>
    /// SevenDayScrollItem uses these numbers as places in its colors, so the two must keep the same
    /// order.
    /// </summary>
    public const int Later = 0, Claimable = 1, Claimed = 2;
}

/// <summary>A list of rewards. Four rows are enough for any length: what leaves at one end comes back at the other.</summary>
public abstract class RewardRowsPane<TRow> : ActivityPane where TRow : RewardRow
{
    private const int itemHeight = 160;
    /// <summary>
    /// moveDeal takes scrollHeight as the height in view. A height of 397 can touch four rows of
    /// 160 at most, two whole ones and parts of two more; above 480 a fifth would be needed.
    /// </summary>
    private const int itemMaxCount = 4;
    private const int RowX = 30;

    /// <summary>
    /// From top to bottom, with index and dataIndex both rising by one from row to row. moveDeal
    /// looks only at the two ends and relies on this.
    /// </summary>
    private readonly List<TRow> items = [];
    /// <summary>
    /// The Y that moveDeal saw last; comparing with it tells which way the list went.
    /// </summary>
    private float curposy;

    [Child("scrollPane")] private ScrollView Scroll = null!;

    protected abstract int FirstY { get; }

    protected abstract int scrollHeight { get; }

    /// <summary>The state of each reward.</summary>
    protected int[] curDatas { get; set; } = [];

    public void moveDeal()
    {
        var y = Scroll.Node.Y;
        // With y at 330, floor(330 / 160) is 2, so the rows with index 0 and 1 go to the bottom,
        // as long as rewards are left below. On the way back the lower edge counts: at y = 100,
        // floor(497 / 160) is 3, and a last row with a higher index goes to the top. Floor matters
        // because y can be negative, where a bare cast would round towards zero.
        if (y > curposy)
        {
            while (items[^1].dataIndex < curDatas.Length - 1 && items[0].index < (int)MathF.Floor(y / itemHeight)) Move(items[0], items[^1], 1, items.Count - 1);
        }
        else if (y < curposy)
        {
            while (items[0].dataIndex > 0 && items[^1].index > (int)MathF.Floor((y + scrollHeight) / itemHeight)) Move(items[^1], items[0], -1, 0);
        }

        curposy = y;
    }

    /// <param name="startLine">The reward in the first row.</param>
    /// <param name="shift">So many rows are scrolled away.</param>
    protected void Lay(int startLine, int shift)
    {
        // Row i gets index i and reward i + startLine, so curDatas must reach startLine + 3. With
        // startLine above 0, the rewards before it come back at negative indexes, the nearest at
        // -1.
        for (var i = 0; i < items.Count; i++)
        {
            items[i].Node.Active = true;
            Put(items[i], i, i + startLine);
        }

        // The node goes up and its clip window down by the same amount, so the window keeps its
        // place while the rows move through it. moveDeal then recycles what has left.
        var way = new Vector2(0, shift * itemHeight);
        Scroll.Node.Position += new Vector3(way, 0);
        Scroll.Get<Panel>()!.ClipOffset -= way;
        moveDeal();
    }

    protected void Redraw()
    {
        foreach (var item in items) item.setInfo(curDatas[item.dataIndex]);
    }

    /// <summary>A reward was taken.</summary>
    protected void getAwardCallBack(int index)
    {
        // The reward may have been scrolled out of the rows by now, so its row is looked up by
        // dataIndex; if there is none, only the state changes.
        curDatas[index] = Claimed;
        Redraw();
        if (items.Find(item => item.dataIndex == index) is { } row) Stamp(row.Button);
    }

    protected abstract void Tapped(TRow row);

    protected override void Created()
    {
        Scroll.onPosisionMove = moveDeal;
        Scroll.onDragStarted.Add(static () =>
        {
            ItemTip.HideAtTime();
            ViewUtil.CanTipShow = false;
        });
        Scroll.onDragFinished.Add(static () => ViewUtil.CanTipShow = true);
        var first = Scroll.Node.Below<TRow>(hidden: true)!;
        first.Node.Active = false;
        items.Add(first);
        while (items.Count < itemMaxCount)
        {
            var copy = first.Node.Copy();
            ViewUtil.AddChild(Scroll.Node, copy, RowX, 0);
            items.Add(copy.Get<TRow>()!);
        }

        // The handler belongs to the row and not to a reward, so Tapped has to read dataIndex at
        // the moment of the tap.
        foreach (var item in items) WhenTapped(item.Button, () => Tapped(item));
    }

    // The list may go with a finger on it.
    protected override void Disabled() => ViewUtil.CanTipShow = true;

    private void Move(TRow row, TRow end, int step, int place)
    {
        // The row is taken out first, so place counts in the shorter list: of four rows, place 3
        // is then the end.
        items.Remove(row);
        items.Insert(place, row);
        Put(row, end.index + step, end.dataIndex + step);
    }

    private void Put(TRow row, int index, int dataIndex)
    {
        (row.index, row.dataIndex) = (index, dataIndex);
        row.Node.Position = new Vector3(RowX, FirstY - (index * itemHeight), 0);
        // Comes after the two numbers are set, because the setInfo of a row reads dataIndex.
        row.setInfo(curDatas[dataIndex]);
    }
}

/// <summary>A row of such a list: what it gives, and its button.</summary>
public abstract class RewardRow : Script
{
    private const int FirstCell = -186;
    private const int Pitch = 110;
    private const int CellY = -14;

    private readonly List<AwardItem> awardItems = [];

    [Child("icon")] private AwardItem first = null!;

    /// <summary>Its place, counted from the first row laid out.</summary>
    [NotCopied]
    public int index { get; set; }

    /// <summary>The reward it shows.</summary>
    [NotCopied]
    public int dataIndex { get; set; }

    public int state { get; private set; }

    internal abstract Node Button { get; }

    public virtual void setInfo(int state) => this.state = state;

    /// <summary>
    /// Cells are reused: new ones are copied from the first only when a reward needs more than the
    /// row has, and spare ones are hidden. The second cell goes to -186 + 110 = -76. A null reward
    /// is read as an empty text.
    /// </summary>
    protected void ShowAwards(string? reward, int frame)
    {
        if (awardItems.Count == 0) awardItems.Add(first);
        var rewards = (reward ?? "").EXP_DecryptNeed2NeedVOs();
        while (awardItems.Count < rewards.Count)
        {
            var copy = first.Node.Copy();
            ViewUtil.AddChild(Node, copy, FirstCell + (Pitch * awardItems.Count), CellY, 0);
            awardItems.Add(copy.Get<AwardItem>()!);
        }

        for (var i = 0; i < awardItems.Count; i++)
        {
            awardItems[i].Node.Active = i < rewards.Count;
            if (i < rewards.Count) awardItems[i].setInfo(rewards[i].rawName, rewards[i].Value, frame, "");
        }
    }
}

/// <summary>Rewards for the sum of all payments.</summary>
public sealed class SumPayPane : RewardRowsPane<SumPayScrollItem>
{
    private const int LastStart = 2;

    private bool isLaid;

    /// <summary>All that was paid so far.</summary>
    internal int sum_pay { get; private set; }

    protected override int FirstY => -90;

    protected override int scrollHeight => 397;

    // The first row is the first payment, no step.
    internal static IReadOnlyList<RuleTb_activity_conf_first_pay> Steps => [.. (UUPack.RuleData?.Tb_activity_conf_first_pays ?? []).Skip(1)];

    public override void Draw(ActivityInfoRP info) => setInfo(info.SumPays ?? [0]);

    public void setInfo(List<int> datas)
    {
        // The list holds the sum paid, then the amounts of the steps already claimed: [300, 100]
        // with steps of 100, 200 and 500 gives Claimed, Claimable, Later. The rows read sum_pay
        // while they draw, so it is set before Lay or Redraw.
        sum_pay = datas.FirstOrDefault();
        var claimed = datas.Skip(1).ToHashSet();
        curDatas = [.. Steps.Select(step => claimed.Contains(step.Amount) ? Claimed : sum_pay >= step.Amount ? Claimable : Later)];
        if (isLaid)
        {
            Redraw();
            return;
        }

        isLaid = true;
        // IndexOf gives -1 when nothing can be claimed, and the list then starts at the top. If
        // place 3 is the first to claim, Lay(2, 1) puts it in the second row and scrolls one row
        // away, so it stands on top.
        var first = Math.Max(0, Array.IndexOf(curDatas, Claimable));
        Lay(Math.Min(first, LastStart), Math.Clamp(first - LastStart, 0, 2));
    }

    protected override void Tapped(SumPayScrollItem row)
    {
        if (row.state == Later) ShopUI.GoTo(ShopUI.PageName.Pay);
        if (row.state != Claimable) return;

        // Copied now, because the row may show another reward before the answer comes.
        var index = row.dataIndex;
        Claim(ActivityRQ.PaymentStep, Steps[index].Amount.ToString(), () => getAwardCallBack(index));
    }
}

public sealed class SumPayScrollItem : RewardRow
{
    private static readonly Color bright = new(0.64f, 0.34f, 0.1f);
    private static readonly Color calm = new(0.43f, 0.33f, 0.51f);

    [Child("getAwardBtn")] private Sprite awardBtnSp = null!;
    [Child("getAwardBtn/btnTitle")] private Sprite awardBtnTitle = null!;
    [Child("titleLabel")] private Label titleLabel = null!;

    internal override Node Button => awardBtnSp.Node;

    public override void setInfo(int state)
    {
        base.setInfo(state);
        var step = SumPayPane.Steps[dataIndex];
        // Capped for the title: 250 paid towards a step of 100 reads 100/100.
        var paid = Math.Min(Node.Above<SumPayPane>()!.sum_pay, step.Amount);
        Get<Sprite>()!.sprite = state == Claimable ? "dayCanGetBG" : "dayHasGetBG";
        awardBtnSp.sprite = state == Claimed ? "已领取" : "圆形按钮";
        awardBtnTitle.Node.Active = state != Claimed;
        awardBtnTitle.sprite = state == Claimable ? "getLabel" : "goShopLabel";
        awardBtnTitle.MakePixelPerfect();
        titleLabel.Text = $"累计充值{step.Amount}元:（{paid}/{step.Amount}）";
        titleLabel.Color = state == Claimable ? bright : calm;
        ShowAwards(step.Reward, state == Claimable ? 1 : 0);
    }
}

/// <summary>A reward on each of seven days.</summary>
public sealed class SevenDayPane : RewardRowsPane<SevenDayScrollItem>
{
    private const int Days = 7;
    private const int LastStart = 3;

    private bool isLaid;

    protected override int FirstY => -149;

    protected override int scrollHeight => 344;

    public override void Draw(ActivityInfoRP info) => setInfo(info.ContinueLoginGets ?? new ActivityContinueLoginVO { TodayGetReward = 1 });

    public void setInfo(ActivityContinueLoginVO data)
    {
        var taken = data.List ?? [];
        curDatas = [.. Enumerable.Range(1, Days).Select(day => taken.Contains(day) ? Claimed : Later)];
        // Days count from 1 and places from 0, so the number of days taken is the place of the
        // next: with days 1 and 2 taken, place 2 is day 3. This relies on days being taken in
        // order. Seven taken days would point past the end, hence the check.
        if (taken.Count < Days && ActivityProxy.checkSevenDayAward(data)) curDatas[taken.Count] = Claimable;
        if (isLaid)
        {
            Redraw();
            return;
        }

        isLaid = true;
        // Four rows from place 3 end at day 7, so the start goes no further. With four days taken,
        // Lay(3, 1) scrolls one row away and day 5 stands on top.
        Lay(Math.Min(taken.Count, LastStart), taken.Count == Days - 1 ? 2 : Math.Clamp(taken.Count - LastStart, 0, 2));
    }

    protected override void Tapped(SevenDayScrollItem row)
    {
        var index = row.dataIndex;
        if (row.state == Claimable) Claim(ActivityRQ.LoginDay, null, () =>
        {
            getAwardCallBack(index);
            ViewUtil.setCacheByStr($"{GM.playerId}sevenday{Clock.Now.Month}{Clock.Now.Day}", "true");
        });
    }
}

public sealed class SevenDayScrollItem : RewardRow
{
    private const int LastDay = 6;

    [SameInEveryRun]
    private static readonly Color[] colors = [new(0.38f, 0.38f, 0.38f), new(0.41f, 0.29f, 0.65f), new(0.57f, 0.37f, 0.19f)];

    [Child("getAwardBtn")] private Sprite stateSP = null!;
    [Child("dayLabel")] private Label dayLabel = null!;

    internal override Node Button => stateSP.Node;

    public override void setInfo(int state)
    {
        base.setInfo(state);
        stateSP.sprite = state switch { Claimed => "已领取", Claimable => "按钮_领取", _ => "领取按钮灰" };
        stateSP.MakePixelPerfect();
        Get<Sprite>()!.sprite = dataIndex == LastDay ? "dayCanGetBG" : "dayHasGetBG";
        dayLabel.Text = $"第{dataIndex + 1}天";
        dayLabel.Color = colors[state];
        // Here the bright frame means that it was taken.
        ShowAwards(UUPack.RuleData?.Tb_activity_conf_continue_login_rewards?[dataIndex].Reward, state == Claimed ? 1 : 0);
    }
}
