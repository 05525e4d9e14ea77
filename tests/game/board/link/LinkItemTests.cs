/*
 * Checks which cells a drawn link takes, what skills mark and lend along it, and what it does to
 * foes and crystals. Each test writes its board as rows of signs parted by '/', and names cells by
 * row and column, so 03 is the fourth cell of the top row. Draw leaves the link in hand, so that
 * Drag, Cancel or Release can follow, while Link is followed by Rest before health or new balls
 * are read. Of the two classes at the end, one limits what may be linked and the other notes the
 * previews.
 */
namespace Orvane.Game.Tests.Board;

public sealed class LinkItemTests
{
    /// <summary>
    /// Eight full rows of eight, so a skill's marks are cut off by nothing but the edges.
    /// </summary>
    private const string Full = "12121212/21212121/12121212/21212121/12121212/21212121/12121212/21212121";

    [Theory]
    [InlineData("111", 3)]
    [InlineData("112", 2)]
    [InlineData("1af", 3)]    // whatever has the colour
    [InlineData("1v1", 3)]
    [InlineData("S11", 3)]    // a skill ball begins, ends or joins
    [InlineData("1S1", 3)]
    [InlineData("S12", 2)]
    [InlineData("1S2", 2)]    // but does not lead to another colour
    [InlineData("1ST", 2)]    // one is enough
    [InlineData("A11", 0)]    // the universal ball never begins
    [InlineData("1A1", 2)]    // and leads to another colour only
    [InlineData("1A22", 4)]
    [InlineData("1A21", 3)]
    [InlineData("E1p", 3)]    // cakes need the eater, and the eater begins
    [InlineData("Epq", 2)]
    [InlineData("1p1", 1)]
    [InlineData("p11", 0)]
    [InlineData("1E1", 1)]
    [InlineData("ES1", 3)]
    public void A_link_takes_what_fits(string row, int joined)
    {
        // The last row makes sure that the board can be played.
        var board = new TestBoard($"{row}/{new string('.', row.Length)}/333");
        // The path names the columns of the top row in turn, whatever lies there, and Draw answers
        // how many cells are linked at the end. For 1A22 it is 00 01 02 03, and 4 means that none
        // was refused.
        Assert.Equal(joined, board.Draw(string.Join(' ', row.Select(static (_, column) => $"0{column}"))));
    }

    [Theory]
    [InlineData("r", 3)]    // a frame lets go
    [InlineData("n", 1)]    // vines and nets don't
    [InlineData("N", 1)]
    public void A_mask_may_keep_a_ball_out(string mask, int joined) =>
        Assert.Equal(joined, new TestBoard("111/333", masks: $".{mask}").Draw("00 01 02"));

    /// <summary>
    /// Cells 01 and 02 would fit each other, but the answer is still 0: a refused beginning is not
    /// made good further along the path.
    /// </summary>
    [Fact]
    public void Nothing_begins_with_what_carries_an_obstacle() => Assert.Equal(0, new TestBoard("111/333", blocks: "s").Draw("00 01 02"));

    // a b
    // c d
    [Fact]
    public void A_diagonal_step_needs_one_free_way_round_the_corner()
    {
        // From and To are the two cells a wall parts: '|' stands to the right of the cell it
        // names, '-' above it.
        var sides = new[] { (Name: "|00", From: "00", To: "01"), (Name: "|10", From: "10", To: "11"), (Name: "-10", From: "00", To: "10"), (Name: "-11", From: "01", To: "11") };
        // Each bit of the number stands for one wall. Set 5 is |00 and -10, which shut 00 in, so
        // 00 to 11 is closed while 01 to 10 stays open by way of 11.
        for (var set = 0; set < 16; set++)
        {
            var walls = sides.Where((_, i) => (set & (1 << i)) != 0).ToArray();
            var board = new TestBoard("11/11", walls: string.Join(' ', walls.Select(static wall => wall.Name)));
            // Each wall is listed in one direction only but stops both, so the pair is compared
            // either way round.
            bool IsFree(string a, string b) => !walls.Any(wall => (wall.From, wall.To) == (a, b) || (wall.From, wall.To) == (b, a));

            foreach (var (from, to, one, other) in new[] { ("00", "11", "01", "10"), ("11", "00", "01", "10"), ("01", "10", "00", "11"), ("10", "01", "00", "11") })
            {
                var isOpen = (IsFree(from, one) && IsFree(one, to)) || (IsFree(from, other) && IsFree(other, to));
                // The direction is searched for by its effect, so the test doesn't depend on how
                // the eight are numbered.
                var direction = Enumerable.Range(0, 8).First(direction => LevelManager.Step(TestBoard.Cell(from), direction) == TestBoard.Cell(to));
                Assert.True(isOpen == board.Board.IsOpen(TestBoard.Cell(from), direction), $"{from} to {to} with {string.Join(' ', walls.Select(static wall => wall.Name))}");
            }
        }
    }

