/*
 * Drives a TestGame from outside: each test sets it up, moves the clock or sends a request, and
 * then looks at what has reached the player's side.
 */
using NetCore;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Client and world together.</summary>
public sealed class WorldTests
{
    [Fact]
    public void Both_sides_keep_step()
    {
        using var game = new TestGame("小兰");
        Assert.Equal("小兰", game.Player.PlayerName);

        Clock.SetNow(Clock.Now.AddHours(1));
        game.Step(31);

        // Three heartbeats later the line still stands, and the server's clock is the test's.
        Assert.True(NetCoreClient.Connected);
        // The server's time may lag by up to a second but must not run ahead.
        Assert.InRange((GameManager.ServerTime - Clock.Now).TotalSeconds, -1, 0);
    }

    [Fact]
    public void A_test_can_begin_late_in_the_game()
    {
        using var game = new TestGame(player: static player => (player.MaxBattleLevel, player.Knights![0].KnightLevel) = (12, 9), knights: ["SKBoy001", "SKBoy002"]).EnterMain();

        // Only the level was set above; 36 stars are three for each of the 12 levels.
        Assert.Equal((12, 36), (game.Player.MaxBattleLevel, game.Player.BattleLevelStar));
        // The set-up changed the first knight alone, so the second is still at level 1.
        Assert.Equal([9, 1], game.Player.Knights!.Select(knight => knight.KnightLevel));
    }

    [Fact]
    public void A_refusal_of_the_tests_reaches_the_player()
    {
        using var game = new TestGame();
        game.World.Refuse<MessageRQ>("信箱锁上了");

        game.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All });

        Assert.Equal("信箱锁上了", game.LastBubble);
    }
}
