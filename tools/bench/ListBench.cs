/*
 * Compares a frame in which a long list moves by 60 with one in which it rests but is painted
 * again. Both share Frame, which runs the engine once and draws to the in-memory device. The types
 * are registered before the runtime and the list are made, and half a second is stepped before the
 * measuring begins.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.Tools;

namespace Orvane.Bench;

/// <summary>A frame of a long list that is flung against one of the same list at rest, drawn anew.</summary>
internal static class ListBench
{
    private const int Rounds = 300;
    private const float Speed = 60;

    public static void Run()
    {
        Types.Register(typeof(GM).Assembly);
        using var run = new Runtime(new RunOptions { Stepped = true });
        var list = LongList.Make();
        run.Step(0.5f);
        using var device = DrawingDevice.InMemory(Screen.Width, Screen.Height);
        var way = new Vector3(0, Speed, 0);
        var moved = 0;

        void Frame()
        {
            run.Frame(Runtime.FrameLength);
            Canvas.Current.Draw(device);
        }

        var (flung, still) = Figures.Medians(Rounds, () =>
        {
            // From end to end, and back.
            moved += (int)Speed;
            // Steps of 60 leave a remainder below 60 just once per list length, so the direction
            // turns once at each end. The first call has 60, which is not below 60, and doesn't
            // turn.
            if (moved % (LongList.Rows * 84) < Speed) way = -way;
            list.View.MoveRelative(way);
            Frame();
        }, () =>
        {
            Canvas.Current.Repaint();
            device.Repaint();
            Frame();
        });
        Figures.Print("list.flung-ms", flung);
        Figures.Print("list.still-ms", still);
        Figures.Print("list.ratio", flung / still);
        // Read after the flinging, so it tells how many row objects the list holds once it has
        // been moved through.
        Figures.Print("list.row-objects", list.Node.ChildCount);
    }
}
