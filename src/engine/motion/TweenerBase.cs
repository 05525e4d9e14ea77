namespace Orvane.Engine;

public enum TweenStyle
{
    Once,
    Loop,
    PingPong,
}

/// <summary>
/// Moves one property of its own object between two values. It rests until code plays it, runs while it is switched on,
/// and keeps its place between plays: a window that is closed half-way while opening turns back from there.
/// </summary>
public abstract class TweenerBase : Script, IStepped
{
    // Sums of frame lengths miss a round duration by a little; the end must not slip into the next frame.
    private const double Tolerance = 1e-5;

    private double factor;
    private double waited;
    private bool isReverse;

    protected TweenerBase() => On = false;

    /// <summary>Seconds from one end to the other.</summary>
    public float duration { get; set; } = 1;

    /// <summary>Seconds that pass at the start value before it sets off.</summary>
    public float delay { get; set; }

    public Curve curve { get; set; } = Curve.Straight;

    public TweenStyle style { get; set; }

    /// <summary>Plays by itself, from the start, each time its object is activated.</summary>
    public bool onEnable { get; set; }

    /// <summary>Called at the end of either direction, when the tween is already off: started anew in here it stays on.</summary>
    public Signal onFinished { get; } = new();

    /// <summary>Marks for whoever plays the tween; it never reads them itself.</summary>
    public bool hasExecute { get; set; }

    /// <inheritdoc cref="hasExecute"/>
    public bool hasCall { get; set; }

    /// <inheritdoc cref="hasExecute"/>
    public bool isSide { get; set; }

    /// <summary>How far it is: 0 at the start value, 1 at the end value, before the curve.</summary>
    public float Factor => (float)factor;

    Phase IStepped.Phase => Phase.Tween;

    /// <summary>Goes on from where it is towards the end value.</summary>
    public void PlayForward() => Play(reverse: false);

    /// <summary>Goes on from where it is towards the start value.</summary>
    public void PlayReverse() => Play(reverse: true);

    /// <summary>Its object is there from now on, and it goes on towards the end value.</summary>
    public void Appear()
    {
        onFinished.Clear();
        Node.Active = true;
        PlayForward();
    }

    /// <summary>Goes on towards the start value, and its object is gone when it gets there.</summary>
    public void Vanish()
    {
        onFinished.Set(() => Node.Active = false);
        PlayReverse();
    }

    /// <summary>Jumps to the start value and rests there, whatever the direction was.</summary>
    public void ResetToOrigin()
    {
        factor = 0;
        waited = 0;
        On = false;
        Write();
    }

    /// <summary>Jumps to the end value. One that was playing forward finishes at its next step, callbacks included.</summary>
    public void SetToFinal()
    {
        factor = 1;
        waited = delay;
        Write();
    }

    /// <summary>Starts a given tween from its start value, once and straight. Its finish list stays.</summary>
    public static T Begin<T>(T tween, float duration) where T : TweenerBase
    {
        tween.factor = 0;
        tween.waited = 0;
        tween.isReverse = false;
        tween.duration = duration;
        tween.style = TweenStyle.Once;
        tween.curve = Curve.Straight;
        tween.On = true;
        return tween;
    }

    void IStepped.Step(float seconds)
    {
        double time = seconds;
        if (waited < delay)
        {
            waited += seconds;
            time = waited - delay;
            if (time < -Tolerance) return;
        }

        var isOver = Advance(duration > 0 ? Math.Max(0, time) / duration : 1);
        Write();
        if (!isOver) return;

        waited = 0;
        On = false;
        onFinished.Call();
    }

    /// <summary>Writes the value that lies at this share of the way.</summary>
    protected abstract void Write(float share);

    /// <summary>The tween of that kind on an object. A destroyed object gets one that moves nothing: late steps of a screen touch dead objects.</summary>
    protected static T Of<T>(Node node) where T : TweenerBase, new() => node.Get<T>() ?? (node.Alive() ? node.Add<T>() : new T());

    /// <summary>A tween that has just begun with no time to run is at its end at once and tells nobody.</summary>
    protected static T JumpIfShort<T>(T tween) where T : TweenerBase
    {
        if (tween.duration > 0) return tween;

        tween.factor = 1;
        tween.On = false;
        tween.Write();
        return tween;
    }

    internal override void Woken()
    {
        if (!onEnable) return;

        factor = 0;
        On = false;
        Play(reverse: false);
    }

    internal override void CopiedFrom(Script original)
    {
        var other = (TweenerBase)original;
        (factor, waited, isReverse) = (other.factor, other.waited, other.isReverse);
    }

    private void Play(bool reverse)
    {
        if (!On) waited = 0;
        isReverse = reverse;
        On = true;

        // The picture of this very frame must be right too, but of several tweens of one kind only the first shows its start while it waits.
        if (waited >= delay || node?.Get(GetType()) == this) Write();
    }

    private void Write()
    {
        if (node is not null) Write(curve.At((float)factor));
    }

    /// <returns>Whether it has arrived.</returns>
    private bool Advance(double step)
    {
        factor += isReverse ? -step : step;
        switch (style)
        {
            case TweenStyle.Loop:
                factor -= Math.Floor(factor);
                return false;

            case TweenStyle.PingPong:
                if (factor is >= 0 and <= 1) return false;

                factor = Math.Clamp(factor > 1 ? 2 - factor : -factor, 0, 1);
                isReverse = !isReverse;
                return false;

            default:
                var isOver = isReverse ? factor <= Tolerance : factor >= 1 - Tolerance;
                if (isOver) factor = isReverse ? 0 : 1;
                return isOver;
        }
    }
}
