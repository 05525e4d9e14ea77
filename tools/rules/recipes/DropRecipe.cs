namespace Orvane.Rules;

/// <summary>What levels give: one row for many levels. The first row that names a level counts.</summary>
internal static class DropRecipe
{
    public static void Apply(RuleSources sources, Report report)
    {
        var drops = new SortedDictionary<int, Row>();
        foreach (var row in sources["drop"])
        {
            var levels = row.Take("Levels");
            foreach (var level in Recipes.Range(levels, row, "Levels", report))
                drops.TryAdd(level, row.With(("Level_code", level.ToString())));
        }

        sources["drop"] = [.. drops.Values];
    }
}
