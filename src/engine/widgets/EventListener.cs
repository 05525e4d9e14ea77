using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Takes the pointer's events of its object for others. Assigning to a slot replaces what was there;
/// "+=" adds and "−=" takes away. A copy of the object begins with empty slots.
/// </summary>
public sealed class EventListener : Script, IClickable, IPressable, IDraggable, IDragOver, ISelectable
{
    [NotCopied] public Action<Node>? onClick { get; set; }

    [NotCopied] public Action<Node, bool>? onPress { get; set; }

    [NotCopied] public Action<Node>? onDragStart { get; set; }

    /// <summary>The way since the last frame in screen pixels.</summary>
    [NotCopied] public Action<Node, Vector2>? onDrag { get; set; }

    [NotCopied] public Action<Node>? onDragEnd { get; set; }

    [NotCopied] public Action<Node>? onDragOver { get; set; }

    [NotCopied] public Action<Node, bool>? onSelect { get; set; }

    /// <summary>The listener of an object, made when it has none.</summary>
    public static EventListener Of(Node node) => node.GetOrAdd<EventListener>();

    void IClickable.Clicked() => onClick?.Invoke(Node);

    void IPressable.Pressed(bool down) => onPress?.Invoke(Node, down);

    void IDraggable.DragStarted() => onDragStart?.Invoke(Node);

    void IDraggable.Dragged(Vector2 delta) => onDrag?.Invoke(Node, delta);

    void IDraggable.DragEnded() => onDragEnd?.Invoke(Node);

    void IDragOver.DraggedOver() => onDragOver?.Invoke(Node);

    void ISelectable.Selected(bool chosen) => onSelect?.Invoke(Node, chosen);
}
