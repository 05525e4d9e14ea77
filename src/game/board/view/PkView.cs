using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The battle screen: shows the running battle, and hosts its panes.</summary>
public sealed partial class PkView : BaseView
{
    public const string NAME = "PkView";

    /// <summary>The running battle, or the last one.</summary>
    public Battle? battle { get; private set; }

    /// <summary>What the server gave this battle: "code_key". Empty until it is known.</summary>
    public string battleId { get; private set; } = "";

    protected override void Created() => Register(NAME);

    /// <summary>Begins the battle of the present level.</summary>
    public void startPk() { }

    /// <summary>The player has read the goals: the first enemy comes.</summary>
    public void resetEnemy() => battle?.Enemies.resetEnemy();

    /// <summary>Another knight was chosen.</summary>
    public void setHeros() { }

    public void showStopPane() { }

    public void showPkLoss() { }

    /// <summary>Posts the record of the battle.</summary>
    public void sendStatistic() { }
}

public sealed class PkCommand : Command
{
    public override void Execute(Notification notification) => ((PkView)notification.Body!).initView(new PkProxy());
}
