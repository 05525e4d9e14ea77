using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Hands the drags of its object on to a scroll view: its own rows move a list. A drag along which a strip in a list can't move
/// moves the list.
/// </summary>
public sealed class DragArea : Script, IPressable, IDraggable
{
    private ScrollView? pressed;
    private bool hasWay;

    /// <summary>Without one it takes the nearest above.</summary>
    public ScrollView? View { get; set; }

    public void Pressed(bool down)
    {
        if (down && On) pressed = View.Alive() ? View : Node.Above<ScrollView>();
        if (pressed.Alive()) pressed.Pressed(down);
        if (!down) pressed = null;
        hasWay = false;
    }

    public void DragStarted()
    {
        if (pressed.Alive()) pressed.DragStarted();
    }

    public void Dragged(Vector2 delta)
    {
        if (!hasWay) ChooseView(delta);
        if (pressed.Alive()) pressed.Dragged(delta);
    }

    public void DragEnded()
    {
        if (pressed.Alive()) pressed.DragEnded();
    }

    private void ChooseView(Vector2 delta)
    {
        hasWay = true;
        if (!pressed.Alive() || (MathF.Abs(delta.X) > MathF.Abs(delta.Y) ? pressed.CanMoveHorizontally : pressed.CanMoveVertically)) return;
        if (pressed.Node.Parent?.Above<ScrollView>() is not { } outer) return;

        pressed.Pressed(down: false);
        pressed = outer;
        outer.Pressed(down: true);
        outer.DragStarted();
    }

    protected override void Disabled()
    {
        if (!On) Pressed(down: false);
    }

    // A list that is filled anew may lose the very row on which the finger rests.
    protected override void Destroyed() => Pressed(down: false);
}
