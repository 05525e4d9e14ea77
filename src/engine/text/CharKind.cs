namespace Orvane.Engine;

/// <summary>How a character behaves at the ends of lines.</summary>
[Flags]
internal enum CharKind : byte
{
    /// <summary>Chinese: a line may end before and after it.</summary>
    None = 0,

    /// <summary>Closing marks never begin a line.</summary>
    NotFirst = 1,

    /// <summary>Opening marks never end one.</summary>
    NotLast = 2,

    /// <summary>Letters and numbers hold together.</summary>
    Word = 4,

    Space = 8,

    /// <summary>Long dashes and rows of dots come in pairs that stay on one line.</summary>
    Paired = 16,

    /// <summary>A reader breathes after it.</summary>
    Pause = 32,
}

internal static class CharKinds
{
    private const string Closing = "、。，．：；！？）」』】》〉〕｝］·・～％‰℃°〞ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々〻";
    private const string Opening = "（「『【《〈〔｛［〝￥＄";
    private const string LatinClosing = ",.!?:;)]}%";
    private const string Pauses = "，。：；！？,.!?:;";
    private const string LatinOpening = "([{$";
    private const string Dashes = "—―─";
    private const string Dots = "…⋯";

    private const int FirstChinese = 0x2E80;

    public static CharKind Of(int character)
    {
        if (character is ' ' or '\t') return CharKind.Space;
        if (character is >= 'a' and <= 'z' or >= 'A' and <= 'Z' or >= '0' and <= '9') return CharKind.Word;
        if (character > char.MaxValue) return CharKind.None;

        var c = (char)character;
        var pause = Pauses.Contains(c) ? CharKind.Pause : CharKind.None;
        if (c < 128)
        {
            if (LatinClosing.Contains(c)) return CharKind.Word | CharKind.NotFirst | pause;
            return LatinOpening.Contains(c) ? CharKind.Word | CharKind.NotLast : CharKind.Word;
        }

        // Curly quotes serve both scripts: "don’t" is one word.
        if (c is '”' or '’') return CharKind.Word | CharKind.NotFirst;
        if (c is '“' or '‘') return CharKind.Word | CharKind.NotLast;
        if (Closing.Contains(c)) return CharKind.NotFirst | pause;
        if (Opening.Contains(c)) return CharKind.NotLast;
        if (Dashes.Contains(c)) return CharKind.Paired | CharKind.Pause;
        if (Dots.Contains(c)) return CharKind.Paired | CharKind.NotFirst | CharKind.Pause;
        return c < FirstChinese && char.IsLetterOrDigit(c) ? CharKind.Word : CharKind.None;
    }

    public static bool Has(this CharKind kind, CharKind part) => (kind & part) != 0;

    /// <summary>Whether a line may end between two neighbours.</summary>
    public static bool MayPart(CharKind before, CharKind after)
    {
        if (before.Has(CharKind.Space)) return !after.Has(CharKind.Space);
        if (after.Has(CharKind.Space) || after.Has(CharKind.NotFirst) || before.Has(CharKind.NotLast)) return false;

        return (before & after & (CharKind.Word | CharKind.Paired)) == 0;
    }
}
