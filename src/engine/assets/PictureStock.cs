using System.Runtime.InteropServices;

namespace Orvane.Engine;

/// <summary>
/// Draws every picture once, quietly, while the player is still reading the first page. From then on no page, figure or effect
/// has to be drawn in the moment it is opened, in this session and in all later ones.
/// </summary>
internal static partial class PictureStock
{
    private const string Figures = "_SkeletonData";

    // Settings of the C library: from which size on memory goes back to the system when it is free, and how many stocks of it there are.
    private const int ReturnedFrom = -3;
    private const int Stocks = -8;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(4);

    public static void Open()
    {
        ReturnMemory();
        // The first drawing takes far longer than the others; it is made while the window opens.
        var smallest = Picture.FromFile("dot", """<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"><path fill="#FFFFFF" d="M0 0h1v1z"/></svg>"""u8.ToArray()).Ahead();
        ThreadPool.UnsafeQueueUserWorkItem(_ => _ = smallest.Value, null);
        _ = FillLater(Assets.Library.Files, Runtime.RunNumber);
    }

    // Each drawing needs much memory for a moment. Else every thread that draws would keep some for good, 60 MB together.
    private static void ReturnMemory()
    {
        if (!OperatingSystem.IsLinux()) return;

        try
        {
            _ = mallopt(ReturnedFrom, 128 << 10);
            _ = mallopt(Stocks, 2);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library, with ways of its own.
        }
    }

    [LibraryImport("libc.so.6")]
    private static partial int mallopt(int setting, int value);

    private static async Task FillLater(AssetFiles files, int run)
    {
        await Task.Delay(patience).ConfigureAwait(false);
        if (!IsOn(run)) return;

        try
        {
            Fill(files, run);
        }
        catch (Exception error)
        {
            Log.Warning($"The pictures were not all drawn ahead: {error.Message}");
        }
    }

    private static void Fill(AssetFiles files, int run)
    {
        // Looking through all drawings costs as much as a page full of them: once they are there, the next starts leave them alone.
        var mark = files is AssetFolder folder ? RasterCache.FileFor(folder.Stamp(), $"all|{PictureSource.Scale:0.###}") : null;
        if (!RasterCache.HasRoom || (mark is not null && File.Exists(mark))) return;

        // The pictures of the game itself belong to its main thread, so these are others from the same files.
        var library = new AssetLibrary(files);
        var scale = PictureSource.Scale;
        foreach (var path in files.Names.Where(name => !name.StartsWith("animation/", StringComparison.OrdinalIgnoreCase) && name.EndsWith(".svg", StringComparison.OrdinalIgnoreCase)))
            if (IsOn(run)) library.Load<Picture>(path)?.Stock(scale);

        foreach (var path in files.Names.Where(name => Path.GetFileNameWithoutExtension(name).EndsWith(Figures, StringComparison.OrdinalIgnoreCase)))
            foreach (var part in library.Load<SkeletonData>(path)?.Pictures.OfType<Picture>().Distinct() ?? [])
                if (IsOn(run)) part.Stock(scale);

        if (!IsOn(run)) return;

        if (!RasterCache.Trim() && mark is not null && RasterCache.HasRoom) File.WriteAllBytes(mark, []);
    }

    private static bool IsOn(int run) => Runtime.IsRunning && Runtime.RunNumber == run;
}
