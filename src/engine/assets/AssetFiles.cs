using System.IO.Compression;

namespace Orvane.Engine;

/// <summary>Files known by their path without ending, in any letter case.</summary>
internal abstract class AssetFiles
{
    [SameInEveryRun] private static readonly string[] pictures = [".svg", ".png", ".jpg", ".jpeg"];
    [SameInEveryRun] private static readonly string[] texts = [".json", ".txt"];
    [SameInEveryRun] private static readonly string[] sounds = [".ogg"];

    public static IReadOnlyList<string> Pictures => pictures;

    public static IReadOnlyList<string> Texts => texts;

    public static IReadOnlyList<string> Sounds => sounds;

    /// <summary>Full names, as they are written.</summary>
    public abstract IEnumerable<string> Names { get; }

    /// <summary>Equal for all ways to write the same path. An ending does not count: what was "x.png" may be a drawing by now.</summary>
    public static string Bare(string path)
    {
        var key = Key(path);
        var ending = Path.GetExtension(key);
        return ending.Length > 0 && (pictures.Contains(ending) || texts.Contains(ending) || sounds.Contains(ending)) ? key[..^ending.Length] : key;
    }

    /// <summary>The file's full name; none when no ending fits.</summary>
    public string? Find(string path, IReadOnlyList<string> endings)
    {
        var key = Bare(path);
        foreach (var ending in endings)
            if (Name(key + ending) is { } found) return found;

        return null;
    }

    /// <exception cref="InvalidDataException">It is damaged.</exception>
    public abstract byte[] Read(string name);

    protected static string Key(string path) => path.Replace('\\', '/').Trim('/').ToLowerInvariant();

    protected abstract string? Name(string key);
}

/// <summary>A folder of assets.</summary>
internal sealed class AssetFolder : AssetFiles
{
    private readonly Dictionary<string, string> names = new(StringComparer.Ordinal);
    private readonly string folder;

    public AssetFolder(string folder)
    {
        this.folder = Path.TrimEndingDirectorySeparator(folder);
        if (!Directory.Exists(folder)) return;

        foreach (var file in Directory.EnumerateFiles(this.folder, "*", SearchOption.AllDirectories))
        {
            var name = file[(this.folder.Length + 1)..].Replace('\\', '/');
            names[name.ToLowerInvariant()] = name;
        }
    }

    public override IEnumerable<string> Names => names.Values;

    public override byte[] Read(string name) => File.ReadAllBytes(Path.Combine(folder, name));

    /// <summary>Differs when a file has come, gone or been written since, without reading any.</summary>
    public string Stamp()
    {
        var files = new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Select(file => $"{file.FullName}|{file.Length}|{file.LastWriteTimeUtc.Ticks}");
        return string.Join('\n', files.Order(StringComparer.Ordinal));
    }

    protected override string? Name(string key) => names.GetValueOrDefault(key);
}

/// <summary>A zip file of assets. Nothing of it is ever written to the disk.</summary>
internal sealed class AssetArchive : AssetFiles
{
    private const long LargestEntry = 256L << 20;

    private readonly Dictionary<string, ZipArchiveEntry> entries = new(StringComparer.Ordinal);

    /// <exception cref="InvalidDataException">It is no zip file.</exception>
    public AssetArchive(Stream stream)
    {
        foreach (var entry in new ZipArchive(stream, ZipArchiveMode.Read).Entries)
        {
            if (entry.Name.Length == 0) continue;

            // A path that climbs out belongs to no asset, and whoever packed it had something else in mind.
            var key = Key(entry.FullName);
            if (key.Split('/').Contains("..") || Path.IsPathRooted(entry.FullName) || key.Contains(':')) Log.Warning($"A bundle holds {entry.FullName}, which is left out.");
            else entries[key] = entry;
        }
    }

    public override IEnumerable<string> Names => entries.Values.Select(static entry => Written(entry));

    public override byte[] Read(string name)
    {
        var entry = entries[Key(name)];
        if (entry.Length > LargestEntry) throw new InvalidDataException($"{name} is too large.");

        var bytes = new byte[entry.Length];
        using var stream = entry.Open();
        stream.ReadExactly(bytes);
        return bytes;
    }

    protected override string? Name(string key) => entries.TryGetValue(key, out var entry) ? Written(entry) : null;

    private static string Written(ZipArchiveEntry entry) => entry.FullName.Replace('\\', '/').Trim('/');
}
