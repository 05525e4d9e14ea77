namespace Orvane.Engine;

public enum TextEffect
{
    None,

    /// <summary>The letters' own shape, wider all around, under them.</summary>
    Outline,

    /// <summary>The letters again, a little lower, under them.</summary>
    Shadow,
}

/// <summary>Where the lines stand between the left and the right edge.</summary>
public enum Align
{
    /// <summary>As the pivot lies: a label that hangs on its left edge begins there.</summary>
    Auto,
    Left,
    Center,
    Right,

    /// <summary>From the left; lines that run on fill the whole width, as in a book.</summary>
    Justify,
}

/// <summary>Writes the letters of a layout as quads.</summary>
internal readonly ref struct TextPainter
{
    // A line that would have to be stretched more than this (in letters) is left ragged.
    private const float LongestStretch = 2;

    public required TextLayout Layout { get; init; }

    /// <summary>Pixels to a unit.</summary>
    public required float Scale { get; init; }

    /// <summary>Type size in units.</summary>
    public required float Size { get; init; }

    /// <summary>From line to line, in units.</summary>
    public required float Pitch { get; init; }

    public required float Left { get; init; }

    public required float Top { get; init; }

    public required float Width { get; init; }

    public required Align Align { get; init; }

    public required Color Color { get; init; }

    public int LineCount { get; init; }

    public TextEffect Effect { get; init; }

    public Color EffectColor { get; init; }

    /// <summary>Width of the outline, or depth of the shadow, in units.</summary>
    public float EffectSize { get; init; }

    public void Paint(QuadWriter quads)
    {
        // All that lies under the letters comes first: no outline may cover the letter before it.
        if (Effect != TextEffect.None && EffectSize > 0) Paint(quads, under: true);
        Paint(quads, under: false);
    }

    private void Paint(QuadWriter quads, bool under)
    {
        var lines = Layout.Lines;
        var middle = Top - (TextLayout.LineHeight * Size / 2);
        for (var i = 0; i < Math.Min(lines.Length, LineCount); i++)
        {
            // Letters stand on whole pixels, else their feet and the first stem are blurred.
            var foot = MathF.Round((middle - (i * Pitch) - (TextLayout.Baseline * Size)) * Scale);
            Paint(quads, lines[i], foot, under);
        }
    }

    private void Paint(QuadWriter quads, in TextLine line, float foot, bool under)
    {
        var slack = Width - (line.Width * Size);
        var begin = MathF.Round((Left + (slack * Align switch { Align.Center => 0.5f, Align.Right => 1, _ => 0 })) * Scale);
        var gap = Align == Align.Justify && line.IsFull && line.End - line.Begin > 1 && slack < LongestStretch * Size
            ? slack / (line.End - line.Begin - 1)
            : 0;
        var rim = under && Effect == TextEffect.Outline ? EffectSize * Scale : 0;
        if (under && Effect == TextEffect.Shadow) foot -= MathF.Round(EffectSize * Scale);

        var items = Layout.Items;
        for (var i = line.Begin; i < line.End; i++)
        {
            ref readonly var item = ref items[i];
            var x = begin + (((item.X * Size) + ((i - line.Begin) * gap)) * Scale);
            if (item.Glyph is { HasInk: true } glyph) Paint(quads, glyph, x + (glyph.Shift * Size * Scale), foot, rim, under ? EffectColor.Fade(Color.A) : ColorOf(item));
            else if (item.Symbol is { } symbol && !under) Paint(quads, symbol, x, foot);
        }
    }

    private void Paint(QuadWriter quads, Glyph glyph, float x, float foot, float rim, Color color)
    {
        var quarters = MathF.Round(x * GlyphSheet.Phases);
        var pixel = MathF.Floor(quarters / GlyphSheet.Phases);
        var image = GlyphSheet.Current.Get(glyph, Size * Scale, (int)(quarters - (pixel * GlyphSheet.Phases)), rim);
        if (image.Region is null) return;

        var left = (pixel + image.Left) / Scale;
        var bottom = (foot + image.Bottom) / Scale;
        quads.Add(image.Region, left, bottom, left + (image.Width / Scale), bottom + (image.Height / Scale), color);
    }

    private void Paint(QuadWriter quads, TextSymbol symbol, float left, float foot)
    {
        if (symbol.Picture is not { } picture) return;

        var width = Math.Max(1, (int)MathF.Round(symbol.Width * Size * Scale));
        var height = Math.Max(1, (int)MathF.Round(TextSymbol.Height * Size * Scale));
        left = MathF.Round(left);
        var bottom = MathF.Round(foot + (TextLayout.Baseline * Size * Scale) - (height / 2f));
        quads.Add(GlyphSheet.Current.Get(picture, width, height), left / Scale, bottom / Scale, (left + width) / Scale, (bottom + height) / Scale, Color.White.Fade(Color.A));
    }

    private Color ColorOf(in TextItem item) => item.Ink < 0 ? Color : Layout.Ink(item.Ink).Fade(Color.A);
}
