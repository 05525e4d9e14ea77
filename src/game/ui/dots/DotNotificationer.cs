using Orvane.Engine;

namespace Orvane;

/// <summary>The red dot of a button: its child "Tip".</summary>
public sealed class DotNotificationer : BaseGO, IDotNotication
{
    private Node? dot;

    public Node? DotGO => dot ??= Node.Child("Tip");

    public void EnableDot(bool enable)
    {
        if (DotGO is { } tip) tip.Active = enable;
    }

    protected override void InitialAction() { }
}
