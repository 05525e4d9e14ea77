namespace Orvane.Rules;

/// <summary>Makes the long tables out of the short ones that people write.</summary>
public static class Recipes
{
    public static readonly string[] ElementStones = ["", "", "fire_stone", "soil_stone", "water_stone", "wind_stone"];

    public static void Apply(RuleSources sources, Report report)
    {
        HinderRecipe.Apply(sources, report);
        KnightRecipe.Apply(sources, report);
        LevelRecipe.Apply(sources, report);
        DropRecipe.Apply(sources, report);
        SmallRecipes.Apply(sources);
    }

    /// <summary>"3..5" as 3, 4, 5. Two dots, because a spreadsheet makes a date of "3-5".</summary>
    public static IEnumerable<int> Range(string text, Row row, string column, Report report)
    {
        foreach (var part in text.Split(','))
        {
            var ends = part.Split("..");
            if (ends.Length > 2 || !int.TryParse(ends[0], out var first) || !int.TryParse(ends[^1], out var last))
            {
                report.Error(row, column, $"\"{part}\" is no number and no range like 3..5");
                continue;
            }

            for (var number = first; number <= last; number++) yield return number;
        }
    }

    /// <summary>A whole number of a recipe, which no reader of the packed table checks.</summary>
    public static int Number(this Row row, string column, Report report)
    {
        if (int.TryParse(row[column], out var number)) return number;

        report.Error(row, column, $"\"{row[column]}\" is no whole number");
        return 0;
    }
}
