/*
 * Starts the game with its world and plays until the run ends, returning 0, or 1 after telling why
 * it can't play. The world begins before the window opens, so its addresses are sought meanwhile,
 * and Find waits for them before the main loop. On leaving, the world is disposed before the run.
 */
using System.Runtime.InteropServices;
using Orvane;
using Orvane.Desktop;
using Orvane.Engine;

WindowsConsole.Join();
using var run = Launcher.Begin();
Log.Enabled = GM.OpenDebug = args.Contains("--debug");
if (Folders.Hindrance is { } why) return Refuse($"The game finds no place to keep your progress. {why}{(OperatingSystem.IsLinux() ? " XDG_DATA_HOME=FOLDER names another one." : "")}");

FileLog.Begin();
LocalWorld world;
try
{
    world = LocalWorld.Begin(args);
}
catch (FormatException error)
{
    return Refuse(error.Message);
}

using var open = world;
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit);
try
{
    run.OpenWindow(Launcher.Title);
}
catch (NoDisplayException error)
{
    return Refuse($"{error.Message} Start the game on a desktop; without DISPLAY (env -u DISPLAY ./play) it opens a virtual one.");
}

world.Find();
run.Run();
return 0;

static int Refuse(string why)
{
    WindowsConsole.Tell(why);
    return 1;
}

// Whoever ends the game from outside ends it as its window does: the player's world is closed properly.
void Quit(PosixSignalContext signal)
{
    // Otherwise the process would end at once, before the loop returns and the world's Dispose
    // runs.
    signal.Cancel = true;
    Runtime.Post(run.Quit);
}
