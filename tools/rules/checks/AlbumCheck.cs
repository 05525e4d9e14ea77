namespace Orvane.Rules;

/// <summary>
/// After the story of a level the album announces the first picture whose condition merely contains the level's digits. So the right
/// one has to come first, and each such story needs one.
/// </summary>
internal static class AlbumCheck
{
    private const string ByLevel = "main_level:";
    private const string ByIntimacy = "_favor_lv:";

    public static void Run(RuleSources sources, Report report)
    {
        var pictures = sources["bright_book_cate"];
        foreach (var story in sources["story"].Where(row => row["Is_after"] == "1" && row["Level_id"] != "0").DistinctBy(row => row["Level_id"]))
        {
            var level = story["Level_id"];
            var announced = pictures.Find(picture => picture["Unlock_need"].Contains(level, StringComparison.Ordinal));
            if (announced?["Unlock_need"] != ByLevel + level)
                report.Error(story, "Level_id", $"After level {level} the album would announce {announced?["Cate_code"] ?? "nothing"}");
        }

        foreach (var picture in pictures)
        {
            var need = picture["Unlock_need"];
            var isKnown = need.StartsWith(ByLevel, StringComparison.Ordinal)
                ? sources.Levels.Exists(level => need == $"{ByLevel}{level.Number}")
                : need.Split(ByIntimacy) is [var knight, "1" or "2" or "3" or "4"] && sources["knight"].Exists(row => row["Knight_code"] == knight);
            if (!isKnown) report.Error(picture, "Unlock_need", $"\"{need}\" is neither {ByLevel}N nor KNIGHT{ByIntimacy}1 to 4");
            if (picture["Cate_code"] is not (['C', 'G', _, _, _] or ['S', 'M', 'a', 'p', _, _, _])) report.Error(picture, "Cate_code", "is CG or SMap and three digits");
        }
    }
}
