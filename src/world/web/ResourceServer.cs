using System.IO.Compression;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Orvane.World;

/// <summary>
/// Hands out updates, and pictures of the news. A picture that the operator has published takes the place of the one that is made here.
/// </summary>
/// <param name="assets">The game's assets, with the pictures.</param>
internal sealed class ResourceServer(Updates updates, string? assets)
{
    public const string Root = "/qvgame/";
    public const string VersionPicture = "newsbg_version";

    /// <summary>Begins the name of a picture that shows a place of the game.</summary>
    public const string PlacePicture = "newsbg_";

    private const string WholePlace = "viewBox=\"0 0 900 1380\" width=\"900\" height=\"1380\"";

    /// <summary>Where pictures of places lie, and from which height on the news show them.</summary>
    private static readonly (string Folder, int Top)[] places = [("storymap", 420), ("pktask", 240), ("shop", 420)];

    public async Task<bool> Serve(HttpContext context, string path)
    {
        var made = updates.Make(path);
        if (made is null && updates.Find(path) is { } file)
        {
            await context.Response.SendFileAsync(file).ConfigureAwait(false);
            return true;
        }

        if ((made ?? Picture(path)) is not { } bytes) return false;

        context.Response.ContentLength = bytes.Length;
        await context.Response.Body.WriteAsync(bytes).ConfigureAwait(false);
        return true;
    }

    /// <summary>A picture in a bundle of its own. The client unpacks these once more than others.</summary>
    private byte[]? Picture(string path)
    {
        const string place = "Android/", packed = ".zip";
        if (!path.StartsWith(place, StringComparison.Ordinal) || !path.EndsWith(packed, StringComparison.Ordinal)) return null;

        var name = path[place.Length..^packed.Length];
        if (name.Contains('/')) return null;

        var drawing = name == VersionPicture ? File.ReadAllText($"{assets}/textures/activity/new_version_bg.svg") : name.StartsWith(PlacePicture, StringComparison.Ordinal) ? Place(name[PlacePicture.Length..]) : null;
        if (drawing is null) return null;

        var bundle = RuleTexts.Bundle(name + ".svg", Encoding.UTF8.GetBytes(drawing));
        using var bytes = new MemoryStream();
        using (var gzip = new GZipStream(bytes, CompressionLevel.Fastest)) gzip.Write(bundle);
        return bytes.ToArray();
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
}
