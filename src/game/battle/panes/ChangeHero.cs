using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Lets the player choose who fights for each element, until the first move.</summary>
public sealed class ChangeHero : Script
{
    public bool canPhoneBack { get; private set; }

    public void init(PkView view) { }

    /// <param name="barrier">Picture of what the knights stand on.</param>
    public void setInfo(string barrier) { }

    public void setVisible(bool visible) { }

    /// <summary>The buttons go with the first move.</summary>
    public void setBtnVisible(bool visible) { }

    public void showNoKnightTip(int element) { }

    public void close() { }
}
