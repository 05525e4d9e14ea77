/*
 * Checks how blows, power and skills of the enemies follow from links, with foes that stand in
 * line and step up one after the other. Each test builds a board, links, lets it come to rest and
 * then reads the hit points, the power or the number of obstacles dropped. The numbers rest on two
 * values of the test board: 100 for a plain ball and 10 power a round.
 */
namespace Orvane.Game.Tests.Board;

public sealed class EnemyManagerTests
{
    private const string Drawn = "1111/2222/3333/4444";

    [Theory]
    [InlineData("9000", 8700, 0)]
    [InlineData("300 500", 500, 1)]
    [InlineData("100 500", 300, 1)]
    [InlineData("100 150 500", 450, 2)]
    public void What_a_blow_has_left_over_hits_the_next(string foes, int left, int fallen)
    {
        // The blow is worth 300. Against "100 150 500" it fells two foes and has 50 left, so the
        // third stands at 450. Against "300 500" nothing is left over and the second stays whole.
        var board = new TestBoard(Drawn, foes: foes);
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal((left, 9 - fallen, fallen), (board.Battle.Enemies.curHp, board.Battle.Target.targetDic["m6"], board.Battle.Statistic.killEnemy));
        Assert.True(board.Board.canClickHandler);
    }

    [Theory]
    [InlineData("3051;2;30", "0 0 2 2 2 4")]
    [InlineData("3051;0;10", "0 0 0 0 0 0")]
    [InlineData("3103;3;20", "0 3 3 6 6 9")]
    [InlineData("shihua;1;10", "1 2 3 4 5 6")]
    [InlineData("0;1;10", "0 0 0 0 0 0")]
    public void It_acts_whenever_it_has_the_power(string skill, string dropped)
    {
        // Links in the wind that falls in at the left don't touch the right side, so nothing is broken again.
        var drops = new Drops();
        // With 10 power a turn, a cost of 30 lets it act on turns 3 and 6, so two obstacles at a
        // time give "0 0 2 2 2 4". The foe has 90000 hit points so that it outlives all six turns.
        var board = new TestBoard("11144444/22244444/33344444/44444444", foes: "90000", foeSkill: skill, show: drops);
        var counts = new List<int>();
        for (var turn = 0; turn < 6; turn++)
        {
            // The search also fills Found, which the next line links, so it has to run anew each
            // turn.
            Assert.True(board.Board.checkMapFlush.autoCheckCanLink());
            board.Link(string.Join(' ', board.Board.checkMapFlush.Found.Select(TestBoard.Name)));
            board.Rest();
            Assert.True(board.Board.canClickHandler);
            counts.Add(drops.Count);
        }

        Assert.Equal(dropped, string.Join(' ', counts));
    }

    [Fact]
    public void Stone_keeps_the_colour_of_its_ball()
    {
        var drops = new Drops();
        // Once the 1s are gone only colour 3 is left or falls in, so all nine stones must be 3199
        // + 3 = 3202. The other cells of the square are rock.
        var board = new TestBoard("111/333/333", foes: "90000", foeSkill: "shihua;9;10", colours: "0,0,100,0,0", show: drops);
        board.Link("00 01 02");
        board.Rest();
        Assert.Equal(9, drops.Count);
        Assert.All(LevelManager.Cells.ToArray(), cell => Assert.True(board.Board.rectHDic[cell]!.info.Code is "3202" or "3999"));
    }

    // A blow of three balls is worth 300. The longer the link, the later the board comes to rest.
    [Theory]
    [InlineData("300 9000", 3)]
    [InlineData("100 150 9000", 3)]
    [InlineData("300 9000", 16)]
    [InlineData("300 150 9000", 16)]
    public void Whoever_follows_gains_power_in_the_same_turn(string foes, int length)
    {
        var board = new TestBoard("11111111/11111111/22222222", foes: foes, foeSkill: "3051;1;30");
        // A cell name and its blank take three characters, so n cells are the first 3n - 1: 8 for
        // three cells, 47 for all sixteen.
        board.Link("00 01 02 03 04 05 06 07 17 16 15 14 13 12 11 10"[..((3 * length) - 1)]);
        board.Rest();
        // The skill costs 30, so the 10 gained in this turn can't have been spent and shows up
        // unchanged.
        Assert.Equal((false, 10), (board.Battle.Enemies.dead, board.Battle.Enemies.curPower));
    }

    [Fact]
    public void It_neither_acts_while_it_falls_nor_after_a_prop()
    {
        var drops = new Drops();
        var board = new TestBoard(Drawn, foes: "300 9000", foeSkill: "3051;1;20", show: drops);
        board.Link("00 01 02");
        while (!board.Battle.Enemies.dead) board.Battle.Clock.Next();
        board.Rest();
        Assert.Equal(0, drops.Count);

        // A prop is no turn: the power stays at 10. The link after it brings 20, which is the
        // cost, and the one obstacle drops.
        board.Battle.Props.useHamerPropSec(TestBoard.Cell("33"));
        board.Rest();
        Assert.Equal((0, 10), (drops.Count, board.Battle.Enemies.curPower));

        board.Link("10 11 12");
        board.Rest();
        Assert.Equal(1, drops.Count);
    }

    [Theory]
    [InlineData("", "1000", 700)]
    [InlineData("H", "1000", 770)]
    [InlineData("HH", "1000", 840)]
    [InlineData("H", "9000", 9000)]
    [InlineData("H", "300 1000", 1000)]
    public void Obstacles_heal_it_after_the_blow(string blocks, string foes, int left)
    {
        // The obstacles stand on the cells drawn without a ball. After the blow 700 are left and
        // each "H" adds 70, so two give 840. From 8700 the healing stops at the full 9000.
        var board = new TestBoard("..222/11144/33355", blocks, foes: foes);
        board.Link("10 11 12");
        board.Rest();
        Assert.Equal(left, board.Battle.Enemies.curHp);
    }

    [Fact]
    public void Nobody_links_while_the_next_is_on_the_way()
    {
        // Three balls of two colours can't always be linked, so the board is shuffled meanwhile.
        for (var seed = 0; seed < 20; seed++)
        {
            // The five small foes use up 50 of the 300, and each fall brings a moment without a
            // living enemy. Twenty seeds vary what falls in, so that some boards need a shuffle in
            // that time.
            var board = new TestBoard("111", foes: "10 10 10 10 10 9000", colours: "50,50,0,0,0", seed: seed);
            board.Link("00 01 02");
            while (board.Battle.Clock.Next()) Assert.False(board.Board.canClickHandler && board.Battle.Enemies.dead);
            Assert.Equal(9000 - 250, board.Battle.Enemies.curHp);
        }
    }

    [Fact]
    public void The_second_blow_of_the_last_move_can_still_win()
    {
        // The only move is spent on this link, which ends on the skill ball at 07. The battle is
        // then complete but not won, and Rest has to go on until the second blow.
        var board = new TestBoard("1111111S/11111111", goals: "m6:1", moves: 1, skill: "515", extra: "528", foes: "4000");
        board.Link("10 00 11 01 12 02 13 03 14 04 15 05 16 06 17 07");
        board.Rest();
        Assert.True(board.Battle.IsWon);
    }

    private sealed class Drops : UnseenBattle
    {
        public int Count { get; private set; }

        public override void Drop(HinderItem obstacle, double flight, bool isStone) => Count++;
    }
}
