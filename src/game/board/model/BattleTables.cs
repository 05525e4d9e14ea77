namespace Orvane;

/// <summary>The rule tables and boards as a battle needs them: by code.</summary>
public sealed class BattleTables
{
    private const int CutIn = 2;

    private readonly List<RuleConf_road_level> levels;
    private readonly MapInfoVO maps;
    private readonly Dictionary<Family, PieceKind[]> families = [];

    public BattleTables(RuleModelVO rules, MapInfoVO maps)
    {
        Rules = rules;
        levels = rules.Conf_road_levels ?? [];
        this.maps = maps;
        Kinds = By(rules.Conf_hinders, row => row.Code, row => new PieceKind(row));
        Enemies = By(rules.Conf_enemys, row => row.Enemy_id, row => row);
        EnemySkills = By(rules.Conf_enemy_skills, row => row.Skill_id, row => row);
        KnightSkills = By(rules.Conf_knight_skills, row => row.Skill_code, row => row);
        Awakenings = By(rules.Conf_knight_awakens, row => row.Key_id, row => row);
        Skins = By(rules.Conf_knight_skins, row => row.Skin_code, row => row);
        Knights = By(rules.Conf_knights, row => row.Knight_code, row => row);
        TowerLevels = By(rules.Conf_activity_levels, row => row.Level_code.ToString(), row => row);
        Speakers = [.. (rules.Conf_daily_dialogues ?? []).Where(static row => row.Type == CutIn).Select(static row => row.Knight_code ?? "")];
        foreach (var family in Kinds.Values.Where(static kind => kind.Family != Family.None).GroupBy(static kind => kind.Family))
            families[family.Key] = [.. family.OrderBy(static kind => kind.Id)];
        // The first row of a kind gives its picture and its layer.
        foreach (var kind in Kinds.Values) Targets.TryAdd(kind.Target, kind);
    }

    /// <summary>What all this was read from.</summary>
    public RuleModelVO Rules { get; }

    public Dictionary<string, PieceKind> Kinds { get; }

    /// <summary>The kind of a family that has a colour.</summary>
    public PieceKind Of(Family family, int color) => families[family][color - 1];

    public Dictionary<string, RuleConf_enemy> Enemies { get; }

    public Dictionary<string, RuleConf_enemy_skill> EnemySkills { get; }

    public Dictionary<string, RuleConf_knight_skill> KnightSkills { get; }

    public Dictionary<string, RuleConf_knight_awaken> Awakenings { get; }

    public Dictionary<string, RuleConf_knight_skin> Skins { get; }

    public Dictionary<string, RuleConf_knight> Knights { get; }

    /// <summary>Knights who have something to say at very long links.</summary>
    public HashSet<string> Speakers { get; }

    public Dictionary<string, RuleConf_activity_level> TowerLevels { get; }

    /// <summary>By goal kind.</summary>
    public Dictionary<string, PieceKind> Targets { get; } = [];

    public int LevelCount => levels.Count;

    /// <exception cref="KeyNotFoundException">There is no such level, or it has no boards.</exception>
    public RuleConf_road_level Level(int level) =>
        level >= 1 && level <= levels.Count && maps.EquMap?.ContainsKey(level) == true ? levels[level - 1] : throw new KeyNotFoundException($"There is no level {level}.");

    /// <summary>What a level puts into a layer: rows from the top, "0" for nothing.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Map(int level, Layer layer) => (layer switch
    {
        Layer.Element => maps.EquMap,
        Layer.RowWall => maps.HinderMap,
        Layer.ColumnWall => maps.HinderColMap,
        Layer.Block => maps.RectHinderMap,
        Layer.Mask => maps.MaskHinderMap,
        Layer.Ground => maps.GroundMap,
        _ => maps.BottomMap,
    })?.GetValueOrDefault(level) ?? [];

    /// <summary>How many pieces of a goal kind lie on a level's opening board.</summary>
    public int CountOnMap(int level, string target)
    {
        if (!Targets.TryGetValue(target, out var first) || first.Layer < Layer.Block) return 0;

        return Map(level, first.Layer).Sum(row => row.Count(id => id != "0" && Kinds.TryGetValue(id, out var kind) && kind.Target == target));
    }

    private static Dictionary<string, TValue> By<TRow, TValue>(List<TRow>? rows, Func<TRow, string?> code, Func<TRow, TValue> read)
    {
        var found = new Dictionary<string, TValue>(rows?.Count ?? 0);
        foreach (var row in rows ?? [])
            if (code(row) is { Length: > 0 } key) found.TryAdd(key, read(row));

        return found;
    }
}
