using System.Numerics;

namespace Orvane.Engine;

/// <summary>An upright rectangle in the space of an object.</summary>
internal readonly record struct Box(Vector2 Min, Vector2 Max)
{
    // Less than anybody sees.
    private const float Close = 0.25f;

    /// <summary>Holds nothing yet; whatever is added makes it real.</summary>
    public static Box Empty => new(new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));

    public bool IsEmpty => Min.X > Max.X;

    public Vector2 Size => Max - Min;

    public Vector2 Middle => (Min + Max) / 2;

    public static Box Around(Vector2 centre, Vector2 size) => new(centre - (size / 2), centre + (size / 2));

    public bool Holds(Vector2 point) => point.X >= Min.X && point.Y >= Min.Y && point.X <= Max.X && point.Y <= Max.Y;

    /// <summary>Whether it lies wholly in the other one, seen along x (0) or y (1).</summary>
    public bool IsWithin(in Box other, int axis) => Min[axis] >= other.Min[axis] - Close && Max[axis] <= other.Max[axis] + Close;

    /// <summary>What the panel leaves to see between its soft rims, in its own space; nothing when it doesn't clip.</summary>
    public static Box ViewOf(Panel panel) => panel.IsClipping
        ? Around(new Vector2(panel.ClipRect.X, panel.ClipRect.Y) + panel.ClipOffset, panel.ViewSize - (2 * panel.Softness))
        : Empty;

    /// <summary>All that the widgets below an object cover, in its space. What an inner list has to scroll for doesn't count.</summary>
    public static Box ContentOf(Node node) => Empty.AddChildren(node, Matrix3x2.Identity);

    /// <summary>A descendant's place in the space of an object above it. It is right even while a window opens from scale 0.</summary>
    public static Vector2 PlaceOf(Node node, Node above)
    {
        var place = new Vector2(node.X, node.Y);
        for (var at = node.Parent; at is not null && at != above; at = at.Parent) place = Vector2.Transform(place, Step(at));
        return place;
    }

    private Box AddChildren(Node node, in Matrix3x2 space)
    {
        var sum = this;
        foreach (var child in node.Children)
        {
            if (!child.Active) continue;

            var place = Step(child) * space;
            if (child.Get<Panel>() is { IsClipping: true } list)
            {
                sum = sum.Add(ViewOf(list), place);
                continue;
            }

            if (child.Get<Widget>() is { On: true } widget)
            {
                var size = new Vector2(widget.Width, widget.Height);
                sum = sum.Add(new Box(-widget.Pivot * size, (Vector2.One - widget.Pivot) * size), place);
            }

            sum = sum.AddChildren(child, place);
        }

        return sum;
    }

    private Box Add(Box other, in Matrix3x2 space)
    {
        if (other.IsEmpty) return this;

        var sum = this;
        ReadOnlySpan<Vector2> corners = [other.Min, other.Max, new(other.Min.X, other.Max.Y), new(other.Max.X, other.Min.Y)];
        foreach (var corner in corners)
        {
            var point = Vector2.Transform(corner, space);
            sum = new Box(Vector2.Min(sum.Min, point), Vector2.Max(sum.Max, point));
        }

        return sum;
    }

    private static Matrix3x2 Step(Node node) =>
        Matrix3x2.CreateScale(node.Scale.X, node.Scale.Y) * Matrix3x2.CreateRotation(node.Angle * MathF.PI / 180) * Matrix3x2.CreateTranslation(node.X, node.Y);
}
