using Orvane.Engine;

namespace Orvane.Game.Tests.Ui;

/// <summary>What the game keeps on the disk, when the disk does not do as it should.</summary>
public sealed class LocalCacheTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvane-test-").FullName;

    public void Dispose()
    {
        if (Runtime.IsRunning) Runtime.Current.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_refused_write_stops_nothing()
    {
        using var run = Begin();
        // A folder stands where the file should go.
        Directory.CreateDirectory($"{folder}/cache/settings/in the way");
        ViewUtil.setCacheByStr("story", "1");
        ViewUtil.setCacheByStr("story", "2");
        Assert.Equal("2", ViewUtil.getCacheByStr("story"));

        // What was kept in mind goes out with the next value that the disk takes.
        Directory.Delete($"{folder}/cache/settings", recursive: true);
        ViewUtil.setCacheByStr("map", "3");
        using var next = Begin();
        Assert.Equal(("2", "3"), (ViewUtil.getCacheByStr("story"), ViewUtil.getCacheByStr("map")));
    }

    [Fact]
    public void Notes_of_one_world_mean_nothing_in_another()
    {
        using var run = Begin();
        ViewUtil.setCacheByStr("100001story0_5", "1");
        ServerSettings.Current = new ServerSettings { World = "far." };
        Assert.Equal("", ViewUtil.getCacheByStr("100001story0_5"));
        ViewUtil.setCacheByStr("100001story0_5", "2");
        ServerSettings.Current = new ServerSettings();
        Assert.Equal("1", ViewUtil.getCacheByStr("100001story0_5"));
    }

    [Fact]
    public void A_password_without_a_safe_place_is_known_until_the_game_ends()
    {
        using (Begin(new NoVault()))
        {
            KnownAccounts.Use("wanderer", "secret1");
            Assert.Equal("secret1", KnownAccounts.PasswordOf("wanderer"));
        }

        Assert.DoesNotContain("secret1", File.ReadAllText($"{folder}/cache/login"), StringComparison.Ordinal);
        using var next = Begin(new NoVault());
        Assert.Equal("", KnownAccounts.PasswordOf("wanderer"));
    }

    private Runtime Begin(IKeyVault? vault = null) => new(new RunOptions { Stepped = true, Strict = true, PersistentFolder = folder, Vault = vault });

    private sealed class NoVault : IKeyVault
    {
        public string? Find(string name) => null;

        public bool Keep(string name, string secret) => false;
    }
}
