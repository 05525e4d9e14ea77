/*
 * Goes through the levels in order, pairs each with its row of road_level and checks whether its
 * colours, goals, opening and lesson work on the packed board. Weights comes first, because the
 * checks of colours and opening need its percentages. Chapters and Drops then run once for all
 * levels and rely on numbers without gaps. All findings go to the report.
 */
using System.Globalization;

namespace Orvane.Rules;

/// <summary>Whether each level can be entered, played and won.</summary>
internal static class LevelCheck
{
    /// <summary>
    /// This entry of "specials" needs no piece and no colour of its own.
    /// </summary>
    private const string RandomSpecials = "16";

    // So many stand side by side on the map.
    private const int LevelsInPart = 3;
    private const int StarsInLevel = 3;

    /// <summary>
    /// Goals accepts both lists alike; they are apart only for the wording of its message. The kind
    /// m6 stands in neither, because it is counted by waves.
    /// </summary>
    private static readonly string[] elementGoals = ["teshu", "guoshi", "xiangyu", "huifu"];
    private static readonly string[] obstacleGoals = ["xialuo", "zuidiceng", "fuwen", "grow"];

    public static void Run(RuleSources sources, MapInfoVO maps, Report report)
    {
        // Rows may share a code, and the first one stands for all of them. Without the grouping a
        // second one would make ToDictionary throw.
        var pieces = sources["hinder"].GroupBy(row => row["Code"]).ToDictionary(same => same.Key, same => same.First());
        foreach (var piece in pieces.Values.Where(piece => piece["Relive_id"] != "0" && !IsAlike(piece, pieces.GetValueOrDefault(piece["Relive_id"]))))
            report.Error(piece, "Relive_id", "names no piece of the same layer and goal that falls and is linked like this one");
        var rows = sources["road_level"];
        for (var i = 0; i < sources.Levels.Count; i++)
        {
            // Rows and levels are paired by place, so road_level needs a row for each level, in
            // the same order.
            var (level, row) = (sources.Levels[i], rows[i]);
            // With levels 1, 2 and 4, the third one shows that 3 is missing. Everything after a
            // gap would be measured against wrong numbers, so the run ends here, without Chapters
            // and Drops.
            if (level.Number != i + 1)
            {
                report.Error(level.Name, 1, "", $"Level {i + 1} is missing before it");
                return;
            }

            // The error is already reported. The other checks of this level are left out, as they
            // would have no percentages to work with.
            if (Weights(level, row, report) is not { } weights) continue;

            var board = new Board(maps, level.Number, pieces);
            foreach (var id in Place.All.SelectMany(board.Ids).Distinct().Where(id => !pieces.ContainsKey(id)))
                report.Error(level.Name, 1, "elements", $"{id} is no piece of the table hinder");
            Goals(level, row, board, report);
            Colours(level, board, weights, report);
            OpeningCheck.Run(level, board, weights, report);
            LessonCheck.Run(level, board, report);
        }

        Chapters(sources, report);
        Drops(sources, report);
    }

    /// <summary>
    /// A missing next piece is not alike, so an unknown Relive_id is reported by the same message.
    /// </summary>
    private static bool IsAlike(Row piece, Row? next) =>
        next is not null && Array.TrueForAll(["Type", "Target_type", "Can_fall", "Can_link"], column => next[column] == piece[column]);

    private static int[]? Weights(LevelFile level, Row row, Report report)
    {
        // A text that is no number becomes -1 and fails the test below. "40,30,30,0,0" passes, but
        // "50,50,0,0,0" brings only two colours.
        var weights = row["Power_ball"].Split(',').Select(text => int.TryParse(text, out var weight) ? weight : -1).ToArray();
        if (weights.Length == 5 && weights.Sum() == 100 && weights.All(weight => weight >= 0) && weights.Count(weight => weight > 0) > 2) return weights;

        report.Error(level.Name, level.LineOf("colours"), "colours", "are five percentages that make 100, with at least three colours");
        return null;
    }

    private static void Goals(LevelFile level, Row row, Board board, Report report)
    {
        var goals = row["Finish_condition"].Split(';');
        var kinds = new HashSet<string>();
        if (goals.Length > 2) Say("are two at most");

        foreach (var goal in goals)
        {
            // The kind is added last, so only a well-formed goal takes its place, and a second
            // goal of the same kind fails here.
            if (goal.Split(':') is not [var kind, var text] || !int.TryParse(text, NumberStyles.None, null, out var count) || !kinds.Add(kind))
            {
                Say($"\"{goal}\" is no kind:count, or stands twice");
                continue;
            }

            // Counts over all layers of the board, so two pieces in one cell count twice.
            var there = Place.All.Sum(place => board.Ids(place).Count(id => board.Pieces.GetValueOrDefault(id)?["Target_type"] == kind));
            var waves = row["Monster"].Split(';', StringSplitOptions.RemoveEmptyEntries).Length;
            // Waves come from the level's row and not from the board. Even "m6:0" needs one wave,
            // because the count is raised to 1.
            if (kind == "m6") (there, count) = (waves, Math.Max(1, count));
            else if (!elementGoals.Contains(kind) && !obstacleGoals.Contains(kind)) Say($"\"{kind}\" is none. There are m6, {string.Join(", ", elementGoals)} and {string.Join(", ", obstacleGoals)}");

            // Lamps count at every change, and the refill may bring special balls.
            var comesAgain = (kind == "guoshi" && there > 0) || (row["Special_item"].Length > 0 && kind == "teshu");
            if (there < count && !comesAgain) Say($"wants {count} {kind} and has {there}");
            // Only the layer of elements is searched for the eater, whose Clear_type is 6.
            if (kind == "xiangyu" && !Place.All.Any(place => board.Pieces.GetValueOrDefault(board.Element(place))?["Clear_type"] == "6")) Say("has cakes, but nobody who eats them");
        }

        void Say(string text) => report.Error(level.Name, level.LineOf("goals"), "goals", text);
    }

