using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>The bar above the battle: the length of the link, and the way to the pause.</summary>
public sealed class TopInfo : Script
{
    /// <summary>Where the gauge's effect plays.</summary>
    public Vector3 effPos { get; private set; }

    public void init(PkView view) { }

    /// <param name="count">Balls in the link; −1 when it is let go.</param>
    public void flushTempPower(int count) { }
}
