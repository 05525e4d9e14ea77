/*
 * Measures an SVG from its opening tag and turns it into pixels only when Draw is called. The
 * constructor keeps the given array itself, so its bytes must not change afterwards. Draw passes
 * the text to Svg.Skia, by way of Changed when a group or colours are wanted. The hash behind Key
 * is computed at its first use.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Orvane.Engine;

/// <summary>An SVG file. Pictures show all of it, or one of its groups.</summary>
internal sealed partial class Drawing
{
    /// <summary>
    /// Bytes searched for the opening tag. If the tag does not close within them, nothing matches
    /// and both sides become 100.
    /// </summary>
    private const int HeadLength = 1000;

    private readonly byte[] file;
    private readonly Lazy<string> key;

    public Drawing(byte[] file)
    {
        this.file = file;
        key = new Lazy<string>(() => Convert.ToHexString(SHA256.HashData(file)));
        var head = HeadPattern().Match(Encoding.UTF8.GetString(file, 0, Math.Min(file.Length, HeadLength))).Value;
        var box = BoxPattern().Match(head);
        Width = Side(WidthPattern().Match(head), box.Groups[1]);
        Height = Side(HeightPattern().Match(head), box.Groups[2]);
    }

    /// <summary>Units.</summary>
    public int Width { get; }

    public int Height { get; }

    /// <summary>Equal for equal files.</summary>
    public string Key => key.Value;

    /// <summary>
    /// Looks past a byte order mark and white space for the first sign. PNG and JPEG files begin
    /// otherwise.
    /// </summary>
    public static bool Is(ReadOnlySpan<byte> file) => file.TrimStart("\uFEFF \r\n\t"u8) is [(byte)'<', ..];

    public bool Has(string group) => file.AsSpan().IndexOf(Encoding.UTF8.GetBytes($"id=\"{group}\"")) >= 0;

    /// <summary>Draws it at so many pixels to a unit.</summary>
    /// <param name="group">Only this group of the drawing.</param>
    /// <exception cref="FormatException">It is written wrongly.</exception>
    public SKBitmap Draw(float scale, string? group = null, PictureColors? colors = null)
    {
        using var drawing = new SKSvg();
        var text = Encoding.UTF8.GetString(file).TrimStart('\uFEFF');
        using var picture = drawing.FromSvg(group is null && colors is null ? text : Changed(text, group, colors)) ?? throw new FormatException("it is no SVG drawing");

        var frame = picture.CullRect;
        var bitmap = new SKBitmap(new SKImageInfo(Pixels(Width), Pixels(Height), SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        // Rounding can make the bitmap differ from the asked scale, so the factors come from its
        // real size: 33 units at 1.5 give 50 pixels, and a frame 33 wide is scaled by 50/33. The
        // shift below then acts first, bringing the frame's corner to zero.
        canvas.Scale(bitmap.Width / frame.Width, bitmap.Height / frame.Height);
        canvas.Translate(-frame.Left, -frame.Top);
        canvas.DrawPicture(picture);
        return bitmap;

        int Pixels(int units) => Math.Max(1, (int)MathF.Round(units * scale));
    }

    private static string Changed(string text, string? group, PictureColors? colors)
    {
        var drawing = XDocument.Parse(text);
        if (group is not null)
        {
            // Only direct children of the root count as groups. Definitions stay, as the wanted
            // group may refer to them. The array is filled beforehand because the loop removes
            // elements.
            var parts = drawing.Root!.Elements().Where(element => element.Name.LocalName != "defs").ToArray();
            if (!Array.Exists(parts, IsWanted)) throw new FormatException($"it has no group {group}");

            foreach (var part in parts)
            {
                if (!IsWanted(part)) part.Remove();
                // Faces wait invisibly in their drawing.
                else part.SetAttributeValue("opacity", null);
            }
        }

        colors?.Paint(drawing);
        return drawing.ToString(SaveOptions.DisableFormatting);

        bool IsWanted(XElement part) => part.Attribute("id")?.Value == group;
    }

    /// <summary>
    /// A stated side comes before the viewBox, and fractions round up: 40.2 becomes 41. A width of
    /// "100%" does not match, so the viewBox "0 0 64 32" gives 64.
    /// </summary>
    private static int Side(Match stated, Group box) => (int)MathF.Ceiling(
        stated.Success ? Number(stated.Groups[1]) : box.Success ? Number(box) : 100);

    private static float Number(Group text) => float.Parse(text.ValueSpan);

    [GeneratedRegex("<svg[^>]*>")]
    private static partial Regex HeadPattern();

    [GeneratedRegex("\\swidth=\"([0-9.]+)(?:px)?\"")]
    private static partial Regex WidthPattern();

    [GeneratedRegex("\\sheight=\"([0-9.]+)(?:px)?\"")]
    private static partial Regex HeightPattern();

    [GeneratedRegex("\\sviewBox=\"[-0-9.]+[ ,]+[-0-9.]+[ ,]+([0-9.]+)[ ,]+([0-9.]+)\"")]
    private static partial Regex BoxPattern();
}
