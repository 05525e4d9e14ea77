namespace Orvane.Rules;

/// <summary>
/// Levels, awakenings, skills and intimacy of every skin and knight. The attack grows as the table sys_config says: row 0 is the
/// goddess's, the others belong to the knights' qualities from 0 on.
/// </summary>
internal sealed class KnightRecipe
{
    private const string Goddess = "GG001";

    private readonly RuleSources sources;
    private readonly Report report;

    // The short tables, before the long ones take their place.
    private readonly List<Row> prices;
    private readonly List<Row> awakenings;
    private readonly List<Row> skills;
    private readonly List<Row> intimacies;

    private KnightRecipe(RuleSources sources, Report report)
    {
        (this.sources, this.report) = (sources, report);
        (prices, awakenings, skills, intimacies) = (Take("knight_level"), Take("knight_awaken"), Take("knight_skill"), Take("knight_intimacy"));
    }

    public static void Apply(RuleSources sources, Report report)
    {
        var recipe = new KnightRecipe(sources, report);
        if (recipe.prices.Count != Limits.TopLevel - 1)
        {
            report.Error("knight_level", 1, "Level", $"a price is needed for each of the {Limits.TopLevel - 1} steps from level 1 to {Limits.TopLevel}");
            return;
        }

        foreach (var knight in sources["knight"]) recipe.Add(knight);
        foreach (var skin in sources["knight_skin"]) recipe.Fill(skin);
    }

    private List<Row> Take(string table)
    {
        var rows = sources[table];
        sources[table] = [];
        return rows;
    }

    private void Add(Row knight)
    {
        var code = knight["Knight_code"];
        var who = code == Goddess ? "goddess" : "knight";
        var attack = sources["sys_config"].Find(row => row["Id"] == (code == Goddess ? "0" : $"{knight.Number("Quality", report) + 1}"));
        if (attack is null)
        {
            report.Error(knight, "Quality", "has no attack in sys_config");
            return;
        }

        var skins = sources["knight_skin"].FindAll(skin => skin["Skin_code"].StartsWith(code, StringComparison.Ordinal));
        var second = new SecondSkill(knight.Take("Att_effect"), knight.Take("Att_skill_desc"));
        for (var awakening = 0; awakening <= Limits.TopAwakening; awakening++) Awaken(knight, who, awakening, attack, second, skins);

        foreach (var skin in skins)
            for (var level = 1; level <= Limits.TopLevel; level++) sources["knight_level"].Add(Level(knight, skin, level, attack));

        if (code == Goddess) return;

        sources["knight_intimacy"].AddRange(intimacies.Select(step => step.With(("Key_id", $"{code}_{step["Level"]}"), ("Knight_code", code))));
    }

    private void Awaken(Row knight, string who, int awakening, Row attack, SecondSkill second, List<Row> skins)
    {
        var code = knight["Knight_code"];
        var skill = skills.Find(row => row["Diagrams_type"] == knight["Diagrams_type"] && row["Level"] == $"{awakening}");
        var need = awakenings.Find(row => row["Who"] == who && row["Level"] == $"{awakening}");
        if (skill is null || need is null)
        {
            report.Error(knight, "Diagrams_type", $"awakening {awakening} is missing in knight_skill or knight_awaken");
            return;
        }

        // A knight learns his second skill with the first awakening, the goddess has hers from the start. Those who don't fight have none;
        // what they do instead stands in the place of the first.
        var fights = second.Effect.Length > 0;
        var hasSecond = fights && (awakening > 0 || code == Goddess);
        sources["knight_skill"].Add(new Row(skill.File, skill.Line)
        {
            ["Skill_code"] = $"{code}_{awakening}",
            ["Skill_name"] = knight["Knight_name"],
            ["Effect"] = fights ? skill["Effect"] : "",
            ["Att_effect"] = hasSecond ? second.Effect : "",
        });

        sources["knight_awaken"].AddRange(skins.Select(skin => new Row(need.File, need.Line)
        {
            ["Key_id"] = $"{skin["Skin_code"]}_{awakening}",
            ["Knight_code"] = skin["Skin_code"],
            ["Level"] = $"{awakening}",
            ["Need"] = need["Need"],
            ["Attack"] = Text(awakening * attack.Number("Break_attack", report)),
            ["Skill_code"] = $"{code}_{awakening}",
            ["Skill_desc"] = !fights ? second.Text : hasSecond ? $"{skill["Skill_desc"]}\n{second.Text}" : skill["Skill_desc"],
            ["Att_skill_desc"] = hasSecond ? second.Text : "",
        }));
    }

    private Row Level(Row knight, Row skin, int level, Row attack)
    {
        // Nothing follows the last level, but the client reads a price there, too.
        var price = prices[Math.Min(level, prices.Count) - 1];
        var need = $"gold:{price.Number(knight["Knight_code"] == Goddess ? "Goddess_gold" : "Gold", report)}";
        if (knight["Knight_code"] != Goddess && int.TryParse(knight["Diagrams_type"], out var element))
        {
            // Light leaves no stones, so those of water have to do.
            need += $";{Recipes.ElementStones[element is > 1 and < 6 ? element : 4]}:{price.Number("Stones", report)}";
        }

        return new Row(price.File, price.Line)
        {
            ["Key_id"] = $"{skin["Skin_code"]}_{level}",
            ["Knight_code"] = skin["Skin_code"],
            ["Level"] = $"{level}",
            ["Need"] = need,
            ["Attack"] = Text(attack.Number("Attack", report) + ((level - 1) * attack.Number("Level_attack", report))),
        };
    }

    private void Fill(Row skin)
    {
        if (sources["knight"].Find(knight => skin["Skin_code"].StartsWith(knight["Knight_code"], StringComparison.Ordinal)) is not { } owner) return;

        skin["Role_code"] = owner["Knight_code"];
        if (!skin.Has("Quality")) skin["Quality"] = owner["Quality"];
        if (!skin.Has("Sort")) skin["Sort"] = Text(skin.Line);
    }

    private static string Text(int number) => number.ToString();

    /// <summary>What a knight does after the board has been refilled, and how it is told.</summary>
    private sealed record SecondSkill(string Effect, string Text);
}