    /// <summary>
    /// The second value is the cell the skill starts from. 5102 reaches two cells to each side:
    /// from 36 that is 34 to 37, as the edge cuts off the last. 517=3 goes three steps along the
    /// diagonals, and from 06 only 17 is left on the right.
    /// </summary>
    [Theory]
    [InlineData("510", "34", "30 31 32 33 34 35 36 37")]
    [InlineData("5102", "00", "00 01 02")]
    [InlineData("5102", "36", "34 35 36 37")]
    [InlineData("511", "34", "04 14 24 34 44 54 64 74")]
    [InlineData("5111", "74", "64 74")]
    [InlineData("512=1", "34", "24 33 34 35 44")]
    [InlineData("512=1", "00", "00 01 10")]
    [InlineData("512=2", "77", "66 67 76 77")]
    [InlineData("512=3", "33", "13 22 23 24 31 32 33 34 35 42 43 44 53")]
    [InlineData("512=5", "22", "01 02 03 10 11 12 13 14 20 21 22 23 24 30 31 32 33 34 41 42 43")]
    [InlineData("512=9", "22", "01 02 03 10 11 12 13 14 20 21 22 23 24 30 31 32 33 34 41 42 43")]
    [InlineData("5131", "34", "24 33 34 35 44")]
    [InlineData("5131", "70", "60 70 71")]
    [InlineData("515", "34", "34")]
    [InlineData("514=0;1;515", "34", "34")]
    [InlineData("517=2", "33", "11 15 22 24 33 42 44 51 55")]
    [InlineData("517=3", "06", "06 15 17 24 33")]
    [InlineData("", "34", "")]
    public void A_skill_hits_its_cells(string skill, string at, string cells)
    {
        var board = new TestBoard(Full);
        board.Board.linkItem.setExplosionEqu(board.At(at), Skill.Read(skill), null, isExtra: false);
        Assert.Equal(cells, board.Marked);
    }

    [Fact]
    public void Single_points_hit_only_where_there_is_something()
    {
        // The wind ball under no mask is spared, rock can't be broken.
        var board = new TestBoard("15S/.1a/E..", blocks: "..././..i", masks: "../n");
        var hits = new Dictionary<string, int>();
        // The cells are drawn by lot, so many rounds are needed for each possible one to turn up.
        for (var i = 0; i < 300; i++)
        {
            board.Board.linkItem.setExplosionEqu(board.At("20"), Skill.Read("514=2;3"), null, isExtra: false);
            // However the cells fall, the blows of one round add up to 2 * 3 = 6.
            Assert.Equal(6, board.Board.linkItem.explosionIcons.Values.Sum(static icon => icon.hurtNum));
            foreach (var icon in board.Board.linkItem.explosionIcons.Values.Where(static icon => icon.hurtNum > 0)) hits[TestBoard.Name(icon.key)] = 1;
            // Without this the marks of one round would be counted again in the next, and the sum
            // would no longer be six.
            board.Board.linkItem.explosionClear(forgetExtras: true);
        }

        // Cell 10 holds only a net and 22 only an obstacle, and both are hit. The skill ball at
        // 02, the eater at 20 and the empty 21 are not.
        Assert.Equal("00 10 11 12 22", string.Join(' ', hits.Keys.Order()));
    }

    // The great one, T, lends the first skill to a whole colour. Where it ends the link itself, nobody is left for the second.
    [Theory]
    [InlineData("111S", 1)]
    [InlineData("T111", 1)]
    [InlineData("111T", 0)]
    public void A_great_skill_ball_is_stronger_before_the_end_of_the_link(string elements, int extras)
    {
        var board = new TestBoard(elements, skill: "510", extra: "522=1");
        board.Draw("00 01 02 03");
        Assert.Equal(extras, board.Board.extra_exploAgain_EquInfo.Count);
    }

    [Fact]
    public void The_knight_lends_his_skill_to_the_end_of_the_link_and_takes_it_back()
    {
        var board = new TestBoard("S11111/2222v1", skill: "514=1;1", extra: "522=1");
        var link = board.Board.linkItem;
        board.Draw("00 01 02");
        Assert.Equal(Skill.Read("514=1;1"), board.At("02").skill);
        Assert.Single(board.At("02").effPos);

        // The skill moves on with the end of the link, so 02 must lose both the skill and the one
        // cell it had picked.
        link.Drag(TestBoard.Cell("03"));
        Assert.Equal((null, 0), (board.At("02").skill, board.At("02").effPos.Count));
        Assert.Single(board.Board.extra_exploAgain_EquInfo);

        // Crystals take hits, so the ball before them deals them.
        link.Drag(TestBoard.Cell("14"));
        link.Drag(TestBoard.Cell("15"));
        Assert.Equal(Skill.Read("514=1;1"), board.At("03").skill);

        // Cancelling has to undo all that the link lent: marks, extras and skills. It also opens
        // the board to the player again.
        link.Cancel();
        Assert.Empty(link.explosionIcons);
        Assert.Empty(board.Board.extra_exploAgain_EquInfo);
        Assert.All(LevelManager.Cells.ToArray(), cell => Assert.Null(board.Board.map[cell]?.skill));
        Assert.True(board.Board.canClickHandler);
    }

