/*
 * Lets the player pick her companion from cards that can be narrowed down by element. Pop opens
 * the type buttons, blurs the page behind and lists everyone; a ShowKnightToChoose notice lists
 * one element again. ShowKnight rebuilds the list and the cards, and Draw fills them, so entry i
 * of the list and child i of the grid must stay the same knight. A tap sends SetIndexKnight if the
 * choice is new, then closes the window.
 */
using Orvane.Engine;
using Element = Orvane.KnightProxy.Diagrams_type;

namespace Orvane;

/// <summary>The player chooses who walks with her: whose heart and talks the home page shows, and who goes on dates.</summary>
public sealed class KnightChangePop : BasePopWindow
{
    /// <summary>
    /// Loaded when it is first needed, not when the window is created.
    /// </summary>
    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("date", nameof(KnightChangeItem)));
    private List<KnightProperty> knights = [];

    [Child("typeButtons")] private TypeButtons_KnightChange typeButtons = null!;
    [Child("sv_knights")] private ScrollView sv_knights = null!;
    [Child("sv_knights/grid_knights")] private Grid grid_knights = null!;

    protected override bool ClosesBeside => true;

    public override void Pop()
    {
        base.Pop();
        typeButtons.Open();
        GM.facade.Send(Notices.BlurPage, true);
        ShowKnight(Element.All);
    }

    /// <summary>
    /// Undoes what Pop did; without the second notice the page behind would not be told to end its
    /// blur.
    /// </summary>
    public override void Push()
    {
        base.Push();
        typeButtons.Close();
        GM.facade.Send(Notices.BlurPage, false);
    }

    /// <summary>The player's knights of an element; who is closest to her comes first.</summary>
    public void ShowKnight(Element element)
    {
        typeButtons.SetCurType(element);
        // The level decides and the points only break ties. For a single element, a knight without
        // a table row drops out, as null equals no number; under All he stays in the list.
        knights = [.. Players.GetKnights()
            .Where(knight => element == Element.All || KnightTables.Knights.GetKnightByCode(knight.Code)?.Diagrams_type == (int)element)
            .OrderByDescending(static knight => knight.IntimacyLevel)
            .ThenByDescending(static knight => knight.IntimacyExp)];
        sv_knights.ResetPosition();
        // Has to come before the loop, which expects a card for each index.
        Utils.AdjItemNum(knights.Count, grid_knights, template);
        for (var i = 0; i < knights.Count; i++)
        {
            // A variable of its own for each round, so that each tap chooses its own knight; a
            // handler that used i would see its value after the loop.
            var knight = knights[i];
            var card = grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!;
            WhenTapped(card.Face, () => Choose(knight));
            card.Deal(i);
        }

        grid_knights.Reposition();
        Draw();
    }

    public override void Draw()
    {
        var index = Players.GetIndexKnight()?.Code;
        for (var i = 0; i < knights.Count; i++)
        {
            // A knight without a table row is skipped, and his card isn't filled.
            if (KnightTables.Knights.GetKnightByCode(knights[i].Code) is { } row) grid_knights.ChildAt(i, hidden: true)!.Get<KnightChangeItem>()!.Show(knights[i], row, knights[i].Code == index);
        }

        typeButtons.Display();
    }

    /// <summary>
    /// The body is unboxed as an int, so a sender must give the element's number. The observer
    /// lasts only while the window is enabled, as Disabled removes it.
    /// </summary>
    protected override void Enabled() => GM.facade.View.RegisterObserver(Notices.ShowKnightToChoose.Name, notice => ShowKnight((Element)(int)notice.Body!), this);

    protected override void Disabled() => GM.facade.View.RemoveObserver(Notices.ShowKnightToChoose.Name, this);

    private void Choose(KnightProperty knight)
    {
        if (!interactive) return;

        // Choosing the current companion again sends nothing but still closes the window.
        if (knight.Code != Players.GetIndexKnight()?.Code) GM.facade.Send(Notices.SetIndexKnight, knight.Code!);
        Draw();
        Close();
    }
}
