using System.Text.Json;
using Orvane.Engine;

namespace Orvane;

/// <summary>A small file of texts by name. Every store is on the disk at once; a file that can't be read counts as empty.</summary>
internal sealed class LocalCache(string name)
{
    private readonly Lock gate = new();
    private Dictionary<string, string>? texts;

    private string Place => $"{Folders.Persistent}/cache/{name}";

    /// <summary>Each build's store keeps its own entries.</summary>
    private static string Key(string key) => key + PlatformSDK.platform;

    public string this[string key]
    {
        get
        {
            lock (gate) return Texts.GetValueOrDefault(Key(key), "");
        }
        set
        {
            lock (gate)
            {
                Texts[Key(key)] = value;
                SafeFile.Write(Place, JsonSerializer.Serialize(Texts));
            }
        }
    }

    private Dictionary<string, string> Texts => texts ??= Read();

    private Dictionary<string, string> Read()
    {
        try
        {
            return SafeFile.Read(Place) is { } text ? JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            Log.Warning($"The cache {name} can't be read, so it starts empty.");
            return [];
        }
    }
}
