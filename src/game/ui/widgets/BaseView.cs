using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>
/// The view of a module. When it is made it starts its module: the command of the same stem registers proxy and mediator
/// and hands the proxy back.
/// </summary>
public abstract class BaseView : Script, ISheet
{
    private const string Suffix = "View";
    private const float FadeTime = 0.5f;
    private const float TouchTime = 0.1f;

    private string mdName = "";
    private bool isClosing;
    private bool beganBeside;
    private bool hasLetGo;

    public virtual bool IsOpen => Node.ActiveInTree && !isClosing;

    protected AlphaTween? tweenAlpha { get; private set; }

    private string Stem => mdName[..^Suffix.Length];

    public virtual void Register(string mdName)
    {
        this.mdName = mdName;
        ApplicationFacade.registerCommand(Stem + "Command");
        ApplicationFacade.Startup(this);
    }

    public virtual void initView(Proxy proxy)
    {
        tweenAlpha = Get<AlphaTween>();
        tweenAlpha?.PlayForward();
    }

    /// <summary>The module was asked for again.</summary>
    public virtual void Open()
    {
        tweenAlpha?.ResetToOrigin();
        tweenAlpha?.PlayForward();
    }

    public virtual void Back() => Close();

    public virtual void Draw() { }

    public virtual void Fetch() { }

    /// <summary>
    /// Ends the module: its proxy and mediator are gone at once, the view fades, and its object is destroyed.
    /// A later opening makes a new one.
    /// </summary>
    public void Close(Action? callBack = null)
    {
        if (isClosing) return;

        isClosing = true;
        MvcExpand.EXP_RemoveProxy(GM.facade, Stem + "Proxy");
        MvcExpand.EXP_RemoveMediator(GM.facade, Stem + "Mediator");
        if (tweenAlpha is { } tween)
        {
            tween.ResetToOrigin();
            (tween.from, tween.to, tween.duration) = (1, 0, FadeTime);
            tween.PlayForward();
        }

        // The next tap is for what lies below; the one that closes it must not get there.
        Timer.invoke(LetTouchesThrough, TouchTime);
        // The next opening must not find this one.
        Node.Name += " (closing)";
        Timer.invoke(() =>
        {
            callBack?.Invoke();
            if (Node.Alive()) Node.Destroy();
        }, FadeTime);
        GM.facade.Send(Notices.ModuleClosed);
    }

    /// <summary>Whether a tap at this height, seen from the middle of the view, lies beside it and closes it.</summary>
    protected virtual bool IsBeside(float height) => false;

    protected override void EveryFrame()
    {
        // A button under the finger comes first: what it opens over the module keeps the module open.
        var isLetGo = hasLetGo;
        hasLetGo = false;
        if (!isLetGo && !Input.WentDown && !Input.WentUp) return;

        var isMeant = Sheets.Front == this && !Sheets.IsAsking(this) && IsBeside(Node.ToLocal(Camera.Main?.ScreenToWorld(Input.Position) ?? Vector3.Zero).Y);
        if (isLetGo && isMeant) Back();
        if (Input.WentDown) beganBeside = isMeant && !Sheets.IsOneLeaving && !Input.MayBeSecondTap(Input.Position);
        hasLetGo = Input.WentUp && beganBeside && isMeant;
    }

    private void LetTouchesThrough()
    {
        if (!Node.Alive()) return;

        foreach (var collider in Node.AllBelow<Collider>()) collider.On = false;
    }
}

/// <summary>Lets a pane of a module grow in, shrink away and shake.</summary>
public sealed class BasePopView : Script
{
    private static readonly PerRun<Curve> zoom = new(() => new Curve(new CurveKey(0, 0.3f, 1.4f, 1.4f), new CurveKey(0.5f, 1, 1.6f, -1.2f), new CurveKey(1, 0.3f, -1.2f, 1.6f)));

    private ScaleTween? ts;

    public Curve? PopCurve { get; set; }

    public Curve? PushCurve { get; set; }

    public Curve? ShakeCurve { get; set; }

    public void Pop() => Play(PopCurve, Vector3.Zero, Vector3.One, 0.8f);

    public void Push(Action? cb) => Play(PushCurve, Vector3.One, Vector3.Zero, 0.5f, cb);

    public void Shake() => Play(ShakeCurve, Vector3.Zero, Vector3.One, 0.8f);

    public void BackToNormal(Action? cb) => Play(PushCurve, Node.Scale, new(Side, 1, 1), 0.2f, cb);

    public void ZoomIn() => Play(zoom.Value, Vector3.One, new(1.5f * Side, 1.5f, 1), 0.5f);

    // A mirrored pane stays mirrored.
    private float Side => Node.Scale.X > 0 ? 1 : -1;

    private void Play(Curve? curve, Vector3 from, Vector3 to, float duration, Action? done = null)
    {
        ts ??= Node.GetOrAdd<ScaleTween>();
        ts.ResetToOrigin();
        if (curve is not null) ts.curve = curve;
        (ts.from, ts.to, ts.duration) = (from, to, duration);
        if (done is not null) ts.onFinished.AddOnce(done);
        ts.PlayForward();
    }
}
