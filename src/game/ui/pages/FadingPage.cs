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
        fade?.onFinished.Clear();
        fade?.PlayForward();
        Display();
    }

    public override void Close()
    {
        base.Close();
        if (fade is not { } tween || !Node.ActiveInTree)
        {
            Node.Active = false;
            return;
        }

        tween.onFinished.Set(() => Node.Active = false);
        tween.PlayReverse();
    }

    protected override void InitialAction() => fade = Get<AlphaTween>();
}
