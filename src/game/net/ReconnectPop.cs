using Orvane.Engine;

namespace Orvane;

/// <summary>The spinner while the client reconnects or a screen waits.</summary>
public sealed class ReconnectPop : Script, IPopWindow
{
    private Panel? panel;
    private Renderer? animationrenderer;

    public void Initial(object? extra)
    {
        panel = Get<Panel>();
        animationrenderer = Node.Below<Renderer>(hidden: true);
    }

    public void Pop() => Node.Active = true;

    public void Push() => Node.Active = false;

    public void SetDepth(int depth)
    {
        if (panel is not null) (panel.Depth, panel.Order) = (depth, depth);
        if (animationrenderer is not null) animationrenderer.SortingOrder = depth;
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
