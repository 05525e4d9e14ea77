namespace Orvane.Rules;

/// <summary>The rules, boards and letters of the game, made from the folder where people write them.</summary>
public sealed record RuleBook(RuleModelVO Rules, MapInfoVO Maps, List<RuleConf_letter> Letters)
{
    /// <param name="assets">The folder of all assets. Tables, levels and words lie in its folder "rules".</param>
    public static RuleBook Read(string assets, Report report)
    {
        var sources = RuleSources.Read(Path.Combine(assets, "rules"), report);
        foreach (var row in sources.UnknownTables()) report.Error(row, "", "There is no such table");
        Recipes.Apply(sources, report);

        // The signs of the drawings leave the table before it is packed.
        var maps = MapPacker.Pack(sources, report);
        var rules = RulePacker.Pack(sources, report);
        var letters = RulePacker.PackLetters(sources, report);
        Checks.Run(sources, maps, new AssetNames(assets), report);
        return new RuleBook(rules, maps, letters);
    }

    /// <summary>Writes the texts where the game looks for them.</summary>
    public void Write(string assets)
    {
        File.WriteAllText(Path.Combine(assets, "config", "GameRule.txt"), ConfigText.Pack(Rules));
        File.WriteAllText(Path.Combine(assets, "config", "GameMap.txt"), ConfigText.Pack(Maps));
        File.WriteAllText(Path.Combine(assets, "config", "Letters.txt"), ConfigText.Pack(Letters));
    }
}
