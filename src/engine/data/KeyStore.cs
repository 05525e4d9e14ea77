using System.Security.Cryptography;
using System.Text;

namespace Orvane.Engine;

/// <summary>
/// Protects a secret with a key that only this user of this device can read. It may refuse; then the secret must not be stored.
/// </summary>
public static class KeyStore
{
    private const string FileName = "device.key";
    private const int KeySize = 32;

    private static string Place => Path.Combine(Folders.Persistent, FileName);

    /// <returns>The protected text; none when there is no safe place for the key.</returns>
    public static string? Protect(string secret)
    {
        if (GetKey(make: true) is not { } key) return null;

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
        if (GetKey(make: false) is not { } key) return null;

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

    private static byte[]? GetKey(bool make)
    {
        try
        {
            if (File.Exists(Place) && File.ReadAllBytes(Place) is { Length: KeySize } known) return known;
            if (!make) return null;

            var key = RandomNumberGenerator.GetBytes(KeySize);
            SafeFile.Write(Place, key, isSecret: true);
            return key;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"There is no place to keep a key: {error.Message}");
            return null;
        }
    }
}
