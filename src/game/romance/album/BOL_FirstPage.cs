using Orvane.Engine;

namespace Orvane;

/// <summary>The album's section on the knights: a list, and a page for each.</summary>
public sealed class BOL_FirstPage : BookPage
{
    public BOL_FirstPart1Page part1 { get; set; } = null!;

    public BOL_FirstPart2Page part2 { get; set; } = null!;

    private BasePage[] Parts => [part1, part2];

    /// <summary>It comes back with the page that it was closed with.</summary>
    public override void Display()
    {
        foreach (var page in Parts)
            if (page.interactive_self) page.Display();
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        foreach (var page in Parts) page.RelativeInteractive(new RefStruct<bool>(() => interactive_self));
    }
}

/// <summary>All knights: those who have been met first, of the others only their shadows.</summary>
public sealed class BOL_FirstPart1Page : BookPage
{
    private readonly LazyProperty<Node> card = new(static () => AssetManager.GetInstance().loadModuleComPrefab("main", nameof(BOL_KnightItem)));

    public ScrollView ScrollView { get; set; } = null!;

    public Grid Grid { get; set; } = null!;

    public override void Open()
    {
        base.Open();
        ScrollView.ResetPosition();
    }

    public override void Display()
    {
        var knights = GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)!.AllKnights;
        var owned = Players.GetKnights();
        var cards = knights.OrderBy(knight => owned.FindIndex(one => one.Code == knight.Knight_code) is >= 0 and var place ? place : owned.Count).ToList();
        Utils.AdjItemNum(cards.Count, Grid, card);
        for (var i = 0; i < cards.Count; i++)
        {
            var made = Grid.ChildAt(i, hidden: true)!;
            made.Active = true;
            made.Get<BOL_KnightItem>()!.SetKnight(cards[i], owned.Find(one => one.Code == cards[i].Knight_code), this);
        }

        Grid.Reposition();
    }
}

/// <summary>A knight in the list.</summary>
public sealed class BOL_KnightItem : Script
{
    public Label Name { get; set; } = null!;

    public Label Constellation { get; set; } = null!;

    public Label FavorNum { get; set; } = null!;

    public Sprite Property { get; set; } = null!;

    public Sprite Favor { get; set; } = null!;

    public Sprite Knight { get; set; } = null!;

    public Button Btn { get; set; } = null!;

    /// <summary>What is only known of those who have been met.</summary>
    public Node Met { get; set; } = null!;

    /// <param name="owned">None: only his shadow is left on the page.</param>
    internal void SetKnight(RuleConf_knight knight, KnightProperty? owned, ISheet page)
    {
        Btn.NormalSprite = Btn.HoverSprite = Btn.PressedSprite = owned is null ? "骑士图鉴底未选中" : "骑士图鉴底";
        Knight.EXP_SetSprite((owned is null ? "_" : "") + knight.Knight_code);
        Met.Active = owned is not null;
        if (owned is null)
        {
            Btn.onClick.Clear();
            return;
        }

        Name.Text = knight.Knight_name ?? "";
        Constellation.Text = $"{(KnightProxy.Constellation_type)knight.Constellation_type}";
        Property.EXP_SetSprite(knight.Diagrams_type.ToString());
        FavorNum.Text = owned.IntimacyExp.ToString();
        Favor.EXP_SetSprite($"H{owned.IntimacyLevel}");
        Sheets.WhenTapped(page, Btn.Node, () => GM.facade.Send(Notices.BookFirstGoTo, new BOLGoToVO(AlbumPages.KnightDetail, ShowImediately: false, knight.Knight_code)));
    }
}
