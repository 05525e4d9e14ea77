using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>The rim of a sprite in units: it keeps its size when the rest is stretched.</summary>
public readonly record struct Borders(float Left, float Top, float Right, float Bottom);

/// <summary>
/// A picture that widgets, figures and effects show. Its size is that of the drawing in units, whatever its raster.
/// It is drawn for the window's size when it is first seen, or ahead of that on other threads.
/// </summary>
public sealed class Picture
{
    private const int MissingSize = 64;

    private readonly Region?[] rasters = new Region?[Enum.GetValues<Look>().Length];
    private PictureSource source;
    private Lazy<PictureRaster>? ahead;
    private float aheadScale;
    private float detail = 1;
    private Arrival? arrival;

    private Picture(string name, PictureSource source, int width, int height, Borders borders = default)
    {
        Name = name;
        this.source = source;
        Width = width;
        Height = height;
        Borders = borders;
    }

    /// <summary>Read back as data: skins and items are told apart by it.</summary>
    public string Name { get; set; }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public Borders Borders { get; }

    /// <summary>Where a part of a drawing lies in it: left, top, width and height in units. Known once the part has been drawn.</summary>
    internal Vector4 Place { get; private set; }

    /// <summary>Rasters with their room in the atlas, while another thread writes their pixels there.</summary>
    private sealed record Arrival(Task Work, (Look Form, Region Region)[] Rasters);

    /// <summary>It stands in the atlas already, so showing it costs nothing.</summary>
    internal bool IsDrawn => Array.Exists(rasters, static raster => raster is { IsGone: false });

    internal bool IsDrawnAs(Look look) => rasters[(int)FormOf(look)] is { IsGone: false };

    /// <summary>Whether its pixels are worked out, still on the way (false) or not asked for (none).</summary>
    internal bool? IsAhead => ahead?.IsValueCreated;

    /// <summary>Its pixels are being written into the atlas.</summary>
    internal bool IsArriving => arrival is { Work.IsCompleted: false };

    /// <summary>Reads an SVG, PNG or JPEG file; what can't be read shows as a placeholder.</summary>
    public static Picture FromFile(string name, byte[] file, Borders borders = default)
    {
        if (Drawing.Is(file))
        {
            var drawing = new Drawing(file);
            return new Picture(name, new DrawingSource(drawing), drawing.Width, drawing.Height, borders);
        }

        if (PhotoSource.SizeOf(file) is { } size) return new Picture(name, new PhotoSource(file), size.Width, size.Height, borders);

        Log.Warning($"{name} is no picture that can be read.");
        return new Picture(name, new MissingSource(), MissingSize, MissingSize, borders);
    }

    /// <summary>Whether bytes from outside are a photo that can be shown.</summary>
    public static bool CanRead(byte[] file) => PhotoSource.SizeOf(file) is not null;

    /// <summary>Whether it can be shown. Pictures from outside are drawn once to find out.</summary>
    public bool CanBeDrawn()
    {
        if (source is MissingSource || (long)Width * Height > PhotoSource.MostPixels) return false;

        try
        {
            source.Draw(scale: 1);
            return true;
        }
        catch (Exception error)
        {
            Log.Info($"{Name} can't be drawn: {error.Message}");
            return false;
        }
    }

    /// <summary>A picture made of pixels: rows from the bottom, red first, not multiplied by alpha.</summary>
    public static Picture FromPixels(string name, int width, int height, byte[]? pixels = null) =>
        new(name, new PixelSource(pixels is null ? new byte[width * height * 4] : [.. pixels], width, height), width, height);

    /// <summary>One group of a drawing, or all of it, with other colours. It is cut to what is drawn and knows its <see cref="Place"/>.</summary>
    /// <param name="detail">How many times finer than the screen it is drawn.</param>
    internal static Picture FromDrawing(string name, Drawing drawing, string? group, PictureColors? colors, float detail = 1) =>
        new(name, new DrawingSource(drawing, group, colors, isCut: true), drawing.Width, drawing.Height) { detail = detail };

    /// <summary>All pixels, rows from the bottom, four bytes each: red, green, blue, alpha.</summary>
    public byte[] GetPixels() => source is PixelSource made ? [.. made.Pixels] : Draw(source, Name, scale: 1).ToBytes(Width, Height);

