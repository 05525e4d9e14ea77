/*
 * Checks the search for a possible link, and the shuffle that comes when there is none. The search
 * is compared with a plain trial of all paths of three cells, made with the same Press and Drag
 * that a player's link uses. The shuffles are counted by the bubbles they show.
 */
namespace Orvane.Game.Tests.Board;

public sealed class CheckMapFlushTests
{
    // Every kind of element, cover and wall, thrown together: the search must find a link exactly when the player can draw one.
    [Fact]
    public void The_search_and_the_link_agree()
    {
        var solvable = 0;
        for (var seed = 0; seed < 600; seed++)
        {
            // The seed alone decides the whole board, so a failing one can be built again from the
            // message.
            var dice = new Random(seed);
            string Throw(string signs) => string.Join('/', Enumerable.Range(0, 3).Select(_ => string.Concat(Enumerable.Range(0, 4).Select(_ => signs[dice.Next(signs.Length)]))));
            var elements = Throw("1122334abfgkpqEvSTA5");
            // Eight of eleven signs are empty, so about three cells in eleven are covered; among
            // the blocks below it is one in five.
            var masks = Throw("........rnN");
            var blocks = Throw("........si");
            var walls = string.Join(' ', Enumerable.Range(0, 8).Select(_ => $"{"-|"[dice.Next(2)]}{dice.Next(3)}{dice.Next(4)}"));
            var board = new TestBoard(elements, blocks, masks, walls: walls);
            // A board without a link starts out held for the shuffle, which would keep CanDraw
            // from pressing anything and make both sides agree for the wrong reason.
            board.Battle.Release(Holds.Shuffle);
            var found = board.Board.checkMapFlush.autoCheckCanLink();
            Assert.True(found == CanDraw(board), $"seed {seed}: {elements} {blocks} {masks} {walls}: found {found}");
            if (!found) continue;

            solvable++;
            // The path found must also hold as a real link: Link fails if any of its cells doesn't
            // join.
            board.Link(string.Join(' ', board.Board.checkMapFlush.Found.Select(TestBoard.Name)));
        }

        // At least 100 boards with a link and 100 without, or the comparison would prove little.
        Assert.InRange(solvable, 100, 500);
    }

    [Theory]
    [InlineData("121", "100,0,0,0,0", 1)]
    [InlineData("1v2", "0,50,50,0,0", 5)]    // five times at most, then the player may use a prop
    public void A_board_without_a_link_is_shuffled(string elements, string colours, int shuffles)
    {
        var show = new Bubbles();
        var board = new TestBoard(elements, colours: colours, show: show);
        // No time has passed yet, so the board must be closed from the very start.
        Assert.False(board.Board.canClickHandler);
        while (board.Battle.Clock.Next()) { }
        Assert.Equal((shuffles, true), (show.Count, board.Board.canClickHandler));
        Assert.Equal(elements[1] == 'v' ? 'v' : '1', board.Elements[1]);
    }

    [Fact]
    public void A_battle_that_is_won_is_not_shuffled()
    {
        var show = new Bubbles();
        var board = new TestBoard("121", goals: "m6:1", colours: "100,0,0,0,0", show: show);
        // Meets the only goal before the clock runs, so the shuffle that was due must not come.
        board.Battle.EnemyDied("m6");
        while (board.Battle.Clock.Next()) { }
        Assert.Equal((0, "121"), (show.Count, board.Elements));
    }

    private static bool CanDraw(TestBoard board)
    {
        var link = board.Board.linkItem;
        foreach (var first in LevelManager.Cells)
        {
            if (!link.Press(first)) continue;

            for (var one = 0; one < 8; one++)
            {
                var second = LevelManager.Step(first, one);
                if (!link.Drag(second)) continue;

                for (var other = 0; other < 8; other++)
                {
                    // Going back to the first cell is no third ball, so that direction is skipped.
                    var third = LevelManager.Step(second, other);
                    if (third == first || !link.Drag(third)) continue;

                    // Leaves no open link behind, as the caller goes on to link on the same board.
                    link.Cancel();
                    return true;
                }

                // Dragging back to the first cell takes the second off again, so the next
                // direction starts from one ball.
                link.Drag(first);
            }

            link.Cancel();
        }

        return false;
    }

    private sealed class Bubbles : UnseenBattle
    {
        public int Count { get; private set; }

        public override void Bubble(string text) => Count++;
    }
}
