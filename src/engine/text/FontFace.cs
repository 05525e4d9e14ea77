using SkiaSharp;

namespace Orvane.Engine;

/// <summary>A letter of one type face. Its measures are shares of the type size.</summary>
/// <param name="Left">Where the ink begins, from the letter's place.</param>
/// <param name="Right">Where the ink ends.</param>
/// <param name="Shift">How far the letter is moved from where the type face puts it.</param>
internal sealed record Glyph(FontFace Face, ushort Id, float Advance, float Left, float Right, float Shift = 0)
{
    public bool HasInk => Right > Left;

    /// <summary>As wide as high: the square that Chinese text is set in.</summary>
    public bool IsSquare => Advance > 0.99f;

    /// <summary>The same letter in a square of its own: in its right half for an opening mark, else in its left half.</summary>
    public Glyph InSquare(bool isOpening)
    {
        if (IsSquare) return this;

        var shift = ((0.5f - Advance) / 2) + (isOpening ? 0.5f : 0);
        return this with { Advance = 1, Left = Left + shift, Right = Right + shift, Shift = shift };
    }
}

/// <summary>One type face: the shapes of its letters and their measures. It never changes, so all runs can share it.</summary>
internal sealed class FontFace
{
    // Measures are taken at a size where the file's own grid is not rounded.
    private const float MeasuredAt = 1000;

    [SameInEveryRun] private static int count;

    private readonly SKTypeface typeface;
    private readonly Dictionary<int, Glyph?> glyphs = [];

    public FontFace(SKTypeface typeface)
    {
        this.typeface = typeface;
        Number = ++count;
    }

    /// <summary>Tells type faces apart in keys.</summary>
    public int Number { get; }

    public static FontFace? Open(string file, int index = 0)
    {
        var typeface = File.Exists(file) ? SKTypeface.FromFile(file, index) : null;
        return typeface is null ? null : new FontFace(typeface);
    }

    /// <summary>The letter of a character; none when this type face hasn't got it.</summary>
    public Glyph? Find(int character)
    {
        if (glyphs.TryGetValue(character, out var known)) return known;

        using var font = Sized(MeasuredAt);
        var id = font.GetGlyph(character);
        return glyphs[character] = id == 0 ? null : Measure(id);
    }

    /// <summary>The box that stands for a character nobody has.</summary>
    public Glyph Missing => Measure(0);

    /// <summary>The letter's outline at a size in pixels, y down; none for blanks.</summary>
    public SKPath? Outline(ushort id, float size)
    {
        using var font = Sized(size);
        return font.GetGlyphPath(id);
    }

    private SKFont Sized(float size) => new(typeface, size) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };

    private Glyph Measure(ushort id)
    {
        using var font = Sized(MeasuredAt);
        var advance = font.GetGlyphWidths([id])[0] / MeasuredAt;
        using var path = font.GetGlyphPath(id);
        var ink = path?.TightBounds ?? SKRect.Empty;
        return new Glyph(this, id, MathF.Round(advance, 3), ink.Left / MeasuredAt, ink.Right / MeasuredAt);
    }
}
