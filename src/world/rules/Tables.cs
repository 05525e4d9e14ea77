namespace Orvane.World;

/// <summary>The rule tables as the rules ask for them. Of rows with the same key the first one counts, as in the client.</summary>
internal sealed class Tables(RuleModelVO rules, MapInfoVO maps, IReadOnlyList<RuleConf_letter> letters)
{
    public const string Goddess = "GG001";

    private readonly Dictionary<string, RuleConf_knight> knights = Index(rules.Conf_knights, static row => row.Knight_code);
    private readonly Dictionary<string, RuleConf_knight_skin> skins = Index(rules.Conf_knight_skins?.Where(static row => row.Flag == 1), static row => row.Skin_code);
    private readonly Dictionary<string, RuleConf_knight_level> levels = Index(rules.Conf_knight_levels, static row => row.Key_id);
    private readonly Dictionary<string, RuleConf_knight_awaken> awakenings = Index(rules.Conf_knight_awakens, static row => row.Key_id);
    private readonly Dictionary<string, RuleConf_gift> gifts = Index(rules.Conf_gifts, static row => row.Gift_code);

    public RuleModelVO All => rules;

    public MapInfoVO Maps => maps;

    public IReadOnlyList<RuleConf_letter> Letters => letters;

    /// <inheritdoc cref="RuleTexts.Mark"/>
    public int Mark { get; init; }

    public RuleConf_knight Knight(string? code) => Find(knights, code);

    public RuleConf_knight_skin Skin(string? code) => Find(skins, code);

    public RuleConf_knight_level Level(string? skin, int level) => Find(levels, $"{skin}_{level}");

    public RuleConf_knight_awaken Awakening(string? skin, int awakening) => Find(awakenings, $"{skin}_{awakening}");

    public RuleConf_gift Gift(string? code) => Find(gifts, code);

    public bool IsSkin(string? code) => code is not null && skins.ContainsKey(code);

    public IEnumerable<RuleConf_knight_skin> Skins => skins.Values;

    /// <summary>Of a knight or the goddess, in what is worn.</summary>
    public int Attack(string? skin, int level, int awakening) =>
        Awakening(skin, awakening).Attack + int.Parse(Skin(skin).Effect!) + Level(skin, level).Attack;

    /// <summary>The level that so many points make.</summary>
    public int IntimacyLevel(string? knight, int points) =>
        rules.Conf_knight_intimacys!.Count(row => row.Knight_code == knight && row.Level is >= 0 and < Limits.TopIntimacy && row.Need <= points);

    // A code comes from the client more often than not.
    private static T Find<T>(Dictionary<string, T> table, string? key) =>
        key is not null && table.TryGetValue(key, out var row) ? row : throw new Refusal(Refused.WrongData);

    private static Dictionary<string, T> Index<T>(IEnumerable<T>? rows, Func<T, string?> key)
    {
        var index = new Dictionary<string, T>(StringComparer.Ordinal);
        foreach (var row in rows ?? [])
            if (key(row) is { } code) index.TryAdd(code, row);
        return index;
    }
}
