using myspace;
using Orvane.Engine;
using Orvane.Game.Tests;

namespace Orvane.Bench;

/// <summary>Frames of a battle: while the board rests, and while a long link bursts, flies and falls.</summary>
internal static class CascadeBench
{
    private const int Cascades = 12;
    private const float Thick = 1.6f;

    public static void Run()
    {
        using var game = new TestGame(knights: ["SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004"]).EnterMain();
        using var device = DrawingDevice.InMemory(Screen.Width, Screen.Height);
        // Each frame is drawn, so pictures are made ready ahead as they are in a window.
        WarmUp.Current.IsUnseen = false;
        PkProxy.curLevel = 13;
        PageManager.GoTo(Pages.Adventure);
        GM.facade.Send(Notices.OpenModule, MVCConst.PK);
        GM.facade.Send(Notices.StartPk);
        PageManager.GoTo(null);
        var view = Scene.Find<PkView>()!;
        game.Step(5);
        (Scene.Find<PkTarget>()?.Node)?.Destroy();
        view.resetEnemy();
        game.Step(3);
        var player = new BoardPlayer(view.battle!, new Random(3));
        var (still, thick) = (new List<double>(), new List<double>());
        // Nothing of a blow has been seen yet; a player has had some seconds to read the goals.
        for (var until = Clock.Uptime + 3; Clock.Uptime < until;) Frame();
        player.Link(player.Best());
        Measure(thick, 3);
        var first = thick.Max();
        thick.Clear();
        for (var wait = 0; wait < 600 && !view.battle!.Board.canClickHandler; wait++) Frame();
        for (var i = 0; i < Cascades && view.battle!.Board.canClickHandler; i++)
        {
            Measure(still, 0.6f);
            player.Link(player.Best());
            Measure(thick, Thick);
            for (var wait = 0; wait < 600 && !view.battle!.Board.canClickHandler; wait++) Frame();
        }

        Figures.Print("cascade.first-ms", first);
        Figures.Print("cascade.still-ms", Figures.Middle(still));
        Figures.Print("cascade.thick-ms", Figures.Middle(thick));
        Figures.Print("cascade.ratio", Figures.Middle(thick) / Figures.Middle(still));

        void Measure(List<double> times, float seconds)
        {
            for (var left = seconds; left > 0; left -= Runtime.FrameLength) times.Add(Frame());
        }

        double Frame()
        {
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            game.Run.Frame(Runtime.FrameLength);
            Canvas.Current.Draw(device);
            return System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }
}
