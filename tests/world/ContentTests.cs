namespace Orvane.World.Tests;

public sealed class ContentTests
{
    [Fact]
    public void The_games_rules_hold_together() => Assert.Equal("", string.Join('\n', TableCheck.Faults(Content.Load(Content.FindAssets()))));

    [Fact]
    public void The_small_set_holds_together() => Assert.Empty(TableCheck.Faults(Content.Load(null)));

    [Fact]
    public void A_slip_is_named_with_its_place()
    {
        var rules = SmallContent.Rules();
        rules.Conf_knight_levels![3].Need = "gold";
        rules.Conf_road_levels![4].Power_ball = "50,50";
        rules.Conf_saless![3].Limit_type = 1;

        var faults = TableCheck.Faults(new Tables(rules, SmallContent.Maps()));

        Assert.Equal(3, faults.Count);
        Assert.Contains("knight_level, row 3: Need \"gold\" is no price with gold.", faults);
        Assert.Contains("road_level, row 4: Power_ball \"50,50\" is not five shares of 100.", faults);
    }
}
