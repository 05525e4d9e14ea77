using System.Numerics;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>Where a picture's pixels come from. It may be asked from any thread.</summary>
internal abstract class PictureSource
{
    private const float SmallestScale = 0.5f;
    private const float LargestScale = 2;

    /// <summary>Pixels to a unit at which drawings are made now.</summary>
    public static float Scale => Runtime.Current.Options is { Stepped: true } options ? options.PictureScale : Math.Clamp(Screen.Scale, SmallestScale, LargestScale);

    /// <exception cref="FormatException">It can't be read.</exception>
    public abstract PictureRaster Draw(float scale);

    /// <summary>Has it ready on the disk, if drawing it takes long.</summary>
    public virtual void Stock(float scale) { }
}

/// <summary>A drawing, or one group of it in other colours. Of a group only the drawn part is kept.</summary>
internal sealed class DrawingSource(Drawing drawing, string? group = null, PictureColors? colors = null, bool isCut = false) : PictureSource
{
    public override PictureRaster Draw(float scale)
    {
        var file = FileFor(scale);
        return RasterCache.Read(file) ?? Draw(scale, file);
    }

    /// <summary>Draws it for later, unless that has been done.</summary>
    public override void Stock(float scale)
    {
        if (FileFor(scale) is { } file && !File.Exists(file)) Draw(scale, file);
    }

    private string? FileFor(float scale) => RasterCache.FileFor(drawing.Key, $"{group}|{colors?.Key}|{isCut}|{scale:0.###}");

    private PictureRaster Draw(float scale, string? file)
    {
        using var bitmap = drawing.Draw(scale, group, colors);
        using var drawn = bitmap.PeekPixels();
        var part = isCut ? Drawn(bitmap) : new SKRectI(0, 0, bitmap.Width, bitmap.Height);
        var raster = PictureRaster.From(drawn, part, new Vector4(part.Left, part.Top, part.Width, part.Height) / scale);
        RasterCache.Write(file, raster);
        return raster;
    }

    private static SKRectI Drawn(SKBitmap bitmap)
    {
        var pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var (width, height) = (bitmap.Width, bitmap.Height);
        int left = width, top = -1, right = 0, bottom = 0;
        for (var row = 0; row < height; row++)
        {
            var line = pixels.Slice(row * width, width);
            var first = line.IndexOfAnyExcept(0u);
            if (first < 0) continue;

            if (top < 0) top = row;
            bottom = row + 1;
            left = Math.Min(left, first);
            right = Math.Max(right, line.LastIndexOfAnyExcept(0u) + 1);
        }

        return top < 0 ? new SKRectI(0, 0, 1, 1) : new SKRectI(left, top, right, bottom);
    }
}

/// <summary>A PNG or JPEG file. One pixel is one unit.</summary>
internal sealed class PhotoSource(byte[] file) : PictureSource
{
    public const int MostPixels = 4096 * 4096;

    /// <summary>The size of a photo; none when it can't be read, or would fill the memory.</summary>
    public static SKSizeI? SizeOf(byte[] file)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        return codec is not null && (long)codec.Info.Width * codec.Info.Height is > 0 and <= MostPixels ? codec.Info.Size : null;
    }

    public override PictureRaster Draw(float scale)
    {
        using var bitmap = SKBitmap.Decode(file) ?? throw new FormatException("it is no picture");
        using var drawn = bitmap.PeekPixels();
        return PictureRaster.From(drawn, new SKRectI(0, 0, bitmap.Width, bitmap.Height), new Vector4(0, 0, bitmap.Width, bitmap.Height));
    }
}

/// <summary>Pixels that code has made.</summary>
internal sealed class PixelSource(byte[] pixels, int width, int height) : PictureSource
{
    /// <summary>As they were given: multiplied by alpha they would lose something.</summary>
    public byte[] Pixels { get; } = pixels;

    public override PictureRaster Draw(float scale) => PictureRaster.FromBytes(Pixels, width, height);
}

/// <summary>Nothing that can be shown.</summary>
internal sealed class MissingSource : PictureSource
{
    public override PictureRaster Draw(float scale) => PictureRaster.Missing();
}
