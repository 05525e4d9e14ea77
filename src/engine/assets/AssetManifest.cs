using System.Text.Json;

namespace Orvane.Engine;

/// <summary>What bundles there are, what state each has, and which ones it needs.</summary>
public sealed class AssetManifest
{
    private const string FileName = "manifest";
    private const int HashLength = 32;

    private readonly Dictionary<string, Entry> entries = new(StringComparer.Ordinal);
    private readonly List<string> names = [];

    private sealed record Entry(string? Name, string? Hash, string?[]? Needs);

    /// <summary>In the order of the manifest.</summary>
    public IReadOnlyList<string> Names => names;

    /// <returns>None when the bundle holds no manifest, or one that is not whole: half a list would pass for an update that is done.</returns>
    public static AssetManifest? From(AssetBundle bundle)
    {
        if (bundle.Load<string>(FileName) is not { } text) return null;

        try
        {
            var manifest = new AssetManifest();
            foreach (var entry in JsonSerializer.Deserialize<Entry?[]>(text, JsonSerializerOptions.Web) ?? throw new JsonException("it is empty")) manifest.Add(entry);
            return manifest;
        }
        catch (JsonException error)
        {
            Log.Warning($"The list of bundles can't be read: {error.Message}");
            return null;
        }
    }

    public string? HashOf(string name) => entries.GetValueOrDefault(name)?.Hash;

    /// <summary>Everything a bundle needs, what its needs need included, without itself.</summary>
    public IReadOnlyList<string> NeedsOf(string name)
    {
        var found = new List<string>();
        var asked = new HashSet<string> { name };
        var open = new Queue<string>([name]);
        while (open.TryDequeue(out var next))
        {
            foreach (var need in entries.GetValueOrDefault(next)?.Needs ?? [])
            {
                if (!asked.Add(need!)) continue;

                found.Add(need!);
                open.Enqueue(need!);
            }
        }

        return found;
    }

    private void Add(Entry? entry)
    {
        if (entry is not { Name.Length: > 0, Hash.Length: HashLength } || !entry.Hash.All(char.IsAsciiHexDigit) || entry.Needs?.Contains(null) == true)
            throw new JsonException($"entry {names.Count + 1} needs a name and a hash of {HashLength} digits");
        if (!entries.TryAdd(entry.Name, entry)) throw new JsonException($"{entry.Name} stands in it twice");

        names.Add(entry.Name);
    }
}
