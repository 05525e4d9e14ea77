/*
 * Shows the player's knights of one element as cards in a grid, and either opens a knight's room
 * or makes him the companion. A ShowKnight notice leads to the method of that name, which filters
 * the knights, deals the cards and ends in Display, which fills them. Tapped then acts according
 * to the selecting flag. The place of a card in the grid is also the index into the knights list,
 * so both have to change together.
 */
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

/// <summary>
/// Another hall: only knights whom the player has met, between curtains. Where a row isn't full a place is kept. Here the companion can be
/// chosen, too; a tap on any other day leads into the room in which one walks from knight to knight.
/// </summary>
public sealed class KnightOverviewUI : FadingPage
{
    private const float FadeTime = 0.2f;
    private const string Kong = "Kong";

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("date", nameof(KnightChangeItem)));
    /// <summary>
    /// Set in the constructor, because a field initializer can't use the instance's Node. The room
    /// is made at its first use and stands beside this page under the same parent.
    /// </summary>
    private readonly LazyProperty<KnightUI_backup1> room;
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

    public KnightOverviewUI() => room = new LazyProperty<KnightUI_backup1>(() =>
    {
        var page = Node.Copy(GM.asset.loadModuleComPrefab("knight", "KnightPage_backup1"));
        page.SetParent(Node.Parent, keepWorld: false);
        return page.Get<KnightUI_backup1>();
    });

    protected override Action BackAction => static () => PageManager.GoTo(Pages.Main);

    public override void Open()
    {
        // Reset before the base opens the page, so that a choice left unfinished last time doesn't
        // carry over.
        selecting = false;
        base.Open();
    }

    public override void Display()
    {
        ColorTween.Begin(BTN_SetIndexKnight.Node, FadeTime, selecting ? darkColor : lightColor);
        typeButtons.Display();
        var index = Players.GetIndexKnight()?.Code;
        // Touches only the cards that have a knight; ShowKnight must have dealt at least that many
        // before, and sees to the empty places itself.
        for (var i = 0; i < knights.Count; i++)
        {
            var card = grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!;
            // The present companion is marked only while a new one is being chosen.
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
        // Begins with the element of the player's first knight, or Element.Null when there are
        // none. It comes last, since ShowKnight ends by drawing the buttons that are set up above.
        ShowKnight(Players.GetKnights() is [var first, ..] ? (Element)(KnightTables.Knights.GetKnightByCode(first.Code)?.Diagrams_type ?? 0) : Element.Null);
    }

    /// <summary>
    /// The body is unboxed as an int before it becomes an element, so the sender has to put an int
    /// into the notice. Disabled takes the observer away again under the same name and owner.
    /// </summary>
    protected override void Enabled() => GM.facade.View.RegisterObserver(Notices.ShowKnight.Name, notice => ShowKnight((Element)(int)notice.Body!), this);

    protected override void Disabled() => GM.facade.View.RemoveObserver(Notices.ShowKnight.Name, this);

    private void ShowKnight(Element element)
    {
        typeButtons.Current = element;
        knights = Players.GetKnights().FindAll(knight => KnightTables.Knights.GetKnightByCode(knight.Code)?.Diagrams_type == (int)element);
        sv_knights.ResetPosition();
        // Rounds up to full lines, and to one line at least. With 4 per line, 5 knights give (5 +
        // 3) / 4 = 2 lines and 8 places; no knights give 4 places.
        var places = Math.Max(1, (knights.Count + grid_knights.PerLine - 1) / grid_knights.PerLine) * grid_knights.PerLine;
        Utils.AdjItemNum(places, grid_knights, template);
        for (var i = 0; i < places; i++)
        {
            // Each handler needs its own copy: the loop variable is shared by all closures and
            // would hold the final count by the time of a tap.
            var at = i;
            var card = grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!;
            card.Node.Child("UnLockPart")!.Active = at < knights.Count;
            WhenTapped(card.Face, () => Tapped(at));
            card.Deal(i);
            if (at < knights.Count) continue;

            card.Face.Get<PictureWidget>()!.Picture = GM.asset.getTexture(Kong, "knight");
            card.SetBG(0);
            card.EnableIndex(false);
        }

        grid_knights.Reposition();
        curtain_R.SetCurtainNum(knights.Count);
        Display();
    }

    private void Tapped(int at)
    {
        // Kept places have a handler too, and there is no knight behind them.
        if (at >= knights.Count) return;

        if (selecting)
        {
            GM.facade.Send(Notices.SetIndexKnight, knights[at].Code!);
            PageManager.GoTo(Pages.Main);
            return;
        }

        Close();
        // The room's way back leads to Hall, and its Display draws nothing without knights, so
        // both are set before it opens.
        room.property!.Hall = this;
        room.property.SetKnights(new KnightUIDateVO(knights.ConvertAll(static knight => KnightTables.Knights.GetKnightByCode(knight.Code)!), at));
        room.property.Open();
    }
}
