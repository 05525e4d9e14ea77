namespace Orvane.Engine;

/// <summary>
/// Pages on which many small pictures lie together, filled on demand. Pictures on one page are drawn in one call.
/// </summary>
internal sealed class Atlas
{
    private const int PageSize = 2048;

    /// <summary>A larger picture gets a page of its own.</summary>
    private const int LargestShared = 1024;

    private const int MostPages = 14;

    private static readonly PerRun<Atlas> current = new(() => new Atlas());

    private readonly List<AtlasPage> pages = [];

    public static Atlas Current => current.Value;

    /// <summary>Changes whenever all pictures have to be drawn anew: regions taken before are void.</summary>
    public int Version { get; private set; } = 1;

    public bool IsFull => pages.Count > MostPages;

    /// <summary>Takes a picture: rows from the top, four bytes a pixel, red first, multiplied by alpha.</summary>
    public Region Add(ReadOnlySpan<byte> premultipliedRgba, int width, int height)
    {
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        var (page, x, y) = Place(width, height);
        return new Region(page, x, y, width, height, page.Write(premultipliedRgba, x, y, width, height));
    }

    /// <summary>Takes a picture whose pixels are as pages keep them.</summary>
    public Region Add(ReadOnlySpan<uint> pixels, int width, int height, bool isOpaque)
    {
        var (page, x, y) = Place(width, height);
        page.Copy(pixels, x, y, width, height);
        return new Region(page, x, y, width, height, isOpaque);
    }

    /// <summary>Takes a white picture by its alpha alone: letters come by the hundred.</summary>
    public Region AddWhite(ReadOnlySpan<byte> alpha, int width, int height)
    {
        var (page, x, y) = Place(width, height);
        page.WriteWhite(alpha, x, y, width, height);
        return new Region(page, x, y, width, height, isOpaque: false);
    }

    /// <summary>Replaces the pixels of a picture of the same size.</summary>
    public void Update(Region region, ReadOnlySpan<byte> premultipliedRgba) =>
        region.Page.Write(premultipliedRgba, region.X, region.Y, region.Width, region.Height);

    /// <summary>Drops everything: the window has another size, or there are too many pages.</summary>
    public void Renew()
    {
        foreach (var page in pages) page.Release();
        pages.Clear();
        Version++;
    }

    public void ForgetDevice()
    {
        foreach (var page in pages) page.Forget();
    }

    private (AtlasPage Page, int X, int Y) Place(int width, int height)
    {
        int x, y;
        if (width > LargestShared || height > LargestShared)
        {
            var own = new AtlasPage(width, height);
            pages.Add(own);
            own.TryPlace(width, height, out x, out y);
            return (own, x, y);
        }

        foreach (var page in pages)
            if (page.Width == PageSize && page.Height == PageSize && page.TryPlace(width, height, out x, out y)) return (page, x, y);

        var fresh = new AtlasPage(PageSize, PageSize);
        pages.Add(fresh);
        fresh.TryPlace(width, height, out x, out y);
        return (fresh, x, y);
    }
}
