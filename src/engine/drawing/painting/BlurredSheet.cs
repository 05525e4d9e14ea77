/*
 * Paints one camera's quads on a private sheet, shrinks the changed parts, softens the small
 * picture in two passes and lays it on the caller's sheet. Draw runs these steps in order, each
 * reading what the one before left: sharp, small, half, soft, then the atlas page of region. The
 * buffers last between calls, so without changes and at the same radius the earlier result is laid
 * on again.
 */
using System.Numerics;
using System.Runtime.Intrinsics;
using SDL;

namespace Orvane.Engine;

/// <summary>What one camera draws, blurred: painted on a sheet of its own, shrunk, softened and laid on the picture again.</summary>
internal sealed unsafe class BlurredSheet
{
    /// <summary>Divides the sides of a tile, so that changed tiles can be shrunk alone. Four pixels are worked on at once.</summary>
    private const int Shrink = 4;

    private readonly Sheet sharp;
    /// <summary>
    /// used counts the shrunk columns that hold picture, and width is that rounded up to a multiple
    /// of 4: a sheet 722 wide gives 181 and 184.
    /// </summary>
    private readonly int used, width, height;
    private readonly uint[] small, half, soft, padded;
    private readonly Region region;
    private float radius;
    private int stamp;

    public BlurredSheet(int width, int height)
    {
        sharp = new Sheet(width, height, isClear: true);
        used = (width + Shrink - 1) / Shrink;
        this.width = (used + 3) / 4 * 4;
        this.height = (height + Shrink - 1) / Shrink;
        small = new uint[this.width * this.height];
        half = new uint[small.Length];
        soft = new uint[small.Length];
        // One row with room for the farthest neighbours on both sides, so the pass across needs no
        // check at the edges.
        padded = new uint[this.width + (2 * Blur.MostWeights)];
        var page = new AtlasPage(this.width + (2 * AtlasPage.Rim), this.height + (2 * AtlasPage.Rim), isShared: false);
        region = new Region(page, AtlasPage.Rim, AtlasPage.Rim, this.width, this.height);
    }

    public void Draw(QuadList quads, in CameraView view, Sheet onto)
    {
        sharp.Begin();
        sharp.Add(quads, view);
        sharp.Finish();
        foreach (var change in sharp.Changes) ShrinkPart(change);
        if (sharp.Changes.Count > 0 || radius != view.Blur) Soften(view.Blur);

        // On its way from sharp to soft the picture is both.
        var share = Blur.ShareOf(view.Blur);
        if (share < 1) onto.Add(quads, view);

        // Reaches past the sheet when width was rounded up, 736 for 722.
        var (right, bottom) = (width * Shrink, height * Shrink);
        var color = new Vector4(share);
        var page = new Vector2(region.Page.Width, region.Page.Height);
        onto.Add(region, [Corner(0, 0), Corner(right, 0), Corner(right, bottom), Corner(0, bottom)], view.Clip);

        Vertex Corner(int x, int y) => new()
        {
            Place = new Vector2(x, y),
            Color = color,
            Point = new Vector2(region.X + (x / Shrink), region.Y + (y / Shrink)) / page,
        };
    }

    private void ShrinkPart(SDL_Rect part)
    {
        var from = (uint*)sharp.Pixels;
        for (var y = part.y; y < part.y + part.h; y += Shrink)
        {
            for (var x = part.x; x < part.x + part.w; x += Shrink)
            {
                // What would reach over the edge is taken from a little further in.
                var sum = Vector128<ushort>.Zero;
                for (var row = y; row < y + Shrink; row++)
                {
                    // At 722 wide the last block loads columns 718 to 721 instead of 720 to 723,
                    // and rows below the last repeat it.
                    var four = Vector128.Load(from + (Math.Min(row, sharp.Height - 1) * sharp.Width) + Math.Max(0, Math.Min(x, sharp.Width - Shrink)));
                    var (left, right) = Vector128.Widen(four.AsByte());
                    sum += left + right;
                }

                // Each half holds the sum of 8 of the 16 pixels; adding the halves swapped joins
                // them, and >> 4 makes the mean. The highest sum, 16 * 255 = 4080, fits 16 bits.
                sum = (sum + Vector128.Shuffle(sum.AsUInt64(), Vector128.Create(1UL, 0UL)).AsUInt16()) >> 4;
                small[(y / Shrink * width) + (x / Shrink)] = Vector128.Narrow(sum, sum).AsUInt32().ToScalar();
            }
        }
    }

    private void Soften(float radius)
    {
        this.radius = radius;
        Span<ushort> weights = stackalloc ushort[Blur.MostWeights];
        // Turns units into picture pixels and then into shrunk ones: at Scale 1 a radius of 8
        // becomes 2.
        weights = weights[..Blur.Weigh(radius * Screen.Scale / Shrink, weights)];

        // Beyond its edges a picture goes on as it ends.
        var line = padded.AsSpan();
        fixed (uint* begin = line[Blur.MostWeights..], across = half, down = soft)
        {
            for (var y = 0; y < height; y++)
            {
                var row = small.AsSpan(y * width, used);
                line[..Blur.MostWeights].Fill(row[0]);
                row.CopyTo(line[Blur.MostWeights..]);
                line[(Blur.MostWeights + used)..].Fill(row[^1]);
                for (var x = 0; x < width; x += 4) Mix(begin + x, 1, weights.Length, weights.Length, weights).Store(across + (y * width) + x);
            }

            // The pass down has no padding: Mix is told how many rows lie above and below and
            // stays on the edge row beyond them. It writes to soft, since half must still hold the
            // neighbours unchanged.
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x += 4) Mix(across + (y * width) + x, width, y, height - 1 - y, weights).Store(down + (y * width) + x);
        }

        region.Page.Write(region, soft);
        // Has to change with the pixels: Solid.Of compares it to know whether its earlier result
        // still holds.
        region.Stamp = --stamp;
    }

    /// <summary>Mixes four pixels with their neighbours to both sides, of which there are so many before and after.</summary>
    private static Vector128<uint> Mix(uint* at, int step, int before, int after, ReadOnlySpan<ushort> weights)
    {
        var (left, right) = Vector128.Widen(Vector128.Load(at).AsByte());
        // Weights count in 256ths, and 128 rounds to the nearest. The first weight plus twice the
        // others must not exceed 256, or white overflows: 255 * 256 + 128 = 65408 still fits 16
        // bits. With weights 128 and 64, a value of 100 between 200 and 40 gives 28288 >> 8 = 110.
        left = (left * weights[0]) + Vector128.Create((ushort)128);
        right = (right * weights[0]) + Vector128.Create((ushort)128);
        for (var away = 1; away < weights.Length; away++)
        {
            var (left1, right1) = Vector128.Widen(Vector128.Load(at - (Math.Min(away, before) * step)).AsByte());
            var (left2, right2) = Vector128.Widen(Vector128.Load(at + (Math.Min(away, after) * step)).AsByte());
            left += (left1 + left2) * weights[away];
            right += (right1 + right2) * weights[away];
        }

        return Vector128.Narrow(left >> 8, right >> 8).AsUInt32();
    }
}
