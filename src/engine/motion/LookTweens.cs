namespace Orvane.Engine;

/// <summary>Fades a widget or a whole panel; without either, a free picture, a figure or particles.</summary>
public sealed class AlphaTween : TweenerOf<float>
{
    public AlphaTween() => from = to = 1;

    /// <summary>A figure that fades with this tween although it stands on another object.</summary>
    public ITinted? skeleton { get; set; }

    protected override float Current { get => Tint.GetAlpha(Node, skeleton); set => Tint.SetAlpha(Node, value, skeleton); }

    public static AlphaTween Begin(Node node, float duration, float alpha, ITinted? skeleton = null) =>
        Begin(Of<AlphaTween>(node), duration, alpha, skeleton);

    public static AlphaTween Begin(AlphaTween tween, float duration, float alpha, ITinted? skeleton = null)
    {
        tween.skeleton = skeleton;
        return Begin<AlphaTween>(tween, duration, alpha);
    }

    protected override void Write(float share) => Current = (from * (1 - share)) + (to * share);
}

/// <summary>Changes the colour of a widget; without one, that of a figure, particles or a free picture.</summary>
public sealed class ColorTween : TweenerOf<Color>
{
    public ColorTween() => from = to = Color.White;

    /// <inheritdoc cref="AlphaTween.skeleton"/>
    public ITinted? skeleton { get; set; }

    protected override Color Current { get => Tint.GetColor(Node, skeleton); set => Tint.SetColor(Node, value, skeleton); }

    public static ColorTween Begin(Node node, float duration, Color color, ITinted? skeleton = null) =>
        Begin(Of<ColorTween>(node), duration, color, skeleton);

    public static ColorTween Begin(ColorTween tween, float duration, Color color, ITinted? skeleton = null)
    {
        tween.skeleton = skeleton;
        return Begin<ColorTween>(tween, duration, color);
    }

    protected override void Write(float share) => Current = share switch
    {
        0 => from,
        1 => to,
        _ => Color.Mix(from, to, share),
    };
}
