namespace Orvane.Engine;

/// <summary>The folders the game may use.</summary>
public static class Folders
{
    private const string Own = "orvane";

    private static readonly PerRun<string> persistent = new(() =>
    {
        var options = Runtime.Current.Options;
        if (options.PersistentFolder is { } told) return Directory.CreateDirectory(told).FullName;
        if (!options.Stepped)
            return Directory.CreateDirectory(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), Own)).FullName;

        // A stepped run begins with nothing and leaves nothing.
        var empty = Directory.CreateTempSubdirectory(Own + "-").FullName;
        Runtime.Current.At(Stage.End, () => Directory.Delete(empty, recursive: true));
        return empty;
    });

    /// <summary>Survives the end of the game. Written by the game alone.</summary>
    public static string Persistent => persistent.Value;

    /// <summary>Why nothing can be kept; none when all is well.</summary>
    public static string? Hindrance
    {
        get
        {
            try
            {
                using var trial = new FileStream(Path.Combine(Persistent, $"trial-{Environment.ProcessId}"), FileMode.CreateNew, FileAccess.Write, FileShare.None, 0, FileOptions.DeleteOnClose);
                return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                return error.Message;
            }
        }
    }

    /// <summary>What came with the game.</summary>
    public static string? Packaged => Assets.Folder;

    /// <summary>Whether a name that came from outside stays below a folder.</summary>
    public static bool IsInside(string folder, string name)
    {
        if (name.Length == 0 || name.Contains('\0') || Path.IsPathRooted(name)) return false;

        // Other systems than this one read a backslash as a step into a folder, too.
        var whole = Path.GetFullPath(Path.Combine(folder, name.Replace('\\', '/')));
        return whole.StartsWith(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }
}
