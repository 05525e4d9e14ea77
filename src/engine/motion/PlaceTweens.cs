using System.Numerics;

namespace Orvane.Engine;

/// <summary>Moves its object, straight or swinging to the side.</summary>
public sealed class PositionTween : TweenerOf<Vector3>
{
    // As the board's flights were drawn: they return almost, not quite, to the straight line.
    private const float HalfWave = 3.14f;

    /// <summary>The values are places in the world, not in the parent's space.</summary>
    public bool world { get; set; }

    /// <summary>How far it swings to the side, in units. 0 or less flies straight.</summary>
    public float offsetFactor { get; set; }

    /// <summary>The height over which it swings <see cref="curTime"/> times.</summary>
    public float offsetY { get; set; }

    /// <summary>How many half-waves it flies: 1 is a bow, 2 an S.</summary>
    public int curTime { get; set; }

    /// <summary>How far beside the straight line the last step was.</summary>
    public Vector3 offVec { get; private set; }

    protected override Vector3 Current
    {
        get => world ? Node.WorldPosition : Node.Position;
        set
        {
            if (world) Node.WorldPosition = value;
            else Node.Position = value;
        }
    }

    /// <summary>Moves an object from where it is to a place.</summary>
    public static PositionTween Begin(Node node, float duration, Vector3 position, float offsetY = 0, float offsetFactor = 0, int curTime = 0) =>
        Begin(Of<PositionTween>(node), duration, position, offsetY, offsetFactor, curTime);

    /// <inheritdoc cref="Begin(Node, float, Vector3, float, float, int)"/>
    public static PositionTween Begin(PositionTween tween, float duration, Vector3 position, float offsetY = 0, float offsetFactor = 0, int curTime = 0)
    {
        tween.offsetY = offsetY;
        tween.offsetFactor = offsetFactor;
        tween.curTime = curTime;
        tween.offVec = Vector3.Zero;
        return Begin<PositionTween>(tween, duration, position);
    }

    protected override void Write(float share)
    {
        var straight = (from * (1 - share)) + (to * share);
        offVec = offsetFactor > 0 && curTime >= 1 && offsetY != 0
            ? new Vector3(MathF.Sin(curTime * ((straight.Y - from.Y) / offsetY * HalfWave)) * offsetFactor, 0, 0)
            : Vector3.Zero;
        Current = straight + offVec;
    }
}

public sealed class ScaleTween : TweenerOf<Vector3>
{
    public ScaleTween() => from = to = Vector3.One;

    protected override Vector3 Current { get => Node.Scale; set => Node.Scale = value; }

    public static ScaleTween Begin(Node node, float duration, Vector3 scale) => Begin(Of<ScaleTween>(node), duration, scale);

    public static ScaleTween Begin(ScaleTween tween, float duration, Vector3 scale) => Begin<ScaleTween>(tween, duration, scale);

    protected override void Write(float share) => Current = (from * (1 - share)) + (to * share);
}

/// <summary>Turns its object by angles in degrees, so that it can go round more than once.</summary>
public sealed class RotationTween : TweenerOf<Vector3>
{
    protected override Vector3 Current { get => Node.Euler; set => Node.Euler = value; }

    public static RotationTween Begin(Node node, float duration, Vector3 euler) => Begin(Of<RotationTween>(node), duration, euler);

    public static RotationTween Begin(RotationTween tween, float duration, Vector3 euler) => Begin<RotationTween>(tween, duration, euler);

    protected override void Write(float share) => Current = (from * (1 - share)) + (to * share);
}
