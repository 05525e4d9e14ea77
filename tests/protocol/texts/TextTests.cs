/*
 * Pins down how the protocol treats texts: ciphers, digests, encoding for queries, packed rules
 * and the file of keys. Most tests compare with written-out results and then go the way back, so a
 * change that is merely consistent with itself still fails. Input that cannot be read must end in
 * ProtocolException, whatever went wrong underneath.
 */
using System.Runtime.CompilerServices;

namespace Orvane.Protocol.Tests;

public class TextTests
{
    /// <summary>
    /// A constant, because the attributes below use it as an argument. Its 16 characters are a
    /// valid length for an AES key.
    /// </summary>
    private const string Key = "0123456789abcdef";

    [Theory]
    [InlineData("abcdefghijklmnop", "hWJ98EUed0DrJgsd8fT8ZDdyIuBhqSTFkc2cJ+oWPtQ=")] // a whole block of padding
    [InlineData("骑士:10", "DlaY1jgrQMiLmuFc/wPDRg==")]
    [InlineData("", null)]
    [InlineData(null, null)]
    public void A_text_is_enciphered_and_back(string? text, string? cipher)
    {
        Assert.Equal(cipher, AESHelper.AesEncrypt(text, Key));
        // An empty text has no cipher, and no cipher gives no text, so the empty text comes back
        // as null.
        Assert.Equal(cipher is null ? null : text, AESHelper.AesDecrypt(cipher, Key));
    }

    /// <summary>
    /// The cases fail at different points: no Base64, less than a block of 16 bytes, a whole block
    /// that was not made with this key, another key, and a key of impossible length. Assert.Throws
    /// wants exactly this type, so an exception of the cipher itself may not get through.
    /// </summary>
    [Theory]
    [InlineData("not Base64", Key)]
    [InlineData("AAAA", Key)]
    [InlineData("AAAAAAAAAAAAAAAAAAAAAA==", Key)]
    [InlineData("DlaY1jgrQMiLmuFc/wPDRg==", "fedcba9876543210")]
    [InlineData("DlaY1jgrQMiLmuFc/wPDRg==", "short")]
    public void A_foreign_cipher_is_refused(string cipher, string key) => Assert.Throws<ProtocolException>(() => AESHelper.AesDecrypt(cipher, key));

    [Theory]
    [InlineData("骑士:10", "KAgNwUeBxNDaUd4e+5mmsQ==")]
    [InlineData("12345678", "gt+TbtdZlIWFHt2jwB2NVT==")]
    public void The_older_cipher_works_too(string text, string cipher)
    {
        Assert.Equal(cipher, DESHelper.ToDESEncrypt(text, "moonlit1"));
        Assert.Equal(text, DESHelper.ToDESDecrypt(cipher, "moonlit1"));
        // DES ignores the lowest bit of each byte of the key. The characters 1 and 2 differ in a
        // higher bit as well, so these are two keys; with 0 and 1 they would be the same.
        Assert.Throws<ProtocolException>(() => DESHelper.ToDESDecrypt(cipher, "moonlit2"));
        Assert.Throws<ProtocolException>(() => DESHelper.ToDESEncrypt(text, "short"));
    }

    [Theory]
    [InlineData("", "D41D8CD98F00B204E9800998ECF8427E")]
    [InlineData("abc", "900150983CD24FB0D6963F7D28E17F72")]
    [InlineData("é", "D1457B72C3FB323A2671125AEF3EAB5D")] // a question mark
    public void A_digest_is_upper_case(string text, string digest) => Assert.Equal(digest, Digest.MD5(text));

    /// <summary>
    /// Pins the exact form: a space becomes a plus, hex digits are lower case, and marks such as
    /// the apostrophe stay as they are. A plus in the text must therefore be escaped, or it would
    /// come back as a space.
    /// </summary>
    [Theory]
    [InlineData("Az09!'()*-._", "Az09!'()*-._")]
    [InlineData("a b~&=+%", "a+b%7e%26%3d%2b%25")]
    [InlineData("骑", "%e9%aa%91")]
    [InlineData("", "")]
    public void A_text_is_encoded_for_a_query_and_back(string text, string encoded)
    {
        Assert.Equal(encoded, HttpUtility.UrlEncode(text));
        Assert.Equal(text, HttpUtility.UrlDecode(encoded));
    }

    /// <summary>
    /// Both forms of escape are understood, even beside raw characters. A percent sign that begins
    /// no valid escape stays, while the plus after it still becomes a space.
    /// </summary>
    [Theory]
    [InlineData("%u9A91%u9a91x", "骑骑x")]
    [InlineData("%E9%AA%91骑", "骑骑")]
    [InlineData("%zz%u12%4", "%zz%u12%4")]
    [InlineData("%+1%", "% 1%")]
    public void Decoding_forgives(string encoded, string text) => Assert.Equal(text, HttpUtility.UrlDecode(encoded));

    [Fact]
    public void Rules_and_boards_lie_in_files_as_text()
    {
        var rules = ConfigText.Pack(Samples.Rules());
        var boards = ConfigText.Pack(Samples.Boards());

        // The objects are compared through their packed text. The added line end stands for a file
        // that was saved by an editor and must not disturb the reading.
        Assert.Equal(rules, ConfigText.Pack(ConfigText.Unpack<RuleModelVO>(rules + "\n")));
        Assert.Equal(boards, ConfigText.Pack(ConfigText.Unpack<MapInfoVO>(boards)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("wA==")] // nothing, packed
    [InlineData("AQ==")] // a number
    [InlineData("?")]
    public void A_file_without_rules_is_an_error(string text) => Assert.Throws<ProtocolException>(() => ConfigText.Unpack<RuleModelVO>(text));

    [Fact]
    public void The_game_comes_with_keys()
    {
        // Three levels up from the folder of this source lies the root, so the path does not
        // depend on the working directory.
        var keys = SharedKeys.Read(File.ReadAllText(Path.Combine(Folder(), "../../../assets/config/keys.json")));

        Assert.Matches("^[A-Z0-9]{10}$", keys.AccountSalt);
        Assert.Matches("^[!-~]{16}$", keys.TokenKey);
        Assert.Matches("^[0-9A-F]{11}$", keys.LogKey);
        Assert.Matches("^[A-Za-z0-9]{21}$", keys.LogSalt);
    }

    /// <summary>
    /// The last case has all four names, but a number where a text belongs; it is refused, not
    /// converted.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[]")]
    [InlineData("""{"accountSalt":"A","tokenKey":7,"logKey":"B","logSalt":"C"}""")]
    public void Keys_must_be_there(string json) => Assert.Throws<ProtocolException>(() => SharedKeys.Read(json));

    /// <summary>
    /// The compiler fills in the caller's path when no argument is given, so the sources must still
    /// lie where they were built.
    /// </summary>
    private static string Folder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;
}
