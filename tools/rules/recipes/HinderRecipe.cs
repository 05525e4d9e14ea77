namespace Orvane.Rules;

/// <summary>
/// The pieces of the board. A code like "11..15" stands for the five colours, "#" for the colour's number; a colour like "1001..1005" lists
/// what a random piece may become.
/// </summary>
internal static class HinderRecipe
{
    public static void Apply(RuleSources sources, Report report) =>
        sources["hinder"] = [.. sources["hinder"].SelectMany(row => Colours(row, report)).Select(row => Filled(row, report))];

    private static IEnumerable<Row> Colours(Row row, Report report)
    {
        if (!row["Code"].Contains("..", StringComparison.Ordinal))
        {
            yield return row.With();
            yield break;
        }

        var colour = 0;
        foreach (var code in Recipes.Range(row["Code"], row, "Code", report))
        {
            var digit = $"{++colour}";
            yield return row.With(
                ("Code", code.ToString()),
                ("Sign", row["Sign"].Length >= colour ? row["Sign"].Substring(colour - 1, 1) : ""),
                ("Sprite_name", row["Sprite_name"].Replace("#", digit, StringComparison.Ordinal)),
                ("Color", row["Color"].Replace("#", digit, StringComparison.Ordinal)));
        }
    }

    private static Row Filled(Row row, Report report)
    {
        if (row["Color"].Contains("..", StringComparison.Ordinal)) row["Color"] = string.Join(',', Recipes.Range(row["Color"], row, "Color", report));

        // Whatever is no obstacle falls and can be linked.
        var isElement = row["Type"].Length == 0;
        foreach (var column in (string[])["Can_fall", "Can_link"])
            if (!row.Has(column)) row[column] = isElement ? "1" : "0";
        foreach (var column in (string[])["Can_collect", "Blood", "Relive_id"])
            if (!row.Has(column)) row[column] = "0";
        return row;
    }
}
