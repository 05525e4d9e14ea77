using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// A rectangle of the interface. By itself it draws nothing: it blocks touches, takes the focus or gives others their size.
/// Alpha multiplies down to the widgets below, colour does not.
/// </summary>
public class Widget : Visual
{
    private Color color = Color.White;
    private Vector2 pivot = new(0.5f, 0.5f);
    private int width = 100;
    private int height = 100;
    private int depth;

    public virtual int Width
    {
        get => width;
        set
        {
            if (width == value) return;

            width = Math.Max(value, MinWidth);
            Redraw();
        }
    }

    public virtual int Height
    {
        get => height;
        set
        {
            if (height == value) return;

            height = value;
            Redraw();
        }
    }

    public int MinWidth { get; set; }

    /// <summary>Width and height in the object's own space.</summary>
    public Vector2 LocalSize => new(Width, Height);

    /// <summary>The point of the rectangle that stands at the object's place, in shares from the lower left corner.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value) return;

            pivot = value;
            Redraw();
        }
    }

    /// <summary>Drawing order inside the panel.</summary>
    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value) return;

            depth = value;
            Reorder();
        }
    }

    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;

            color = value;
            Redraw();
        }
    }

    /// <summary>The colour's alpha.</summary>
    [NotCopied]
    public float Alpha { get => color.A; set => Color = color with { A = value }; }

    /// <summary>Lifts all widgets of an object and below it, hidden ones too, by so many steps of depth.</summary>
    public static void AddDepth(Node node, int steps)
    {
        foreach (var widget in node.AllBelow<Widget>(hidden: true)) widget.Depth += steps;
    }

    /// <summary>Whether the rectangle lies under that pixel of the screen.</summary>
    public bool Covers(Vector2 pixel)
    {
        if (Sight.Point(Node, pixel) is not { } point) return false;

        var at = Node.ToLocal(new Vector3(point, Node.WorldPosition.Z));
        var corner = -pivot * LocalSize;
        return at.X >= corner.X && at.Y >= corner.Y && at.X <= corner.X + Width && at.Y <= corner.Y + Height;
    }

    internal override void Fill(QuadWriter quads) { }
}
