using System.Globalization;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>
/// Settings by key: whole numbers, numbers and texts. Every change is on the disk when the call returns,
/// and no crash can damage what was there before. Nothing deletes a key.
/// </summary>
public static class Preferences
{
    private const string FileName = "preferences.json";

    private static readonly PerRun<Dictionary<string, string>> values = new(() =>
    {
        try
        {
            return SafeFile.Read(Place) is { } text ? JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            Log.Warning("The settings can't be read; the game starts with its own.");
            return [];
        }
    });

    private static string Place => Path.Combine(Folders.Persistent, FileName);

    public static bool Has(string key) => values.Value.ContainsKey(key);

    public static int GetInt(string key, int otherwise = 0) =>
        int.TryParse(values.Value.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(values.Value.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static string? GetText(string key, string? otherwise = null) => values.Value.GetValueOrDefault(key, otherwise!);

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        if (values.Value.TryGetValue(key, out var old) && old == value) return;

        values.Value[key] = value;
        SafeFile.Write(Place, JsonSerializer.Serialize(values.Value));
    }
}
