/*
 * Draws a ranking of any length with at most six cards that are moved and refilled while
 * scrolling. Show resets the scroll position and lays out the first rows; after that moveDeal
 * compares each new position with curposx and lets Recycle carry an end card across. Both rely on
 * rankItems staying in screen order with consecutive indexes.
 */
using System.Numerics;
using Orvane.Engine;

namespace myspace;

/// <summary>Players from left to right, the best first, and the own place beside them. Six cards serve a list of any length.</summary>
public abstract class RankStrip : Script
{
    private const int scrollWid = 560;
    private const int itemHWid = 123;
    private const int itemMaxCount = 6;

    /// <summary>In screen order.</summary>
    private readonly List<RankItem> rankItems = [];

    private List<SortRP> curDatas = [];
    private float curposx;
    private Label? myRankLabel;
    private Node? emptyTip;

    /// <summary>Height of the cards.</summary>
    protected abstract int OffsetY { get; }

    /// <summary>Until the answer comes nobody is shown.</summary>
    public virtual void Clear()
    {
        Show([]);
        if (myRankLabel is not null) myRankLabel.Text = "";
        if (emptyTip is not null) emptyTip.Active = false;
    }

    protected void Show(List<SortRP> rows)
    {
        // The battle has begun without waiting for them.
        if (!Node.ActiveInTree) return;

        curDatas = rows;
        var mine = curDatas.FindIndex(RankItem.isMe);
        if (myRankLabel is not null) myRankLabel.Text = mine < 0 ? "未上榜" : $"我的排名：{mine + 1}";
        if (emptyTip is not null) emptyTip.Active = curDatas.Count == 0;

        Get<ScrollView>()?.ResetPosition();
        Node.Position = Vector3.Zero;
        if (Get<Panel>() is { } panel) panel.ClipOffset = new Vector2(0, OffsetY);
        curposx = 0;

        foreach (var card in rankItems) card.Node.Active = false;
        for (var i = 0; i < Math.Min(itemMaxCount, curDatas.Count); i++)
        {
            // Cards are copied only when a list first needs them, and later calls reuse them.
            if (i == rankItems.Count) AddCard();
            // Centres are 123 apart, starting half a card inside the left edge: 0 + 61 - 280 =
            // -219, then -96.
            rankItems[i].Node.Position = new Vector3((i * itemHWid) + (itemHWid / 2) - (scrollWid / 2), OffsetY, 0);
            Show(rankItems[i], i);
        }
    }

    protected override void Created()
    {
        if (Get<ScrollView>() is { } scroll) scroll.onPosisionMove = moveDeal;
        rankItems.Add(Node.Child("rankItem")!.Add<RankItem>());
        myRankLabel = Node.Parent?.Child<Label>("myRankLabel");
        emptyTip = Node.Parent?.Child("emptyTip");
        if (myRankLabel is not null) myRankLabel.Text = "";
    }

    private void AddCard()
    {
        var copy = rankItems[0].Node.Copy();
        copy.SetParent(Node, keepWorld: false);
        copy.Scale = Vector3.One;
        rankItems.Add(copy.Get<RankItem>()!);
    }

    /// <summary>Brings a card that has left the view to the other end.</summary>
    private void moveDeal()
    {
        var (x, before) = (Node.X, curposx);
        curposx = x;
        var shown = Math.Min(itemMaxCount, curDatas.Count);
        // Below six rows each row has its own card, and the last entry of rankItems may be a
        // hidden one left from a longer list.
        if (shown < itemMaxCount) return;

        var (first, last) = (rankItems[0], rankItems[^1]);
        // At x = -123 the quotient is 1, so card 0 has just passed the left edge and goes behind
        // the last one, provided another row follows.
        if (x < before && last.index < curDatas.Count - 1 && first.index < (int)-x / itemHWid) Recycle(0, itemMaxCount - 1, last, 1);
        else if (x > before && first.index > 0 && (int)(scrollWid - x) / itemHWid < last.index) Recycle(itemMaxCount - 1, 0, first, -1);
    }

    private void Recycle(int from, int to, RankItem neighbour, int way)
    {
        var card = rankItems[from];
        rankItems.RemoveAt(from);
        rankItems.Insert(to, card);
        // Position and index both derive from the neighbour at that end, which keeps spacing and
        // numbering unbroken.
        card.Node.Position = new Vector3(neighbour.Node.X + (way * itemHWid), OffsetY, 0);
        Show(card, neighbour.index + way);
    }

    private void Show(RankItem card, int at)
    {
        card.index = at;
        card.setInfo(curDatas[at]);
    }
}
