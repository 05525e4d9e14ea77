using System.Numerics;
using Orvane.Engine;

namespace Orvane.Game.Tests.Tutorial;

/// <summary>A new player's first days, with nothing but what the screen tells her.</summary>
public sealed class FirstDaysTests
{
    private const int FirstDate = 13;

    [Fact]
    public void Who_follows_the_hand_wins_ten_levels_and_goes_on_a_date()
    {
        using var game = new TestGame(guideStep: 0).EnterMain();
        var newcomer = new Newcomer();
        game.Follow(newcomer, static () => TutorManager.Instance!.Place.Stage > FirstDate);

        Assert.Equal((10, 300), (game.Player.MaxBattleLevel, game.Player.GuideStep));
        Assert.NotNull(Scene.Find<DatePage>());
        Assert.Equal("SKBoy001", GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.GetIndexKnight()?.Code);
        Assert.True(TutorManager.AndroidBackBtnInteractive);
    }

    [Theory]
    [InlineData(14, true)]
    [InlineData(15, false)]
    public void A_piece_is_explained_where_it_is_met_until_the_level_is_won(int passed, bool isExplained)
    {
        using var game = new TestGame(player: player => player.MaxBattleLevel = passed).EnterMain();
        TutorManager.SendNotification_TutorGo("PkBattleStart15");
        game.Step(1);
        Assert.Equal(isExplained, Scene.Find<TutorDialogue>() is not null);

        game.Do([new Vector2(2, Screen.Height / 2f)]);
        Assert.Null(Scene.Find<TutorDialogue>());
    }
}

internal static class Guided
{
    /// <summary>Lets her do what she is told, until something holds.</summary>
    /// <param name="limit">Seconds in which a lesson or a battle must go on.</param>
    public static void Follow(this TestGame game, Newcomer newcomer, Func<bool> end, float limit = 200)
    {
        var (last, since) = (Progress(), Clock.Time);
        while (!end())
        {
            game.Do(newcomer.Next());
            if (Progress() is var now && now != last) (last, since) = (now, Clock.Time);
            if (Clock.Time - since > limit) throw new TimeoutException($"Nothing goes on at {last.Place}; in front is {Sheets.Front?.GetType().Name}, her finger on {(newcomer.Next() is [var at, ..] ? Input.Over(at)?.Path : "nothing")}.");
        }
    }

    // Where no lesson helps her she may lose a level more than once.
    private static ((int Stage, int Step)? Place, Battle? Battle, int? Moves) Progress()
    {
        var battle = Scene.Find<myspace.PkView>()?.battle;
        return (TutorManager.Instance?.Place, battle, battle?.Statistic.passStep);
    }

    /// <summary>Taps a point, or draws from point to point.</summary>
    public static void Do(this TestGame game, IReadOnlyList<Vector2> way)
    {
        if (way.Count > 0)
        {
            Hand.Down(way[0]);
            game.Step();
            foreach (var point in way.Skip(1))
            {
                Hand.Move(point);
                game.Step();
            }

            Hand.Up();
        }

        game.Step(0.2f);
    }
}
