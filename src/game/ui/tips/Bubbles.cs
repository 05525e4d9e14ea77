using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Lets short texts rise and fade. A new one lifts those that are still there; the same text again only stays longer.
/// When something opens they make way for its words, and what is said meanwhile waits until its place is known.
/// </summary>
public sealed class BubbleManager : BaseGO
{
    private const int Step = 20;
    private const int Places = 24;

    private readonly Pool<Bubble> pool = new("popWindow", "Bubble");
    private readonly Queue<string> waiting = new();
    private Panel? panel;
    private float place;
    private ISheet? front;

    private static bool IsOpening => Sheets.Front is BasePopWindow { interactive: false };

    // An observer of the layer itself: it stays when the login scene empties the facade.
    protected override void InitialAction()
    {
        panel = Node.Below<Panel>(hidden: true);
        GM.facade.View.RegisterObserver(Notices.ShowBubble.Name, ShowBubble, this);
    }

    private void ShowBubble(Notification notification)
    {
        if (notification.Body is not string text) return;

        if (IsOpening) waiting.Enqueue(text);
        else Show(text);
    }

    private void Show(string text)
    {
        if (Node.AllBelow<Bubble>().Find(known => known.Text == text) is { } same)
        {
            same.Rise();
            return;
        }

        var bubble = pool.GetItem();
        bubble.SetParent((panel?.Node ?? Node)!);
        bubble.SetContent(text);
        var others = Node.AllBelow<Bubble>().FindAll(other => other != bubble);
        foreach (var other in others) other.Lift(bubble.High);
        if (others.Count == 0) (place, front) = (FreePlace(bubble), Sheets.Front);
        bubble.MoveTo(place);
        bubble.Show();
    }

    protected override void EveryFrame()
    {
        // Looking for what lies in front takes longer than all else that rests.
        if (waiting.Count == 0 && Node.Below<Bubble>() is null) return;

        // What was said before is out of sight while a window comes up, and goes on beside it.
        var (isOpening, wasHidden) = (IsOpening, panel is { Alpha: 0 });
        if (panel is not null) panel.Alpha = isOpening ? 0 : 1;
        if (isOpening) return;

        while (waiting.TryDequeue(out var text)) Show(text);
        var (bubbles, now) = (Node.AllBelow<Bubble>(), Sheets.Front);
        if (now == front || bubbles.Count == 0) return;

        front = now;
        var next = FreePlace(bubbles[^1]);
        foreach (var bubble in bubbles) bubble.Lift(next - place, atOnce: wasHidden);
        place = next;
    }

    /// <summary>
    /// The lowest place from the middle of the screen upwards where it covers no words or buttons of what lies open, or the fewest.
    /// Above a window it is better off than in it: there it may speak of something else.
    /// </summary>
    private static float FreePlace(Bubble bubble)
    {
        var sheet = (Sheets.Front as Script)?.Node.AllBelow<Widget>() ?? [];
        var seen = sheet.FindAll(static part => part is Label { Text.Length: > 0 } || part.Get<Button>() is not null);
        var paper = Sheets.Front is BasePopWindow ? sheet.FindAll(static part => part is ImageWidget) : [];
        return Enumerable.Range(0, Places).Select(static i => i * Step)
            .MinBy(place => (seen.Sum(part => bubble.Covers(part, place)), paper.Exists(part => bubble.Covers(part, place) > 0)));
    }
}

/// <summary>A text on its way up.</summary>
public sealed class Bubble : BasePoolItem
{
    private const float Bottom = -100;
    private const float Top = 100;
    private const float LiftTime = 0.15f;
    private const int Rim = 8;
    private const int Sides = 70;

    private Label lable = null!;
    private Sprite? plate;
    private float middle;
    private Color startColor;
    private Color finalColor;

    /// <summary>Seconds of the way.</summary>
    public float duration { get; set; } = 2;

    // How far it rises on the screen, and how high it is there.
    private float Way => (Top - Bottom) * Node.Parent!.Scale.Y;

    internal string Text => lable.Text;

    internal float High => lable.Height + (2 * Rim);

    public void SetContent(string text)
    {
        lable.Text = text;
        if (plate is not null) (plate.Width, plate.Height) = (lable.Width + (2 * Sides), lable.Height + (2 * Rim));
    }

    /// <summary>Where it stands half way, in units above the middle of the screen.</summary>
    internal void MoveTo(float place)
    {
        middle = place;
        Tween.Kill(lable);
        lable.Node.Y = place / Node.Parent!.Scale.Y;
    }

    /// <summary>It makes way.</summary>
    /// <param name="atOnce">Nobody sees it now.</param>
    internal void Lift(float high, bool atOnce = false)
    {
        if (atOnce)
        {
            MoveTo(middle + high);
            return;
        }

        middle += high;
        Tween.Kill(lable);
        Tween.Y(lable.Node, middle / Node.Parent!.Scale.Y, LiftTime).Id(lable).Play();
    }

    /// <summary>How much of a widget's height it would cover on its way.</summary>
    internal float Covers(Widget widget, float place)
    {
        var corner = -widget.Pivot * widget.LocalSize;
        var (from, to) = (widget.Node.ToWorld(new Vector3(corner, 0)), widget.Node.ToWorld(new Vector3(corner + widget.LocalSize, 0)));
        var zero = Node.Parent!.WorldPosition;
        var (reach, side) = ((High + Way) / 2, (lable.Width / 2f) + Sides);
        if (MathF.Min(from.X, to.X) > zero.X + side || MathF.Max(from.X, to.X) < zero.X - side) return 0;

        return MathF.Max(0, MathF.Min(to.Y, zero.Y + place + reach) - MathF.Max(from.Y, zero.Y + place - reach));
    }

    public void Reset()
    {
        Node.Y = Bottom;
        lable.Color = startColor;
    }

    public override void Show()
    {
        Reset();
        base.Show();
        Rise();
    }

    /// <summary>Its time begins anew, wherever it is.</summary>
    internal void Rise()
    {
        Tween.Kill(this);
        Fade(finalColor).Then(() => Fade(startColor).Play()).Play();
        Tween.Y(Node, Top, duration).Id(this).Then(() => Node.Active = false).Play();
    }

    protected override void InitialAction()
    {
        lable = Node.Below<Label>(hidden: true)!;
        plate = lable.Node.Below<Sprite>(hidden: true);
        finalColor = lable.Color;
        startColor = finalColor with { A = 0 };
    }

    private Tween Fade(Color to) => Tween.Value(() => lable.Color, color => lable.Color = color, to, duration / 2).Id(this);
}
