using System.Runtime.InteropServices;
using System.Text;

namespace Orvane.Engine;

/// <summary>A letter or symbol in its place. Measures are shares of the type size.</summary>
/// <param name="Source">Where it stands in the text.</param>
/// <param name="Ink">Number of its colour from the markup; −1: the label's own.</param>
internal record struct TextItem(Glyph? Glyph, TextSymbol? Symbol, CharKind Kind, int Source, int Ink, float Advance)
{
    public float X;

    public readonly bool IsLineFeed => Glyph is null && Symbol is null;

    /// <summary>The blank half of a closing mark: it may stand beyond the end of a line, and a mark that follows stands in it.</summary>
    public readonly float Blank => Kind.Has(CharKind.NotFirst) && Glyph is { IsSquare: true } ? Math.Max(0, Advance - Math.Max(0.5f, Glyph.Right)) : 0;
}

/// <param name="End">The item after the last one.</param>
/// <param name="IsFull">The text runs on because the line was full, not because it was ended.</param>
internal readonly record struct TextLine(int Begin, int End, float Width, bool IsFull);

/// <summary>
/// Sets a text in lines. It works in shares of the type size, so that trying another size costs no new reading;
/// it keeps its lists, so that a changing number costs no memory.
/// </summary>
internal sealed class TextLayout
{
    /// <summary>Height of a line.</summary>
    public const float LineHeight = 1.25f;

    /// <summary>How far the letters' foot line lies below the middle of a line: Chinese letters then stand in the middle.</summary>
    public const float Baseline = 0.38f;

    private const float Tolerance = 0.001f;

    /// <summary>Fewer letters and marks on a line look lost.</summary>
    private const int Company = 4;

    private readonly List<TextItem> items = [];
    private readonly List<TextLine> lines = [];
    private readonly List<Color> inks = [];
    private readonly List<int> open = [];
    private readonly List<int> early = [];

    public ReadOnlySpan<TextItem> Items => CollectionsMarshal.AsSpan(items);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>Width of the longest line.</summary>
    public float Width { get; private set; }

    public Color Ink(int number) => inks[number];

    /// <summary>Takes a text apart into letters, symbols and colours.</summary>
    public void Read(ReadOnlySpan<char> text, Typeface typeface, List<TextSymbol>? symbols = null, bool markup = true)
    {
        items.Clear();
        inks.Clear();
        open.Clear();
        for (var at = 0; at < text.Length;)
        {
            var rest = text[at..];
            if (markup && rest[0] == '[' && TakeTag(rest, out var length) || TakeSymbol(rest, symbols, at, out length))
            {
                at += length;
                continue;
            }

            Rune.DecodeFromUtf16(rest, out var character, out length);
            TakeLetter(character.Value, typeface, at, Next(rest[length..], markup));
            at += length;
        }
    }

    /// <summary>Breaks the text into lines of at most this width; 0 breaks only where the text does.</summary>
    public void Wrap(float width)
    {
        lines.Clear();
        Width = 0;
        if (items.Count == 0) return;

        var all = CollectionsMarshal.AsSpan(items);
        int begin = 0, canBreak = 0;
        float x = 0;
        for (var i = 0; i < all.Length; i++)
        {
            ref var item = ref all[i];
            if (item.IsLineFeed)
            {
                EndLine(begin, i, full: false);
                (begin, canBreak, x) = (i + 1, i + 1, 0);
                continue;
            }

            if (i > begin && CharKinds.MayPart(all[i - 1].Kind, item.Kind)) canBreak = i;
            var isEarly = i > begin && early.Contains(i);
            if (isEarly || (width > 0 && i > begin && item.Kind != CharKind.Space && x + item.Advance - item.Blank > width + Tolerance))
            {
                // Without a place to break, a long word is cut where it is.
                var cut = canBreak > begin && !isEarly ? canBreak : i;
                EndLine(begin, cut, full: true);
                (begin, canBreak, x) = (cut, cut, 0);
                i = cut - 1;
                continue;
            }

            // An opening mark stands flush at the beginning of a line that runs on.
            if (i == begin && lines.Count > 0 && lines[^1].IsFull && item.Kind.Has(CharKind.NotLast) && item.Glyph is { IsSquare: true } mark) x = -Math.Clamp(mark.Left, 0, 0.5f);
            item.X = x;
            x += item.Advance;
        }

        EndLine(begin, all.Length, full: false);
    }

