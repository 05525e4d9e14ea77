using System.Numerics;

namespace Orvane.Engine;

// A script takes the pointer's events of its own object by implementing what it needs of these.
// Every component of the object that was picked is told, its parents are not.

/// <summary>Told when its object was tapped.</summary>
public interface IClickable
{
    void Clicked();
}

/// <summary>Told when the pointer goes down on its object, and when that touch ends, wherever that is.</summary>
public interface IPressable
{
    void Pressed(bool down);
}

/// <summary>Told of the way of a touch that began on its object.</summary>
public interface IDraggable
{
    void DragStarted() { }

    /// <param name="delta">The way since the last frame in screen pixels, y up.</param>
    void Dragged(Vector2 delta);

    /// <summary>The motion of the last frame comes with no drag; it is the difference to the pointer's position now.</summary>
    void DragEnded() { }
}

/// <summary>Told when a touch enters its object, wherever that touch began.</summary>
public interface IDragOver
{
    void DraggedOver();
}

/// <summary>Told when the pointer comes to rest over its object, and when it leaves.</summary>
public interface IHoverable
{
    void Hovered(bool over);
}

/// <summary>Told when its object takes or loses the focus. A touch elsewhere takes it away.</summary>
public interface ISelectable
{
    void Selected(bool chosen);
}

/// <summary>Tells all components of an object that are switched on, also when the object itself is hidden.</summary>
internal static class PointerEvents
{
    [SameInEveryRun] private static readonly Action<IClickable> clicked = static script => script.Clicked();
    [SameInEveryRun] private static readonly Action<IPressable> down = static script => script.Pressed(true);
    [SameInEveryRun] private static readonly Action<DragArea> held = static area => area.Pressed(true);
    [SameInEveryRun] private static readonly Action<IPressable> up = static script => script.Pressed(false);
    [SameInEveryRun] private static readonly Action<IDraggable> dragStarted = static script => script.DragStarted();
    [SameInEveryRun] private static readonly Action<IDraggable> dragEnded = static script => script.DragEnded();
    [SameInEveryRun] private static readonly Action<IDragOver> draggedOver = static script => script.DraggedOver();
    [SameInEveryRun] private static readonly Action<IHoverable> hoveredIn = static script => script.Hovered(true);
    [SameInEveryRun] private static readonly Action<IHoverable> hoveredOut = static script => script.Hovered(false);
    [SameInEveryRun] private static readonly Action<ISelectable> selected = static script => script.Selected(true);
    [SameInEveryRun] private static readonly Action<ISelectable> deselected = static script => script.Selected(false);

    public static void Click(Node? node)
    {
        if (!IsOff(node)) Tell(node, clicked);
    }

    /// <param name="isMeant">Who did not mean it feels nothing. A list can still be dragged by it.</param>
    public static void Press(Node? node, bool isDown, bool isMeant = true)
    {
        if (!isDown) Tell(node, up);
        else if (isMeant && !IsOff(node)) Tell(node, down);
        else Tell(node, held);
    }

    public static void DragStart(Node? node) => Tell(node, dragStarted);

    public static void DragEnd(Node? node) => Tell(node, dragEnded);

    public static void DragOver(Node? node) => Tell(node, draggedOver);

    public static void Hover(Node? node, bool over) => Tell(node, over ? hoveredIn : hoveredOut);

    public static void Select(Node? node, bool chosen) => Tell(node, chosen ? selected : deselected);

    public static void Drag(Node? node, Vector2 delta) => Tell<IDraggable>(node, script => script.Dragged(delta));

    // A button that is off keeps its whole object quiet.
    private static bool IsOff(Node? node) => node.Alive() && node.Get<Button>() is { IsEnabled: false };

    private static void Tell<T>(Node? node, Action<T> call) where T : class
    {
        if (!node.Alive()) return;

        var scripts = node.Scripts;
        for (var i = 0; i < scripts.Count; i++)
            if (scripts[i] is T heard && scripts[i].On) Runtime.Guard(call, heard);
    }
}
