namespace Orvane.Engine;

/// <summary>
/// Something drawn outside the panels' order of widgets: a figure, particles, a trail, a free picture.
/// Where it names no sorting order it has that of its nearest panel, so effects rise with what they hang on.
/// </summary>
public abstract class Renderer : Visual, ITinted
{
    internal const int WidgetQueue = 3000;

    private int? order;
    private int queue = WidgetQueue;
    private int? depth;
    private Color color = Color.White;
    private bool isMasked;

    public int SortingOrder
    {
        get => order ?? Panel.Of(Node)?.Order ?? 0;
        set
        {
            order = value;
            Reorder();
        }
    }

    /// <summary>The order as a template names it; none: that of the nearest panel.</summary>
    public int? Order
    {
        get => order;
        set
        {
            order = value;
            Reorder();
        }
    }

    /// <summary>Decides at equal sorting orders.</summary>
    public int Queue
    {
        get => queue;
        set
        {
            queue = value;
            Reorder();
        }
    }

    /// <summary>With a depth it stands among its panel's widgets, as long as it has the panel's sorting order.</summary>
    public int? Depth
    {
        get => depth;
        set
        {
            depth = value;
            Reorder();
        }
    }

    /// <summary>Multiplies all of the picture.</summary>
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

    /// <summary>Cut by the rectangle of the nearest clipping panel above.</summary>
    public bool Masked
    {
        get => isMasked;
        set
        {
            isMasked = value;
            Reorder();
        }
    }
}
