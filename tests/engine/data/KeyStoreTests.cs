/*
 * Checks that KeyStore can reveal a protected text again only with the vault that was used to
 * protect it. Most tests use the small Vault at the end, which lives in memory and can outlast a
 * run, so a restart is played by a second Begin with the same one. One test goes to the key store
 * of the system and is skipped unless a variable of the environment allows it.
 */
using System.Diagnostics;

namespace Orvane.Engine.Tests.Data;

public sealed class KeyStoreTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("keys").FullName;

    public void Dispose()
    {
        if (Runtime.IsRunning) Runtime.Current.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_secret_is_read_with_its_key_only()
    {
        var vault = new Vault();
        string hidden;
        using (Begin(vault))
        {
            hidden = KeyStore.Protect("moonlight")!;
            Assert.DoesNotContain("moonlight", hidden);
        }

        using (Begin(vault))
        {
            Assert.Equal("moonlight", KeyStore.Reveal(hidden));
            // Both a changed beginning and a text that was never protected give null and no
            // exception, even in a strict run.
            Assert.Null(KeyStore.Reveal("AAAA" + hidden[4..]));
            Assert.Null(KeyStore.Reveal("moonlight"));
        }

        // The key went to the vault, so nothing about it may lie in the folder.
        Assert.Empty(Directory.GetFiles(folder));
        using (Begin(new Vault())) Assert.Null(KeyStore.Reveal(hidden));
    }

    [Fact]
    public void Without_a_key_store_nothing_is_protected()
    {
        // A key file in the folder must not take the place of a closed vault, and it has to be
        // gone afterwards.
        File.WriteAllBytes(Path.Combine(folder, "device.key"), new byte[32]);
        using (Begin(new Vault { IsClosed = true })) Assert.Null(KeyStore.Protect("moonlight"));
        Assert.Empty(Directory.GetFiles(folder));
    }

    [FactWithVault]
    public void The_systems_own_store_keeps_a_secret()
    {
        using var run = Begin(null);
        var vault = KeyVaults.OfThisSystem();
        // The entry stays in the store, so the name has to be new each time for the first Find to
        // give null.
        var name = $"orvane-test-{Stopwatch.GetTimestamp()}";
        Assert.Null(vault.Find(name));
        Assert.True(vault.Keep(name, "moonlight"));
        Assert.Equal("moonlight", vault.Find(name));
    }

    private Runtime Begin(IKeyVault? vault) => new(new RunOptions { Stepped = true, Strict = true, PersistentFolder = folder, Vault = vault });

    /// <summary>Wants a desktop with an open key store, and leaves an entry there.</summary>
    private sealed class FactWithVaultAttribute : FactAttribute
    {
        public FactWithVaultAttribute()
        {
            if (Environment.GetEnvironmentVariable("ORVANE_VAULT") is null) Skip = "Runs where ORVANE_VAULT says that there is an open key store.";
        }
    }

    private sealed class Vault : IKeyVault
    {
        private readonly Dictionary<string, string> kept = [];

        public bool IsClosed { get; init; }

        public string? Find(string name) => kept.GetValueOrDefault(name);

        /// <summary>
        /// Like a store that is locked when IsClosed is set; a name that is already kept is refused
        /// and not overwritten.
        /// </summary>
        public bool Keep(string name, string secret) => !IsClosed && kept.TryAdd(name, secret);
    }
}
