using System.Text.Json;

namespace Orvane.Engine;

/// <summary>A downloaded or packaged zip of assets. What was taken from it lives on after its release.</summary>
public sealed class AssetBundle
{
    private readonly AssetLibrary library;

    private AssetBundle(AssetFiles files) => library = new AssetLibrary(files);

    /// <summary>Paths of everything inside, lower case, with endings.</summary>
    public IEnumerable<string> Names => library.Files.Names;

    /// <returns>None when there is no such file, or it is no bundle.</returns>
    public static AssetBundle? FromFile(string file) => File.Exists(file) ? FromBytes(File.ReadAllBytes(file)) : null;

    /// <returns>None when the bytes are no bundle.</returns>
    public static AssetBundle? FromBytes(byte[] bytes)
    {
        try
        {
            return new AssetBundle(new AssetArchive(new MemoryStream(bytes, writable: false)));
        }
        catch (InvalidDataException)
        {
            Log.Warning("A bundle is damaged, so it is left out.");
            return null;
        }
    }

    /// <summary>An asset by its own name, whatever folder of the bundle it lies in.</summary>
    public T? Load<T>(string name) where T : class
    {
        var wanted = name.ToLowerInvariant();
        foreach (var path in Names)
            if (Path.GetFileNameWithoutExtension(path).Equals(wanted, StringComparison.OrdinalIgnoreCase)
                && library.Load<T>(Path.ChangeExtension(path, null)) is { } found) return found;

        return null;
    }
}

/// <summary>What bundles there are, what state each has, and which ones it needs.</summary>
public sealed class AssetManifest
{
    private readonly Dictionary<string, Entry> entries = new(StringComparer.Ordinal);
    private readonly List<string> names = [];

    private sealed record Entry(string Name, string Hash, string[]? Needs);

    /// <summary>In the order of the manifest.</summary>
    public IReadOnlyList<string> Names => names;

    /// <returns>None when the bundle holds no manifest that can be read.</returns>
    public static AssetManifest? From(AssetBundle bundle)
    {
        if (bundle.Load<string>("manifest") is not { } text) return null;

        try
        {
            var manifest = new AssetManifest();
            foreach (var entry in JsonSerializer.Deserialize<Entry[]>(text, JsonSerializerOptions.Web) ?? [])
            {
                if (manifest.entries.TryAdd(entry.Name, entry)) manifest.names.Add(entry.Name);
            }

            return manifest;
        }
        catch (JsonException)
        {
            Log.Warning("The list of bundles can't be read.");
            return null;
        }
    }

    public string? HashOf(string name) => entries.GetValueOrDefault(name)?.Hash;

    /// <summary>Everything a bundle needs, what its needs need included, without itself.</summary>
    public IReadOnlyList<string> NeedsOf(string name)
    {
        var found = new List<string>();
        Collect(name, found, name);
        return found;
    }

    private void Collect(string name, List<string> found, string asking)
    {
        foreach (var need in entries.GetValueOrDefault(name)?.Needs ?? [])
        {
            if (need == asking || found.Contains(need)) continue;

            found.Add(need);
            Collect(need, found, asking);
        }
    }
}
