using System.Runtime.InteropServices;
using Orvane;
using Orvane.Desktop;
using Orvane.Engine;

using var run = Launcher.Begin();
if (args.Contains("--debug"))
{
    GM.OpenDebug = true;
    FileLog.Begin();
}

using var world = LocalWorld.Begin(args);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
run.OpenWindow(Launcher.Title);
world.Find();
run.Run();

// Whoever ends the game from outside ends it as its window does: the player's world is closed properly.
void Quit(PosixSignalContext signal)
{
    signal.Cancel = true;
    Runtime.Post(run.Quit);
}
