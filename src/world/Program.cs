/*
 * Runs the world until SIGINT or SIGTERM asks it to end; the exit code is 0 then, and 1 when the
 * world could not begin. Run checks the rule tables, claims the folder, opens the doors and only
 * then starts the world, so a refusal comes before anything further is taken. Leaving Run disposes
 * in reverse: the signal handlers, the world, its log, the doors and at last the folder's lock.
 * Option and Number read the command line for all of these steps.
 */
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;
using Orvane.World;

// The world as a process of its own: Orvane.World [--folder FOLDER] [--assets FOLDER] [--host ADDRESS] [--port GAME] [--web WEB] [--rate FRAMES]
var folder = Option("--folder") ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "orvane", "world");
try
{
    // Awaited here, not just returned: the catch below sees only what is thrown while this block
    // still runs.
    return await Run().ConfigureAwait(false);
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException)
{
    Console.Error.WriteLine($"The world can't be opened in {folder}: {error.Message}");
    return 1;
}

async Task<int> Run()
{
    // Before a game gives up its own world for this one.
    var assets = Option("--assets") ?? Content.FindAssets();
    if (TableCheck.Faults(Content.Load(assets)) is { Count: > 0 } faults)
    {
        Console.Error.WriteLine(string.Join('\n', faults));
        return 1;
    }

    using var mine = await FolderLock.Claim(folder).ConfigureAwait(false);
    if (mine is null)
    {
        Console.Error.WriteLine($"Another program has opened the world in {folder}.");
        return 1;
    }

    var settings = new WorldSettings();
    settings = settings with
    {
        Host = Option("--host") ?? settings.Host,
        GamePort = Number("--port") ?? settings.GamePort,
        WebPort = Number("--web") ?? settings.WebPort,
        MostFramesASecond = Number("--rate") ?? settings.MostFramesASecond,
    };
    using var doors = Open(settings);
    if (doors is null) return 1;

    // A game that opens meanwhile waits at them.
    mine.Announce(doors);

    await using var console = new ConsoleLog();
    await using var world = await WorldHost.Start(new WorldOptions
    {
        Folder = folder,
        Assets = assets,
        HandsOutRules = true,
        Log = console.Write,
        ShowCode = static (phone, code) => Console.Error.WriteLine($"{phone}: {code}"),
        Settings = settings,
    }, doors).ConfigureAwait(false);
    console.Write($"The world is open at {world.Address}, keys in {Path.Combine(folder, KeyFile.Name)}.");
    if (!OperatingSystem.IsWindows()) console.Write($"It goes on when this console is closed; kill {Environment.ProcessId} ends it.");

    var end = new TaskCompletionSource();
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    // The operator has closed the terminal or lost the line to it. The friends still play.
    using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = true);
    await end.Task.ConfigureAwait(false);
    return 0;

    void End(PosixSignalContext signal)
    {
        // Without this the runtime would end the process after the handler, and Run could not go
        // on to dispose the world.
        signal.Cancel = true;
        // A second signal finds the task done already; SetResult would throw then.
        end.TrySetResult();
    }
}

static WorldDoors? Open(WorldSettings settings)
{
    try
    {
        return new WorldDoors(settings);
    }
    catch (Exception error) when (error is FormatException or ArgumentOutOfRangeException or SocketException)
    {
        Console.Error.WriteLine($"Nobody can knock at {settings.Host}, ports {settings.GamePort} and {settings.WebPort}: {error.Message}\n--host takes an address of this machine in numbers, or 0.0.0.0 for all it has.");
        return null;
    }
}

// The word behind the first place where the name stands: "--port 5000" gives "5000". A name at the
// very end gives null, as if it were absent.
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at ? args.ElementAtOrDefault(at + 1) : null;

// Text that is no whole number gives null, too, so "--port abc" keeps the port of the settings.
int? Number(string name) => int.TryParse(Option(name), out var number) ? number : null;
