/*
 * Holds the tables against what the world's rules take for granted and gathers a line of text for
 * each breach; the program prints them and doesn't start. Faults first makes sure that no table is
 * null, which all later steps rely on, then creates a check with its sets of skin and gift codes
 * and sends it through five groups of tables. Each and Want turn a condition that fails into a
 * line in the shared list. A fault doesn't stop the checks behind it, so one run shows them
 * together.
 */
namespace Orvane.World;

/// <summary>
/// Looks for rows that would let the world's own rules down, and names each with its table, row and column. What only the client shows is
/// checked where the tables are made.
/// </summary>
internal sealed class TableCheck
{
    /// <summary>
    /// The codes that a task's Task_con may name. CheckLevels reports any other, so a new kind of
    /// deed has to be entered here or in Battles.Deeds before a task can ask for it.
    /// </summary>
    private static readonly string[] deeds =
    [
        .. Battles.Deeds, "appointment_special_amount", "appointment_special_one", "appointment_move", "power_cost", "friend_coin_cost",
        "item_reset_cost", "item_hammer_cost", "item_wand_cost", "knight_intimacy_up",
    ];

    private readonly RuleModelVO rules;
    private readonly List<string> faults = [];
    /// <summary>
    /// Only skins with Flag 1, so a knight or a reward that relies on one with another flag is a
    /// fault.
    /// </summary>
    private readonly HashSet<string> skins;
    private readonly HashSet<string> gifts;

    /// <summary>
    /// Reads two tables without asking for null, so it may run only after the search in Faults.
    /// </summary>
    private TableCheck(RuleModelVO rules)
    {
        this.rules = rules;
        skins = [.. rules.Conf_knight_skins!.Where(static row => row.Flag == 1).Select(static row => row.Skin_code!)];
        gifts = [.. rules.Conf_gifts!.Select(static row => row.Gift_code!)];
    }

    public static IReadOnlyList<string> Faults(Tables tables)
    {
        // Goes through the properties by reflection, so a table added to RuleModelVO is covered
        // without a change here. It names the first missing one and leaves at once, because the
        // checks below would throw on null.
        if (typeof(RuleModelVO).GetProperties().FirstOrDefault(table => table.GetValue(tables.All) is null) is { } missing) return [$"{missing.Name} is missing."];

        var check = new TableCheck(tables.All);
        check.CheckKnights();
        check.CheckLevels();
        check.CheckShop();
        check.CheckDates();
        check.CheckActivities();
        return check.faults;
    }

    private static bool IsNumber(string? text, int least = 0) => int.TryParse(text, out var number) && number >= least;

    /// <summary>
    /// Turns the FormatException of Amount.List into false, so that unreadable text becomes a fault
    /// with its row and doesn't end the whole check.
    /// </summary>
    private static bool TryRead(string? text, out List<Amount> list)
    {
        try
        {
            list = Amount.List(text);
            return true;
        }
        catch (FormatException)
        {
            list = [];
            return false;
        }
    }

    /// <summary>
    /// At least one amount, each a counter or one of the thresholds that the caller names. Unlike
    /// in a reward, 0 is allowed: the awakening 0 in SmallContent asks for "meet_time:0".
    /// </summary>
    private static bool IsPrice(string? need, params string[] thresholds) =>
        TryRead(need, out var list) && list.Count > 0 && list.TrueForAll(one => one.Count >= 0 && (Goods.IsCounter(one.Code) || thresholds.Contains(one.Code)));

    /// <summary>
    /// One bad amount spoils the whole reward, and a count of 0 is bad. Skins pass only where the
    /// caller allows them, as the exchange and the activities do.
    /// </summary>
    private bool IsReward(string? reward, bool withSkins = false) => TryRead(reward, out var list) && list.Count > 0
        && list.TrueForAll(one => one.Count > 0 && (Goods.IsCounter(one.Code) || gifts.Contains(one.Code) || Goods.IsPicture(one.Code) || (withSkins && skins.Contains(one.Code))));

    /// <summary>Goes through a table, row by row.</summary>
    private void Each<T>(IEnumerable<T>? rows, string table, Action<T, Action<bool, string>> check)
    {
        // The number counts from 0 over the rows handed in. Where the caller has filtered the
        // table, as CheckKnights does, it is the place among the rows that are left.
        foreach (var (number, row) in rows!.Index()) check(row, (isRight, what) => Want(isRight, $"{table}, row {number}: {what}"));
    }

    private void Want(bool isRight, string what)
    {
        // The text has been put together by now even for a right row, so building it must not fail
        // on any row.
        if (!isRight) faults.Add(what);
    }

