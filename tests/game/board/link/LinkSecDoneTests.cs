/*
 * Checks what a finished link or a blast does to the cells it touches: balls, covers, obstacles,
 * walls, ground, crystals, lamps, the eater and the statue. Link plays a whole path, while Blast
 * gives one cell a number of hits directly. The board is read back as strings before anything
 * falls, so an emptied cell still shows as '.'. For things that outlast a hit, a digit tells how
 * many they have taken, and Cleared lists what was counted for the goals.
 */
namespace Orvane.Game.Tests.Board;

public sealed class LinkSecDoneTests
{
    // The first row is linked; what lies in the second feels it, or doesn't.
    [Theory]
    [InlineData("JJJ", "", "", "111", "...")]
    [InlineData("JiJ", "", "", "1.1", "...")]
    [InlineData("J#J", "", "", "1#1", "...")]
    [InlineData("JJJ", "", "-11", "1J1", "...")]    // a wall is in between
    [InlineData("JJJ", ".n.", "", "1J1", "...")]    // vines go first
    [InlineData("JJJ", ".r.", "", "1J1", ".r.")]    // frames only feel their own ball
    [InlineData("s..", "", "", "...", "...")]
    public void A_link_hits_what_lies_beside_it(string blocks, string masks, string walls, string blocksLeft, string masksLeft)
    {
        // The leading '/' leaves the linked row bare and puts obstacles and masks in the second.
        // Each cell there has one linked ball straight above it, so J becomes 1. The balls at a
        // slant don't count, or it would be more.
        var board = new TestBoard("111/222", "/" + blocks, "/" + masks, walls: walls);
        board.Link("00 01 02");
        Assert.Equal(("..." + "/" + blocksLeft, ".../" + masksLeft), (board.Blocks, board.Masks));
        // What the obstacle rode on must go as well, so 10 is empty while its neighbours keep
        // their balls.
        if (blocks[0] == 's') Assert.Equal(".../.22", board.Elements);
    }

    [Fact]
    public void Each_neighbour_and_each_wall_feels_each_ball()
    {
        var board = new TestBoard("111/.12/222", "/J", walls: "-02 |01 -20");
        board.Link("00 01 11");
        // The J at 10 has 00 above it and 11 to its right, both linked, so it feels two hits.
        Assert.Equal(".../2../...", board.Blocks);
        // This wall stands between 01 and 02, and only 01 is linked. The one above 20 has no
        // linked ball on either side and feels nothing.
        Assert.Equal(1, board.Board.hinderColDic[TestBoard.Cell("01")]!.getAttack);
        Assert.Equal(0, board.Board.hinderDic[TestBoard.Cell("20")]!.getAttack);
    }

    [Fact]
    public void A_frame_goes_before_its_ball_and_keeps_the_blow_to_itself()
    {
        var crystals = new Crystals();
        var board = new TestBoard("111/222", "/JJJ", "r.R", show: crystals);
        board.Link("00 01 02");
        // Only the ball at 01 goes, so only the J below it is hit. The blows on 00 and 02 end in
        // their frames and reach neither the balls nor the obstacles beneath.
        Assert.Equal(("1.1/...", "..1/...", ".../J1J"), (board.Elements, board.Masks, board.Blocks));
        Assert.Equal((1, 2, 0), (board.At("00").universalUseTime, board.At("02").universalUseTime, crystals.Count));
    }

    [Theory]
    [InlineData("1", "", "", 1, ".", ".", ".", "")]
    [InlineData("a", "", "", 2, ".", ".", ".", "teshu:1")]
    [InlineData("1", "", "n", 1, "1", ".", ".", "")]      // the cover first, then the ball
    [InlineData("1", "", "n", 2, ".", ".", ".", "")]
    [InlineData("1", "", "R", 1, "1", ".", "1", "")]
    [InlineData("1", "", "R", 3, ".", ".", ".", "")]
    [InlineData(".", "J", "", 2, ".", "2", ".", "")]
    [InlineData(".", "#", "", 9, ".", "#", ".", "")]
    [InlineData("1", "s", "", 1, ".", ".", ".", "")]      // what it rode on goes with it
    [InlineData("v", "", "", 1, "v", ".", ".", "")]       // crystals feel a blast five times
    [InlineData("v", "", "", 2, ".", ".", ".", "huifu:1")]
    [InlineData("S", "", "", 5, "S", ".", ".", "")]       // these are for links only
    [InlineData("E", "", "", 5, "E", ".", ".", "")]
    [InlineData("p", "", "", 5, "p", ".", ".", "")]
    [InlineData("1", "w", "", 5, "*", "w", ".", "")]
    public void A_blast_goes_down_through_a_cell(string element, string block, string mask, int hits, string elementLeft, string blockLeft, string maskLeft, string cleared)
    {
        var board = new TestBoard(element, block, mask);
        // Hits are spent from the top down. R takes two and its ball one, so one hit leaves R at 1
        // and three clear the cell. A crystal has nine lives and loses five to a hit, so it stands
        // after the first and goes with the second.
        board.Blast("00", hits);
        Assert.Equal((elementLeft, blockLeft, maskLeft, cleared), (board.Elements, board.Blocks, board.Masks, board.Cleared));
    }

