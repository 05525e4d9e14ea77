using System.Text.Json;

namespace Orvane.Protocol;

/// <summary>
/// What the game and its servers know of each other and nobody else should. It is read from a settings file, such as
/// "config/keys.json" of the assets, and never written to a log.
/// </summary>
public sealed class SharedKeys
{
    private SharedKeys(JsonElement settings)
    {
        AccountSalt = Text(settings, "accountSalt");
        TokenKey = Text(settings, "tokenKey");
        LogKey = Text(settings, "logKey");
        LogSalt = Text(settings, "logSalt");
    }

    /// <summary>Signs calls of the account server.</summary>
    public string AccountSalt { get; }

    /// <summary>Enciphers the token of a battle.</summary>
    public string TokenKey { get; }

    /// <summary>Names the client to the server that collects reports of battles.</summary>
    public string LogKey { get; }

    /// <summary>Signs those reports.</summary>
    public string LogSalt { get; }

    /// <exception cref="ProtocolException">A key is missing.</exception>
    public static SharedKeys Read(string json)
    {
        try
        {
            using var settings = JsonDocument.Parse(json);
            return new SharedKeys(settings.RootElement);
        }
        catch (JsonException e)
        {
            throw new ProtocolException("The settings with the shared keys are not JSON.", e);
        }
    }

    private static string Text(JsonElement settings, string name) =>
        settings.ValueKind == JsonValueKind.Object
        && settings.TryGetProperty(name, out var value)
        && value.ValueKind == JsonValueKind.String
        && value.GetString() is { Length: > 0 } text
            ? text
            : throw new ProtocolException($"The settings hold no text \"{name}\".");
}
