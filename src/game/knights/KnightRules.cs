/*
 * Gives typed lookups over the rule tables for knights, skins, levels, awakenings, intimacy,
 * skills, stories and the exchange shop. Every proxy hands its table to RuleProxy when it is
 * constructed, with an empty list in place of a null table, so the tables must be in Rules before
 * the proxies are created. The lookups then search Rows from the start and return the first match,
 * or null where there is none; only the intimacy table throws for a missing row. KnightTables is
 * the short way to five of the proxies and fetches them from the facade by their NAME.
 */
namespace Orvane;

/// <summary>The knights, by code and by element.</summary>
public sealed class KnightProxy() : RuleProxy<RuleConf_knight>(NAME, Rules.Conf_knights ?? [])
{
    public const string NAME = "KnightProxy";

    internal const string Companion = "MUMU";

    /// <summary>
    /// Null until the property of the same name is first read. After that every caller shares one
    /// list, so sorting or changing it in one place changes it for the others.
    /// </summary>
    private List<RuleConf_knight>? fireKnights;
    private List<RuleConf_knight>? dirtKnights;
    private List<RuleConf_knight>? waterKnights;
    private List<RuleConf_knight>? windKnights;
    private List<RuleConf_knight>? allKnights;

    /// <summary>
    /// The numbers are compared with the table's Diagrams_type column, Fire being 2 and Wind 5.
    /// Inserting or reordering names would pick the wrong rows.
    /// </summary>
    public enum Diagrams_type { Null, Light, Fire, Dirt, Water, Wind, All }

    /// <summary>The names are shown to the player.</summary>
    public enum Constellation_type { 白羊座, 金牛座, 双子座, 巨蟹座, 狮子座, 处女座, 天秤座, 天蝎座, 射手座, 摩羯座, 水瓶座, 双鱼座 }

    public List<RuleConf_knight> FireKnights => fireKnights ??= Of(Diagrams_type.Fire);

    public List<RuleConf_knight> DirtKnights => dirtKnights ??= Of(Diagrams_type.Dirt);

    public List<RuleConf_knight> WaterKnights => waterKnights ??= Of(Diagrams_type.Water);

    public List<RuleConf_knight> WindKnights => windKnights ??= Of(Diagrams_type.Wind);

    /// <summary>Everyone but the goddess and her companion.</summary>
    public List<RuleConf_knight> AllKnights => allKnights ??= Rows.FindAll(row => row.Knight_code is not (Config.Readonly.GoddessCode or Companion));

    public List<RuleConf_knight> GetKnights() => Rows;

    /// <summary>
    /// Null when no row has the code, so callers have to handle a knight whom the table doesn't
    /// know.
    /// </summary>
    public RuleConf_knight? GetKnightByCode(string? code) => Rows.Find(row => row.Knight_code == code);

    /// <summary>None for light and for all: those have no list of their own.</summary>
    public List<RuleConf_knight>? GetKnightsByType(int type) => (Diagrams_type)type switch
    {
        Diagrams_type.Fire => FireKnights,
        Diagrams_type.Dirt => DirtKnights,
        Diagrams_type.Water => WaterKnights,
        Diagrams_type.Wind => WindKnights,
        _ => null,
    };

    /// <summary>
    /// Keeps the length and order of the input: entry i belongs to knight i, and is null if his
    /// code has no row.
    /// </summary>
    public List<RuleConf_knight?> KnightProperty2RuleConf_knight(List<KnightProperty> knights) =>
        knights.ConvertAll(knight => GetKnightByCode(knight.Code));

    /// <summary>
    /// Builds a new list at each call, which is why the properties above keep the result.
    /// </summary>
    private List<RuleConf_knight> Of(Diagrams_type type) => Rows.FindAll(row => row.Diagrams_type == (int)type);
}

/// <summary>The skins in use.</summary>
public sealed class SkinProxy() : RuleProxy<RuleConf_knight_skin>(NAME, (Rules.Conf_knight_skins ?? []).FindAll(row => row.Flag == 1))
{
    public const string NAME = "KnightSkinProxy";

