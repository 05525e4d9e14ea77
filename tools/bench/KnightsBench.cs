/*
 * Times two kinds of frame in the hall of ten knights: one after the scroll view was moved, and
 * one in which nothing moved but all is painted again. Both go through Frame, which runs the
 * engine once and draws the canvas, so the ratio shows what scrolling adds.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.Game.Tests;

namespace Orvane.Bench;

/// <summary>A frame of the hall of knights while it is scrolled, against one of the same hall at rest, drawn anew.</summary>
internal static class KnightsBench
{
    private const int Rounds = 300;
    private const int FramesOneWay = 30;
    private const float Speed = 16;

    public static void Run()
    {
        using var game = new TestGame(knights: ["SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy005", "SKBoy006", "SKBoy007", "SKBoy008", "SKBoy009", "SKBoy010"]).EnterMain();
        using var device = DrawingDevice.InMemory(Screen.Width, Screen.Height);
        PageManager.GoTo(Pages.KnightOverview);
        // The page gets 80 frames to open and settle, since the view is looked up right after and
        // must be there.
        for (var i = 0; i < 80; i++) Frame();

        var view = Scene.Find<KnightOverviewUI_V2>()!.Node.Below<ScrollView>()!;
        var frame = 0;
        var (scrolled, still) = Figures.Medians(Rounds, () =>
        {
            // Division comes before the remainder: calls 0 to 29 move by 16, calls 30 to 59 by
            // -16, so the view swings over 480 and is back after 60 calls.
            view.MoveRelative(new Vector3(0, frame++ / FramesOneWay % 2 == 0 ? Speed : -Speed, 0));
            Frame();
        }, () =>
        {
            // Canvas and device are both told to repaint, or a frame at rest could get by with
            // less drawing than the scrolled one.
            Canvas.Current.Repaint();
            device.Repaint();
            Frame();
        });
        Figures.Print("knights.scrolled-ms", scrolled);
        Figures.Print("knights.still-ms", still);
        Figures.Print("knights.ratio", scrolled / still);

        void Frame()
        {
            game.Run.Frame(Runtime.FrameLength);
            Canvas.Current.Draw(device);
        }
    }
}
