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

    /// <summary>The file's full name; none when no ending fits.</summary>
    public string? Find(string path, IReadOnlyList<string> endings)
    {
        var key = path.Replace('\\', '/').Trim('/').ToLowerInvariant();
        foreach (var ending in endings)
            if (Name(key + ending) is { } found) return found;

        return null;
    }

    public abstract IEnumerable<string> Names { get; }

    public abstract byte[] Read(string name);

    protected abstract string? Name(string key);
}

/// <summary>A folder of assets.</summary>
internal sealed class AssetFolder : AssetFiles
{
    private readonly Dictionary<string, string> names = new(StringComparer.Ordinal);
    private readonly string folder;

    public AssetFolder(string folder)
    {
        this.folder = folder;
        if (!Directory.Exists(folder)) return;

        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(folder, file).Replace('\\', '/');
            names[name.ToLowerInvariant()] = name;
        }
    }

    public override IEnumerable<string> Names => names.Values;

    public override byte[] Read(string name) => File.ReadAllBytes(Path.Combine(folder, name));

    protected override string? Name(string key) => names.GetValueOrDefault(key);
}

/// <summary>A zip file of assets.</summary>
internal sealed class AssetArchive : AssetFiles
{
    private readonly Dictionary<string, ZipArchiveEntry> entries = new(StringComparer.Ordinal);

    /// <exception cref="InvalidDataException">It is no zip file.</exception>
    public AssetArchive(Stream stream)
    {
        foreach (var entry in new ZipArchive(stream, ZipArchiveMode.Read).Entries)
            if (entry.Name.Length > 0) entries[entry.FullName.Replace('\\', '/').ToLowerInvariant()] = entry;
    }

    public override IEnumerable<string> Names => entries.Keys;

    public override byte[] Read(string name)
    {
        using var stream = entries[name].Open();
        using var memory = new MemoryStream();
        stream.CopyTo(memory);
        return memory.ToArray();
    }

    protected override string? Name(string key) => entries.ContainsKey(key) ? key : null;
}
