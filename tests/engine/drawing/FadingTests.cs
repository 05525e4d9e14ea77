/*
 * Checks that a figure made of overlapping parts fades as a whole and lets through what lies below
 * it, not its own hidden parts. The constructor sets up the ground and one figure; tests change
 * colours, draw to a device and compare either a few sampled pixels or the whole shot. The sampled
 * tests run on both kinds of device, which must agree within a small tolerance.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Orvane.Engine.Tests.Drawing;

/// <summary>A red box, half hidden by a blue one, on green ground: one figure that fades.</summary>
public sealed class FadingTests : IDisposable
{
    private const int Width = 300;
    private const int Height = 200;

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Skeleton figure;

    public FadingTests()
    {
        Screen.Resize(Width, Height);
        var ground = new Node("ground") { Scale = new Vector3(4000, 4000, 1) }.Add<PictureRenderer>();
        (ground.Picture, ground.SortingOrder) = (Picture.FromPixels("ground", 1, 1, [0, 255, 0, 255]), 1);
        figure = Figure("figure", 2);
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// The drawing is 600 wide with its origin in the middle, so red spans -300 to 100 and blue
    /// -100 to 300. They overlap around the centre, where blue, the later slot, is on top.
    /// </summary>
    private static Skeleton Figure(string name, int order)
    {
        var drawing = new Engine.Drawing(Encoding.UTF8.GetBytes("""
            <svg xmlns="http://www.w3.org/2000/svg" width="600" height="600">
              <rect id="red" x="0" y="200" width="400" height="200" fill="#f00"/>
              <rect id="blue" x="200" y="200" width="400" height="200" fill="#00f"/>
            </svg>
            """));
        var parts = new[] { "red", "blue" }.Select(part => new SkeletonSlot(part, -1, Picture.FromDrawing(part, drawing, part, null), Blend.Normal));
        var figure = new Node(name) { Scale = new Vector3(100, 100, 1) }.Add<Skeleton>();
        figure.Data = new SkeletonData { Name = name, Origin = new Vector2(300, 300), Slots = [.. parts], Skins = new() { ["default"] = [] } };
        figure.Initialise(overwrite: true);
        figure.SortingOrder = order;
        return figure;
    }

    /// <summary>
    /// The four points meet the ground, red alone, the overlap and blue alone. At 200 / 1280 pixels
    /// a unit, -200 becomes 150 - 31.25, so column 118 is read.
    /// </summary>
    private static SKColor[] Look(DrawingDevice device)
    {
        Canvas.Current.Draw(device);
        using var picture = SKBitmap.Decode(device.Shot());
        var unit = Height / 1280f;
        return [.. new[] { -500, -200, 0, 200 }.Select(x => picture.GetPixel((int)((Width / 2) + (x * unit)), Height / 2))];
    }

    private static void Near(SKColor expected, SKColor seen)
    {
        Assert.InRange(seen.Red - expected.Red, -3, 3);
        Assert.InRange(seen.Green - expected.Green, -3, 3);
        Assert.InRange(seen.Blue - expected.Blue, -3, 3);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_figure_fades_as_one_picture(bool hasCard)
    {
        using var device = hasCard ? CardDevice.Plain(Width, Height) : DrawingDevice.InMemory(Width, Height);
        foreach (var alpha in new[] { 1, 0.5f, 0.25f, 0 })
        {
            figure.Color = Color.White.Fade(alpha);
            // Half alpha gives 127 for both shares. Were the parts faded one by one, red would
            // shine through blue at the overlap with about 64; the third sample expects none.
            var (shown, rest) = ((byte)(255 * alpha), (byte)(255 * (1 - alpha)));
            var seen = Look(device);
            Near(new SKColor(0, 255, 0), seen[0]);
            Near(new SKColor(shown, rest, 0), seen[1]);
            Near(new SKColor(0, rest, shown), seen[2]);
            Near(new SKColor(0, rest, shown), seen[3]);
        }
    }

    // Each lets through what lies below it, the other figure included.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_that_fade_stay_apart(bool hasCard)
    {
        using var device = hasCard ? CardDevice.Plain(Width, Height) : DrawingDevice.InMemory(Width, Height);
        var other = Figure("other", 3);
        // Moved by 200, the second figure has only its red part at the centre, above the first
        // one's blue. Half blue on green is (0, 128, 128), and half red over that is (128, 64,
        // 64). At -200 it doesn't reach, so the first fades there alone.
        other.Node.X = 200;
        figure.Color = other.Color = Color.White.Fade(0.5f);
        var seen = Look(device);
        Near(new SKColor(128, 128, 0), seen[1]);
        Near(new SKColor(128, 64, 64), seen[2]);
    }

    [Fact]
    public void What_fades_is_painted_bit_by_bit_as_it_is_whole()
    {
        using var device = DrawingDevice.InMemory(Width, Height);
        var other = Figure("other", 3);
        for (var i = 0; i < 20; i++)
        {
            figure.Color = Color.White.Fade(1 - (i % 5 / 5f));
            // Whole-number division turns it by 30 degrees every third round and leaves it still
            // between, so some rounds change colours alone. The two alphas repeat after 5 and 7
            // rounds, and the device keeps its picture throughout.
            other.Node.Angle = i / 3 * 30;
            other.Color = Color.White.Fade(i % 7 / 7f);
            Canvas.Current.Draw(device);
            Assert.Equal(Runtime.Shot(), device.Shot());
        }
    }
}