    private void CheckKnights()
    {
        // Lookups, as a dictionary would throw on a Key_id that occurs twice.
        var levels = rules.Conf_knight_levels!.ToLookup(static row => row.Key_id);
        var awakenings = rules.Conf_knight_awakens!.ToLookup(static row => row.Key_id);
        Want(skins.Contains(Tables.Goddess), "knight_skin: GG001 is missing.");
        // The goddess is left out: these checks ask for intimacy steps and talks, and SmallContent
        // has neither for her.
        Each(rules.Conf_knights!.Where(static row => row.Knight_code != Tables.Goddess), "knight", (row, want) =>
        {
            want(skins.Contains(row.Knight_code!), $"{row.Knight_code} has no skin of that code.");
            want(rules.Conf_knight_intimacys!.Count(step => step.Knight_code == row.Knight_code) == Limits.TopIntimacy, $"{row.Knight_code} has not four rows in knight_intimacy.");
            want(rules.Conf_dialogues!.Exists(talk => talk is { Flag: 1, Can_select: 1 } && talk.Knight_code == row.Knight_code), $"{row.Knight_code} has no talk with a choice, which every date needs.");
        });
        Each(rules.Conf_knight_skins!.Where(static row => row.Flag == 1), "knight_skin", (row, want) =>
        {
            want(rules.Conf_knights!.Exists(knight => knight.Knight_code == row.Role_code), $"Role_code \"{row.Role_code}\" is nobody.");
            want(int.TryParse(row.Effect, out _), $"Effect \"{row.Effect}\" is no whole number.");
            want(row.Quality is >= 0 and <= 2, "Quality is not 0 to 2.");
            want(string.IsNullOrEmpty(row.Exchange_need) || IsPrice(row.Exchange_need), $"Exchange_need \"{row.Exchange_need}\" is no price.");
            for (var level = 1; level <= Limits.TopLevel; level++) want(levels.Contains($"{row.Skin_code}_{level}"), $"knight_level has no {row.Skin_code}_{level}.");
            for (var awakening = 0; awakening <= Limits.TopAwakening; awakening++) want(awakenings.Contains($"{row.Skin_code}_{awakening}"), $"knight_awaken has no {row.Skin_code}_{awakening}.");
        });
        Each(rules.Conf_knight_levels, "knight_level", (row, want) => want(IsPrice(row.Need), $"Need \"{row.Need}\" is no price."));
        // Skins count as the goddess's when their code begins with hers. Hers may ask for
        // favor_all, the others for meet_time or favor_lv, and neither for the other's.
        Each(rules.Conf_knight_awakens, "knight_awaken", (row, want) =>
            want(row.Knight_code!.StartsWith(Tables.Goddess, StringComparison.Ordinal) ? IsPrice(row.Need, "favor_all") : IsPrice(row.Need, "meet_time", "favor_lv"), $"Need \"{row.Need}\" is no price."));
        // Range takes a start and a count, so this asks for 2, 3, 4 and 5.
        Want(Enumerable.Range(2, 4).All(element => rules.Conf_activity_knights!.Exists(row => row.Diagrams_type == element && skins.Contains(row.Knight_code!))), "activity_knight: the tower needs a knight of each element from 2 to 5.");
    }

    private void CheckLevels()
    {
        Each(rules.Conf_road_levels, "road_level", (row, want) =>
        {
            want(TryRead(row.Finish_condition, out var goals) && goals.Count > 0, $"Finish_condition \"{row.Finish_condition}\" is no goal.");
            want(row.Max_step == "-1" || IsNumber(row.Max_step, 1), $"Max_step \"{row.Max_step}\" is neither -1 nor a number of moves.");
            want(IsNumber(row.Cost_strength), $"Cost_strength \"{row.Cost_strength}\" is no number.");
            want(row.Power_ball?.Split(',') is { Length: 5 } shares && shares.All(static share => IsNumber(share)), $"Power_ball \"{row.Power_ball}\" is not five shares.");
            want(row.Star_mark?.Split(',') is { Length: 3 } marks && marks.All(static mark => IsNumber(mark, 1)), $"Star_mark \"{row.Star_mark}\" is not three scores.");
        });
        // Takes the levels as numbered from 1 without a gap, so that their count is also the last
        // of them.
        Each(rules.Conf_activity_levels, "activity_level", (row, want) => want(row.Level_code >= 1 && row.Level_code <= rules.Conf_road_levels!.Count, $"Level_code {row.Level_code} is no level."));
        Each(rules.Conf_drops, "drop", (row, want) =>
        {
            foreach (var drop in new[] { row.Fail_drop, row.Repeat_success_drop, row.Success_drop }) want(string.IsNullOrEmpty(drop) || IsReward(drop), $"\"{drop}\" is no reward.");
        });
        Each(rules.Conf_tasks, "task", (row, want) =>
        {
            // The pattern wants exactly one amount above 0: "level_clear:50" passes, two amounts
            // don't. It stands before wanted[0], which would throw on an empty list.
            want(TryRead(row.Task_con, out var wanted) && wanted is [{ Count: > 0 }] && deeds.Contains(wanted[0].Code), $"Task_con \"{row.Task_con}\" is no task.");
            want(IsReward(row.Task_reward), $"Task_reward \"{row.Task_reward}\" is no reward.");
        });
        Each(rules.Conf_world_map_category_rewards, "world_map_category_reward", (row, want) => want(IsReward(row.Reward), $"Reward \"{row.Reward}\" is no reward."));
    }

