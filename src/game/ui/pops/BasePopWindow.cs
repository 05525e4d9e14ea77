using Orvane.Engine;

namespace Orvane;

/// <summary>A window that comes and goes with its own tween. The back key presses its button tagged "Respawn".</summary>
public abstract class BasePopWindow : Script, IPopWindow
{
    private const string CloseTag = "Respawn";

    public Curve? PopCurve { get; set; }

    public Curve? PushCurve { get; set; }

    public float PopDuration { get; set; } = 0.3f;

    public float PushDuration { get; set; } = 0.2f;

    /// <summary>Only between the end of the way in and the beginning of the way out.</summary>
    [NotCopied]
    public bool interactive { get; private set; }

    protected TweenerBase? tween_TWEEN { get; private set; }

    protected Panel? panel { get; private set; }

    public virtual void Initial(object? extra)
    {
        tween_TWEEN ??= Get<TweenerBase>();
        panel ??= Get<Panel>();
    }

    public virtual void Pop()
    {
        Node.Active = true;
        Play(PopCurve, PopDuration, () => interactive = true, forward: true);
        TutorManager.SendNotification_TutorGo("ConfirmPop" + Config.TutorExtraMsg.Open);
        GM.HasPopWindow = true;
    }

    public virtual void Push()
    {
        interactive = false;
        if (Node.ActiveInTree) Play(PushCurve, PushDuration, () => Node.Active = false, forward: false);
        GM.HasPopWindow = false;
    }

    public virtual void SetDepth(int depth)
    {
        if (panel is not null) (panel.Depth, panel.Order) = (depth, depth);
    }

    public void SetInteractive(bool value) => interactive = value;

    public bool GetInteractive() => interactive;

    public float GetPopDuration() => PopDuration;

    protected override void EveryFrame()
    {
        if (!interactive || !AndroidBackBtn.Condition() || Node.FindTag(CloseTag) is not { } button) return;

        Input.TakeBack();
        Input.Click(button);
    }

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
