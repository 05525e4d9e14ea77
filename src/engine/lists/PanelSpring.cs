using System.Numerics;

namespace Orvane.Engine;

/// <summary>Pulls a panel's content to a place, softly. The part that is seen stays where it is on the screen.</summary>
public sealed class PanelSpring : Script, IStepped
{
    // Closer than this nobody sees the last jump.
    private const float Close = 0.25f;

    public PanelSpring() => On = false;

    /// <summary>Place of the panel's object in its parent's space.</summary>
    public Vector3 Target { get; set; }

    public float Strength { get; set; } = 10;

    /// <summary>Called when it has settled; not when a touch has stopped it.</summary>
    [NotCopied]
    public Action? onFinished { get; set; }

    Phase IStepped.Phase => Phase.Scroll;

    /// <summary>Starts the spring of a panel's object, in place of a running one. The momentum of its scroll view ends.</summary>
    public static PanelSpring Begin(Node panel, Vector3 target, float strength)
    {
        var spring = panel.GetOrAdd<PanelSpring>();
        spring.Target = target;
        spring.Strength = strength;
        spring.onFinished = null;
        spring.On = true;
        if (panel.Get<ScrollView>() is { } view) view.currentMomentum = Vector3.Zero;
        return spring;
    }

    void IStepped.Step(float seconds)
    {
        var left = Target - Node.Position;
        var isClose = left.Length() <= Close;
        var way = isClose ? left : left * (1 - MathF.Exp(-Strength * seconds));
        if (Get<ScrollView>() is { } view) view.Slide(way);
        else ScrollView.Shift(Node, way);
        if (!isClose) return;

        On = false;
        if (onFinished is { } finished) Runtime.Guard(finished);
    }
}
