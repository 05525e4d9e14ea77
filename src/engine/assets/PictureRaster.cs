using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>
/// A finished picture as atlas pages keep it: rows from the top, one number a pixel with alpha, red, green and blue,
/// the colours multiplied by alpha.
/// </summary>
/// <param name="Place">Where it lies in its drawing: left, top, width and height in units.</param>
internal sealed record PictureRaster(uint[] Pixels, int Width, int Height, Vector4 Place, bool IsOpaque)
{
    private const int MissingSize = 64;
    private const uint EveryPart = 0x01010101;

    /// <summary>Takes a part of a drawn picture.</summary>
    public static unsafe PictureRaster From(SKPixmap drawn, SKRectI part, Vector4 place)
    {
        var pixels = new uint[part.Width * part.Height];
        fixed (uint* first = pixels)
            drawn.ReadPixels(new SKImageInfo(part.Width, part.Height, SKColorType.Bgra8888, SKAlphaType.Premul), (nint)first, part.Width * sizeof(uint), part.Left, part.Top);

        return From(pixels, part.Width, part.Height, place);
    }

    public static PictureRaster From(uint[] pixels, int width, int height, Vector4 place) =>
        new(pixels, width, height, place, !pixels.AsSpan().ContainsAnyInRange(0u, 0xFEFFFFFF));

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
            changed[i] = look == Look.Glow ? (pixel >> 24) * EveryPart : (pixel & 0xFF000000) | ((value >> 8) * 0x010101);
        }

        return this with { Pixels = changed };
    }

    public Region AddTo(Atlas atlas)
    {
        var region = PlaceIn(atlas);
        WriteTo(region);
        return region;
    }

    /// <summary>Room for its pixels, which are still to be written.</summary>
    public Region PlaceIn(Atlas atlas) => atlas.Place(Width, Height);

    /// <summary>Any thread may do it, as long as nobody shows the picture.</summary>
    public void WriteTo(Region region)
    {
        region.Page.Write(region, Pixels);
        region.IsOpaque = IsOpaque;
    }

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
                if (pixel >> 24 is var alpha && alpha != 0) (bytes[at], bytes[at + 1], bytes[at + 2], bytes[at + 3]) = (Full(pixel >> 16, alpha), Full(pixel >> 8, alpha), Full(pixel, alpha), (byte)alpha);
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
            for (var column = 0; column < width; column++)
            {
                // Red and blue change places.
                var (pixel, alpha) = (from[column], from[column] >> 24);
                pixels[(row * width) + column] = (alpha << 24) | (Part(pixel, alpha) << 16) | (Part(pixel >> 8, alpha) << 8) | Part(pixel >> 16, alpha);
            }
        }

        return From(pixels, width, height, default);
    }

    private static uint Part(uint value, uint alpha) => (((value & 255) * alpha) + 127) / 255;

    private static byte Full(uint part, uint alpha) => (byte)Math.Min(255, (((part & 255) * 255) + (alpha / 2)) / alpha);
}
