using System.Numerics;

namespace Orvane.Engine;

/// <summary>Fills a picture as far as its value says, and sets a thumb at the end of that.</summary>
public class ProgressBar : ValueBar
{
    /// <summary>The picture that fills; its direction and end are the bar's.</summary>
    public ImageWidget? Fill { get; set; }

    public Node? Thumb { get; set; }

    public override void Redraw()
    {
        if (Fill is null) return;

        Fill.FillAmount = Value;
        if (!Thumb.Alive()) return;

        var along = Fill.FromOtherEnd ? 1 - Value : Value;
        var (x, y) = Fill.Direction == FillDirection.Vertical ? (0.5f, along) : (along, 0.5f);
        Thumb.WorldPosition = Fill.Node.ToWorld(new Vector3((x - Fill.Pivot.X) * Fill.Width, (y - Fill.Pivot.Y) * Fill.Height, 0));
    }
}
