using Orvane.Engine;

namespace Orvane;

/// <summary>Binds the main page to its notifications.</summary>
public sealed class MainMediator : Mediator
{
    public const string NAME = "MainMediator_Orvane";

    public MainMediator() : base(NAME)
    {
        On("S_MainUI_Dialogue", notification => Page.Talk((DialogueVO)notification.Body!));
        On(Notices.ShowMainUI, () => Page.ShowMainUI());
        On("S_MainUI_HideMainUI", _ => Page.HideMainUI());
        On("S_MainUI_HideMainPage", _ => Page.HideMainPage());
        On(Notices.SetIndexKnight, code => Page.SetIndexKnight(code));
        On(MVCConst.ACTIVITY_REDPOT, notification => Page.setActivityRedPot((bool)notification.Body!));
        On(MVCConst.INTERGRAL_REDPOT, notification => Page.setIntergralRedPot((bool)notification.Body!));
        On(MVCConst.MAIN_ACT_BTN_STATE, notification => Page.SetBtnState((string[])notification.Body!));
    }

    private MainUI Page => (MainUI)ViewComponent!;
}
