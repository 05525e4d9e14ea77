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
        var settings = File.Exists(path) ? JsonNode.Parse(File.ReadAllText(path), documentOptions: new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip })!.AsObject() : [];
        if (!AddKeys(settings)) return settings.ToJsonString();

        Directory.CreateDirectory(folder);
        var text = settings.ToJsonString(new JsonSerializerOptions { WriteIndented = true });
        var aside = path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var writer = new StreamWriter(aside, options)) writer.Write(text);
        File.Move(aside, path, overwrite: true);
        return text;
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
