namespace Orvane.Engine;

/// <summary>
/// Pages on which many small pictures lie together, filled on demand. Pictures on one page are drawn in one call.
/// </summary>
internal sealed class Atlas
{
    private const int PageSize = 2048;

    /// <summary>A larger picture gets a page of its own.</summary>
    private const int LargestShared = 1024;

    /// <summary>So many pixels may lie here before pages that nobody sees are released.</summary>
    private const long Room = 10L * PageSize * PageSize;

    /// <summary>Below this share of its size a picture is shown by its smaller form: the device would skip its pixels.</summary>
    private const float SmallShare = 0.6f;

    private static readonly PerRun<Atlas> current = new(() => new Atlas());

    private readonly List<AtlasPage> pages = [];
    private long room = Room;
    private int stamps;

    public static Atlas Current => current.Value;

    /// <summary>Changes when pictures have gone: whoever was not drawn since has to look for its own again.</summary>
    public int Version { get; private set; } = 1;

    public bool IsFull
    {
        get
        {
            var filled = 0L;
            foreach (var page in pages) filled += page.Size;
            return filled > room;
        }
    }

    /// <summary>Takes a picture: rows from the top, four bytes a pixel, red first, multiplied by alpha.</summary>
    public Region Add(ReadOnlySpan<byte> premultipliedRgba, int width, int height)
    {
        var region = Place(width, height, hasOneSize: false);
        region.Page.Write(region, premultipliedRgba);
        return region;
    }

    /// <summary>Gives a picture its room. Its pixels are still to be written.</summary>
    public Region Place(int width, int height) => Place(width, height, hasOneSize: false);

    /// <summary>Takes a white picture by its alpha alone: letters come by the hundred.</summary>
    public Region AddWhite(ReadOnlySpan<byte> alpha, int width, int height)
    {
        var region = Place(width, height, hasOneSize: true);
        region.Page.WriteWhite(region, alpha);
        return region;
    }

    /// <summary>Replaces the pixels of a picture of the same size. Whoever shows it has to be redrawn.</summary>
    public void Update(Region region, ReadOnlySpan<byte> premultipliedRgba)
    {
        if (region.IsGone) return;

        if (region.Half is { } half) Remove(half);
        region.Half = null;
        region.Stamp = ++stamps;
        region.Page.Write(region, premultipliedRgba);
    }

    /// <summary>Gives the picture's room to others.</summary>
    public void Remove(Region region)
    {
        if (region.IsGone) return;

        Version++;
        if (region.Half is { } half) Remove(half);
        region.Remove();
        region.Page.Free(region);
        if (!region.Page.IsEmpty || (region.Page.IsShared && pages.Count(page => page.IsShared) == 1)) return;

        region.Page.Release();
        pages.Remove(region.Page);
    }

    /// <summary>The form of a picture that fits the share of its size in which it is shown.</summary>
    public Region Fit(Region region, float share)
    {
        for (; share < SmallShare && !region.HasOneSize && region.Width > 2 && region.Height > 2; share *= 2)
        {
            if (region.Half is not { IsGone: false })
            {
                var half = Place((region.Width + 1) / 2, (region.Height + 1) / 2, hasOneSize: false);
                half.Page.WriteHalf(half, region);
                region.Half = half;
            }

            region = region.Half;
        }

        return region;
    }

    /// <summary>Releases the pages that nobody sees.</summary>
    /// <param name="isSeen">Told by the page.</param>
    public void MakeRoom(Predicate<AtlasPage> isSeen)
    {
        var seen = 0L;
        for (var i = pages.Count - 1; i >= 0; i--)
        {
            if (isSeen(pages[i]))
            {
                seen += pages[i].Size;
                continue;
            }

            pages[i].Release();
            pages.RemoveAt(i);
        }

        // A screen that needs more than usual gets it, or it would make room in every frame.
        room = Math.Max(Room, seen + (seen / 2));
        Version++;
    }

    /// <summary>Drops everything: the screen has another size, and all pictures are drawn for it anew.</summary>
    public void Clear() => MakeRoom(static _ => false);

    /// <summary>The device has lost its pictures; the next drawing brings them again.</summary>
    public void ForgetDevice()
    {
        foreach (var page in pages) page.Forget();
    }

    private Region Place(int width, int height, bool hasOneSize)
    {
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        var (page, x, y) = Find(width, height);
        return new Region(page, x, y, width, height) { HasOneSize = hasOneSize, Stamp = ++stamps };
    }

    private (AtlasPage Page, int X, int Y) Find(int width, int height)
    {
        int x, y;
        if (width > LargestShared || height > LargestShared)
        {
            var own = new AtlasPage(width + (2 * AtlasPage.Rim), height + (2 * AtlasPage.Rim), isShared: false);
            pages.Add(own);
            own.TryPlace(width, height, out x, out y);
            return (own, x, y);
        }

        foreach (var page in pages)
            if (page.IsShared && page.TryPlace(width, height, out x, out y)) return (page, x, y);

        var fresh = new AtlasPage(PageSize, PageSize, isShared: true);
        pages.Add(fresh);
        fresh.TryPlace(width, height, out x, out y);
        return (fresh, x, y);
    }
}
