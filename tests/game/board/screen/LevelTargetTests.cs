/*
 * Checks the goals of a level and its moves: how a goal gets its number, when it is reported, and
 * when the board opens or closes as moves run out or are added.
 */
namespace Orvane.Game.Tests.Board;

public sealed class LevelTargetTests
{
    /// <summary>
    /// A goal of 0 takes its number from the board, so fuwen:0 becomes the 2 that lie in the
    /// ground.
    /// </summary>
    [Theory]
    [InlineData("fuwen:0", 2)]    // as many as lie there
    [InlineData("xialuo:0", 1)]
    [InlineData("zuidiceng:0", 1)]
    [InlineData("fuwen:1", 1)]
    [InlineData("guoshi:5;m6:1", 5)]
    public void Goals_are_counted_or_given(string goals, int count) =>
        Assert.Equal(count, new TestBoard("111/222", "w", ground: "/2.2", bottom: "o", goals: goals).Battle.Target.targetDic.First().Value);

    [Fact]
    public void A_goal_is_told_whenever_it_is_hit_at_nothing_left()
    {
        var told = new Told();
        // With two colours the lamps only change light and can be linked again. The other goal
        // keeps the battle from being complete.
        var board = new TestBoard("fff/222", goals: "guoshi:2;m6:1", colours: "50,50,0,0,0", show: told);
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal((0, 1, false), (board.Battle.Target.targetDic["guoshi"], told.Count, board.Battle.complete));

        board.Link("00 01 02");
        board.Rest();
        // Three lamps against a goal of 2 leave 0, not less, and the second link reports it again.
        Assert.Equal((0, 2), (board.Battle.Target.targetDic["guoshi"], told.Count));
    }

    [Theory]
    [InlineData(1, 5, true)]
    [InlineData(2, 1, true)]      // moves are given to those who have none
    [InlineData(-1, -1, true)]    // without a limit there is nothing to add
    public void New_moves_open_the_board_again(int moves, int left, bool isOpen)
    {
        var board = new TestBoard("111/222/333", moves: moves);
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal(moves != 1, board.Board.canClickHandler);
        board.Battle.addStep(5);
        // Five moves are given only when none is left, so 1 - 1 + 5 = 5, but 2 - 1 stays 1.
        Assert.Equal((left, isOpen), (board.Battle.Steps.leftStep, board.Board.canClickHandler));
    }

    [Theory]
    [InlineData(1, 5)]      // in time before the last one is used up
    [InlineData(7, 11)]
    [InlineData(-1, -1)]
    public void Moves_that_lie_on_the_board_come_on_top(int moves, int left)
    {
        var board = new TestBoard("111/222", "/+", moves: moves);
        board.Link("00 01 02");
        board.Rest();
        // The find counts with the same link that uses the move: 7 - 1 + 5 = 11.
        Assert.Equal((left, true), (board.Battle.Steps.leftStep, board.Board.canClickHandler));
    }

    private sealed class Told : UnseenBattle
    {
        public int Count { get; private set; }

        public override void GoalReached(LevelRules.Goal goal) => Count++;
    }
}
