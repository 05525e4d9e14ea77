using Orvane.Engine;

namespace Orvane;

/// <summary>Lets short texts rise and fade.</summary>
public sealed class BubbleManager : BaseGO
{
    private readonly Pool<Bubble> pool = new("popWindow", "Bubble");
    private Panel? panel;

    // An observer of the layer itself: it stays when the login scene empties the facade.
    protected override void InitialAction()
    {
        panel = Node.Below<Panel>(hidden: true);
        GM.facade.View.RegisterObserver(Notices.ShowBubble.Name, ShowBubble, this);
    }

    private void ShowBubble(Notification notification)
    {
        if (notification.Body is not string text) return;

        var bubble = pool.GetItem();
        bubble.SetParent((panel?.Node ?? Node)!);
        bubble.SetContent(text);
        bubble.Show();
    }
}

/// <summary>A text on its way up.</summary>
public sealed class Bubble : BasePoolItem
{
    private const float Bottom = -100;
    private const float Top = 100;

    private Label lable = null!;
    private Color startColor;
    private Color finalColor;

    /// <summary>Seconds of the way.</summary>
    public float duration { get; set; } = 2;

    public void SetContent(string text) => lable.Text = text;

    public void Reset()
    {
        Node.Y = Bottom;
        lable.Color = startColor;
    }

    public override void Show()
    {
        Tween.Kill(this);
        Reset();
        base.Show();
        Fade(finalColor).Then(() => Fade(startColor).Play()).Play();
        Tween.Y(Node, Top, duration).Id(this).Then(() => Node.Active = false).Play();
    }

    protected override void InitialAction()
    {
        lable = Node.Below<Label>(hidden: true)!;
        finalColor = lable.Color;
        startColor = finalColor with { A = 0 };
    }

    private Tween Fade(Color to) => Tween.Value(() => lable.Color, color => lable.Color = color, to, duration / 2).Id(this);
}
