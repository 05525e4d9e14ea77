/*
 * Passes notifications on to the page held as ViewComponent, with the body where the page's method
 * takes one.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Binds the main page to its notifications.</summary>
public sealed class MainMediator : Mediator
{
    public const string NAME = "MainMediator_Orvane";

    public MainMediator() : base(NAME)
    {
        On(Notices.Dialogue, body => Page.StartDialogue(body));
        On(Notices.ShowMainUI, () => Page.ShowMainUI());
        On(Notices.HideMainUI, () => Page.HideMainUI());
        On(Notices.HideMainPage, () => Page.HideMainPage());
        On(Notices.SetIndexKnight, body => Page.SetIndexKnight(body));
        On(Notices.ActivityDot, body => Page.setActivityRedPot(body));
        On(Notices.PointsDot, body => Page.setIntergralRedPot(body));
        On(Notices.ActivityButton, body => Page.SetBtnState(body));
    }

    /// <summary>
    /// Read anew at each notification, so the constructor can bind handlers before a page is set;
    /// by the first notification it must be a MainUI.
    /// </summary>
    private MainUI Page => (MainUI)ViewComponent!;
}
