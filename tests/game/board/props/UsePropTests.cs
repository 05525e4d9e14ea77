/*
 * Checks the hammer, which hits one chosen cell, and the wand, which takes balls of one colour. A
 * prop closes the board until Rest has let everything settle, and it uses up no move.
 */
namespace Orvane.Game.Tests.Board;

public sealed class UsePropTests
{
    [Theory]
    [InlineData("1", "", "", true, "5", ".", ".")]
    [InlineData("1", "", "n", true, "1", ".", ".")]
    [InlineData("1", "", "R", true, "1", ".", "1")]
    [InlineData("v", "", "n", true, "v", ".", ".")]
    [InlineData(".", "J", "", true, ".", "1", ".")]
    [InlineData("1", "s", "", true, "5", ".", ".")]
    [InlineData("f", "", "", true, "*", ".", ".")]    // another light
    [InlineData("v", "", "", false, "", "", "")]
    [InlineData("S", "", "", false, "", "", "")]
    [InlineData("E", "", "", false, "", "", "")]
    [InlineData("1", "w", "", false, "", "", "")]
    [InlineData(".", "#", "", false, "", "", "")]
    public void The_hammer_hits_one_cell(string element, string block, string mask, bool isTarget, string elementLeft, string blockLeft, string maskLeft)
    {
        var board = new TestBoard($"{element}222/3333", block, mask);
        Assert.Equal(isTarget, board.Battle.Props.IsTarget(LevelItems.Hammer, TestBoard.Cell("00")));
        // For a cell that is no target there is no outcome to compare, so its last three values
        // are empty.
        if (!isTarget) return;

        board.Battle.Props.useHamerPropSec(TestBoard.Cell("00"));
        Assert.False(board.Board.canClickHandler);
        board.Rest();
        // Only cell 00 is compared, after the gap has been filled: a 5 there is a new ball from
        // above.
        Assert.Equal((elementLeft, blockLeft, maskLeft), (board.Elements[..1], board.Blocks[..1], board.Masks[..1]));
        Assert.Equal((20, true), (board.Battle.Steps.leftStep, board.Board.canClickHandler));
    }

    [Fact]
    public void The_wand_takes_the_single_balls_of_a_colour()
    {
        var board = new TestBoard("1a1f/222k/1111", "/J", "//n");
        board.At("21").addEquNum(1);
        board.Battle.Props.useMagicPropSec(1);
        // The net saves the ball at 20 and its count the one at 21. The J is hit once, by the ball
        // above it. Five balls go, at 200 points each.
        Assert.Equal(("...f/.22k/11..", "..../1.../....", "teshu:1"), (board.Elements, board.Blocks, board.Cleared));
        board.Rest();
        Assert.Equal((20, 1000, true), (board.Battle.Steps.leftStep, board.Battle.Score.score, board.Board.canClickHandler));
    }

    [Fact]
    public void What_a_refused_link_promised_does_not_come_with_a_prop()
    {
        var board = new TestBoard("S122/3333/4444", skill: "510", extra: "522");
        board.Draw("00 01");
        board.Board.linkItem.Release();
        board.Battle.Props.useHamerPropSec(TestBoard.Cell("23"));
        board.Rest();
        // Only the last column has moved. Had the skill of the refused link been kept, more would
        // be gone.
        Assert.Equal("S125/3332/4443", board.Elements);
    }
}
