/*
 * Turns quads into rows of pixels and hands these to Brush. Sheet asks MayHide and HiddenBy which
 * cells of a tile lie under something solid, then calls Paint with those cells. An even quad is
 * painted whole, another as two triangles; for each part a Shape works out how point and colour
 * change per pixel, then fills, copies, lays, stretches or shades row by row. Stretches leaves out
 * the hidden pieces of a row. Tiles must begin at multiples of 128 and 64, since cells are found
 * from a pixel's place in the whole picture.
 */
using System.Numerics;
using System.Runtime.Intrinsics;

namespace Orvane.Engine;

/// <summary>The part of a picture in memory that is painted now: right and bottom lie outside.</summary>
internal readonly unsafe record struct Area(nint Pixels, int Pitch, int Left, int Top, int Right, int Bottom)
{
    /// <summary>
    /// The place counts from the corner of the whole picture, not from Left and Top, and Pitch
    /// counts pixels, not bytes. Nothing is checked.
    /// </summary>
    public uint* At(int x, int y) => (uint*)Pixels + (y * Pitch) + x;

    /// <summary>
    /// Areas that do not meet leave Left at or beyond Right, or Top at or beyond Bottom; the loops
    /// then paint nothing.
    /// </summary>
    public Area Within(int left, int top, int right, int bottom) =>
        this with { Left = Math.Max(Left, left), Top = Math.Max(Top, top), Right = Math.Min(Right, right), Bottom = Math.Min(Bottom, bottom) };
}

