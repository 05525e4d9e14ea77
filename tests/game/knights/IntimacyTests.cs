/*
 * Checks that turning intimacy points into a level and a rest, and turning those back into points,
 * agree over a table of four thresholds.
 */
namespace Orvane.Game.Tests.Knights;

public sealed class IntimacyTests
{
    /// <summary>
    /// Need is a running total: 999 has passed 600 but not 1000, so it gives level 3 and 399. Past
    /// the last threshold the rest simply grows.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(99, 0, 99)]
    [InlineData(100, 1, 0)]
    [InlineData(999, 3, 399)]
    [InlineData(1000, 4, 0)]
    [InlineData(1500, 4, 500)]
    public void Points_and_levels_say_the_same(int points, int level, int rest)
    {
        using var run = new Engine.Runtime(new Engine.RunOptions { Stepped = true });
        UUPack.RuleData = new RuleModelVO
        {
            Conf_knight_intimacys = [.. new[] { 100, 300, 600, 1000 }.Select((need, i) => new RuleConf_knight_intimacy { Knight_code = "SKBoy001", Level = i, Need = need })],
        };
        var rules = new KnightFavorProxy();
        rules.GetLVAndEXPByFavor("SKBoy001", points, out var foundLevel, out var foundRest);
        Assert.Equal((level, rest), (foundLevel, foundRest));
        Assert.Equal(points, rules.GetFavorValue("SKBoy001", level, rest));
    }
}
