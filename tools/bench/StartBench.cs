using System.Diagnostics;
using Orvane.Desktop;
using Orvane.Engine;
using static SDL.SDL3;

namespace Orvane.Bench;

/// <summary>
/// From the start of the process to the title that can be tapped, beside the same program with an empty window. Each round is a process
/// of its own. Logo and notice are left out, and so is the second for which the full bar stands.
/// </summary>
internal static class StartBench
{
    public const string Child = "--start";

    private const int Rounds = 5;
    private const string Empty = "empty";
    private const string FirstFrame = "first-frame";
    private const string Title = "title";
    private const double FullBar = 1000;

    public static void Run()
    {
        using var display = Display.Open();
        Console.WriteLine($"start.display: {display.Kind}");
        // All rounds but the first find what the first has left, as a player's second start does.
        var folder = Directory.CreateTempSubdirectory("orvane-bench-").FullName;
        var times = new Dictionary<string, List<double>> { [Empty] = [], [FirstFrame] = [], [Title] = [] };
        for (var i = 0; i <= Rounds; i++)
        {
            foreach (var kind in new[] { Empty, Title })
                foreach (var (name, time) in Start(kind, folder))
                    if (i > 0) times[name].Add(time);
        }

        Directory.Delete(folder, recursive: true);
        Figures.Print("start.empty-ms", Figures.Middle(times[Empty]));
        Figures.Print("start.first-frame-ms", Figures.Middle(times[FirstFrame]));
        Figures.Print("start.title-ms", Figures.Middle(times[Title]) - FullBar);
    }

    /// <summary>The measured program. It writes a line at each point that counts.</summary>
    public static void Play(string kind, string folder)
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        var options = new RunOptions { PersistentFolder = folder };
        if (kind == Empty)
        {
            using var bare = new Runtime(options);
            bare.OpenWindow(Launcher.Title);
            bare.Pace();
            Console.WriteLine(Empty);
            return;
        }

        using var run = Launcher.Begin(options);
        using var world = LocalWorld.Begin([]);
        Main.logoHasBeenPlayed = true;
        run.OpenWindow(Launcher.Title);
        world.Find();
        while (Scene.Find<LoginBackground>() is null) run.Pace();
        Console.WriteLine(FirstFrame);
        while (Scene.Find<LoginEnterTip>() is null) run.Pace();
        Console.WriteLine(Title);
    }

    private static IEnumerable<(string Name, double Time)> Start(string kind, string folder)
    {
        var clock = Stopwatch.StartNew();
        using var program = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Child, kind, folder]) { RedirectStandardOutput = true })!;
        while (program.StandardOutput.ReadLine() is { } line)
            if (line is Empty or FirstFrame or Title) yield return (line, clock.Elapsed.TotalMilliseconds);
        program.WaitForExit();
    }
}
