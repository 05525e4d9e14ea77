using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>
/// One large picture on which small ones lie. The pixels stay in memory: pictures are painted from them where there is no
/// graphics card, and a card that was lost gets them again.
/// </summary>
internal sealed unsafe class AtlasPage(int width, int height, bool isShared)
{
    /// <summary>
    /// Around each picture its outermost pixels are repeated. A picture that is stretched or turned mixes neighbouring pixels,
    /// and would else take some of the next picture.
    /// </summary>
    public const int Rim = 1;

    // Rows of pictures of about the same height.
    private readonly List<Shelf> shelves = [];
    private readonly List<SDL_Rect> gaps = [];
    private uint[] pixels = GC.AllocateArray<uint>(width * height, pinned: true);
    private int shelvesEnd;
    private int pictures;

    /// <summary>Parts that the card has not got yet. Pictures are written by several threads.</summary>
    private readonly List<SDL_Rect> changes = [];

    private CardDevice? owner;
    private SDL_Texture* texture;

    private record struct Shelf(int Y, int Height, int Filled);

    public int Width { get; } = width;

    public int Height { get; } = height;

    public long Size => (long)Width * Height;

    /// <summary>Many pictures lie here; else one that is too large for that.</summary>
    public bool IsShared { get; } = isShared;

    public bool IsEmpty => pictures == 0;

    public bool IsReleased { get; private set; }

    /// <summary>Blue, green, red, alpha; multiplied by alpha. They never move.</summary>
    public uint* Pixels => (uint*)Marshal.UnsafeAddrOfPinnedArrayElement(pixels, 0);

    /// <summary>Looks for room.</summary>
    public bool TryPlace(int width, int height, out int x, out int y)
    {
        width += 2 * Rim;
        height += 2 * Rim;
        if (!TryGap(width, height, out x, out y) && !TryShelf(width, height, out x, out y)) return false;

        pictures++;
        x += Rim;
        y += Rim;
        return true;
    }

    public void Free(Region region)
    {
        pictures--;
        gaps.Add(new SDL_Rect { x = region.X - Rim, y = region.Y - Rim, w = region.Width + (2 * Rim), h = region.Height + (2 * Rim) });
        if (!IsEmpty) return;

        gaps.Clear();
        shelves.Clear();
        shelvesEnd = 0;
    }

    /// <summary>Writes a picture: four bytes a pixel, red first, multiplied by alpha.</summary>
    public void Write(Region region, ReadOnlySpan<byte> source)
    {
        var from = MemoryMarshal.Cast<byte, uint>(source);
        var first = from[0];
        var (all, same) = (uint.MaxValue, true);
        for (var row = 0; row < region.Height; row++)
        {
            var line = Row(region, row);
            Turn(from.Slice(row * region.Width, region.Width), line, ref all);
            same = same && !from.Slice(row * region.Width, region.Width).ContainsAnyExcept(first);
        }

        region.IsOpaque = all >> 24 == 255;
        region.IsPlain = same;
        Finish(region, pixels, hasRim: true);
    }

    /// <summary>
    /// Writes pixels that stand as the page has them. Threads may write different pictures at once, and the page may be released meanwhile.
    /// </summary>
    public void Write(Region region, ReadOnlySpan<uint> ready)
    {
        var onto = pixels;
        if (onto.Length == 0) return;

        for (var row = 0; row < region.Height; row++) ready.Slice(row * region.Width, region.Width).CopyTo(onto.AsSpan(((region.Y + row) * Width) + region.X));
        region.IsPlain = !ready.ContainsAnyExcept(ready[0]);
        Finish(region, onto, hasRim: true);
    }

    public void WriteWhite(Region region, ReadOnlySpan<byte> alpha)
    {
        for (var row = 0; row < region.Height; row++)
        {
            var line = Row(region, row);
            var from = alpha.Slice(row * region.Width, region.Width);
            for (var column = 0; column < line.Length; column++) line[column] = from[column] * 0x01010101u;
        }

        Finish(region, pixels, hasRim: false);
    }

    /// <summary>Writes a picture at half its size. Each pixel is the middle of four.</summary>
    public void WriteHalf(Region region, Region whole)
    {
        for (var row = 0; row < region.Height; row++)
        {
            var line = Row(region, row);
            var upper = whole.Page.Row(whole, row * 2);
            var lower = whole.Page.Row(whole, Math.Min((row * 2) + 1, whole.Height - 1));
            for (var column = 0; column < line.Length; column++)
            {
                var (left, right) = (column * 2, Math.Min((column * 2) + 1, whole.Width - 1));
                line[column] = Middle(Middle(upper[left], lower[right]), Middle(upper[right], lower[left]));
            }
        }

        (region.IsOpaque, region.IsPlain) = (whole.IsOpaque, whole.IsPlain);
        Finish(region, pixels, hasRim: true);
    }

