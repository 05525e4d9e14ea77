/*
 * Hands the answer to a draw on to the gate's page: a gain starts the film, an error frees the
 * buttons.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Brings the gate's answers to its page.</summary>
public sealed class WarpGateMediator : Mediator
{
    public WarpGateMediator() : base(Pages.Gate)
    {
        On(Notices.GainKnight, drawn => Page.StartShowGain(drawn));
        On(Notices.GainKnightError, () => Page.GetKnightError());
    }

    private WarpGateUI Page => (WarpGateUI)ViewComponent!;
}
