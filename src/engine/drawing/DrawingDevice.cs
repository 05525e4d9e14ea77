using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>What the picture is drawn on: a window, or memory when nobody looks.</summary>
internal unsafe class DrawingDevice : IDisposable
{
    private readonly SDL_Texture*[] pictures = new SDL_Texture*[4];
    private SDL_Surface* memory;

    protected DrawingDevice() { }

    public SDL_Renderer* Renderer { get; protected set; }

    public bool IsOpen => Renderer != null;

    /// <summary>Where the picture stands in the window; the rest is dark.</summary>
    public SDL_Rect Frame { get; protected set; }

    /// <summary>A picture in memory. It needs no display.</summary>
    public static DrawingDevice InMemory(int width, int height)
    {
        var device = new DrawingDevice { memory = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888) };
        device.Renderer = SDL_CreateSoftwareRenderer(device.memory);
        if (!device.IsOpen) throw new InvalidOperationException($"Nothing can be drawn here: {SDL_GetError()}");

        device.Frame = new SDL_Rect { w = width, h = height };
        return device;
    }

    public void Begin()
    {
        SDL_SetRenderTarget(Renderer, null);
        SDL_SetRenderViewport(Renderer, null);
        SDL_SetRenderClipRect(Renderer, null);
        SDL_SetRenderDrawColor(Renderer, 0, 0, 0, 255);
        SDL_RenderClear(Renderer);
    }

    public void SetView(Camera? camera)
    {
        var frame = SDL_GetRenderTarget(Renderer) == null ? Frame : new SDL_Rect { w = Frame.w, h = Frame.h };
        SDL_SetRenderViewport(Renderer, &frame);
        var box = Canvas.ViewBox(camera);
        var clip = new SDL_Rect { x = (int)box.X, y = (int)box.Y, w = (int)(box.Z - box.X), h = (int)(box.W - box.Y) };
        SDL_SetRenderClipRect(Renderer, &clip);
    }

    /// <summary>What follows is drawn on a picture of its own.</summary>
    public void BeginPicture()
    {
        SDL_SetRenderTarget(Renderer, Picture(0, 1));
        SDL_SetRenderClipRect(Renderer, null);
        SDL_SetRenderDrawColor(Renderer, 0, 0, 0, 0);
        SDL_RenderClear(Renderer);
    }

    /// <summary>Puts the picture through its steps and onto the screen.</summary>
    public void EndPicture(List<ImageStep> steps)
    {
        var from = Picture(0, 1);
        var to = Picture(1, 1);
        foreach (var step in steps)
        {
            step.Apply(this, from, to);
            var next = from;
            from = to;
            to = next;
        }

        SDL_SetRenderTarget(Renderer, null);
        SetView(null);
        SDL_SetTextureBlendMode(from, SDL_BlendMode.SDL_BLENDMODE_BLEND);
        SDL_RenderTexture(Renderer, from, null, null);
    }

    public SDL_Texture* Small(int number, int shrink) => Picture(2 + number, shrink);

    public void Copy(SDL_Texture* from, SDL_Texture* to)
    {
        SDL_SetRenderTarget(Renderer, to);
        SDL_SetTextureBlendMode(from, SDL_BlendMode.SDL_BLENDMODE_NONE);
        SDL_RenderTexture(Renderer, from, null, null);
    }

    public void CopyShifted(SDL_Texture* from, SDL_Texture* to, float x, float y, float alpha)
    {
        SDL_SetRenderTarget(Renderer, to);
        SDL_SetTextureBlendMode(from, alpha >= 1 ? SDL_BlendMode.SDL_BLENDMODE_NONE : SDL_BlendMode.SDL_BLENDMODE_BLEND);
        SDL_SetTextureAlphaModFloat(from, alpha);
        var place = new SDL_FRect { x = x, y = y, w = from->w, h = from->h };
        SDL_RenderTexture(Renderer, from, null, &place);
    }

    /// <summary>Waits until everything asked for has been drawn.</summary>
    public void Flush() => SDL_FlushRenderer(Renderer);

    /// <summary>The picture as it is now, as a PNG file.</summary>
    public byte[] Shot()
    {
        SDL_SetRenderTarget(Renderer, null);
        SDL_SetRenderViewport(Renderer, null);
        var frame = Frame;
        var surface = SDL_RenderReadPixels(Renderer, &frame);
        if (surface == null) throw new InvalidOperationException($"The picture can't be read: {SDL_GetError()}");

        var pixels = SDL_ConvertSurface(surface, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
        try
        {
            using var image = SKImage.FromPixelCopy(new SKImageInfo(pixels->w, pixels->h, SKColorType.Bgra8888, SKAlphaType.Opaque), pixels->pixels, pixels->pitch);
            using var data = image.Encode(SKEncodedImageFormat.Png, 100);
            return data.ToArray();
        }
        finally
        {
            SDL_DestroySurface(surface);
            SDL_DestroySurface(pixels);
        }
    }

    /// <summary>The device has lost its pictures: they are made again when they are needed.</summary>
    public void Restore()
    {
        DropPictures();
        Atlas.Current.ForgetDevice();
        Canvas.Current.Repaint();
    }

    public virtual void Dispose()
    {
        if (!IsOpen) return;

        DropPictures();
        SDL_DestroyRenderer(Renderer);
        Renderer = null;
        if (memory != null) SDL_DestroySurface(memory);
        memory = null;
        GC.SuppressFinalize(this);
    }

    protected void DropPictures()
    {
        for (var i = 0; i < pictures.Length; i++)
        {
            if (pictures[i] != null) SDL_DestroyTexture(pictures[i]);
            pictures[i] = null;
        }
    }

    private SDL_Texture* Picture(int number, int shrink)
    {
        if (pictures[number] == null)
        {
            pictures[number] = SDL_CreateTexture(Renderer, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, SDL_TextureAccess.SDL_TEXTUREACCESS_TARGET,
                Math.Max(1, Frame.w / shrink), Math.Max(1, Frame.h / shrink));
        }

        return pictures[number];
    }
}