    private const string GoddessPrefix = "GG";
    /// <summary>
    /// Longer skin codes are cut to this length to get the knight's code, and shorter ones are
    /// taken whole: of ten characters the first eight remain.
    /// </summary>
    private const int KnightCodeLength = 8;

    /// <summary>A knight's first skin has his own code.</summary>
    public static string GetDefalutSkin(string knightCode) => knightCode;

    /// <summary>Whose skin it is.</summary>
    public static string GetKnightCode(string skinCode) => skinCode.StartsWith(GoddessPrefix, StringComparison.Ordinal)
        ? Config.Readonly.GoddessCode
        : skinCode[..Math.Min(KnightCodeLength, skinCode.Length)];

    public List<RuleConf_knight_skin> GetSkins() => Rows;

    public RuleConf_knight_skin? GetSkinByCode(string? skinCode) => Rows.Find(row => row.Skin_code == skinCode);

    public List<RuleConf_knight_skin> GetAllSkinByCode(string knightCode) => Rows.FindAll(row => row.Role_code == knightCode);
}

/// <summary>What each level of a skin gives and what the next one costs.</summary>
public sealed class KnightLevelProxy() : RuleProxy<RuleConf_knight_level>(NAME, Rules.Conf_knight_levels ?? [])
{
    public const string NAME = "KnightLevelProxy";

    public List<RuleConf_knight_level> GetKnightLevels() => Rows;

    /// <summary>
    /// Finds the row by its joined key: level 3 of skin X is looked up as "X_3". Null when the
    /// table has no such level.
    /// </summary>
    public RuleConf_knight_level? GetLevelRule(string skinCode, int knightLevel)
    {
        var key = $"{skinCode}_{knightLevel}";
        return Rows.Find(row => row.Key_id == key);
    }
}

/// <summary>What each awakening of a skin gives and what the next one costs.</summary>
public sealed class KnightAwakeProxy() : RuleProxy<RuleConf_knight_awaken>(NAME, Rules.Conf_knight_awakens ?? [])
{
    public const string NAME = "KnightAwakeProxy";

    public List<RuleConf_knight_awaken> GetKnightAwakes() => Rows;

    /// <summary>
    /// Works by the same kind of key as the level table, but with the number of awakenings after
    /// the underscore.
    /// </summary>
    public RuleConf_knight_awaken? GetAwakeRule(string skinCode, int knightAwakeLevel)
    {
        var key = $"{skinCode}_{knightAwakeLevel}";
        return Rows.Find(row => row.Key_id == key);
    }
}

/// <summary>How much intimacy each level needs. The table counts from the first level on, the screens from the last.</summary>
public sealed class KnightFavorProxy() : RuleProxy<RuleConf_knight_intimacy>(NAME, Rules.Conf_knight_intimacys ?? [])
{
    public const string NAME = "KnightFavorProxy";
    public const string MAXTXT = "Max / Max";

    public List<RuleConf_knight_intimacy> GetKnightFavors() => Rows;

    /// <summary>Points from one level to the next; more than anybody can have at the highest.</summary>
    public int GetEXPNeedByKnightCodeAndLevel(string code, int level)
    {
        // Tested before the table is read, so the highest level needs no row of its own.
        if (level >= Config.Readonly.maxFavorLevel) return int.MaxValue;

        // Need is a running total from the start, so the total of the level before is taken off.
        // With totals of 100 for level 0 and 250 for level 1, level 0 takes 100 points and level 1
        // takes 150. Level 0 has no predecessor and keeps its total.
        var need = Need(code, level);
        return level < 1 ? need : need - Need(code, level - 1);
    }

    /// <summary>
    /// Turns a level and the points gained within it into the total since the start. With steps of
    /// 100 and 150, level 2 and 30 points give 280. Level 0 returns exp unchanged. Keep lv at or
    /// below maxFavorLevel, because a step beyond it counts as int.MaxValue.
    /// </summary>
    public int GetFavorValue(string code, int lv, int exp)
    {
        for (var level = 0; level < lv; level++) exp += GetEXPNeedByKnightCodeAndLevel(code, level);
        return exp;
    }

