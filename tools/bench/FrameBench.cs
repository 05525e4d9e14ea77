/*
 * Fills a page with 700 sprites, 12 skeletons and 80 labels, and measures what it costs to play
 * and draw it. Play changes the scene and runs one engine frame, and Whole adds the drawing to the
 * in-memory device. The bare side draws the canvas to the plain device without running the engine.
 * The order in Run matters: the quad and call counts are read once the timed draws are done, and
 * the figure for a still page comes last because it switches the skeletons off.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Bench;

/// <summary>A full frame of the layer, painted without a graphics card, against the same quads handed bare to the drawing library, which then has none either.</summary>
internal static class FrameBench
{
    private const int Rounds = 200;
    private const int Sprites = 700;
    /// <summary>
    /// The underscore keeps this apart from the class Figures, which a constant of the same name
    /// would hide in here.
    /// </summary>
    private const int Figures_ = 12;
    private const int Labels = 80;

    public static void Run()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        var page = new Node("page");
        page.Add<Panel>();
        var balls = MakeSprites(page);
        MakeFigures(page);
        var labels = MakeLabels(page);
        using var device = DrawingDevice.InMemory(Screen.Width, Screen.Height);
        using var plain = CardDevice.Plain(Screen.Width, Screen.Height);

        var frame = 0;
        void Play()
        {
            frame++;
            // Only one sprite in four moves: by -3 in odd frames and back by 3 in even ones, so
            // none drifts away however long the run is.
            for (var i = 0; i < balls.Length; i += 4) balls[i].Y += (frame & 1) == 0 ? 3 : -3;
            // The shift by frame gives a label another text in each frame: the first shows "137"
            // in frame 1 and "274" in frame 2.
            for (var i = 0; i < labels.Length; i++) labels[i].Text = Numbers[(frame + i) % Numbers.Length];
            run.Frame(Runtime.FrameLength);
        }

        void Whole()
        {
            Play();
            Canvas.Current.Draw(device);
        }

        var (whole, bare) = Figures.Medians(Rounds, Whole, () => Canvas.Current.Draw(plain));
        Figures.Print("frame.whole-ms", whole);
        Figures.Print("frame.bare-ms", bare);
        Figures.Print("frame.ratio", whole / bare);
        Figures.Print("frame.engine-ms", Figures.Median(Rounds, () =>
        {
            Play();
            Canvas.Current.Work();
        }));
        Figures.Print("frame.quads", Canvas.Current.QuadCount);
        Figures.Print("frame.calls", plain.Calls);

        // This counter covers the calling thread alone, so whatever other threads allocate is
        // missing from the figure. The sum over 100 frames is divided by 100.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Whole();
        Figures.Print("frame.bytes", (GC.GetAllocatedBytesForCurrentThread() - before) / 100.0);

        // With the skeletons off, one step and one draw take in that change before the clock runs.
        // After that a frame is drawn only if Work returns true.
        foreach (var figure in page.AllBelow<Skeleton>()) figure.On = false;
        run.Step();
        Canvas.Current.Draw(device);
        Figures.Print("frame.still-ms", Figures.Median(Rounds, () =>
        {
            run.Frame(Runtime.FrameLength);
            if (Canvas.Current.Work()) Canvas.Current.Draw(device);
        }));
    }

    /// <summary>
    /// The texts, "0" to "13563", are made once, so that changing a label adds no new number string
    /// to frame.bytes.
    /// </summary>
    [SameInEveryRun] private static readonly string[] Numbers = [.. Enumerable.Range(0, 100).Select(i => (i * 137).ToString())];

    private static Node[] MakeSprites(Node page)
    {
        string[] names = ["star", "heart", "round", "tick", "badge"];
        var nodes = new Node[Sprites];
        for (var i = 0; i < Sprites; i++)
        {
            var node = nodes[i] = new Node($"ball{i}");
            node.SetParent(page, keepWorld: false);
            // Twenty to a row at steps of 35, in 35 rows: sprite 45 has column 5 and row 2, which
            // gives x = -160 and y = -530. Being 40 wide, neighbours overlap by 5.
            node.Position = new Vector3((i % 20 * 35) - 335, (i / 20 * 35) - 600, 0);
            var sprite = node.Add<Sprite>();
            (sprite.atlas, sprite.sprite, sprite.Width, sprite.Height, sprite.Depth) = ("common", names[i % names.Length], 40, 40, i % 7);
        }

        return nodes;
    }

    private static void MakeFigures(Node page)
    {
        for (var i = 0; i < Figures_; i++)
        {
            // Four to a row, in three rows: figure 5 stands at x = -85, y = -200.
            var node = new Node($"figure{i}") { Scale = new Vector3(25, 25, 1), Position = new Vector3((i % 4 * 170) - 255, (i / 4 * 300) - 500, 0) };
            node.SetParent(page, keepWorld: false);
            node.Add<Skeleton>().Data = Assets.Load<SkeletonData>("animation/SKBoy001/SKBoy001_SkeletonData");
        }
    }

    private static Label[] MakeLabels(Node page)
    {
        var labels = new Label[Labels];
        for (var i = 0; i < Labels; i++)
        {
            var node = new Node($"label{i}") { Position = new Vector3((i % 8 * 85) - 300, (i / 8 * 110) - 500, 0) };
            node.SetParent(page, keepWorld: false);
            labels[i] = node.Add<Label>();
            labels[i].Depth = 20;
        }

        return labels;
    }
}
