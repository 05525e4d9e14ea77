using SkiaSharp;

namespace Orvane.Engine;

/// <summary>A letter drawn for one size on the screen. Measures are pixels from the letter's place, y up.</summary>
internal sealed record GlyphImage(Region? Region, int Left, int Bottom, int Width, int Height);

/// <summary>The letters drawn so far, in the atlas, at exactly the size in which the window shows them.</summary>
internal sealed class GlyphSheet
{
    /// <summary>A letter is drawn for each quarter of a pixel at which it may begin, so that the spaces in a word are even.</summary>
    public const int Phases = 4;

    // Sizes and rims are told apart to an eighth of a pixel.
    private const float Steps = 8;

    private static readonly PerRun<GlyphSheet> current = new(() => new GlyphSheet());

    private const int SolidSize = 4;

    private Region? solid;
    private readonly Dictionary<ulong, GlyphImage> images = [];
    private readonly Dictionary<(Picture Picture, int Height), Region> symbols = [];

    public static GlyphSheet Current => current.Value;

    /// <summary>The screen has another size, and letters for the old one are of no more use.</summary>
    public void Clear()
    {
        images.Clear();
        symbols.Clear();
        solid = null;
    }

    /// <summary>White all over: carets, lines under a text and selections are cut from it.</summary>
    public Region Solid => solid is { IsGone: false } ? solid : solid = Atlas.Current.Add(Enumerable.Repeat(byte.MaxValue, SolidSize * SolidSize * 4).ToArray(), SolidSize, SolidSize);

    /// <param name="size">Type size in pixels.</param>
    /// <param name="rim">Width of the line around the letter in pixels; 0 is the letter itself.</param>
    public GlyphImage Get(Glyph glyph, float size, int phase, float rim)
    {
        var sizeSteps = (uint)MathF.Round(size * Steps);
        var rimSteps = (uint)MathF.Round(rim * Steps);
        var key = ((ulong)glyph.Face.Number << 48) | ((ulong)glyph.Id << 32) | ((ulong)sizeSteps << 12) | ((ulong)rimSteps << 2) | (uint)phase;
        if (!images.TryGetValue(key, out var image) || image.Region is { IsGone: true }) images[key] = image = Draw(glyph, sizeSteps / Steps, phase / (float)Phases, rimSteps / Steps);
        return image;
    }

    /// <summary>A picture as small as a line of text needs it: shrunk by the drawing device it would be ragged.</summary>
    public Region Get(Picture picture, int width, int height)
    {
        if (symbols.TryGetValue((picture, height), out var region) && !region.IsGone) return region;

        using var small = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(small);
        using var image = picture.ToImage();
        canvas.Clear(SKColors.Transparent);
        canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Flush();
        return symbols[(picture, height)] = Atlas.Current.Add(small.GetPixelSpan(), width, height);
    }

    private static GlyphImage Draw(Glyph glyph, float size, float shift, float rim)
    {
        using var outline = glyph.HasInk && size > 0 ? glyph.Face.Outline(glyph.Id, size) : null;
        if (outline is null) return new GlyphImage(null, 0, 0, 0, 0);

        var ink = outline.TightBounds;
        var left = (int)MathF.Floor(ink.Left + shift - rim);
        var top = (int)MathF.Floor(ink.Top - rim);
        var width = (int)MathF.Ceiling(ink.Right + shift + rim) - left;
        var height = (int)MathF.Ceiling(ink.Bottom + rim) - top;

        // Rows of the bitmap are as long as its width, so its pixels can be taken as they lie.
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul), width);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(shift - left, -top);
        canvas.DrawPath(outline, paint);
        if (rim > 0)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 2 * rim;
            paint.StrokeJoin = SKStrokeJoin.Round;
            canvas.DrawPath(outline, paint);
        }

        canvas.Flush();
        return new GlyphImage(Atlas.Current.AddWhite(bitmap.GetPixelSpan(), width, height), left, -top - height, width, height);
    }
}
