using System.Globalization;
using System.IO.Compression;
using System.Text;

namespace Orvane.Protocol;

/// <summary>The rules and boards that a game or a world plays by, each as a <see cref="ConfigText"/>.</summary>
public sealed record RuleTexts(string Rules, string Boards)
{
    public const string BundleEnding = ".assetbundle";

    /// <summary>The version that comes with the game. What is handed out has a higher one.</summary>
    public const int PackagedVersion = 30;

    private const string RulesBundle = "config/gamerule" + BundleEnding;
    private const string BoardsBundle = "config/gamemap" + BundleEnding;

    /// <summary>Two sides with the same mark read the same prices. 0 says nothing.</summary>
    public int Mark { get; } = int.Parse(Digest.MD5(Rules + Boards).AsSpan(0, 8), NumberStyles.HexNumber);

    /// <summary>
    /// The bundles that bring them to somebody who has others, by the names that an update gives them. They bear the mark, so that they always
    /// come together: one level alone would be a download of 0.00 MB.
    /// </summary>
    public Dictionary<string, byte[]> Pack() => new()
    {
        [RulesBundle] = Bundle("GameRule.txt", Encoding.UTF8.GetBytes(Rules), $"{Mark}"),
        [BoardsBundle] = Bundle("GameMap.txt", Encoding.UTF8.GetBytes(Boards), $"{Mark}"),
    };

    /// <summary>Whether an update brings rules or boards by that name.</summary>
    public static bool AreIn(string bundle) => bundle.ToLowerInvariant() is RulesBundle or BoardsBundle;

    /// <summary>One file as a bundle. The same content gives the same bundle, whenever it is made.</summary>
    public static byte[] Bundle(string name, ReadOnlySpan<byte> content, string comment = "")
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            zip.Comment = comment;
            var entry = zip.CreateEntry(name);
            entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var stream = entry.Open();
            stream.Write(content);
        }

        return bytes.ToArray();
    }
}
