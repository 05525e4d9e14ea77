using System.Collections.Immutable;
using Orvane.Engine;
using Element = Orvane.KnightProxy.Diagrams_type;

namespace Orvane;

/// <summary>Lanterns over a list of knights, one for each element. A tap asks for its knights; the lantern of those on show is lit.</summary>
public abstract class ElementLanterns : BasePage
{
    private const float FadeTime = 0.2f;
    private const string Glow = "glow";

    private int lit;

    public Color Dark { get; set; }

    public Color Light { get; set; } = Color.White;

    public Button[] BTN_Types { get; set; } = [];

    /// <summary>Whose lantern hangs where.</summary>
    protected abstract ImmutableArray<Element> Elements { get; }

    /// <summary>Shows the knights of an element, within the call.</summary>
    protected abstract Notice<int> Request { get; }

    protected abstract Element Shown { get; }

    /// <summary>The elements of the player's knights.</summary>
    protected static HashSet<int> OwnedElements =>
        [.. Players.GetKnights().Select(static knight => KnightTables.Knights.GetKnightByCode(knight.Code)?.Diagrams_type ?? 0)];

    public override void Display()
    {
        // What has no lantern here leaves the last one lit.
        if (Elements.IndexOf(Shown) is var found and >= 0) lit = found;
        for (var i = 0; i < BTN_Types.Length; i++)
        {
            var tab = BTN_Types[i].Node;
            ColorTween.Begin(tab, FadeTime, i == lit ? Light : Dark);
            if (tab.Child(Glow) is { } glow) glow.Active = i == lit;
        }
    }

    protected override void InitialAction()
    {
        for (var i = 0; i < BTN_Types.Length; i++)
        {
            var element = Elements[i];
            BTN_Types[i].onClick.Set(() =>
            {
                if (!interactive_self) return;

                GM.facade.Send(Request, (int)element);
                Display();
            });
        }
    }
}

/// <summary>Over the list of all knights.</summary>
public sealed class TypeButtons_V2 : ElementLanterns
{
    protected override ImmutableArray<Element> Elements => [Element.All, Element.Wind, Element.Dirt, Element.Fire, Element.Water];

    protected override Notice<int> Request => Notices.ShowKnight;

    protected override Element Shown => (GM.facade.RetrieveMediator(Pages.KnightOverview) as KnightOverviewMediator)?.CurrentType ?? Element.Null;
}

/// <summary>Over the knights among whom the player chooses. Only elements of which she has somebody can be tapped.</summary>
public sealed class TypeButtons_KnightChange : ElementLanterns
{
    private Element curType;

    protected override ImmutableArray<Element> Elements => [Element.All, Element.Wind, Element.Dirt, Element.Fire, Element.Water];

    protected override Notice<int> Request => Notices.ShowKnightToChoose;

    protected override Element Shown => curType;

    public void SetCurType(Element type) => curType = type;

    public override void Display()
    {
        var owned = OwnedElements;
        for (var i = 1; i < BTN_Types.Length; i++)
        {
            var leadsOn = owned.Contains((int)Elements[i]);
            BTN_Types[i].IsEnabled = leadsOn;
            if (BTN_Types[i].Get<ImageWidget>() is { } lantern) lantern.Look = leadsOn ? Look.Plain : Look.Grey;
        }

        base.Display();
    }
}
