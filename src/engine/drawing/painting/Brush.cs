/*
 * Blends rows of pixels onto a picture in memory, for Shape when it paints and for Sheet when it
 * fades. The callers clip and choose the rows; nothing here checks a pointer or a count against
 * the picture. Lay, Fill and Stretch take several pixels at a time and leave what remains to
 * single steps, while Shade goes pixel by pixel. Blending follows one sum throughout: what lies
 * below times Uncovered, shifted down by eight, plus the new pixel. No state is kept between
 * calls, so threads can paint different pixels at once.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Orvane.Engine;

/// <summary>
/// Puts rows of pixels onto others. A pixel is blue, green, red and alpha, multiplied by alpha: what it covers is taken away, the rest is
/// added. Light has no alpha and takes nothing away. Two pixels are worked on at once, each part with sixteen bits.
/// </summary>
internal static unsafe class Brush
{
    /// <summary>The colour by which a picture is multiplied; 256 leaves it as it is.</summary>
    public static Vector128<ushort> Tint(Vector128<float> color)
    {
        // Adding a half before the cut rounds: 0.5 becomes 128.5 and then 128. The cap at 256
        // keeps 255 * 256 = 65280 within sixteen bits. Nothing is capped from below, so a colour
        // that may fall under zero has to be raised first, as Shade does.
        var parts = Vector128.ConvertToInt32(Vector128.Min((color * 256) + Vector128.Create(0.5f), Vector128.Create(256f)));
        return Vector128.Narrow(parts, parts).AsUInt16();
    }

    /// <summary>A picture at its own size.</summary>
    public static void Lay(uint* to, uint* from, int count, Vector128<ushort> tint, bool isTinted)
    {
        for (; count >= 4; count -= 4, to += 4, from += 4)
        {
            var four = Vector128.Load(from).AsByte();
            // Four zeros neither cover nor add anything. Light has no alpha but other parts above
            // zero, so it goes on.
            if (four == Vector128<byte>.Zero) continue;

            var (low, high) = Vector128.Widen(four);
            if (isTinted) (low, high) = ((low * tint) >> 8, (high * tint) >> 8);
            var (belowLow, belowHigh) = Vector128.Widen(Vector128.Load(to).AsByte());
            Join(low, high, (belowLow * Uncovered(low)) >> 8, (belowHigh * Uncovered(high)) >> 8).AsUInt32().Store(to);
        }

        for (; count > 0; count--, to++, from++)
        {
            if (*from == 0) continue;

            var one = Vector128.WidenLower(Vector128.CreateScalar(*from).AsByte());
            Put(to, isTinted ? (one * tint) >> 8 : one);
        }
    }

    /// <summary>One colour.</summary>
    public static void Fill(uint* to, int count, Vector128<ushort> color)
    {
        // The same pixel must stand in both halves of the colour: the loop joins it to two pixels
        // at a time, while Put uses the lower half only.
        var uncovered = Uncovered(color);
        for (; count >= 4; count -= 4, to += 4)
        {
            var (low, high) = Vector128.Widen(Vector128.Load(to).AsByte());
            Join(color, color, (low * uncovered) >> 8, (high * uncovered) >> 8).AsUInt32().Store(to);
        }

        for (; count > 0; count--, to++) Put(to, color);
    }

    /// <summary>Takes what was painted so far back to what was there before it.</summary>
    /// <param name="share">What is kept of it, up to 256.</param>
    public static void Mix(uint* to, uint* before, int count, ushort share)
    {
        var rest = (ushort)(256 - share);
        for (; count >= 4; count -= 4, to += 4, before += 4)
        {
            var (low, high) = Vector128.Widen(Vector128.Load(to).AsByte());
            var (lowBefore, highBefore) = Vector128.Widen(Vector128.Load(before).AsByte());
            Vector128.Narrow(Mix(low, lowBefore), Mix(high, highBefore)).AsUInt32().Store(to);
        }

        for (; count > 0; count--, to++, before++)
        {
            var one = Mix(Vector128.WidenLower(Vector128.CreateScalar(*to).AsByte()), Vector128.WidenLower(Vector128.CreateScalar(*before).AsByte()));
            *to = Vector128.Narrow(one, one).AsUInt32().ToScalar();
        }

        // The two shares add up to 256, so the sum is at most 255 * 256 + 128 = 65408 and fits.
        // With a share of 64, 200 over 100 gives (12800 + 19200 + 128) >> 8 = 125; with 256 the
        // pixel stays as it is.
        Vector128<ushort> Mix(Vector128<ushort> now, Vector128<ushort> then) => ((now * share) + (then * rest) + Vector128.Create((ushort)128)) >> 8;
    }

    /// <summary>A picture stretched or turned: each pixel is mixed from the four nearest ones. Points and steps have sixteen bits behind the point.</summary>
    public static void Stretch(uint* to, int count, uint* from, int pitch, int x, int y, int stepX, int stepY, Vector128<ushort> tint, bool isTinted)
    {
        // StretchFours does whole fours and returns how many pixels that were; the loops below go
        // on from there. It weighs with six bits and they with eight, so a pixel can come out
        // slightly different by the way it takes. Shape therefore begins its pieces at multiples
        // of four.
        if (Avx2.IsSupported)
        {
            var done = StretchFours(to, count, from, pitch, x, y, stepX, stepY, Vector256.Create(tint, tint), isTinted);
            to += done;
            (count, x, y) = (count - done, x + (stepX * done), y + (stepY * done));
        }

        for (; count >= 2; count -= 2, to += 2)
        {
            var at = from + ((y >> 16) * pitch) + (x >> 16);
            // Eight bytes hold a pixel and its right neighbour, here from two rows. The picture
            // thus needs one more column and one more row beyond the point; Shape.Lies keeps the
            // points in range.
            var (upper, lower) = (*(ulong*)at, *(ulong*)(at + pitch));
            var (nextX, nextY) = (x + stepX, y + stepY);
            at = from + ((nextY >> 16) * pitch) + (nextX >> 16);
            var (nextUpper, nextLower) = (*(ulong*)at, *(ulong*)(at + pitch));
            if ((upper | lower | nextUpper | nextLower) != 0)
            {
                var first = Mix(upper, lower, x, y);
                var second = Mix(nextUpper, nextLower, nextX, nextY);
                var two = Vector128.Create(first.GetLower(), second.GetLower());
                if (isTinted) two = (two * tint) >> 8;
                // Only the lower eight bytes of the result are stored, so it does not matter what
                // the upper halves given to Join hold.
                var below = Vector128.WidenLower(Vector128.CreateScalar(*(ulong*)to).AsByte());
                *(ulong*)to = Join(two, two, (below * Uncovered(two)) >> 8, below).AsUInt64().ToScalar();
            }

            (x, y) = (nextX + stepX, nextY + stepY);
        }

        if (count == 0) return;

        var last = from + ((y >> 16) * pitch) + (x >> 16);
        var one = Mix(*(ulong*)last, *(ulong*)(last + pitch), x, y);
        Put(to, isTinted ? (one * tint) >> 8 : one);
    }

    /// <summary>The same with a colour that changes from pixel to pixel.</summary>
    public static void Shade(uint* to, int count, uint* from, int pitch, int x, int y, int stepX, int stepY, Vector128<float> color, Vector128<float> step)
    {
        for (; count > 0; count--, to++)
        {
            var at = from + ((y >> 16) * pitch) + (x >> 16);
            var (upper, lower) = (*(ulong*)at, *(ulong*)(at + pitch));
            // The steps can carry a colour a little below zero, which Tint would turn into a huge
            // factor. Point and colour move on even where nothing is painted.
            if ((upper | lower) != 0) Put(to, (Mix(upper, lower, x, y) * Tint(Vector128.Max(color, Vector128<float>.Zero))) >> 8);
            x += stepX;
            y += stepY;
            color += step;
        }
    }

    // Four pixels at once where the processor can multiply and add bytes. Parts behind the point have six bits here.
    private static int StretchFours(uint* to, int count, uint* from, int pitch, int x, int y, int stepX, int stepY, Vector256<ushort> tint, bool isTinted)
    {
        // Each part beside that of the right neighbour.
        var pairs = Vector256.Create((byte)0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15, 0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15);
        // Repeats the pair of weights of a pixel for its four parts. The shuffle works in each
        // half of the register by itself, hence the same pattern twice.
        var spread = Vector256.Create((byte)0, 1, 0, 1, 0, 1, 0, 1, 8, 9, 8, 9, 8, 9, 8, 9, 0, 1, 0, 1, 0, 1, 0, 1, 8, 9, 8, 9, 8, 9, 8, 9);
        var alphas = Vector256.Create((byte)6, 7, 6, 7, 6, 7, 6, 7, 14, 15, 14, 15, 14, 15, 14, 15, 6, 7, 6, 7, 6, 7, 6, 7, 14, 15, 14, 15, 14, 15, 14, 15);
        var fours = Vector128.Create(0, 1, 2, 3);
        var xs = Vector128.Create(x) + (fours * stepX);
        var ys = Vector128.Create(y) + (fours * stepY);
        var done = 0;
        for (; done <= count - 4; done += 4, xs += Vector128.Create(stepX * 4), ys += Vector128.Create(stepY * 4))
        {
            var places = ((ys >> 16) * pitch) + (xs >> 16);
            var upper = Four(from, places);
            var lower = Four(from + pitch, places);
            if ((upper | lower) == Vector256<ulong>.Zero) continue;

            var right = Avx2.ConvertToVector256Int64((xs >> 10) & Vector128.Create(63));
            // The low byte weighs the left pixel, the high byte the right one, together 64. A
            // quarter of the way gives 48 and 16: 100 and 200 become 4800 + 3200 = 8000, which is
            // 125 * 64. The greatest sum, 255 * 64 = 16320, fits a signed short.
            var weights = Avx2.Shuffle(((right << 8) | (Vector256.Create(64L) - right)).AsByte(), spread).AsSByte();
            // MultiplyHighRoundScale divides its product by 32768, so six bits moved up by nine
            // act as 64ths: 16 << 9 = 8192 is a quarter.
            var down = Avx2.Shuffle((Avx2.ConvertToVector256Int64((ys >> 10) & Vector128.Create(63)) << 9).AsByte(), spread).AsInt16();
            var above = Avx2.MultiplyAddAdjacent(Avx2.Shuffle(upper.AsByte(), pairs), weights);
            var under = Avx2.MultiplyAddAdjacent(Avx2.Shuffle(lower.AsByte(), pairs), weights);
            // The factor 64 of the weights is still in the sum; 32 is half of it and rounds before
            // the shift.
            var pixels = ((above + Avx2.MultiplyHighRoundScale(under - above, down) + Vector256.Create((short)32)) >> 6).AsUInt16();
            if (isTinted) pixels = (pixels * tint) >> 8;

            var alpha = Avx2.Shuffle(pixels.AsByte(), alphas).AsUInt16();
            var below = Avx2.ConvertToVector256Int16((byte*)(to + done)).AsUInt16();
            below = (below * (Vector256.Create((ushort)256) - alpha - (alpha >> 7))) >> 8;
            // Packing works in each half by itself: pixels 0 and 1 land in the first quarter, 2
            // and 3 in the third, and the permutation brings both together.
            var sum = Avx2.PackUnsignedSaturate((pixels + below).AsInt16(), (pixels + below).AsInt16());
            Avx2.Permute4x64(sum.AsInt64(), 0b1000).GetLower().AsUInt32().Store(to + done);
        }

        return done;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<ulong> Four(uint* from, Vector128<int> places) =>
        Vector256.Create(*(ulong*)(from + places[0]), *(ulong*)(from + places[1]), *(ulong*)(from + places[2]), *(ulong*)(from + places[3]));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Put(uint* to, Vector128<ushort> pixel)
    {
        var below = Vector128.WidenLower(Vector128.CreateScalar(*to).AsByte());
        *to = Join(pixel, pixel, (below * Uncovered(pixel)) >> 8, below).AsUInt32().ToScalar();
    }

    // Two pixels above each other and their right neighbours, mixed by the parts behind the point.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<ushort> Mix(ulong upper, ulong lower, int x, int y)
    {
        // Multiplied by a weight of up to 256, it sets that weight into four parts at once without
        // a carry between them.
        const ulong everyPart = 0x0001_0001_0001_0001;
        var (right, down) = ((uint)(x >> 8) & 255, (ushort)((y >> 8) & 255));
        var rows = ((Vector128.WidenLower(Vector128.CreateScalar(upper).AsByte()) * (ushort)(256 - down))
            + (Vector128.WidenLower(Vector128.CreateScalar(lower).AsByte()) * down)) >> 8;
        rows *= Vector128.Create((256 - right) * everyPart, right * everyPart).AsUInt16();
        // The lower half holds the left pixel and the upper half the right one; adding the swapped
        // halves leaves the same result in both. At a quarter of the way, 100 and 200 give (100 *
        // 192 + 200 * 64) >> 8 = 125.
        return (rows + Vector128.Shuffle(rows.AsUInt64(), Vector128.Create(1UL, 0UL)).AsUInt16()) >> 8;
    }

    // What is left of the pixels below, up to 256.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<ushort> Uncovered(Vector128<ushort> pixels)
    {
        var alpha = Vector128.Shuffle(pixels, Vector128.Create((ushort)3, 3, 3, 3, 7, 7, 7, 7));
        // The last term lets a full alpha leave nothing: 256 - 255 - 1 = 0. An alpha of 0 leaves
        // 256, 127 leaves 129 and 128 leaves 127.
        return Vector128.Create((ushort)256) - alpha - (alpha >> 7);
    }

    /// <summary>
    /// Narrowing cuts off the upper byte, so the parts that count must be at most 255. The
    /// saturating sum keeps light from wrapping round: 200 + 100 gives 255, not 44.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<byte> Join(Vector128<ushort> low, Vector128<ushort> high, Vector128<ushort> belowLow, Vector128<ushort> belowHigh) =>
        Vector128.AddSaturate(Vector128.Narrow(low, high), Vector128.Narrow(belowLow, belowHigh));
}
