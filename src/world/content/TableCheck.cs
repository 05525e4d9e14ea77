using System.Text.RegularExpressions;

namespace Orvane.World;

/// <summary>
/// Reads the rule tables as client and world will read them, and names every slip with its table, row and column.
/// </summary>
internal sealed partial class TableCheck
{
    private const int Size = 8;
    private const int StarRewards = 3;

    private static readonly string[] elementGoals = ["fuwen", "grow", "huifu", "teshu", "xialuo", "xiangyu", "zuidiceng", "guoshi"];
    private static readonly string[] alwaysNeeded = ["1", "2", "3", "4", "5", "6", "8", "9", "3122", "1007", "1008", "1009", "1010", "1011"];

    private static readonly string[] deeds =
    [
        "level_clear", "level_water_clear", "level_light_clear", "level_fire_clear", "level_soil_clear", "level_wind_clear", "gen_skill_ball", "gen_super_skill_ball",
        "kill_enemy", "appointment_special_amount", "appointment_special_one", "appointment_move", "power_cost", "friend_coin_cost",
        "item_reset_cost", "item_hammer_cost", "item_wand_cost", "knight_intimacy_up",
    ];

    private readonly RuleModelVO rules;
    private readonly MapInfoVO maps;
    private readonly List<string> faults = [];
    private readonly HashSet<string> skins;
    private readonly HashSet<string> knights;
    private readonly HashSet<string> gifts;
    private readonly HashSet<string> balls;
    private readonly HashSet<string> enemies;

    private TableCheck(Tables tables)
    {
        (rules, maps) = (tables.All, tables.Maps);
        skins = Codes(rules.Conf_knight_skins!.Where(static row => row.Flag == 1).Select(static row => row.Skin_code));
        knights = Codes(rules.Conf_knights!.Select(static row => row.Knight_code));
        gifts = Codes(rules.Conf_gifts!.Select(static row => row.Gift_code));
        balls = Codes(rules.Conf_hinders!.Select(static row => row.Code));
        enemies = Codes(rules.Conf_enemys!.Select(static row => row.Enemy_id));
    }

    public static IReadOnlyList<string> Faults(Tables tables)
    {
        if (typeof(RuleModelVO).GetProperties().FirstOrDefault(table => table.GetValue(tables.All) is null) is { } missing) return [$"{missing.Name} is missing."];

        var check = new TableCheck(tables);
        check.CheckKnights();
        check.CheckSkins();
        check.CheckTalks();
        check.CheckLevels();
        check.CheckBoards();
        check.CheckMap();
        check.CheckShop();
        check.CheckDates();
        check.CheckActivities();
        return check.faults;
    }

    [GeneratedRegex("^SKBoy[0-9]{3}$")]
    private static partial Regex KnightCode { get; }

    [GeneratedRegex(@"^(510\d?|511\d?|513\d?|512=[1-5]|517=\d|514=\d+;\d+|515)?$")]
    private static partial Regex Skill { get; }

    [GeneratedRegex(@"^(520=\d+;\d+|52[23]=\d?|526=\d|530=\d?|529=\d;\d?|531=\d|525=\d+;\d+|528)?$")]
    private static partial Regex SecondSkill { get; }

    private static HashSet<string> Codes(IEnumerable<string?> codes) => [.. codes.OfType<string>()];

    private static bool IsNumber(string? text, int least = 0) => int.TryParse(text, out var number) && number >= least;

    private static bool IsRising(IEnumerable<int> numbers) => numbers.Zip(numbers.Skip(1)).All(static pair => pair.First < pair.Second);

    /// <summary>Goes through a table, row by row. A check that fails names the column that it reads.</summary>
    private void Each<T>(IEnumerable<T>? rows, string table, Action<T, Action<bool, string>> check)
    {
        var number = 0;
        foreach (var row in rows!)
        {
            var here = number++;
            check(row, (isRight, what) =>
            {
                if (!isRight) faults.Add($"{table}, row {here}: {what}");
            });
        }
    }

    private void Want(bool isRight, string what)
    {
        if (!isRight) faults.Add(what);
    }

