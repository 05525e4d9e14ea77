using SkiaSharp;

namespace Orvane.Engine;

/// <summary>The game's two voices: upright for titles, buttons and numbers, handwritten for speech and stories.</summary>
public enum Typeface { Title, Story }

/// <summary>Finds the letter for a character: in the type face that was asked for, else in the other one, else in the system's.</summary>
internal sealed class Fonts
{
    private static readonly PerRun<Fonts> current = new(() => new Fonts(Assets.Folder));

    [SameInEveryRun] private static readonly Dictionary<string, FontFace?> files = [];

    private readonly FontFace[] faces;
    private readonly Dictionary<int, Glyph>[] glyphs = [[], []];
    private readonly Dictionary<int, Glyph>[] quotes = [[], []];

    private Fonts(string? assets)
    {
        var title = Open(assets, "title.otf");
        var story = Open(assets, "story.ttf");
        var any = title ?? story ?? SystemFonts.With('永') ?? new FontFace(SKTypeface.Default);
        faces = [title ?? any, story ?? any];
    }

    public static Fonts Current => current.Value;

    public Glyph Glyph(Typeface typeface, int character)
    {
        var known = glyphs[(int)typeface];
        if (known.TryGetValue(character, out var glyph)) return glyph;

        var own = faces[(int)typeface];
        return known[character] = own.Find(character)
            ?? faces[1 - (int)typeface].Find(character)
            ?? SystemFonts.With(character)?.Find(character)
            ?? own.Missing;
    }

    /// <summary>A curly quote as Chinese sets it: as wide as a letter. Some type faces have the narrow form only.</summary>
    public Glyph WideQuote(Typeface typeface, int character)
    {
        var known = quotes[(int)typeface];
        return known.TryGetValue(character, out var glyph) ? glyph : known[character] = Glyph(typeface, character).InSquare(character is '“' or '‘');
    }

    private static FontFace? Open(string? assets, string name)
    {
        if (assets is null) return null;

        var file = Path.Combine(assets, "fonts", name);
        if (!files.TryGetValue(file, out var face)) files[file] = face = FontFace.Open(file);
        return face;
    }
}