    /// <summary>Changes the picture for everyone who shows it.</summary>
    public void SetPixels(byte[] pixels, int width, int height)
    {
        Settle();
        source = new PixelSource([.. pixels], width, height);
        (Width, Height) = (width, height);
        ahead = null;
        foreach (var raster in rasters)
            if (raster is not null) Atlas.Current.Remove(raster);
        Canvas.Current.RedrawAll();
    }

    public byte[] EncodePng()
    {
        using var image = ToImage();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The picture at its own size, a pixel to a unit.</summary>
    internal SKImage ToImage()
    {
        var raster = PictureRaster.FromBytes(GetPixels(), Width, Height);
        return SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul), MemoryMarshal.AsBytes(raster.Pixels.AsSpan()));
    }

    /// <summary>The picture as one look needs it: grey for <see cref="Look.Grey"/>, all white for <see cref="Look.Glow"/>, else as it is.</summary>
    internal Region Raster(Look look)
    {
        Settle();
        var form = FormOf(look);
        return rasters[(int)form] is { IsGone: false } drawn ? drawn : rasters[(int)form] = Add(form);
    }

    /// <summary>
    /// Gives a look its room in the atlas, and the plain one beside a glow. Another thread writes the pixels: that takes longer than a
    /// frame may, since the room is new memory.
    /// </summary>
    internal void Send(Look look)
    {
        Settle();
        var forms = new[] { look == Look.Glow ? Look.Plain : FormOf(look), FormOf(look) }.Distinct().Where(form => !IsDrawnAs(form)).ToArray();
        if (forms.Length == 0) return;

        var raster = Ahead().Value;
        Place = raster.Place;
        // Few pictures have a second look. The pixels are in the atlas soon.
        ahead = null;
        var sent = Array.ConvertAll(forms, form => (Form: form, Region: raster.PlaceIn(Atlas.Current)));
        arrival = new Arrival(Task.Run(() => Array.ForEach(sent, one => raster.As(one.Form).WriteTo(one.Region))), sent);
    }

    /// <summary>Takes what was sent.</summary>
    internal void Settle()
    {
        if (arrival is not { } sent) return;

        // If nobody has begun yet, this thread does it.
        sent.Work.Wait();
        arrival = null;
        foreach (var (form, region) in sent.Rasters) rasters[(int)form] = region;
    }

    /// <summary>The picture's pixels for the window's present size. They are worked out by whichever thread asks first.</summary>
    internal Lazy<PictureRaster> Ahead()
    {
        var (from, name, scale) = (source, Name, PictureSource.Scale * detail);
        if (ahead is not null && aheadScale == scale) return ahead;

        aheadScale = scale;
        return ahead = new Lazy<PictureRaster>(() => Draw(from, name, scale));
    }

    /// <summary>Has its pixels ready on the disk. Any thread may do it.</summary>
    internal void Stock(float scale)
    {
        try
        {
            source.Stock(scale * detail);
        }
        catch (Exception error)
        {
            Log.WarnOnce($"{Name} can't be drawn: {error.Message}");
        }
    }

    /// <summary>Draws all that are about to be shown side by side, as the processor allows.</summary>
    internal static void Draw(IReadOnlyCollection<(Picture Picture, Look Look)> shown)
    {
        Parallel.ForEach(shown.Select(static one => one.Picture.Ahead()).ToArray(), static one => _ = one.Value);
        foreach (var (picture, look) in shown) picture.Send(look);
        foreach (var (picture, _) in shown) picture.Settle();
    }

    private static Look FormOf(Look look) => look is Look.Grey or Look.Glow ? look : Look.Plain;

    private static PictureRaster Draw(PictureSource source, string name, float scale)
    {
        try
        {
            return source.Draw(scale);
        }
        catch (Exception error)
        {
            Log.WarnOnce($"{name} can't be drawn: {error.Message}");
            return PictureRaster.Missing();
        }
    }

    private Region Add(Look look)
    {
        var raster = Ahead().Value;
        Place = raster.Place;
        // Few pictures have a second look. The pixels are in the atlas now.
        ahead = null;
        return raster.As(look).AddTo(Atlas.Current);
    }
}
