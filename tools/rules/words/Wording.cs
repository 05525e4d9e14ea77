namespace Orvane.Rules;

/// <summary>Finds words that the screens would take for a command, and lines that leave their box.</summary>
internal static class Wording
{
    private const string PlayerName = "$";
    private const int LongestName = 7;

    private static readonly string[] commands = ["Face", "CG", "SMap", "*", "#", "^", "|", "[", "]"];

    /// <summary>A line of a story.</summary>
    public static void CheckStory(string file, WordLine line, int room, Report report) => Check(file, line, line.Text.Replace(PlayerName, new string('名', LongestName)), room, report);

    /// <summary>A line of a talk, a theater or a bubble, where her name is unknown.</summary>
    public static void Check(string file, WordLine line, int room, Report report)
    {
        Check(file, line, line.Text, room, report);
        if (line.Text.Contains(PlayerName)) report.Error(file, line.Number, "", "Only stories know her name");
        if (line.Text is [>= '0' and <= '9', ..]) report.Error(file, line.Number, "", "A digit at the beginning would be taken for a part of the face's name");
    }

    private static void Check(string file, WordLine line, string shown, int room, Report report)
    {
        if (line.Text.Length == 0) report.Error(file, line.Number, "", "Nothing is said");
        if (shown.Length > room) report.Error(file, line.Number, "", $"{shown.Length} characters, and there is room for {room}");
        foreach (var command in commands.Where(line.Text.Contains)) report.Error(file, line.Number, "", $"\"{command}\" is a command and can't be said");
    }
}
