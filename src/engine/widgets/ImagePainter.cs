using System.Numerics;

namespace Orvane.Engine;

/// <summary>Writes a picture into a rectangle: with its rim kept, cut off at its fill amount, or mirrored.</summary>
internal readonly ref struct ImagePainter
{
    public required float Left { get; init; }

    public required float Bottom { get; init; }

    public required float Width { get; init; }

    public required float Height { get; init; }

    public required Vector2 PictureSize { get; init; }

    public Borders Borders { get; init; }

    public FillDirection Direction { get; init; }

    public bool FromOtherEnd { get; init; }

    public float Amount { get; init; }

    public bool Flip { get; init; }

    public void Paint(QuadWriter quads, Region region, Color color)
    {
        if (Direction == FillDirection.Circle && Amount < 1) PaintCircle(quads, region, color);
        else if (Borders == default) PaintPart(quads, region, Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.One, color);
        else PaintSlices(quads, region, color);
    }

    private void PaintSlices(QuadWriter quads, Region region, Color color)
    {
        // A rectangle too small for its rim squeezes it.
        var tight = MathF.Min(1, MathF.Min(Width / MathF.Max(1, Borders.Left + Borders.Right), Height / MathF.Max(1, Borders.Bottom + Borders.Top)));
        ReadOnlySpan<float> x = [0, Borders.Left * tight / Width, 1 - (Borders.Right * tight / Width), 1];
        ReadOnlySpan<float> y = [0, Borders.Bottom * tight / Height, 1 - (Borders.Top * tight / Height), 1];
        ReadOnlySpan<float> u = [0, Borders.Left / PictureSize.X, 1 - (Borders.Right / PictureSize.X), 1];
        ReadOnlySpan<float> v = [0, Borders.Bottom / PictureSize.Y, 1 - (Borders.Top / PictureSize.Y), 1];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                {
                    PaintPart(quads, region, new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                        new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]), color);
                }
    }

    /// <summary>Writes what the fill leaves of a part. All measures are shares, of the rectangle and of the picture.</summary>
    private void PaintPart(QuadWriter quads, Region region, Vector2 from, Vector2 to, Vector2 pictureFrom, Vector2 pictureTo, Color color)
    {
        var (low, high) = FromOtherEnd ? (1 - Amount, 1f) : (0f, Amount);
        var axis = Direction == FillDirection.Vertical ? Vector2.UnitY : Vector2.UnitX;
        var begin = Vector2.Max(from, axis * low);
        var end = Vector2.Min(to, (axis * high) + (Vector2.One - axis));
        if (begin.X >= end.X || begin.Y >= end.Y) return;

        var perShare = (pictureTo - pictureFrom) / (to - from);
        var (a, b) = (pictureFrom + ((begin - from) * perShare), pictureFrom + ((end - from) * perShare));
        quads.Add(region,
            Corner(begin, a),
            Corner(new Vector2(end.X, begin.Y), new Vector2(b.X, a.Y)),
            Corner(end, b),
            Corner(new Vector2(begin.X, end.Y), new Vector2(a.X, b.Y)), color);
    }

    // A quarter at a time, clockwise from above: from the middle of one edge over the corner to the middle of the next.
    private void PaintCircle(QuadWriter quads, Region region, Color color)
    {
        var middle = new Vector2(0.5f);
        var (edge, next) = (new Vector2(0, 0.5f), new Vector2(0.5f, 0));
        for (var left = Amount * 4; left > 0; left--)
        {
            var corner = edge + next;
            var (onEdge, end) = left switch
            {
                >= 1 => (corner, next),
                > 0.5f => (corner, next + (edge * MathF.Tan((1 - left) * MathF.PI / 2))),
                _ => (edge + (next * MathF.Tan(left * MathF.PI / 2)), edge + (next * MathF.Tan(left * MathF.PI / 2))),
            };
            quads.Add(region, Around(middle), Around(middle + edge), Around(middle + onEdge), Around(middle + end), color);
            (edge, next) = (next, -edge);
        }
    }

    private Corner Around(Vector2 share) => Corner(FromOtherEnd ? share with { X = 1 - share.X } : share, FromOtherEnd ? share with { X = 1 - share.X } : share);

    private Corner Corner(Vector2 share, Vector2 picture) =>
        new(new Vector2(Left + ((Flip ? 1 - share.X : share.X) * Width), Bottom + (share.Y * Height)), picture);
}
