using System.Diagnostics.CodeAnalysis;
using System.Text;
using System.Text.RegularExpressions;

namespace Orvane;

/// <summary>A letter of a story line, with what changes in front of it.</summary>
/// <param name="Text">Empty for what stands behind the last letter.</param>
/// <param name="Size">None: as large as the one before.</param>
/// <param name="Ink">Markup that begins a colour; empty: the colour ends; none: it goes on.</param>
public readonly record struct StoryLetter(string Text, int? Size = null, string? Ink = null, bool BeginsLine = false, bool IsInName = false);

/// <summary>
/// Takes a story line apart into letters. "$" is the player's name, "|" ends a line, [size=50] and [/size], [FF0000] and [-]
/// change what follows. Everything else is plain text, and so is a name, whatever it holds.
/// </summary>
public static partial class StoryText
{
    public const int UsualSize = 35;

    private const string NotFirst = "，。、；：？！…—·～”’）》」』】％,.;:?!)]%";
    private const string Pauses = "，。；：？！…—";
    private const string NotLast = Opening + "([";

    // The left half of these marks is blank.
    private const string Opening = "“‘（《「『【";

    // Written behind a bracket, it keeps labels from reading a tag there.
    private const char Joiner = '\u2060';

    /// <summary>A row says nothing by an empty field, or by "0".</summary>
    public static bool IsTold([NotNullWhen(true)] string? text) => text is not (null or "" or "0");

    public static List<StoryLetter> Read(string content, string playerName)
    {
        var letters = new List<StoryLetter>();
        var next = default(StoryLetter);
        for (var at = 0; at < content.Length;)
        {
            if (Tag().Match(content, at) is { Success: true } tag)
            {
                at += tag.Length;
                next = Change(next, tag);
                continue;
            }

            Rune.DecodeFromUtf16(content.AsSpan(at), out var letter, out var length);
            at += length;
            switch (letter.Value)
            {
                case '\n' or '\r': break;
                case '|': next = next with { BeginsLine = true }; break;
                case '$':
                    foreach (var part in playerName.EnumerateRunes()) Add(part, isInName: true);
                    break;
                default: Add(letter); break;
            }
        }

        if (next.Ink is not null) letters.Add(next with { Text = "" });
        return letters;

        void Add(Rune letter, bool isInName = false)
        {
            letters.Add(next with { IsInName = isInName, Text = letter.Value == '[' ? $"[{Joiner}" : letter.ToString() });
            next = default;
        }
    }

    /// <summary>Marks stay with the word they belong to; names and foreign words stay in one piece.</summary>
    public static bool BelongTogether(StoryLetter first, StoryLetter second) =>
        first.Text.Length > 0 && second.Text.Length > 0 && !second.BeginsLine
        && ((first.IsInName && second.IsInName) || NotFirst.Contains(second.Text[0]) || NotLast.Contains(first.Text[0]) || (char.IsAsciiLetterOrDigit(first.Text[0]) && char.IsAsciiLetterOrDigit(second.Text[0])));

    /// <summary>Whether a reader breathes before this letter.</summary>
    public static bool IsPause(List<StoryLetter> letters, int index)
    {
        if (BelongTogether(letters[index - 1], letters[index])) return false;

        var mark = index - 1;
        while (mark > 0 && letters[mark].Text is "”" or "’") mark--;
        return letters[mark].Text.Length > 0 && Pauses.Contains(letters[mark].Text[0]);
    }

    /// <summary>Letters from here to the end, but for the marks behind them.</summary>
    public static int LettersFrom(List<StoryLetter> letters, int first) => letters.Skip(first).Count(static letter => letter.Text.Length > 0 && !NotFirst.Contains(letter.Text[0]));

    /// <summary>How far a line that begins with this letter has to move, in shares of its size, to stand flush with the others.</summary>
    public static float Overhang(StoryLetter first) => first.Text.Length > 0 && Opening.Contains(first.Text[0]) ? 0.5f : 0;

    private static StoryLetter Change(StoryLetter next, Match tag) => tag.Value switch
    {
        "[-]" => next with { Ink = "" },
        "[/size]" => next with { Size = UsualSize },
        _ when tag.Groups["size"] is { Success: true } size => next with { Size = int.Parse(size.ValueSpan) },
        _ => next with { Ink = tag.Value },
    };

    [GeneratedRegex(@"\G\[(?:-|/size|size=(?<size>[1-9][0-9])|(?:[0-9A-Fa-f]{2}){3,4})\]")]
    private static partial Regex Tag();
}
