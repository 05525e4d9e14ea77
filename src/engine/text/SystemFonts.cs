using SkiaSharp;

namespace Orvane.Engine;

/// <summary>The fonts of the player's system: they lend the letters that the game's own lack, in a foreign name for example.</summary>
internal static class SystemFonts
{
    // Where the drawing library brings no list of its own.
    [SameInEveryRun] private static readonly string[] folders = ["/usr/share/fonts", "/usr/local/share/fonts"];

    [SameInEveryRun] private static readonly Dictionary<string, FontFace> byFamily = [];
    [SameInEveryRun] private static List<FontFace>? listed;

    /// <summary>A font that has the character.</summary>
    public static FontFace? With(int character)
    {
        if (SKFontManager.Default.MatchCharacter(character) is { } match)
        {
            if (!byFamily.TryGetValue(match.FamilyName, out var face)) byFamily[match.FamilyName] = face = new FontFace(match);
            if (face.Find(character) is not null) return face;
        }

        listed ??= List();
        return listed.Find(face => face.Find(character) is not null);
    }

    private static List<FontFace> List() =>
    [
        .. folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", SearchOption.AllDirectories))
            // Those that fit the text around come first: Chinese ones, and of these the ones with serifs.
            .OrderBy(file => file.Contains("SerifCJK", StringComparison.Ordinal) ? 0 : file.Contains("CJK", StringComparison.Ordinal) ? 1 : 2)
            .ThenBy(file => file, StringComparer.Ordinal)
            .Select(file => FontFace.Open(file)).OfType<FontFace>(),
    ];
}
