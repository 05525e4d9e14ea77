using System.Numerics;

namespace Orvane.Engine;

/// <summary>A progress bar that is set by hand: the value follows the pointer along the filling picture.</summary>
public sealed class Slider : ProgressBar, IPressable, IDraggable
{
    void IPressable.Pressed(bool down)
    {
        if (down) TakePointer();
    }

    void IDraggable.Dragged(Vector2 delta) => TakePointer();

    void IDraggable.DragEnded() => TakePointer();

    private void TakePointer()
    {
        if (Fill is null || Sight.Point(Fill.Node, Input.Position) is not { } point) return;

        var local = Fill.Node.ToLocal(new Vector3(point, 0));
        var along = Fill.Direction == FillDirection.Vertical ? (local.Y / Fill.Height) + Fill.Pivot.Y : (local.X / Fill.Width) + Fill.Pivot.X;
        Value = Fill.FromOtherEnd ? 1 - along : along;
    }
}
