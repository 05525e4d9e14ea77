/*
 * Checks how pictures are found, cut out of drawings, coloured, read, written and prepared. Most
 * tests write a drawing into the folder of the run, call Begin and then ask Assets or its Library
 * for the picture. Colours are compared as hex text of the raw pixel bytes, which Pixel reads with
 * y counted from the bottom row. A drawing counts y from the top, so the two directions have to be
 * kept apart.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Loading;

public sealed class PictureTests : SmallAssets
{
    // Two groups in a drawing of 40 × 20: a gradient that is one colour all over, and a hidden square in its lower right corner.
    private const string Face = """
        <svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" viewBox="0 0 40 20">
          <defs><linearGradient id="hair"><stop stop-color="#00FF00"/><stop offset="1" stop-color="#00FF00"/></linearGradient></defs>
          <g id="Hair"><path fill="url(#hair)" d="M0 0h40v20h-40z"/></g>
          <g id="Eye" opacity="0"><path fill="#0000FF" d="M30 15h10v5h-10z"/></g>
        </svg>
        """;

    /// <summary>
    /// A pixel takes four bytes: red, green, blue and alpha. In a picture 40 wide, the pixel at 35,
    /// 2 starts at byte (2 * 40 + 35) * 4 = 460.
    /// </summary>
    private static string Pixel(Picture picture, int x, int y) => Convert.ToHexString(picture.GetPixels().AsSpan(((y * picture.Width) + x) * 4, 4));

    [Theory]
    [InlineData("atlas/common/Star")]
    [InlineData("Atlas/COMMON/star.png")]
    [InlineData("atlas/common/star.svg")]
    public void Case_and_ending_do_not_matter(string path)
    {
        Write("atlas/common/star.svg", Square);
        // The list of "other" is too short for four borders, and the borders of the star have to
        // be read all the same.
        Write("atlas/common/borders.json", """{ "star": [1, 2, 3, 4], "other": [1] }""");
        Begin();
        var star = Assets.Picture(path)!;
        Assert.Equal(("star", 20, 10, new Borders(1, 2, 3, 4)), (star.Name, star.Width, star.Height, star.Borders));
        Assert.Same(star, Assets.Sprite("common", "STAR"));
    }

    [Fact]
    public void What_is_missing_is_none_and_told_once()
    {
        Write("textures/item/apple (2).svg", Square);
        Begin();
        // Asking three times must leave one line in the log, so a miss is remembered and not told
        // again.
        for (var i = 0; i < 3; i++) Assert.Null(Assets.Picture("textures/item/aple (2)"));
        Assert.Equal(["There is no picture at textures/item/aple (2); is textures/item/apple (2) meant?"], Said);
    }

    /// <summary>
    /// A colour is named by its value or by the id of a gradient, so "hair" and "#00FF00" both turn
    /// the hair white. The hair has no "#0000FF", so in the last case it stays green.
    /// </summary>
    [Theory]
    [InlineData("Eye", "#0000FF", "FFFFFFFF", 30, 15, 10, 5)]
    [InlineData("Hair", "hair", "FFFFFFFF", 0, 0, 40, 20)]
    [InlineData("Hair", "#00FF00", "FFFFFFFF", 0, 0, 40, 20)]
    [InlineData("Hair", "#0000FF", "00FF00FF", 0, 0, 40, 20)]
    public void A_group_is_cut_out_recoloured_and_knows_its_place(string group, string color, string seen, int left, int top, int width, int height)
    {
        Write("animation/a/figure.svg", Face);
        Begin();
        var part = Assets.Library.Part("animation/a/figure#" + group, new PictureColors(new Dictionary<string, string[]> { [color] = ["#FFFFFF", "#FFFFFF"] }))!;

        var region = part.Raster(Look.Plain);
        // The raster of the eye holds just its own 10 × 5 pixels, and Place says where they belong
        // in the drawing, counted from the upper left corner.
        Assert.Equal((width, height, new Vector4(left, top, width, height)), (region.Width, region.Height, part.Place));
        // GetPixels covers the whole drawing. Row 2 from the bottom is row 17 from the top, inside
        // the eye, which spans 15 to 20. It is seen although the drawing gives its group an
        // opacity of 0.
        Assert.Equal(seen, Pixel(part, 35, 2));
        Assert.Equal(group == "Eye" ? "00000000" : seen, Pixel(part, 5, 2));
        Assert.Throws<FormatException>(() => Assets.Library.Part("animation/a/figure#Nose", null));
    }

    [Fact]
    public void A_finer_part_has_more_pixels_at_the_same_place()
    {
        Write("animation/a/figure.svg", Face);
        Begin();
        var part = Assets.Library.Part("animation/a/figure#Eye", null, detail: 2)!;
        var region = part.Raster(Look.Plain);
        // Detail doubles the pixels from 10 × 5 to 20 × 10, while Place stays in the units of the
        // drawing.
        Assert.Equal((20, 10, new Vector4(30, 15, 10, 5)), (region.Width, region.Height, part.Place));
    }

    [Fact]
    public void Pixels_are_read_and_written_from_the_bottom()
    {
        Begin();
        // The red pixel comes first and so lies at the bottom, with the half transparent green one
        // above it.
        byte[] pixels = [255, 0, 0, 255, 0, 255, 0, 128];
        var made = Picture.FromPixels("made", 1, 2, pixels);
        Assert.Equal(pixels, made.GetPixels());
        Assert.Equal(pixels, Picture.FromFile("again", made.EncodePng()).GetPixels());

        // The new size comes with the pixels, so the height falls from 2 to 1.
        made.SetPixels([1, 2, 3, 255], 1, 1);
        Assert.Equal((1, "010203FF"), (made.Height, Pixel(made, 0, 0)));
    }

    [Theory]
    [InlineData("no picture")]
    [InlineData("<svg width=\"64\" height=\"64\"><g>")]
    public void What_can_not_be_drawn_is_seen_and_told(string file)
    {
        Write("textures/a/broken.svg", file);
        Begin(strict: false);
        var broken = Assets.Picture("textures/a/broken")!;
        // The last row is the top one, so this is the upper left corner of the picture that stands
        // in for the broken one.
        Assert.Equal("400040FF", Pixel(broken, 0, broken.Height - 1));
        Assert.Single(Said);
    }

    [Fact]
    public void Things_are_made_ready_without_being_shown()
    {
        Write("textures/a/one.svg", Square);
        Write("atlas/common/star.svg", Square);
        Write("effect/burst.json", """{ "children": [{ "name": "a", "active": false, "components": [{ "type": "Sprite", "atlas": "common", "sprite": "star" }] }] }""");
        var run = Begin(stepped: false);
        // The star is reached only through a hidden child of the template, so warming has to look
        // into hidden parts too. The path that does not exist costs one line in the log.
        Assets.Warm("textures/a/one", "effect/burst", "textures/a/none");

        Picture[] pictures = [Assets.Picture("textures/a/one")!, Assets.Sprite("common", "star")!];
        // The limit lets a picture that never gets ready fail the check below instead of holding
        // up the tests for good.
        var end = Clock.Uptime + 60;
        while (!Array.TrueForAll(pictures, picture => picture.IsDrawn) && Clock.Uptime < end) run.Frame(0.02f);
        Assert.All(pictures, picture => Assert.True(picture.IsDrawn));
        Assert.Single(Said);
    }
}
