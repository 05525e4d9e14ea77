using Orvane.Engine;

namespace Orvane;

/// <summary>A page that fades in and out with the tween on its object.</summary>
public abstract class FadingPage : BasePage
{
    protected AlphaTween? fade { get; private set; }

    public override void Open()
    {
        base.Open();
        Node.Active = true;
        fade?.Appear();
        Display();
    }

    public override void Close()
    {
        base.Close();
        if (fade is { } tween && Node.ActiveInTree) tween.Vanish();
        else Node.Active = false;
    }

    protected override void InitialAction() => fade = Get<AlphaTween>();
}