    /// <summary>
    /// Breaks a text that runs on. Its lines end at pauses that lie near their ends, where that takes no line more; and where a single
    /// letter would end it on a line of its own, the line before gives it company.
    /// </summary>
    public void WrapRunning(float width)
    {
        Wrap(width);
        EndAtNearPauses(width);
        var all = CollectionsMarshal.AsSpan(items);
        for (var i = 1; i < lines.Count; i++)
        {
            var (before, last) = (lines[i - 1], lines[i]);
            if (!before.IsFull || last.IsFull || Letters(all[last.Begin..last.End]) > 1) continue;

            var cut = last.Begin - 1;
            while (cut > before.Begin && !CharKinds.MayPart(all[cut - 1].Kind, all[cut].Kind)) cut--;
            if (cut - before.Begin >= Company) early.Add(cut);
        }

        if (early.Count == 0) return;

        Wrap(width);
        early.Clear();
    }

    /// <summary>
    /// Breaks centred text. Its lines end at pauses where that takes no line more; where nothing pauses and the last line would hang
    /// alone, the lines before it give some of theirs.
    /// </summary>
    public void WrapEvenly(float width)
    {
        const float Short = 0.4f;
        const float Step = 0.5f;
        Wrap(width);
        if (!EndAtPauses(width) && lines.Count > 1 && lines[^2].IsFull && lines[^1].Width <= lines[^2].Width * Short)
        {
            var (count, best) = (lines.Count, width);
            for (var narrower = width - Step; narrower > width / 2; narrower -= Step)
            {
                Wrap(narrower);
                if (lines.Count > count) break;

                best = narrower;
                if (lines[^1].Width > lines[^2].Width * Short) break;
            }

            Wrap(best);
        }

        early.Clear();
    }

    private void EndAtNearPauses(float width)
    {
        var count = lines.Count;
        for (var i = 0; i < lines.Count - 1; i++)
        {
            if (!lines[i].IsFull || NearPause(lines[i].Begin, lines[i + 1].Begin, width) is not { } cut) continue;

            early.Add(cut);
            Wrap(width);
            if (lines.Count == count) continue;

            early.Remove(cut);
            Wrap(width);
        }
    }

    /// <summary>The last pause of a line, unless the line ends at one or would lose too much.</summary>
    private int? NearPause(int begin, int end, float width)
    {
        const float NearlyFull = 0.6f;
        var all = CollectionsMarshal.AsSpan(items);
        for (var cut = end; cut > begin && (cut == end || all[cut].X >= width * NearlyFull); cut--)
            if (CharKinds.MayPart(all[cut - 1].Kind, all[cut].Kind) && IsPause(all[begin..cut])) return cut < end ? cut : null;

        return null;
    }

    /// <summary>Lets each paragraph of several lines end them at pauses, as evenly as it can.</summary>
    /// <returns>Whether the last paragraph does.</returns>
    private bool EndAtPauses(float width)
    {
        var isLast = false;
        for (int first = 0, last; first < lines.Count; first = last + 1)
        {
            for (last = first; lines[last].IsFull;) last++;
            isLast = last > first && AddPauses(lines[first].Begin, lines[last].End, last - first + 1, width);
        }

        if (early.Count > 0) Wrap(width);
        return isLast;
    }

    /// <summary>Parts a paragraph into so many lines. As many of them as can end at a pause.</summary>
    /// <returns>Whether any does.</returns>
    private bool AddPauses(int begin, int end, int count, float width)
    {
        const float Broken = 1e6f;
        var all = CollectionsMarshal.AsSpan(items);
        List<(int Item, bool IsPause)> ends = [(begin, true)];
        for (var i = begin + 1; i < end; i++)
            if (CharKinds.MayPart(all[i - 1].Kind, all[i].Kind)) ends.Add((i, IsPause(all[begin..i])));
        ends.Add((end, true));

        // The best way to each end in so many lines. The sum of the squares of their widths is least where they are even.
        var ways = new (float Cost, int From)[count + 1, ends.Count];
        for (var to = 1; to < ends.Count; to++) ways[0, to].Cost = float.PositiveInfinity;
        for (var line = 1; line <= count; line++)
        {
            ways[line, 0].Cost = float.PositiveInfinity;
            for (var to = 1; to < ends.Count; to++)
            {
                ways[line, to].Cost = float.PositiveInfinity;
                var last = all[ends[to].Item - 1];
                var wide = last.Kind == CharKind.Space ? -last.Advance : -last.Blank;
                for (var from = to - 1; from >= 0; from--)
                {
                    foreach (var item in all[ends[from].Item..ends[from + 1].Item]) wide += item.Advance;
                    if (wide > width + Tolerance) break;

                    var cost = ways[line - 1, from].Cost + (wide * wide) + (ends[to].IsPause ? 0 : Broken);
                    if (ends[to].Item - ends[from].Item >= Company && cost < ways[line, to].Cost) ways[line, to] = (cost, from);
                }
            }
        }

        if (ways[count, ends.Count - 1].Cost >= Broken * (count - 1)) return false;

        for (var (line, at) = (count, ends.Count - 1); line > 1; line--)
        {
            at = ways[line, at].From;
            early.Add(ends[at].Item);
        }

        return true;
    }

