using System.Text.Json;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// A small file of texts by name, for this user's eyes only. Every store is on the disk at once. A disk that refuses it stops nothing:
/// the value holds as long as the game runs. What another game in the same folder has stored meanwhile stays.
/// </summary>
internal sealed class LocalCache(string name)
{
    private readonly Lock gate = new();
    private readonly Dictionary<string, string> own = [];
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
                if (Texts.GetValueOrDefault(Key(key)) == value) return;

                own[Key(key)] = value;
                foreach (var (name, text) in Read().Concat(own)) Texts[name] = text;
                SafeFile.TryWrite(Place, JsonSerializer.SerializeToUtf8Bytes(Texts), isSecret: true);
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
