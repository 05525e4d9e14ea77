using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Tutorial;

/// <summary>Nothing that goes wrong on the way leaves a new player without a way on.</summary>
public sealed class InterruptionTests
{
    private const int FirstDate = 13;

    private static TutorManager Tutorial => TutorManager.Instance!;

    [Fact]
    public void Taps_beside_double_taps_the_back_key_and_another_window_size_harm_no_step()
    {
        using var game = new TestGame(guideStep: 0).EnterMain();
        var newcomer = new Newcomer();
        var last = Tutorial.Place;
        game.Follow(newcomer, () =>
        {
            if (Tutorial.Place == last || TutorManager.AndroidBackBtnInteractive) return Tutorial.Place.Stage > FirstDate;

            last = Tutorial.Place;
            Hand.Press(Key.Escape);
            Screen.Resize(last.Step % 2 == 0 ? 360 : 720, last.Step % 2 == 0 ? 640 : 1280);
            game.Do([new Vector2(2, Screen.Height * 0.45f)]);
            if (newcomer.Next() is [var point])
            {
                foreach (var _ in (ReadOnlySpan<int>)[1, 2])
                {
                    Hand.Down(point);
                    game.Step();
                    Hand.Up();
                    game.Step();
                }
            }

            return false;
        });

        Assert.Equal((10, 300), (game.Player.MaxBattleLevel, game.Player.GuideStep));
    }

    [Theory]
    [InlineData(1, 0, 5, 7)]
    [InlineData(2, 40, 3, 6)]
    [InlineData(3, 70, 3, 6)]
    [InlineData(4, 110, 3, 8)]
    [InlineData(8, 245, 1, 5)]
    public void A_battle_that_is_lost_between_its_lessons_begins_again_with_the_first(int level, int guideStep, int first, int lostAt)
    {
        using var game = new TestGame(guideStep: guideStep, player: player => player.MaxBattleLevel = level - 1, knights: level > 5 ? ["SKBoy001"] : []).EnterMain();
        var newcomer = new Newcomer();
        var stage = Tutorial.Place.Stage;
        foreach (var way in (ReadOnlySpan<string>)["begin", "giveupBtn"])
        {
            game.Follow(newcomer, () => Tutorial.Place.Step == lostAt);
            var page = Scene.Find<PkView>()!;
            var lost = page.battle;
            page.showPkLoss();
            game.Step(1);
            game.Tap(way);
            game.RunUntil(() => page.battle != lost && Tutorial.Place == (stage, first));
        }

        game.Follow(newcomer, () => Tutorial.Place.Stage > stage);
        Assert.Equal(level, game.Player.MaxBattleLevel);
    }
}
