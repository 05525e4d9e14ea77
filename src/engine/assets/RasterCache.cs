using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Orvane.Engine;

/// <summary>
/// Keeps drawn pictures on disk, so that a drawing is made once for each window size and not at every start.
/// Everything in its folder may be deleted at any time.
/// </summary>
internal static class RasterCache
{
    private const long MostBytes = 400L << 20;

    // What the player reaches is kept on the same disk, and matters more.
    private const long LeastFree = 500L << 20;

    private const int LargestSide = 8192;

    // A picture drawn by other code may look different.
    private const string Drawer = "3";

    private static readonly PerRun<string?> folder = new(() =>
    {
        try
        {
            return Directory.CreateDirectory(Path.Combine(Home(), "pictures")).FullName;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    });

    [SameInEveryRun] private static readonly string drawer = Drawer + string.Concat(
        typeof(RasterCache).Assembly.GetReferencedAssemblies().Where(used => used.Name!.Contains("Skia", StringComparison.Ordinal)).Select(used => used.Version));

    [StructLayout(LayoutKind.Sequential)]
    private struct Head
    {
        public int Width;
        public int Height;
        public Vector4 Place;
        public int IsOpaque;
    }

    /// <summary>Whether the disk has so much room that some of it may be used for convenience.</summary>
    public static bool HasRoom
    {
        get
        {
            try
            {
                return folder.Value is { } place && new DriveInfo(place).AvailableFreeSpace > LeastFree;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
            {
                // Not every disk tells.
                return true;
            }
        }
    }

    /// <summary>The file for one form of a drawing; none when nothing can be kept.</summary>
    public static string? FileFor(string drawing, string form) => folder.Value is { } place
        ? Path.Combine(place, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{drawing}|{form}|{drawer}"))))
        : null;

    public static PictureRaster? Read(string? file)
    {
        if (file is null || !File.Exists(file)) return null;

        try
        {
            using var stream = File.OpenRead(file);
            var head = default(Head);
            stream.ReadExactly(MemoryMarshal.AsBytes(new Span<Head>(ref head)));
            if (head.Width is < 1 or > LargestSide || head.Height is < 1 or > LargestSide) return null;

            var pixels = new uint[head.Width * head.Height];
            using var unpacked = new DeflateStream(stream, CompressionMode.Decompress);
            unpacked.ReadExactly(MemoryMarshal.AsBytes(pixels.AsSpan()));
            return new PictureRaster(pixels, head.Width, head.Height, head.Place, head.IsOpaque != 0);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public static void Write(string? file, PictureRaster raster)
    {
        if (file is null || !HasRoom) return;

        try
        {
            // Two threads, or two games, may draw the same picture at the same time.
            var aside = $"{file}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}";
            using (var stream = File.Create(aside))
            {
                var head = new Head { Width = raster.Width, Height = raster.Height, Place = raster.Place, IsOpaque = raster.IsOpaque ? 1 : 0 };
                stream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<Head>(in head)));
                using var packed = new DeflateStream(stream, CompressionLevel.Fastest);
                packed.Write(MemoryMarshal.AsBytes(raster.Pixels.AsSpan()));
            }

            File.Move(aside, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The next start draws it again.
        }
    }

    /// <summary>Every size that the window once had leaves its pictures behind. The oldest ones go when they have become too many.</summary>
    /// <returns>Whether some have gone.</returns>
    public static bool Trim()
    {
        if (folder.Value is not { } place) return false;

        try
        {
            var left = MostBytes;
            var files = new DirectoryInfo(place).GetFiles();
            if (files.Sum(static file => file.Length) <= left) return false;

            // What is empty only tells that all pictures of a size are here, which is no longer true.
            foreach (var file in files.OrderByDescending(static file => file.LastWriteTimeUtc))
                if ((left -= file.Length) < 0 || file.Length == 0) file.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another game is at it.
        }

        return true;
    }

    // Where the system expects what can be made anew: apart from the player's own things.
    private static string Home()
    {
        if (OperatingSystem.IsWindows()) return Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "orvane-cache");

        var user = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        if (OperatingSystem.IsMacOS()) return Path.Combine(user, "Library", "Caches", "orvane");

        var told = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
        return Path.Combine(Path.IsPathRooted(told) ? told : Path.Combine(user, ".cache"), "orvane");
    }
}
