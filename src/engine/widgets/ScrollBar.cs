using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Shows which part of a long content is seen, and moves it. The value is 0 at the beginning: above, or at the left.
/// It stands on the track's widget.
/// </summary>
public sealed class ScrollBar : ValueBar, IPressable, IDraggable
{
    private const int ShortestThumb = 24;

    private float barSize = 1;
    private bool isHeld;

    public Widget? Thumb { get; set; }

    public bool IsHorizontal { get; set; }

    /// <summary>The seen part as a share of the whole content. While all is seen there is no thumb.</summary>
    public float BarSize
    {
        get => barSize;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (barSize == value) return;

            barSize = value;
            if (HasCreated) Redraw();
        }
    }

    /// <summary>The hand has let go of the bar.</summary>
    public Signal onDragFinished { get; } = new();

    private float Length => Get<Widget>() is { } track ? IsHorizontal ? track.Width : track.Height : 0;

    private float ThumbLength => MathF.Min(Length, MathF.Max(ShortestThumb, Length * barSize));

    public override void Redraw()
    {
        if (Thumb is null || Get<Widget>() is not { } track) return;

        Thumb.Node.Active = barSize < 1;
        if (IsHorizontal) Thumb.Width = (int)ThumbLength;
        else Thumb.Height = (int)ThumbLength;

        // From the middle of the track to the middle of the thumb.
        var along = (Value - 0.5f) * (Length - ThumbLength);
        var middle = (new Vector2(0.5f) - track.Pivot) * new Vector2(track.Width, track.Height);
        var place = middle + (IsHorizontal ? new Vector2(along, 0) : new Vector2(0, -along))
            + ((Thumb.Pivot - new Vector2(0.5f)) * new Vector2(Thumb.Width, Thumb.Height));
        Thumb.Node.WorldPosition = Node.ToWorld(new Vector3(place, 0));
    }

    void IPressable.Pressed(bool down)
    {
        if (down) isHeld = true;
        else if (isHeld)
        {
            isHeld = false;
            onDragFinished.Call();
        }
    }

    void IDraggable.Dragged(Vector2 delta)
    {
        var room = Length - ThumbLength;
        if (room > 0) Value += (IsHorizontal ? delta.X : -delta.Y) * Sight.UnitsPerPixel / room;
    }
}
