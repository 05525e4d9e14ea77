using System.Collections;
using System.IO.Compression;
using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Pictures of the resource server. Each is downloaded once and then read from the disk. Their names come from outside, and so do
/// their bytes: only what is a picture is kept.
/// </summary>
public static partial class NewsPictures
{
    private const int MostBytes = 5 * 1024 * 1024;

    private static string Folder => $"{GM.basePath}/{GM.sysPlatform}";

    public static bool Has(string? name) => FileOf(name) is { } file && File.Exists(file);

    /// <returns>None when it has not been downloaded.</returns>
    public static Picture? Load(string? name) => Has(name) ? Read(AssetBundle.FromFile(FileOf(name)!), name!) : null;

    /// <summary>Downloads a picture that is not there yet. What goes wrong is tried again the next time.</summary>
    /// <param name="isPacked">The bundle comes packed once more.</param>
    /// <param name="query">Added to the address.</param>
    public static IEnumerator Get(string? name, bool isPacked, string query = "")
    {
        if (FileOf(name) is not { } file || File.Exists(file)) yield break;

        var request = WebRequest.GetAtMost(MostBytes, $"{GM.ResURL}{GM.sysPlatform}/{name}.zip{query}", answer => BundleIn(answer, name!, isPacked));
        yield return request;
        if (!request.HasFailed) SafeFile.TryWrite(file, request.Bytes);
    }

    /// <inheritdoc cref="Get"/>
    public static IEnumerator GetNews(string name, string query = "") => Get(name, isPacked: !name.Contains("newdeco", StringComparison.Ordinal), query);

    /// <summary>Letters, digits, "_" and "-", in one folder at most.</summary>
    [GeneratedRegex(@"\A(?:[A-Za-z0-9_-]+/)?[A-Za-z0-9_-]+\z")]
    private static partial Regex SafeName();

    private static string? FileOf(string? name) =>
        name is { Length: > 0 and < 100 } && SafeName().IsMatch(name) ? $"{Folder}/{name.ToLowerInvariant()}.assetbundle" : null;

    private static Picture? Read(AssetBundle? bundle, string name) => bundle?.Load<Picture>(name[(name.LastIndexOf('/') + 1)..]);

    private static byte[]? BundleIn(byte[] answer, string name, bool isPacked)
    {
        var bundle = isPacked ? Unpack(answer) : answer;
        if (bundle is not null && Read(AssetBundle.FromBytes(bundle), name)?.CanBeDrawn() == true) return bundle;

        Log.Info($"{name} is no picture, so it is not kept.");
        return null;
    }

    private static byte[]? Unpack(byte[] packed)
    {
        try
        {
            using var gzip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
            var plain = new byte[MostBytes + 1];
            var length = gzip.ReadAtLeast(plain, plain.Length, throwOnEndOfStream: false);
            return length <= MostBytes ? plain[..length] : null;
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }
}

/// <summary>Gets the pictures that will soon be needed, while the player does something else.</summary>
public sealed class DownPreLoad : Script
{
    private const string Packed = "newsbg";

    public void DownPreLoadTex()
    {
        foreach (var name in Main.VersionText("pre_load_tex").Split(';', StringSplitOptions.RemoveEmptyEntries)) StartRoutine(downPreLoadIMG(name));
    }

    public static IEnumerator downPreLoadIMG(string name) => NewsPictures.Get(name, name.Contains(Packed, StringComparison.Ordinal));

    protected override void Started() => DownPreLoadTex();
}
