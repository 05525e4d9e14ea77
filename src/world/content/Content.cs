namespace Orvane.World;

/// <summary>Finds the rules of the game.</summary>
internal static class Content
{
    /// <summary>The rules that the client plays by, so that both agree; the small set when the assets hold none.</summary>
    /// <param name="isForOthers">Games with other assets join, too, and need the rules as bundles.</param>
    public static Tables Load(string? assets, bool isForOthers = false)
    {
        var (rules, maps) = (Text(assets, "GameRule"), Text(assets, "GameMap"));
        var letters = Text(assets, "Letters") is { } text ? ConfigText.Unpack<List<RuleConf_letter>>(text) : [];
        if (rules is null || maps is null) return new Tables(SmallContent.Rules(), SmallContent.Maps(), letters);

        var texts = new RuleTexts(rules, maps);
        return new Tables(ConfigText.Unpack<RuleModelVO>(rules), ConfigText.Unpack<MapInfoVO>(maps), letters) { Mark = texts.Mark, Bundles = isForOthers ? texts.Pack() : [] };
    }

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
