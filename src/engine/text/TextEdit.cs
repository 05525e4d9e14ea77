using System.Globalization;

namespace Orvane.Engine;

/// <summary>A line of text that is being written: where the caret stands, what is selected, and what keys do to it.</summary>
internal sealed class TextEdit
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Anchor { get; private set; }

    /// <summary>Longest text in letters as people count them; 0 is any length.</summary>
    public int Limit { get; set; }

    public int From => Math.Min(Caret, Anchor);

    public int To => Math.Max(Caret, Anchor);

    public string Selection => Text[From..To];

    public void Set(string text)
    {
        Text = text;
        Caret = Anchor = text.Length;
    }

    public void Go(int place, bool selecting)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selecting) Anchor = Caret;
    }

    public void SelectAll()
    {
        Anchor = 0;
        Caret = Text.Length;
    }

    /// <summary>One letter on. A selection is left at its end instead.</summary>
    public void Step(int direction, bool selecting)
    {
        if (!selecting && From < To) Go(direction < 0 ? From : To, selecting: false);
        else Go(Beside(Caret, direction), selecting);
    }

    /// <summary>Puts a text in place of the selection, as much of it as there is room for.</summary>
    public void Insert(string text)
    {
        var clean = string.Concat(text.Select(letter => letter is '\r' or '\n' or '\t' ? ' ' : letter).Where(letter => !char.IsControl(letter)));
        var rest = Text.Remove(From, To - From);
        // Somebody may have copied a whole book.
        if (Limit > 0 && StringInfo.ParseCombiningCharacters(clean) is var letters && letters.Length > Limit) clean = clean[..letters[Limit]];
        while (Limit > 0 && clean.Length > 0 && CountOf(rest.Insert(From, clean)) > Limit) clean = clean[..LastLetter(clean)];

        var place = From + clean.Length;
        Text = rest.Insert(From, clean);
        Caret = Anchor = place;
    }

    /// <summary>Takes away the selection, else the letter on that side of the caret.</summary>
    public void Delete(int direction)
    {
        if (From == To) Anchor = Beside(Caret, direction);
        Insert("");
    }

    private static int CountOf(string text) => new StringInfo(text).LengthInTextElements;

    private static int LastLetter(string text) => StringInfo.ParseCombiningCharacters(text)[^1];

    // A letter may be made of several characters, which stay together.
    private int Beside(int place, int direction)
    {
        if (direction > 0) return place < Text.Length ? place + StringInfo.GetNextTextElementLength(Text, place) : place;

        return place > 0 ? LastLetter(Text[..place]) : 0;
    }
}
