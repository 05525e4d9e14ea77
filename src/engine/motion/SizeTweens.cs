/*
 * Tweens a widget's width or height in whole numbers: Begin takes the node's tween, or adds one,
 * and starts it from the present size, and each step writes a rounded mix back through Current.
 */
namespace Orvane.Engine;

/// <summary>Changes the width of its object's widget.</summary>
public sealed class WidthTween : TweenerOf<int>
{
    protected override int Current
    {
        // Without a widget the start reads as 0 and writes do nothing, yet the tween still runs
        // its time.
        get => Get<Widget>()?.Width ?? 0;
        set
        {
            if (Get<Widget>() is { } widget) widget.Width = value;
        }
    }

    public static WidthTween Begin(Node node, float duration, int width) => Begin(Of<WidthTween>(node), duration, width);

    public static WidthTween Begin(WidthTween tween, float duration, int width) => Begin<WidthTween>(tween, duration, width);

    /// <summary>
    /// Halves round to the even number: from 10 to 15 at share 0.5 is 12.5 and gives 12.
    /// </summary>
    protected override void Write(float share) => Current = (int)MathF.Round((from * (1 - share)) + (to * share));
}

/// <summary>Changes the height of its object's widget.</summary>
public sealed class HeightTween : TweenerOf<int>
{
    protected override int Current
    {
        get => Get<Widget>()?.Height ?? 0;
        set
        {
            if (Get<Widget>() is { } widget) widget.Height = value;
        }
    }

    public static HeightTween Begin(Node node, float duration, int height) => Begin(Of<HeightTween>(node), duration, height);

    public static HeightTween Begin(HeightTween tween, float duration, int height) => Begin<HeightTween>(tween, duration, height);

    protected override void Write(float share) => Current = (int)MathF.Round((from * (1 - share)) + (to * share));
}
