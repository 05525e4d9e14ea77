/*
 * Checks that a label knows its size as soon as its text is set, and that setting and filling
 * familiar texts allocates nothing. No test here steps the runtime, so sizes must be right within
 * the call itself.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Widgets;

public sealed class LabelTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true, Assets = Project.Assets });

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(Overflow.Fit, 0, 100, 25)]         // 5 letters of 20
    [InlineData(Overflow.Fit, 60, 60, 50)]
    [InlineData(Overflow.GrowDown, 0, 40, 75)]
    [InlineData(Overflow.Shrink, 0, 40, 30)]
    [InlineData(Overflow.Clip, 0, 40, 30)]
    public void A_label_knows_its_size_in_the_same_call_even_when_hidden(Overflow overflow, int wrapWidth, int width, int height)
    {
        var node = new Node("label") { Active = false };
        var label = node.Add<Label>();
        (label.Width, label.Height) = (40, 30);
        (label.Overflow, label.WrapWidth, label.Size) = (overflow, wrapWidth, 20);

        // Five letters of 20 make 100, and a line is 25 high. A wrap at 60 gives two lines, so 50;
        // growing down at a width of 40 gives three, so 75. Shrink and Clip keep the box.
        label.Text = "一二三四五";

        Assert.Equal((width, height), (label.Width, label.Height));
    }

    [Fact]
    public void A_copy_has_the_size_of_its_own_text()
    {
        var label = new Node("label").Add<Label>();
        label.Text = "一二三";
        var copy = label.Node.Copy().Get<Label>()!;

        copy.Text = "一";

        Assert.Equal((72, 24), (label.Width, copy.Width));
        Assert.Equal(new Vector2(72, 30), Label.Measure("一二三", 24));
    }

    [Fact]
    public void A_changing_number_costs_no_memory()
    {
        var label = new Node("score").Add<Label>();
        (label.Effect, label.Overflow) = (TextEffect.Outline, Overflow.Shrink);
        var quads = new QuadLog();
        // The tag takes no quads, so all three texts show five digits.
        string[] numbers = ["12345", "67890", "[FF0000]24680[-]"];
        long before = 0;

        for (var turn = 0; turn < 100; turn++)
        {
            // Everything has been seen once.
            if (turn == 50) before = GC.GetAllocatedBytesForCurrentThread();
            label.Text = numbers[turn % numbers.Length];
            label.Fill(quads);
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Five digits in each of 100 turns, with two quads per digit under this outline.
        Assert.Equal(100 * 5 * 2, quads.Count);
    }
}
