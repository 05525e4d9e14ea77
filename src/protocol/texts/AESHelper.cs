using System.Security.Cryptography;
using System.Text;
using Orvane.Protocol;

/// <summary>
/// Enciphers short texts between client and server. Both sides speak AES without chaining, so equal blocks look equal:
/// it keeps curious eyes out, not determined ones.
/// </summary>
public static class AESHelper
{
    /// <summary>Gives Base64 text, or nothing for an empty text.</summary>
    /// <exception cref="ProtocolException">The key does not have 16, 24 or 32 bytes.</exception>
    public static string? AesEncrypt(string? str, string key)
    {
        if (string.IsNullOrEmpty(str)) return null;

        using var aes = Create(key);
        return Convert.ToBase64String(aes.EncryptEcb(Encoding.UTF8.GetBytes(str), PaddingMode.PKCS7));
    }

    /// <exception cref="ProtocolException">The text was not enciphered under this key.</exception>
    public static string? AesDecrypt(string? str, string key)
    {
        if (string.IsNullOrEmpty(str)) return null;

        using var aes = Create(key);
        try
        {
            return Encoding.UTF8.GetString(aes.DecryptEcb(Convert.FromBase64String(str), PaddingMode.PKCS7));
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            throw new ProtocolException("A text was not enciphered under this key.", e);
        }
    }

    private static Aes Create(string key)
    {
        var bytes = Encoding.UTF8.GetBytes(key);
        if (bytes.Length is not (16 or 24 or 32)) throw new ProtocolException($"A key of {bytes.Length} bytes is none.");

        var aes = Aes.Create();
        aes.Key = bytes;
        return aes;
    }
}
