/*
 * Builds in code the tables and boards that Content falls back on when the assets hold none. Rules
 * fills the tables from a few short lists, mainly the knights, the skins and the levels 1 to 30,
 * so that a code in one table is found again in the others; Maps adds a board for each of these
 * levels. The rows have to pass TableCheck, since the program doesn't start a world whose tables
 * have faults. Both methods make new rows and lists at each call, and the static lists are only
 * read.
 */
namespace Orvane.World;

/// <summary>The smallest rules with which every request can be answered: for tests, and for a world without assets.</summary>
public static class SmallContent
{
    /// <summary>
    /// Drops, tower levels, road levels and boards are all counted up to this number, so that none
    /// lacks its partner in another table. The chapters in Conf_world_map_categorys name their
    /// ends, 15 and 30, by hand and have to follow a change.
    /// </summary>
    private const int Levels = 30;
    /// <summary>
    /// Cells along each side of a board, so a layer has 8 rows of 8 ids.
    /// </summary>
    private const int Size = 8;
    private const string Voice = "voice/line";

    /// <summary>
    /// The elements 2 to 5 each occur once because TableCheck wants a tower knight for each of
    /// them; SKBoy009 with element 1 stays out of the tower's table. The order counts as well: it
    /// gives the knights' ids from 2 on, their Constellation_type from 0 on, and who is fond of a
    /// gift: Gift001 takes index 1 % 5 = 1, SKBoy002, and Gift005 wraps to index 0, SKBoy001. A
    /// code must have 8 characters, since Rules cuts the Role_code of a skin to that length.
    /// </summary>
    private static readonly (string Code, string Name, int Element)[] knights =
        [("SKBoy001", "汀舟", 4), ("SKBoy002", "椒生", 2), ("SKBoy003", "石暮", 3), ("SKBoy004", "笛川", 5), ("SKBoy009", "昼寻", 1)];

    /// <summary>
    /// Indexed by element for the price of a knight's level: SKBoy001 has element 4, so level 3
    /// costs "gold:300;water_stone:3". A skin is matched by the beginning of its code, so
    /// SKBoy00102 pays the same. The first two entries are not used for prices: the goddess matches
    /// no knight and gets element 0, SKBoy009 has 1, and both pay gold alone. An element above 5
    /// would read past the end and throw.
    /// </summary>
    private static readonly string[] stones = ["", "gold", "fire_stone", "soil_stone", "water_stone", "wind_stone"];

    /// <summary>
    /// Has to stand below knights: static fields are set in the order of the text, and spreading a
    /// list that is still null would throw. A code begins with that of its wearer, from which Rules
    /// finds the Role_code: "SKBoy00102" becomes "SKBoy001". Its length decides, too, whether it
    /// can be exchanged: only those with 7 or 10 characters, here GG00102, SKBoy00102 and
    /// SKBoy00202, cost "brand:20". Each skin gets its own rows for all levels and awakenings.
    /// </summary>
    private static readonly string[] skins = [Tables.Goddess, "GG00102", .. knights.Select(static knight => knight.Code), "SKBoy00102", "SKBoy00202"];

