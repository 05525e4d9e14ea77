/*
 * Checks what links score and how many stars that earns.
 */
namespace Orvane.Game.Tests.Board;

public sealed class CalScoreTests
{
    [Theory]
    [InlineData(3, 360, 1)]
    [InlineData(4, 520, 1)]
    [InlineData(5, 700, 2)]
    [InlineData(8, 1360, 3)]
    [InlineData(10, 1900, 3)]
    [InlineData(15, 3600, 3)]
    public void Longer_links_are_worth_more(int length, int points, int stars)
    {
        var board = new TestBoard("11111111/11111111/2", stars: "360,700,701");
        // A name and its blank take three signs, so a length of 3 cuts off 8: "00 01 02".
        board.Link("00 01 02 03 04 05 06 07 17 16 15 14 13 12 11"[..((3 * length) - 1)]);
        Assert.Equal((points, stars, $",,0,{points},"), (board.Battle.Score.score, board.Battle.Score.starCount, board.Battle.Score.scoreInfo));
    }

    [Fact]
    public void Counted_balls_skill_balls_and_what_they_hit_score_extra()
    {
        var board = new TestBoard("S111/2222", skill: "5111");
        board.At("01").addEquNum(2);
        board.Link("00 01 02 03");
        Assert.Equal("0,1,0,1120,", board.Battle.Score.scoreInfo);
        // The skill ball brings 2000 and the one ball hit outside the link 200. Neither appears in
        // the score info.
        Assert.Equal(1120 + 2000 + 200, board.Battle.Score.score);
    }
}
