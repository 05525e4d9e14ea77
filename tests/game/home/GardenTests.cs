/*
 * Watches the garden of the main page, with the goddess's figure and mumu in it. The tests start
 * the game with different players, since a knight, a dress or an unfinished tutorial decides what
 * the garden shows, and then read the figures' animation, data or active flag.
 */
using Orvane.Engine;
using Orvane.Game.Tests.Tutorial;

namespace Orvane.Game.Tests.Home;

/// <summary>The home page before the first knight.</summary>
public sealed class GardenTests
{
    [Fact]
    public void She_jumps_for_joy_and_goes_on_waiting()
    {
        using var game = new TestGame().EnterMain();
        var she = Scene.Find<MainUI>()!.garden.Node.Child<Skeleton>("she")!;
        game.Tap("garden");
        Assert.Equal("Win2", she.AnimationName);
        // Win2 must not last: the wait ends when the figure is back in standby.
        game.RunUntil(() => she.AnimationName == "standby");
    }

    [Fact]
    public void She_wears_her_chosen_dress()
    {
        using var game = new TestGame(player: static player => player.SkinCode = "GG00102").EnterMain();
        Assert.StartsWith("GG00102", Scene.Find<MainUI>()!.garden.Node.Child<Skeleton>("she")!.Data!.Name, StringComparison.Ordinal);
    }

    [Fact]
    public void A_knight_takes_her_place()
    {
        using var game = new TestGame(knights: "SKBoy001").EnterMain();
        Assert.False(Scene.Find<MainUI>()!.garden.Node.Active);
    }

    [Fact]
    public void Mumu_is_not_on_the_path_while_it_speaks()
    {
        // Guide step 0 starts the tutorial, whose dialogue takes mumu off the path.
        using var game = new TestGame(guideStep: 0).EnterMain();
        var mumu = Scene.Find<MainUI>()!.garden.Node.Child("mumu")!;
        game.RunUntil(() => !mumu.Active);
        Assert.True(TutorManager.Instance!.tutorDialogue.Node.ActiveInTree);
        // The newcomer plays on until mumu is back or a battle has begun; in both cases the
        // dialogue must be closed.
        game.Follow(new Newcomer(), () => mumu.Active || GM.inPkModule);
        Assert.False(TutorManager.Instance!.tutorDialogue.Node.ActiveInTree);
    }
}