    /// <summary>
    /// Tables without rows are set to empty lists, since TableCheck reports a null one as missing.
    /// Several numbers are bound by its checks: four steps of intimacy for each knight, 7 login
    /// rewards, 31 sign-in rewards, at least three gifts, and ids of items, here from 103, that no
    /// pay has. Each exchange type has a single row, so its Rate must reach ExchangeGoods.AllRates
    /// alone. Levels count from 1 but awakenings from 0: SKBoy001_2 needs
    /// "gold:500;dawn_stone:3;meet_time:2", while the goddess has favor_all in place of meet_time.
    /// </summary>
    public static RuleModelVO Rules() => new()
    {
        Conf_activity_knights = Rows(knights.Where(static knight => knight.Element > 1), static (knight, id) => new RuleConf_activity_knight { ID = id, Knight_code = knight.Code, Diagrams_type = knight.Element, Rate = 1 }),
        Conf_activity_levels = Rows(Enumerable.Range(1, Levels), static (level, id) => new RuleConf_activity_level { ID = id, Cate_id = 1, Level_code = level, Enemy = "e1" }),
        Conf_bright_book_cates =
        [
            new() { Id = 1, Cate_code = "SMap001", Sort = 1, Unlock_need = "main_level:2", Type = 2, Scene_effect = "0", Flag = 1 },
            new() { Id = 2, Cate_code = "CG001", Sort = 2, Unlock_need = "SKBoy001_favor_lv:4", Type = 1, Scene_effect = "0", Flag = 1 },
            new() { Id = 3, Cate_code = "SMap002", Sort = 3, Unlock_need = "sign", Type = 2, Scene_effect = "0", Flag = 1 },
        ],
        Conf_daily_dialogues = [.. knights.Append((Tables.Goddess, "女神", 1)).SelectMany(DailyLines)],
        Conf_dialogues = [.. knights.SelectMany(Dialogues)],
        Conf_drops = Rows(Enumerable.Range(1, Levels), static (level, id) => new RuleConf_drop
        {
            Id = id,
            Level_code = $"{level}",
            Fail_drop = "gold:20",
            Repeat_success_drop = "gold:50",
            Success_drop = level == 5 ? "gold:600;star_key:1" : "gold:200",
            Gold1 = level == 5 ? 0 : 10,
            Gold2 = level == 5 ? 0 : 20,
            Gold3 = level == 5 ? 0 : 30,
            Stone1 = level == 5 ? 0 : 1,
            Stone2 = level == 5 ? 0 : 2,
            Stone3 = level == 5 ? 0 : 3,
        }),
        Conf_enemys = [new() { ID = 1, Enemy_id = "e1", Hp = "1000", Immuneattr = "", Skill_id = "", Enemy_type = "m6", Round_add_power = "0", Source_name = "Monster001", Skin = "default" }],
        Conf_enemy_skills = [],
        Conf_events =
        [
            .. Enumerable.Range(1, 3).Select(static quality => new RuleConf_event { Id = quality, Code = $"Item{quality}", Event_type = 1, Rate = 4 - quality, Quality = quality, Event_desc = "路边有东西在发光。", Reward = $"gold:{quality * 50}" }),
            .. Enumerable.Range(1, 3).Select(static quality => new RuleConf_event { Id = 3 + quality, Code = $"Heart{quality}", Event_type = 2, Rate = 4 - quality, Quality = quality, Event_desc = "他走慢了一点。", Reward = "heart:1" }),
            .. Enumerable.Range(301, 7).Select(static shop => new RuleConf_event { Id = shop, Code = $"SJ{shop}", Event_type = 3, Rate = 1, Quality = 1, Event_desc = "进去看看？", Reward = "" }),
        ],
        Conf_event_boxs = [],
        Conf_event_types =
        [
            new() { Id = 1, Event_id = 1, Event_name = "item", Rate = 1, Min_num = 10, Max_num = 12 },
            new() { Id = 2, Event_id = 2, Event_name = "heart", Rate = 1, Min_num = 8, Max_num = 10 },
            new() { Id = 3, Event_id = 3, Event_name = "shop", Rate = 1, Min_num = 4, Max_num = 6 },
        ],
        Conf_everydays = [],
        Conf_exchanges =
        [
            .. new[] { "gold", "water_stone", "dawn_stone", "star_key", "Gift001" }.Select(static (code, i) =>
                new RuleConf_exchange { Id = i + 1, Type = i + 1, Goods_code = code, Goods_num = 2, Rate = 10_000, Need = 5, Limit_times = 2, Flag = 1 }),
            new() { Id = 6, Type = 6, Goods_code = "SKBoy004", Goods_num = 1, Rate = 10_000, Need = 30, Limit_times = 0, Flag = 1 },
        ],
        Conf_gifts = Rows(Enumerable.Range(1, 6), static (number, id) => new RuleConf_gift { Id = id, Gift_code = $"Gift{number:000}", Gift_name = $"礼物{number}", Intimacy = 5, Knight_code = knights[number % knights.Length].Code, Knight_intimacy = 12, Flag = 1 }),
        Conf_hinders = Rows(new[] { "1", "2", "3", "4", "5", "6", "8", "9", "3122", "1007", "1008", "1009", "1010", "1011" }, static (code, id) => new RuleConf_hinder
        {
            Id = id,
            Code = code,
            Sprite_name = $"ball{code}",
            Color = code is "6" or "9" ? "0" : code is "8" ? "1;2;3;4;5" : $"{(id % 5) + 1}",
            Blood = "0",
            Type = code is "3122" ? "4" : "0",
            Relive_id = "0",
            Can_fall = "1",
            Can_link = code is "3122" ? "0" : "1",
            Can_collect = code is "3122" ? "1" : "0",
        }),
        Conf_itemss =
        [
            new() { Id = 103, Item_id = 3, Code = "item_reset", Name = "刷新", Num = 1, Cost_type = 2, Price = 30, Item_desc = "" },
            new() { Id = 104, Item_id = 4, Code = "item_hammer", Name = "锤子", Num = 1, Cost_type = 2, Price = 20, Item_desc = "" },
            new() { Id = 105, Item_id = 5, Code = "item_wand", Name = "取色魔棒", Num = 1, Cost_type = 2, Price = 25, Item_desc = "" },
            new() { Id = 106, Item_id = 6, Code = "vip_month", Name = "月卡", Num = 1, Cost_type = 1, Price = 30, Item_desc = "" },
            new() { Id = 107, Item_id = 7, Code = "magic_dice", Name = "恋爱券", Num = 5, Cost_type = 1, Price = 6, Item_desc = "" },
        ],
        Conf_knights =
        [
            new() { Id = 1, Knight_code = Tables.Goddess, Knight_name = "女神", Diagrams_type = 1, Skill_code = "Skill1", Knight_desc = "" },
            .. knights.Select(static (knight, i) => new RuleConf_knight { Id = i + 2, Knight_code = knight.Code, Knight_name = knight.Name, Diagrams_type = knight.Element, Constellation_type = i, Skill_code = "Skill1", Knight_desc = "" }),
        ],
        Conf_knight_awakens = [.. skins.SelectMany(static skin => Enumerable.Range(0, Limits.TopAwakening + 1).Select(awakening => new RuleConf_knight_awaken
        {
            Key_id = $"{skin}_{awakening}",
            Knight_code = skin,
            Level = awakening,
            Need = $"gold:500;dawn_stone:{awakening + 1}" + (skin.StartsWith(Tables.Goddess, StringComparison.Ordinal) ? $";favor_all:{awakening}" : $";meet_time:{awakening}"),
            Attack = (awakening + 1) * 20,
            Skill_code = "Skill1",
            Skill_desc = "",
            Att_skill_desc = "",
        }))],
        Conf_knight_intimacys = [.. knights.SelectMany(static knight => new[] { 100, 300, 600, 1000 }.Select((need, level) => new RuleConf_knight_intimacy { Key_id = $"{knight.Code}_{level}", Knight_code = knight.Code, Level = level, Need = need }))],
        Conf_knight_levels = [.. skins.SelectMany(static skin => Enumerable.Range(1, Limits.TopLevel).Select(level => new RuleConf_knight_level
        {
            Key_id = $"{skin}_{level}",
            Knight_code = skin,
            Level = level,
            Need = $"gold:{level * 100}" + (knights.FirstOrDefault(knight => skin.StartsWith(knight.Code, StringComparison.Ordinal)).Element is > 1 and var element ? $";{stones[element]}:{level}" : ""),
            Attack = 70 + (level * 10),
        }))],
        Conf_knight_skills = [new() { Id = 1, Skill_code = "Skill1", Skill_name = "满月", Effect = "517=2", Att_effect = "525=2;2" }],
        Conf_knight_skins = Rows(skins, static (skin, id) => new RuleConf_knight_skin
        {
            Id = id,
            Skin_code = skin,
            Role_code = skin.StartsWith(Tables.Goddess, StringComparison.Ordinal) ? Tables.Goddess : skin[..8],
            Skin_name = "衣装",
            Quality = skin.EndsWith("02", StringComparison.Ordinal) ? 1 : 0,
            Effect = skin.EndsWith("02", StringComparison.Ordinal) ? "15" : "0",
            Need = "",
            Exchange_need = skin.Length is 7 or 10 ? "brand:20" : "",
            Sort = id,
            Flag = 1,
        }),
        Conf_moods = [new() { Id = 1, Mood_level = 1, Min_value = 0, Max_value = 100 }],
        Conf_pays =
        [
            new() { Id = 1, Base_num = 60, Give_num = 0, Num = 60, Price = 6 },
            new() { Id = 2, Base_num = 300, Give_num = 30, Num = 330, Price = 30, Status = 1 },
            new() { Id = 3, Base_num = 980, Give_num = 150, Num = 1130, Price = 98 },
        ],
        Conf_road_levels = Rows(Enumerable.Range(1, Levels), static (level, id) => new RuleConf_road_level
        {
            Id = id,
            Level = $"{level}",
            Level_name = $"第{level}关",
            Bg = "SMap001",
            Finish_condition = "m6:2",
            Max_step = "20",
            Cost_strength = "5",
            Power_ball = "20,20,20,20,20",
            Special_item = "",
            Special_item_rule = "",
            Monster = "e1;e1",
            Level_bg = "0;board1",
            Level_range_id = "3000",
            Star_mark = "1000,3000,6000",
        }),
        Conf_saless =
        [
            .. Enumerable.Range(7, 3).Select(static (number, i) => new RuleConf_sales { Id = i + 1, Code = $"TH{number:0000}", Name = "每日礼包", Cost_type = 1, Price = 6, Limit_type = 2, Limit_num = 1, Up_time = "0", Down_time = "0" }),
            new() { Id = 4, Code = "TH0010", Name = "水晶礼包", Cost_type = 2, Price = 50, Limit_type = 0, Limit_num = 10, Up_time = "0", Down_time = "0" },
        ],
        Conf_sales_goodss = Rows(new[] { "TH0007", "TH0008", "TH0009", "TH0010" }, static (code, id) => new RuleConf_sales_goods { Id = id, Code = code, Goods_code = "gold", Goods_num = 1000, Flag = 1 }),
        Conf_small_theaters = [.. knights.SelectMany(static knight => Enumerable.Range(1, 4).Select(level => new RuleConf_small_theater { Idx = level, Id = $"{knight.Code}T{level}", Knight_code = knight.Code, Theater_name = "灯下", Level = $"{level}", Bg = "SMap001", Face = "Face0", Content = "^灯亮着。|今晚不赶路。", Flag = 1 }))],
        Conf_storys =
        [
            Story(0, "0", "0"), Story(0, "0", "setPlayerName"), Story(0, "$。", "0"),
            Story(4, "走吧。", "0"), Story(5, "有人来了。", "0"), Story(10, "天快亮了。", "0"),
        ],
        Conf_sys_configs = [],
        Conf_tasks = Rows(
            new[] { "level_clear:50", "kill_enemy:2", "gen_skill_ball:1", "power_cost:10", "friend_coin_cost:150", "appointment_move:1", "item_hammer_cost:1", "knight_intimacy_up:5" },
            static (con, id) => new RuleConf_task { ID = id, Task_code = $"Task{id:000}", Task_desc = "今天的小事", Task_con = con, Task_reward = "money:5;gold:100", Rate = 1, Flag = 1 }),
        Conf_world_map_categorys =
        [
            new() { ID = 1, Cate_id = 1, Cate_name = "失忆的少女", Sub_id = "sub1", Sub_name = "夜园", Start_level = 1, End_level = 15 },
            new() { ID = 2, Cate_id = 2, Cate_name = "没有寄出的信", Sub_id = "sub2", Sub_name = "长街", Start_level = 16, End_level = 30 },
        ],
        Conf_world_map_category_rewards = [.. new[] { 1, 2 }.SelectMany(static chapter => new[] { 3, 20, 45 }.Select(stars => new RuleConf_world_map_category_reward { ID = (chapter * 100) + stars, Cate_id = chapter, Star = stars, Reward = $"money:{stars * 2}" }))],
        Tb_activity_conf_apply_friend_rewards = [],
        Tb_activity_conf_continue_login_rewards = Rows(Enumerable.Range(1, 7), static (day, id) => new RuleTb_activity_conf_continue_login_reward { Id = id, Day_num = day, Reward = day == 7 ? "SKBoy002:1" : $"money:{day * 10}" }),
        Tb_activity_conf_first_pays = Rows(new[] { 1, 6, 30, 98, 198, 328, 648 }, static (amount, id) => new RuleTb_activity_conf_first_pay { Id = id, Amount = amount, Reward = $"money:{amount};brand:2" }),
        Tb_activity_conf_item_saless = [],
        Tb_activity_conf_knight_backs = [],
        Tb_activity_conf_level_two_rewards = [],
        Tb_activity_conf_month_sign_rewards = Rows(Enumerable.Range(1, 31), static (day, id) => new RuleTb_activity_conf_month_sign_reward { Id = id, Day_num = day, Reward = day == 3 ? "SMap002:1" : "gold:100", Resign_cost = 10 }),
        Tb_activity_conf_newyear_marks = Rows(Enumerable.Range(1, 7), static (step, id) => new RuleTb_activity_conf_newyear_mark { Id = id, Mark = step * 500, Reward = $"money:{step * 20}" }),
        Tb_activity_conf_powers = [],
    };

