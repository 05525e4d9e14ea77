using System.Text;

namespace Orvane.Engine;

/// <summary>Writes a file so that a crash leaves either the old or the new one, never half of one.</summary>
public static class SafeFile
{
    private const string Aside = ".new";

    public static void Write(string file, string text) => Write(file, Encoding.UTF8.GetBytes(text));

    /// <param name="isSecret">Nobody but this user of the device may read it.</param>
    public static void Write(string file, ReadOnlySpan<byte> bytes, bool isSecret = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (isSecret)
        {
            // A file that is there already would keep its rights.
            File.Delete(file + Aside);
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        using (var stream = new FileStream(file + Aside, options))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }

        File.Move(file + Aside, file, overwrite: true);
    }

    /// <summary>Writes what the game can do without: a disk that refuses it is told of once, and stops nothing.</summary>
    public static void TryWrite(string file, ReadOnlySpan<byte> bytes, bool isSecret = false)
    {
        try
        {
            Write(file, bytes, isSecret);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.WarnOnce($"{Path.GetFileName(file)} can't be stored: {error.Message}");
        }
    }

    /// <summary>The file's text; none when there is none or it can't be read.</summary>
    public static string? Read(string file) => Bytes(file) is { } bytes ? new StreamReader(new MemoryStream(bytes)).ReadToEnd() : null;

    /// <summary>What the file holds; none when there is none or it can't be read.</summary>
    public static byte[]? Bytes(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(file)} can't be read: {error.Message}");
            return null;
        }
    }
}
