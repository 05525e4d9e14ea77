using System.Numerics;
using Orvane.Desktop;
using Orvane.Engine;
using Orvane.World;
using SDL;
using static SDL.SDL3;

namespace Orvane.Tour;

/// <summary>A stop of the tour was not reached.</summary>
public sealed class StopNotReachedException(string message) : Exception(message);

/// <summary>Plays the real program in its window, with the mouse and the keys, and takes pictures.</summary>
public sealed class Traveller : IDisposable
{
    private const float Patience = 20;
    private const float LongestLook = 5;
    private const int FramesBetweenLooks = 40;

    private readonly string folder;
    private readonly string road;
    private readonly string own = Directory.CreateTempSubdirectory("orvane-tour-").FullName;
    private readonly int width;
    private readonly int height;
    private readonly WorldSettings? settings;
    private readonly List<string> faults = [];
    private Runtime run;
    private LocalWorld world;
    private string place = "the start";

    /// <param name="guest">Who plays; without one, a new player.</param>
    /// <param name="settings">The world she plays in; without them, the usual one.</param>
    /// <param name="date">When the road begins that is walked with the clock in her hand, as fast as the machine can; without one, time passes by itself.</param>
    public Traveller(string folder, string road, int width = 720, int height = 1280, Guest? guest = null, WorldSettings? settings = null, DateTime? date = null)
    {
        this.folder = Directory.CreateDirectory(folder).FullName;
        this.road = road;
        // Without a display the window is a piece of memory; everything else is as on a desktop.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);

        (this.width, this.height, this.settings) = (width, height, settings);
        (run, world) = Begin(date, guest);
    }

    public int Stops { get; private set; }

    /// <summary>The servers she plays on.</summary>
    internal WorldHost? Servers => world.Host;

    /// <summary>Saves only pictures of stops whose names begin so.</summary>
    public string[] Only { get; init; } = [];

    /// <summary>Quits the game and starts it again, with everything that it has kept.</summary>
    public void Restart()
    {
        DateTime? date = run.Options.Stepped ? Clock.Now : null;
        Dispose();
        (run, world) = Begin(date);
    }

    /// <summary>From now on each frame is drawn, as for a player, and not only those that are kept.</summary>
    public void Watch() => run.Window!.Rests = false;

    /// <summary>Plays on until something holds.</summary>
    public void Until(string what, Func<bool> condition, float seconds = Patience)
    {
        for (var end = Clock.ExactTime + seconds; !condition(); Pace())
            if (Clock.ExactTime > end) throw new StopNotReachedException($"after {place}, {what} did not come within {seconds} seconds");
    }

    public void Wait(float seconds)
    {
        for (var end = Clock.ExactTime + seconds; Clock.ExactTime < end;) Pace();
    }

    /// <summary>Waits for an object that can be seen, and taps it.</summary>
    public void Tap(string name)
    {
        Until($"an object {name}", () => Scene.Find(name) is { } there && Input.IsMeant(Hand.MiddleOf(there)));
        TapAt(Hand.MiddleOf(Scene.Find(name)!));
    }

    /// <summary>Taps as soon as somebody who sees what lies there would.</summary>
    /// <param name="pixel">From the picture's lower left corner.</param>
    public void TapAt(Vector2 pixel)
    {
        for (var end = Clock.ExactTime + LongestLook; !Input.IsMeant(pixel) && Clock.ExactTime < end;) Pace();
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, pixel);
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, pixel);
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, pixel);
        Pace();
    }

    public void Swipe(Vector2 from, Vector2 to, int frames = 8)
    {
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, from);
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, from);
        for (var i = 1; i <= frames; i++) Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, Vector2.Lerp(from, to, i / (float)frames));
        Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, to);
    }

    /// <summary>Draws through points without letting go.</summary>
    public void Draw(params IReadOnlyList<Vector2> points)
    {
        Hand.Down(points[0]);
        Pace();
        foreach (var point in points.Skip(1))
        {
            Hand.Move(point);
            Pace();
        }
    }

    public void LetGo()
    {
        Hand.Up();
        Pace();
    }

    public void Back()
    {
        run.Window!.PushKey(SDL_Keycode.SDLK_ESCAPE);
        Pace();
    }

    /// <summary>Saves a picture of what is seen now.</summary>
    public void Stop(string name)
    {
        Stops++;
        place = name;
        if (Only.Length > 0 && !Array.Exists(Only, one => name.StartsWith(one, StringComparison.Ordinal))) return;

        // Only what is kept is drawn.
        run.Window!.Rests = false;
        Pace();
        run.Window.Rests = true;
        File.WriteAllBytes(Path.Combine(folder, $"{road}-{Stops:00}-{name}.png"), run.Window.Shot());
    }

    /// <summary>Saves some pictures, one after another.</summary>
    public void Film(string name, int count, float every)
    {
        for (var i = 0; i < count; i++)
        {
            Wait(every);
            Stop($"{name}-{i}");
        }
    }

    public void Dispose()
    {
        world.Dispose();
        run.Dispose();
    }

    /// <summary>What the log has told of faults since the last look.</summary>
    public string[] TakeFaults()
    {
        lock (faults)
        {
            var taken = faults.ToArray();
            faults.Clear();
            return taken;
        }
    }

    /// <summary>Sets the clock in her hand ahead.</summary>
    public void Sleep(DateTime until)
    {
        Clock.SetNow(until);
        Pace();
    }

    private (Runtime Run, LocalWorld World) Begin(DateTime? date, Guest? guest = null)
    {
        var options = new RunOptions { PersistentFolder = own, Seed = 7 };
        var game = Launcher.Begin(date is { } begins ? options with { Stepped = true, Date = begins } : options);
        Log.Sink = Hear;
        guest?.MoveIn(Path.Combine(own, "world")).Wait();
        var servers = LocalWorld.Begin([], settings, date is null ? null : new WorldClock(static () => Clock.Now, static () => Clock.Uptime));
        game.OpenWindow(Launcher.Title, width, height);
        game.Window!.Rests = true;
        servers.Find();
        return (game, servers);
    }

    private void Pace()
    {
        if (!run.Options.Stepped)
        {
            run.Pace();
            return;
        }

        // The world opens its doors in its own time.
        if (world.Host is { } host) Stillness.Await(host);
        else SDL_Delay(1);
        // She looks now and then: pictures are worked out and let go of as for anybody.
        if (run.FrameNumber % FramesBetweenLooks == 0) run.Window!.Rests = false;
        run.Frame(Runtime.FrameLength);
        run.Window!.Rests = true;
    }

    private void Hear(LogLevel level, string text)
    {
        if (level == LogLevel.Info)
        {
            Console.WriteLine(text);
            return;
        }

        Console.Error.WriteLine($"{level}: {text}");
        lock (faults) faults.Add(text);
    }

    private void Mouse(SDL_EventType type, Vector2 pixel)
    {
        run.Window!.PushMouse(type, pixel);
        Pace();
    }
}
