/*
 * Checks what happens between letting go of a link and the moment the board is open again: skill
 * balls, repeated skills, runes, moving and melting obstacles, planted specials and the end of a
 * won battle. A test draws a board, links, calls Rest and compares the printed layers or counters.
 * By default only colour 5 falls in, so any other sign was drawn or made by a rule; tests that
 * need something else set the colours.
 */
namespace Orvane.Game.Tests.Board;

/// <summary>What follows from a link once the board is full again.</summary>
public sealed class LevelManagerTests
{
    /// <summary>
    /// Runs along the top row and back along the second, so any beginning of it is a connected
    /// path. The first n cells are its first 3n - 1 characters.
    /// </summary>
    private const string Snake = "00 01 02 03 04 05 06 07 17 16 15 14 13 12 11 10";

    [Theory]
    [InlineData(7, "")]
    [InlineData(8, "S")]
    [InlineData(14, "S")]
    [InlineData(15, "T")]
    public void Long_links_leave_a_skill_ball(int length, string ball)
    {
        // The covered row of 2s can't be part of the link and must come out unchanged, which shows
        // that the new ball was put on an open cell.
        var board = new TestBoard("11111111/11111111/22222222", masks: "//rrrrrrrr");
        board.Link(Snake[..((3 * length) - 1)]);
        board.Rest();
        // Compares all skill balls at once, so a second one or one of the wrong sort fails as
        // well. The limits are 8 for "S" and 15 for "T"; 14 still gives "S".
        Assert.Equal(ball, string.Concat(board.Elements.Where(static sign => sign is 'S' or 'T')));
        // Never under a cover.
        Assert.EndsWith("/22222222", board.Elements, StringComparison.Ordinal);
    }

    // The link ends at 02, so there the knight's skill acts again, on whatever has fallen in.
    [Theory]
    [InlineData("", 0, 0, "")]
    [InlineData("521", 1, 1, "02")]
    [InlineData("514=2;1;521", 2, 3, null)]
    [InlineData("522=1", 3, 3, "01 02 03")]
    [InlineData("523=1", 2, 2, "02 12")]
    [InlineData("526=1", 4, 4, "01 02 03 12")]
    [InlineData("530=1", 4, 4, "01 02 03 12")]
    [InlineData("520=3;2", 3, 3, null)]
    [InlineData("529=2=0", 2, 2, null)]
    [InlineData("531=1", 3, 5, null)]
    public void Skills_act_again_after_the_refill(string extra, int fewest, int most, string? cells)
    {
        var marks = new Marks();
        var board = new TestBoard("S112/2222/2222", skill: "515", extra: extra, show: marks);
        board.Link("00 01 02");
        // Drops the marks made while the link was drawn and let go. Nothing has fallen yet, so
        // what is marked from here on belongs to the refill.
        marks.Cells.Clear();
        board.Rest();
        Assert.InRange(marks.Cells.Count, fewest, most);
        // Where the cells depend on chance they are given as null, and only their number is
        // checked. A cell marked twice counts once, since the marks are a set.
        if (cells is not null) Assert.Equal(cells, string.Join(' ', marks.Cells));
        Assert.DoesNotContain('.', board.Elements);
        Assert.True(board.Board.canClickHandler);
    }

    [Fact]
    public void The_knight_may_strike_a_second_time()
    {
        var marks = new Marks();
        var board = new TestBoard("S112/2222/2222", skill: "515", extra: "528", foes: "9000", show: marks);
        board.Link("00 01 02");
        board.Rest();
        // Each strike takes 1000. Hit points and strikes are checked together, so one blow of
        // double strength wouldn't pass.
        Assert.Equal((9000 - (2 * 1000), 2), (board.Battle.Enemies.curHp, marks.Strikes));
    }

    [Fact]
    public void Balls_of_the_colour_get_a_higher_count_first_then_others_take_it()
    {
        var board = new TestBoard("S112/2222/1211", masks: "//r", skill: "515", extra: "525=3;2");
        board.Link("00 01 02");
        board.Rest();
        var counted = LevelManager.Cells.ToArray().Select(cell => board.Board.map[cell]).Where(static element => element is { equNum: > 1 }).ToArray();
        Assert.Equal(3, counted.Length);
        Assert.All(counted, static element => Assert.Equal((3, 1), (element!.equNum, element.baseColor)));
        // The 1 at 20 lies under a cover and keeps its count. That leaves 22 and 23 as the open
        // balls of colour 1, so the third has to be a ball of another colour that takes on colour
        // 1 with the count 3.
        Assert.Equal((1, 3, 3), (board.At("20").equNum, board.At("22").equNum, board.At("23").equNum));
    }

