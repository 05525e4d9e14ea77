using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Ties the map together when its view comes up.</summary>
public sealed class AdventureCommand : Command
{
    public override void Execute(Notification notification)
    {
        var view = (AdventureView)notification.Body!;
        var proxy = new AdventureProxy();
        MvcExpand.EXP_RegisterProxy(GM.facade, proxy);
        MvcExpand.EXP_RegisterMediator(GM.facade, new AdventureMediator(view));
        view.initView(proxy);
    }
}

/// <summary>What the map listens to.</summary>
public sealed class AdventureMediator : Mediator<AdventureView>
{
    public const string NAME = "AdventureMediator";

    public AdventureMediator(AdventureView view) : base(NAME, view)
    {
        On(MVCConst.SHAKECAMERA, _ => AdventureView.shakeCamera());
        On(MVCConst.UPDATE_ADVENTERVIEW, _ => view.updateAdventure());
        On(MVCConst.SHOW_PK_TARGET, _ => view.showPkTarget());
        On(MVCConst.PK_BATTLEID, notification => view.toPk((string)notification.Body!));
        On(MVCConst.HISTORY_BATTLE_LEVEL, notification => view.setHistorylevelDatas((List<HistoryBattleLevelRP>)notification.Body!));
    }
}
