/*
 * Checks which of several overlapping visuals is seen, and how panels, cameras, turns and alpha
 * change it. The helpers build panels, widgets inside them and free pictures from a single white
 * pixel that is tinted, so expected colours are exact. A test arranges the scene, takes a shot and
 * reads pixels by their place in units from the centre. Where a scene is changed and shot again,
 * the earlier shot matters too: it makes the canvas hold the old state that the change must
 * replace.
 */
using System.Numerics;
using SkiaSharp;

namespace Orvane.Engine.Tests.Drawing;

/// <summary>Looks at the finished picture: 72 × 128 pixels, ten units each.</summary>
public sealed class PictureTests : IDisposable
{
    private const int Unit = 10;

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });

    public PictureTests() => Screen.Resize(72, 128);

    public void Dispose() => run.Dispose();

    private static Node Panel(string name, int depth, int order = 0, Node? parent = null)
    {
        var node = new Node(name);
        if (parent is not null) node.SetParent(parent, keepWorld: false);
        var panel = node.Add<Panel>();
        panel.Depth = depth;
        panel.Order = order;
        return node;
    }

    private static PictureWidget Box(Node parent, string color, int depth = 0, int width = 400, int height = 400)
    {
        var node = new Node(color);
        node.SetParent(parent, keepWorld: false);
        var box = node.Add<PictureWidget>();
        box.Picture = Picture.FromPixels("white", 1, 1, [255, 255, 255, 255]);
        (box.Width, box.Height, box.Depth, box.Color) = (width, height, depth, Color.Parse(color));
        return box;
    }

    /// <summary>
    /// A renderer has no width of its own here: its one pixel reaches 400 units by the scale of the
    /// node, where a widget is given a width and height.
    /// </summary>
    private static PictureRenderer Free(Node parent, string color)
    {
        var node = new Node(color) { Scale = new Vector3(400, 400, 1) };
        node.SetParent(parent, keepWorld: false);
        var free = node.Add<PictureRenderer>();
        free.Picture = Picture.FromPixels("white", 1, 1, [255, 255, 255, 255]);
        free.Color = Color.Parse(color);
        return free;
    }

    private static SKBitmap Shot() => SKBitmap.Decode(Runtime.Shot());

    /// <summary>The colour at a point in units from the centre.</summary>
    private static string At(SKBitmap shot, int x = 0, int y = 0)
    {
        // Units count upwards and rows downwards, hence the minus. The division drops the rest: x
        // = 190 reads column 55, the last one of a box 400 wide, and x = 200 reads column 56, the
        // first outside it.
        var pixel = shot.GetPixel(36 + (x / Unit), 64 - (y / Unit));
        return $"{pixel.Red:X2}{pixel.Green:X2}{pixel.Blue:X2}";
    }

    // Red and green lie on each other. Which one is seen?
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, "00FF00")] // all equal: the later in the tree
    [InlineData(0, 0, 1, 0, 0, 0, "FF0000")] // depth of the widget
    [InlineData(0, 1, 0, 0, 0, 9, "FF0000")] // depth of the panel comes first
    [InlineData(1, 0, 0, 0, 9, 9, "FF0000")] // the sorting order before all
    public void The_order_decides_who_is_seen(int order1, int panel1, int depth1, int order2, int panel2, int depth2, string seen)
    {
        // In the third row panel depth 1 beats 0 although the widget depths are 0 against 9. In
        // the fourth, order 1 beats 0 although both depths speak for green.
        Box(Panel("a", panel1, order1), "FF0000", depth1);
        Box(Panel("b", panel2, order2), "00FF00", depth2);

        using var shot = Shot();
        Assert.Equal(seen, At(shot));
    }

    [Fact]
    public void What_changes_while_it_is_hidden_comes_back_changed()
    {
        var box = Box(Panel("page", 0), "#FF0000");
        Assert.Equal("FF0000", At(Shot()));

        box.Node.Active = false;
        // The canvas has to draw once without the box. Otherwise hiding and showing would fall
        // between two shots and the change would never meet a hidden box.
        Shot();
        box.Color = Color.Parse("#00FF00");
        box.Node.Active = true;

        Assert.Equal("00FF00", At(Shot()));
    }

    [Fact]
    public void A_free_picture_shows_over_its_panel_and_under_the_next_order()
    {
        var page = Panel("page", 5, 1);
        var free = Free(page, "0000FF");
        Box(page, "FF0000", 50);
        using (var shot = Shot()) Assert.Equal("0000FF", At(shot));

        // A depth of its own, 3 against the panel's 5, puts it behind the red box, until an order
        // of 2 against the panel's 1 lifts it again.
        free.Depth = 3;
        using (var shot = Shot()) Assert.Equal("FF0000", At(shot));

        free.SortingOrder = 2;
        using (var shot = Shot()) Assert.Equal("0000FF", At(shot));

        // The window has the lowest panel depth but order 3, and so lies above both.
        Box(Panel("window", 0, 3), "00FF00");
        using (var shot = Shot()) Assert.Equal("00FF00", At(shot));
    }

    // Red and green lie on each other again, both free of panels.
    [Theory]
    [InlineData(null, 3000, null, 3000, "00FF00")]
    [InlineData(null, 3100, null, 3000, "FF0000")] // the queue decides at equal orders
    [InlineData(1, 3000, null, 3100, "FF0000")]    // an order of its own comes before
    [InlineData(-1, 3100, 0, 3000, "00FF00")]
    public void Free_pictures_go_by_order_and_queue(int? order1, int queue1, int? order2, int queue2, string seen)
    {
        // Both are children of one panel, so at equal orders and queues the later, green, wins.
        // Queue 3100 alone turns that round, but not against a higher order: with -1 against 0 red
        // loses in spite of its queue.
        var page = Panel("page", 0);
        var (red, green) = (Free(page, "FF0000"), Free(page, "00FF00"));
        (red.Order, red.Queue, green.Order, green.Queue) = (order1, queue1, order2, queue2);

        using var shot = Shot();
        Assert.Equal(seen, At(shot));
    }

    [Fact]
    public void Blur_softens_what_its_camera_draws_and_nothing_else()
    {
        var blur = new Node("page camera").Add<Camera>().Node.Add<BlurStep>();
        // This camera comes second and takes sorting orders from 100 up, so the window is drawn
        // apart from the blurred page.
        var near = new Node("window camera").Add<Camera>();
        (near.Order, near.LowestSorting) = (1, 100);
        Box(Panel("page", 0), "FFFFFF");
        Box(Panel("window", 0, 100), "FF0000", 0, 100, 400).Node.Y = -200;
        blur.SetFloat(BlurStep.Radius, 1.6f);
        using (var shot = Shot())
        {
            // The red box ends at row 103 and column 40, and this is its corner pixel: full red
            // there means that its edge stayed sharp.
            Assert.Equal("FF0000", At(shot, 40, -390));
            Assert.Equal("000000", At(shot, 300));
            // Column 56 is the first beyond the white box, so the grey in it comes from the blur.
            // With the step off it is black again.
            Assert.InRange(shot.GetPixel(36 + 20, 64).Red, 60, 200);
        }

        blur.On = false;
        using (var shot = Shot()) Assert.Equal(("FFFFFF", "000000"), (At(shot, 190), At(shot, 200)));
    }

    [Fact]
    public void A_camera_that_follows_another_looks_where_that_one_looks()
    {
        var near = new Node("window camera").Add<Camera>();
        (near.Order, near.LowestSorting) = (1, 100);
        new Node("page camera").Add<Camera>().Follows = near;
        Box(Panel("page", 0), "FFFFFF");
        using (var shot = Shot()) Assert.Equal(("FFFFFF", "000000"), (At(shot, 190), At(shot, 210)));

        // Half the size shows things twice as large, and the camera looks at 100: the right edge
        // of the page, at 200, appears at (200 - 100) * 2 = 200. Taking over the size alone would
        // make 210 white, the place alone would make 170 black.
        near.Size = 0.5f;
        near.Node.X = 100;
        using (var shot = Shot()) Assert.Equal(("FFFFFF", "000000"), (At(shot, 170), At(shot, 210)));
    }

    // What lies under a large picture is left out where it can't be seen.
    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    [InlineData(180)]
    public void Through_a_hole_one_sees_what_lies_below(float angle)
    {
        const int size = 64;
        var pixels = Enumerable.Repeat((byte)255, size * size * 4).ToArray();
        // Clears 8 by 8 texels from 28 to 35, the middle of 64. The cover shows a texel as 10
        // units, so the hole reaches from -40 to 40 and holds the centre at every angle tested.
        for (var i = 0; i < 8 * 8; i++) pixels.AsSpan(((((28 + (i / 8)) * size) + 28 + (i % 8)) * 4), 4).Clear();

        var page = Panel("page", 0);
        Box(page, "FF0000", 0, 720, 1280);
        var cover = Box(page, "FFFFFF", 1, 640, 640);
        cover.Picture = Picture.FromPixels("cover", size, size, pixels);
        cover.Node.Angle = angle;

        using var shot = Shot();
        Assert.Equal(("FF0000", "FFFFFF", "FFFFFF"), (At(shot), At(shot, 100), At(shot, -200, 200)));
        // The cover ends near 320 above and below, so at 400 the red page must still be painted
        // around it.
        Assert.Equal(("FF0000", "FF0000"), (At(shot, 0, 400), At(shot, 0, -400)));
    }

    [Fact]
    public void A_panel_cuts_and_fades_what_lies_at_its_rim()
    {
        var view = Panel("view", 0).Get<Panel>()!;
        view.Clipping = Clipping.Soft;
        // Centre, then width and height: the view reaches 200 to either side and 300 up and down.
        // Softness is given for the vertical rim alone, fading from 200 to 300.
        view.ClipRect = new Vector4(0, 0, 400, 600);
        view.Softness = new Vector2(0, 100);
        // The box belongs to a panel of its own, so the cut has to reach through nested panels.
        var inner = Panel("inner", 1, 0, view.Node);
        Box(inner, "FFFFFF", 0, 700, 1200);

        using var shot = Shot();
        Assert.Equal("FFFFFF", At(shot));
        Assert.Equal("FFFFFF", At(shot, 190));
        Assert.Equal("000000", At(shot, 210));
        Assert.Equal("000000", At(shot, 0, 310));
        // About 250 units up, halfway through the fade, so about half bright.
        Assert.InRange(shot.GetPixel(36, 64 - 25).Red, 110, 145);
    }

    [Fact]
    public void A_turned_picture_is_cut_the_same_way()
    {
        var view = Panel("view", 0).Get<Panel>()!;
        view.Clipping = Clipping.Soft;
        view.ClipRect = new Vector4(0, 0, 200, 200);
        Box(view.Node, "FFFFFF", 0, 400, 400).Node.Angle = 45;

        using var shot = Shot();
        // The cut stays upright while the box turns, with edges at 100. Were it turned along,
        // (120, 0) would lie inside and (80, 80), about 113 from the centre, outside.
        Assert.Equal(("FFFFFF", "000000"), (At(shot, 80, 80), At(shot, 120)));
    }

    [Fact]
    public void Alpha_goes_down_to_widgets_but_not_to_figures()
    {
        var page = Panel("page", 0);
        page.Get<Panel>()!.Alpha = 0.5f;
        var outer = Box(page, "000000");
        outer.Alpha = 0.5f;
        var box = Box(outer.Node, "FFFFFF", 1, 200, 200);
        // Panel and outer widget each halve it: 255 * 0.5 * 0.5 is about 64. The free picture
        // below the same parents stays at full white.
        using (var shot = Shot()) Assert.InRange(shot.GetPixel(36, 64).Red, 62, 66);

        box.Node.Active = false;
        Free(outer.Node, "FFFFFF");
        using (var shot = Shot()) Assert.Equal("FFFFFF", At(shot));
    }

    // A quarter lies exactly on the axes again.
    [Theory]
    [InlineData(90, "FF0000", "00FF00")]
    [InlineData(-90, "00FF00", "FF0000")]
    public void A_picture_turned_by_a_quarter_turns_what_it_shows(int angle, string below, string above)
    {
        var node = new Node("two") { Angle = angle, Scale = new Vector3(20, 20, 1) };
        // The left ten columns are red, the others green. A positive angle turns against the clock
        // and takes the left side to the bottom.
        node.Add<PictureRenderer>().Picture = Picture.FromPixels("two", 20, 20, [.. Enumerable.Range(0, 400).SelectMany(at => at % 20 < 10 ? new byte[] { 255, 0, 0, 255 } : [0, 255, 0, 255])]);

        using var shot = Shot();
        Assert.Equal((below, above), (At(shot, 0, -150), At(shot, 0, 150)));
    }

    [Fact]
    public void A_mirrored_object_shows_its_picture_the_other_way()
    {
        var node = new Node("two") { Scale = new Vector3(-1, 1, 1) };
        var picture = node.Add<PictureWidget>();
        picture.Picture = Picture.FromPixels("two", 2, 1, [255, 0, 0, 255, 0, 255, 0, 255]);
        (picture.Width, picture.Height) = (400, 400);
        // The left pixel is red, so green on the left proves the mirroring. Half a turn about the
        // upright axis must do the same and not make the picture vanish.
        using (var shot = Shot()) Assert.Equal("00FF00", At(shot, -150));

        node.Scale = Vector3.One;
        node.Euler = new Vector3(0, 180, 0);
        using (var shot = Shot()) Assert.Equal("00FF00", At(shot, -150));
    }

    [Fact]
    public void A_still_screen_is_not_drawn_again()
    {
        var box = Box(Panel("page", 0), "FF0000");
        using var screen = DrawingDevice.InMemory(72, 128);
        Canvas.Current.Draw(screen);
        run.Step();
        Assert.False(Canvas.Current.Work());

        // Five units are half a pixel, and already enough to call for drawing.
        box.Node.X = 5;
        Assert.True(Canvas.Current.Work());
    }

    [Fact]
    public void Each_visual_is_drawn_by_the_last_camera_that_sees_it()
    {
        var near = new Node("near").Add<Camera>();
        (near.Order, near.Layers, near.Size) = (1, 1 << 8, 0.5f);
        new Node("all").Add<Camera>();
        var box = Box(Panel("page", 0), "FF0000", 0, 200, 200);
        // The box reaches 100 from the centre, so 150 is black while the other camera shows it.
        // Once its layer is 8 the near one does, and the edge moves out to 200.
        using (var shot = Shot()) Assert.Equal("000000", At(shot, 150));

        // The near camera shows it at twice the size.
        box.Node.Parent!.SetLayerBelow(8);
        using (var shot = Shot()) Assert.Equal("FF0000", At(shot, 150));
    }
}
