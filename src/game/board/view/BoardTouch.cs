using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The player's finger on the board. It draws links, or picks the target of a prop. The whole way of the finger counts, however quick it is,
/// and the link answers in the same frame.
/// </summary>
public sealed class BoardTouch : Script, IPressable, IDraggable
{
    private const int Stride = 10;

    // Near enough to a ball's middle that the way from one to its diagonal neighbour touches no third one.
    private const float Near = 0.84f;

    private Vector3 last;
    private bool isDown;

    /// <summary>The running battle; none while the board rests.</summary>
    internal Battle? battle { get; set; }

    /// <summary>Takes the next touched cell instead of a link.</summary>
    internal Action<int>? Aim { get; set; }

    void IPressable.Pressed(bool down)
    {
        if (battle is not { } running) return;

        if (down)
        {
            last = Point();
            var cell = BoardPlaces.At(last, 1);
            if (cell < 0) return;

            if (Aim is not null) Aim(cell);
            else isDown = running.Board.linkItem.Press(cell);
            return;
        }

        if (!isDown) return;

        isDown = false;
        Follow(running);
        running.Board.linkItem.Release();
    }

    void IDraggable.Dragged(Vector2 delta)
    {
        if (battle is not { } running || Aim is not null) return;

        // A touch that began beside the balls links from where it enters them.
        if (!isDown && running.Board.canClickHandler && BoardPlaces.At(Point(), Near) is >= 0 and var cell)
        {
            last = Point();
            isDown = running.Board.linkItem.Press(cell);
        }

        if (isDown) Follow(running);
    }

    protected override void EveryFrame()
    {
        // The window has lost the finger.
        if (!isDown || Input.IsDown || Input.WentUp) return;

        isDown = false;
        battle?.Board.linkItem.Release();
    }

    protected override void Disabled()
    {
        if (isDown) battle?.Board.linkItem.Cancel();
        isDown = false;
    }

    private void Follow(Battle running)
    {
        var to = Point();
        var steps = Math.Max(1, (int)(Vector3.Distance(last, to) / Stride));
        for (var i = 1; i <= steps; i++)
            if (BoardPlaces.At(Vector3.Lerp(last, to, (float)i / steps), Near) is >= 0 and var cell) running.Board.linkItem.Drag(cell);

        last = to;
    }

    private Vector3 Point() => Node.Parent!.ToLocal(Camera.Main?.ScreenToWorld(Input.Position) ?? Vector3.Zero);
}
