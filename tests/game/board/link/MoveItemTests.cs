/*
 * Checks how a board fills up again after cells have become empty: balls fall, slide in from the
 * side and enter from above, carrying their covers and riders with them. Fall runs the whole
 * movement, and the board is then compared with the expected drawing. The two classes at the end
 * listen to what the battle shows, for the times of entry and the flights to a goal.
 */
namespace Orvane.Game.Tests.Board;

public sealed class MoveItemTests
{
    // Wind balls (5) have come in from above.
    [Theory]
    [InlineData("12/../..", "", "", "", "55/55/12")]
    [InlineData("12/../34", "", "", "", "55/12/34")]
    [InlineData("1/./.", "", "", "-10", "1/./.")]           // a wall in the way
    [InlineData("12/../..", "", "", "-10", "15/55/52")]     // the rest comes from the side
    [InlineData("12/../..", "", "N", "", "15/55/52")]       // a net holds its ball, vines don't
    [InlineData("12/../..", "", "n", "", "55/55/12")]
    [InlineData("..2/.../...", "##", "", "", "##5/.55/552")]    // what slides goes down, too
    [InlineData("1../.../...", ".##", "", "", "5##/55./155")]
    [InlineData("./.", "#", "", "", "#/.")]
    [InlineData("./.", "", "", "-00", "./.")]
    public void Elements_fall_slide_and_come_in(string elements, string blocks, string masks, string walls, string expected)
    {
        var board = new TestBoard(elements, blocks, masks, walls: walls);
        board.Fall();
        // Rock is listed among the obstacles, so it is laid over the elements to give one picture.
        // Both strings have the same shape, so the '/' signs meet.
        var drawn = string.Concat(board.Elements.Zip(board.Blocks, static (element, block) => block == '#' ? '#' : element));
        Assert.Equal(expected, drawn);
    }

    [Fact]
    public void What_covers_a_ball_and_what_rides_on_one_falls_with_it()
    {
        var board = new TestBoard("121/.../...", "s", ".n");
        board.Fall();
        Assert.Equal(("555/555/*21", ".../.../s..", ".../.../.n."), (board.Elements, board.Blocks, board.Masks));
    }

    [Fact]
    public void Two_covers_never_share_a_cell()
    {
        // The lower frame has lost its ball.
        var board = new TestBoard("1/./2", masks: "n/R/");
        board.Fall();
        // The ball could fall into 10, but its net would then meet the frame left there, so it has
        // to stay.
        Assert.Equal(("1/./2", "n/R/."), (board.Elements, board.Masks));
    }

    [Theory]
    [InlineData("./././././././.", "w", "5/5/5/5/5/5/5/5")]
    [InlineData("2./2./2./2./2./2./../2.", ".#/.#/.#/.#/.#/.#/w#/..", "5./5./2./2./2./2./2./22")]    // by the side door
    public void Water_of_life_leaves_at_the_bottom(string elements, string blocks, string left)
    {
        var board = new TestBoard(elements, blocks, goals: "xialuo:2");
        board.Fall();
        // One of the two wanted is counted, and the column has closed up over the place the water
        // left.
        Assert.Equal((left, 1), (board.Elements, board.Battle.Target.targetDic["xialuo"]));
        Assert.DoesNotContain('w', board.Blocks);
    }

    [Fact]
    public void Life_water_flies_to_its_goal_and_its_carrier_is_never_seen()
    {
        var show = new Flights();
        new TestBoard("./././././././.", "w", goals: "xialuo:2", show: show).Fall();
        Assert.Equal(("3122", 0), (string.Join(' ', show.Flown), show.Collected));
    }

    [Theory]
    [InlineData("1/./././.")]
    [InlineData("././././.")]
    [InlineData("1/./1/./.")]
    public void New_balls_come_in_one_after_the_other(string elements)
    {
        var show = new Entrance();
        var board = new TestBoard(elements, show: show);
        // The clock belongs to the battle, which exists only once the board is built. It must be
        // set before Fall, as the first new ball reads it.
        show.Clock = board.Battle.Clock;
        board.Fall();
        // One ball comes for each empty cell, a tenth of a second apart: three cells give 0, 0.1
        // and 0.2.
        Assert.Equal(Enumerable.Range(0, elements.Count(static sign => sign == '.')).Select(static i => i / 10.0), show.Times);
    }

    private sealed class Entrance : UnseenBattle
    {
        public BattleClock? Clock { get; set; }

        public List<double> Times { get; } = [];

        public override void Place(EquItem element)
        {
            // A row below zero lies above the board, so only balls about to enter are noted.
            if (element.posy < 0) Times.Add(Clock!.Now);
        }
    }

    private sealed class Flights : UnseenBattle
    {
        public List<string> Flown { get; } = [];

        public int Collected { get; private set; }

        public override void FlyToGoal(HinderItem obstacle, EquItem? riding) => Flown.Add(obstacle.info.Code);

        public override void Collect(EquItem element) => Collected++;
    }
}
