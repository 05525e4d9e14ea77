using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>
/// One large picture on which small ones lie. The pixels stay in memory, so that a drawing device that was lost gets them again.
/// </summary>
internal sealed unsafe class AtlasPage(int width, int height)
{
    // Rows of pictures of about the same height.
    private readonly List<(int Y, int Height, int Filled)> shelves = [];
    private readonly uint[] pixels = new uint[width * height];
    private int shelvesEnd;
    private (int Top, int Bottom) changed = (int.MaxValue, 0);
    private DrawingDevice? owner;
    private SDL_Texture* texture;

    public int Width { get; } = width;

    public int Height { get; } = height;

    /// <summary>Looks for room; a picture keeps a pixel's distance to its neighbours.</summary>
    public bool TryPlace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (shelf.Height < height || shelf.Filled + width > Width) continue;
            if (shelf.Height > height + (height / 3) + 8) continue;
            if (best < 0 || shelf.Height < shelves[best].Height) best = i;
        }

        if (best < 0)
        {
            if (shelvesEnd + height > Height || width > Width) return false;

            shelves.Add((shelvesEnd, height, 0));
            shelvesEnd += height + 1;
            best = shelves.Count - 1;
        }

        var (top, tall, filled) = shelves[best];
        (x, y) = (filled, top);
        shelves[best] = (top, tall, filled + width + 1);
        return true;
    }

    /// <summary>Writes a picture: four bytes a pixel, red first, multiplied by alpha.</summary>
    /// <returns>Whether nothing can be seen through it.</returns>
    public bool Write(ReadOnlySpan<byte> source, int x, int y, int width, int height)
    {
        var isOpaque = true;
        for (var row = 0; row < height; row++)
        {
            var line = pixels.AsSpan(((y + row) * Width) + x, width);
            var from = source.Slice(row * width * 4, width * 4);
            for (var column = 0; column < width; column++)
            {
                uint alpha = from[(column * 4) + 3];
                isOpaque &= alpha == 255;
                line[column] = alpha == 0 ? 0 : (alpha << 24) | (Full(from[column * 4], alpha) << 16) | (Full(from[(column * 4) + 1], alpha) << 8) | Full(from[(column * 4) + 2], alpha);
            }
        }

        if (!isOpaque) Bleed(x, y, width, height);
        changed = (Math.Min(changed.Top, y), Math.Max(changed.Bottom, y + height));
        return isOpaque;
    }

    /// <summary>Takes pixels that are as the page keeps them: alpha first, colours not multiplied by it, none dark where it is clear.</summary>
    public void Copy(ReadOnlySpan<uint> source, int x, int y, int width, int height)
    {
        for (var row = 0; row < height; row++) source.Slice(row * width, width).CopyTo(pixels.AsSpan(((y + row) * Width) + x));
        changed = (Math.Min(changed.Top, y), Math.Max(changed.Bottom, y + height));
    }

    public void WriteWhite(ReadOnlySpan<byte> alpha, int x, int y, int width, int height)
    {
        for (var row = 0; row < height; row++)
        {
            var line = pixels.AsSpan(((y + row) * Width) + x, width);
            var from = alpha.Slice(row * width, width);
            for (var column = 0; column < line.Length; column++) line[column] = ((uint)from[column] << 24) | 0xFFFFFF;
        }

        changed = (Math.Min(changed.Top, y), Math.Max(changed.Bottom, y + height));
    }

    /// <summary>The page as the device draws it, with everything written since.</summary>
    public SDL_Texture* On(DrawingDevice device)
    {
        if (owner != device)
        {
            owner = device;
            texture = SDL_CreateTexture(device.Renderer, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, SDL_TextureAccess.SDL_TEXTUREACCESS_STATIC, Width, Height);
            changed = (0, Math.Max(shelvesEnd, 1) > Height ? Height : Math.Max(shelvesEnd, 1));
        }

        if (changed.Top < changed.Bottom && texture != null)
        {
            var area = new SDL_Rect { x = 0, y = changed.Top, w = Width, h = Math.Min(changed.Bottom, Height) - changed.Top };
            fixed (uint* first = &pixels[changed.Top * Width]) SDL_UpdateTexture(texture, &area, (nint)first, Width * sizeof(uint));
            changed = (int.MaxValue, 0);
        }

        return texture;
    }

    public void Release()
    {
        if (texture != null && owner is { IsOpen: true }) SDL_DestroyTexture(texture);
        texture = null;
        owner = null;
    }

    /// <summary>The device has lost its pictures; the next drawing brings them again.</summary>
    public void Forget() => owner = null;

    private static uint Full(uint value, uint alpha) => alpha == 255 ? value : Math.Min(255, ((value * 255) + (alpha / 2)) / alpha);

    // Stretched or turned pictures mix neighbouring pixels. What is clear takes its neighbour's colour, or dark rims would show.
    private void Bleed(int x, int y, int width, int height)
    {
        for (var row = y; row < y + height; row++)
        {
            for (var column = x; column < x + width; column++)
            {
                var at = (row * Width) + column;
                if (pixels[at] >> 24 != 0) continue;

                uint near = 0;
                if (column > x && pixels[at - 1] >> 24 != 0) near = pixels[at - 1];
                else if (column + 1 < x + width && pixels[at + 1] >> 24 != 0) near = pixels[at + 1];
                else if (row > y && pixels[at - Width] >> 24 != 0) near = pixels[at - Width];
                else if (row + 1 < y + height && pixels[at + Width] >> 24 != 0) near = pixels[at + Width];
                pixels[at] = near & 0xFFFFFF;
            }
        }
    }
}
