/*
 * Keeps the rules of the daily tasks by their code and finds the page on which a kind of task is
 * done. TaskCommand has init fill the table from the rule data; TaskItem.setInfo then looks up its
 * row there and passes the kind it reads to PageFor.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Knows what the daily tasks ask for and where it is done.</summary>
public sealed class TaskProxy() : Proxy(NAME)
{
    public const string NAME = "TaskProxy";

    /// <summary>
    /// These are the kinds that stand before the colon in a task's condition: "level_clear:3" has
    /// the kind "level_clear". PageFor compares them exactly, upper and lower case included.
    /// </summary>
    public const string TASK_LEVEL_CLEAR = "level_clear";
    public const string TASK_LEVEL_WATER_CLEAR = "level_water_clear";
    public const string TASK_LEVEL_LIGHT_CLEAR = "level_light_clear";
    public const string TASK_LEVEL_FIRE_CLEAR = "level_fire_clear";
    public const string TASK_LEVEL_SOIL_CLEAR = "level_soil_clear";
    public const string TASK_LEVEL_WIND_CLEAR = "level_wind_clear";
    public const string TASK_GEN_SKILL_BALL = "gen_skill_ball";
    public const string TASK_GEN_SUPER_SKILL_BALL = "gen_super_skill_ball";
    public const string TASK_APPOINTMENT_SPECIAL_AMOUNT = "appointment_special_amount";
    public const string TASK_APPOINTMENT_SPECIAL_ONE = "appointment_special_one";
    public const string TASK_APPOINTMENT_MOVE = "appointment_move";
    public const string TASK_POWER_COST = "power_cost";
    public const string TASK_FRIEND_COIN_COST = "friend_coin_cost";
    public const string TASK_KILL_ENEMY = "kill_enemy";
    public const string TASK_ITEM_RESET_COST = "item_reset_cost";
    public const string TASK_ITEM_HAMMER_COST = "item_hammer_cost";
    public const string TASK_ITEM_WAND_COST = "item_wand_cost";
    public const string TASK_KNIGHT_INTIMACY_UP = "knight_intimacy_up";

    private static readonly PerRun<Dictionary<string, RuleConf_task>> rows = new(() => new(StringComparer.Ordinal));

    public static IReadOnlyDictionary<string, RuleConf_task> TaskInfoDic => rows.Value;

    public void init()
    {
        // Emptied first, so that a second init keeps no code that the rule data no longer has.
        rows.Value.Clear();
        // Without rule data the table stays empty, and looking up a code in it throws. Of two rows
        // with the same code the later one counts.
        foreach (var row in UUPack.RuleData?.Conf_tasks ?? []) rows.Value[row.Task_code!] = row;
    }

    /// <summary>The page on which a kind of task is done. All that isn't done with a knight or at the gate is done in battles.</summary>
    internal static string PageFor(string kind) => kind switch
    {
        TASK_APPOINTMENT_MOVE or TASK_APPOINTMENT_SPECIAL_AMOUNT or TASK_APPOINTMENT_SPECIAL_ONE or TASK_KNIGHT_INTIMACY_UP => Pages.Date,
        TASK_FRIEND_COIN_COST => Pages.Gate,
        _ => Pages.Adventure,
    };
}
