/*
 * Checks that pictures sharing the pages of an atlas keep their pixels while others are added,
 * removed, changed or pushed out. Some tests fill an atlas of their own with plain squares and
 * read the page memory back. The others go through the current atlas and compare finished
 * screenshots or the identity of a raster, so there the canvas has to draw between the changes.
 */
namespace Orvane.Engine.Tests.Drawing;

public sealed class AtlasTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Atlas atlas = new();

    public void Dispose() => run.Dispose();

    private Region Add(int size, byte color) => atlas.Add(Enumerable.Repeat(color, size * size * 4).ToArray(), size, size);

    /// <summary>
    /// Multiplying by 0x01010101 repeats the byte in all four channels, so 200 becomes 0xC8C8C8C8
    /// and channel order doesn't matter. Rows are a page width apart, not a region width.
    /// </summary>
    private static unsafe bool Holds(Region region, byte color)
    {
        for (var y = 0; y < region.Height; y++)
            for (var x = 0; x < region.Width; x++)
                if (region.Page.Pixels[((region.Y + y) * region.Page.Width) + region.X + x] != color * 0x01010101u) return false;

        return true;
    }

    [Fact]
    public void Pictures_come_and_go_without_touching_each_other()
    {
        var dice = new Random(3);
        var living = new List<(Region Region, byte Color)>();
        for (var i = 0; i < 1500; i++)
        {
            // From here on one goes for each that comes, so the list settles at 61 while freed
            // places are used again.
            if (living.Count > 60)
            {
                var gone = living[dice.Next(living.Count)];
                living.Remove(gone);
                atlas.Remove(gone.Region);
                Assert.True(gone.Region.IsGone);
            }

            // Zero is left out, so that blank memory can't pass for a picture.
            var color = (byte)dice.Next(1, 255);
            living.Add((Add(dice.Next(10) == 0 ? dice.Next(200, 1200) : dice.Next(4, 90), color), color));
        }

        Assert.All(living, one => Assert.True(Holds(one.Region, one.Color)));
    }

    [Fact]
    public void A_small_picture_is_shown_by_a_smaller_form_which_follows_its_changes()
    {
        var picture = Add(64, 200);
        Assert.Same(picture, atlas.Fit(picture, 0.7f));

        // A quarter of 64 is 16. At 0.7 above, the picture itself came back instead of a smaller
        // copy.
        var quarter = atlas.Fit(picture, 0.25f);
        Assert.Equal((16, true), (quarter.Width, Holds(quarter, 200)));

        atlas.Update(picture, Enumerable.Repeat((byte)90, 64 * 64 * 4).ToArray());
        Assert.True(Holds(atlas.Fit(picture, 0.25f), 90));
    }

    [Fact]
    public void A_picture_that_had_to_make_room_is_there_again_when_it_is_shown()
    {
        Screen.Resize(72, 128);
        var box = new Node("box").Add<PictureWidget>();
        (box.Picture, box.Width, box.Height) = (Picture.FromPixels("white", 1, 1, [255, 255, 255, 255]), 400, 400);
        var seen = Runtime.Shot();
        box.Node.Active = false;
        // Drawn once without the box, so that the canvas no longer shows it when room is made.
        Runtime.Shot();

        Atlas.Current.MakeRoom(static _ => false);
        box.Node.Active = true;

        Assert.Equal(seen, Runtime.Shot());
    }

    [Fact]
    public void What_the_camera_passes_by_stays_when_others_make_room()
    {
        Screen.Resize(72, 128);
        var box = new Node("box").Add<PictureWidget>();
        box.Picture = Picture.FromPixels("white", 1, 1, [255, 255, 255, 255]);
        Runtime.Shot();
        // Far outside the view but still active: the box is passed by, not hidden.
        box.Node.X = 5000;
        Runtime.Shot();
        var drawn = box.Picture.Raster(Look.Plain);

        while (!Atlas.Current.IsFull) Atlas.Current.Add(new byte[1500 * 1500 * 4], 1500, 1500);
        Canvas.Current.Work();

        Assert.False(Atlas.Current.IsFull);
        // The same object proves that the raster was kept, not dropped and made anew with equal
        // pixels.
        Assert.Same(drawn, box.Picture.Raster(Look.Plain));
    }
}