    [Fact]
    public void The_great_skill_ball_lends_the_skill_to_every_ball_of_the_colour()
    {
        var board = new TestBoard("T1122/22222/21222/22221", masks: "///....n", skill: "5111");
        Assert.Equal(3, board.Draw("00 01 02"));
        // With 5111 each ball marks itself and the cells above and below. The 1 at 21 lies outside
        // the link but lends too, so 11 is marked from 01 and from 21. The 1 at 34 is under a net
        // and adds nothing.
        Assert.Equal("00 01 02 10 11:2 12 21 31", board.Marked);
    }

    [Theory]
    [InlineData("111", "00 01 02", 300)]
    [InlineData("11111111", "00 01 02 03 04 05 06 07", 1200)]
    [InlineData("1A22", "00 01 02 03", 200)]    // of two colours the last one counts
    [InlineData("2A11", "00 01 02 03", 200)]
    [InlineData("3A11", "00 01 02 03", 200)]
    [InlineData("1A33", "00 01 02 03", 100)]    // unless it can't hurt
    [InlineData("S11", "00 01 02", 1000)]       // a skill ball adds eight blows, a great one forty
    [InlineData("T11", "00 01 02", 4200)]
    [InlineData("S33", "00 01 02", 800)]
    public void A_link_hurts_by_its_length_and_colour(string row, string path, int points)
    {
        // The foe has 9000 health, and balls of colour 3 don't hurt it. S33 therefore deals only
        // the 800 of its skill ball, while S11 adds 200 for its two balls.
        var board = new TestBoard($"{row}/444", foes: "9000:3");
        board.Link(path);
        board.Rest();
        Assert.Equal(9000 - points, board.Battle.Enemies.curHp);
    }

    [Fact]
    public void Crystals_show_what_a_link_would_leave_of_them()
    {
        var show = new Previews();
        var board = new TestBoard("S122/2v33/v444", skill: "5111", show: show);
        board.Draw("00 01");
        // The skill lent to 01 reaches the crystal below, and a blast counts five there: 9 - 5 =
        // 4. The crystal at 20 is out of reach.
        Assert.Equal((4, 9), (show.Left["11"], show.Left["20"]));

        board.Board.linkItem.Drag(TestBoard.Cell("11"));
        // Once linked, the crystal also feels the three cells of the link: 9 - 5 - 3 = 1.
        Assert.Equal((1, 9), (show.Left["11"], show.Left["20"]));

        // Dragging back to the cell before takes the last one off the link.
        board.Board.linkItem.Drag(TestBoard.Cell("01"));
        Assert.Equal(4, show.Left["11"]);
        board.Board.linkItem.Release();
        // Two cells are too few for a link, so letting go puts the preview back to full life.
        Assert.Equal(9, show.Left["11"]);
    }

    [Fact]
    public void A_lesson_leaves_only_its_own_link()
    {
        var board = new TestBoard("11111111/11111111/22222222", guide: new Lesson("07 06 05 04 03 02 01 00", "24"));
        Assert.Equal(0, board.Draw("00 01 02"));
        // Cell 14 has the right colour and lies next to 04, but the lesson wants 03 as its fifth
        // cell.
        Assert.Equal(4, board.Draw("07 06 05 04 14"));
        // An unfinished lesson is refused and costs no move.
        Assert.False(board.Board.linkItem.Release());
        Assert.Equal(20, board.Battle.Steps.leftStep);

        board.Link("07 06 05 04 03 02 01 00");
        board.Rest();
        Assert.True(board.At("24").isSuper, board.Elements);
    }

    private sealed class Lesson(string path, string skillBall) : BattleGuide
    {
        private readonly int[] cells = [.. path.Split(' ').Select(TestBoard.Cell)];

        public override int SkillBallCell => TestBoard.Cell(skillBall);

        /// <summary>
        /// The number of cells already linked is also the index of the next one. The length is
        /// checked first, so that a finished path takes no more instead of reading past its end.
        /// </summary>
        public override bool MayJoin(int cell, int linked) => linked < cells.Length && cells[linked] == cell;

        /// <summary>
        /// The count is enough here, because MayJoin has let in only the right cells in the right
        /// order.
        /// </summary>
        public override bool IsWhole(int linked) => linked == cells.Length;
    }

    private sealed class Previews : UnseenBattle
    {
        public Dictionary<string, int> Left { get; } = [];

        /// <summary>
        /// A later preview of the same cell replaces the earlier one, so Left holds what was shown
        /// last.
        /// </summary>
        public override void Preview(EquItem crystal, int left) => Left[TestBoard.Name(crystal.Cell)] = left;
    }
}
