using System.Numerics;

namespace Orvane.Engine;

/// <summary>Tells how far around each place of a picture nothing can be seen through it.</summary>
internal sealed class Solid
{
    private const int Block = 4;

    // A smaller picture hides too little to be worth the look.
    private const int LeastSize = 48;

    private readonly int columns;
    private readonly int rows;

    /// <summary>Rings of blocks without a gap, the block itself included.</summary>
    private readonly byte[] depths;

    private Solid(Region region)
    {
        (columns, rows, Stamp) = (region.Width / Block, region.Height / Block, region.Stamp);
        depths = new byte[columns * rows];
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
                if (IsFull(region, column * Block, row * Block)) depths[(row * columns) + column] = (byte)(1 + Least(column - 1, row, column - 1, row - 1, column, row - 1, column + 1, row - 1));
        }

        for (var row = rows - 1; row >= 0; row--)
        {
            for (var column = columns - 1; column >= 0; column--)
            {
                ref var depth = ref depths[(row * columns) + column];
                if (depth > 0) depth = (byte)Math.Min(depth, 1 + Least(column + 1, row, column + 1, row + 1, column, row + 1, column - 1, row + 1));
            }
        }
    }

    private int Stamp { get; }

    /// <returns>None for a picture that hides nothing to speak of.</returns>
    public static Solid? Of(Region region)
    {
        if (region.Width < LeastSize || region.Height < LeastSize) return null;
        if (region.Solid?.Stamp != region.Stamp) region.Solid = new Solid(region);
        return region.Solid;
    }

    /// <param name="at">From the picture's upper left corner.</param>
    public bool Reaches(Vector2 at, float radius)
    {
        var (column, row) = ((int)MathF.Floor(at.X / Block), (int)MathF.Floor(at.Y / Block));
        return DepthAt(column, row) is var depth && depth > 0 && (depth - 1) * Block >= radius;
    }

    private static unsafe bool IsFull(Region region, int left, int top)
    {
        var all = uint.MaxValue;
        for (var y = 0; y < Block; y++)
        {
            var line = region.Page.Pixels + ((region.Y + top + y) * region.Page.Width) + region.X + left;
            for (var x = 0; x < Block; x++) all &= line[x];
        }

        return all >> 24 == 255;
    }

    private int Least(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4) =>
        Math.Min(byte.MaxValue - 1, Math.Min(Math.Min(DepthAt(x1, y1), DepthAt(x2, y2)), Math.Min(DepthAt(x3, y3), DepthAt(x4, y4))));

    private int DepthAt(int column, int row) => column < 0 || row < 0 || column >= columns || row >= rows ? 0 : depths[(row * columns) + column];
}
