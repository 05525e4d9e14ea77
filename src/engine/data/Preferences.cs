using System.Text;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>
/// Settings by key: whole numbers, numbers and texts. Every change has left the program when the call returns,
/// and no crash can damage what was there before. Nothing deletes a key.
/// </summary>
/// <remarks>
/// A change is a line at the end of the file, so that a slider may store at each move; the last line of a key counts.
/// A crash can only cut that line short. Every start brings the file back to one line a key, written aside and then put in its place.
/// </remarks>
public static class Preferences
{
    private const string FileName = "preferences.jsonl";

    private static readonly PerRun<Dictionary<string, string>> values = new(Read);

    // The disk has refused a change, or taken half of its line.
    private static readonly PerRun<bool> isBehind = new(static () => false);

    [SameInEveryRun] private static readonly Lock gate = new();

    private static string Place => Path.Combine(Folders.Persistent, FileName);

    public static bool Has(string key) => Find(key) is not null;

    public static int GetInt(string key, int otherwise = 0) =>
        int.TryParse(Find(key), out var value) ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(Find(key), out var value) ? value : otherwise;

    public static string? GetText(string key, string? otherwise = null) => Find(key) ?? otherwise;

    public static void Set(string key, int value) => Set(key, value.ToString());

    public static void Set(string key, float value) => Set(key, value.ToString("R"));

    public static void Set(string key, string value)
    {
        lock (gate)
        {
            if (values.Value.TryGetValue(key, out var old) && old == value) return;

            values.Value[key] = value;
            try
            {
                if (isBehind.Value) WriteAll(values.Value);
                else File.AppendAllText(Place, Line(key, value));
                isBehind.Value = false;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // The disk is full or locked: the game goes on with the new value, and the next change brings it along.
                isBehind.Value = true;
                Log.WarnOnce($"The settings can't be stored: {error.Message}");
            }
        }
    }

    private static string? Find(string key)
    {
        lock (gate) return values.Value.GetValueOrDefault(key);
    }

    private static string Line(string key, string value) => JsonSerializer.Serialize<string[]>([key, value]) + "\n";

    private static Dictionary<string, string> Read()
    {
        var read = new Dictionary<string, string>();
        if (SafeFile.Read(Place) is not { } text) return read;

        var lines = text.Split('\n');
        foreach (var line in lines)
            if (TryRead(line) is [var key, var value]) read[key] = value;

        // More lines than keys, or a last one without its end: the next change would be written on to it.
        if (lines.Length - 1 != read.Count || !text.EndsWith('\n')) Tidy(read);
        return read;
    }

    private static string[]? TryRead(string line)
    {
        if (line.Length == 0) return null;

        try
        {
            return JsonSerializer.Deserialize<string[]>(line);
        }
        catch (JsonException)
        {
            Log.Info("A setting was not written to its end; the one before counts.");
            return null;
        }
    }

    private static void Tidy(Dictionary<string, string> read)
    {
        try
        {
            WriteAll(read);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The settings can't be tidied: {error.Message}");
        }
    }

    private static void WriteAll(Dictionary<string, string> all)
    {
        var text = new StringBuilder();
        foreach (var (key, value) in all) text.Append(Line(key, value));
        SafeFile.Write(Place, text.ToString());
    }
}
