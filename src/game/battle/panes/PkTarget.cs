using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Tells what the level asks for, before the battle begins.</summary>
public sealed class PkTarget : Script
{
    public bool inShow { get; private set; }

    public bool canExit { get; private set; }

    public void init(PkView view) { }

    public void setInfo(Dictionary<string, int> targets) { }

    public void closePane() { }
}
