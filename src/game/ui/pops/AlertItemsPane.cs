/*
 * Shows rewards in a pool of cells that is kept between openings. Created makes the window's own
 * cell the first of the pool and the template for copies, so it has to run before Initial needs
 * more. Initial fills one cell per reward and has Lay size the window; taps end in PutAway.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>One reward to show.</summary>
public sealed class AlertItemInfo(string name = "", string num = "")
{
    public string name { get; } = name;

    public string num { get; } = num;
}

public sealed class AlertItemsVO
{
    public List<AlertItemInfo> itemInfos { get; init; } = [];
}

/// <summary>"You received": the goods, four to a row.</summary>
public sealed class AlertItemsPane : BasePopWindow
{
    private const int PerRow = 4;
    private const int Pitch = 110;
    private const int RowHeight = 135;
    private const int BackHeight = 395;
    private const int FrameHeight = 206;

    /// <summary>Seconds from the beginning of the way in until a tap can mean the goods.</summary>
    private const double Glance = 0.4;

    /// <summary>
    /// Only grows: cell i shows reward i, and cells beyond the count stay inactive.
    /// </summary>
    private readonly List<AwardItem> items = [];
    private Node? template;
    private double openedAt;

    [Child("bg")] private Sprite bgSprite = null!;
    [Child("awardBG")] private Sprite awardSprite = null!;
    [Child("title")] private Node titleTs = null!;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        // A string is parsed into rewards; otherwise an AlertItemsVO is required, and null or
        // another type throws.
        var rewards = extra is string text ? text.EXP_DecryptNeed2NeedVOs().ConvertAll(static one => new AlertItemInfo(one.rawName, one.Value)) : ((AlertItemsVO)extra!).itemInfos;
        foreach (var item in items) item.Node.Active = false;
        for (var i = 0; i < rewards.Count; i++)
        {
            if (i == items.Count) AddCell();
            items[i].Node.Active = true;
            items[i].setInfo(rewards[i].name, rewards[i].num, 1, "+");
            items[i].Node.Position = new Vector3(0, -20, 0);
        }

        Lay(rewards.Count);
    }

    public override void Pop()
    {
        openedAt = Clock.ExactTime;
        base.Pop();
    }

    protected override void Created()
    {
        template = Node.Child("awardItem");
        if (template is not null) Add(template);
        WhenTapped(Node, PutAway);
    }

    private void PutAway()
    {
        // Taps only arrive once the way in is over, after 0.3 seconds by default, so this holds
        // them back 0.1 second longer.
        if (Clock.ExactTime - openedAt >= Glance) Close();
    }

    private void AddCell()
    {
        var copy = template!.Copy();
        ViewUtil.AddChild(Node, copy, 0, 0);
        Add(copy);
    }

    // A tap on a thing is a tap on the window; held, it explains itself.
    private void Add(Node cell)
    {
        var item = cell.Get<AwardItem>()!;
        items.Add(item);
        WhenTapped(cell, () =>
        {
            if (!item.WasHeld) PutAway();
        });
    }

    private void Lay(int count)
    {
        // Six rewards give 6 / 4 * 135 = 135 more, so the background becomes 530 high and the
        // frame 341.
        var more = count <= PerRow ? 0 : count / PerRow * RowHeight;
        bgSprite.Height = BackHeight + more;
        awardSprite.Height = FrameHeight + more;
        titleTs.Position = new Vector3(0, (more / 2) + 130, 0);
        if (more == 0)
        {
            ViewUtil.setMiddlePosX(items.ConvertAll(item => item.Node), count, Pitch, 0);
            return;
        }

        // Columns stand at -165, -55, 55 and 165, centred on zero. The sixth reward has i = 5,
        // column 1 and row 1: x is -55, y is 67 - 135 - 20 = -88.
        for (var i = 0; i < count; i++)
            items[i].Node.Position = new Vector3((i % PerRow * Pitch) - 165, (more / 2) - (i / PerRow * RowHeight) - 20, 0);
    }
}
