namespace Orvane.Engine;

/// <summary>A tween between two values of one type.</summary>
public abstract class TweenerOf<T> : TweenerBase where T : struct
{
    public T from { get; set; }

    public T to { get; set; }

    /// <summary>The property as it is now.</summary>
    protected abstract T Current { get; set; }

    /// <summary>Starts it from what the property shows now.</summary>
    protected static TTween Begin<TTween>(TTween tween, float duration, T target) where TTween : TweenerOf<T>
    {
        Begin(tween, duration);
        tween.from = tween.node is null ? target : tween.Current;
        tween.to = target;
        return JumpIfShort(tween);
    }
}