    private bool IsNeed(string? need, params string[] names) => TryRead(need, out var list) && list.Count > 0 && list.TrueForAll(one => names.Contains(one.Code) || Goods.IsCounter(one.Code));

    private bool IsReward(string? reward, int most = int.MaxValue, bool withSkins = false) => TryRead(reward, out var list) && list.Count > 0 && list.Count <= most
        && list.TrueForAll(one => one.Count > 0 && (Goods.IsCounter(one.Code) || gifts.Contains(one.Code) || Goods.IsPicture(one.Code) || (withSkins && skins.Contains(one.Code))));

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

    private void CheckKnights()
    {
        Want(knights.Contains(Tables.Goddess), "knight: GG001 is missing.");
        Each(rules.Conf_knights, "knight", (row, want) =>
        {
            want(row.Knight_code == Tables.Goddess || KnightCode.IsMatch(row.Knight_code ?? ""), $"Knight_code \"{row.Knight_code}\" is neither GG001 nor SKBoy and three digits.");
            want(row.Diagrams_type is >= 1 and <= 5, "Diagrams_type is no element.");
            want(row.Constellation_type is >= 0 and <= 11, "Constellation_type is no sign.");
            want(row.Quality is >= 0 and <= 2, "Quality is not 0 to 2.");
            want(skins.Contains(row.Knight_code!), "there is no default skin with the code of the knight.");
            if (row.Knight_code == Tables.Goddess) return;

            var steps = rules.Conf_knight_intimacys!.Where(step => step.Knight_code == row.Knight_code).OrderBy(static step => step.Level).ToList();
            want(steps.Select(static step => step.Level).SequenceEqual(Enumerable.Range(0, Tables.TopIntimacy)) && IsRising(steps.Select(static step => step.Need)), "knight_intimacy has not four rising rows for him.");
        });
        Want(Enumerable.Range(0, 101).All(mood => rules.Conf_moods!.Exists(row => row.Min_value <= mood && mood <= row.Max_value)), "mood: the rows don't cover 0 to 100.");
        Each(rules.Conf_gifts, "gift", (row, want) =>
        {
            want((row.Knight_code ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).All(knights.Contains), "Knight_code names nobody.");
            want(row.Gift_code?.AsSpan().ContainsAny("_:;,|") == false, "Gift_code holds a sign that the client cuts at.");
        });
        Each(rules.Conf_activity_knights, "activity_knight", (row, want) =>
            want(rules.Conf_knights!.Exists(knight => knight.Knight_code == row.Knight_code && knight.Diagrams_type == row.Diagrams_type), "Knight_code and Diagrams_type fit no knight."));
        Want(Enumerable.Range(2, 4).All(element => rules.Conf_activity_knights!.Exists(row => row.Diagrams_type == element)), "activity_knight: the tower needs a knight of each element from 2 to 5.");
    }

    private void CheckSkins()
    {
        var levels = rules.Conf_knight_levels!.ToLookup(static row => row.Key_id);
        var awakenings = rules.Conf_knight_awakens!.ToLookup(static row => row.Key_id);
        Each(rules.Conf_knight_skins, "knight_skin", (row, want) =>
        {
            want(knights.Contains(row.Role_code!) && row.Skin_code!.StartsWith(row.Role_code!, StringComparison.Ordinal), "Skin_code does not begin with the code of a knight in Role_code.");
            want(int.TryParse(row.Effect, out _), "Effect is no whole number.");
            want(string.IsNullOrEmpty(row.Exchange_need) || (TryRead(row.Exchange_need, out var price) && price is [{ Code: Goods.Brand, Count: > 0 }]), "Exchange_need is not brand:n.");
            want(row.Quality is >= 0 and <= 2, "Quality is not 0 to 2.");
            if (row.Flag != 1) return;

            for (var level = 1; level <= Tables.TopLevel; level++) want(levels.Contains($"{row.Skin_code}_{level}"), $"knight_level has no {row.Skin_code}_{level}.");
            for (var awakening = 0; awakening <= Tables.TopAwakening; awakening++) want(awakenings.Contains($"{row.Skin_code}_{awakening}"), $"knight_awaken has no {row.Skin_code}_{awakening}.");
        });
        Each(rules.Conf_knight_levels, "knight_level", (row, want) => want(IsNeed(row.Need) && row.Need!.Contains("gold:", StringComparison.Ordinal), $"Need \"{row.Need}\" is no price with gold."));
        Each(rules.Conf_knight_awakens, "knight_awaken", (row, want) =>
        {
            want(skins.Contains(row.Knight_code!), "Knight_code is no skin.");
            want(rules.Conf_knight_skills!.Exists(skill => skill.Skill_code == row.Skill_code), $"Skill_code \"{row.Skill_code}\" has no row in knight_skill.");
            want(row.Knight_code?.StartsWith(Tables.Goddess, StringComparison.Ordinal) == true ? IsNeed(row.Need, "favor_all") : IsNeed(row.Need, "meet_time", "favor_lv"), $"Need \"{row.Need}\" is no price.");
        });
        Each(rules.Conf_knight_skills, "knight_skill", (row, want) =>
        {
            want(Skill.IsMatch(row.Effect ?? ""), $"Effect \"{row.Effect}\" is no skill.");
            want(SecondSkill.IsMatch(row.Att_effect ?? ""), $"Att_effect \"{row.Att_effect}\" is no skill.");
        });
    }

