/*
 * Compares ways of painting the same scene: piecemeal against whole, our painter against the
 * drawing library, and wide against single-pixel stretching. Scenes come from a seeded random
 * source, so a failing round can be repeated as long as the order of random calls stays the same.
 * Thing makes a noisy picture and Throw gives it a new place, turn, size and tint, both for the
 * first setup and for later changes.
 */
using System.Numerics;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Orvane.Engine.Tests.Drawing;

/// <summary>Pictures painted without a graphics card.</summary>
public sealed class PaintingTests : IDisposable
{
    private const int Width = 300;
    private const int Height = 200;

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Random dice = new(5);

    public PaintingTests() => Screen.Resize(Width, Height);

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Numbers 0, 3, 6 and so on blend additively, the others normally. The noise covers alpha too,
    /// so half-clear pixels are met everywhere.
    /// </summary>
    private PictureRenderer Thing(int number)
    {
        var pixels = new byte[32 * 32 * 4];
        dice.NextBytes(pixels);
        var thing = new Node($"thing{number}").Add<PictureRenderer>();
        thing.Picture = Picture.FromPixels("noise", 32, 32, pixels);
        thing.Blend = number % 3 == 0 ? Blend.Additive : Blend.Normal;
        Throw(thing);
        return thing;
    }

    /// <summary>
    /// The view is 1920 by 1280 units, so every centre falls inside it. A third of the throws are
    /// left upright to meet straight as well as turned pictures, and a negative width mirrors.
    /// </summary>
    private void Throw(PictureRenderer thing)
    {
        thing.Node.Position = new Vector3(Between(-900, 900), Between(-600, 600), 0);
        thing.Node.Angle = dice.Next(3) == 0 ? 0 : Between(0, 360);
        thing.Node.Scale = new Vector3(Between(-12, 12), Between(1, 12), 1);
        thing.Color = new Color(Between(0, 1), Between(0, 1), 1, Between(0.2f, 1));
    }

    private float Between(float low, float high) => low + ((high - low) * dice.NextSingle());

    [Fact]
    public void A_picture_painted_bit_by_bit_is_the_same_as_one_painted_whole()
    {
        var things = Enumerable.Range(0, 30).Select(Thing).ToArray();
        using var screen = DrawingDevice.InMemory(Width, Height);
        // One thing changes per round, and in about a quarter of the rounds it is shown or hidden
        // instead of thrown. The device lives through all rounds, so a spot wrongly left unpainted
        // stays visible in the comparison.
        for (var round = 0; round < 40; round++)
        {
            var thing = things[dice.Next(things.Length)];
            if (dice.Next(4) == 0) thing.Node.Active = !thing.Node.Active;
            else Throw(thing);

            Canvas.Current.Draw(screen);
            Assert.Equal(Runtime.Shot(), screen.Shot());
        }
    }

    [Fact]
    public void What_changed_below_a_picture_that_hides_everything_is_right_when_that_goes()
    {
        var things = Enumerable.Range(0, 5).Select(Thing).ToArray();
        // One opaque pixel stretched over 4000 units covers the whole view, and order 5 puts it on
        // top.
        var cover = new Node("cover") { Scale = new Vector3(4000, 4000, 1) }.Add<PictureRenderer>();
        (cover.Picture, cover.SortingOrder) = (Picture.FromPixels("cover", 1, 1, [9, 9, 9, 255]), 5);
        var covered = Runtime.Shot();
        // These changes can't be seen yet, but must not be forgotten: the shot after the cover
        // goes has to equal one painted entirely anew.
        foreach (var thing in things) Throw(thing);
        Assert.Equal(covered, Runtime.Shot());

        cover.Node.Active = false;
        var seen = Runtime.Shot();
        Assert.NotEqual(covered, seen);
        Canvas.Current.RedrawAll();
        Assert.Equal(Runtime.Shot(), seen);
    }