    [Theory]
    [InlineData("1", "t", 1, ".")]
    [InlineData("1", "u", 1, "1")]
    [InlineData("1", "u", 2, ".")]
    [InlineData(".", "u", 1, "1")]
    [InlineData("S", "t", 1, ".")]
    public void A_blast_reaches_the_ground(string element, string ground, int hits, string left)
    {
        var board = new TestBoard(element, ground: ground);
        // The ground is hit even where the cell is empty or holds a skill ball, which itself
        // doesn't mind a blast.
        board.Blast("00", hits);
        Assert.Equal(left, board.Ground);
    }

    [Fact]
    public void What_becomes_something_else_takes_the_hits_of_both()
    {
        var board = new TestBoard(".", "P");
        foreach (var left in (ReadOnlySpan<string>)["1", "2", "."])
        {
            board.Blast("00", 1);
            Assert.Equal((left, ""), (board.Blocks, board.Cleared));
        }

        board = new TestBoard(".", "P");
        // Three hits at once must end like three single ones: what is left over after the change
        // goes on to what has taken its place.
        board.Blast("00", 3);
        Assert.Equal(".", board.Blocks);
    }

    [Fact]
    public void A_frame_that_becomes_another_keeps_its_ball_for_the_hits_of_both()
    {
        var board = new TestBoard("1", masks: "Q");
        foreach (var left in (ReadOnlySpan<(string, string)>)[("1", "1"), (".", "1"), (".", ".")])
        {
            board.Blast("00", 1);
            Assert.Equal(left, (board.Masks, board.Elements));
        }

        board = new TestBoard("1", masks: "Q");
        // The frame and its successor use up both hits, so the ball is still there. In the loop
        // above it goes with the third.
        board.Blast("00", 2);
        Assert.Equal((".", "1"), (board.Masks, board.Elements));
    }

    [Fact]
    public void Lamps_stay_in_another_light()
    {
        // Only the first two colours have a chance, and a lamp never keeps its own, so f can turn
        // into nothing but g.
        var board = new TestBoard("fff/222", colours: "50,50,0,0,0");
        board.Link("00 01 02");
        Assert.Equal(("ggg/222", "guoshi:3"), (board.Elements, board.Cleared));
    }

    [Fact]
    public void A_crystal_feels_the_whole_link_with_all_that_its_balls_count()
    {
        var board = new TestBoard("11v111/222222", "/..J");
        board.At("01").addEquNum(2);
        board.Link("00 01 02 03 04 05");
        // Six linked cells and the two added to 01 make eight blows, which leave the crystal one
        // of its nine lives.
        Assert.Equal(1, board.At("02").universalUseTime);
        Assert.Equal("..v.../22.222", board.Elements);
        // The J at 12 lies below the crystal, and no linked ball is beside it. The crystal passes
        // no blow on.
        Assert.Equal("....../..J...", board.Blocks);
    }

    [Theory]
    [InlineData("E11p", "", "...E", "xiangyu:1")]
    [InlineData("E11p1", "", "....E", "xiangyu:1")]
    [InlineData("Ep1q", "", "..Eq", "xiangyu:1")]    // cakes of another colour don't go with it
    [InlineData("E1f1", "", ".Eg.", "guoshi:1")]     // a lamp ends the meal
    [InlineData("E1p", ".r", "E1p", "")]             // so does a cover, and the cake stays
    [InlineData("E1v1", "", "..vE", "")]             // a crystal keeps its place while it has life left
    [InlineData("E1v", "", ".Ev", "")]
    public void The_eater_walks_along_its_link(string row, string masks, string left, string cleared)
    {
        // One colour has all the chances, so the lamp is sure to become g.
        var board = new TestBoard($"{row}/22222", masks: masks, colours: "0,100,0,0,0");
        // The whole row is offered, and what doesn't fit is left out. In Ep1q the link ends at 02
        // and q stays where it was.
        board.Draw(string.Join(' ', row.Select(static (_, column) => $"0{column}")));
        Assert.True(board.Board.linkItem.Release());
        Assert.Equal((left, cleared), (board.Elements.Split('/')[0], board.Cleared));
        // The eater changes cells while others vanish, so the map and each element's own cell must
        // still agree, and none may be left in the linked state.
        Assert.All(LevelManager.Cells.ToArray(), cell => Assert.True(board.Board.map[cell] is not { } element || (element.Cell == cell && element.state != EquState.Linked)));
    }

    [Theory]
    [InlineData("", "", "", true)]
    [InlineData(".t", "", "", false)]
    [InlineData("", "../.i", "", false)]
    [InlineData("", "../.s", "", true)]     // it will move on
    [InlineData("", "", "../r", false)]
    [InlineData("..t", "..i", "..r", true)]
    public void A_statue_is_found_when_all_its_cells_are_bare(string ground, string blocks, string masks, bool isFound)
    {
        // The statue lies under the four cells of the first two columns. What covers one of them
        // hides it, while the third column has no say.
        var board = new TestBoard("121/212", blocks, masks, ground, bottom: "O");
        Assert.Equal(isFound, board.Board.linkSecDone.checkButtomHinder() > 0);
        // Finding the statue counts once for its goal, however many cells it fills.
        Assert.Equal(isFound ? "zuidiceng:1" : "", board.Cleared);
    }

    private sealed class Crystals : UnseenBattle
    {
        public int Count { get; private set; }

        public override void Trigger(EquItem element, double after) => Count++;
    }
}