    /// <summary>The page as the graphics card draws it, with everything written since.</summary>
    public SDL_Texture* On(CardDevice device)
    {
        lock (changes) return Bring(device);
    }

    private SDL_Texture* Bring(CardDevice device)
    {
        if (owner != device)
        {
            owner = device;
            texture = SDL_CreateTexture(device.Renderer, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, SDL_TextureAccess.SDL_TEXTUREACCESS_STATIC, Width, Height);
            SDL_SetTextureBlendMode(texture, SDL_BlendMode.SDL_BLENDMODE_BLEND_PREMULTIPLIED);
            changes.Clear();
            changes.Add(new SDL_Rect { w = Width, h = IsShared ? Math.Max(1, shelvesEnd) : Height });
        }

        foreach (var change in changes)
        {
            var area = change;
            SDL_UpdateTexture(texture, &area, (nint)(Pixels + (area.y * Width) + area.x), Width * sizeof(uint));
        }

        changes.Clear();
        return texture;
    }

    public void Release()
    {
        if (texture != null && owner is { IsOpen: true }) SDL_DestroyTexture(texture);
        Forget();
        IsReleased = true;
        // Pictures still know where they lay.
        pixels = [];
    }

    /// <summary>The device has lost its pictures; the next drawing brings them again.</summary>
    public void Forget()
    {
        texture = null;
        owner = null;
    }

    private bool TryGap(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        for (var i = 0; i < gaps.Count; i++)
        {
            var gap = gaps[i];
            if (gap.w < width || gap.h < height || gap.h > height + (height / 2)) continue;

            (x, y) = (gap.x, gap.y);
            gap.x += width;
            gap.w -= width;
            if (gap.w > 0) gaps[i] = gap;
            else gaps.RemoveAt(i);
            return true;
        }

        return false;
    }

    private bool TryShelf(int width, int height, out int x, out int y)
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

            shelves.Add(new Shelf(shelvesEnd, height, 0));
            shelvesEnd += height;
            best = shelves.Count - 1;
        }

        var found = shelves[best];
        (x, y) = (found.Filled, found.Y);
        shelves[best] = found with { Filled = found.Filled + width };
        return true;
    }

    private Span<uint> Row(Region region, int row) => pixels.AsSpan(((region.Y + row) * Width) + region.X, region.Width);

    private void Finish(Region region, uint[] onto, bool hasRim)
    {
        var (left, top) = (region.X - Rim, region.Y - Rim);
        var (wide, high) = (region.Width + (2 * Rim), region.Height + (2 * Rim));
        for (var row = 1; row <= region.Height; row++)
        {
            var line = onto.AsSpan(((top + row) * Width) + left, wide);
            (line[0], line[^1]) = hasRim ? (line[1], line[^2]) : (0u, 0u);
        }

        var first = onto.AsSpan((top * Width) + left, wide);
        var last = onto.AsSpan(((top + high - 1) * Width) + left, wide);
        if (hasRim)
        {
            onto.AsSpan(((top + 1) * Width) + left, wide).CopyTo(first);
            onto.AsSpan(((top + high - 2) * Width) + left, wide).CopyTo(last);
        }
        else
        {
            first.Clear();
            last.Clear();
        }

        lock (changes)
            if (owner is not null) changes.Add(new SDL_Rect { x = left, y = top, w = wide, h = high });
    }

    // Pictures come with red first, devices want blue first.
    private static void Turn(ReadOnlySpan<uint> from, Span<uint> to, ref uint all)
    {
        var column = 0;
        var order = Vector128.Create((byte)2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
        var seen = Vector128<uint>.AllBitsSet;
        for (; column <= from.Length - Vector128<uint>.Count; column += Vector128<uint>.Count)
        {
            var four = Vector128.Create(from[column..]);
            seen &= four;
            Vector128.Shuffle(four.AsByte(), order).AsUInt32().CopyTo(to[column..]);
        }

        all &= seen[0] & seen[1] & seen[2] & seen[3];
        for (; column < from.Length; column++)
        {
            var one = from[column];
            all &= one;
            to[column] = (one & 0xFF00FF00) | ((one & 0xFF) << 16) | ((one >> 16) & 0xFF);
        }
    }

    // All four parts at once, without a carry from one to the next.
    private static uint Middle(uint a, uint b) => (a & b) + (((a ^ b) >> 1) & 0x7F7F7F7F);
}
