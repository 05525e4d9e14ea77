using Orvane.Engine;

namespace Orvane;

/// <summary>A touch blocker that a scene may carry: it is up while no pop-up is.</summary>
public sealed class PopBlocker : Script
{
    public AlphaTween? BlockTween { get; set; }

    protected override void Started()
    {
        MvcExpand.EXP_RegisterObserver(GM.facade.View, Notices.Push.Name, notification => Switch(notification, true), this);
        MvcExpand.EXP_RegisterObserver(GM.facade.View, Notices.Pop.Name, notification => Switch(notification, false), this);
    }

    private void Switch(Notification notification, bool up)
    {
        if (Get<BoxCollider>() is { } collider) collider.On = up;
        if (notification.Body is not (null or true)) return;

        if (up) BlockTween?.PlayForward();
        else BlockTween?.PlayReverse();
    }
}

/// <summary>For templates that carry all their behaviour.</summary>
public sealed class SimplePoolItem : BasePoolItem
{
    protected override void InitialAction() { }
}

public sealed class DropdownCell : BaseCell
{
    public override void SetContent(string content)
    {
        if (Get<DropDown>() is { } choice) choice.Index = Math.Max(0, choice.Options.IndexOf(content));
    }
}

/// <summary>Stops touches while something is sent, and shows an effect when that takes longer.</summary>
public sealed class SendingBlocker : Script
{
    private Routine? waiting;

    [Given] private Node? blockEffect = null;

    public float delay { get; set; } = 0.2f;

    protected override void Started()
    {
        MvcExpand.EXP_RegisterObserver(Notices.SendingBegins, Sending_Pop, this);
        MvcExpand.EXP_RegisterObserver(Notices.SendingEnds, Sending_Push, this);
        Node.Active = false;
    }

    private void Sending_Pop()
    {
        Node.Active = true;
        waiting = StartRoutine(Config.Coroutine.DelayCoroutine(() => Show(true), delay));
    }

    private void Sending_Push()
    {
        waiting?.Stop();
        Show(false);
        Node.Active = false;
    }

    private void Show(bool effect)
    {
        if (blockEffect is not null) blockEffect.Active = effect;
    }
}

/// <summary>Tells lists of handlers of a finger on its object.</summary>
public sealed class EventTrigger : Script, IPressable, IDragOver
{
    public Signal onDragOver { get; } = new();

    public Signal onPress { get; } = new();

    public Signal onRelease { get; } = new();

    void IPressable.Pressed(bool down) => (down ? onPress : onRelease).Call();

    void IDragOver.DraggedOver() => onDragOver.Call();
}

/// <summary>A window that comes and goes without a tween, so it shows itself even when little else works.</summary>
public sealed class CrashReportPop : Script, IPopWindow
{
    public void Initial(object? extra) { }

    public void Pop() => Node.Active = true;

    public void Push() => Node.Active = false;

    public void SetDepth(int depth)
    {
        if (Get<Panel>() is { } panel) panel.Depth = panel.Order = depth;
    }
}
