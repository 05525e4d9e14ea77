namespace Orvane;

/// <summary>What the row of a level says about a battle.</summary>
public sealed class LevelRules
{
    private const string AnySpecial = "16";

    private static readonly System.Collections.Immutable.ImmutableArray<string> allSpecials = ["11", "12", "13", "14", "15"];

    public LevelRules(BattleTables tables, int level, bool isTower = false)
    {
        Level = level;
        Row = tables.Level(level);
        MaxStep = PieceKind.Number(Row.Max_step, -1);
        equAppearRate = Numbers(Row.Power_ball, 5);
        Stars = Numbers(Row.Star_mark, 3);
        var enemies = isTower ? tables.TowerLevels[$"{level}"].Enemy : Row.Monster;
        Waves = [.. (enemies ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(wave => wave.Split(':')[0])];
        foreach (var goal in (Row.Finish_condition ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Take(2))
        {
            if (goal.Split(':') is not [var kind, var count]) continue;

            var wanted = PieceKind.Number(count, 0);
            Goals.Add(new Goal(kind, wanted > 0 ? wanted : tables.CountOnMap(level, kind), goal));
        }

        ReadSpecials(tables);
    }

    /// <param name="Entry">As the level's row has it.</param>
    public sealed record Goal(string Kind, int Count, string Entry)
    {
        /// <summary>The server counts it; what lies on the board from the beginning it can't.</summary>
        public bool IsReported => !Entry.EndsWith(":0", StringComparison.Ordinal);
    }

    public int Level { get; }

    public RuleConf_road_level Row { get; }

    /// <summary>Moves; −1: as many as one likes.</summary>
    public int MaxStep { get; }

    /// <summary>At most two.</summary>
    public List<Goal> Goals { get; } = [];

    /// <summary>One enemy after the other.</summary>
    public IReadOnlyList<string> Waves { get; }

    /// <summary>Scores of one, two and three stars.</summary>
    public int[] Stars { get; }

    /// <summary>Percentages of the five colours.</summary>
    public int[] equAppearRate { get; }

    // ---- specials that a level plants

    public string[] curSpecialIds { get; private set; } = [];

    /// <summary>What the refill brings: the same, but "any special ball" is still to be drawn by the level's colours.</summary>
    public string[] RefillSpecials { get; private set; } = [];

    public string curSpecialRule { get; private set; } = "";

    /// <summary>So many are to lie on the board.</summary>
    public int curNeedSpecailNum { get; set; }

    /// <summary>So many are planted at a time.</summary>
    public int minNewSpecialNum { get; private set; }

    /// <summary>Where they are planted, one after the other.</summary>
    public List<string> specifyKeys { get; } = [];

    /// <summary>Goal kinds of the specials.</summary>
    public HashSet<string> curSpecialTargetTypeDic { get; } = [];

    private static int[] Numbers(string? text, int count)
    {
        var numbers = (text ?? "").Split(',').Select(part => PieceKind.Number(part, 0)).Take(count).ToList();
        while (numbers.Count < count) numbers.Add(0);
        return [.. numbers];
    }

    private void ReadSpecials(BattleTables tables)
    {
        RefillSpecials = curSpecialIds = (Row.Special_item ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);
        if (curSpecialIds is [AnySpecial, ..]) curSpecialIds = [.. allSpecials];
        foreach (var id in curSpecialIds)
            if (tables.Kinds.TryGetValue(id, out var kind)) curSpecialTargetTypeDic.Add(kind.Target);

        var rule = (Row.Special_item_rule ?? "").Split('=');
        curSpecialRule = rule[0];
        if (rule.Length < 2) return;

        var values = rule[1].Split(';');
        switch (curSpecialRule)
        {
            case "100" or "102": curNeedSpecailNum = PieceKind.Number(values[0], 0); break;
            case "101" or "103": minNewSpecialNum = PieceKind.Number(values.ElementAtOrDefault(1), 0); break;
            case "104": specifyKeys.AddRange(values); break;
        }
    }
}
