using System.Numerics;

namespace Orvane.Engine;

public enum Clipping
{
    None,

    /// <summary>What lies outside the clip rectangle is not seen; towards its rim the content fades.</summary>
    Soft,

    /// <summary>Behaves as none.</summary>
    TextureMask,
}

/// <summary>A layer of widgets: drawn together in one order, faded together, and cut to a rectangle.</summary>
public sealed class Panel : Script, ITinted
{
    private int depth;
    private int order;
    private float alpha = 1;
    private Clipping clipping;
    private Vector4 clipRect;
    private Vector2 clipOffset;
    private Vector2 softness;
    private Cut? cut;

    /// <summary>Among the panels of one sorting order.</summary>
    public int Depth { get => depth; set => Set(ref depth, value); }

    /// <summary>Sorting order: the first thing that decides what is drawn above what.</summary>
    public int Order { get => order; set => Set(ref order, value); }

    /// <summary>Fades all widgets below; figures and particles have fades of their own.</summary>
    public float Alpha { get => alpha; set => Set(ref alpha, Math.Clamp(value, 0, 1)); }

    public Clipping Clipping { get => clipping; set => Set(ref clipping, value); }

    /// <summary>Centre x and y in the panel's own space, width and height.</summary>
    public Vector4 ClipRect { get => clipRect; set => Reclip(ref clipRect, value); }

    /// <summary>Added to the centre. Lists move it against the content while they scroll.</summary>
    public Vector2 ClipOffset { get => clipOffset; set => Reclip(ref clipOffset, value); }

    /// <summary>Width of the fading rim inside the rectangle.</summary>
    public Vector2 Softness { get => softness; set => Reclip(ref softness, value); }

    public bool IsClipping => clipping == Clipping.Soft;

    /// <summary>Width and height of the rectangle, the fading rim included.</summary>
    public Vector2 ViewSize => IsClipping ? new Vector2(clipRect.Z, clipRect.W) : new Vector2(Screen.UnitWidth, Screen.UnitHeight);

    Color ITinted.Color { get => Color.White.Fade(alpha); set => Alpha = value.A; }

    /// <summary>The panel an object belongs to: its own or the nearest above.</summary>
    public static Panel? Of(Node node) => node.Above<Panel>();

    /// <summary>Whether a point of the world lies inside the clip rectangle.</summary>
    public bool Shows(Vector2 world)
    {
        if (!IsClipping) return true;

        var local = Node.ToLocal(new Vector3(world, Node.WorldPosition.Z));
        var centre = new Vector2(clipRect.X, clipRect.Y) + clipOffset;
        return MathF.Abs(local.X - centre.X) <= clipRect.Z / 2 && MathF.Abs(local.Y - centre.Y) <= clipRect.W / 2;
    }

    /// <summary>Lays out and redraws now.</summary>
    public void Refresh() => Canvas.Current.Reorder();

    /// <summary>The cut for what lies below, when the panels above cut like that.</summary>
    internal Cut? CutUnder(Cut? above)
    {
        if (!IsClipping) return above;

        return cut is not null && cut.Above == above ? cut : cut = new Cut(this, above);
    }

    protected override void Enabled() => Canvas.Current.Reorder();

    protected override void Disabled() => Canvas.Current.Reorder();

    internal override void Moved()
    {
        if (IsClipping) Canvas.Current.Reclip();
    }

    internal override void Rehung() => Canvas.Current.Reorder();

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        if (IsLive) Canvas.Current.Reorder();
    }

    private void Reclip<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        if (IsLive) Canvas.Current.Reclip();
    }
}
