/*
 * Reads the letters from top to bottom and checks that the cause of each can happen with its
 * number. The order of the rows matters, because a letter may wait only for the title of one above
 * it.
 */
namespace Orvane.Rules;

/// <summary>Finds letters that would never be sent.</summary>
internal static class LetterCheck
{
    public static void Run(RuleSources sources, Report report)
    {
        var knights = sources["knight"].Select(static row => row["Knight_code"]).ToHashSet();
        var above = new HashSet<string>();
        foreach (var letter in sources["letter"])
        {
            var (cause, number) = (letter["Cause"], letter.Number("Number", report));
            // The highest number that can come, or -1 for an unknown cause. With 30 levels "level
            // 30" passes, while "level 0" and "level 31" don't. A most of 0 leaves no number above
            // 0.
            var most = cause switch
            {
                "level" => sources.Levels.Count,
                "knight" => 0,
                "day" or "back" => int.MaxValue,
                _ when knights.Contains(cause) => Limits.TopIntimacy,
                _ when above.Contains(cause) => int.MaxValue,
                _ => -1,
            };
            if (most < 0) report.Error(letter, "", $"\"{cause}\" is none of level, day, back, knight, a knight's code and the title of a letter above this one");
            else if (number > most || (number < 1 && most > 0)) report.Error(letter, "", $"\"{cause} {number}\" never comes");

            // The title is added after the cause was judged, so no letter can wait for itself.
            if (!above.Add(letter["Title"])) report.Error(letter, "", $"There are two letters called {letter["Title"]}");
        }
    }
}
