namespace Orvane.Rules;

/// <summary>Offers that can be shown, bought and delivered.</summary>
internal static class ShopCheck
{
    private const string Crystals = "2";
    private const string Unlimited = "0";

    /// <summary>
    /// The numbers are minimums: a table with 30 rows where 31 are needed is reported, a longer one
    /// passes.
    /// </summary>
    private static readonly (string Table, int Rows)[] counts =
    [
        ("activity_conf_continue_login_reward", 7), ("activity_conf_month_sign_reward", 31), ("activity_conf_first_pay", 7), ("activity_conf_newyear_mark", 7),
        ("pay", 3), ("task", 8),
    ];

    public static void Run(RuleSources sources, Report report)
    {
        foreach (var (table, rows) in counts)
            if (sources[table].Count < rows) report.Error($"tables/{table}.csv", 1, "", $"has {sources[table].Count} rows and needs {rows}");

        foreach (var slot in Enumerable.Range(1, 6))
        {
            var offers = sources["exchange"].FindAll(row => row["Type"] == $"{slot}");
            if (offers.Sum(row => row.Number("Rate", report)) != 10_000) report.Error("tables/exchange.csv", offers.FirstOrDefault()?.Line ?? 1, "Rate", $"The rates of type {slot} don't make 10000");
        }

        foreach (var pack in sources["sales"])
        {
            if (!pack["Code"].StartsWith("TH", StringComparison.Ordinal)) report.Error(pack, "Code", "begins with TH");
            if (pack.Number("Limit_num", report) is < 1 or > 10) report.Error(pack, "Limit_num", "is 1 to 10");
            // The game doesn't count what is paid with crystals, and would wait for ever at the refusal.
            if (pack["Cost_type"] == Crystals && pack["Limit_type"] != Unlimited) report.Error(pack, "Limit_type", "is 0 for packs that cost crystals");
            var times = new[] { pack["Up_time"], pack["Down_time"] };
            // "0" is no date, so a pack with "0" on one side and a date on the other fails both
            // tests and gets one error for the pair.
            if (!Array.TrueForAll(times, time => time == "0") && !Array.TrueForAll(times, time => DateTime.TryParse(time, out _))) report.Error(pack, "Down_time", "Both times are 0 or both are dates");
            if (!sources["sales_goods"].Exists(row => row["Code"] == pack["Code"])) report.Error(pack, "Code", "holds nothing");
        }

        // Prices are compared as text, so the cell has to be written just as Costs.MonthCard
        // prints.
        foreach (var card in sources["items"].Where(static row => row["Code"] == "vip_month" && row["Price"] != $"{Costs.MonthCard}"))
            report.Error(card, "Price", $"The activity centre sells the same card for {Costs.MonthCard}");

        foreach (var item in (string[])["3", "4", "5"])
            if (!sources["items"].Exists(row => row["Item_id"] == item)) report.Error("tables/items.csv", 1, "Item_id", $"{item} is missing: battles sell it");

        // An event whose Rate is empty or "0" doesn't count, so a type with only such events is
        // reported. Type 4 is exempt and may have none.
        foreach (var kind in sources["event_type"].Where(row => row["Event_id"] != "4"))
            if (!sources["event"].Exists(row => row["Event_type"] == kind["Event_id"] && row["Rate"] is not ("" or "0"))) report.Error(kind, "Event_id", "No event of this type ever happens");
    }
}
