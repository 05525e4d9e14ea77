/*
 * Cuts a quad to the outer rectangle and dims it from full strength at the inner one to nothing at
 * the outer edge. Cut lays a grid of lines over the rectangle, clips the quad to each cell with
 * four calls of Side, dims the corners with Fade and hands the pieces to the list as quads.
 * Strength is set only at corners and runs evenly between them, which is why the rims need lines
 * of their own.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>Cuts quads to a rectangle with a fading rim, by geometry alone: the same picture on every device.</summary>
internal static class Cutter
{
    /// <summary>
    /// Cutting a convex shape by a line adds at most one corner, so a quad cut by four sides has at
    /// most 8.
    /// </summary>
    private const int MostCorners = 16;
    private const int RoundSteps = 4;

    public static void Cut(Span<Vertex> quad, Vector4 outer, Vector4 inner, Region region, QuadList into)
    {
        // Cuts that do not overlap leave such an empty rectangle. Divide also needs low below
        // high, as Math.Clamp throws otherwise.
        if (outer.X >= outer.Z || outer.Y >= outer.W) return;

        // Between two lines the fading runs straight. Where two rims meet it is round, and takes some more lines.
        var isRound = (inner.X > outer.X || inner.Z < outer.Z) && (inner.Y > outer.Y || inner.W < outer.W);
        Span<float> columns = stackalloc float[(2 * RoundSteps) + 2];
        Span<float> rows = stackalloc float[columns.Length];
        columns = columns[..Divide(outer.X, inner.X, inner.Z, outer.Z, isRound ? RoundSteps : 1, columns)];
        rows = rows[..Divide(outer.Y, inner.Y, inner.W, outer.W, isRound ? RoundSteps : 1, rows)];
        Span<Vertex> cell = stackalloc Vertex[MostCorners];
        Span<Vertex> spare = stackalloc Vertex[MostCorners];
        for (var row = 0; row + 1 < rows.Length; row++)
        {
            for (var column = 0; column + 1 < columns.Length; column++)
            {
                var (left, right, top, bottom) = (columns[column], columns[column + 1], rows[row], rows[row + 1]);
                // A side without a rim gives lines on the same spot.
                if (left >= right || top >= bottom) continue;

                quad.CopyTo(cell);
                var count = quad.Length;
                // The line (1, 0, -left) is positive where x exceeds left. Four calls swap the
                // buffers back, so the result ends in cell.
                count = Side(cell, spare, count, new Vector3(1, 0, -left));
                count = Side(spare, cell, count, new Vector3(-1, 0, right));
                count = Side(cell, spare, count, new Vector3(0, 1, -top));
                count = Side(spare, cell, count, new Vector3(0, -1, bottom));
                if (count < 3) continue;

                for (var i = 0; i < count; i++) Fade(ref cell[i], outer, inner);
                Write(cell[..count], region, into);
            }
        }
    }

    // Lines across the fading rims and around what lies between them.
    private static int Divide(float low, float innerLow, float innerHigh, float high, int steps, Span<float> lines)
    {
        // Clamping keeps the lines in rising order. For 0, 8, 92, 100 and 4 steps they are 0, 2,
        // 4, 6, 8, 92, 94, 96, 98, 100.
        innerLow = Math.Clamp(innerLow, low, high);
        innerHigh = Math.Clamp(innerHigh, innerLow, high);
        for (var i = 0; i <= steps; i++)
        {
            lines[i] = float.Lerp(low, innerLow, i / (float)steps);
            lines[steps + 1 + i] = float.Lerp(innerHigh, high, i / (float)steps);
        }

        return (2 * steps) + 2;
    }

    // Keeps what lies on the positive side of a line.
    private static int Side(ReadOnlySpan<Vertex> from, Span<Vertex> to, int count, Vector3 line)
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            ref readonly var here = ref from[i];
            ref readonly var next = ref from[(i + 1) % count];
            var a = (here.Place.X * line.X) + (here.Place.Y * line.Y) + line.Z;
            var b = (next.Place.X * line.X) + (next.Place.Y * line.Y) + line.Z;
            if (a >= 0) to[kept++] = here;
            // With a at 3 and b at -1 the new corner lies 0.75 of the way. A corner right on the
            // line is kept once and makes no second one.
            if ((a > 0 && b < 0) || (a < 0 && b > 0)) to[kept++] = Vertex.Mix(here, next, a / (a - b));
        }

        return kept;
    }

    private static void Fade(ref Vertex vertex, Vector4 outer, Vector4 inner)
    {
        var place = vertex.Place;
        vertex.Color *= Ramp(place.X - outer.X, inner.X - outer.X) * Ramp(outer.Z - place.X, outer.Z - inner.Z)
            * Ramp(place.Y - outer.Y, inner.Y - outer.Y) * Ramp(outer.W - place.Y, outer.W - inner.W);
    }

    /// <summary>
    /// A side without a rim keeps full strength, and nothing is divided by zero.
    /// </summary>
    private static float Ramp(float distance, float width) => width <= 0 ? 1 : Math.Clamp(distance / width, 0, 1);

    // A polygon as quads that share its first corner; the last one may be a triangle.
    private static void Write(ReadOnlySpan<Vertex> polygon, Region region, QuadList into)
    {
        // Five corners give 0, 1, 2, 3 and then 0, 3, 4, 4.
        for (var i = 1; i + 1 < polygon.Length; i += 2)
            into.Add(region, polygon[0], polygon[i], polygon[i + 1], polygon[Math.Min(i + 2, polygon.Length - 1)]);
    }
}
