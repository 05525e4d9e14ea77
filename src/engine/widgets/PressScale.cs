using System.Numerics;

namespace Orvane.Engine;

/// <summary>Lets its object give way under the finger and spring back. Switched off, it keeps still.</summary>
public sealed class PressScale : Script, IPressable, IStepped
{
    private const float DownTime = 0.08f;
    private const float UpTime = 0.18f;
    private const float Overshoot = 0.04f;

    private Vector3 rest;
    private float from = 1;
    private float time;
    private bool isDown;
    private bool isMoving;

    /// <summary>The size under the finger, as a share of the size at rest.</summary>
    public float Pressed { get; set; } = 0.94f;

    /// <summary>The present one.</summary>
    internal float Share { get; private set; } = 1;

    Phase IStepped.Phase => Phase.Tween;

    void IPressable.Pressed(bool down)
    {
        if (!IsActive || (!down && !isDown)) return;

        if (!isMoving && !isDown) rest = Node.Scale;
        (isDown, isMoving, from, time) = (down, true, Share, 0);
    }

    void IStepped.Step(float seconds)
    {
        if (!isMoving) return;

        time += seconds;
        var way = Math.Min(1, time / (isDown ? DownTime : UpTime));
        var left = 1 - way;
        Share = isDown
            ? Pressed + ((from - Pressed) * left * left)
            : 1 + ((from - 1) * left * left * left) + (way < 1 ? Overshoot * MathF.Sin(way * MathF.PI) : 0);
        isMoving = way < 1;
        Node.Scale = isMoving || isDown ? rest * Share : rest;
    }

    protected override void Disabled()
    {
        if (isMoving || isDown) Node.Scale = rest;
        (isMoving, isDown, Share) = (false, false, 1);
    }
}
