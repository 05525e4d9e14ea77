using System.Numerics;

namespace Orvane.Engine;

public enum LoopKind
{
    /// <summary>Each pass begins at the start value again.</summary>
    Restart,

    /// <summary>There and back.</summary>
    Yoyo,
}

/// <summary>
/// A value on its way to a target, whatever it belongs to. It waits until it is played, pays no heed to hidden objects
/// and ends in silence when its object is destroyed.
/// </summary>
public abstract class Tween : IWaitable
{
    // Sums of frame lengths miss a round duration by a little; the end must not slip into the next frame.
    internal const double Tolerance = 1e-5;

    private double elapsed;
    private bool hasFailed;
    private object? id;
    private Action? done;

    /// <summary>Between <see cref="Play"/> and its end.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Arrived or killed.</summary>
    public bool IsDone { get; private set; }

    internal bool IsListed { get; set; }

    internal long BegunInFrame { get; private set; }

    internal float Delay { get; private set; }

    internal int Passes { get; private set; } = 1;

    internal LoopKind LoopKind { get; private set; }

    internal Ease Ease { get; private set; }

    /// <summary>Seconds of one pass.</summary>
    internal abstract double Length { get; }

    internal double Total => Passes == int.MaxValue ? double.PositiveInfinity : Delay + (Length * Passes);

    // ---- what can be tweened

    public static Tween Value(Func<float> get, Action<float> set, float to, float duration) => new ValueTween<float>(get, set, to, duration, Mix);

    public static Tween Value(Func<int> get, Action<int> set, int to, float duration) => new ValueTween<int>(get, set, to, duration, Mix);

    public static Tween Value(Func<Color> get, Action<Color> set, Color to, float duration) => new ValueTween<Color>(get, set, to, duration, Color.Mix);

    public static Tween Value(Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration) => new ValueTween<Vector3>(get, set, to, duration, Vector3.Lerp);

    /// <summary>From a given start.</summary>
    public static Tween Value(float from, Action<float> set, float to, float duration) => Value(() => from, set, to, duration);

    /// <inheritdoc cref="Value(float, Action{float}, float, float)"/>
    public static Tween Value(int from, Action<int> set, int to, float duration) => Value(() => from, set, to, duration);

    public static Tween Scale(Node node, Vector3 to, float duration) =>
        new ValueTween<Vector3>(() => node.Scale, scale => node.Scale = scale, to, duration, Vector3.Lerp, node);

    /// <summary>Moves an object in its parent's space.</summary>
    public static Tween Position(Node node, Vector3 to, float duration) =>
        new ValueTween<Vector3>(() => node.Position, position => node.Position = position, to, duration, Vector3.Lerp, node);

    /// <summary>Moves an object sideways only, so that its height can change meanwhile.</summary>
    public static Tween X(Node node, float to, float duration) => new ValueTween<float>(() => node.X, x => node.X = x, to, duration, Mix, node);

    /// <summary>Moves an object up or down only.</summary>
    public static Tween Y(Node node, float to, float duration) => new ValueTween<float>(() => node.Y, y => node.Y = y, to, duration, Mix, node);

    /// <summary>Hops to a place in the parent's space: straight on, in so many bows of that height.</summary>
    public static Tween Jump(Node node, Vector3 to, float height, int jumps, float duration)
    {
        Vector3 Hop(Vector3 from, Vector3 to, float share)
        {
            var hop = share * jumps % 1;
            return Vector3.Lerp(from, to, share) + new Vector3(0, 4 * height * hop * (1 - hop), 0);
        }

        return new ValueTween<Vector3>(() => node.Position, position => node.Position = position, to, duration, Hop, node).With(Ease.Linear);
    }

    // ---- how

    public Tween With(Ease ease)
    {
        Ease = ease;
        return this;
    }

    /// <summary>Stays at the start value for so many seconds first.</summary>
    public Tween After(float seconds)
    {
        Delay = Math.Max(0, seconds);
        return this;
    }

    /// <summary>Plays it so many times; without a number, until it is killed.</summary>
    public Tween Loop(LoopKind kind = LoopKind.Restart, int times = int.MaxValue)
    {
        LoopKind = kind;
        Passes = Math.Max(1, times);
        return this;
    }

    /// <summary>An object or a text by which it can be killed. Equal texts are the same id.</summary>
    public Tween Id(object id)
    {
        this.id = id;
        return this;
    }

    /// <summary>Called once, when it has arrived; never when it was killed.</summary>
    public Tween Then(Action done)
    {
        this.done += done;
        return this;
    }

    // ---- playing

    /// <summary>Reads the start value now. Time counts from the next frame on, so it arrives there at the earliest.</summary>
    public Tween Play()
    {
        if (IsPlaying) return this;

        IsPlaying = true;
        IsDone = false;
        hasFailed = false;
        elapsed = 0;
        BegunInFrame = Runtime.Current.FrameNumber;
        Tweens.Current.Add(this);
        Begin();
        return this;
    }

    /// <summary>Stops it where it stands.</summary>
    public void Kill()
    {
        if (!IsPlaying) return;

        IsPlaying = false;
        IsDone = true;
    }

    /// <summary>Stops all tweens and sequences with that id where they stand.</summary>
    public static void Kill(object id) => Tweens.Current.Kill(id);

    internal bool HasId(object wanted) => wanted.Equals(id);

    internal void Step(float seconds)
    {
        if (IsOrphan)
        {
            Kill();
            return;
        }

        elapsed += seconds;
        var isOver = elapsed >= Total - Tolerance;
        Reach(isOver ? double.PositiveInfinity : elapsed);
        if (isOver && IsPlaying) Complete();
    }

    /// <summary>The object it works for has been destroyed.</summary>
    internal virtual bool IsOrphan => IsDead(id) || IsDead(done?.Target);

    /// <summary>Reads the start value and shows it.</summary>
    internal abstract void Begin();

    /// <summary>Shows a moment, in seconds since the delay.</summary>
    internal abstract void Go(double time);

    /// <summary>Shows the start again, as it was read, and tells nobody.</summary>
    internal abstract void Return();

    internal void Complete()
    {
        IsPlaying = false;
        IsDone = true;
        if (done is not null) Runtime.Guard(done);
    }

    internal static bool IsDead(object? thing) => thing is Script { IsDead: true } or Node { IsDead: true };

    // Whoever waits for the end must not wait for ever because a step failed: it is reported once, and the end still comes.
    private void Reach(double time)
    {
        if (hasFailed || time < Delay - Tolerance) return;

        try
        {
            Go(Math.Max(0, time - Delay));
        }
        catch (Exception error)
        {
            hasFailed = true;
            Runtime.Report(error, done?.Target ?? id ?? this);
        }
    }

    private static float Mix(float from, float to, float share) => from + ((to - from) * share);

    private static int Mix(int from, int to, float share) => (int)MathF.Round(Mix((float)from, to, share));
}
