using System.IO.Compression;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Orvane.World;

/// <summary>
/// Tells clients which resources are the newest, and hands out pictures of the news. What lies in the resource folder
/// takes the place of what is made here.
/// </summary>
/// <param name="folder">Files of the operator's own; none when there are none.</param>
/// <param name="assets">The game's assets, with the pictures.</param>
internal sealed class ResourceServer(string? folder, string? assets, string channel)
{
    public const string Root = "/qvgame/";

    public const int Resources = 30;

    /// <summary>Begins the name of a picture that shows a place of the game.</summary>
    public const string PlacePicture = "newsbg_";

    private const string VersionPicture = "newsbg_version";
    private const string WholePlace = "viewBox=\"0 0 900 1380\" width=\"900\" height=\"1380\"";

    /// <summary>Where pictures of places lie, and from which height on the news show them.</summary>
    private static readonly (string Folder, int Top)[] places = [("storymap", 420), ("pktask", 240), ("shop", 420)];

    public async Task<bool> Serve(HttpContext context, string path)
    {
        if (Find(path) is { } file)
        {
            await context.Response.SendFileAsync(file).ConfigureAwait(false);
            return true;
        }

        if (Make(path) is not { } bytes) return false;

        context.Response.ContentLength = bytes.Length;
        await context.Response.Body.WriteAsync(bytes).ConfigureAwait(false);
        return true;
    }

    private string? Find(string path)
    {
        if (folder is null) return null;

        // No part of the way may lead out: neither by name nor by a link.
        var at = new DirectoryInfo(folder);
        var parts = path.Split('/');
        foreach (var part in parts[..^1])
        {
            at = at.Exists ? at.GetDirectories().FirstOrDefault(one => one.Name == part && one.LinkTarget is null) : null;
            if (at is null) return null;
        }

        return at.Exists ? at.GetFiles().FirstOrDefault(one => one.Name == parts[^1] && one.LinkTarget is null)?.FullName : null;
    }

    private byte[]? Make(string path) => path switch
    {
        "version.txt" => Encoding.UTF8.GetBytes($$"""
            {"{{channel}}_code":"6","{{channel}}_res":"{{Resources}}","{{channel}}_dt":"0","{{channel}}_url":"","test_user":"","test_ves":"{{Resources}}","pre_load_tex":"{{VersionPicture}}","act_ves_bg":"{{VersionPicture}}","module_task":"true"}
            """),
        "Android_30/versionInfo.txt" => "totalSize:0|"u8.ToArray(),
        "Android_30/Android.manifest" => Bundle("manifest.json", "[]"u8),
        _ when path.StartsWith("Android/newsbg", StringComparison.Ordinal) && path.EndsWith(".zip", StringComparison.Ordinal) => Picture(path["Android/".Length..^".zip".Length]),
        _ => null,
    };

    /// <summary>A picture in a bundle of its own. The client unpacks these once more than others.</summary>
    private byte[]? Picture(string name)
    {
        if (name.Contains('/')) return null;

        var drawing = name == VersionPicture ? File.ReadAllText($"{assets}/textures/activity/new_version_bg.svg") : name.StartsWith(PlacePicture, StringComparison.Ordinal) ? Place(name[PlacePicture.Length..]) : null;
        if (drawing is null) return null;

        var bundle = Bundle(name + ".svg", Encoding.UTF8.GetBytes(drawing));
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest)) gzip.Write(bundle);
        return packed.ToArray();
    }

    /// <summary>A part of the place, with round corners and a golden edge.</summary>
    private string? Place(string name)
    {
        var (folder, top) = Array.Find(places, place => File.Exists($"{assets}/textures/{place.Folder}/{name}.svg"));
        if (folder is null) return null;

        var edge = $"M46 {top + 4} H854 A42 42 0 0 1 896 {top + 46} V{top + 439} A42 42 0 0 1 854 {top + 481} H46 A42 42 0 0 1 4 {top + 439} V{top + 46} A42 42 0 0 1 46 {top + 4} Z";
        return File.ReadAllText($"{assets}/textures/{folder}/{name}.svg")
            .Replace(WholePlace, $"viewBox=\"0 {top} 900 485\" width=\"520\" height=\"280\"", StringComparison.Ordinal)
            .Replace("</defs>", $"<clipPath id=\"edge\"><path d=\"{edge}\"/></clipPath></defs><g clip-path=\"url(#edge)\">", StringComparison.Ordinal)
            .Replace("</svg>", $"</g><path fill=\"none\" stroke=\"#D9A14E\" stroke-width=\"7\" d=\"{edge}\"/></svg>", StringComparison.Ordinal);
    }

    private static byte[] Bundle(string name, ReadOnlySpan<byte> content)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            var entry = zip.CreateEntry(name);
            // The same content gives the same bundle, whenever it is made.
            entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var stream = entry.Open();
            stream.Write(content);
        }

        return bytes.ToArray();
    }
}