    private void CheckTalks()
    {
        var lines = rules.Conf_daily_dialogues!.ToLookup(static row => row.Knight_code);
        var lineIds = Codes(rules.Conf_daily_dialogues!.Select(static row => row.Id));
        var talks = rules.Conf_dialogues!.ToLookup(static row => row.Knight_code);
        var talkIds = Codes(rules.Conf_dialogues!.Select(static row => row.Id));
        foreach (var knight in knights.Where(static code => code != Tables.Goddess))
        {
            // Light knights never fight, so they have nothing to say in a battle.
            var fights = rules.Conf_knights!.Exists(row => row.Knight_code == knight && row.Diagrams_type != 1);
            for (var type = 1; type <= 6; type++) Want((type == 2 && !fights) || lines[knight].Any(row => row.Flag == 1 && row.Type == type && (type != 1 || row.Unlock_need == "0")), $"daily_dialogue: {knight} has no line of type {type} that is always open.");
            Want(lineIds.Contains($"{knight}_Gift"), $"daily_dialogue: {knight}_Gift is missing.");
            Want(talks[knight].Any(static row => row is { Flag: 1, Can_select: 1 }), $"dialogue: {knight} has no talk with a choice, which every date needs.");
            for (var level = 1; level <= Tables.TopIntimacy; level++) Want(rules.Conf_small_theaters!.Exists(row => row.Flag == 1 && row.Knight_code == knight && row.Level == $"{level}"), $"small_theater: {knight} has no theater {level}.");
        }

        Want(lines[Tables.Goddess].Any(static row => row.Type == 2), "daily_dialogue: GG001 has no battle cut-in.");
        Each(rules.Conf_daily_dialogues, "daily_dialogue", (row, want) =>
        {
            want(row.Unlock_need == "0" || talkIds.Contains(row.Unlock_need!), $"Unlock_need \"{row.Unlock_need}\" is neither 0 nor a dialogue.");
            want(row.Content?.StartsWith('#') != true, "Content begins with #.");
            want(row.Type != 1 || row.Sound is { Length: > 0 }, "Sound is missing: the bubble closes with it.");
        });
        Each(rules.Conf_dialogues, "dialogue", (row, want) =>
        {
            want(string.IsNullOrEmpty(row.Sound) || lineIds.Contains(row.Sound), $"Sound \"{row.Sound}\" is no daily_dialogue.");
            want(row.Can_select != 1 || (row.A_select_content is { Length: > 0 } && row.B_select_content is { Length: > 0 }), "a choice needs both answers.");
        });
        Each(rules.Conf_bright_book_cates, "bright_book_cate", (row, want) => want(
            row.Unlock_need?.Split(':') is not [var head, var level] || (IsNumber(level, 1) && (head == "main_level" || (head.EndsWith("_favor_lv", StringComparison.Ordinal) && knights.Contains(head.Split('_')[0])))),
            $"Unlock_need \"{row.Unlock_need}\" is no condition."));
    }

