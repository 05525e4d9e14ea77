namespace Orvane.Rules;

/// <summary>
/// A level as it is written: settings, one a line, then its layers as drawings of eight rows. The signs of a drawing stand in the column
/// "Sign" of the table hinder.
/// </summary>
public sealed class LevelFile
{
    public const int Size = 8;

    private readonly Dictionary<string, (int Line, string Text)> settings = [];
    private readonly Dictionary<string, Drawing> drawings = [];

    private LevelFile(string name) => Name = name;

    public string Name { get; }

    /// <summary>The file's name is the level's number.</summary>
    public int Number => int.TryParse(Path.GetFileNameWithoutExtension(Name), out var number) ? number : 0;

    public IEnumerable<string> Settings => settings.Keys;

    public string this[string setting] => settings.TryGetValue(setting, out var found) ? found.Text : "";

    public int LineOf(string setting) => settings.TryGetValue(setting, out var found) ? found.Line : 1;

    /// <summary>A layer, or an empty one.</summary>
    public Drawing Layer(string name) => drawings.GetValueOrDefault(name) ?? new Drawing(1);

    public static LevelFile Read(string text, string name, Report report)
    {
        var level = new LevelFile(name);
        var lines = text.TrimStart('\uFEFF').Split('\n').Select(line => line.TrimEnd()).ToArray();
        if (level.Number == 0) report.Error(name, 1, "", "is named after no level");

        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split((char[]?)null, 2, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || lines[i].StartsWith('#')) continue;

            if (words.Length == 2) level.settings[words[0]] = (i + 1, words[1].Trim());
            else if (Drawing.Layers.Contains(words[0]))
            {
                var drawing = new Drawing(i + 2);
                i = drawing.Read(lines, i + 1, name, report) - 1;
                level.drawings[words[0]] = drawing;
            }
            else report.Error(name, i + 1, "", $"\"{words[0]}\" is neither a setting with a value nor a layer ({string.Join(", ", Drawing.Layers)})");
        }

        return level;
    }
}
