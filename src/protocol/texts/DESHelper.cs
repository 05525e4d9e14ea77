using System.Security.Cryptography;
using System.Text;
using Orvane.Protocol;

/// <summary>The older brother of <see cref="AESHelper"/>, for texts that nobody has to be kept from.</summary>
public static class DESHelper
{
    /// <summary>Gives Base64 text.</summary>
    /// <exception cref="ProtocolException">The key does not have 8 bytes.</exception>
    public static string ToDESEncrypt(string encryptString, string sKey)
    {
        using var des = Create(sKey);
        return Convert.ToBase64String(des.EncryptEcb(Encoding.UTF8.GetBytes(encryptString), PaddingMode.PKCS7));
    }

    /// <exception cref="ProtocolException">The text was not enciphered under this key.</exception>
    public static string ToDESDecrypt(string decryptString, string sKey)
    {
        using var des = Create(sKey);
        try
        {
            return Encoding.UTF8.GetString(des.DecryptEcb(Convert.FromBase64String(decryptString), PaddingMode.PKCS7));
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            throw new ProtocolException("A text was not enciphered under this key.", e);
        }
    }

    private static DES Create(string key)
    {
        var des = DES.Create();
        try
        {
            des.Key = Encoding.UTF8.GetBytes(key);
            return des;
        }
        catch (CryptographicException e)
        {
            des.Dispose();
            throw new ProtocolException("A key of 8 bytes is wanted, and not one of the weak ones.", e);
        }
        catch (ArgumentException e)
        {
            des.Dispose();
            throw new ProtocolException("A key of 8 bytes is wanted.", e);
        }
    }
}
