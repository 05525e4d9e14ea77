using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Orvane.Engine;

/// <summary>Pixels of a drawn picture: rows from the top, red first, multiplied by alpha.</summary>
internal sealed record PictureRaster(byte[] Pixels, int Width, int Height, Vector4 Place)
{
    public ReadOnlySpan<byte> As(Look look)
    {
        if (look == Look.Plain) return Pixels;

        var changed = (byte[])Pixels.Clone();
        for (var i = 0; i < changed.Length; i += 4)
        {
            var value = look == Look.Glow
                ? changed[i + 3]
                : (byte)(((changed[i] * 77) + (changed[i + 1] * 150) + (changed[i + 2] * 29)) >> 8);
            changed[i] = changed[i + 1] = changed[i + 2] = value;
        }

        return changed;
    }
}

/// <summary>Where a picture's pixels come from: a drawing, a file or pixels.</summary>
internal sealed class PictureSource
{
    private const float SmallestScale = 0.5f;
    private const float LargestScale = 2;
    private const int MissingSize = 64;

    public byte[]? Svg { get; init; }

    public byte[]? File { get; init; }

    public byte[]? Pixels { get; set; }

    public int Width { get; set; }

    public int Height { get; set; }

    public string? Group { get; init; }

    public PictureColors? Colors { get; init; }

    /// <summary>Only the drawn part is kept.</summary>
    public bool IsCut { get; init; }

    /// <summary>Pixels to a unit at which drawings are made now.</summary>
    private static float Scale => Runtime.Current.Options.Stepped ? 1 : Math.Clamp(Screen.Scale, SmallestScale, LargestScale);

    public PictureRaster Draw(string name)
    {
        try
        {
            if (Pixels is not null) return FromPixels();
            if (File is not null) return FromImage();
            if (Svg is not null) return FromDrawing(Svg);
        }
        catch (Exception error) when (error is System.Xml.XmlException or InvalidOperationException or FormatException)
        {
            Log.WarnOnce($"{name} can't be drawn: {error.Message}");
        }

        return Missing();
    }

    public byte[] GetPixels(int width, int height)
    {
        if (Pixels is not null) return (byte[])Pixels.Clone();

        var raster = Draw("picture");
        using var bitmap = new SKBitmap(new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        raster.Pixels.CopyTo(bitmap.GetPixelSpan());
        using var sized = bitmap.Resize(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), new SKSamplingOptions(SKFilterMode.Linear));
        return Turned(sized.GetPixelSpan().ToArray(), width, height);
    }

    public void SetPixels(byte[] pixels, int width, int height) => (Pixels, Width, Height) = ((byte[])pixels.Clone(), width, height);

    /// <summary>The same rows, the last one first.</summary>
    public static byte[] Turned(byte[] pixels, int width, int height)
    {
        var turned = new byte[pixels.Length];
        for (var row = 0; row < height; row++) pixels.AsSpan(row * width * 4, width * 4).CopyTo(turned.AsSpan((height - 1 - row) * width * 4));
        return turned;
    }

    private PictureRaster FromPixels()
    {
        var pixels = Turned(Pixels!, Width, Height);
        for (var i = 0; i < pixels.Length; i += 4)
            for (var part = 0; part < 3; part++) pixels[i + part] = (byte)(pixels[i + part] * pixels[i + 3] / 255);

        return new PictureRaster(pixels, Width, Height, default);
    }

