/*
 * Creates the map's mediator for its view and routes five notices to view methods, so that senders
 * such as the story or network code need no reference to the view.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Ties the map together when its view comes up.</summary>
public sealed class AdventureCommand() : ModuleCommand<AdventureView, AdventureProxy>(static view => new AdventureMediator(view));

/// <summary>What the map listens to.</summary>
public sealed class AdventureMediator : Mediator<AdventureView>
{
    public const string NAME = "AdventureMediator";

    public AdventureMediator(AdventureView view) : base(NAME, view)
    {
        On(Notices.ShakeCamera, () => AdventureView.shakeCamera());
        On(Notices.UpdateAdventure, () => view.updateAdventure());
        On(Notices.ShowPkTarget, () => view.showPkTarget());
        // The body is the battle id, which toPk keeps until the battle screen opens.
        On(Notices.PkStarts, body => view.toPk(body));
        On(Notices.HistoryLevels, body => view.setHistorylevelDatas(body));
    }
}