    /// <summary>
    /// Every level gets the same board: 64 times the id "8" in EquMap and 64 times "0" in each of
    /// the other six layers.
    /// </summary>
    public static MapInfoVO Maps()
    {
        return new MapInfoVO { EquMap = Layer("8"), GroundMap = Layer("0"), HinderColMap = Layer("0"), HinderMap = Layer("0"), MaskHinderMap = Layer("0"), RectHinderMap = Layer("0"), BottomMap = Layer("0") };

        // The keys are the level numbers, from 1. The lists are made inside the lambdas, one for
        // each row of each level, so a change to a cell stays in that cell; a row made once and
        // shared would show it in all of them.
        static Dictionary<int, List<List<string>>> Layer(string id) =>
            Enumerable.Range(1, Levels).ToDictionary(static level => level, _ => Enumerable.Range(0, Size).Select(_ => Enumerable.Repeat(id, Size).ToList()).ToList());
    }

    /// <summary>
    /// Hands each value to make together with its place, counted from 1, which serves as the row's
    /// id. A value put in the middle therefore moves the ids of all behind it. In Conf_hinders that
    /// would change colours as well, as they are reckoned from the id: code 1 has id 1 and gets (1
    /// % 5) + 1 = 2, code 5 has id 5 and gets 1.
    /// </summary>
    private static List<TRow> Rows<T, TRow>(IEnumerable<T> values, Func<T, int, TRow> make) => [.. values.Select((value, i) => make(value, i + 1))];

