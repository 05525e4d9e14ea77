using System.Text.RegularExpressions;

namespace Orvane.Rules;

internal enum WordKind
{
    /// <summary>Happens, and nobody says it.</summary>
    Told,
    Spoken,

    /// <summary>What she can answer.</summary>
    Answer,

    /// <summary>Sets the stage, or begins a part of the file.</summary>
    Order,
}

/// <param name="Number">Of the line, counted from 1.</param>
/// <param name="Who">The speaker as the file names him, if it does; or what an order asks for.</param>
/// <param name="Face">The skin of the speaker's figure.</param>
internal sealed record WordLine(int Number, WordKind Kind, string Who, string Face, string Text);

/// <summary>A text in the form in which people write it, one line at a time.</summary>
internal static partial class WordFile
{
    public const string Calm = "Face0";

    private static readonly Dictionary<string, string> faces = new() { [""] = Calm, ["glad"] = "Face1", ["troubled"] = "Face2", ["stern"] = "Face3", ["surprised"] = "Face4", ["shy"] = "Face5" };

    public static List<WordLine> Read(string text, string name, Report report)
    {
        var lines = new List<WordLine>();
        var number = 0;
        foreach (var line in text.TrimStart('\uFEFF').Split('\n').Select(line => line.Trim()))
        {
            number++;
            if (line.Length == 0 || line.StartsWith('#')) continue;

            if (line[0] is '–' or '?') lines.Add(new WordLine(number, line[0] == '?' ? WordKind.Answer : WordKind.Told, "", Calm, line[1..].Trim()));
            else if (line[0] == '[') lines.AddRange(Orders().Matches(line).Select(order => new WordLine(number, WordKind.Order, order.Groups["what"].Value, Calm, order.Groups["text"].Value)));
            else
            {
                var spoken = Spoken().Match(line);
                var mood = spoken.Groups["mood"].Value;
                if (!faces.TryGetValue(mood, out var face)) report.Error(name, number, "", $"Nobody can look \"{mood}\". There is {string.Join(", ", faces.Keys.Skip(1))}, and calm without a word");
                lines.Add(new WordLine(number, WordKind.Spoken, spoken.Groups["who"].Value, face ?? Calm, spoken.Groups["text"].Value));
            }
        }

        return lines;
    }

    [GeneratedRegex(@"\[(?<what>[^\s\]]+)\s*(?<text>[^\]]*)\]")]
    private static partial Regex Orders();

    // "穆穆 (glad): 醒啦！", "穆穆: 醒啦！", "(glad) 醒啦！" or "醒啦！"
    [GeneratedRegex(@"^(?:(?<who>[^\s:(]+)?\s*(?:\((?<mood>\w*)\))?:\s+|\((?<mood>\w*)\)\s+)?(?<text>.*)$")]
    private static partial Regex Spoken();
}
