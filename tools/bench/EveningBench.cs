using System.Diagnostics;
using myspace;
using Orvane.Engine;
using Orvane.Tour;

namespace Orvane.Bench;

/// <summary>
/// What an evening with the game costs: the real program in its window, played with the mouse, in a process of its own. Cores are
/// processor time of all threads, the local world's included, over the time that passed. What else the machine does hardly changes them.
/// </summary>
internal static class EveningBench
{
    public const string Child = "--evening";

    private const int Rounds = 5;
    private const float RoundTime = 4;
    private const int Cascades = 8;
    private const int Level = 13;
    private const string Knight = "SKBoy001";

    public static void Run()
    {
        using var display = Display.Open();
        Console.WriteLine($"evening.display: {display.Kind}");
        using var program = Process.Start(Environment.ProcessPath!, [Child]);
        program.WaitForExit();
        if (program.ExitCode != 0) Environment.ExitCode = program.ExitCode;
    }

    /// <summary>The measured program. It prints its own figures.</summary>
    public static void Play()
    {
        var pictures = Directory.CreateTempSubdirectory("orvane-bench-").FullName;
        using (var traveller = new Traveller(pictures, "evening", guest: new Guest(Knights: Knight)) { Only = ["none"] })
        {
            Roads.Return(traveller);
            traveller.Watch();
            traveller.Wait(3);
            Figures.Print("home.core", Cores(traveller));

            BattleRoad.Begin(traveller, Level);
            traveller.Wait(2);
            Figures.Print("battle.core", Cores(traveller));
            Figures.Print("cascade.worst-ms", Worst(traveller));
            using var me = Process.GetCurrentProcess();
            Figures.Print("battle.mb", me.WorkingSet64 / (double)(1 << 20));
        }

        Directory.Delete(pictures, recursive: true);
    }

    private static double Cores(Traveller traveller)
    {
        var shares = new List<double>();
        while (shares.Count < Rounds)
        {
            var (clock, before) = (Stopwatch.StartNew(), Environment.CpuUsage.TotalTime);
            traveller.Wait(RoundTime);
            shares.Add((Environment.CpuUsage.TotalTime - before) / clock.Elapsed);
        }

        return Figures.Middle(shares);
    }

    /// <summary>The longest frame of a cascade: the middle one of several cascades, since any other program can hold up a single frame.</summary>
    private static double Worst(Traveller traveller)
    {
        var view = Scene.Find<PkView>()!;
        var battle = view.battle!;
        var player = new BoardPlayer(battle, new Random(5));
        var frames = new List<double>();
        while (frames.Count < Cascades && !battle.complete)
        {
            traveller.Draw([.. player.Best().Select(cell => Camera.Main!.WorldToScreen(view.Node.ToWorld(BoardPlaces.Of(cell))))]);
            traveller.LetGo();
            var worst = 0.0;
            traveller.Until("the end of a cascade", () =>
            {
                worst = Math.Max(worst, Runtime.Current.FrameWork);
                return battle.Board.canClickHandler || battle.complete;
            }, 40);
            frames.Add(worst * 1000);
        }

        return Figures.Middle(frames);
    }
}
