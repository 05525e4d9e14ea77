using System.Text;

namespace Orvane.Protocol;

/// <summary>The digests that sign calls of the account server and reports of battles, and that tell one bundle from another.</summary>
public static class Digest
{
    /// <summary>Gives 32 upper-case digits. What is not ASCII counts as a question mark, on both sides.</summary>
    public static string MD5(string input) => MD5(Encoding.ASCII.GetBytes(input));

    /// <summary>The list of bundles names each by the digest of its file: it tells damage, not intent.</summary>
    public static string MD5(ReadOnlySpan<byte> bytes) => Convert.ToHexString(System.Security.Cryptography.MD5.HashData(bytes));
}
