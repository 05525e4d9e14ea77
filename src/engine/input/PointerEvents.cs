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