    [Fact]
    public void Runes_take_along_the_balls_of_their_colour()
    {
        // After the link "232" falls into the middle row. The rune at 10 then lies under a 2 and
        // goes with it, and a 5 falls in; the rune at 11 lies under a 3 and stays. The 2 at 12 has
        // no rune below it and stays too.
        var board = new TestBoard("232/111/323", ground: "/22.", goals: "fuwen:3");
        board.Link("10 11 12");
        board.Rest();
        Assert.Equal((".../.2./...", "555/532/323", 2), (board.Ground, board.Elements, board.Battle.Target.targetDic["fuwen"]));
    }

    [Theory]
    [InlineData("232/121/323", true, 0)]
    [InlineData("232/111/323", false, 1)]
    public void A_rune_that_lies_under_its_colour_from_the_start_waits_for_no_link(string elements, bool isLit, int left)
    {
        // The second goal, an enemy that isn't there, keeps the battle from being won by the rune,
        // so the board must open again.
        var board = new TestBoard(elements, ground: "/.2.", goals: "fuwen:1;m6:1");
        Assert.Equal(isLit, board.Board.CollectFirst());
        board.Rest();
        Assert.Equal((left, true), (board.Battle.Target.targetDic["fuwen"], board.Board.canClickHandler));
    }

    [Theory]
    [InlineData("21112/.333.", "", "01 02 03", 3)]
    [InlineData("21112/.333.", "/n...n", "01 02 03", 2)]
    [InlineData("11112/.333.", "", "00 01 02", 1)]    // one is hit: the other keeps still
    public void Poison_flowers_spread_unless_one_is_hit(string elements, string masks, string path, int flowers)
    {
        // The flowers stand at 10 and 14. A link of 01 to 03 touches neither, so a third grows
        // unless both are covered. A link from 00 hits the one at 10, which leaves one and stops
        // the spreading.
        var board = new TestBoard(elements, "/F...F", masks, goals: "grow:2");
        board.Link(path);
        board.Rest();
        Assert.Equal(flowers, board.Blocks.Count(static sign => sign == 'F'));
        // The goal counts the flowers still to be removed, so a new one raises it from 2 to 3.
        Assert.Equal(flowers, board.Battle.Target.targetDic["grow"]);
        Assert.Equal(flowers, board.Elements.Count(static sign => sign == '.'));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("//.n", false)]
    public void Monsters_jump_onto_a_ball_and_leave_a_gap_to_fill(string masks, bool jumps)
    {
        var board = new TestBoard("111/222/2.2", "//.m", masks);
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal(1, board.Blocks.Count(static sign => sign == 'm'));
        Assert.Equal(jumps, board.Blocks != ".../.../.m.");
        // Both drawings have the same shape, so equal places in the text mean the same cell. The
        // monster must stand on the only gap, and the cell it left must have been filled.
        Assert.Equal(board.Blocks.IndexOf('m', StringComparison.Ordinal), board.Elements.IndexOf('.', StringComparison.Ordinal));
    }

    [Fact]
    public void Some_obstacles_melt_and_leave_a_gap_to_fill()
    {
        var board = new TestBoard("111./2224/3334", "...M");
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal("...1/..../....", board.Blocks);
        // A prop must not melt it further: it still shows one hit. The second link runs along the
        // bottom row, away from 03, so the obstacle goes by melting and not by a neighbour's
        // blast.
        board.Battle.Props.useHamerPropSec(TestBoard.Cell("10"));
        board.Rest();
        Assert.Equal("...1/..../....", board.Blocks);

        board.Link("20 21 22");
        board.Rest();
        Assert.Equal(("..../..../....", true), (board.Blocks, board.Board.map[TestBoard.Cell("03")] is not null));
    }

    [Fact]
    public void A_ball_whose_frame_has_melted_goes_with_the_next_link()
    {
        // The 4 at 03 isn't part of the link. Its frame has a single life, and once that is gone
        // the ball stays on the board and is marked for the next link.
        var board = new TestBoard("1114/2224", masks: "...Z");
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal(("..../....", 1), (board.Masks, board.At("03").universalUseTime));
    }

