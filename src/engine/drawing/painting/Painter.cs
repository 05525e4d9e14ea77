namespace Orvane.Engine;

/// <summary>
/// Draws without a graphics card, and without a display when nobody looks. The general drawing library does that too, but it takes
/// several times as long, and whatever is turned or stretched gets ragged edges.
/// </summary>
internal class Painter(int width, int height) : DrawingDevice
{
    private Sheet sheet = new(width, height, isClear: false);
    private BlurredSheet? blurred;

    protected Sheet Sheet => sheet;

    public override void Draw(QuadList quads, List<CameraView> views)
    {
        sheet.Begin();
        foreach (var view in views)
        {
            if (view.Blur <= 0)
            {
                sheet.Add(quads, view);
                continue;
            }

            blurred ??= new BlurredSheet(sheet.Width, sheet.Height);
            blurred.Draw(quads, view, sheet);
        }

        sheet.Finish();
    }

    public override void Repaint() => sheet.Forget();

    public override byte[] Shot() => Encode(sheet.Pixels, sheet.Width, sheet.Height, sheet.Width * sizeof(uint));

    public override void Dispose() { }

    protected void Resize(int width, int height)
    {
        if (sheet.Width == width && sheet.Height == height) return;

        sheet = new Sheet(width, height, isClear: false);
        blurred = null;
    }
}
