using System.Security.Cryptography;
using System.Text;

namespace Orvane.Engine;

/// <summary>
/// Protects a secret with a key that the system's own key store holds for this user. Where there is none, or the player has not opened it,
/// it refuses; then the secret must not be stored.
/// </summary>
public static class KeyStore
{
    private const string Name = "orvane";
    private const string LooseKey = "device.key";
    private const int KeySize = 32;

    // The system may ask the player for a password of its own. The game does not stand still for that.
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    private static readonly PerRun<Search> search = new(() => new Search(Runtime.Current.Options.Vault ?? (Runtime.Current.Options.Stepped ? new OwnVault() : KeyVaults.OfThisSystem()), Folders.Persistent));

    /// <returns>The protected text; none when there is no safe place for the key.</returns>
    public static string? Protect(string secret)
    {
        if (search.Value.Get(make: true) is not { } key) return null;

        var nonce = RandomNumberGenerator.GetBytes(AesGcm.NonceByteSizes.MaxSize);
        var plain = Encoding.UTF8.GetBytes(secret);
        var sealedText = new byte[plain.Length];
        var tag = new byte[AesGcm.TagByteSizes.MaxSize];
        using var cipher = new AesGcm(key, tag.Length);
        cipher.Encrypt(nonce, plain, sealedText, tag);
        return Convert.ToBase64String([.. nonce, .. tag, .. sealedText]);
    }

    /// <returns>The secret; none when it was not protected here.</returns>
    public static string? Reveal(string text)
    {
        if (search.Value.Get(make: false) is not { } key) return null;

        try
        {
            var bytes = Convert.FromBase64String(text).AsSpan();
            var (nonceSize, tagSize) = (AesGcm.NonceByteSizes.MaxSize, AesGcm.TagByteSizes.MaxSize);
            if (bytes.Length < nonceSize + tagSize) return null;

            var plain = new byte[bytes.Length - nonceSize - tagSize];
            using var cipher = new AesGcm(key, tagSize);
            cipher.Decrypt(bytes[..nonceSize], bytes[(nonceSize + tagSize)..], bytes.Slice(nonceSize, tagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return null;
        }
    }

    /// <summary>Looks for the key ahead of time.</summary>
    internal static void Open() => _ = search.Value;

    /// <summary>The way to the key. It may take as long as the player needs to open the system's store.</summary>
    private sealed class Search
    {
        private readonly IKeyVault vault;
        private readonly Lock gate = new();
        private Task<byte[]?> key;

        public Search(IKeyVault vault, string folder)
        {
            this.vault = vault;
            key = Task.Run(() => Find(Path.Combine(folder, LooseKey)));
        }

        public byte[]? Get(bool make)
        {
            lock (gate)
            {
                if (!key.Wait(Clock.Patience(patience))) return null;
                if (make && Known is null) key = Task.Run(Make);
                return key.Wait(Clock.Patience(patience)) ? Known : null;
            }
        }

        private byte[]? Known => key.GetAwaiter().GetResult();

        // A key that lies beside what it protects is taken away from there.
        private byte[]? Find(string loose)
        {
            var known = vault.Find(Name) is { } text ? Convert.FromBase64String(text) : null;
            if (SafeFile.Bytes(loose) is not { } old) return known;

            if (known is null && old.Length == KeySize && vault.Keep(Name, Convert.ToBase64String(old))) known = old;
            File.Delete(loose);
            return known;
        }

        private byte[]? Make()
        {
            var fresh = RandomNumberGenerator.GetBytes(KeySize);
            return vault.Keep(Name, Convert.ToBase64String(fresh)) ? fresh : null;
        }
    }

    /// <summary>Holds the key as long as a stepped run lasts.</summary>
    private sealed class OwnVault : IKeyVault
    {
        private string? kept;

        public string? Find(string name) => kept;

        public bool Keep(string name, string secret)
        {
            kept = secret;
            return true;
        }
    }
}
