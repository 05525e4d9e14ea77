/*
 * Tries single boards on the real battle page, comparing the rules held in Battle with what the
 * page draws and what the server answers. Begin opens a level and hands back its battle; from
 * there a test either moves the finger with Hand at the place Pixel computes, or lets a
 * BoardPlayer make the link. Input and animation act only when the game is stepped, so nearly
 * every action is followed by Step or RunUntil. Pieces, Auras and Picture reduce a board to
 * numbers or text that can be compared before and after.
 */
using System.Numerics;
using myspace;
using Orvane.Game.Tests.Whole;
using Orvane.Engine;

namespace Orvane.Game.Tests.Board;

/// <summary>The battle screen under the player's finger, and what the server says to it.</summary>
public sealed class BattlePageTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test and each row of data, so every case has a game of
    /// its own. No hammer and 100 coins are what the purchase test starts from.
    /// </summary>
    private readonly TestGame game = new TestGame(player: static player => (player.ItemHammer, player.Money) = (0, 100)).EnterMain();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_battle_is_paid_once_however_often_it_is_asked_for()
    {
        var power = game.Player.Power;
        PkProxy.curLevel = 1;
        PkProxy.RqsStartPk();
        // Asked again while the first request is still under way; this one must cost nothing.
        PkProxy.RqsStartPk();
        game.RunUntil(() => !PkProxy.IsStarting);
        game.Step(1);

        var cost = int.Parse(PkProxy.CurLvConf.Cost_strength!);
        // With two payments the power would have fallen by twice the cost.
        Assert.Equal(power - cost, game.Player.Power);
    }

    /// <summary>
    /// Accepted is a number, an underscore and a key of 16 characters. The other rows each break
    /// one part: a key of 4 characters, no underscore, no number, nothing at all.
    /// </summary>
    [Theory]
    [InlineData("12_0123456789abcdef", true)]
    [InlineData("12_0123", false)]
    [InlineData("120123456789abcdef", false)]
    [InlineData("_0123456789abcdef", false)]
    [InlineData("", false)]
    public void Only_a_code_with_a_whole_key_opens_a_battle(string text, bool isKey) => Assert.Equal(isKey, BattleKey.Read(text) is not null);

    [Fact]
    public void Another_player_finds_the_map_and_a_squad_stands_in_the_order_of_its_elements()
    {
        Begin(13);
        GM.facade.Send(Notices.TowerKnights, [new KnightProperty { Code = "SKBoy004" }, new KnightProperty { Code = "SKBoy002" }, new KnightProperty { Code = "SKBoy003" }]);
        // Sent as 004, 002, 003, the knights come out by rising element, whatever order they
        // arrive in.
        Assert.Equal([2, 3, 5], PkProxy.pktaskKnights.Select(static knight => PkProxy.Tables.Knights[knight.Code!].Diagrams_type));

        // A redraw by itself must not leave the battle; only together with SwitchAccountSec does
        // it lead to the map.
        Sheets.Redraw();
        game.Step(1);
        Assert.True(GM.inPkModule);
        GM.SwitchAccountSec = true;
        Sheets.Redraw();
        game.RunUntil(static () => Scene.Find<AdventureView>() is { IsOpen: true });
        // Both flags have to be down again, or the next redraw would treat the new player as the
        // old one.
        Assert.Equal((false, false), (GM.inPkModule, GM.SwitchAccountSec));
    }

    // The finger jumps over the whole way within one frame.
    [Theory]
    [InlineData(0, 0, 3, 3, 4)]
    [InlineData(7, 1, 7, 6, 6)]
    [InlineData(6, 6, 2, 2, 5)]
    [InlineData(1, 4, 5, 4, 5)]
    public void A_quick_swipe_links_every_ball_on_its_way(int fromRow, int fromColumn, int toRow, int toColumn, int count)
    {
        var battle = Begin(13);
        // All balls get the same kind, so that the length of the link depends on the way of the
        // finger alone.
        foreach (var cell in LevelManager.Cells) battle.Board.Become(battle.Board.map[cell]!, "4");
        Hand.Down(Pixel(fromRow, fromColumn));
        game.Step();
        Hand.Move(Pixel(toRow, toColumn));
        // A frame must pass between pressing, moving and lifting, for the page to see each of
        // them.
        game.Step();
        // Both ends count: from (0, 0) to (3, 3) the way leads over 4 balls, from (7, 1) to (7, 6)
        // over 6.
        Assert.Equal(count, battle.Board.linkItem.linkEqus.Count);

        var moves = battle.Steps.leftStep;
        Hand.Up();
        game.Step();
        // The whole link costs one move, however many balls it holds, and only when the finger is
        // lifted.
        Assert.Equal(moves - 1, battle.Steps.leftStep);
    }

    [Fact]
    public void A_cross_shows_both_its_lines_wherever_it_goes_off()
    {
        var ball = Begin(13).Board.map[LevelManager.Key(3, 3)]!;
        var screen = Scene.Find<PkView>()!.screen;
        // Effects may already lie on the board, so only the increase is judged.
        var before = screen.effects.Count;
        // Shown on the screen directly, without a link or a special ball that would set it off.
        screen.Blast(ball, new Blast(BlastShape.Cross), 0);
        Assert.Equal(before + 4, screen.effects.Count);
    }

    [Fact]
    public void A_refused_prop_changes_nothing_and_gives_the_board_back()
    {
        var battle = Begin(13);
        var before = Picture(battle);
        game.World.Refuse<LevelItemUseRQ>("不行");
        game.Tap("magicBtn");
        game.Step(0.3f);
        // The prop is chosen by now; this touch on a ball is what asks the server to use it.
        Hand.Down(Pixel(3, 3));
        game.Step();
        Hand.Up();
        game.Step(1);

        Assert.Equal("不行", game.LastBubble);
        Assert.Equal(before, Picture(battle));
        // The board is closed while a prop is in use. If it stayed so after a refusal, the battle
        // could not go on.
        Assert.True(battle.Board.canClickHandler);
    }

    [Fact]
    public void Who_puts_a_prop_away_gets_her_hint_again()
    {
        // The cells of the link that the game has found and would hint at.
        var found = Begin(13).Board.checkMapFlush.Found;
        game.Tap("magicBtn");
        game.Step(0.3f);
        game.Tap("undo");
        // The hint is seen by the size of its balls: all of them have to differ from their normal
        // scale in the same frame.
        game.RunUntil(() => found.All(static cell => Scene.Find<PkView>()!.screen.ElementAt(cell)!.Scale != Vector3.One));
    }

    [Fact]
    public void A_prop_that_has_run_out_can_be_bought_at_the_board()
    {
        Begin(13);
        // With no hammer left the button opens the shop instead of taking up the prop.
        game.Tap("hamerBtn");
        game.RunUntil(static () => Scene.Find<MultyShopItemPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        game.RunUntil(() => game.Player.ItemHammer == 1);
        // The hammer costs 20 of the 100 coins.
        Assert.Equal(80, game.Player.Money);
    }

    /// <summary>Left at any moment: in a link, while things fly, burst or fall, while the enemy acts or the goals are read.</summary>
    [Fact]
    public void Nothing_of_one_battle_is_left_in_the_next()
    {
        // A fixed seed, so that a failing round comes again at the same moment in the next run.
        var random = new Random(4);
        Begin(13);
        var view = Scene.Find<PkView>()!;
        for (var round = 0; round < 10; round++)
        {
            var old = view.battle!;
            if (old.Board.canClickHandler)
            {
                // Sixteen balls of one kind make sure that there is a long link to play.
                foreach (var cell in LevelManager.Cells[..16])
                    if (old.Board.map[cell] is { } ball) old.Board.Become(ball, "1");
                var path = new BoardPlayer(old, random).Best();
                // Two rounds of three play the link; the third only presses its first ball and is
                // left with the link still open.
                if (round % 3 > 0) new BoardPlayer(old, random).Link(path);
                else old.Board.linkItem.Press(path[0]);
            }

            if (round % 4 == 1) old.Board.setRangeEnemyEqu("3051", 3);
            // A random time below 4, so that the battle is left in a different stage each round.
            game.Step((float)random.NextDouble() * 4);
            // Even rounds hide the page first; odd ones open the next battle right over the old
            // one.
            if (round % 2 == 0) view.Hide();
            PkProxy.curLevel = random.Next(1, PkProxy.Tables.LevelCount + 1);
            ((AdventureView)GM.facade.RetrieveMediator(AdventureMediator.NAME)!.ViewComponent!).toPk("1_0123456789abcdef");

            Assert.Null(Scene.Find<EnemyLook>());
            for (var moment = 0; moment < 5; moment++)
            {
                // What is drawn must equal what the new board holds: one picture for each piece
                // and one effect for each special ball. The round stands on both sides only so
                // that a failure names it.
                Assert.Equal((round, Pieces(view.battle!), Auras(view.battle!)), (round, view.screen.Count - view.screen.effects.Count, view.screen.effects.Count));
                // Anything still waiting on the old clock could reach into the new battle later.
                Assert.True(old.Clock.IsIdle);
                game.Step(0.2f);
            }

            Scene.Find<PkTarget>()!.closePane();
            game.Step((float)random.NextDouble() * 3);
        }
    }

    [Fact]
    public void Moves_of_an_hourglass_are_counted_when_they_arrive()
    {
        var battle = Begin(85);
        var moves = battle.Steps.leftStep;
        // Two hourglasses stand above.
        int[] cells = [LevelManager.Key(3, 3), LevelManager.Key(3, 4), LevelManager.Key(3, 5)];
        foreach (var cell in cells) battle.Board.Become(battle.Board.map[cell]!, "1");
        new BoardPlayer(battle, new Random(1)).Link(cells);
        game.Step();
        // The rules count at once, the display waits for the flight. With 20 moves the battle
        // already has 23, the link paid and both hourglasses added, while the screen still says
        // 19.
        Assert.Equal((moves + 3, moves - 1), (battle.Steps.leftStep, Shown()));

        game.RunUntil(() => Shown() == moves + 3, 3);

        // The number is read from the last character of each digit's picture: pictures ending in 1
        // and 9 give 19. A digit that is switched off is left out.
        static int Shown() => int.Parse(string.Concat(new[] { "num0", "num1" }.Select(static name => Scene.Find("step")!.Child(name)!)
            .Where(static digit => digit.Active).Select(static digit => digit.Get<Sprite>()!.sprite![^1])));
    }

    [Theory]
    [InlineData(8, "shihua")]
    [InlineData(29, "3103")]
    [InlineData(38, "3041")]
    [InlineData(50, "3051")]
    [InlineData(73, "3121")]
    public void Whatever_fell_flew_or_jumped_lies_in_its_cell_again(int level, string thrown)
    {
        var battle = Begin(level);
        var board = battle.Board;
        // Far more than three turns can fulfil, so the battle does not end before the board has
        // been checked.
        foreach (var goal in battle.Target.targetDic.Keys.ToArray()) battle.Target.targetDic[goal] = 99;
        var player = new BoardPlayer(battle, new Random(level));
        for (var turn = 0; turn < 3; turn++)
        {
            player.Link(player.Best());
            game.RunUntil(() => board.canClickHandler, 30);
            board.setRangeEnemyEqu(thrown, 3);
            game.RunUntil(() => board.canClickHandler, 30);
        }

        // The board opens for the finger before the last movement has ended.
        game.Step(2);
        foreach (var cell in LevelManager.Cells)
        {
            // At its place, in full size, opaque and at its usual depth. Only the amount of the
            // scale counts, since a ball may be mirrored.
            if (board.map[cell]?.Look is EquLook ball) Assert.Equal((true, 1, 1, 30), (IsAt(ball.Node, BoardPlaces.Of(cell)), MathF.Abs(ball.Node.Scale.X), ball.picture.Alpha, ball.picture.Depth));
            // Obstacles of the mask layer lie over the balls, 40 against 30, the others beneath
            // them at 26.
            foreach (var layer in new[] { board.rectHDic, board.maskHDic })
                if (layer[cell]?.Look is HinderLook obstacle) Assert.Equal((true, 1, layer == board.maskHDic ? 40 : 26), (IsAt(obstacle.Node, obstacle.Place), obstacle.Node.Scale.X, obstacle.picture.Depth));
        }

        static bool IsAt(Node node, Vector3 place) => Vector3.Distance(node.Position, place) < 1;
    }

    /// <summary>The ball goes before what has fallen on it sinks into its cell.</summary>
    [Theory]
    [InlineData("shihua")]
    [InlineData("3103")]
    [InlineData("3051")]
    public void A_ball_never_flashes_over_what_falls_on_it(string thrown)
    {
        var board = Begin(13).Board;
        board.setRangeEnemyEqu(thrown, 3);
        game.RunUntil(
            () =>
            {
                // The condition of the wait doubles as a check in each frame, because a flash
                // might last no longer than one.
                foreach (var cell in LevelManager.Cells)
                    if (board.rectHDic[cell]?.Look is HinderLook fallen && board.map[cell]?.Look is EquLook ball) Assert.True(fallen.picture.Depth > ball.picture.Depth || ball.picture.sprite == "touming");
                return board.canClickHandler;
            },
            10);
        // Without this the check above could pass for want of anything fallen.
        Assert.Equal(3, board.rectHDic.Count(static obstacle => obstacle is not null));
    }

    /// <summary>Also where a slide cuts a fall short, beside ice and walls.</summary>
    [Theory]
    [InlineData(31)]
    [InlineData(42)]
    public void No_ball_is_seen_to_fall_faster_than_others(int level)
    {
        // The longest way of a single step: 1.42 is the root of two, rounded up.
        const float DiagonalRow = BoardPlaces.CellSize * 1.42f;
        var battle = Begin(level);
        var player = new BoardPlayer(battle, new Random(level));
        var places = new Dictionary<EquItem, Vector3>();
        for (var turn = 0; turn < 3; turn++)
        {
            player.Link(player.Best());
            game.RunUntil(
                () =>
                {
                    foreach (var cell in LevelManager.Cells)
                    {
                        if (battle.Board.map[cell] is not { Look: EquLook look, Move.IsWaiting: true } ball) continue;

                        // One diagonal step in a tenth of a second is the limit, with a tenth of
                        // slack. At 60 frames a second that would be about 0.26 of a cell per
                        // frame.
                        if (places.TryGetValue(ball, out var before)) Assert.InRange(Vector3.Distance(before, look.Node.Position), 0, DiagonalRow * Runtime.FrameLength / 0.1f * 1.1f);
                        places[ball] = look.Node.Position;
                    }

                    return battle.Board.canClickHandler;
                },
                30);
            // Each turn starts without remembered places, so nothing is measured across the pause
            // between two turns.
            places.Clear();
        }
    }

    /// <summary>
    /// The special balls, each of which wears an effect on the screen.
    /// </summary>
    private static int Auras(Battle battle) => LevelManager.Cells.ToArray().Count(cell => battle.Board.map[cell] is { isSpecail: true });

    private static int Pieces(Battle battle)
    {
        var board = battle.Board;
        // The layers hold different types, so they are gathered as plain arrays; an empty cell is
        // null and doesn't count.
        return new Array[] { board.map, board.hinderDic, board.hinderColDic, board.rectHDic, board.maskHDic, board.groundHDic, board.bottomHDic }
            .Sum(static layer => layer.Cast<object?>().Count(static piece => piece is not null));
    }

    /// <summary>
    /// The kind of ball in each cell in a fixed order, with a dash for none, so that any exchange
    /// or loss changes the text.
    /// </summary>
    private static string Picture(Battle battle) => string.Concat(LevelManager.Cells.ToArray().Select(cell => battle.Board.map[cell]?.equId ?? "-"));

    /// <summary>
    /// Goes from the place on the board through the page's node to the world and by the camera to
    /// the screen. It needs an open battle page.
    /// </summary>
    private static Vector2 Pixel(int row, int column) =>
        Camera.Main!.WorldToScreen(Scene.Find<PkView>()!.Node.ToWorld(BoardPlaces.Of(row, column)));

    private Battle Begin(int level) => game.OpenLevel(level);
}