    private void CheckLevels()
    {
        Each(rules.Conf_road_levels, "road_level", (row, want) =>
        {
            want(TryRead(row.Finish_condition, out var goals) && goals.Count is 1 or 2 && goals.DistinctBy(static goal => goal.Code).Count() == goals.Count
                && goals.TrueForAll(static goal => elementGoals.Contains(goal.Code) || goal.Code.Contains('m')), $"Finish_condition \"{row.Finish_condition}\" is not one or two goals.");
            want(row.Max_step == "-1" || IsNumber(row.Max_step, 1), "Max_step is neither -1 nor a number of moves.");
            want(IsNumber(row.Cost_strength), "Cost_strength is no number.");
            want(row.Power_ball?.Split(',') is { Length: 5 } shares && shares.All(static share => IsNumber(share)) && shares.Sum(int.Parse) == 100 && shares.Count(static share => share != "0") >= 2, $"Power_ball \"{row.Power_ball}\" is not five shares of 100.");
            want(row.Star_mark?.Split(',') is { Length: 3 } marks && marks.All(static mark => IsNumber(mark, 1)) && IsRising(marks.Select(int.Parse)), $"Star_mark \"{row.Star_mark}\" is not three rising scores.");
            want(row.Level_bg?.Contains(';') == true, "Level_bg has no second picture.");
            want(Ids(row.Special_item).All(balls.Contains), $"Special_item \"{row.Special_item}\" names no balls.");
            var waves = Ids(row.Monster);
            want(waves.All(enemies.Contains), $"Monster \"{row.Monster}\" names no enemies.");
            foreach (var goal in goals.Where(static goal => !elementGoals.Contains(goal.Code)))
                want(waves.Count(id => rules.Conf_enemys!.Find(enemy => enemy.Enemy_id == id)?.Enemy_type == goal.Code) >= goal.Count, $"Monster has fewer than {goal}.");
        });
        Each(rules.Conf_activity_levels, "activity_level", (row, want) =>
        {
            want(row.Level_code >= 1 && row.Level_code <= rules.Conf_road_levels!.Count, "Level_code is no level.");
            want(Ids(row.Enemy).All(enemies.Contains), $"Enemy \"{row.Enemy}\" names no enemies.");
        });
        Each(rules.Conf_enemys, "enemy", (row, want) =>
        {
            want(IsNumber(row.Hp, 1), "Hp is no number.");
            want(row.Immuneattr is null or "" or "1" or "2" or "3" or "4" or "5", "Immuneattr is no element.");
            want(row.Enemy_type?.Contains('m') == true, "Enemy_type holds no m.");
            want(string.IsNullOrEmpty(row.Skill_id) || rules.Conf_enemy_skills!.Exists(skill => skill.Skill_id == row.Skill_id), "Skill_id has no row in enemy_skill.");
        });
        Each(rules.Conf_enemy_skills, "enemy_skill", (row, want) => want(row.Hinder_id == "shihua" || balls.Contains(row.Hinder_id!), "Hinder_id is nothing that can lie on the board."));
        Each(rules.Conf_drops, "drop", (row, want) =>
        {
            want(row.Fail_drop is null or "" || IsReward(row.Fail_drop, 4), "Fail_drop is no reward.");
            foreach (var drop in new[] { row.Repeat_success_drop, row.Success_drop })
            {
                want(drop is null or "" || IsReward(drop), $"\"{drop}\" is no reward.");
                var codes = TryRead(drop, out var list) ? list.Select(static one => one.Code).ToHashSet() : [];
                if (row.Gold3 > 0) codes.Add(Goods.Gold);
                want(codes.Count + (row.Stone3 > 0 ? 1 : 0) <= 4, "with gold and stones there are more than four rewards.");
            }
        });
        Want(Enumerable.Range(1, rules.Conf_road_levels!.Count).All(level => rules.Conf_drops!.Exists(row => row.Level_code == $"{level}")), "drop: there is not a row for every level.");
        Each(rules.Conf_tasks, "task", (row, want) =>
        {
            want(TryRead(row.Task_con, out var wanted) && wanted is [{ Count: > 0 }] && deeds.Contains(wanted[0].Code), $"Task_con \"{row.Task_con}\" is no task.");
            want(IsReward(row.Task_reward), "Task_reward is no reward.");
        });
    }

