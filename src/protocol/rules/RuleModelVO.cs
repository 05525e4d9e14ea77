/*
 * Gathers the game's rule tables into one MessagePack object, with a list of row objects for each
 * table. The integer keys make it an array when serialized, so a list is found by its position and
 * not by its property name; renumbering a key would read existing data into the wrong row type. A
 * list that the data leaves out or gives as nil is null here. Rows refer to other tables only
 * through codes and ids in their columns, and the model itself does no joining.
 */
using MessagePack;

/// <summary>All rules of the game: one list of rows for each table.</summary>
[MessagePackObject]
public sealed class RuleModelVO
{
    /// <summary>
    /// The keys run from 0 to 41 without a gap, so a table added under 42 leaves the earlier
    /// positions as they are.
    /// </summary>
    [Key(0)] public List<RuleConf_activity_knight>? Conf_activity_knights { get; set; }
    [Key(1)] public List<RuleConf_activity_level>? Conf_activity_levels { get; set; }
    [Key(2)] public List<RuleConf_bright_book_cate>? Conf_bright_book_cates { get; set; }
    [Key(3)] public List<RuleConf_daily_dialogue>? Conf_daily_dialogues { get; set; }
    [Key(4)] public List<RuleConf_dialogue>? Conf_dialogues { get; set; }
    [Key(5)] public List<RuleConf_drop>? Conf_drops { get; set; }
    [Key(6)] public List<RuleConf_enemy>? Conf_enemys { get; set; }
    [Key(7)] public List<RuleConf_enemy_skill>? Conf_enemy_skills { get; set; }
    [Key(8)] public List<RuleConf_event>? Conf_events { get; set; }
    [Key(9)] public List<RuleConf_event_box>? Conf_event_boxs { get; set; }
    [Key(10)] public List<RuleConf_event_type>? Conf_event_types { get; set; }
    [Key(11)] public List<RuleConf_everyday>? Conf_everydays { get; set; }
    [Key(12)] public List<RuleConf_exchange>? Conf_exchanges { get; set; }
    [Key(13)] public List<RuleConf_gift>? Conf_gifts { get; set; }
    [Key(14)] public List<RuleConf_hinder>? Conf_hinders { get; set; }
    [Key(15)] public List<RuleConf_items>? Conf_itemss { get; set; }
    [Key(16)] public List<RuleConf_knight>? Conf_knights { get; set; }
    [Key(17)] public List<RuleConf_knight_awaken>? Conf_knight_awakens { get; set; }
    /// <summary>
    /// Need is a running total, as is a knight's IntimacyExp, so the two compare directly without
    /// summing the lower levels.
    /// </summary>
    [Key(18)] public List<RuleConf_knight_intimacy>? Conf_knight_intimacys { get; set; }
    [Key(19)] public List<RuleConf_knight_level>? Conf_knight_levels { get; set; }
    [Key(20)] public List<RuleConf_knight_skill>? Conf_knight_skills { get; set; }
    [Key(21)] public List<RuleConf_knight_skin>? Conf_knight_skins { get; set; }
    [Key(22)] public List<RuleConf_mood>? Conf_moods { get; set; }
    [Key(23)] public List<RuleConf_pay>? Conf_pays { get; set; }
    /// <summary>
    /// Position is the level number: index 0 is level 1, index 29 is level 30. Sorting, filtering
    /// or inserting rows would shift the levels behind them.
    /// </summary>
    [Key(24)] public List<RuleConf_road_level>? Conf_road_levels { get; set; }
    /// <summary>
    /// An Up_time of "0" makes SaleTimes ignore Down_time, so such a pack has no end. Its contents
    /// are the Conf_sales_goodss rows with the same Code.
    /// </summary>
    [Key(25)] public List<RuleConf_sales>? Conf_saless { get; set; }
    [Key(26)] public List<RuleConf_sales_goods>? Conf_sales_goodss { get; set; }
    [Key(27)] public List<RuleConf_small_theater>? Conf_small_theaters { get; set; }
    /// <summary>
    /// Row order carries meaning, since a scene ends where the level or side changes; reordering
    /// would split or merge scenes.
    /// </summary>
    [Key(28)] public List<RuleConf_story>? Conf_storys { get; set; }
    [Key(29)] public List<RuleConf_sys_config>? Conf_sys_configs { get; set; }
    [Key(30)] public List<RuleConf_task>? Conf_tasks { get; set; }
    [Key(31)] public List<RuleConf_world_map_category>? Conf_world_map_categorys { get; set; }
    [Key(32)] public List<RuleConf_world_map_category_reward>? Conf_world_map_category_rewards { get; set; }
    [Key(33)] public List<RuleTb_activity_conf_apply_friend_reward>? Tb_activity_conf_apply_friend_rewards { get; set; }
    [Key(34)] public List<RuleTb_activity_conf_continue_login_reward>? Tb_activity_conf_continue_login_rewards { get; set; }
    /// <summary>
    /// Order matters here too: the first row stands for the first payment.
    /// </summary>
    [Key(35)] public List<RuleTb_activity_conf_first_pay>? Tb_activity_conf_first_pays { get; set; }
    [Key(36)] public List<RuleTb_activity_conf_item_sales>? Tb_activity_conf_item_saless { get; set; }
    [Key(37)] public List<RuleTb_activity_conf_knight_back>? Tb_activity_conf_knight_backs { get; set; }
    [Key(38)] public List<RuleTb_activity_conf_level_two_reward>? Tb_activity_conf_level_two_rewards { get; set; }
    [Key(39)] public List<RuleTb_activity_conf_month_sign_reward>? Tb_activity_conf_month_sign_rewards { get; set; }
    [Key(40)] public List<RuleTb_activity_conf_newyear_mark>? Tb_activity_conf_newyear_marks { get; set; }
    [Key(41)] public List<RuleTb_activity_conf_power>? Tb_activity_conf_powers { get; set; }
}
