using System.Globalization;

namespace Orvane.Rules;

/// <summary>
/// Levels, awakenings, skills and intimacy of every skin and knight. The attack grows as the table sys_config says: row 0 is the
/// goddess's, the others belong to the knights' qualities from 0 on.
/// </summary>
internal static class KnightRecipe
{
    private const string Goddess = "GG001";
    private const int TopLevel = 30;
    private const int TopAwakening = 3;

    public static void Apply(RuleSources sources, Report report)
    {
        var knights = sources["knight"];
        var levels = sources["knight_level"].ToLookup(row => row["Who"]);
        var awakenings = sources["knight_awaken"].ToLookup(row => row["Who"]);
        var intimacies = sources["knight_intimacy"];
        var skills = sources["knight_skill"];
        var attacks = sources["sys_config"];
        var (newLevels, newAwakenings, newSkills, newIntimacies) = (new List<Row>(), new List<Row>(), new List<Row>(), new List<Row>());

        foreach (var knight in knights)
        {
            var code = knight["Knight_code"];
            var who = code == Goddess ? "goddess" : "knight";
            var attack = attacks.Find(row => row["Id"] == (code == Goddess ? "0" : $"{knight.Number("Quality", report) + 1}"));
            if (attack is null || levels[who].FirstOrDefault() is not { } cost)
            {
                report.Error(knight, "Quality", "has no attack in sys_config, or no costs in knight_level");
                continue;
            }

            var (extra, extraText) = (knight.Take("Att_effect"), knight.Take("Att_skill_desc"));
            for (var awakening = 0; awakening <= TopAwakening; awakening++)
            {
                var skill = skills.Find(row => row["Diagrams_type"] == knight["Diagrams_type"] && row["Level"] == $"{awakening}");
                var need = awakenings[who].FirstOrDefault(row => row["Level"] == $"{awakening}");
                if (skill is null || need is null)
                {
                    report.Error(knight, "Diagrams_type", $"awakening {awakening} is missing in knight_skill or knight_awaken");
                    continue;
                }

                // A knight learns his second trick with the first awakening, the goddess knows hers.
                var hasExtra = awakening > 0 || code == Goddess;
                var fights = extra.Length > 0;
                newSkills.Add(new Row(skill.File, skill.Line)
                {
                    ["Skill_code"] = $"{code}_{awakening}",
                    ["Skill_name"] = knight["Knight_name"],
                    ["Effect"] = fights ? skill["Effect"] : "",
                    ["Att_effect"] = hasExtra ? extra : "",
                });

                foreach (var skin in Skins(sources, code))
                {
                    newAwakenings.Add(new Row(need.File, need.Line)
                    {
                        ["Key_id"] = $"{skin["Skin_code"]}_{awakening}",
                        ["Knight_code"] = skin["Skin_code"],
                        ["Level"] = $"{awakening}",
                        ["Need"] = need["Need"],
                        ["Attack"] = Text(awakening * attack.Number("Break_attack", report)),
                        ["Skill_code"] = $"{code}_{awakening}",
                        ["Skill_desc"] = fights ? skill["Skill_desc"] : "",
                        ["Att_skill_desc"] = hasExtra ? extraText : "",
                    });
                }
            }

            foreach (var skin in Skins(sources, code))
                for (var level = 1; level <= TopLevel; level++)
                    newLevels.Add(Level(skin, level, knight, cost, attack, report));

            if (code == Goddess) continue;

            foreach (var step in intimacies)
                newIntimacies.Add(step.With(("Key_id", $"{code}_{step["Level"]}"), ("Knight_code", code)));
        }

        foreach (var skin in sources["knight_skin"]) Fill(skin, knights);
        sources["knight_level"] = newLevels;
        sources["knight_awaken"] = newAwakenings;
        sources["knight_skill"] = newSkills;
        sources["knight_intimacy"] = newIntimacies;
    }

    private static Row Level(Row skin, int level, Row knight, Row cost, Row attack, Report report)
    {
        var need = $"gold:{cost.Number("First_gold", report) + ((level - 1) * cost.Number("More_gold", report))}";
        if (cost.Number("First_stones", report) is > 0 and var stones && int.TryParse(knight["Diagrams_type"], out var element))
        {
            // Light leaves no stones; a light knight takes the stones of the evening, water.
            var stone = Recipes.ElementStones[element is > 1 and < 6 ? element : 4];
            need += $";{stone}:{stones + (level / Math.Max(1, cost.Number("Levels_a_stone", report)))}";
        }

        return new Row(cost.File, cost.Line)
        {
            ["Key_id"] = $"{skin["Skin_code"]}_{level}",
            ["Knight_code"] = skin["Skin_code"],
            ["Level"] = $"{level}",
            ["Need"] = need,
            ["Attack"] = Text(attack.Number("Attack", report) + ((level - 1) * attack.Number("Level_attack", report))),
        };
    }

    private static IEnumerable<Row> Skins(RuleSources sources, string knight) =>
        sources["knight_skin"].Where(skin => skin["Skin_code"].StartsWith(knight, StringComparison.Ordinal));

    private static void Fill(Row skin, List<Row> knights)
    {
        var owner = knights.Find(knight => skin["Skin_code"].StartsWith(knight["Knight_code"], StringComparison.Ordinal));
        if (owner is null) return;

        skin["Role_code"] = owner["Knight_code"];
        if (!skin.Has("Quality")) skin["Quality"] = owner["Quality"];
        if (!skin.Has("Sort")) skin["Sort"] = Text(skin.Line);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
