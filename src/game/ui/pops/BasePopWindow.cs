using Orvane.Engine;

namespace Orvane;

/// <summary>
/// A window that comes and goes with its own tween. It shows the player's data, asks the server, draws itself anew when the data
/// have changed, and closes itself. The back key presses its button tagged "Respawn"; without one it closes.
/// </summary>
public abstract class BasePopWindow : Script, IPopWindow, ISheet
{
    private const string CloseTag = "Respawn";

    private bool beganBeside;

    public Curve? PopCurve { get; set; }

    public Curve? PushCurve { get; set; }

    public float PopDuration { get; set; } = 0.3f;

    public float PushDuration { get; set; } = 0.2f;

    /// <summary>Only between the end of the way in and the beginning of the way out.</summary>
    [NotCopied]
    public bool interactive { get; private set; }

    /// <summary>From the beginning of the way in to the beginning of the way out.</summary>
    [NotCopied]
    public bool IsOpen { get; private set; }

    bool ISheet.TakesTaps => interactive;

    protected TweenerBase? tween_TWEEN { get; private set; }

    protected Panel? panel { get; private set; }

    protected static PlayerProxy Players => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;

    /// <summary>A tap beside the window closes it.</summary>
    protected virtual bool ClosesBeside => false;

    public virtual void Initial(object? extra)
    {
        tween_TWEEN ??= Get<TweenerBase>();
        panel ??= Get<Panel>();
    }

    public virtual void Pop()
    {
        interactive = false;
        Node.Active = IsOpen = true;
        Play(PopCurve, PopDuration, () => interactive = true, forward: true);
        TutorManager.SendNotification_TutorGo("ConfirmPop" + Config.TutorExtraMsg.Open);
        GM.HasPopWindow = true;
        foreach (var list in Node.AllBelow<ScrollView>(hidden: true)) list.ResetPosition();
        Draw();
        Fetch();
    }

    public virtual void Push()
    {
        interactive = IsOpen = false;
        if (Node.ActiveInTree) Play(PushCurve, PushDuration, () => Node.Active = false, forward: false);
        GM.HasPopWindow = false;
    }

    /// <summary>The lists in the window lie right above it, and figures among the pictures of their panel.</summary>
    public virtual void SetDepth(int depth)
    {
        foreach (var inner in Node.AllBelow<Panel>(hidden: true)) inner.Depth = inner.Order = inner == panel ? depth : depth + 1;
        foreach (var figure in Node.AllBelow<Renderer>(hidden: true)) figure.SortingOrder = Panel.Of(figure.Node)?.Order ?? depth;
    }

    public void SetInteractive(bool value) => interactive = value;

    public bool GetInteractive() => interactive;

    public float GetPopDuration() => PopDuration;

    /// <summary>Shows the player's data as they are now. Comes at each opening and whenever they have changed.</summary>
    public virtual void Draw() { }

    /// <summary>Asks for what is not among the player's data. Comes at each opening and when the line was broken meanwhile.</summary>
    public virtual void Fetch() { }

    public virtual void Back()
    {
        if (!interactive) return;

        if (Node.FindTag(CloseTag) is { } button) Input.Click(button);
        else Close();
    }

    /// <summary>Takes the window away, with what lies under it.</summary>
    protected void Close()
    {
        if (IsOpen) PopManager.Close(this);
    }

    /// <inheritdoc cref="Sheets.Ask{T}"/>
    protected void Ask<T>(Request request, Action<T?> answered, Action? refused = null) => Sheets.Ask(this, request, answered, refused);

    /// <inheritdoc cref="Sheets.Ask{T}"/>
    protected void Ask(Request request, Action? answered = null, Action? refused = null) => Sheets.Ask(this, request, answered, refused);

    /// <summary>A tap on the object does something while the window is open and waits for no answer.</summary>
    protected void WhenTapped(Node target, Action action) => Sheets.WhenTapped(this, target, action);

    /// <inheritdoc cref="WhenTapped(Node, Action)"/>
    protected void WhenTapped(Button button, Action action) => Sheets.WhenTapped(this, button.Node, action);

    protected override void EveryFrame()
    {
        if (!ClosesBeside || !interactive) return;

        // The tap that opened the window may have a slow second one.
        if (Input.WentDown) beganBeside = IsBeside() && !Input.MayBeSecondTap(Input.Position);
        if (Input.WentUp && beganBeside && IsBeside() && !Sheets.IsAsking(this)) Back();
    }

    // What takes touches under the window is its blocker; a window or a tutorial above would have taken this one.
    private bool IsBeside() =>
        Input.Over(Input.Position)?.Above<IBlocker>() is { } under && PopManager.IsUnder(under, this) && !Node.AllBelow<ImageWidget>().Exists(static picture => picture.Covers(Input.Position));

    private void Play(Curve? curve, float duration, Action finished, bool forward)
    {
        if (tween_TWEEN is not { } tween)
        {
            finished();
            return;
        }

        tween.duration = duration;
        if (curve is not null) tween.curve = curve;
        tween.onFinished.Set(finished);
        if (forward) tween.PlayForward();
        else tween.PlayReverse();
    }
}
