using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Battles;

/// <summary>The panes over a battle: whatever the server does, the player can go on.</summary>
public sealed class PanesTests
{
    private static PkView View => Scene.Find<PkView>()!;

    [Fact]
    public void The_goals_close_once()
    {
        using var game = Begin();
        var goals = Scene.Find<PkTarget>()!;
        game.Tap(goals.Node.Name);
        Assert.True(goals is { inShow: true, canExit: true });
        game.Tap(goals.Node.Name);
        Assert.False(goals.inShow);
        game.Step(3);
        Assert.False(goals.Node.Active);
        Assert.True(View.battle!.Board.canClickHandler);
        game.Tap("stop");
        Assert.True(Scene.Find<PkStopPane>() is { canExit: true });
    }

    private static TestGame Begin(int level = 1, Action<Client>? player = null)
    {
        var game = new TestGame(player: player, knights: ["SKBoy001", "SKBoy005"]).EnterMain();
        PkProxy.curLevel = level;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { inShow: true });
        game.Step(0.6f);
        return game;
    }
}
