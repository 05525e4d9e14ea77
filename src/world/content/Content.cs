namespace Orvane.World;

/// <summary>
/// The rules that the client plays by, so that both agree; the small set when the assets hold none. Whoever only asks which ones they are
/// need not wait until they are read.
/// </summary>
internal sealed class Content
{
    private readonly RuleTexts? texts;
    private readonly string? letters;

    /// <param name="isForOthers">Games with other assets join, too, and need the rules as bundles.</param>
    public Content(string? assets, bool isForOthers = false)
    {
        letters = Text(assets, "Letters");
        if (Text(assets, "GameRule") is not { } rules || Text(assets, "GameMap") is not { } maps) return;

        texts = new RuleTexts(rules, maps);
        if (isForOthers) Bundles = texts.Pack();
    }

    /// <inheritdoc cref="RuleTexts.Mark"/>
    public int Mark => texts?.Mark ?? 0;

    /// <summary>Rules and boards for games that have others; none in a world that only its own game joins.</summary>
    public Dictionary<string, byte[]> Bundles { get; } = [];

    public static Tables Load(string? assets) => new Content(assets).Read();

    public Tables Read() => new(
        texts is null ? SmallContent.Rules() : ConfigText.Unpack<RuleModelVO>(texts.Rules),
        texts is null ? SmallContent.Maps() : ConfigText.Unpack<MapInfoVO>(texts.Boards),
        letters is null ? [] : ConfigText.Unpack<List<RuleConf_letter>>(letters)) { Mark = Mark };

    /// <summary>Beside the program or above it, as the game looks for them.</summary>
    public static string? FindAssets()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, "assets", "README.md"))) return Path.Combine(at.FullName, "assets");

        return null;
    }

    private static string? Text(string? assets, string name) =>
        new[] { ".txt", ".json" }.Select(ending => $"{assets}/config/{name}{ending}").FirstOrDefault(File.Exists) is { } file ? File.ReadAllText(file) : null;
}
