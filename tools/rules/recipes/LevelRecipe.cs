using System.Globalization;

namespace Orvane.Rules;

/// <summary>Makes the tables of the adventure, of the tower and of the enemies out of the level files.</summary>
internal static class LevelRecipe
{
    // What lies round the board: a piece for each chapter, in the table hinder.
    private const int FirstEdge = 3081;

    // The first levels teach with a pointing hand; the tower borrows only what comes after them.
    private const int FirstTowerLevel = 7;

    // The knights that the tower lends are as strong as a player's own at this level, wherever he plays with them: a day's three levels
    // take him about four battles.
    private const int TowerStrength = 49;

    private static readonly string[] settings = ["goals", "moves", "colours", "enemies", "share", "specials", "special-rule", "stars", "stamina", "background", "lesson"];
    private static readonly string[] elements = ["", "光", "火", "土", "水", "风"];

    // Points for each move that give one, two and three stars. Four colours make longer links than five.
    private static readonly int[] marksOfFive = [800, 2000, 2800];
    private static readonly int[] marksOfFour = [1500, 3200, 4000];

    public static void Apply(RuleSources sources, Report report)
    {
        var habits = sources["enemy"];
        sources["enemy"] = [];
        foreach (var level in sources.Levels)
        {
            foreach (var setting in level.Settings.Where(setting => !settings.Contains(setting)))
                report.Error(level.Name, level.LineOf(setting), setting, $"is no setting of a level. There are {string.Join(", ", settings)}");

            var row = Level(level, ChapterOf(sources, level.Number), report);
            row["Monster"] = Enemies("e", level.Number);
            sources["road_level"].Add(row);

            if (level.Number >= FirstTowerLevel)
                sources["activity_level"].Add(new Row(level.Name, 1) { ["Cate_id"] = "1", ["Level_code"] = Text(level.Number), ["Enemy"] = Enemies("t", TowerStrength) });

            string Enemies(string kind, int strength)
            {
                var waves = Waves(level, habits, kind, strength, report).ToList();
                sources["enemy"].AddRange(waves);
                return string.Join(';', waves.Select(wave => wave["Enemy_id"]));
            }
        }
    }

    // A level to which no part of the map leads yet belongs to the last chapter.
    private static int ChapterOf(RuleSources sources, int level)
    {
        var part = sources["world_map_category"].FindLast(part => int.TryParse(part["Start_level"], out var first) && first > 0 && first <= level);
        return int.TryParse(part?["Cate_id"], out var chapter) ? chapter : 1;
    }

    private static Row Level(LevelFile level, int chapter, Report report)
    {
        var number = level.Number;
        var colours = level["colours"] is { Length: > 0 } weights ? weights : "20,20,20,20,20";
        var marks = colours.Split(',').Contains("0") ? marksOfFour : marksOfFive;
        return new Row(level.Name, 1)
        {
            ["Level"] = Text(number),
            ["Level_name"] = Text(number),
            ["Bg"] = level["background"] is { Length: > 0 } background ? background : $"bg{chapter}",
            ["Finish_condition"] = level["goals"],
            ["Max_step"] = level["moves"],
            ["Cost_strength"] = level["stamina"] is { Length: > 0 } stamina ? stamina : number <= 12 ? "3" : number <= 36 ? "4" : "5",
            ["Power_ball"] = colours,
            ["Special_item"] = level["specials"],
            ["Special_item_rule"] = level["special-rule"],
            ["Level_bg"] = $"barrier{chapter};board{chapter}",
            ["Level_range_id"] = Text(FirstEdge + chapter - 1),
            ["Star_mark"] = level["stars"] is { Length: > 0 } stars ? stars : string.Join(',', marks.Select(mark => mark * Moves(level, report))),
        };
    }

    /// <summary>
    /// "道歉, 告别 火 2400": the habits one after another, each with the element that can't hurt it and its hit points. Without these they
    /// share what the level is worth.
    /// </summary>
    private static IEnumerable<Row> Waves(LevelFile level, List<Row> habits, string kind, int strength, Report report)
    {
        if (level["enemies"].Length == 0) yield break;

        var line = level.LineOf("enemies");
        var waves = level["enemies"].Split(',', StringSplitOptions.TrimEntries);
        for (var i = 0; i < waves.Length; i++)
        {
            var words = waves[i].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (habits.Find(habit => habit["Name"] == words.FirstOrDefault()) is not { } habit)
            {
                report.Error(level.Name, line, "enemies", $"\"{waves[i]}\" begins with none of the names in the table enemy");
                continue;
            }

            var immune = words.Skip(1).Select(word => Array.IndexOf(elements, word)).FirstOrDefault(element => element > 0);
            var hp = words.Skip(1).Select(word => int.TryParse(word, out var points) ? points : 0).FirstOrDefault(points => points > 0);
            if (words.Length > 1 + (immune > 0 ? 1 : 0) + (hp > 0 ? 1 : 0)) report.Error(level.Name, line, "enemies", $"\"{waves[i]}\" is no name with an element and hit points");
            if (hp == 0) hp = Share(level, strength, waves.Length, report);

            yield return new Row(level.Name, line)
            {
                ["Enemy_id"] = $"{kind}{level.Number:00}{i + 1}",
                ["Hp"] = Text(hp),
                ["Immuneattr"] = immune > 0 ? Text(immune) : "",
                ["Skill_id"] = habit["Skill_id"],
                ["Enemy_type"] = "m6",
                ["Round_add_power"] = habit["Round_add_power"],
                ["Source_name"] = habit["Source_name"],
                ["Skin"] = habit["Skin"],
            };
        }
    }

    // What a player of such strength does in all moves, times the share of it that the enemies take, in round numbers.
    private static int Share(LevelFile level, int strength, int waves, Report report)
    {
        if (double.TryParse(level["share"], NumberStyles.Float, null, out var share))
            return (int)Math.Round((800 + (30 * strength)) * Moves(level, report) * share / waves / 50) * 50;

        report.Error(level.Name, level.LineOf("enemies"), "share", "is missing, or the enemies' hit points");
        return 1;
    }

    private static int Moves(LevelFile level, Report report)
    {
        if (int.TryParse(level["moves"], out var moves)) return moves;

        report.Error(level.Name, level.LineOf("moves"), "moves", "is no whole number");
        return 1;
    }

    private static string Text(int number) => number.ToString();
}
