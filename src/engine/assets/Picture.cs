using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>The rim of a sprite in units: it keeps its size when the rest is stretched.</summary>
public readonly record struct Borders(float Left, float Top, float Right, float Bottom);

/// <summary>
/// A picture that widgets, figures and effects show. Its size is that of the drawing in units, whatever its raster.
/// It is drawn for the window's size when it is first seen.
/// </summary>
public sealed partial class Picture
{
    private readonly Region?[] rasters = new Region?[Enum.GetValues<Look>().Length];
    private readonly PictureSource source;
    private int atlasVersion;

    private Picture(string name, PictureSource source, int width, int height, Borders borders)
    {
        Name = name;
        this.source = source;
        Width = width;
        Height = height;
        Borders = borders;
    }

    /// <summary>Read back as data: skins and items are told apart by it.</summary>
    public string Name { get; set; }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public Borders Borders { get; }

    /// <summary>Where a part of a drawing lies in it: left, top, width and height in units. Known once the part has been drawn.</summary>
    internal Vector4 Place { get; private set; }

    /// <summary>Reads an SVG, PNG or JPEG file; what can't be read shows as a placeholder.</summary>
    public static Picture FromFile(string name, byte[] file, Borders borders = default)
    {
        if (IsSvg(file))
        {
            var size = SvgSize(file);
            return new Picture(name, new PictureSource { Svg = file }, (int)size.X, (int)size.Y, borders);
        }

        using var codec = SKCodec.Create(new SKMemoryStream(file));
        if (codec is not null) return new Picture(name, new PictureSource { File = file }, codec.Info.Width, codec.Info.Height, borders);

        Log.Warning($"{name} is no picture that can be read.");
        return new Picture(name, new PictureSource(), 64, 64, borders);
    }

    /// <summary>Whether bytes from outside are a photo or a drawing that can be shown.</summary>
    public static bool CanRead(byte[] file)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        return codec is not null;
    }

    /// <summary>A picture made of pixels: rows from the bottom, red first, not multiplied by alpha.</summary>
    public static Picture FromPixels(string name, int width, int height, byte[]? pixels = null)
    {
        var picture = new Picture(name, new PictureSource { Pixels = pixels ?? new byte[width * height * 4], Width = width, Height = height }, width, height, default);
        return picture;
    }

    /// <summary>One group of a drawing, with other colours. It is cut to what is drawn and knows its place.</summary>
    internal static Picture FromDrawing(string name, byte[] svg, string? group, PictureColors? colors)
    {
        var size = SvgSize(svg);
        return new Picture(name, new PictureSource { Svg = svg, Group = group, Colors = colors, IsCut = true }, (int)size.X, (int)size.Y, default);
    }

    /// <summary>All pixels, rows from the bottom, four bytes each: red, green, blue, alpha.</summary>
    public byte[] GetPixels() => source.GetPixels(Width, Height);

    /// <summary>Changes the picture for everyone who shows it.</summary>
    public void SetPixels(byte[] pixels, int width, int height)
    {
        source.SetPixels(pixels, width, height);
        (Width, Height) = (width, height);
        Array.Clear(rasters);
        Canvas.Current.RedrawAll();
    }

    public byte[] EncodePng()
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), PictureSource.Turned(GetPixels(), Width, Height));
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The picture as one look needs it: grey for <see cref="Look.Grey"/>, all white for <see cref="Look.Glow"/>, else as it is.</summary>
    internal Region Raster(Look look)
    {
        if (atlasVersion != Atlas.Current.Version)
        {
            Array.Clear(rasters);
            atlasVersion = Atlas.Current.Version;
        }

        var form = look is Look.Grey or Look.Glow ? look : Look.Plain;
        return rasters[(int)form] ??= Draw(form);
    }

    private Region Draw(Look look)
    {
        var raster = source.Draw(Name);
        Place = raster.Place;
        return Atlas.Current.Add(raster.As(look), raster.Width, raster.Height);
    }

    private static bool IsSvg(byte[] file) => Encoding.ASCII.GetString(file, 0, Math.Min(file.Length, 400)).Contains("<svg", StringComparison.Ordinal);

    private static Vector2 SvgSize(byte[] svg)
    {
        var head = Encoding.UTF8.GetString(svg, 0, Math.Min(svg.Length, 1000));
        var width = SizePattern().Match(head);
        var height = HeightPattern().Match(head);
        return width.Success && height.Success
            ? new Vector2(Number(width), Number(height))
            : new Vector2(100, 100);

        static float Number(Match match) => MathF.Ceiling(float.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture));
    }

    [GeneratedRegex("<svg[^>]*?\\swidth=\"([0-9.]+)")]
    private static partial Regex SizePattern();

    [GeneratedRegex("<svg[^>]*?\\sheight=\"([0-9.]+)")]
    private static partial Regex HeightPattern();
}
