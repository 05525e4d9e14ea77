/*
 * Runs TableCheck.Faults over the game's own tables and over the small set; it returns one message
 * for each slip and nothing for tables that hold together. Another test plays the game's levels in
 * order through a TestWorld and checks what each one pays. The last one spoils three entries of
 * the small set and expects three messages.
 */
namespace Orvane.World.Tests;

public sealed class ContentTests
{
    [Fact]
    public void The_games_rules_hold_together() => Assert.Equal("", string.Join('\n', TableCheck.Faults(Content.Load(Content.FindAssets()))));

    [Fact]
    public void Every_level_of_the_game_can_be_won_and_pays()
    {
        using var world = new TestWorld(assets: Content.FindAssets(), isKept: false);
        var caller = world.Player("小兰", static player => player.Power = 10_000);
        var levels = Content.Load(Content.FindAssets()).All.Conf_road_levels!;
        for (var level = 1; level <= levels.Count; level++)
        {
            var row = levels[level - 1];
            var battle = new PlayedBattle(caller, world, level).Start();
            foreach (var goal in row.Finish_condition!.Split(';')) battle.ReachGoal(goal);
            // The third number of Star_mark is the score played for. The sum of 3 * levels.Count
            // below holds only if that score earns three stars on each level.
            var reward = battle.End(score: int.Parse(row.Star_mark!.Split(',')[2]), moves: 5).Split(';');

            Assert.InRange(reward.Length, 1, 4);
            Assert.All(reward, entry => Assert.Matches("^[a-zA-Z_0-9]+:[1-9][0-9]*$", entry));
            // The tutorial's finger points at the second of two.
            if (level == 5) Assert.Equal(["gold:600", "star_key:1"], reward);
        }

        Assert.Equal((levels.Count, 3 * levels.Count), (caller.Player.MaxBattleLevel, caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!.Sum(level => level.MaxStar)));
    }

    [Fact]
    public void The_small_set_holds_together() => Assert.Empty(TableCheck.Faults(Content.Load(null)));

    [Fact]
    public void A_slip_is_named_with_its_place()
    {
        var rules = SmallContent.Rules();
        // The index is the row number that the message must name: [3] is reported as row 3.
        rules.Conf_knight_levels![3].Need = "gold";
        rules.Conf_road_levels![4].Power_ball = "50,50";
        rules.Conf_tasks![1].Task_reward = "gould:5";

        var faults = TableCheck.Faults(new Tables(rules, SmallContent.Maps(), []));

        Assert.Equal(
            ["knight_level, row 3: Need \"gold\" is no price.", "road_level, row 4: Power_ball \"50,50\" is not five shares.", "task, row 1: Task_reward \"gould:5\" is no reward."],
            faults);
    }
}
