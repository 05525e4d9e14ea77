/*
 * Draws sprites, labels and a dimmer and checks the picture by reading single pixels. The
 * constructor builds a small asset folder with one test image, then starts a runtime on it. Tests
 * set up nodes and call Look, which takes a new shot and turns the chosen points into letters.
 * They do not step the runtime, so a change must show in the very next shot.
 */
using System.Numerics;
using SkiaSharp;

namespace Orvane.Engine.Tests.Widgets;

public sealed class PixelTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvane").FullName;
    private readonly Runtime run;

    public PixelTests()
    {
        // A red rim of 10 around a green middle.
        var atlas = Directory.CreateDirectory(Path.Combine(folder, "atlas", "test")).FullName;
        File.WriteAllText(Path.Combine(atlas, "box.svg"),
            """<svg xmlns="http://www.w3.org/2000/svg" width="30" height="30"><path fill="#FF0000" d="M0 0L30 0L30 30L0 30Z"/><path fill="#00FF00" d="M10 10L20 10L20 20L10 20Z"/></svg>""");
        // The borders match the red rim, so slicing keeps it 10 wide while the green middle
        // stretches.
        File.WriteAllText(Path.Combine(atlas, "borders.json"), """{ "box": [10, 10, 10, 10] }""");
        Directory.CreateDirectory(Path.Combine(folder, "fonts"));
        File.Copy(Path.Combine(Project.Assets, "fonts", "title.otf"), Path.Combine(folder, "fonts", "title.otf"));
        // Started last, when the image, borders and font it is to use are in the folder.
        run = new Runtime(new RunOptions { Stepped = true, Strict = true, Assets = folder });
    }

    public void Dispose()
    {
        // The runtime goes first, as it works on the folder deleted next.
        run.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The colours at these points, counted from the middle of the screen: R, G, W for white, or "-" for nothing.</summary>
    private static string Look(params ReadOnlySpan<(int X, int Y)> points)
    {
        using var shot = SKBitmap.Decode(Runtime.Shot());
        var seen = "";
        foreach (var (x, y) in points)
        {
            // Bitmap rows count downwards while the points count upwards, hence the minus for y.
            var pixel = shot.GetPixel((shot.Width / 2) + x, (shot.Height / 2) - y);
            seen += (pixel.Red > 128, pixel.Green > 128, pixel.Blue > 128) switch
            {
                (true, false, false) => 'R',
                (false, true, false) => 'G',
                (true, true, true) => 'W',
                _ => '-',
            };
        }

        return seen;
    }

    [Fact]
    public void What_changed_while_it_was_hidden_for_a_moment_is_seen()
    {
        var sprite = new Node("sprite").Add<Sprite>();
        (sprite.atlas, sprite.sprite, sprite.Width, sprite.Height) = ("test", "box", 90, 90);
        Assert.Equal("G-", Look((0, 0), (90, 0)));

        sprite.Node.Active = false;
        sprite.Width = 300;
        // Hidden and shown again with no shot in between, so the new width must not be missed. At
        // 300 wide the green ends at 50 and the point at 90 is red; at 90 wide it lay outside.
        sprite.Node.Active = true;
        Assert.Equal("GR", Look((0, 0), (90, 0)));
    }

    // Its parts are moved to whole pixels, each on its own.
    [Fact]
    public void A_frame_has_no_gaps_whatever_its_size()
    {
        var frame = new Node("frame").Add<Sprite>();
        (frame.atlas, frame.sprite, frame.Kind, frame.Height) = ("test", "box", ImageKind.Sliced, 60);
        for (var width = 60; width < 90; width++)
        {
            frame.Width = width;
            // The drawn width is width * width / 75, mostly a fraction of a pixel, which is where
            // rounding the parts could open a gap. Two pixels are left out at each end to stay
            // clear of the edge.
            frame.Node.Scale = new Vector3(width / 75f, 1, 1);
            var half = (int)(width * frame.Node.Scale.X / 2) - 2;
            Assert.DoesNotContain('-', Look([.. Enumerable.Range(-half, half * 2).Select(static x => (x, 0))]));
        }
    }

    // Points along the middle line, and one above the middle.
    [Theory]
    [InlineData(ImageKind.Simple, FillDirection.Horizontal, false, 1, "RRGRRR")]
    [InlineData(ImageKind.Sliced, FillDirection.Horizontal, false, 1, "RGGGRG")]
    [InlineData(ImageKind.Sliced, FillDirection.Horizontal, false, 0.5f, "RGR--G")]  // the rim goes along
    [InlineData(ImageKind.Filled, FillDirection.Horizontal, false, 0.4f, "RR---R")]
    [InlineData(ImageKind.Filled, FillDirection.Horizontal, true, 0.4f, "---RR-")]
    [InlineData(ImageKind.Filled, FillDirection.Vertical, false, 0.6f, "RRGRR-")]
    [InlineData(ImageKind.Filled, FillDirection.Circle, false, 0.4f, "---RR-")]
    [InlineData(ImageKind.Filled, FillDirection.Circle, true, 0.4f, "RRG--R")]
    public void Sprites_keep_their_rim_and_fill_from_their_end(ImageKind kind, FillDirection direction, bool fromOtherEnd, float amount, string colours)
    {
        var sprite = new Node("sprite").Add<Sprite>();
        (sprite.atlas, sprite.sprite, sprite.Width, sprite.Height) = ("test", "box", 300, 300);
        (sprite.Kind, sprite.Direction, sprite.FromOtherEnd, sprite.FillAmount) = (kind, direction, fromOtherEnd, amount);

        // The sprite reaches from -150 to 150. Stretched whole, its rim is 100 wide, so -70 is
        // red; sliced, it is 10 and -70 is green. Sliced at half, it ends at 0 and its right rim
        // covers -5. Filled to 0.4 from the left, it is cut at -30.
        Assert.Equal(colours, Look((-145, -5), (-70, -5), (-5, -5), (70, -5), (145, -5), (-40, 100)));
    }

    [Fact]
    public void A_folder_of_textures_serves_as_an_atlas()
    {
        var goods = Directory.CreateDirectory(Path.Combine(folder, "textures", "goods")).FullName;
        File.Copy(Path.Combine(folder, "atlas", "test", "box.svg"), Path.Combine(goods, "coin.svg"));
        // Made after the coin is copied, so that its folder is there from the start. The folder's
        // name serves as the atlas and the file's name, without its ending, as the sprite.
        using var other = new Runtime(new RunOptions { Stepped = true, Strict = true, Assets = folder });
        var sprite = new Node("sprite").Add<Sprite>();
        (sprite.atlas, sprite.sprite, sprite.Width, sprite.Height) = ("goods", "coin", 300, 300);

        Assert.Equal("RGR", Look((-145, -5), (-5, -5), (145, -5)));
    }

    [Fact]
    public void Letters_stand_in_their_place_in_their_colours()
    {
        // Two letters of 200 meet in the middle of the screen, so their holes lie at -100 and 100.
        // The second letter is looked at in the same places as the first, 200 further right.
        var label = new Node("label").Add<Label>();
        (label.Text, label.Size) = ("[FF0000]口[-]口", 200);

        // Both strokes of each letter, and its hole.
        Assert.Equal("R-RW-W", Look((-172, 0), (-100, 0), (-32, 0), (28, 0), (100, 0), (168, 0)));
    }

    [Fact]
    public void The_dimmer_is_open_where_holes_are()
    {
        // The green middle covers -150 to 150, so the three points looked at would all be green
        // without the dimmer.
        var light = new Node("light").Add<Sprite>();
        (light.atlas, light.sprite, light.Width, light.Height) = ("test", "box", 900, 900);
        var dimmer = new Node("dimmer").Add<Dimmer>();
        (dimmer.Width, dimmer.Height, dimmer.Depth, dimmer.Color) = (720, 1280, 1, Color.Black);
        // The scale gives the hole its size: 40 wide at 50, it leaves the points at 0 and 100
        // dark.
        var hole = new Node("hole") { X = 50, Scale = new Vector3(40, 40, 0) }.Add<Hole>();
        Assert.Equal("-G-", Look((0, 0), (50, 0), (100, 0)));

        hole.Node.X = 100;
        Assert.Equal("--G", Look((0, 0), (50, 0), (100, 0)));

        hole.Node.Active = false;
        Assert.Equal("---", Look((0, 0), (50, 0), (100, 0)));
    }
}
