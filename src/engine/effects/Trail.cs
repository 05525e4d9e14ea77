/*
 * Draws a ribbon along the way its object has gone. Each step drops points that are too old from
 * the front of a list and adds the object's world position at the back once it has moved far
 * enough. Filling joins neighbouring points by quads and only then turns them into the object's
 * own space, so the laid ribbon stays in place while the object moves on.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>A ribbon that follows its object. It is empty whenever its object is switched on.</summary>
public sealed class Trail : Renderer, IStepped
{
    private const float ShortestPiece = 4;

    private readonly List<(Vector2 Place, float Time)> points = [];
    private float time;

    Phase IStepped.Phase => Phase.Trail;

    public Picture? Picture { get; set; }

    public Blend Blend { get; set; }

    /// <summary>Seconds after which a piece is gone.</summary>
    public float Time { get; set; } = 0.5f;

    public float Width { get; set; } = 20;

    [NotCopied]
    public Color TintColor { get => Color; set => Color = value; }

    protected override void Enabled()
    {
        base.Enabled();
        points.Clear();
        time = 0;
    }

    void IStepped.Step(float seconds)
    {
        time += seconds;
        var old = 0;
        while (old < points.Count && time - points[old].Time > Time) old++;
        if (old > 0) points.RemoveRange(0, old);

        var here = new Vector2(Node.WorldPosition.X, Node.WorldPosition.Y);
        // The first point is taken at once, later ones only from 4 units on, so an object at rest
        // adds none while a point remains.
        if (points.Count == 0 || Vector2.Distance(points[^1].Place, here) >= ShortestPiece) points.Add((here, time));
        else if (old == 0) return;

        Redraw();
    }

    internal override IEnumerable<Picture?> Pictures => [Picture];

    internal override void Fill(QuadWriter quads)
    {
        if (Picture is null || points.Count < 2) return;

        var region = Picture.Raster(Look.Plain);
        quads.Blend = Blend;
        var (left, right) = Edge(0);
        for (var i = 1; i < points.Count; i++)
        {
            var (nextLeft, nextRight) = Edge(i);
            // Shares counted from the oldest point: with 5 points the first piece goes from 0 to
            // 0.25.
            var (from, to) = ((i - 1f) / (points.Count - 1), i / (points.Count - 1f));
            quads.Add(region, new Corner(right, new Vector2(from, 0)), new Corner(nextRight, new Vector2(to, 0)),
                new Corner(nextLeft, new Vector2(to, 1)), new Corner(left, new Vector2(from, 1)), Color.Fade(to));
            (left, right) = (nextLeft, nextRight);
        }

        quads.Blend = Blend.Normal;
    }

    // The ribbon narrows towards its end.
    private (Vector2 Left, Vector2 Right) Edge(int at)
    {
        var along = points[Math.Min(at + 1, points.Count - 1)].Place - points[Math.Max(at - 1, 0)].Place;
        var across = along == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(new Vector2(-along.Y, along.X));
        // Nothing at the oldest point, half of Width at the newest: width 20 and 5 points give 5
        // at point 2. Fill asks for two points, which keeps the divisor above zero.
        across *= Width / 2 * at / (points.Count - 1);
        return (Local(points[at].Place + across), Local(points[at].Place - across));
    }

    private Vector2 Local(Vector2 world)
    {
        var place = Node.ToLocal(new Vector3(world, 0));
        return new Vector2(place.X, place.Y);
    }
}
