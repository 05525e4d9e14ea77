/*
 * Turns text into percent-escaped ASCII and back, with UTF-8 unless the caller names another
 * encoding. Encoding goes from text to bytes and escapes each byte outside Safe. Decoding gathers
 * bytes until a character arrives whole or the text ends, and only then has the encoding read
 * them. Null gives null throughout.
 */
using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

/// <summary>Encodes texts for the query of an address, and decodes them.</summary>
public static class HttpUtility
{
    /// <summary>
    /// A space is not among these, so a text with one never takes the early return in
    /// UrlEncodeToBytes.
    /// </summary>
    private static readonly SearchValues<byte> Safe =
        SearchValues.Create("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789!'()*-._"u8);

    [return: NotNullIfNotNull(nameof(str))]
    public static string? UrlEncode(string? str) => UrlEncode(str, Encoding.UTF8);

    /// <summary>
    /// ASCII loses nothing here, since what comes back is either wholly in Safe or escaped.
    /// </summary>
    [return: NotNullIfNotNull(nameof(str))]
    public static string? UrlEncode(string? str, Encoding e) => str is null ? null : Encoding.ASCII.GetString(UrlEncodeToBytes(str, e));

    [return: NotNullIfNotNull(nameof(str))]
    public static byte[]? UrlEncodeToBytes(string? str, Encoding e)
    {
        if (str is null) return null;

        var bytes = e.GetBytes(str);
        if (!bytes.AsSpan().ContainsAnyExcept(Safe)) return bytes;

        // At worst each byte becomes three, so the list never has to grow.
        var encoded = new List<byte>(bytes.Length * 3);
        foreach (var b in bytes)
        {
            // In UTF-8, "a é" becomes "a+%c3%a9".
            if (b == ' ') encoded.Add((byte)'+');
            else if (Safe.Contains(b)) encoded.Add(b);
            else encoded.AddRange((byte)'%', HexDigit(b >> 4), HexDigit(b & 15));
        }

        return [.. encoded];
    }

    [return: NotNullIfNotNull(nameof(str))]
    public static string? UrlDecode(string? str) => UrlDecode(str, Encoding.UTF8);

    /// <summary>A percent sign without digits behind it stays what it is.</summary>
    [return: NotNullIfNotNull(nameof(str))]
    public static string? UrlDecode(string? str, Encoding e)
    {
        if (str is null) return null;

        var text = new StringBuilder(str.Length);
        var bytes = new List<byte>(); // of characters that are not complete yet
        for (var i = 0; i < str.Length; i++)
        {
            // TryHex comes first because its length check also proves that str[i + 1] exists.
            // "%u00e9" is six characters: five are skipped here, the sixth by the loop.
            if (str[i] == '%' && TryHex(str, i + 2, 4, out var unit) && str[i + 1] == 'u')
            {
                Add((char)unit);
                i += 5;
            }
            else if (str[i] == '%' && TryHex(str, i + 1, 2, out var b))
            {
                // One character may need several escapes: "%c3%a9" is a single é in UTF-8, so the
                // bytes wait for Flush.
                bytes.Add((byte)b);
                i += 2;
            }
            else if (str[i] == '+') bytes.Add((byte)' ');
            else if (char.IsAscii(str[i])) bytes.Add((byte)str[i]);
            else Add(str[i]);
        }

        Flush();
        return text.ToString();

        void Add(char c)
        {
            // Bytes gathered earlier belong before this character.
            Flush();
            text.Append(c);
        }

        void Flush()
        {
            text.Append(e.GetString([.. bytes]));
            bytes.Clear();
        }
    }

    private static byte HexDigit(int value) => "0123456789abcdef"u8[value];

    /// <summary>
    /// The specifier admits digits only, no sign, space or "0x", and four of them just fit a
    /// ushort.
    /// </summary>
    private static bool TryHex(string str, int start, int digits, out ushort value)
    {
        value = 0;
        return start + digits <= str.Length
            && ushort.TryParse(str.AsSpan(start, digits), NumberStyles.AllowHexSpecifier, null, out value);
    }
}
