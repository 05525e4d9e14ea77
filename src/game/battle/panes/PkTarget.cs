using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Tells what the level asks for, before the battle begins.</summary>
public sealed class PkTarget : Script, IBattlePane
{
    public bool inShow { get; private set; }

    public bool canExit { get; private set; }

    private PkView view = null!;

    public void init(PkView view) => this.view = view;

    public void setInfo(Dictionary<string, int> targets) => view.resetEnemy();

    public void closePane() { }
}
