using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Pause: go on, begin again, or give up.</summary>
public sealed class PkStopPane : Script, IBattlePane
{
    public bool canExit { get; private set; }

    public void init(PkView view) { }

    public void setInfo() { }

    public void closePane() { }
}

/// <summary>No moves are left: buy more, or give up.</summary>
public sealed class StepOverPane : Script, IBattlePane
{
    public bool canExit { get; private set; }

    public void init(PkView view) { }

    /// <param name="targets">What is still open.</param>
    public void setInfo(Dictionary<string, int> targets) { }

    public void updateMoney() { }
}

/// <summary>The level is won.</summary>
public sealed class PkWinPane : Script, IBattlePane
{
    public bool canExit { get; private set; }

    public void init(PkView view) { }

    public void setInfo(string battleId, int starCount, string scoreInfo, int score) { }
}

/// <summary>The level is lost.</summary>
public sealed class PkLossPane : Script, IBattlePane
{
    public bool canExit { get; private set; }

    public void init(PkView view) { }

    public void setInfo(string battleId, int starCount, string scoreInfo, int score) { }

    public void closePane() { }
}

/// <summary>One of the rewards on the last pane.</summary>
public sealed class PkEndAward : Script
{
    public void setInfo(string code, string count) { }
}
