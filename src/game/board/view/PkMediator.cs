using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Tells the battle screen what the rest of the game has to say to it.</summary>
public sealed class PkMediator : Mediator
{
    private const int BoughtMoves = 5;

    public PkMediator(PkView view) : base("PkMediator", view)
    {
        On(Notices.StartPk, () => view.startPk());
        On(Notices.PkBattleId, view.setBattleInfo);
        On(Notices.PkAward, view.showPkAward);
        On(Notices.BuyMoveTime, () => view.addStep(BoughtMoves));
        On(Notices.PkMoney, () => view.updateMoney());
        On(Notices.TutorEquAlpha, view.setTutorEquAlpha);
        On(Notices.TowerKnights, static squad => PkProxy.pktaskKnights = [.. Enumerable.Range(1, 5).SelectMany(element => Roster.Of(element, squad))]);
        On(Notices.UpdateUI, _ =>
        {
            if (!GM.SwitchAccountSec) return;

            // Another player has taken the seat. The battle was not hers.
            GM.SwitchAccountSec = false;
            PkProxy.init();
            view.Hide();
            PageManager.GoTo(Pages.Adventure);
        });
    }
}