    private static string[] Ids(string? text) => (text ?? "").Split([';', ':'], StringSplitOptions.RemoveEmptyEntries);

    private void CheckBoards()
    {
        foreach (var code in alwaysNeeded) Want(balls.Contains(code), $"hinder: {code} is missing.");
        Each(rules.Conf_hinders, "hinder", (row, want) =>
        {
            want(row.Relive_id is null or "" or "0", "Relive_id is not 0.");
            want(IsNumber(row.Blood), "Blood is no number.");
            want(row.Type is null or "" or "0" or "1" or "2" or "4" or "5" or "6" or "7", "Type is no layer.");
        });
        foreach (var (name, layer) in typeof(MapInfoVO).GetProperties().Select(layer => (layer.Name, (Dictionary<int, List<List<string>>>?)layer.GetValue(maps))))
        {
            for (var level = 1; level <= rules.Conf_road_levels!.Count; level++)
            {
                if (layer?.GetValueOrDefault(level) is not { } board || board.Count != Size || board.Exists(static row => row.Count != Size))
                    Want(false, $"GameMap, {name}: level {level} has no board of eight by eight.");
                else if (board.SelectMany(static row => row).FirstOrDefault(id => id != "0" && !balls.Contains(id)) is { } unknown)
                    Want(false, $"GameMap, {name}: level {level} names {unknown}, which has no row in hinder.");
            }
        }
    }

    private void CheckMap()
    {
        var parts = rules.Conf_world_map_categorys!;
        var next = 1;
        Each(parts, "world_map_category", (row, want) =>
        {
            if (row is { Start_level: 0, End_level: 0 }) want(row == parts[^1], "only the last part can be coming soon.");
            else want(row.Start_level == next && row.End_level >= next, $"Start_level is not {next}.");
            next = row.End_level + 1;
        });
        foreach (var chapter in parts.Where(static part => part.End_level > 0).Select(static part => part.Cate_id).Distinct())
        {
            var rewards = rules.Conf_world_map_category_rewards!.FindAll(row => row.Cate_id == chapter);
            Want(rewards.Count == StarRewards && IsRising(rewards.Select(static row => row.Star)) && rewards.TrueForAll(row => IsReward(row.Reward, 2)), $"world_map_category_reward: chapter {chapter} has not three rising rows of two rewards at most.");
        }

        var scenes = rules.Conf_storys!.Select(static row => (row.Level_id, row.Is_after)).ToList();
        var runs = scenes.Where((scene, i) => i == 0 || scenes[i - 1] != scene).ToList();
        Want(runs.Distinct().Count() == runs.Count, "story: the lines of a scene don't stand together.");
        Want(rules.Conf_storys!.Count(static row => row is { Level_id: "0", Is_after: "1", Effect_id2: "setPlayerName" }) == 1, "story: the opening (level 0, after) has not one line with setPlayerName.");
    }

