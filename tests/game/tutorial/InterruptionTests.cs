/*
 * Plays the lessons while stray taps, a broken line, a missing knight or a lost battle get in
 * their way, and checks that they still go on. Guided.Follow does what Newcomer reads from the
 * screen until a condition holds, and throws when place, battle and moves stay the same for too
 * long. Some conditions passed to it cause the trouble themselves and return false to carry on.
 * Tutorial.Place, a pair of stage and step, shows where she is, and game.Player shows what she has
 * in the end.
 */
using System.Numerics;
using myspace;
using NetCore;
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
        // Asked before each of her deeds. Because last keeps the place already disturbed, each new
        // place is disturbed once, and places where the back key works are left alone.
        game.Follow(newcomer, () =>
        {
            if (Tutorial.Place == last || TutorManager.AndroidBackBtnInteractive) return Tutorial.Place.Stage > FirstDate;

            last = Tutorial.Place;
            Hand.Press(Key.Escape);
            // Even steps get 360 by 640 and odd ones 720 by 1280. Points on the screen move with
            // that, so Next is asked only after the change.
            Screen.Resize(last.Step % 2 == 0 ? 360 : 720, last.Step % 2 == 0 ? 640 : 1280);
            game.Do([new Vector2(2, Screen.Height * 0.45f)]);
            // One point means a tap and can be doubled; a way of several points is a link to draw
            // and is left to Follow.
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

    [Fact]
    public void A_lost_connection_holds_up_no_step()
    {
        const float ShortestSession = 11;
        using var game = new TestGame(guideStep: 0).EnterMain();
        var last = Tutorial.Place;
        game.Follow(new Newcomer(), () =>
        {
            if (Tutorial.Place == last) return Tutorial.Place.Stage > FirstDate;

            game.Step(ShortestSession);
            // Taken after the wait, so a place that the lesson reaches by itself in those 11
            // seconds is not disturbed a second time.
            last = Tutorial.Place;
            NetCoreClient.Close();
            return false;
        });

        // What the world says of her when she comes back once more.
        var known = game.Player;
        game.Step(ShortestSession);
        NetCoreClient.Close();
        // Another player object shows that the world has answered anew, so the last check does not
        // read what was known before the break.
        game.RunUntil(() => game.Player != known);
        Assert.Equal((10, 300), (game.Player.MaxBattleLevel, game.Player.GuideStep));
    }

    [Fact]
    public void A_first_knight_whom_nobody_saw_coming_is_hers_all_the_same()
    {
        const int Gate = 7;
        using var game = new TestGame(guideStep: 190, player: static player => (player.MaxBattleLevel, player.StarKey) = (5, 1)).EnterMain();
        var newcomer = new Newcomer();
        game.Follow(newcomer, static () => Tutorial.Place == (Gate, 3) && Sheets.Front is WarpGateUI);

        // The gate answers, and the line breaks before she hears it.
        game.World.Delay(5);
        game.Follow(newcomer, static () => Tutorial.Place == (Gate, 4));
        game.Step(0.5f);
        // Half a second into step 4 the delay still holds the answer back, so the wish is granted
        // but she has not heard of it.
        NetCoreClient.Close();
        game.World.Delay(0);

        game.Follow(newcomer, static () => Tutorial.Place.Stage > Gate);
        // One knight exactly: he may neither be lost with the answer nor be given twice.
        Assert.Single(game.Player.Knights!);
    }

    [Fact]
    public void A_wish_that_the_gate_never_heard_is_shown_again()
    {
        const int Gate = 7;
        using var game = new TestGame(guideStep: 190, player: static player => (player.MaxBattleLevel, player.StarKey) = (5, 1)).EnterMain();
        var newcomer = new Newcomer();
        game.Follow(newcomer, static () => Tutorial.Place == (Gate, 3) && Sheets.Front is WarpGateUI);

        // The line breaks under her finger, and is not back at once.
        game.Step(1);
        var way = newcomer.Next();
        // Nothing answers at port 1, so signing on again fails until the true port is put back,
        // and her wish meets a closed line.
        LoginMediator.lastPort = 1;
        NetCoreClient.Close();
        game.Do(way);
        LoginMediator.lastPort = game.World.GamePort;
        game.Step(5);
        // The lesson must wait at the same step with its arrow showing, or she would not know that
        // she has to wish again.
        Assert.Equal((Gate, 3), Tutorial.Place);
        Assert.True(Tutorial.arrowFinger.ActiveInTree);

        game.Follow(newcomer, static () => Tutorial.Place.Stage > Gate);
        Assert.Single(game.Player.Knights!);
    }

    [Fact]
    public void The_hand_that_shows_a_link_makes_room_for_hers()
    {
        using var game = new TestGame(guideStep: 40, player: static player => player.MaxBattleLevel = 1).EnterMain();
        var newcomer = new Newcomer();
        game.Follow(newcomer, static () => Tutorial.finger.Node.ActiveInTree);
        // Only the first point of the link is touched. Lifting the finger there leaves the link
        // undone, so the hand has to come back.
        Hand.Down(newcomer.Next()[0]);
        game.Step(0.5f);
        Assert.False(Tutorial.finger.Node.ActiveInTree);
        Hand.Up();
        game.RunUntil(static () => Tutorial.finger.Node.ActiveInTree);
    }

    [Fact]
    public void What_a_lesson_is_about_may_be_missing()
    {
        // Without a knight there is nobody to tap and nobody to raise.
        const int KnightPage = 8;
        using var game = new TestGame(guideStep: 220, player: static player => player.MaxBattleLevel = 5) { IgnoresFaults = true }.EnterMain();
        // With 30 seconds instead of the usual 200, a lesson that waits for the missing knight
        // fails soon.
        game.Follow(new Newcomer(), static () => Tutorial.Place.Stage > KnightPage, limit: 30);

        Assert.True(TutorManager.AndroidBackBtnInteractive);
        // In -1 every bit is set, so the lesson has left nothing masked out.
        Assert.Equal(-1, Scene.Find<TouchInput>()!.Mask);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whoever_taps_anywhere_still_finds_the_way_on(int seed)
    {
        // One seed serves both the game and the taps, so a failing case can be played again.
        using var game = new TestGame(seed: seed, guideStep: 0, player: static player => player.Power = 1000).EnterMain();
        var random = new Random(seed);
        for (var stage = 1; stage <= FirstDate; stage = Tutorial.Place.Stage)
        {
            // Sixty deeds for each stage: about one in six comes after the back key, and about one
            // in six is a mere pause.
            for (var deed = 0; deed < 60; deed++)
            {
                if (random.Next(6) == 0) Hand.Press(Key.Escape);
                game.Do(random.Next(6) == 0 ? [] : [new Vector2(random.Next(Screen.Width), random.Next(Screen.Height))]);
            }

            // She leaves what she has opened.
            for (; TutorManager.AndroidBackBtnInteractive && Sheets.Front is BasePopWindow or (BasePage and not MainUI); game.Step(1)) Hand.Press(Key.Escape);
            game.Follow(new Newcomer(), () => Tutorial.Place.Stage > stage);
        }
    }

    [Theory]
    [InlineData(1, 0, 5, 7)]
    [InlineData(2, 40, 3, 6)]
    [InlineData(3, 70, 3, 6)]
    [InlineData(4, 110, 3, 8)]
    [InlineData(8, 245, 1, 5)]
    public void A_battle_that_is_lost_between_its_lessons_begins_again_with_the_first(int level, int guideStep, int first, int lostAt)
    {
        // The level before counts as won, so the one under test is next. Only level 8 gets a
        // knight.
        using var game = new TestGame(guideStep: guideStep, player: player => player.MaxBattleLevel = level - 1, knights: level > 5 ? ["SKBoy001"] : []).EnterMain();
        var newcomer = new Newcomer();
        var stage = Tutorial.Place.Stage;
        // The names of two buttons shown after a loss; either one must lead back into the battle.
        foreach (var way in (ReadOnlySpan<string>)["begin", "giveupBtn"])
        {
            game.Follow(newcomer, () => Tutorial.Place.Step == lostAt);
            var page = Scene.Find<PkView>()!;
            var lost = page.battle;
            page.showPkLoss();
            game.Step(1);
            game.Tap(way);
            // Both must hold, a new battle and the first of its lessons: level 1, lost at step 7,
            // starts again at step 5.
            game.RunUntil(() => page.battle != lost && Tutorial.Place == (stage, first));
        }

        game.Follow(newcomer, () => Tutorial.Place.Stage > stage);
        Assert.Equal(level, game.Player.MaxBattleLevel);
    }
}
