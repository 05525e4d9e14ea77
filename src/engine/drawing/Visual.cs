using System.Numerics;

namespace Orvane.Engine;

public enum Blend { Normal, Additive }

/// <summary>How a picture is drawn. Grey and light forms are rasters of their own.</summary>
public enum Look { Plain, Grey, Glow, Shade, Highlight }

/// <summary>
/// Takes the quads of a visual in the space of its own object. The batcher moves them to the screen,
/// so a visual that only moves does not have to write them again.
/// </summary>
public abstract class QuadWriter
{
    public Blend Blend { get; set; }

    /// <summary>A whole picture in an upright rectangle.</summary>
    public void Add(Region region, float left, float bottom, float right, float top, Color color) =>
        Add(region, Vector2.Zero, Vector2.One, left, bottom, right, top, color);

    /// <summary>A part of a picture, from and to in shares of it (0, 0 is its lower left corner), in an upright rectangle.</summary>
    public void Add(Region region, Vector2 from, Vector2 to, float left, float bottom, float right, float top, Color color) =>
        Add(region, from, to, new Vector2(left, bottom), new Vector2(right, bottom), new Vector2(right, top), new Vector2(left, top), color);

    /// <summary>A part of a picture between four corners: lower left, lower right, upper right, upper left.</summary>
    public void Add(Region region, Vector2 from, Vector2 to, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color color) =>
        Add(region, new Corner(a, from), new Corner(b, new Vector2(to.X, from.Y)), new Corner(c, to), new Corner(d, new Vector2(from.X, to.Y)), color);

    /// <summary>Any four corners with any points of the picture, one after the other around the quad.</summary>
    public abstract void Add(Region region, in Corner a, in Corner b, in Corner c, in Corner d, Color color);
}

/// <summary>A corner of a quad: its place, and the point of the picture that is seen there, in shares from the lower left.</summary>
public readonly record struct Corner(Vector2 Place, Vector2 Point);

/// <summary>Something drawn: a widget, a figure, particles. It writes quads when its content has changed.</summary>
public abstract class Visual : Script
{
    /// <summary>How the canvas keeps it.</summary>
    internal DrawItem? Item { get; set; }

    /// <summary>What it shows, so that it can be drawn ahead.</summary>
    internal virtual IEnumerable<Picture?> Pictures => [];

    /// <summary>The form in which it shows them.</summary>
    internal virtual Look Form => Look.Plain;

    /// <summary>Fades all that is written as one picture: what lies behind its parts is not seen through them.</summary>
    internal virtual float Opacity => 1;

    /// <summary>Writes the picture in the object's own space.</summary>
    internal abstract void Fill(QuadWriter quads);

    /// <summary>The content has changed.</summary>
    protected internal void Redraw() => Canvas.Current.Redraw(this);

    /// <summary>Something that decides the drawing order, the clipping or the fading has changed.</summary>
    protected internal void Reorder() => Canvas.Current.Reorder(this);

    protected override void Enabled() => Canvas.Current.Reorder();

    protected override void Disabled() => Canvas.Current.Reorder();

    internal override void Moved() => Canvas.Current.Move(this);

    internal override void Rehung() => Reorder();
}