    private void CheckShop()
    {
        Each(rules.Conf_itemss, "items", (row, want) =>
        {
            want(row is { Num: > 0, Price: > 0 }, "Num and Price are no offer.");
            // The monthly card is let through by name; any other code is tried as a reward of one
            // piece.
            want(row.Code == "vip_month" || IsReward($"{row.Code}:1"), $"Code \"{row.Code}\" is no item.");
            want(!rules.Conf_pays!.Exists(pay => pay.Id == row.Id), $"Id {row.Id} is a pay's, too.");
        });
        foreach (var type in new[] { LevelItems.Reset, LevelItems.Hammer, LevelItems.Wand })
            Want(rules.Conf_itemss!.Exists(row => row.Code == Props.CodeOf(type) && row.Cost_type == Shop.ForCrystals), $"items: {Props.CodeOf(type)} can't be had for crystals.");
        Each(rules.Conf_saless, "sales", (row, want) =>
        {
            // Times.Read gives Never for text that it can't read. An unreadable Up_time therefore
            // fails the first comparison, and an unreadable Down_time can't be later than a good
            // Up_time.
            want((row.Up_time, row.Down_time) is ("0", "0") || (Times.Read(row.Up_time) > Times.Never && Times.Read(row.Down_time) > Times.Read(row.Up_time)), $"Up_time and Down_time are neither 0 nor two times ({Times.Form}).");
            want(rules.Conf_sales_goodss!.Exists(goods => goods.Code == row.Code), $"{row.Code} is empty.");
        });
        Each(rules.Conf_sales_goodss, "sales_goods", (row, want) => want(IsReward($"{row.Goods_code}:{row.Goods_num}"), $"Goods_code \"{row.Goods_code}\" can't lie in a pack."));
        Each(rules.Conf_exchanges, "exchange", (row, want) => want(IsReward($"{row.Goods_code}:{row.Goods_num}", withSkins: true), $"Goods_code \"{row.Goods_code}\" is neither item nor knight."));
        // Only rows with Flag 1 count towards the sum, so switching one off means sharing out its
        // Rate among the others of that slot.
        for (var slot = 1; slot <= ExchangeGoods.Slots; slot++)
            Want(rules.Conf_exchanges!.Where(row => row.Flag == 1 && row.Type == slot).Sum(static row => row.Rate) == ExchangeGoods.AllRates, $"exchange: the Rates of slot {slot} don't sum to {ExchangeGoods.AllRates}.");
    }

    private void CheckDates()
    {
        // Only events of type 1 must hold a reward in this form; SmallContent leaves it empty for
        // its shops, type 3.
        Each(rules.Conf_events, "event", (row, want) => want(row.Event_type != 1 || IsReward(row.Reward), $"Reward \"{row.Reward}\" is no reward."));
        for (var type = 1; type <= 3; type++) Want(rules.Conf_events!.Exists(row => row.Event_type == type), $"event: there is none of type {type}.");
        Want(gifts.Count >= 3, "gift: a date's shop offers three.");
    }

    private void CheckActivities()
    {
        Want(rules.Tb_activity_conf_continue_login_rewards!.Count == 7, "continue_login_reward: there are not 7 rows.");
        Want(rules.Tb_activity_conf_month_sign_rewards!.Count == 31, "month_sign_reward: there are not 31 rows.");
        Want(rules.Tb_activity_conf_first_pays!.Count > 1, "first_pay: there are not a first payment and a step.");
        foreach (var (table, rewards) in new (string, IEnumerable<string?>)[]
        {
            ("continue_login_reward", rules.Tb_activity_conf_continue_login_rewards.Select(static row => row.Reward)),
            ("month_sign_reward", rules.Tb_activity_conf_month_sign_rewards.Select(static row => row.Reward)),
            ("first_pay", rules.Tb_activity_conf_first_pays.Select(static row => row.Reward)),
            ("newyear_mark", rules.Tb_activity_conf_newyear_marks!.Select(static row => row.Reward)),
        })
        {
            Each(rewards, table, (reward, want) => want(IsReward(reward, withSkins: true), $"Reward \"{reward}\" is no reward."));
        }
    }
}