    [Fact]
    public void Balls_change_their_colour_once_a_link()
    {
        // The level has only the colours 1 and 2, so one change turns "klk" into "lkl", and a
        // second change in the same turn would turn it back and be noticed.
        var board = new TestBoard("333/klk", colours: "50,50,0,0,0");
        board.Link("00 01 02");
        board.Rest();
        Assert.EndsWith("/lkl", board.Elements, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("11;12", "0,0,0,0,100", "ab")]
    [InlineData("16", "0,100,0,0,0", "b")]    // any: by the level's colours
    public void The_refill_keeps_some_specials_on_the_board(string specials, string colours, string kinds)
    {
        var board = new TestBoard("333333/333333/333333/333333", specials: specials, rule: "100=2", colours: colours);
        var (seen, most) = (new SortedSet<char>(), 0);
        for (var turn = 0; turn < 40; turn++)
        {
            Assert.True(board.Board.checkMapFlush.autoCheckCanLink());
            board.Link(string.Join(' ', board.Board.checkMapFlush.Found.Select(TestBoard.Name)));
            board.Rest();
            // Forty turns need more than the 20 moves of the level, so the moves are filled up
            // again after each.
            board.Battle.Steps.leftStep = 20;
            var there = board.Elements.Where(static sign => sign is >= 'a' and <= 'e').ToArray();
            seen.UnionWith(there);
            most = Math.Max(most, there.Length);
            // The board's own counter has to follow each special that falls in or is cleared, as
            // the refill keeps to its limit of 2 by it.
            Assert.Equal(there.Length, board.Board.curSpecailNum);
        }

        Assert.Equal((kinds, 2), (string.Concat(seen), most));
    }

    [Fact]
    public void Some_specials_are_planted_with_each_link()
    {
        var board = new TestBoard("333/222/222", specials: "11;12", rule: "101=9;2");
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal(2, board.Elements.Count(static sign => sign is 'a' or 'b'));
    }

    [Fact]
    public void Specials_come_to_their_places_one_after_the_other()
    {
        // The second place lies under ice and waits.
        var board = new TestBoard("333/222/222/2.2", "///.J", specials: "11;12", rule: "104=20;31;21;22");
        var places = "";
        for (var turn = 0; turn < 4; turn++)
        {
            // The top row can be linked every turn: the 3s go first, and after that three 5s fall
            // in each time.
            board.Link("00 01 02");
            board.Rest();
            foreach (var cell in LevelManager.Cells)
            {
                if (board.Board.map[cell] is not { isSpecail: true } special) continue;

                places += $"{TestBoard.Name(cell)}{special.baseColor} ";
                // It is collected by other means.
                special.setInfo(board.Battle.Tables.Kinds["2"]);
                // setInfo changes the ball but not the counter, so the special has to be taken off
                // by hand.
                board.Board.curSpecailNum--;
            }
        }

        // The kinds take turns, 1, 2 and 1 again, while the place 31 is passed over as long as the
        // ice is there.
        Assert.Equal("201 212 221 ", places);
    }

    [Fact]
    public void When_the_goals_are_met_skill_balls_go_off_and_moves_turn_into_skills()
    {
        // The three "a" meet the goal with the first of four moves. Three moves and the balls "T"
        // and "S" are left over, and all of them must be used up before the clock is idle.
        var board = new TestBoard("aaa22222/T333333T/444S4444", goals: "teshu:3", moves: 4, skill: "5101");
        board.Link("00 01 02");
        board.Rest();
        Assert.True(board.Battle.IsWon);
        Assert.Equal(0, board.Battle.Steps.leftStep);
        Assert.Matches(@"^1\|1\|0,[1|]+,3,360,$", board.Battle.Score.scoreInfo);
        Assert.True(board.Battle.Clock.IsIdle);
    }

    private sealed class Marks : UnseenBattle
    {
        public SortedSet<string> Cells { get; } = [];

        public int Strikes { get; private set; }

        public override void Strike(int slot) => Strikes++;

        public override void Mark(ExplosionIcon icon, int cell)
        {
            // Icons without hits are shown too, but only those that will hurt something count.
            if (icon.hurtNum > 0) Cells.Add(TestBoard.Name(cell));
        }
    }
}