    // A ball whose colour never falls needs two friends on the opening board.
    private static void Colours(LevelFile level, Board board, int[] weights, Report report)
    {
        // Unknown pieces and those without a single colour from 1 to 5 drop out here, which keeps
        // the index into the weights valid: colour 1 has weights[0], colour 5 has weights[4].
        var colours = Place.All.Select(place => board.Pieces.GetValueOrDefault(board.Element(place))?["Color"]).Where(colour => colour is [>= '1' and <= '5']);
        foreach (var colour in colours.GroupBy(colour => colour![0] - '0').Where(colour => weights[colour.Key - 1] == 0 && colour.Count() < 3))
            report.Error(level.Name, level.LineOf("colours"), "colours", $"never bring colour {colour.Key}, which lies on the board");

        var specials = level["specials"].Split(';', StringSplitOptions.RemoveEmptyEntries);
        // A special ball has to be a known piece of one colour, and that colour has to fall in
        // this level.
        foreach (var id in specials.Where(id => id != RandomSpecials && (!board.Pieces.TryGetValue(id, out var piece) || piece["Color"] is not [>= '1' and <= '5' and var colour] || weights[colour - '1'] == 0)))
            report.Error(level.Name, level.LineOf("specials"), "specials", $"{id} is no special ball of this level's colours");
    }

    private static void Chapters(RuleSources sources, Report report)
    {
        // The first level that no part covers yet. Parts have to follow each other without gap or
        // overlap.
        var next = 1;
        var parts = sources["world_map_category"];
        var sizes = new Dictionary<string, int>();
        foreach (var part in parts)
        {
            // A last row that starts at 0 closes the map and covers no levels. Its chapter still
            // takes part in the check of rewards below.
            if (part["Start_level"] == "0" && part == parts[^1]) break;

            if (part["Start_level"] != $"{next}" || !int.TryParse(part["End_level"], out var end) || end < next)
            {
                report.Error(part, "Start_level", $"The part should begin with level {next}");
                // The expected level stays as it is, so later parts are reported too until one
                // begins there.
                continue;
            }

            var size = end + 1 - next;
            if (size > LevelsInPart) report.Error(part, "End_level", $"has {size} levels, and there is room for {LevelsInPart}");
            // A chapter may consist of several parts, so their sizes add up.
            sizes[part["Cate_id"]] = sizes.GetValueOrDefault(part["Cate_id"]) + size;
            next = end + 1;
        }

        if (next <= sources.Levels.Count) report.Error(parts.FindLast(part => part["Start_level"] != "0") ?? parts[^1], "End_level", $"No part leads to level {next}. Each has room for {LevelsInPart}");
        // With 30 levels the parts should leave 31 as the next one. Anything higher means that an
        // End_level goes beyond the last level.
        if (next > sources.Levels.Count + 1) report.Error(parts[^1], "End_level", $"There is no level {sources.Levels.Count + 1}");

        foreach (var chapter in parts.GroupBy(part => part["Cate_id"]))
        {
            var rewards = sources["world_map_category_reward"].FindAll(row => row["Cate_id"] == chapter.Key);
            if (rewards.Count != 3) report.Error(chapter.First(), "Cate_id", $"Chapter {chapter.Key} has {rewards.Count} rewards for stars and needs 3");
            // A chapter of 6 levels has 18 stars, so a reward for 19 is reported. A chapter whose
            // parts all failed above counts as 0 levels.
            foreach (var reward in rewards.Where(reward => reward.Number("Star", report) > StarsInLevel * sizes.GetValueOrDefault(chapter.Key)))
                report.Error(reward, "Star", $"Nobody can win {reward["Star"]} stars in the {sizes.GetValueOrDefault(chapter.Key)} levels of chapter {chapter.Key}");
        }
    }

    private static void Drops(RuleSources sources, Report report)
    {
        var rows = sources["drop"];
        var last = rows.Select(row => row.Line).DefaultIfEmpty(1).Max();
        foreach (var level in sources.Levels.Where(level => !rows.Exists(row => row["Level_code"] == $"{level.Number}")))
            report.Error("tables/drop.csv", last, "Levels", $"No row says what level {level.Number} gives");
    }
}