    // Colours lie in the corners of a square; half of the picture is clear.
    [Theory]
    [InlineData(0, 8, 8)]
    [InlineData(30, 8, 8)]
    [InlineData(135, -4, 12)]
    public void The_drawing_library_draws_the_same(float angle, float wide, float high)
    {
        var pixels = new byte[64 * 64 * 4];
        // Red fills the left half, green the upper half, and the lower right triangle stays clear.
        // So (10, 10) is yellow, (40, 10) green, (10, 40) red and (40, 40), with a sum of 80, has
        // no alpha.
        for (var i = 0; i < 64 * 64; i++)
            if ((i % 64) + (i / 64) < 64) (pixels[i * 4], pixels[(i * 4) + 1], pixels[(i * 4) + 3]) = ((byte)(i % 64 < 32 ? 255 : 0), (byte)(i / 64 < 32 ? 255 : 0), 255);

        var thing = new Node("corners") { Angle = angle, Scale = new Vector3(wide, high, 1) }.Add<PictureRenderer>();
        thing.Picture = Picture.FromPixels("corners", 64, 64, pixels);
        thing.Color = new Color(1, 0.5f, 1, 0.75f);

        using var other = CardDevice.Plain(Width, Height);
        Canvas.Current.Draw(other);
        using var theirs = SKBitmap.Decode(other.Shot());
        using var ours = SKBitmap.Decode(Runtime.Shot());

        // Without a card the library has ragged edges where ours are smooth: there it lies between two of our pixels.
        for (var y = 2; y < Height - 2; y++)
        {
            for (var x = 2; x < Width - 2; x++)
            {
                // The 5 by 5 pixels around the point, which is why the loops keep 2 away from the
                // border. Blue is zero in the whole picture, so red and green are enough to
                // compare.
                var near = Enumerable.Range(0, 25).Select(i => ours.GetPixel(x + (i % 5) - 2, y + (i / 5) - 2)).ToArray();
                var color = theirs.GetPixel(x, y);
                Assert.InRange(color.Red, near.Min(one => one.Red) - 3, near.Max(one => one.Red) + 3);
                Assert.InRange(color.Green, near.Min(one => one.Green) - 3, near.Max(one => one.Green) + 3);
            }
        }
    }

    // Processors without wide numbers paint pixel by pixel.
    [Fact]
    public unsafe void Every_processor_stretches_alike()
    {
        var from = new uint[64 * 64];
        for (var i = 0; i < from.Length; i++) from[i] = (uint)dice.Next(256) * 0x01010101;
        var (many, one) = (new uint[40], new uint[40]);
        Array.Fill(many, 0xFF808080);
        Array.Fill(one, 0xFF808080);
        var tint = Brush.Tint(Vector128.Create(1f, 0.5f, 0.25f, 1));

        fixed (uint* texels = from, wide = many, narrow = one)
        {
            // Positions carry 16 bits of fraction: the start is texel (5, 9) and a step is about
            // (1.07, 0.32). After 39 steps the row ends near (46.7, 21.5), still inside the 64 by
            // 64 texels.
            var (x, y, stepX, stepY) = (5 << 16, 9 << 16, 70000, 21000);
            Brush.Stretch(wide, 40, texels, 64, x, y, stepX, stepY, tint, isTinted: true);
            // Forty calls of one pixel, each starting where the long call would have arrived by
            // then, so both rows read the same texels.
            for (var i = 0; i < 40; i++) Brush.Stretch(narrow + i, 1, texels, 64, x + (stepX * i), y + (stepY * i), stepX, stepY, tint, isTinted: true);
        }

        // Each of the four channels may differ by 5. They become signed before the subtraction, as
        // an unsigned difference would wrap below zero.
        for (var i = 0; i < 40; i++)
            for (var part = 0; part < 32; part += 8)
                Assert.InRange((int)((many[i] >> part) & 255) - (int)((one[i] >> part) & 255), -5, 5);
    }
}
