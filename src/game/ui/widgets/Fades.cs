using Orvane.Engine;

namespace Orvane;

/// <summary>Fades a figure. What is halfway there takes half the time.</summary>
public sealed class RigTweenAlpha : Script
{
    private Skeleton? portrait;

    /// <summary>Seconds for the whole way.</summary>
    public float duration { get; set; } = 1;

    /// <summary>The share of the way on which nothing is seen yet: time for a curtain to close.</summary>
    public float hidden { get; set; }

    public Color _color { get; set; } = Color.White;

    /// <summary>As last written here.</summary>
    public float alpha { get; private set; }

    public void FadeIn() => Fade(1, (1 - alpha) * duration);

    public void FadeOut() => Fade(0, alpha * duration);

    private void Fade(float to, float seconds)
    {
        Tween.Kill(this);
        Tween.Value(() => alpha, value =>
        {
            alpha = value;
            _color = _color with { A = Math.Max(0, (value - hidden) / (1 - hidden)) };
            if ((portrait ??= Get<Skeleton>()) is { } figure) figure.Color = _color;
        }, to, seconds).Id(this).Play();
    }
}

/// <summary>Fades a figure from one colour to opaque, or away.</summary>
public abstract class RigTweenColor : Script
{
    private Skeleton? portrait;

    /// <summary>Where each fade begins.</summary>
    public abstract Color defaultColor { get; set; }

    protected Skeleton Portrait
    {
        get
        {
            portrait ??= Get<Skeleton>() ?? throw new InvalidOperationException($"{this} needs a figure.");
            portrait.Initialise(overwrite: false);
            return portrait;
        }
    }

    protected abstract Color Shown { get; set; }

    public void ResetColor() => Shown = defaultColor;

    public void SetColor(Color color) => Shown = color;

    public void FadeIn(float duration)
    {
        Tween.Kill(this);
        ResetColor();
        Fade(1, (1 - Shown.A) * duration);
    }

    public void FadeOut(float duration)
    {
        Tween.Kill(this);
        Fade(0, Shown.A * duration);
    }

    private void Fade(float to, float seconds) =>
        Tween.Value(() => Shown.A, alpha => Shown = Shown with { A = alpha }, to, seconds).Id(this).Play();
}

/// <summary>Out of a dark violet, if its template names no other colour, by the figure's tint.</summary>
public sealed class RigTweenColor_Color : RigTweenColor
{
    public override Color defaultColor { get; set; } = new(31 / 255f, 23 / 255f, 42 / 255f, 0);

    protected override Color Shown { get => Portrait.TintColor; set => Portrait.TintColor = value; }
}

/// <summary>Out of white, by the figure's own colour.</summary>
public class RigTweenColor_Normal : RigTweenColor
{
    public override Color defaultColor { get; set; } = Color.Clear;

    protected override Color Shown { get => Portrait.Color; set => Portrait.Color = value; }
}
