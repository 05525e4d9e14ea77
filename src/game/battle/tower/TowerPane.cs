using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>A pane over the tower: it grows in over the dark, and shrinks away.</summary>
public abstract class TowerPane : Script, ISheet
{
    private const float FadeTime = 0.25f;

    private float shade;

    [Child("blackbg")] private Sprite blackbg = null!;
    [Child("blackbg")] private BoxCollider touches = null!;
    [Child("info")] private BasePopView popview = null!;

    public bool IsOpen { get; private set; }

    /// <summary>Makes one of the module's panes.</summary>
    public static T Create<T>(Node tower, string template) where T : TowerPane
    {
        var made = Node.Copy(GM.asset.loadModuleComPrefab("pktask", template));
        ViewUtil.AddChild(tower, made, 0, 0);
        return made.Get<T>()!;
    }

    public virtual void Back() => closePane();

    public virtual void Fetch() { }

    public void closePane()
    {
        if (!IsOpen) return;

        // The tower can be used again while the pane still shrinks.
        IsOpen = touches.On = false;
        AlphaTween.Begin(blackbg.Node, FadeTime, 0);
        popview.Push(Closed);
    }

    /// <summary>At once.</summary>
    public void Hide()
    {
        IsOpen = false;
        Closed();
    }

    protected void Show()
    {
        Node.Active = IsOpen = touches.On = true;
        Node.Position = Vector3.Zero;
        AlphaTween.Begin(blackbg.Node, FadeTime, shade);
        popview.Pop();
    }

    protected virtual void Closed()
    {
        // It may have been opened again on its way out.
        if (!IsOpen) Node.Active = false;
    }

    protected override void Created()
    {
        (shade, blackbg.Alpha) = (blackbg.Alpha, 0);
        Sheets.WhenTapped(this, blackbg.Node, Back);
    }
}
