using System.Numerics;

namespace Orvane.Engine;

/// <summary>What a label does with a text that has no room.</summary>
public enum Overflow
{
    /// <summary>The label is as large as its text.</summary>
    Fit,

    /// <summary>The width stands, the height follows the text.</summary>
    GrowDown,

    /// <summary>Width and height stand, the letters get smaller.</summary>
    Shrink,

    /// <summary>Width and height stand, the lines that don't fit are not shown.</summary>
    Clip,
}

/// <summary>
/// A text. Its width and height are right in the statement after any change, on hidden labels too:
/// the text is set in lines when somebody asks, and drawn only when it is seen.
/// </summary>
public sealed class Label : TextWidget
{
    private const int SmallestSize = 8;

    private readonly TextLayout layout = new();
    private List<TextSymbol>? symbols;
    private string text = "";
    private int size = 24;
    private Typeface font;
    private Align align;
    private Overflow overflow;
    private int wrapWidth;
    private float spacing;
    private TextEffect effect;
    private Color effectColor = Color.Black;
    private float effectSize = 3;
    private bool isPlain;
    private bool isRead;
    private bool isSet;
    private int shownSize;

    [SameInEveryRun] private static readonly TextLayout measuring = new();

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value) return;

            text = value;
            isRead = false;
            SetAnew();
        }
    }

    /// <summary>Brackets mean nothing: the text is somebody's own, like a player's name.</summary>
    public bool IsPlain
    {
        get => isPlain;
        set
        {
            isPlain = value;
            isRead = false;
            SetAnew();
        }
    }

    /// <summary>Type size in units: the height of a Chinese letter.</summary>
    public int Size
    {
        get => size;
        set
        {
            if (size == value) return;

            size = value;
            SetAnew();
        }
    }

    public Typeface Font
    {
        get => font;
        set
        {
            if (font == value) return;

            font = value;
            isRead = false;
            SetAnew();
        }
    }

    public Align Align
    {
        get => align;
        set
        {
            align = value;
            Redraw();
        }
    }

    public Overflow Overflow
    {
        get => overflow;
        set
        {
            overflow = value;
            SetAnew();
        }
    }

    /// <summary>The longest line of a label that fits its text; 0 ends lines only where the text does. All others wrap at their width.</summary>
    public int WrapWidth
    {
        get => wrapWidth;
        set
        {
            wrapWidth = value;
            SetAnew();
        }
    }

    /// <summary>Extra distance between the lines.</summary>
    public float Spacing
    {
        get => spacing;
        set
        {
            spacing = value;
            SetAnew();
        }
    }

    /// <summary>Pieces of the text that are shown as pictures. Other labels show them as they are written.</summary>
    public List<TextSymbol>? Symbols
    {
        get => symbols;
        set
        {
            symbols = value;
            isRead = false;
            SetAnew();
        }
    }

    public TextEffect Effect
    {
        get => effect;
        set
        {
            effect = value;
            Redraw();
        }
    }

    public Color EffectColor
    {
        get => effectColor;
        set
        {
            effectColor = value;
            Redraw();
        }
    }

    /// <summary>Width of the outline, or depth of the shadow.</summary>
    public float EffectSize
    {
        get => effectSize;
        set
        {
            effectSize = value;
            Redraw();
        }
    }

    public override int Width
    {
        get => overflow == Overflow.Fit ? Math.Max(MinWidth, Whole(SetLines().Width * size)) : base.Width;
        set
        {
            base.Width = value;
            SetAnew();
        }
    }

    public override int Height
    {
        get => overflow is Overflow.Fit or Overflow.GrowDown ? Whole(HeightOf(SetLines().Lines.Length)) : base.Height;
        set
        {
            base.Height = value;
            SetAnew();
        }
    }

    /// <summary>The size of a text set in one piece, without a label.</summary>
    public static Vector2 Measure(string text, int size, Typeface font = Typeface.Title)
    {
        measuring.Read(text, font);
        measuring.Wrap(0);
        return new Vector2(measuring.Width * size, measuring.Lines.Length * TextLayout.LineHeight * size);
    }

    internal override void Fill(QuadWriter quads)
    {
        var lines = SetLines().Lines.Length;
        if (lines == 0) return;

        var shown = overflow == Overflow.Clip ? Math.Min(lines, LinesThatFit(shownSize)) : lines;
        var pitch = (TextLayout.LineHeight * shownSize) + spacing;
        var high = (pitch * shown) - spacing;
        new TextPainter
        {
            Layout = layout,
            Scale = PixelsPerUnit,
            Size = shownSize,
            Pitch = pitch,
            Left = -Pivot.X * Width,
            Top = ((1 - Pivot.Y) * Height) - ((1 - Pivot.Y) * (Height - high)),
            Width = Width,
            Align = ShownAlign,
            Color = Color,
            LineCount = shown,
            Effect = effect,
            EffectColor = effectColor,
            EffectSize = effectSize,
        }.Paint(quads);
    }

    private Align ShownAlign => align != Align.Auto ? align : Pivot.X switch { < 0.25f => Align.Left, > 0.75f => Align.Right, _ => Align.Center };

    private void Wrap(float width)
    {
        if (ShownAlign == Align.Center) layout.WrapEvenly(width);
        else layout.WrapRunning(width);
    }

    private static int Whole(float units) => (int)MathF.Ceiling(units - 0.01f);

    private void SetAnew()
    {
        isSet = false;
        Redraw();
    }

    private TextLayout SetLines()
    {
        if (isSet) return layout;

        if (!isRead) layout.Read(text, font, symbols, markup: !isPlain);
        isRead = isSet = true;
        shownSize = size;
        Wrap((overflow == Overflow.Fit ? wrapWidth : base.Width) / (float)size);
        while (overflow == Overflow.Shrink && shownSize > SmallestSize && !IsInside())
        {
            shownSize--;
            Wrap(base.Width / (float)shownSize);
        }

        return layout;
    }

    private bool IsInside() => layout.Width * shownSize <= base.Width + 0.5f && layout.Lines.Length <= LinesThatFit(shownSize);

    // The blank above the first line and below the last one may be missing.
    private int LinesThatFit(int size) => Math.Max(1, 1 + (int)((base.Height - size) / ((TextLayout.LineHeight * size) + spacing)));

    private float HeightOf(int lines) => lines == 0 ? 0 : (lines * ((TextLayout.LineHeight * size) + spacing)) - spacing;
}
