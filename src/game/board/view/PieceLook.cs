using Orvane.Engine;

namespace Orvane;

/// <summary>Shows something that lies on the board and can rise above all that lies there.</summary>
public abstract class PieceLook : Script
{
    private Node home = null!;
    private Node top = null!;

    /// <param name="above">What hangs there is seen before everything else of the board.</param>
    protected void Lie(Node above) => (home, top) = (Node.Parent!, above);

    internal void Float(bool isUp) => Node.SetParent(isUp ? top : home, keepWorld: false);
}