    /// <summary>
    /// The reverse of GetFavorValue: pays for one level after another until the rest is too small.
    /// With steps of 100 and 150, a total of 280 leaves 180, then 30, and ends at level 2 with 30
    /// points.
    /// </summary>
    public void GetLVAndEXPByFavor(string code, int favor, out int lv, out int exp)
    {
        exp = favor;
        for (lv = 0; lv < Config.Readonly.maxFavorLevel; lv++)
        {
            var need = GetEXPNeedByKnightCodeAndLevel(code, lv);
            // Exactly enough points reach the next level, with 0 left over.
            if (exp < need) return;

            // At the highest level the loop ends by its own condition, and exp keeps whatever is
            // left.
            exp -= need;
        }
    }

    /// <summary>
    /// Throws instead of returning 0, since a gap in the running totals would make the neighbouring
    /// steps wrong without notice.
    /// </summary>
    private int Need(string code, int level) => Rows.Find(row => row.Knight_code == code && row.Level == level)?.Need
        ?? throw new KeyNotFoundException($"The table knight_intimacy has no level {level} for {code}.");
}

public sealed class KnightSkillProxy() : RuleProxy<RuleConf_knight_skill>(NAME, Rules.Conf_knight_skills ?? [])
{
    public const string NAME = "KnightSkillProxy";

    public List<RuleConf_knight_skill> GetKnightSkills() => Rows;
}

public sealed class KnightStoryProxy() : RuleProxy<RuleConf_story>(NAME, Rules.Conf_storys ?? [])
{
    public const string NAME = "KnightStoryProxy";

    public List<RuleConf_story> GetKnightStories() => Rows;
}

/// <summary>The goods that the gate's exchange shop may offer.</summary>
public sealed class SwapProxy() : RuleProxy<RuleConf_exchange>(NAME, Rules.Conf_exchanges ?? [])
{
    public const string NAME = "SwapProxy";

    private const int AllShares = 10000;

    public List<RuleConf_exchange> GetSwap() => Rows;

    /// <summary>
    /// Rows whose Flag isn't 1 are treated as absent here and in the search by position, whereas
    /// GetSwap returns them too.
    /// </summary>
    public RuleConf_exchange? GetRulesByID(int id) => Rows.Find(row => row.Flag == 1 && row.Id == id);

    public List<RuleConf_exchange> GetRulesByPosition(int position) => Rows.FindAll(row => row.Flag == 1 && row.Type == position);

    /// <summary>
    /// Draws by weight: the rates are added up row by row, and the first row whose running sum
    /// reaches the draw wins. With rates of 3000 and 7000, a draw of 5000 passes the first row and
    /// stops at the second, where the sum is 10000. Null if the position has no rows or its rates
    /// add up to less than the draw.
    /// </summary>
    public RuleConf_exchange? GetRandomRuleByPosition(int position)
    {
        var drawn = Engine.Dice.Next(0, AllShares);
        var upTo = 0;
        // The condition changes upTo as it goes, so it relies on Find visiting the rows in order,
        // once each, and stopping at the first hit.
        return GetRulesByPosition(position).Find(row => drawn <= (upTo += row.Rate));
    }
}

/// <summary>The tables that the knights' and the goddess's rooms read.</summary>
internal static class KnightTables
{
    public static KnightProxy Knights => Get<KnightProxy>(KnightProxy.NAME);

    public static SkinProxy Skins => Get<SkinProxy>(SkinProxy.NAME);

    public static KnightLevelProxy Levels => Get<KnightLevelProxy>(KnightLevelProxy.NAME);

    public static KnightAwakeProxy Awakenings => Get<KnightAwakeProxy>(KnightAwakeProxy.NAME);

    public static KnightFavorProxy Favor => Get<KnightFavorProxy>(KnightFavorProxy.NAME);

    /// <summary>
    /// Asks the facade at each read and keeps nothing. The proxy must already be registered under
    /// its name, as the result isn't checked for null.
    /// </summary>
    private static T Get<T>(string name) where T : Engine.Proxy => ApplicationFacade.Instance.RetrieveProxy<T>(name)!;
}
