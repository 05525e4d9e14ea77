using System.Numerics;

namespace Orvane.Engine;

/// <summary>Writes a picture into a rectangle: with its rim kept, cut off at its fill amount, or mirrored.</summary>
internal readonly ref struct ImagePainter
{
    private const float Nothing = 1e-5f;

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
        else if (Borders == default) PaintFilled(quads, region, color);
        else PaintSlices(quads, region, color);
    }

    /// <summary>The part of the rectangle that is filled.</summary>
    private (Vector2 From, Vector2 To) Filled()
    {
        var axis = Direction == FillDirection.Vertical ? Vector2.UnitY : Vector2.UnitX;
        var across = Vector2.One - axis;
        return FromOtherEnd ? (axis * (1 - Amount), Vector2.One) : (Vector2.Zero, (axis * Amount) + across);
    }

    private void PaintFilled(QuadWriter quads, Region region, Color color)
    {
        var (from, to) = Filled();
        PaintPart(quads, region, from, to, from, to, color);
    }

    // The rim runs around the filled part, so a bar has its round end wherever it ends.
    private void PaintSlices(QuadWriter quads, Region region, Color color)
    {
        var (from, to) = Filled();
        var size = (to - from) * new Vector2(Width, Height);

        // A rectangle too small for its rim squeezes it.
        var tightX = MathF.Min(1, size.X / MathF.Max(1, Borders.Left + Borders.Right)) / Width;
        var tightY = MathF.Min(1, size.Y / MathF.Max(1, Borders.Bottom + Borders.Top)) / Height;
        ReadOnlySpan<float> x = [from.X, from.X + (Borders.Left * tightX), to.X - (Borders.Right * tightX), to.X];
        ReadOnlySpan<float> y = [from.Y, from.Y + (Borders.Bottom * tightY), to.Y - (Borders.Top * tightY), to.Y];
        ReadOnlySpan<float> u = [0, Borders.Left / PictureSize.X, 1 - (Borders.Right / PictureSize.X), 1];
        ReadOnlySpan<float> v = [0, Borders.Bottom / PictureSize.Y, 1 - (Borders.Top / PictureSize.Y), 1];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (x[column + 1] - x[column] > Nothing && y[row + 1] - y[row] > Nothing)
                {
                    PaintPart(quads, region, new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                        new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]), color);
                }
    }

    /// <summary>All measures are shares, of the rectangle and of the picture.</summary>
    private void PaintPart(QuadWriter quads, Region region, Vector2 from, Vector2 to, Vector2 pictureFrom, Vector2 pictureTo, Color color) =>
        quads.Add(region,
            Corner(from, pictureFrom),
            Corner(new Vector2(to.X, from.Y), new Vector2(pictureTo.X, pictureFrom.Y)),
            Corner(to, pictureTo),
            Corner(new Vector2(from.X, to.Y), new Vector2(pictureFrom.X, pictureTo.Y)), color);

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
