using System.Text;

namespace Orvane.Protocol;

/// <summary>The digests that sign calls of the account server and reports of battles.</summary>
public static class Digest
{
    /// <summary>Gives 32 upper-case digits. What is not ASCII counts as a question mark, on both sides.</summary>
    public static string MD5(string input) => Convert.ToHexString(System.Security.Cryptography.MD5.HashData(Encoding.ASCII.GetBytes(input)));
}
