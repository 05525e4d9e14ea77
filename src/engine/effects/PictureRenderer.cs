using System.Numerics;

namespace Orvane.Engine;

/// <summary>A free picture, drawn outside the panels' order of widgets. It is centred on its object.</summary>
public sealed class PictureRenderer : Renderer
{
    private Picture? picture;
    private Blend blend;

    public Picture? Picture
    {
        get => picture;
        set
        {
            if (picture == value) return;

            picture = value;
            Redraw();
        }
    }

    public Blend Blend
    {
        get => blend;
        set
        {
            blend = value;
            Redraw();
        }
    }

    /// <summary>Its colour under the name by which effects are faded.</summary>
    [NotCopied]
    public Color TintColor { get => Color; set => Color = value; }

    internal override IEnumerable<Picture?> Pictures => [picture];

    internal override void Fill(QuadWriter quads)
    {
        if (picture is null) return;

        quads.Blend = blend;
        var half = new Vector2(picture.Width, picture.Height) / 2;
        quads.Add(picture.Raster(Look.Plain), -half.X, -half.Y, half.X, half.Y, Color);
        quads.Blend = Blend.Normal;
    }
}
