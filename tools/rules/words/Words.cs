using System.Text.RegularExpressions;

namespace Orvane.Rules;

/// <summary>Reads everything that is spoken: the tables story, dialogue, daily_dialogue and small_theater, and the letters.</summary>
public static partial class Words
{
    // The tutorial's finger is at work before these levels.
    private static readonly int[] busyLevels = [1, 2, 3, 4, 5, 6, 8, 10, 21];

    /// <param name="folder">Folder of the written texts.</param>
    /// <param name="add">Takes a row for a table.</param>
    public static void Read(string folder, Report report, Action<string, Row> add)
    {
        if (!Directory.Exists(folder)) return;

        var people = People(folder, report);
        foreach (var (name, text) in Files(folder, "stories"))
            foreach (var row in Story(name, text, people, report)) add("story", row);

        var gifts = Gifts(folder);
        foreach (var (name, text) in Files(folder, "knights"))
            foreach (var (table, row) in new KnightReader(name, Path.GetFileNameWithoutExtension(name), gifts, report).Read(WordFile.Read(text, name, report))) add(table, row);

        if (File.Exists(Path.Combine(folder, "letters.txt")))
            foreach (var row in new LetterReader("words/letters.txt", report).Read(File.ReadAllText(Path.Combine(folder, "letters.txt")))) add("letter", row);
    }

    private static IEnumerable<(string Name, string Text)> Files(string folder, string part) =>
        !Directory.Exists(Path.Combine(folder, part)) ? [] : Directory.GetFiles(Path.Combine(folder, part), "*.txt").Order(StringComparer.Ordinal).Select(file => ($"words/{part}/{Path.GetFileName(file)}", File.ReadAllText(file)));

    private static Dictionary<string, string> People(string folder, Report report)
    {
        var people = new Dictionary<string, string>();
        var number = 0;
        foreach (var line in File.ReadLines(Path.Combine(folder, "people.txt")))
        {
            number++;
            if (line.Length == 0 || line.StartsWith('#')) continue;

            if (line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) is [var name, var figure]) people[name] = figure == "-" ? "" : figure;
            else report.Error("words/people.txt", number, "", "A line holds a name and a figure, or - for a voice alone");
        }

        return people;
    }

    // Writers call a gift by its name. What is wrong with the table is told where the table itself is read.
    private static Dictionary<string, string> Gifts(string folder) =>
        Csv.Read(File.ReadAllText(Path.Combine(folder, "..", "tables", "gift.csv")), "", new Report()).DistinctBy(gift => gift["Gift_name"]).ToDictionary(gift => gift["Gift_name"], gift => gift["Gift_code"]);

    private static List<Row> Story(string name, string text, Dictionary<string, string> people, Report report)
    {
        var when = StoryName().Match(name);
        if (!when.Success)
        {
            report.Error(name, 1, "", "A story is named after its level: 07-before.txt or 10-after.txt");
            return [];
        }

        var level = int.Parse(when.Groups["level"].Value);
        var isAfter = when.Groups["when"].Value == "after";
        if (!isAfter && busyLevels.Contains(level)) report.Error(name, 1, "", $"The tutorial needs the beginning of level {level} for itself");

        var rows = new StoryReader(name, people, report).Read(WordFile.Read(text, name, report)).ToList();
        foreach (var row in rows) (row["Level_id"], row["Is_after"]) = ($"{level}", isAfter ? "1" : "0");

        // A new player gets a name and the first chapter in the opening story, and nobody does anywhere else.
        var steps = rows.Select(row => row["Effect_id2"]).Where(effect => effect is "setPlayerName" or "unlockChapter").ToArray();
        if (!steps.SequenceEqual(level == 0 ? ["setPlayerName", "unlockChapter"] : []) || (level == 0 && rows[^1]["Effect_id2"] != "unlockChapter"))
            report.Error(name, 1, "", "The opening story has one [name] and ends with [chapter]; other stories have neither");
        return rows;
    }

    [GeneratedRegex(@"/(?<level>\d+)-(?<when>before|after)\.txt$")]
    private static partial Regex StoryName();
}
