using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvane.World;

/// <summary>
/// The settings file that world and client share. What they know of each other and nobody else should is drawn at the first start.
/// </summary>
public static class KeyFile
{
    public const string Name = "orvane.json";

    private const string Channel = "tavro";
    private const string Capitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    private const string HexDigits = "0123456789ABCDEF";

    /// <summary>Reads the file's text, and first adds the keys that it lacks.</summary>
    public static string Read(string folder)
    {
        var path = Path.Combine(folder, Name);
        var settings = Load(path);
        if (AddKeys(settings)) Write(path, settings);
        return settings.ToJsonString();
    }

    /// <summary>A setting of the file: "world" is the address of one that the player has chosen in place of her own, "channel" the build's.</summary>
    public static string? Find(string settings, string name) => JsonNode.Parse(settings)?[name]?.GetValue<string>();

    /// <summary>Keys for a world that leaves nothing behind.</summary>
    public static string Draw()
    {
        var settings = new JsonObject();
        AddKeys(settings);
        return settings.ToJsonString();
    }

    private static JsonObject Load(string path)
    {
        if (!File.Exists(path)) return [];

        try
        {
            return JsonNode.Parse(File.ReadAllText(path), documentOptions: new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip })!.AsObject();
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or NullReferenceException)
        {
            // New keys open the same accounts. A slip in a setting is still there to be mended.
            File.Move(path, path + ".damaged", overwrite: true);
            return [];
        }
    }

    /// <summary>For the player's eyes only, and whole or not at all.</summary>
    private static void Write(string path, JsonObject settings)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(path + ".new", options))
        {
            using (var writer = new Utf8JsonWriter(file, new JsonWriterOptions { Indented = true })) settings.WriteTo(writer);
            file.Flush(flushToDisk: true);
        }

        File.Move(path + ".new", path, overwrite: true);
    }

    private static bool AddKeys(JsonObject settings)
    {
        var isNew = settings.TryAdd("channel", Channel);
        Add("accountSalt", Capitals, 10);
        Add("tokenKey", Letters, 16);
        Add("logKey", HexDigits, 11);
        Add("logSalt", Letters, 21);
        return isNew;

        void Add(string name, string choices, int length)
        {
            if (settings.ContainsKey(name)) return;

            settings[name] = RandomNumberGenerator.GetString(choices, length);
            isNew = true;
        }
    }
}
