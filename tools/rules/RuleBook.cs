namespace Orvane.Rules;

/// <summary>The rules and boards of the game, made from the folder where people write them.</summary>
public sealed record RuleBook(RuleModelVO Rules, MapInfoVO Maps)
{
    /// <param name="folder">Holds tables, levels and words.</param>
    public static RuleBook Read(string folder, Report report)
    {
        var sources = RuleSources.Read(folder, report);
        foreach (var row in sources.UnknownTables()) report.Error(row, "", "There is no such table");
        Recipes.Apply(sources, report);

        // The signs of the drawings leave the table before it is packed.
        var maps = MapPacker.Pack(sources, report);
        Checks.Run(sources, maps, report);
        return new RuleBook(RulePacker.Pack(sources, report), maps);
    }

    /// <summary>Writes both texts where the game looks for them.</summary>
    public void Write(string folder)
    {
        File.WriteAllText(Path.Combine(folder, "GameRule.txt"), ConfigText.Pack(Rules));
        File.WriteAllText(Path.Combine(folder, "GameMap.txt"), ConfigText.Pack(Maps));
    }
}