    private void CheckShop()
    {
        Each(rules.Conf_itemss, "items", (row, want) =>
        {
            want(row.Cost_type is Shop.ForMoney or Shop.ForCrystals && row is { Num: > 0, Price: > 0 }, "Cost_type, Num and Price are no offer.");
            want(row.Code == "vip_month" || Goods.IsCounter(row.Code!) || gifts.Contains(row.Code!), $"Code \"{row.Code}\" is no item.");
            want(!rules.Conf_pays!.Exists(pay => pay.Id == row.Id), "Id is a pay's, too.");
        });
        foreach (var (id, code) in new[] { (3, "item_reset"), (4, "item_hammer"), (5, "item_wand") })
            Want(rules.Conf_itemss!.Exists(row => row.Item_id == id && row.Code == code && row.Cost_type == Shop.ForCrystals), $"items: Item_id {id} is not {code} for crystals.");
        Each(rules.Conf_saless, "sales", (row, want) =>
        {
            want(row.Code?.StartsWith("TH", StringComparison.Ordinal) == true, "Code does not begin with TH.");
            want(row.Cost_type == Shop.ForMoney || row.Limit_type == 0, "a pack for crystals can't be limited.");
            want(row.Limit_num is >= 1 and <= 10 && (row.Limit_type != 0 || row.Limit_num == 10), "Limit_num is not 1 to 10, or 10 without a limit.");
            want((row.Up_time, row.Down_time) is ("0", "0") || Times.Read(row.Up_time) > Times.Never && Times.Read(row.Down_time) > Times.Read(row.Up_time), $"Up_time and Down_time are neither 0 nor two times ({Times.Form}).");
            want(rules.Conf_sales_goodss!.Exists(goods => goods.Code == row.Code), "the pack is empty.");
        });
        Each(rules.Conf_sales_goodss, "sales_goods", (row, want) => want(Goods.IsCounter(row.Goods_code!) && row.Goods_num > 0, $"Goods_code \"{row.Goods_code}\" can't lie in a pack."));
        Each(rules.Conf_exchanges, "exchange", (row, want) =>
            want(Goods.IsCounter(row.Goods_code!) || gifts.Contains(row.Goods_code!) || (knights.Contains(row.Goods_code!) && row.Goods_code != Tables.Goddess), $"Goods_code \"{row.Goods_code}\" is neither item nor knight."));
        for (var slot = 1; slot <= ExchangeGoods.Slots; slot++)
            Want(rules.Conf_exchanges!.Where(row => row.Flag == 1 && row.Type == slot).Sum(static row => row.Rate) == ExchangeGoods.AllRates, $"exchange: the Rates of slot {slot} don't sum to {ExchangeGoods.AllRates}.");
    }

    private void CheckDates()
    {
        Each(rules.Conf_events, "event", (row, want) =>
        {
            want(row.Quality is >= 1 and <= 3, "Quality is not 1 to 3.");
            want(row.Event_type is >= 1 and <= 3, "Event_type is not 1 to 3: the client makes the fetter by itself.");
            want(row.Event_type != 1 || IsReward(row.Reward, 1), $"Reward \"{row.Reward}\" is not one reward.");
            want(row.Event_type != 2 || (TryRead(row.Reward, out var picture) && picture.Count == 1), $"Reward \"{row.Reward}\" is not a picture's code and a count.");
        });
        for (var type = 1; type <= 2; type++)
            Want(Enumerable.Range(1, 3).All(quality => rules.Conf_events!.Exists(row => row.Event_type == type && row.Quality == quality)), $"event: type {type} has not all three qualities.");
        Want(gifts.Count >= 3, "gift: a date's shop offers three.");
    }

    private void CheckActivities()
    {
        Want(rules.Tb_activity_conf_continue_login_rewards!.Count == 7, "continue_login_reward: there are not 7 rows.");
        Each(rules.Tb_activity_conf_continue_login_rewards, "continue_login_reward", (row, want) => want(IsReward(row.Reward, withSkins: true), $"Reward \"{row.Reward}\" is no reward."));
        Want(rules.Tb_activity_conf_first_pays!.Count >= 7 && IsRising(rules.Tb_activity_conf_first_pays.Skip(1).Select(static row => row.Amount)), "first_pay: there are not a first payment and six rising steps.");
        Each(rules.Tb_activity_conf_first_pays, "first_pay", (row, want) => want(IsReward(row.Reward, withSkins: true), $"Reward \"{row.Reward}\" is no reward."));
        Want(rules.Tb_activity_conf_month_sign_rewards!.Count == 31, "month_sign_reward: there are not 31 rows.");
        Each(rules.Tb_activity_conf_month_sign_rewards, "month_sign_reward", (row, want) => want(IsReward(row.Reward, 1, withSkins: true), $"Reward \"{row.Reward}\" is not one reward."));
        Want(rules.Tb_activity_conf_newyear_marks!.Count >= 7 && rules.Tb_activity_conf_newyear_marks[0].Mark == 500 && IsRising(rules.Tb_activity_conf_newyear_marks.Select(static row => row.Mark)), "newyear_mark: there are not seven rows rising from 500.");
        Each(rules.Tb_activity_conf_newyear_marks, "newyear_mark", (row, want) => want(IsReward(row.Reward, 1, withSkins: true), $"Reward \"{row.Reward}\" is not one reward."));
    }
}
