using System.Collections.Immutable;
using Orvane.Engine;
using Element = Orvane.KnightProxy.Diagrams_type;

namespace Orvane;

/// <summary>Four lanterns, none for everybody.</summary>
public sealed class TypeButtons : ElementLanterns
{
    protected override ImmutableArray<Element> Elements => [Element.Wind, Element.Dirt, Element.Fire, Element.Water];

    protected override Notice<int> Request => Notices.ShowKnight;

    protected override Element Shown => Current;

    internal Element Current { get; set; }
}

/// <summary>Another hall: only knights whom the player has met, between curtains. Here the companion can be chosen, too.</summary>
public sealed class KnightOverviewUI : FadingPage
{
    private const float FadeTime = 0.2f;

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("date", nameof(KnightChangeItem)));
    private List<KnightProperty> knights = [];
    private bool selecting;

    [Child("typeButtons")] private TypeButtons typeButtons = null!;
    [Child("sv_knights")] private ScrollView sv_knights = null!;
    [Child("sv_knights/grid_knights")] private Grid grid_knights = null!;
    [Child("curtain_L")] private Curtains curtain_L = null!;
    [Child("curtain_R")] private Curtains curtain_R = null!;
    [Child("BTN_SetIndexKnight")] private Button BTN_SetIndexKnight = null!;

    public Color lightColor { get; set; } = Color.White;

    public Color darkColor { get; set; } = Color.White;

    protected override Action BackAction => static () => PageManager.GoTo(Pages.Main);

    public override void Open()
    {
        selecting = false;
        base.Open();
    }

    public override void Display()
    {
        ColorTween.Begin(BTN_SetIndexKnight.Node, FadeTime, selecting ? darkColor : lightColor);
        typeButtons.Display();
        var index = Players.GetIndexKnight()?.Code;
        for (var i = 0; i < knights.Count; i++)
        {
            var card = grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!;
            card.Show(knights[i], KnightTables.Knights.GetKnightByCode(knights[i].Code)!, selecting && knights[i].Code == index);
            if (!selecting) card.Light();
        }
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        typeButtons.Initial();
        AddChild(typeButtons);
        curtain_L.SetCurtainNum(0);
        WhenTapped(BTN_SetIndexKnight, () =>
        {
            selecting = !selecting;
            Display();
        });
        ShowKnight(Players.GetKnights() is [var first, ..] ? (Element)(KnightTables.Knights.GetKnightByCode(first.Code)?.Diagrams_type ?? 0) : Element.Null);
    }

    protected override void Enabled() => GM.facade.View.RegisterObserver(Notices.ShowKnight.Name, notice => ShowKnight((Element)(int)notice.Body!), this);

    protected override void Disabled() => GM.facade.View.RemoveObserver(Notices.ShowKnight.Name, this);

    private void ShowKnight(Element element)
    {
        typeButtons.Current = element;
        knights = Players.GetKnights().FindAll(knight => KnightTables.Knights.GetKnightByCode(knight.Code)?.Diagrams_type == (int)element);
        sv_knights.ResetPosition();
        Utils.AdjItemNum(knights.Count, grid_knights, template);
        for (var i = 0; i < knights.Count; i++)
        {
            var at = i;
            var card = grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!;
            WhenTapped(card.Face, () => Tapped(at));
            card.Deal(i);
        }

        grid_knights.Reposition();
        curtain_R.SetCurtainNum(knights.Count);
        Display();
    }

    private void Tapped(int at)
    {
        if (selecting)
        {
            GM.facade.Send(Notices.SetIndexKnight, knights[at].Code!);
            PageManager.GoTo(Pages.Main);
            return;
        }

        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(knights[at].Code)!);
    }
}
