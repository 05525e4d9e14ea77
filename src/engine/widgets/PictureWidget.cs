namespace Orvane.Engine;

/// <summary>Shows a single picture, or nothing while it has none.</summary>
public sealed class PictureWidget : ImageWidget
{
    private Picture? picture;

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

    internal override Picture? Shown => picture;
}