    /// <summary>
    /// Gives eight lines for one character, for SKBoy001 the ids SKBoy001_Voice, SKBoy001D1 to
    /// SKBoy001D6 and SKBoy001_Gift. Only the code of the tuple is read. Rules appends the goddess
    /// to the knights before it comes here, so she has these lines, though none from Dialogues.
    /// </summary>
    private static IEnumerable<RuleConf_daily_dialogue> DailyLines((string Code, string Name, int Element) knight)
    {
        foreach (var type in Enumerable.Range(0, 7)) yield return Line(type == 0 ? $"{knight.Code}_Voice" : $"{knight.Code}D{type}", type);
        // Shares type 3 with the line D3 and differs from it in nothing but the id.
        yield return Line($"{knight.Code}_Gift", 3);

        RuleConf_daily_dialogue Line(string id, int type) => new() { Id = id, Knight_code = knight.Code, Type = type, Face = "Face0", Content = "灯油算我的。", Sound = Voice, Unlock_need = "0", Flag = 1 };
    }

    /// <summary>
    /// Gives three talks for a knight: M1 without a choice, then F1 and F2 with one. At least one
    /// that has Flag and Can_select at 1 must remain, or TableCheck reports the knight, as every
    /// date needs such a talk.
    /// </summary>
    private static IEnumerable<RuleConf_dialogue> Dialogues((string Code, string Name, int Element) knight)
    {
        yield return new RuleConf_dialogue { Id = $"{knight.Code}M1", Knight_code = knight.Code, Type = 1, Bg = "SMap001", Face = "Face0", Content = "水面真平。", Add_intimacy = 3, Flag = 1 };

        for (var number = 1; number <= 2; number++)
        {
            // The two talks are alike but for the id. Answer A brings 10 points of intimacy and
            // answer B 4, so the choice makes a difference of 6.
            yield return new RuleConf_dialogue
            {
                Id = $"{knight.Code}F{number}",
                Knight_code = knight.Code,
                Type = 2,
                Bg = "SMap001",
                Face = "Face0",
                Content = "往哪边，你定。",
                Can_select = 1,
                A_select_name = "往前",
                A_select_face = "Face1",
                A_select_content = "好。",
                A_select_add_intimacy = 10,
                B_select_name = "回去",
                B_select_face = "Face2",
                B_select_content = "也好。",
                B_select_add_intimacy = 4,
                Flag = 1,
            };
        }
    }

    /// <summary>
    /// Fills in what all story rows have in common and leaves the level, the text and the effect to
    /// the caller. Levels may repeat: Rules makes three rows for level 0, one of them with the
    /// effect setPlayerName. The rows get no number here, so only the order of the calls in Rules
    /// tells which comes first.
    /// </summary>
    private static RuleConf_story Story(int level, string content, string effect) => new()
    {
        Level_id = $"{level}",
        Is_after = "1",
        Bg_name = "SMap001",
        Man_id1 = "0",
        Man_face_id1 = "Face0",
        Is_light1 = "0",
        Man_id2 = "0",
        Man_face_id2 = "Face0",
        Is_light2 = "0",
        Talk_name = "0",
        Content = content,
        Effect_id2 = effect,
        Bgm = "0",
        Envir_audio = "0",
    };
}
