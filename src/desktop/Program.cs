using System.Runtime.InteropServices;
using Orvane;
using Orvane.Desktop;
using Orvane.Engine;

using var run = Launcher.Begin();
Log.Enabled = GM.OpenDebug = args.Contains("--debug");
FileLog.Begin();

using var world = LocalWorld.Begin(args);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
try
{
    run.OpenWindow(Launcher.Title);
}
catch (NoDisplayException error)
{
    Console.Error.WriteLine($"{error.Message} Start the game on a desktop; without DISPLAY (env -u DISPLAY ./play) it opens a virtual one.");
    return 1;
}

world.Find();
run.Run();
return 0;

// Whoever ends the game from outside ends it as its window does: the player's world is closed properly.
void Quit(PosixSignalContext signal)
{
    signal.Cancel = true;
    Runtime.Post(run.Quit);
}
