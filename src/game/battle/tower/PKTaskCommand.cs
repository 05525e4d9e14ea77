using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the tower.</summary>
public sealed class PKTaskCommand() : ModuleCommand<PKTaskView, PKTaskProxy>(static view => new PKTaskMediator(view));

/// <summary>The tower keeps nothing beside its view: the server knows how far she has climbed.</summary>
public sealed class PKTaskProxy() : Proxy(NAME)
{
    public const string NAME = "PKTaskProxy";
}

/// <summary>What the tower listens to.</summary>
public sealed class PKTaskMediator : Mediator<PKTaskView>
{
    public const string NAME = "PKTaskMediator";

    public PKTaskMediator(PKTaskView view) : base(NAME, view)
    {
        On(Notices.TowerWon, body => view.updateData(body[0], body[1]));
        On(Notices.TowerLost, () => view.startAgain());
        On(Notices.TowerChanged, () => view.Refresh());
        On(Notices.PkStarts, _ => view.Wait());
        On(Notices.StartPk, () => view.Leave());
        On(Notices.PkStartIsOver, () => view.NotStarted());
    }
}
