namespace Orvane.Engine;

internal enum TagKind { None, Open, Close, Unfinished }

/// <summary>Reads the tags in texts: [RRGGBB] and [RRGGBBAA] begin a colour, [-] ends it. All other brackets are plain text.</summary>
internal static class Markup
{
    /// <summary>What begins at the start of this text.</summary>
    public static TagKind Read(ReadOnlySpan<char> text, out int length, out Color color)
    {
        color = default;
        length = 0;
        if (text.IsEmpty || text[0] != '[') return TagKind.None;

        var end = text.IndexOf(']');
        if (end < 0)
        {
            // A text typed letter by letter ends within a tag now and then; its letters are not to flash up.
            length = text.Length;
            return text is "[" or "[-" || (length < 10 && !text[1..].ContainsAnyExcept(HexDigits)) ? TagKind.Unfinished : TagKind.None;
        }

        length = end + 1;
        if (text[..length] is "[-]") return TagKind.Close;

        return end is 7 or 9 && !text[1..end].ContainsAnyExcept(HexDigits) && Color.TryParse(text[1..end], out color) ? TagKind.Open : TagKind.None;
    }

    [SameInEveryRun] private static readonly System.Buffers.SearchValues<char> HexDigits = System.Buffers.SearchValues.Create("0123456789abcdefABCDEF");
}
