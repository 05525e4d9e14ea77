using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Tells the battle screen what the rest of the game has to say to it.</summary>
public sealed class PkMediator : Mediator
{
    private const int BoughtMoves = 5;

    public PkMediator(PkView view) : base("PkMediator", view)
    {
        On(MVCConst.START_PK, _ => view.startPk());
        On(MVCConst.PKBATTLEID, notice => view.setBattleInfo(notice.Body as string ?? ""));
        On(MVCConst.PK_BATTLE_AWARD, notice => view.showPkAward(notice.Body as string ?? ""));
        On(MVCConst.BUY_MOVETIME, _ => view.addStep(BoughtMoves));
        On(MVCConst.PK_UPDATE_MONEY, _ => view.updateMoney());
    }
}