    private unsafe PictureRaster FromImage()
    {
        using var image = SKImage.FromEncodedData(File) ?? throw new FormatException("it is no picture");
        var pixels = new byte[image.Width * image.Height * 4];
        fixed (byte* first = pixels)
            image.ReadPixels(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)first, image.Width * 4);
        return new PictureRaster(pixels, image.Width, image.Height, default);
    }

    private PictureRaster FromDrawing(byte[] svg)
    {
        var scale = Scale;
        var file = RasterCache.FileFor(svg, $"{Group}|{Colors?.Key}|{IsCut}|{scale:0.###}");
        if (RasterCache.Read(file) is { } kept) return kept;

        var raster = Render(svg, scale);
        RasterCache.Write(file, raster);
        return raster;
    }

    private PictureRaster Render(byte[] svg, float scale)
    {
        using var drawing = new SKSvg();
        var text = Encoding.UTF8.GetString(svg).TrimStart('\uFEFF');
        using var picture = drawing.FromSvg(Group is null && Colors is null ? text : Changed(text));
        if (picture is null) throw new FormatException("it is no SVG drawing");

        var frame = picture.CullRect;
        var width = Math.Max(1, (int)MathF.Round(frame.Width * scale));
        var height = Math.Max(1, (int)MathF.Round(frame.Height * scale));
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(width / frame.Width, height / frame.Height);
            canvas.Translate(-frame.Left, -frame.Top);
            canvas.DrawPicture(picture);
        }

        var pixels = bitmap.GetPixelSpan();
        return IsCut ? Cut(pixels, width, height, scale) : new PictureRaster(pixels.ToArray(), width, height, default);
    }

    private string Changed(string text)
    {
        var drawing = XDocument.Parse(text);
        if (Group is not null)
        {
            var parts = drawing.Root!.Elements().Where(element => element.Name.LocalName != "defs").ToArray();
            if (!Array.Exists(parts, IsWanted)) throw new FormatException($"it has no group {Group}");

            foreach (var part in parts)
            {
                if (!IsWanted(part)) part.Remove();
                // Faces wait invisibly in their drawing.
                else part.SetAttributeValue("opacity", null);
            }
        }

        Colors?.Paint(drawing);
        return drawing.ToString(SaveOptions.DisableFormatting);

        bool IsWanted(XElement part) => part.Attribute("id")?.Value == Group;
    }

    private static PictureRaster Cut(ReadOnlySpan<byte> pixels, int width, int height, float scale)
    {
        int left = width, top = height, right = 0, bottom = 0;
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
            {
                if (pixels[(((row * width) + column) * 4) + 3] == 0) continue;

                left = Math.Min(left, column);
                right = Math.Max(right, column + 1);
                top = Math.Min(top, row);
                bottom = row + 1;
            }
        }

        if (left >= right) (left, top, right, bottom) = (0, 0, 1, 1);
        var cut = new byte[(right - left) * (bottom - top) * 4];
        for (var row = top; row < bottom; row++)
            pixels.Slice(((row * width) + left) * 4, (right - left) * 4).CopyTo(cut.AsSpan((row - top) * (right - left) * 4));

        return new PictureRaster(cut, right - left, bottom - top, new Vector4(left, top, right - left, bottom - top) / scale);
    }

    // Seen at once, and not mistaken for art.
    private static PictureRaster Missing()
    {
        var pixels = new byte[MissingSize * MissingSize * 4];
        for (var i = 0; i < MissingSize * MissingSize; i++)
        {
            var isDark = ((i % MissingSize / 8) + (i / MissingSize / 8)) % 2 == 0;
            (pixels[i * 4], pixels[(i * 4) + 1], pixels[(i * 4) + 2], pixels[(i * 4) + 3]) = isDark ? ((byte)64, (byte)0, (byte)64, (byte)255) : ((byte)255, (byte)0, (byte)255, (byte)255);
        }

        return new PictureRaster(pixels, MissingSize, MissingSize, new Vector4(0, 0, MissingSize, MissingSize));
    }
}

/// <summary>Keeps drawn pictures on disk, so that a drawing is made once for each window size and not at every start.</summary>
internal static class RasterCache
{
    private const int HeadSize = 24;

    private static readonly PerRun<string?> folder = new(() =>
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        var place = Path.Combine(home.Length > 0 ? home : Path.GetTempPath(), "orvane", "pictures");
        try
        {
            return Directory.CreateDirectory(place).FullName;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    });

    public static string? FileFor(byte[] drawing, string form)
    {
        if (folder.Value is not { } place) return null;

        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(drawing);
        hash.AppendData(Encoding.UTF8.GetBytes(form));
        return Path.Combine(place, Convert.ToHexString(hash.GetHashAndReset()));
    }

    public static PictureRaster? Read(string? file)
    {
        if (file is null || !File.Exists(file)) return null;

        try
        {
            using var stream = File.OpenRead(file);
            Span<byte> head = stackalloc byte[HeadSize];
            stream.ReadExactly(head);
            var width = BinaryPrimitives.ReadInt32LittleEndian(head);
            var height = BinaryPrimitives.ReadInt32LittleEndian(head[4..]);
            if (width is < 1 or > 8192 || height is < 1 or > 8192) return null;

            var place = new Vector4(Part(head, 8), Part(head, 12), Part(head, 16), Part(head, 20));
            var pixels = new byte[width * height * 4];
            using var unpacked = new DeflateStream(stream, CompressionMode.Decompress);
            unpacked.ReadExactly(pixels);
            return new PictureRaster(pixels, width, height, place);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }

        static float Part(ReadOnlySpan<byte> head, int at) => BinaryPrimitives.ReadSingleLittleEndian(head[at..]);
    }

    public static void Write(string? file, PictureRaster raster)
    {
        if (file is null) return;

        try
        {
            var aside = $"{file}.{Environment.ProcessId}";
            using (var stream = File.Create(aside))
            {
                Span<byte> head = stackalloc byte[HeadSize];
                BinaryPrimitives.WriteInt32LittleEndian(head, raster.Width);
                BinaryPrimitives.WriteInt32LittleEndian(head[4..], raster.Height);
                for (var i = 0; i < 4; i++) BinaryPrimitives.WriteSingleLittleEndian(head[(8 + (i * 4))..], raster.Place[i]);
                stream.Write(head);
                using var packed = new DeflateStream(stream, CompressionLevel.Fastest);
                packed.Write(raster.Pixels);
            }

            File.Move(aside, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The next start draws it again.
        }
    }
}
