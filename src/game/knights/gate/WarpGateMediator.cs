using Orvane.Engine;

namespace Orvane;

/// <summary>Brings the gate's answers to its page.</summary>
public sealed class WarpGateMediator : Mediator
{
    public const string NAME = "WarpGateMediator";

    public WarpGateMediator() : base(NAME)
    {
        On(Notices.GainKnight, drawn => Page.StartShowGain(drawn));
        On(Notices.GainKnightError, () => Page.GetKnightError());
    }

    private WarpGateUI Page => (WarpGateUI)ViewComponent!;
}
