/*
 * Serves the album's picture rows from the rule table, or none if the table is missing, and judges
 * from a player's level, knights and skins whether a picture is open.
 */
namespace Orvane;

/// <summary>The album's pictures.</summary>
public sealed class BOLCGProxy() : RuleProxy<RuleConf_bright_book_cate>(NAME, Rules.Conf_bright_book_cates ?? [])
{
    public const string NAME = "BOLCGProxy";

    private const int Any = -1;

    public List<RuleConf_bright_book_cate> GetCGs() => Rows;

    /// <param name="filter">1 stories, 2 scenes, -1 all.</param>
    public List<RuleConf_bright_book_cate> GetAllCG(int filter) => Rows.FindAll(row => row.Flag == 1 && (filter == Any || row.Type == filter));

    public RuleConf_bright_book_cate? GetCGByCode(string? code) => Rows.Find(row => row.Cate_code == code);

    /// <summary>By the highest level, by a knight's intimacy, or because the player has won it.</summary>
    public static bool IsUnlocked(RuleConf_bright_book_cate picture, Client player)
    {
        // The part after the colon is the threshold. A missing or unreadable number becomes
        // int.MaxValue, which keeps the picture locked instead of opening it to everybody.
        var parts = (picture.Unlock_need ?? "").Split(':');
        var count = parts.Length > 1 && int.TryParse(parts[1], out var number) ? number : int.MaxValue;
        if (parts[0] == Config.Readonly.Need_Level) return player.MaxBattleLevel >= count;
        if (parts[0].StartsWith(Config.ReadOnly_KnightCodeTittle, StringComparison.Ordinal))
        {
            // A need of the form "code_favor_lv:3" asks for that knight at intimacy level 3 or
            // more; a knight not owned leaves it locked.
            return parts[0].Split('_') is [var knight, "favor", "lv", ..]
                && player.Knights?.Find(one => one.Code == knight) is { } owned && owned.IntimacyLevel >= count;
        }

        return player.Skins?.Exists(skin => skin.SkinCode == picture.Cate_code) ?? false;
    }
}
