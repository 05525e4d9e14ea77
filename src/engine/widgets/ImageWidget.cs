using System.Numerics;

namespace Orvane.Engine;

public enum ImageKind
{
    /// <summary>The whole picture, stretched.</summary>
    Simple,

    /// <summary>The rim keeps its size, the rest is stretched.</summary>
    Sliced,

    /// <summary>As much of the picture as the fill amount says. The other kinds fill too, from the left.</summary>
    Filled,
}

public enum FillDirection
{
    /// <summary>From the left; from the other end: from the right.</summary>
    Horizontal,

    /// <summary>From below; from the other end: from above.</summary>
    Vertical,

    /// <summary>Like a clock from above; from the other end: the other way round.</summary>
    Circle,
}

/// <summary>A widget that shows a picture: whole, with a rim that keeps its size, or filled up to some share.</summary>
public abstract class ImageWidget : Widget
{
    private bool hasWidth;
    private bool hasHeight;
    private ImageKind kind;
    private FillDirection direction;
    private bool fromOtherEnd;
    private float fillAmount = 1;
    private bool flip;
    private Look look;

    /// <summary>Until somebody sets it, that of the picture.</summary>
    public override int Width
    {
        get => hasWidth ? base.Width : Shown?.Width ?? base.Width;
        set
        {
            hasWidth = true;
            base.Width = value;
            Redraw();
        }
    }

    /// <inheritdoc cref="Width"/>
    public override int Height
    {
        get => hasHeight ? base.Height : Shown?.Height ?? base.Height;
        set
        {
            hasHeight = true;
            base.Height = value;
            Redraw();
        }
    }

    public ImageKind Kind
    {
        get => kind;
        set
        {
            if (kind == value) return;

            kind = value;
            Redraw();
        }
    }

    public FillDirection Direction
    {
        get => direction;
        set
        {
            if (direction == value) return;

            direction = value;
            Redraw();
        }
    }

    public bool FromOtherEnd
    {
        get => fromOtherEnd;
        set
        {
            if (fromOtherEnd == value) return;

            fromOtherEnd = value;
            Redraw();
        }
    }

    /// <summary>From 0 to 1; what lies outside is taken as the nearest of these.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (fillAmount == value) return;

            fillAmount = value;
            Redraw();
        }
    }

    /// <summary>Shows the picture left-right. Scale, turn and children are not touched.</summary>
    public bool Flip
    {
        get => flip;
        set
        {
            if (flip == value) return;

            flip = value;
            Redraw();
        }
    }

    public Look Look
    {
        get => look;
        set
        {
            if (look == value) return;

            look = value;
            Redraw();
        }
    }

    /// <summary>Whether the look has a tint of its own.</summary>
    public bool HasTint => look is Look.Glow or Look.Shade;

    /// <summary>The tint of a glow or shade. On a widget it is the widget's colour.</summary>
    [NotCopied]
    public Color TintColor { get => Color; set => Color = value; }

    internal abstract Picture? Shown { get; }

    internal override IEnumerable<Picture?> Pictures => [Shown];

    internal override Look Form => look == Look.Glow && Color.IsBlack ? Look.Plain : look;

    /// <summary>Takes the picture's own size, and sets the scale back to 1. Whoever wants another scale sets it afterwards.</summary>
    public void MakePixelPerfect()
    {
        if (Shown is not { } picture) return;

        (Width, Height) = (picture.Width, picture.Height);
        Node.Scale = Vector3.One;
    }

    internal override void CopiedFrom(Script original)
    {
        var other = (ImageWidget)original;
        (hasWidth, hasHeight) = (other.hasWidth, other.hasHeight);
    }

    internal override void Fill(QuadWriter quads)
    {
        if (Shown is not { } picture || fillAmount == 0 || Width <= 0 || Height <= 0) return;

        var painter = new ImagePainter
        {
            Left = -Pivot.X * Width,
            Bottom = -Pivot.Y * Height,
            Width = Width,
            Height = Height,
            Borders = kind == ImageKind.Sliced ? picture.Borders : default,
            PictureSize = new Vector2(picture.Width, picture.Height),
            Direction = direction,
            FromOtherEnd = fromOtherEnd,
            Amount = fillAmount,
            Flip = flip,
        };
        switch (look)
        {
            case Look.Glow:
                painter.Paint(quads, picture.Raster(Look.Plain), Color.White.Fade(Color.A));
                if (Color.IsBlack) break;

                quads.Blend = Blend.Additive;
                painter.Paint(quads, picture.Raster(Look.Glow), Color);
                quads.Blend = Blend.Normal;
                break;
            case Look.Highlight:
                painter.Paint(quads, picture.Raster(Look.Plain), Color);
                quads.Blend = Blend.Additive;
                painter.Paint(quads, picture.Raster(Look.Plain), Color.Fade(HighlightStrength));
                quads.Blend = Blend.Normal;
                break;
            default:
                painter.Paint(quads, picture.Raster(look), Color);
                break;
        }
    }

    private const float HighlightStrength = 0.35f;
}