/// <summary>Paints quads, row by row. A pixel belongs to the quad in which its middle lies, so neighbours neither overlap nor leave a gap.</summary>
internal readonly unsafe ref struct Shape
{
    private const float Exact = 0.01f;
    /// <summary>
    /// One texel in numbers with sixteen bits behind the point, which Brush takes apart again with
    /// &gt;&gt; 16.
    /// </summary>
    private const float One = 65536;

    /// <summary>A tile's cells, as bits of a number: eight in a row, four rows.</summary>
    private const int Cell = 16;
    /// <summary>
    /// Eight cells of 16 make 128 and four make 64, the size of Sheet's tiles, and together they
    /// fill the 32 bits of a uint. A change to one of these numbers needs the others changed, too.
    /// </summary>
    private const int CellsInRow = 8;
    private const int CellRows = 4;

    private readonly ReadOnlySpan<Vertex> corners;
    private readonly Region region;
    /// <summary>
    /// How many texels the point moves for one pixel to the right and for one down. A 50 by 50
    /// piece on a quad of 100 by 100 gives (0.5, 0) and (0, 0.5).
    /// </summary>
    private readonly Vector2 pointX, pointY;
    private readonly Vector4 colorX, colorY;

    /// <summary>
    /// The area is the cross product of the two edges at the first corner. Its sign may be either,
    /// but it must not be near zero, which both callers check. Dividing the edges by it gives the
    /// share that each has in one step to the right or down.
    /// </summary>
    private Shape(ReadOnlySpan<Vertex> corners, Region region, float area)
    {
        this.corners = corners;
        this.region = region;
        ref readonly var a = ref corners[0];
        ref readonly var b = ref corners[1];
        // The fourth corner of a quad or the third of a triangle: in both cases the other
        // neighbour of the first.
        ref readonly var c = ref corners[^1];
        var (ab, ac) = ((b.Place - a.Place) / area, (c.Place - a.Place) / area);
        var size = new Vector2(region.Page.Width, region.Page.Height);
        var (pointB, pointC) = ((b.Point - a.Point) * size, (c.Point - a.Point) * size);
        pointX = (pointB * ac.Y) - (pointC * ab.Y);
        pointY = (pointC * ab.X) - (pointB * ac.X);
        var (colorB, colorC) = (b.Color - a.Color, c.Color - a.Color);
        if (colorB == Vector4.Zero && colorC == Vector4.Zero) return;

        colorX = (colorB * ac.Y) - (colorC * ab.Y);
        colorY = (colorC * ab.X) - (colorB * ac.X);
    }

    /// <summary>Whether a quad shows the whole picture evenly and lets nothing through but at its gaps.</summary>
    public static bool MayHide(ReadOnlySpan<Vertex> quad, Region region)
    {
        ref readonly var a = ref quad[0];
        ref readonly var c = ref quad[2];
        if (a.Color.W < 1 || a.Color != quad[1].Color || a.Color != c.Color || a.Color != quad[3].Color) return false;
        if ((a.Place + c.Place - quad[1].Place - quad[3].Place).LengthSquared() >= Exact * Exact) return false;

        var size = Vector2.Abs((c.Point - a.Point) * new Vector2(region.Page.Width, region.Page.Height));
        // Only lengths are compared, so a mirrored picture passes as well. Solid.Of comes last and
        // is asked only for quads that pass the rest. HiddenBy needs a yes from here first,
        // because it uses region.Solid without a check.
        return Vector2.DistanceSquared(size, new Vector2(region.Width, region.Height)) < Exact && Solid.Of(region) is not null;
    }

    /// <summary>The cells of a tile that a quad hides wholly.</summary>
    public static uint HiddenBy(ReadOnlySpan<Vertex> quad, Region region, Vector2 tile)
    {
        var (ab, ac) = (quad[1].Place - quad[0].Place, quad[3].Place - quad[0].Place);
        var size = (ab.X * ac.Y) - (ab.Y * ac.X);
        if (MathF.Abs(size) < Exact) return 0;

        var shape = new Shape(quad, region, size);
        // The texels crossed by going one pixel right and one down; half a cell of that reaches a
        // cell's corner. At a picture's own size the radius becomes 8 * 1 + 2 = 10.
        var way = Vector2.Abs(shape.pointX) + Vector2.Abs(shape.pointY);
        // A pixel takes from its neighbours, too.
        var radius = (Cell / 2 * MathF.Max(way.X, way.Y)) + 2;
        var first = (quad[0].Point * new Vector2(region.Page.Width, region.Page.Height)) - new Vector2(region.X, region.Y);
        var hidden = 0u;
        for (var i = 0; i < CellsInRow * CellRows; i++)
        {
            // The middle of the cell, seen from the first corner. Cell 10 is column 2 in row 1, so
            // its middle lies at 40, 24 in the tile.
            var away = tile + (new Vector2(i % CellsInRow, i / CellsInRow) * Cell) + new Vector2(Cell / 2) - quad[0].Place;
            if (region.Solid!.Reaches(first + (shape.pointX * away.X) + (shape.pointY * away.Y), radius)) hidden |= 1u << i;
        }

        return hidden;
    }

    /// <param name="hidden">Cells of the tile that something else will cover.</param>
    public static void Paint(in Area area, ReadOnlySpan<Vertex> quad, Region region, uint hidden)
    {
        ref readonly var a = ref quad[0];
        ref readonly var b = ref quad[1];
        ref readonly var c = ref quad[2];
        ref readonly var d = ref quad[3];
        // If place, point and colour each form a parallelogram, one set of steps holds for the
        // whole quad. Otherwise each triangle gets its own steps, and both meet on the line from a
        // to c.
        var isEven = (a.Place + c.Place - b.Place - d.Place).LengthSquared() < Exact * Exact
            && (a.Point + c.Point - b.Point - d.Point).LengthSquared() < 1e-12f
            && (a.Color + c.Color - b.Color - d.Color).LengthSquared() < 1e-6f;
        if (isEven)
        {
            PaintPart(area, quad, region, hidden);
            return;
        }

        PaintPart(area, quad[..3], region, hidden);
        PaintPart(area, [a, c, d], region, hidden);
    }

    private static void PaintPart(in Area area, ReadOnlySpan<Vertex> corners, Region region, uint hidden)
    {
        var (ab, ac) = (corners[1].Place - corners[0].Place, corners[^1].Place - corners[0].Place);
        var size = (ab.X * ac.Y) - (ab.Y * ac.X);
        // Shapes with next to no area are left out, or the constructor would divide by nearly
        // zero.
        if (MathF.Abs(size) < Exact) return;

        new Shape(corners, region, size).Paint(area, hidden);
    }

    private void Paint(Area area, uint hidden)
    {
        var (low, high) = (corners[0].Place, corners[0].Place);
        foreach (ref readonly var corner in corners[1..]) (low, high) = (Vector2.Min(low, corner.Place), Vector2.Max(high, corner.Place));
        // One rounding serves both sides: it finds the first pixel inside at the low edge and the
        // first outside at the high one. If two quads meet at 10.5, pixel 10 belongs to the right
        // one alone.
        area = area.Within(FirstAfter(low.X), FirstAfter(low.Y), FirstAfter(high.X), FirstAfter(high.Y));
        if (area.Left >= area.Right) return;

        var isBox = corners.Length == 4 && IsUpright(corners[0].Place, corners[1].Place) && IsUpright(corners[1].Place, corners[2].Place);
        var color = corners[0].Color;
        // Pixels begin with blue and vertex colours with red, hence the turned order.
        var tint = Brush.Tint(Vector128.Create(color.Z, color.Y, color.X, color.W));
        var isTinted = tint != Vector128.Create((ushort)256);
        var isShaded = colorX != Vector4.Zero || colorY != Vector4.Zero;
        var page = region.Page;
        var texels = page.Pixels;
        var plain = region.IsPlain && !isShaded ? (Vector128.WidenLower(Vector128.CreateScalar(texels[(region.Y * page.Width) + region.X]).AsByte()) * tint) >> 8 : default;
        // The upper half is still empty here, and Fill needs the pixel in both.
        plain = Vector128.Create(plain.GetLower(), plain.GetLower());
        var hasOwnSize = isBox && Vector2.DistanceSquared(pointX, Vector2.UnitX) < 1e-6f && Vector2.DistanceSquared(pointY, Vector2.UnitY) < 1e-6f;

        for (var y = area.Top; y < area.Bottom; y++)
        {
            var (left, right) = isBox ? (area.Left, area.Right) : Cross(y + 0.5f, area.Left, area.Right);
            var count = right - left;
            if (count <= 0) continue;

            var to = area.At(left, y);
            // The shift brings the eight cells of this row to the lowest bits. For y = 100 the row
            // of cells is 100 / 16 % 4 = 2, so it shifts by 16.
            var stretches = new Stretches(hidden >> (y / Cell % CellRows * CellsInRow), left, right);
            if (region.IsPlain && !isShaded)
            {
                while (stretches.Next(out var from, out var length)) Brush.Fill(to + from, length, plain);
                continue;
            }

            // The middle of the pixel, seen from the first corner.
            var away = new Vector2(left + 0.5f, y + 0.5f) - corners[0].Place;
            // Texels have their middle at a half, too. With that taken off, 7.5 becomes 7, which
            // is texel 7 unmixed, and the whole part names the upper left of the four that are
            // mixed.
            var point = (corners[0].Point * new Vector2(page.Width, page.Height)) + (pointX * away.X) + (pointY * away.Y) - new Vector2(0.5f);
            var nearest = new Vector2(MathF.Round(point.X), MathF.Round(point.Y));
            if (hasOwnSize && !isShaded && Vector2.DistanceSquared(point, nearest) < Exact * Exact)
            {
                var line = texels + ((int)nearest.Y * page.Width) + (int)nearest.X;
                while (stretches.Next(out var from, out var length))
                {
                    if (region.IsOpaque && !isTinted) new ReadOnlySpan<uint>(line + from, length).CopyTo(new Span<uint>(to + from, length));
                    else Brush.Lay(to + from, line + from, length, tint, isTinted);
                }

                continue;
            }

            var (stepX, stepY) = ((int)MathF.Round(pointX.X * One), (int)MathF.Round(pointX.Y * One));
            if (!Lies(point.X, stepX, count, region.X, region.Width, out var fromX) || !Lies(point.Y, stepY, count, region.Y, region.Height, out var fromY)) continue;

            if (!isShaded)
            {
                while (stretches.Next(out var from, out var length))
                    Brush.Stretch(to + from, length, texels, page.Width, fromX + (stepX * from), fromY + (stepY * from), stepX, stepY, tint, isTinted);
                continue;
            }

            var here = color + (colorX * away.X) + (colorY * away.Y);
            // The whole row is shaded, hidden cells included; what hides them is painted later and
            // covers them.
            Brush.Shade(to, count, texels, page.Width, fromX, fromY, stepX, stepY, Vector128.Create(here.Z, here.Y, here.X, here.W), Vector128.Create(colorX.Z, colorX.Y, colorX.X, colorX.W));
        }
    }

    /// <summary>The first pixel whose middle lies at or after that place.</summary>
    private static int FirstAfter(float place) => (int)Math.Clamp(MathF.Ceiling(place - 0.5f), -1e6f, 1e6f);

    /// <summary>
    /// Compared exactly, so the slightest tilt sends a shape through Cross row by row.
    /// </summary>
    private static bool IsUpright(Vector2 a, Vector2 b) => a.X == b.X || a.Y == b.Y;

    // Sums lose a little on their way. The first and the last point are kept on the picture, or they would read beside it.
    private static bool Lies(float point, int step, int count, int from, int size, out int first)
    {
        // For a region at 10 with size 4 the whole part may be 9 to 13. As Brush reads the next
        // texel as well, 9 to 14 are touched: a ring of one around the region.
        var (low, high) = ((from - 1L) << 16, ((from + (long)size) << 16) - 1);
        var begin = (long)(point * One);
        var end = begin + ((long)step * (count - 1));
        var (least, most) = (Math.Min(begin, end), Math.Max(begin, end));
        if (most > high) begin -= most - high;
        else if (least < low) begin += low - least;
        first = (int)begin;
        // Moving the start helps only if the span is short enough. If not, the caller leaves out
        // the row and first is not used.
        return most - least <= high - low;
    }

    /// <summary>Where a line across the picture enters and leaves the shape.</summary>
    private (int Left, int Right) Cross(float line, int least, int most)
    {
        var (left, right) = (float.MaxValue, float.MinValue);
        for (var i = 0; i < corners.Length; i++)
        {
            // From the upper to the lower corner: the neighbour that shares this edge finds the very same place.
            var (upper, lower) = (corners[i].Place, corners[i + 1 == corners.Length ? 0 : i + 1].Place);
            if (upper.Y > lower.Y) (upper, lower) = (lower, upper);
            // An edge owns its upper end but not its lower one, so a corner right on the line,
            // where one edge ends and the next goes on, counts once. Level edges drop out here,
            // which also keeps the division below from a zero.
            if (upper.Y > line || lower.Y <= line) continue;

            var x = upper.X + ((line - upper.Y) * ((lower.X - upper.X) / (lower.Y - upper.Y)));
            (left, right) = (MathF.Min(left, x), MathF.Max(right, x));
        }

        // Where no edge was met, left is still above right and the row is empty. The two outermost
        // crossings are enough, since only triangles and parallelograms come here.
        return left > right ? (0, 0) : (Math.Max(least, FirstAfter(left)), Math.Min(most, FirstAfter(right)));
    }

    /// <summary>
    /// The pieces of a row that are seen. They begin and end with the fours in which the whole row would be painted, so that each pixel
    /// is reckoned as it would be without anything above it.
    /// </summary>
    private ref struct Stretches
    {
        /// <summary>
        /// Has to match the step of the loops of four in Brush.
        /// </summary>
        private const int Four = 4;

        private readonly uint hidden;
        private readonly int left;
        private readonly int right;
        private int at;

        public Stretches(uint hidden, int left, int right) => (this.hidden, this.left, this.right, at) = (hidden, left, right, left);

        public bool Next(out int from, out int length)
        {
            while (at < right && IsHidden(at)) at = After(at);
            if (at >= right)
            {
                from = length = 0;
                return false;
            }

            // With left 13, right 60 and cell 1 hidden, the first piece is 0 with length 4; the
            // second would start at 32 - 13 = 19, is rounded down to 16 and has length 31. The few
            // hidden pixels taken in are covered later. A hidden cell between two pieces is 16
            // wide, so they do not meet and no pixel is blended twice.
            from = (at - left) / Four * Four;
            while (at < right && !IsHidden(at)) at = After(at);
            length = Math.Min(right - left, (at - left + Four - 1) / Four * Four) - from;
            return true;
        }

        private readonly bool IsHidden(int x) => (hidden >> (x / Cell % CellsInRow) & 1) != 0;

        private readonly int After(int x) => Math.Min(right, (x / Cell * Cell) + Cell);
    }
}
