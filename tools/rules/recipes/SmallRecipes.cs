namespace Orvane.Rules;

/// <summary>Columns that follow from others.</summary>
internal static class SmallRecipes
{
    public static void Apply(RuleSources sources)
    {
        // The album shows its pictures as they are written.
        var place = 0;
        foreach (var picture in sources["bright_book_cate"]) picture["Sort"] = (++place).ToString();

        // The tower lends every knight who fights.
        sources["activity_knight"] =
        [
            .. sources["knight"].Where(knight => knight["Diagrams_type"] is not "1").Select(knight =>
                new Row(knight.File, knight.Line) { ["Knight_code"] = knight["Knight_code"], ["Diagrams_type"] = knight["Diagrams_type"], ["Rate"] = "1" }),
        ];

        foreach (var pack in sources["pay"]) pack["Num"] = $"{Whole(pack["Base_num"]) + Whole(pack["Give_num"])}";

        static int Whole(string text) => int.TryParse(text, out var number) ? number : 0;
    }
}
