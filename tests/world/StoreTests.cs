/*
 * Fills, damages or removes the files a world lives on and checks what players still have
 * afterwards. Most tests use Restart, which closes the world, lets a callback spoil the folder and
 * opens it again, so the files are changed while nobody holds them. The old connection ends with
 * the closed world; a caller therefore connects again before she enters. The full disk is played
 * out in a running world, by a limit on the pages of its database.
 */
namespace Orvane.World.Tests;

/// <summary>When the disk lets the world down.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The settings are asked through the host's own store, because synchronous belongs to a
    /// connection and not to the file. With a write-ahead log, 2 (full) makes SQLite sync the log
    /// at each commit.
    /// </summary>
    [Fact]
    public void What_is_committed_survives_a_power_cut() =>
        Assert.Equal(("wal", 2L, "exclusive"), world.Host.Do(static store => (store.Ask("pragma journal_mode"), store.Ask("pragma synchronous"), store.Ask("pragma locking_mode"))));

    [Fact]
    public void On_a_full_disk_nobody_is_told_what_is_not_true()
    {
        var (token, code) = world.Host.AddPlayer("青禾");
        // AddPlayer made the first account, so the row inserted below gets number 2. Token and
        // code must both belong to that number.
        var account = Accounts.CodeOf(2);
        var second = world.Host.Do(store =>
        {
            store.Change("insert into account (name, secret) values ('second', '')");
            return new Accounts(store, new WorldSettings(), new WorldClock(() => world.Now, () => 0)).Issue(2, isChannel: false);
        });
        using var caller = new Caller(() => world.Host.GamePort, second, account);
        Assert.Equal(LogonRP.NoCharacter, caller.Ask<LogonRP>(new LogonRQ())!.Result);
        var pages = world.Host.Do(static store => store.Ask("pragma page_count"));
        // With the limit at the present size the file can't grow, and SQLite reports it as full.
        world.Host.Do(store => store.Ask($"pragma max_page_count = {pages}"));

        // The long face needs more room than the existing pages have left.
        for (var i = 0; i < 3; i++)
            Assert.Equal(Response.NotKept, caller.Ask(new CreatePlayerRQ { PlayerName = "小兰", PlayerFace = new string('x', 4000) }).ErrorCode);
        lock (world.Log)
        {
            // The cause is logged once and each of the three refusals by itself. The first line
            // says "not be kept", so the second count doesn't include it.
            Assert.Single(world.Log, static line => line.StartsWith("Changes could not be kept", StringComparison.Ordinal));
            Assert.Equal(3, world.Log.Count(static line => line.Contains(" not kept ", StringComparison.Ordinal)));
        }

        // Who needs no more room plays on, and with more room all is well.
        using var other = new Caller(() => world.Host.GamePort, token, code);
        Assert.Equal("青禾", other.Enter().Player.PlayerName);
        // Her next day can't begin now, but she is not thrown out.
        Assert.Equal(Response.NotKept, other.Ask(new LogonRQ { PlayerFace = new string('x', 4000) }).ErrorCode);
        Assert.True(other.Ask(new MessageRQ { Type = MessageRQ.All }).Success);
        world.Host.Do(static store => store.Ask("pragma max_page_count = 100000"));
        // The refused attempts left nothing behind that stands in the way: the same name can be
        // created now, with 100 money.
        Assert.Equal(("小兰", 100), caller.Enter("小兰").Player is var player ? (player.PlayerName, player.Money) : default);
    }

    [Fact]
    public void Damaged_settings_cost_no_progress()
    {
        var caller = world.Player();
        // The text breaks off after the colon, so it can't be parsed. The caller's old token must
        // open her account all the same.
        world.Restart(static folder => File.WriteAllText(Path.Combine(folder, KeyFile.Name), "{ \"tokenKey\": "));

        caller.Connect();
        Assert.Equal("小兰", caller.Enter().Player.PlayerName);
    }

    // From the first page on, or somewhere within.
    [Theory]
    [InlineData(0)]
    [InlineData(4096)]
    public void A_damaged_file_costs_no_progress(int from)
    {
        var caller = world.Player("小兰", static player => player.Gold = 77);
        world.Restart(folder =>
        {
            var file = Path.Combine(folder, "world.db");
            var bytes = File.ReadAllBytes(file);
            // From 0 the whole file is overwritten; from 4096 its beginning, with the SQLite
            // header, stays intact and the damage lies further in.
            bytes.AsSpan(from).Fill(7);
            File.WriteAllBytes(file, bytes);
        });

        caller.Connect();
        Assert.Equal(77, caller.Enter().Player.Gold);
        Assert.Single(Directory.GetFiles(world.Folder, "world.db.damaged-*"));
    }

    [Fact]
    public void Without_a_whole_file_the_game_begins_anew()
    {
        world.Player();
        world.Restart(static folder =>
        {
            // Without the spare there is nothing to restore from.
            File.Delete(Path.Combine(folder, "world.db.spare"));
            File.WriteAllBytes(Path.Combine(folder, "world.db"), new byte[8192]);
        });

        Assert.Equal("小兰", world.Player().Player.PlayerName);
        Assert.Single(Directory.GetFiles(world.Folder, "world.db.damaged-*"));
    }

    [Fact]
    public void A_world_that_could_not_open_lets_go_of_its_file()
    {
        var caller = world.Player();
        world.Restart(static folder =>
        {
            var keys = Path.Combine(folder, KeyFile.Name);
            File.Delete(keys);
            Directory.CreateDirectory(keys);
            // The start has to fail because a directory sits where the key file belongs. Had the
            // failed world kept its exclusive hold on the database, the opening at the end of
            // Restart would fail as well.
            Assert.ThrowsAny<Exception>(() => WorldHost.Start(new WorldOptions { Folder = folder }).GetAwaiter().GetResult());
            Directory.Delete(keys);
        });

        caller.Connect();
        Assert.Equal("小兰", caller.Enter().Player.PlayerName);
    }
}