    /// <summary>Whether a reader breathes behind these letters: at a mark, also within closing quotes and before a blank.</summary>
    private static bool IsPause(ReadOnlySpan<TextItem> before)
    {
        var i = before.Length - 1;
        while (i > 0 && !before[i].Kind.Has(CharKind.Pause) && before[i].Kind.Has(CharKind.Space | CharKind.NotFirst)) i--;
        return before[i].Kind.Has(CharKind.Pause);
    }

    private static int Letters(ReadOnlySpan<TextItem> line)
    {
        var count = 0;
        foreach (var item in line) count += item.Kind.Has(CharKind.NotFirst) ? 0 : 1;
        return count;
    }

    private void EndLine(int begin, int end, bool full)
    {
        var last = end;
        while (full && last > begin && items[last - 1].Kind == CharKind.Space) last--;

        var width = last > begin ? items[last - 1].X + items[last - 1].Advance : 0;
        if (full && last > begin) width -= items[last - 1].Blank;
        lines.Add(new TextLine(begin, last, width, full));
        Width = Math.Max(Width, width);
    }

    /// <summary>The next letter, behind what only colours it; 0 at the end.</summary>
    private static char Next(ReadOnlySpan<char> text, bool markup)
    {
        while (markup && Markup.Read(text, out var length, out _) != TagKind.None) text = text[length..];
        return text.IsEmpty ? '\0' : text[0];
    }

    private bool TakeTag(ReadOnlySpan<char> text, out int length)
    {
        switch (Markup.Read(text, out length, out var color))
        {
            case TagKind.Open:
                open.Add(inks.Count);
                inks.Add(color);
                return true;
            case TagKind.Close:
                if (open.Count > 0) open.RemoveAt(open.Count - 1);
                return true;
            case TagKind.Unfinished:
                return true;
            default:
                return false;
        }
    }

    private bool TakeSymbol(ReadOnlySpan<char> text, List<TextSymbol>? symbols, int source, out int length)
    {
        length = 0;
        if (symbols is null) return false;

        foreach (var symbol in symbols)
        {
            if (!text.StartsWith(symbol.Text, StringComparison.Ordinal)) continue;

            items.Add(new TextItem(null, symbol, CharKind.None, source, InkNow, symbol.Width));
            length = symbol.Text.Length;
            return true;
        }

        return false;
    }

    private int InkNow => open.Count > 0 ? open[^1] : -1;

    private void TakeLetter(int character, Typeface typeface, int source, char next)
    {
        if (character == '\n')
        {
            items.Add(new TextItem(null, null, CharKind.None, source, InkNow, 0));
            return;
        }

        if (character < ' ' && character != '\t' || IsUnseen(character)) return;

        var glyph = IsChineseQuote(character, next) ? Fonts.Current.WideQuote(typeface, character) : Fonts.Current.Glyph(typeface, character == '\t' ? ' ' : character);
        var kind = CharKinds.Of(character);
        var advance = glyph.Advance;
        if (items.Count > 0)
        {
            ref var before = ref CollectionsMarshal.AsSpan(items)[^1];
            Close(ref before, glyph, kind);

            // An apostrophe inside a foreign word is as narrow as that word's letters.
            if (character == '’' && before.Kind == CharKind.Word) advance = Math.Min(advance, glyph.Right + 0.05f);
        }

        items.Add(new TextItem(glyph, null, kind, source, InkNow, advance));
    }

    // Curly quotes serve both scripts: what they enclose tells which they belong to.
    private bool IsChineseQuote(int character, char next) => character switch
    {
        '”' or '’' => items.Count == 0 || !items[^1].Kind.Has(CharKind.Word | CharKind.Space),
        '“' or '‘' => next == 0 ? items.Count == 0 || !items[^1].Kind.Has(CharKind.Word | CharKind.Space) : !CharKinds.Of(next).Has(CharKind.Word | CharKind.Space) || next is '“' or '‘',
        _ => false,
    };

    // Two marks side by side would leave a hole of a whole letter between them.
    private static void Close(ref TextItem before, Glyph after, CharKind kind)
    {
        if (before.Glyph is not { IsSquare: true } || (kind & (CharKind.NotFirst | CharKind.NotLast)) == 0 || before.Kind.Has(CharKind.Paired)) return;

        if (before.Kind.Has(CharKind.NotFirst)) before.Advance -= before.Blank;
        else if (before.Kind.Has(CharKind.NotLast) && kind.Has(CharKind.NotLast) && after.IsSquare) before.Advance -= Math.Clamp(after.Left, 0, 0.5f);
    }

    private static bool IsUnseen(int character) =>
        character is >= 0x200B and <= 0x200F or >= 0x2028 and <= 0x202E or >= 0x2060 and <= 0x206F or >= 0xFE00 and <= 0xFE0F or 0xFEFF or 0x7F;
}
