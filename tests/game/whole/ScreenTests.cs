using System.Globalization;
using System.Numerics;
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

        Assert.Equal(("50", "345", "30/60"), Purse());
        Assert.Equal(0.5f, Bars.Slider_Energy.Value);
    }

    [Fact]
    public void A_battle_shows_its_moves_goals_points_enemy_and_stars()
    {
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 2).EnterMain();
        var battle = game.StartLevel(3);

        var player = new BoardPlayer(battle, new Random(5));
        var (moves, health) = (Moves(), Health());
        Assert.Equal(battle.Steps.leftStep, moves);
        while (!battle.IsWon)
        {
            game.Link(player.Best());
            game.RunUntil(() => battle.Board.canClickHandler || battle.IsWon, 60);
            if (battle.IsWon) break;

            game.Step(2);
            Assert.Equal(--moves, Moves());
            Assert.Equal(battle.Score.score.ToString(CultureInfo.InvariantCulture), Text("calScore/Label"));
            Assert.Equal(battle.Target.targetDic["m6"].ToString(CultureInfo.InvariantCulture), Text("target/target1/num"));
            Assert.InRange(Health(), 0, health);
            health = Health();
        }

        Assert.True(health < 1, "The enemy never lost any health.");
        game.RunUntil(static () => Scene.Find<PkWinPane>() is not null, 60);
        game.Step(8);
        var stars = new[] { "starLeft", "starMiddle", "starRight" }.Count(static name => Scene.Find(name)!.Get<Sprite>()!.sprite!.Contains('亮', StringComparison.Ordinal));
        Assert.Equal(battle.Score.starCount, stars);
        Assert.InRange(stars, 1, 3);
    }

    private static PageManager Bars => PageManager.Instance!;

    private static (string Crystals, string Gold, string Stamina) Purse() => (Bars.TX_money.Text, Bars.TX_gold.Text, Bars.TX_energy.Text);

    private static Node Info => Scene.Find<TopInfo>()!.Node;

    private static string Text(string path) => Info.Child<Label>(path)!.Text;

    private static float Health() => Scene.Find<EnemyLook>()!.Node.Child<Sprite>("info/hp")!.FillAmount;

    private static int Moves()
    {
        var digits = new[] { "step/num0", "step/num1" }.Select(static path => Info.Child(path)!).Where(static digit => digit.Active);
        return int.Parse(string.Concat(digits.Select(static digit => digit.Get<Sprite>()!.sprite![^1])), CultureInfo.InvariantCulture);
    }
}

/// <summary>What a player does, as one step of a test.</summary>
internal static class Deeds
{
    /// <summary>Goes over the map into a battle, up to its first move.</summary>
    public static Battle StartLevel(this TestGame game, int level)
    {
        PageManager.GoTo(Pages.Adventure);
        game.Step(4);
        game.Tap($"level{level}");
        game.RunUntil(static () => Scene.Find("startBtn") is not null);
        game.Step(1);
        game.Tap("startBtn");
        game.RunUntil(static () => Scene.Find<PkView>()?.battle is not null || Scene.Find<StoryView>() is not null);
        if (Scene.Find<StoryView>() is { } story) game.Read(story);
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true }, 20);
        // She has read them at the entry, so they leave by themselves.
        game.RunUntil(static () => Scene.Find<PkTarget>() is null, 20);
        var battle = Scene.Find<PkView>()!.battle!;
        game.RunUntil(() => battle.Board.canClickHandler, 20);
        return battle;
    }

    /// <summary>Draws a link on the board with the finger.</summary>
    public static void Link(this TestGame game, IReadOnlyList<int> cells)
    {
        Hand.Down(Pixel(cells[0]));
        game.Step();
        foreach (var cell in cells.Skip(1))
        {
            Hand.Move(Pixel(cell));
            game.Step();
        }

        Hand.Up();
        game.Step();
    }

    /// <summary>Taps through a story to its end.</summary>
    public static void Read(this TestGame game, StoryView story)
    {
        for (var taps = 0; story.Alive() && story.Node.ActiveInTree; taps++)
        {
            if (taps > 400) throw new TimeoutException("The story has no end.");

            Hand.Down(new Vector2(Screen.Width / 2f, Screen.Height / 8f));
            game.Step();
            Hand.Up();
            game.Step(0.3f);
        }
    }

    private static Vector2 Pixel(int cell) => Camera.Main!.WorldToScreen(Scene.Find<PkView>()!.Node.ToWorld(BoardPlaces.Of(cell)));
}
