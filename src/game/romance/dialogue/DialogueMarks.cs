namespace Orvane;

/// <summary>What a line of a dialogue carries beside its words: "Face3" changes the speaker's face, "CG…" or "SMap…" at its end the picture behind him.</summary>
public static class DialogueMarks
{
    private const string FaceMark = "Face";

    /// <returns>The words alone; none for what the line does not name.</returns>
    public static (string Text, string? Face, string? Background) Take(string line)
    {
        string? face = null;
        var at = line.IndexOf(FaceMark, StringComparison.Ordinal);
        // At the very end it names no face and is a word like others.
        if (at >= 0 && at + FaceMark.Length < line.Length)
        {
            var end = at + FaceMark.Length + 1;
            if (end < line.Length && char.IsAsciiDigit(line[end])) end++;
            face = line[at..end];
            line = line.Replace(face, "", StringComparison.Ordinal);
        }

        at = line.IndexOf("CG", StringComparison.Ordinal);
        if (at < 0) at = line.IndexOf("SMap", StringComparison.Ordinal);
        return at < 0 ? (line, face, null) : (line[..at], face, line[at..]);
    }
}
