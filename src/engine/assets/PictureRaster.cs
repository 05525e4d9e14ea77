using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>
/// A finished picture as atlas pages keep it: rows from the top, one number a pixel with alpha, red, green and blue,
/// the colours not multiplied by alpha.
/// </summary>
/// <param name="Place">Where it lies in its drawing: left, top, width and height in units.</param>
internal sealed record PictureRaster(uint[] Pixels, int Width, int Height, Vector4 Place, bool IsOpaque)
{
    private const int MissingSize = 64;
    private const uint White = 0xFFFFFF;

    /// <summary>Takes a part of a drawn picture.</summary>
    public static unsafe PictureRaster From(SKPixmap drawn, SKRectI part, Vector4 place)
    {
        var pixels = new uint[part.Width * part.Height];
        fixed (uint* first = pixels)
            drawn.ReadPixels(new SKImageInfo(part.Width, part.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul), (nint)first, part.Width * sizeof(uint), part.Left, part.Top);

        return From(pixels, part.Width, part.Height, place);
    }

    public static PictureRaster From(uint[] pixels, int width, int height, Vector4 place)
    {
        var isOpaque = !pixels.AsSpan().ContainsAnyInRange(0u, 0xFEFFFFFF);
        if (!isOpaque) Bleed(pixels, width);
        return new PictureRaster(pixels, width, height, place, isOpaque);
    }

    /// <summary>Stands where a picture can't be drawn: seen at once, and not mistaken for art.</summary>
    public static PictureRaster Missing()
    {
        var pixels = new uint[MissingSize * MissingSize];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = ((i % MissingSize / 8) + (i / MissingSize / 8)) % 2 == 0 ? 0xFF400040 : 0xFFFF00FF;

        return new PictureRaster(pixels, MissingSize, MissingSize, new Vector4(0, 0, MissingSize, MissingSize), IsOpaque: true);
    }

    /// <summary>Grey for <see cref="Look.Grey"/>, all white for <see cref="Look.Glow"/>, else as it is.</summary>
    public PictureRaster As(Look look)
    {
        if (look is not (Look.Grey or Look.Glow)) return this;

        var changed = new uint[Pixels.Length];
        for (var i = 0; i < changed.Length; i++)
        {
            var pixel = Pixels[i];
            var value = (((pixel >> 16) & 255) * 77) + (((pixel >> 8) & 255) * 150) + ((pixel & 255) * 29);
            changed[i] = (pixel & ~White) | (look == Look.Glow ? White : (value >> 8) * 0x010101);
        }

        return this with { Pixels = changed };
    }

    public Region AddTo(Atlas atlas) => atlas.Add(Pixels, Width, Height, IsOpaque);

    /// <summary>The pixels as people handle them: rows from the bottom, four bytes each: red, green, blue, alpha.</summary>
    public byte[] ToBytes(int width, int height)
    {
        var bytes = new byte[width * height * 4];
        var (left, top) = ((int)MathF.Round(Place.X), (int)MathF.Round(Place.Y));
        for (var row = 0; row < Height; row++)
        {
            var below = height - 1 - row - top;
            if (below < 0 || below >= height) continue;

            for (var column = 0; column < Width && left + column < width; column++)
            {
                var pixel = Pixels[(row * Width) + column];
                var at = ((below * width) + left + column) * 4;
                if (pixel >> 24 != 0) (bytes[at], bytes[at + 1], bytes[at + 2], bytes[at + 3]) = ((byte)(pixel >> 16), (byte)(pixel >> 8), (byte)pixel, (byte)(pixel >> 24));
            }
        }

        return bytes;
    }

    /// <inheritdoc cref="ToBytes"/>
    public static PictureRaster FromBytes(ReadOnlySpan<byte> bytes, int width, int height)
    {
        var pixels = new uint[width * height];
        for (var row = 0; row < height; row++)
        {
            var from = MemoryMarshal.Cast<byte, uint>(bytes.Slice((height - 1 - row) * width * 4, width * 4));
            // Red and blue change places.
            for (var column = 0; column < width; column++)
                pixels[(row * width) + column] = (from[column] & 0xFF00FF00) | ((from[column] & 255) << 16) | ((from[column] >> 16) & 255);
        }

        return From(pixels, width, height, default);
    }

    // Stretched or turned pictures mix neighbouring pixels. What is clear takes its neighbour's colour, or dark rims would show.
    private static void Bleed(uint[] pixels, int width)
    {
        for (var i = 0; i < pixels.Length; i++)
        {
            if (pixels[i] >> 24 != 0) continue;

            var column = i % width;
            uint near = 0;
            if (column > 0 && pixels[i - 1] >> 24 != 0) near = pixels[i - 1];
            else if (column + 1 < width && pixels[i + 1] >> 24 != 0) near = pixels[i + 1];
            else if (i >= width && pixels[i - width] >> 24 != 0) near = pixels[i - width];
            else if (i + width < pixels.Length && pixels[i + width] >> 24 != 0) near = pixels[i + width];
            pixels[i] = near & White;
        }
    }
}
