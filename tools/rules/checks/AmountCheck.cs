/*
 * Checks the cells that say what a player gets, pays or has to reach. Run picks the tables and
 * decides which codes fit each of them, while Amounts takes a cell apart and asks the given test
 * about each code. Goods in sales_goods and exchange are bare codes without a count, so Run
 * compares them directly.
 */
using System.Globalization;

namespace Orvane.Rules;

/// <summary>Rewards, prices and thresholds: "code:count;code:count", with codes that somebody can own.</summary>
internal static class AmountCheck
{
    // The windows for rewards have four places, those of single rewards one.
    private const int MostRewards = 4;

    /// <summary>
    /// These codes pass in every check here. Rewards also take gifts, and the needs of knights also
    /// take the thresholds below.
    /// </summary>
    private static readonly string[] counters =
    [
        "power", "gold", "fire_stone", "soil_stone", "wind_stone", "water_stone", "dawn_stone", "money", "star_key", "brand",
        "item_hammer", "item_wand", "item_reset", "magic_dice", "friend_coin",
    ];

    private static readonly string[] thresholds = ["favor_lv", "meet_time", "favor_all"];

    /// <summary>
    /// The last value is the most entries that a cell of this column may have.
    /// </summary>
    private static readonly (string Table, string Column, int Most)[] rewards =
    [
        ("drop", "Fail_drop", MostRewards), ("drop", "Repeat_success_drop", 2), ("drop", "Success_drop", 3),
        ("world_map_category_reward", "Reward", 2), ("task", "Task_reward", 2),
        ("activity_conf_continue_login_reward", "Reward", MostRewards), ("activity_conf_first_pay", "Reward", MostRewards),
        ("activity_conf_month_sign_reward", "Reward", 1), ("activity_conf_newyear_mark", "Reward", 1), ("letter", "Reward", 3),
    ];

    public static void Run(RuleSources sources, Report report)
    {
        var gifts = sources["gift"].Select(row => row["Gift_code"]).ToHashSet();
        foreach (var (table, column, most) in rewards)
            foreach (var row in sources[table]) Amounts(row, column, code => counters.Contains(code) || gifts.Contains(code), most, report);

        foreach (var table in (string[])["knight_level", "knight_awaken"])
            foreach (var row in sources[table])
            {
                // Gifts are left out on purpose of this test: a need that names one is reported.
                Amounts(row, "Need", code => counters.Contains(code) || thresholds.Contains(code), MostRewards, report);
                if (!row["Need"].Contains("gold:", StringComparison.Ordinal)) report.Error(row, "Need", "always has a price in gold");
            }

        // Packs take counters only, so a gift code that would pass as a reward is an error here.
        foreach (var row in sources["sales_goods"].Where(row => !counters.Contains(row["Goods_code"])))
            report.Error(row, "Goods_code", $"A pack can't hold {row["Goods_code"]}, only {string.Join(", ", counters)}");

        // The knight's own code brings him; any other skin would come without its owner.
        var knights = sources["knight"].Select(row => row["Knight_code"]).ToHashSet();
        foreach (var row in sources["exchange"].Where(row => !counters.Contains(row["Goods_code"]) && !gifts.Contains(row["Goods_code"]) && !knights.Contains(row["Goods_code"])))
            report.Error(row, "Goods_code", $"Nobody can own {row["Goods_code"]}");
    }

    /// <summary>
    /// An empty cell splits into one empty entry and is reported, so each checked row needs an
    /// amount. A ";" at the end adds an empty entry too, which also counts towards the limit.
    /// </summary>
    private static void Amounts(Row row, string column, Func<string, bool> isKnown, int most, Report report)
    {
        var entries = row[column].Split(';');
        if (entries.Length > most) report.Error(row, column, $"has {entries.Length} entries, and there is room for {most}");
        foreach (var entry in entries)
        {
            // NumberStyles.None takes digits only, so "gold:0", "gold:-5" and "gold: 5" all fail.
            // The code is judged only once the form is right, which gives one error per entry at
            // most.
            if (entry.Split(':') is not [var code, var text] || !int.TryParse(text, NumberStyles.None, null, out var count) || count == 0)
                report.Error(row, column, $"\"{entry}\" is no code:count");
            else if (!isKnown(code)) report.Error(row, column, $"Nobody can own {code}");
        }
    }
}
