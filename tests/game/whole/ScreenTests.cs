/*
 * Plays through the real screens and compares what labels, sprites and bars show with the numbers
 * held by the player or the battle. Tests drive the game by taps, links or direct calls, wait with
 * RunUntil for a state, and often let some time pass before they read the screen. The small
 * helpers at the end look their nodes up anew at each call, so they read what is on the screen at
 * that moment.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>What the player reads on the screen is what is so.</summary>
public sealed class ScreenTests
{
    [Fact]
    public void The_bar_tells_what_a_purchase_has_left()
    {
        using var game = new TestGame(player: static player => (player.Power, player.Money, player.Gold) = (20, 100, 345)).EnterMain();
        Assert.Equal(("100", "345", "20/60"), Purse());

        game.Tap("AddEnergy");
        game.RunUntil(static () => Scene.Find<PowerSupplyPane>() is { interactive: true });
        game.Tap("tenBtn");
        game.RunUntil(static () => Scene.Find<PowerSupplyPane>() is null);

        // Ten stamina cost 50 crystals here: 100 falls to 50 and 20 rises to 30, which fills the
        // bar by 30 / 60 = 0.5.
        Assert.Equal(("50", "345", "30/60"), Purse());
        Assert.Equal(0.5f, Bars.Slider_Energy.Value);
    }

    [Fact]
    public void A_battle_shows_its_moves_goals_points_enemies_and_stars()
    {
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 5).EnterMain();
        // Two enemies, so that a goal counts down before it is reached.
        var battle = game.StartLevel(6);

        // The fixed seed makes the random choices the same in each run.
        var player = new BoardPlayer(battle, new Random(5));
        var enemy = Scene.Find<EnemyLook>()!.Node;
        var figure = enemy.Child<Skeleton>("window/figure")!;
        var moves = Moves();
        Assert.Equal(battle.Steps.leftStep, moves);
        while (!battle.IsWon)
        {
            var (blows, last) = (0, "");
            game.Link(player.Best());
            game.RunUntil(
                () =>
                {
                    // Counts the change into "Hit", not the looks at it: idle, Hit, Hit, idle is
                    // one blow. For this, last must be updated at every look, after the
                    // comparison.
                    if (figure.AnimationName is var now && now != last && now == "Hit") blows++;
                    last = now;
                    return battle.Board.canClickHandler || battle.IsWon;
                },
                60);
            Assert.Equal(1, blows);
            // A won battle leaves the round here, so the counters are compared only while it goes
            // on; the final score is checked after the loop.
            if (battle.IsWon) break;

            game.Step(2);
            // The expected count is kept here and falls by one for each link, independent of the
            // battle's own counter.
            Assert.Equal(--moves, Moves());
            Assert.Equal(Number(battle.Score.score), Text("calScore/Label"));
            Assert.Equal(Number(battle.Target.targetDic["m6"]), Text("target/target1/num"));
            Assert.Equal(Number(battle.Enemies.curHp), enemy.Child<Label>("info/num")!.Text);
            Assert.Equal((float)battle.Enemies.curHp / battle.Enemies.totalHp, enemy.Child<Sprite>("info/hp")!.FillAmount, 3);
        }

        Assert.Equal(Number(battle.Score.score), Text("calScore/Label"));
        game.RunUntil(static () => Scene.Find<PkWinPane>() is not null, 60);
        game.Step(8);
        // A star is lit when the name of its sprite contains 亮.
        var stars = new[] { "starLeft", "starMiddle", "starRight" }.Count(static name => Scene.Find(name)!.Get<Sprite>()!.sprite!.Contains('亮', StringComparison.Ordinal));
        Assert.Equal(battle.Score.starCount, stars);
        Assert.InRange(stars, 1, 3);
    }

    [Theory]
    [InlineData(576)]
    [InlineData(590)]
    [InlineData(680)]
    [InlineData(720)]
    [InlineData(800)]
    public void The_bar_of_a_battle_keeps_to_the_edges_of_the_screen(int width)
    {
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 5);
        // The size is set before the main page is entered, so that the pages are laid out for it.
        Screen.Resize(width, Screen.UnitHeight);
        game.EnterMain();
        game.StartLevel(6);
        var page = Scene.Find<PkView>()!.Node;
        var gaps = new[] { "myInfo/stop", "myInfo/target/target1/bg", "myInfo/step/disc", "equMap/resetBtn/bubble", "equMap/hamerBtn/bubble" }.Select(path =>
        {
            var part = page.Child<Sprite>(path)!;
            // The distance from the outer edge of a part to the nearer side of the screen,
            // measured from the middle of the page. A part 60 wide at 320 on a screen of 720
            // leaves 330 - 320 = 10; a negative gap means that it sticks out.
            return (iPhoneX.Width - part.Width) / 2 - MathF.Abs(page.ToLocal(part.Node.WorldPosition).X);
        });
        Assert.All(gaps, static gap => Assert.InRange(gap, 0, 25));
    }

    /// <summary>In each colour, for short, long and very long links. No link before the blow shows beforehand what it will leave.</summary>
    [Fact]
    public void An_enemy_is_hurt_when_the_blow_bursts()
    {
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 59).EnterMain();
        var battle = game.StartLevel(60);
        var enemy = Scene.Find<EnemyLook>()!.Node;
        battle.flushEnemyTempHurt([0, 1], [1], 3);
        for (var blow = 0; blow < 15; blow++)
        {
            // Five colours for each length: blow 7 has colour 3 and 3 + 1 * 6 = 9 balls, and the
            // lengths are 3, 9 and 15.
            var (color, count, health) = ((blow % 5) + 1, 3 + (blow / 5 * 6), battle.Enemies.curHp);
            battle.Heroes.readyToAttack(color);
            battle.Board.targetEquType = color;
            battle.killEnemyAnimaEff(count);
            // Ends at whichever comes first, the burst or the loss of health. The other must
            // follow within the short step below, or the two are not together.
            game.RunUntil(() => Scene.Find("hit") is not null || battle.Enemies.curHp < health, 5);
            game.Step(0.05f);
            Assert.True(Scene.Find("hit") is not null && battle.Enemies.curHp < health, $"colour {color}, {count} balls");
            Assert.Equal((float)battle.Enemies.curHp / battle.Enemies.totalHp, enemy.Child<Sprite>("info/hp")!.FillAmount, 3);
            // The old burst must be gone, or the next wait would end on it at once.
            game.RunUntil(static () => Scene.Find("hit") is null);
        }
    }

    [Fact]
    public void A_session_that_ends_takes_its_battle_along()
    {
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 2).EnterMain();
        game.StartLevel(3);
        game.IgnoresFaults = true;
        Session.Current.Leave();
        game.RunUntil(static () => Scene.Name == Config.SceneName.Login);
        // The shop's way back leads to the battle while there is one, and taps are silent there.
        Assert.Equal((false, true), (GM.inPkModule, GM.clickSound));
    }

    private static PageManager Bars => PageManager.Instance!;

    private static (string Crystals, string Gold, string Stamina) Purse() => (Bars.TX_money.Text, Bars.TX_gold.Text, Bars.TX_energy.Text);

    private static Node Info => Scene.Find<TopInfo>()!.Node;

    private static string Text(string path) => Info.Child<Label>(path)!.Text;

    private static string Number(int number) => number.ToString();

    /// <summary>
    /// Reads the number off the pictures: the last sign of each sprite name is its digit, and
    /// hidden digits are left out, so 1 and 2 give 12 while a single visible 7 gives 7. With both
    /// hidden, the parsing throws.
    /// </summary>
    private static int Moves()
    {
        var digits = new[] { "step/num0", "step/num1" }.Select(static path => Info.Child(path)!).Where(static digit => digit.Active);
        return int.Parse(string.Concat(digits.Select(static digit => digit.Get<Sprite>()!.sprite![^1])));
    }
}
