using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows something that lies on the board and can rise above all that lies there.</summary>
public abstract class PieceLook : Script
{
    private Node home = null!;
    private Node top = null!;

    /// <param name="above">What hangs there is seen before everything else of the board.</param>
    protected void Lie(Node above) => (home, top) = (Node.Parent!, above);

    // −1: it looks to the left.
    protected int Side => Node.Scale.X < 0 ? -1 : 1;

    /// <summary>Stretches it step by step.</summary>
    internal void Stretch(params ReadOnlySpan<(float Seconds, float X, float Y)> steps)
    {
        Tween.Kill(this);
        var side = Side;
        var chain = new Sequence();
        foreach (var (seconds, x, y) in steps) chain.Append(Tween.Scale(Node, new Vector3(side * x, y, 1), seconds));
        chain.Id(this).Play();
    }

    internal void Float(bool isUp) => Node.SetParent(isUp ? top : home, keepWorld: false);
}
