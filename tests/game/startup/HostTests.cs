/*
 * Runs a player's own LocalWorld and a second WorldHost over the same folder, and checks that her
 * purchases carry over from one to the other and back. The client is stepped by hand through
 * Until, while the worlds run in real time beside it. Buy retries until a purchase succeeds, so it
 * also waits out the change of worlds.
 */
using System.Diagnostics;
using Orvane.Desktop;
using Orvane.Engine;
using Orvane.World;

namespace Orvane.Game.Tests.Startup;

/// <summary>A player's own game beside the world that she opens for her friends.</summary>
public sealed class HostTests : IDisposable
{
    private const int Hammer = 103;

    private static readonly TimeSpan limit = TimeSpan.FromMinutes(1);
    /// <summary>
    /// Port 0 lets the system pick a free port, so the real one has to be read from the doors.
    /// </summary>
    private static readonly WorldSettings settings = new() { GamePort = 0, WebPort = 0, PasswordRounds = 1 };

    private readonly string own = Directory.CreateTempSubdirectory("orvane-test-").FullName;
    private readonly AutoResetEvent moment = new(false);
    private readonly Runtime run;

    public HostTests()
    {
        run = new Runtime(new RunOptions { Stepped = true, PersistentFolder = own });
        new Node("NetManager").Add<NetManager>().Node.KeepAcrossScenes();
    }

    /// <summary>
    /// The runtime keeps its files in this folder, so it goes before the folder is deleted.
    /// </summary>
    public void Dispose()
    {
        run.Dispose();
        moment.Dispose();
        Directory.Delete(own, recursive: true);
    }

    [Fact]
    public async Task She_plays_on_while_her_friends_world_is_started_and_ended()
    {
        using var game = LocalWorld.Begin([], settings);
        Until(() => game.Host is not null);
        (UUPack.T_Token, UUPack.T_UserCode) = game.Host!.AddPlayer("小兰", static player => player.Money = 1000);
        Session.Current.Reconnect();
        Buy();
        var bought = game.Host!.Read(GM.playerId).ItemHammer;
        // Leaving this block disposes the world first, then its doors and last the lock on the
        // folder.
        using (var mine = await FolderLock.Claim(Path.Combine(own, "world")))
        {
            using var doors = new WorldDoors(settings);
            await using var world = await WorldHost.Start(new WorldOptions { Folder = Path.Combine(own, "world"), Assets = Folders.Packaged, Settings = settings }, doors);
            mine!.Announce(doors);
            Until(() => LoginMediator.lastPort == doors.GamePort);
            Buy();
            Assert.Equal(bought + 1, world.Read(GM.playerId).ItemHammer);
        }

        Until(() => game.Host is not null);
        Buy();
        Assert.Equal(bought + 2, game.Host!.Read(GM.playerId).ItemHammer);
    }

    /// <summary>She taps until she has it, as soon as she is in the game.</summary>
    private void Buy()
    {
        for (var isBought = false; !isBought; run.Step())
        {
            Until(static () => Session.Current.State == SessionState.Playing);
            var isOver = false;
            // Either answer ends the wait, but only success ends the loop; a refused purchase is
            // sent again.
            NetManager.Send(new BuyItemRQ { Id = Hammer, Num = 1 }, _ => isOver = isBought = true, _ => isOver = true);
            Until(() => isOver);
        }
    }

    /// <summary>In real time: nobody else's program is stepped by hand.</summary>
    private void Until(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); run.Step())
        {
            Assert.True(clock.Elapsed < limit, "What was waited for did not come.");
            // Nothing sets this event, so the wait is a plain sleep of one frame.
            moment.WaitOne(TimeSpan.FromSeconds(Runtime.FrameLength));
        }
    }
}
