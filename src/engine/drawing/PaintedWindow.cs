/*
 * Shows a picture painted in memory through SDL's window surface. Draw lets the base class paint
 * into Sheet, wraps those pixels as an SDL surface, and then copies either the whole picture or
 * just Sheet.Changes to the window. The fields shown and isWhole remember which surface holds a
 * complete picture, so partial copies go only onto that one.
 */
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>A window without a graphics card: the picture is painted in memory, and what has changed is shown.</summary>
internal sealed unsafe class PaintedWindow(SDL_Window* window) : Painter(1, 1)
{
    /// <summary>
    /// Borrows the pixels of Sheet without copying them, so it has to be made again when
    /// Sheet.Pixels points elsewhere.
    /// </summary>
    private SDL_Surface* picture;
    private nint shown;
    private bool isWhole;
    private SDL_Rect[] parts = [];

    public override void Repaint() => isWhole = false;

    public override void Draw(QuadList quads, List<CameraView> views)
    {
        Resize(Screen.Width, Screen.Height);
        base.Draw(quads, views);
        var surface = SDL_GetWindowSurface(window);
        if (surface == null) return;

        // A window that was pulled has another surface, black all over.
        if (picture == null || picture->pixels != Sheet.Pixels) Wrap();
        if (shown != (nint)surface || !isWhole) ShowAll(surface);
        else ShowChanges(surface);
        (shown, isWhole) = ((nint)surface, true);
    }

    public override void Dispose()
    {
        if (picture != null) SDL_DestroySurface(picture);
        picture = null;
        SDL_DestroyWindowSurface(window);
        base.Dispose();
    }

    private void Wrap()
    {
        if (picture != null) SDL_DestroySurface(picture);
        picture = SDL_CreateSurfaceFrom(Sheet.Width, Sheet.Height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888, Sheet.Pixels, Sheet.Width * sizeof(uint));
        isWhole = false;
    }

    private void ShowAll(SDL_Surface* surface)
    {
        var frame = Frame;
        SDL_FillSurfaceRect(surface, null, 0);
        SDL_BlitSurfaceScaled(picture, null, surface, &frame, SDL_ScaleMode.SDL_SCALEMODE_LINEAR);
        SDL_UpdateWindowSurface(window);
    }

    private void ShowChanges(SDL_Surface* surface)
    {
        // In a scaled picture a changed rectangle has no exact pixel bounds in the window, so the
        // whole is shown again, or nothing if there was no change.
        if (Frame.w != Sheet.Width || Frame.h != Sheet.Height)
        {
            if (Sheet.Changes.Count > 0) ShowAll(surface);
            return;
        }

        // Doubling leaves room for later frames: 10 changes make 20 places. Only the first
        // Changes.Count of them are valid.
        if (parts.Length < Sheet.Changes.Count) parts = new SDL_Rect[Sheet.Changes.Count * 2];
        for (var i = 0; i < Sheet.Changes.Count; i++)
        {
            var from = Sheet.Changes[i];
            var to = parts[i] = new SDL_Rect { x = from.x + Frame.x, y = from.y + Frame.y, w = from.w, h = from.h };
            SDL_BlitSurface(picture, &from, surface, &to);
        }

        fixed (SDL_Rect* first = parts) SDL_UpdateWindowSurfaceRects(window, first, Sheet.Changes.Count);
    }
}
