using SDL;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>What the picture is drawn on: a window with or without a graphics card, or memory when nobody looks.</summary>
internal abstract class DrawingDevice : IDisposable
{
    /// <summary>Where the picture stands in its window; the rest is dark.</summary>
    public SDL_Rect Frame { get; set; }

    /// <summary>What was drawn before may be lost: everything is drawn anew the next time.</summary>
    public virtual void Repaint() { }

    /// <summary>A picture in memory. It needs no display.</summary>
    public static DrawingDevice InMemory(int width, int height) => new Painter(width, height);

    public abstract void Draw(QuadList quads, List<CameraView> views);

    /// <summary>The picture as it is now, as a PNG file.</summary>
    public abstract byte[] Shot();

    public abstract void Dispose();

    /// <param name="pixels">Blue, green, red and a byte that does not matter.</param>
    protected static byte[] Encode(nint pixels, int width, int height, int pitch)
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque), pixels, pitch);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
