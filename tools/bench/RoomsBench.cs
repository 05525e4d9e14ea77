/*
 * Measures the longest frame that opening a room causes, in a child process that Program sends to
 * Play. Run holds the display open and waits for that child. Play hooks a callback into the input
 * stage that notes the time between two frames, then goes through the table of rooms, opening one,
 * staying three seconds and printing the longest frame. The table is a path: an entry starts on
 * the page where the one before it ended.
 */
using System.Diagnostics;
using System.Numerics;
using Orvane.Engine;
using Orvane.Tour;

namespace Orvane.Bench;

/// <summary>
/// Opens each room once, as in the first minutes of an evening, and tells the longest frame of each: processor time of the thread that
/// plays, so that other programs hardly change it. The real program runs in its window, in a process of its own.
/// </summary>
internal static class RoomsBench
{
    public const string Child = "--rooms";

    private const float Stay = 3;

    private static readonly Guest collector = new(
        static player => (player.PlayerLevel, player.MaxBattleLevel) = (16, 24),
        "SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy005", "SKBoy007", "SKBoy010");

    /// <summary>
    /// An entry without a name is a way back or onward. It isn't printed, but its frames still
    /// count towards the worst. Moving or removing an entry changes where the next one starts.
    /// </summary>
    private static readonly (string Name, Action<Traveller> Open)[] rooms =
    [
        ("knights", static traveller => traveller.Tap("GoToKnight")),
        ("knight", static _ => KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode("SKBoy002")!)),
        ("goddess", static traveller => traveller.Tap("GoToGoddess")),
        ("home", static traveller => traveller.Tap("GoToMain")),
        ("album", static traveller => traveller.Tap("BookOfLight")),
        ("", static traveller => traveller.Back()),
        ("activities", static traveller => traveller.Tap("BTN_Activity")),
        ("", static traveller => traveller.Back()),
        ("letters", static traveller => traveller.Tap("BTN_Message")),
        ("", static traveller => traveller.Back()),
        ("gate", static traveller => traveller.Tap("GoToGate")),
        ("film", static _ => Scene.Find<WarpGateUI>()!.StartShowGain(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } })),
        ("", EndFilm),
        ("", static traveller => traveller.Tap("Back_BTN")),
        ("date", static traveller => traveller.Tap("GoToDate")),
        ("", static traveller => traveller.Tap("BTN_Back")),
        ("shop", static traveller => traveller.Tap("GoToShop")),
        ("", static traveller => traveller.Tap("BTN_Back")),
        ("map", static traveller => traveller.Tap("BTN_Search")),
    ];

    public static void Run()
    {
        // Stays open until the child has ended, because it is disposed only when this method is
        // left.
        using var display = Display.Open();
        Console.WriteLine($"rooms.display: {display.Kind}");
        using var program = Process.Start(Environment.ProcessPath!, [Child]);
        program.WaitForExit();
        if (program.ExitCode != 0) Environment.ExitCode = program.ExitCode;
    }

    /// <summary>The measured program. It prints its own figures.</summary>
    public static void Play()
    {
        var pictures = Directory.CreateTempSubdirectory("orvane-bench-").FullName;
        using (var traveller = new Traveller(pictures, "rooms", guest: collector) { Only = ["none"] })
        {
            Roads.Return(traveller);
            traveller.Watch();
            // The return and the first seconds on the main page pass before the callback is added,
            // so they are in no figure.
            traveller.Wait(5);
            var (longest, worst) = (0.0, 0.0);
            var last = ThreadTime.Now;
            Runtime.Current.At(Stage.Input, () =>
            {
                // Readings of 100, 116 and 150 ms make frames of 16 and 34, so longest becomes 34.
                // On Linux ThreadTime gives processor time; where it falls back to passed time,
                // waiting and other programs count too.
                var now = ThreadTime.Now;
                (longest, last) = (Math.Max(longest, (now - last).TotalMilliseconds), now);
            });
            foreach (var (name, open) in rooms)
            {
                // Reset before the room is opened, so that the work of opening falls into its own
                // figure and not into that of the room before.
                longest = 0;
                open(traveller);
                traveller.Wait(Stay);
                worst = Math.Max(worst, longest);
                if (name.Length > 0) Figures.Print($"rooms.{name}-ms", longest);
            }

            Figures.Print("rooms.worst-ms", worst);
        }

        // Comes after the traveller is disposed, as he was given this folder.
        Directory.Delete(pictures, recursive: true);
    }

    /// <summary>
    /// Taps the middle of the screen after pauses of 0.2 seconds until GM.clickSound is set, which
    /// is taken as the end of the film. If it is set already, nothing is tapped.
    /// </summary>
    private static void EndFilm(Traveller traveller)
    {
        while (!GM.clickSound)
        {
            traveller.Wait(0.2f);
            traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
        }
    }
}
