using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.ExceptionServices;

namespace Orvane.Engine;

/// <summary>How a run begins.</summary>
public sealed record RunOptions
{
    /// <summary>The loop is stepped by hand: fixed clock, no window, silent sound, empty preferences.</summary>
    public bool Stepped { get; init; }

    /// <summary>Errors in callbacks are thrown on instead of logged.</summary>
    public bool Strict { get; init; }

    public int? Seed { get; init; }

    /// <summary>The date at which a stepped run begins: no winter, no festival.</summary>
    public DateTime Date { get; init; } = new(2020, 3, 2, 12, 0, 0);

    /// <summary>Pixels to a unit at which a stepped run makes its drawings.</summary>
    public float PictureScale { get; init; } = 1;

    /// <summary>Where the assets lie; none when the run needs no files.</summary>
    public string? Assets { get; init; }

    /// <summary>The writable folder; a stepped run without one gets an empty folder of its own.</summary>
    public string? PersistentFolder { get; init; }

    /// <summary>Keeps the key of the player's secrets; none for the system's own. A stepped run without one forgets them.</summary>
    public IKeyVault? Vault { get; init; }
}

/// <summary>The points of a frame at which the layer's own systems work. Between them the scripts have their turns.</summary>
internal enum Stage
{
    /// <summary>Input is collected.</summary>
    Input,

    /// <summary>"Drag over" is told, before scripts look at the board.</summary>
    DragOver,

    /// <summary>All other pointer, key and text events, after the scripts' frame.</summary>
    Events,

    /// <summary>Value tweens, after the widgets' own.</summary>
    ValueTweens,

    /// <summary>Layout and everything that has to be right before the picture.</summary>
    Layout,

    Draw,

    /// <summary>The run is over.</summary>
    End,
}

/// <summary>
/// One run of the game: its scene, its clock and its loop. There is one at a time; all game code runs on its thread.
/// </summary>
public sealed class Runtime : IDisposable
{
    /// <summary>Length of a fixed-rate tick in seconds.</summary>
    public const float TickLength = 0.02f;

    /// <summary>Length of a frame in stepped runs.</summary>
    public const float FrameLength = 0.025f;

    private const float LongestFrame = 0.1f;

    [SameInEveryRun] private static Runtime? current;
    [SameInEveryRun] private static int runs;

    private readonly PhaseList[] phases = [.. Enum.GetValues<Phase>().Select(_ => new PhaseList())];
    private readonly List<Action>[] stages = [.. Enum.GetValues<Stage>().Select(_ => new List<Action>())];
    private readonly ConcurrentQueue<Action> posted = new();
    private readonly List<Script> starting = [];
    private double time;
    private double ticked;
    private double lastFrame = -1;
    private double nextFrame;
    private long ages;

    public Runtime(RunOptions? options = null)
    {
        current?.Dispose();
        Options = options ?? new RunOptions();
        runs++;
        current = this;
        Clock.Begin(Options.Stepped, Options.Date);
        if (Options.Seed is { } seed) Dice.Seed(seed);
        else if (Options.Stepped) Dice.Seed(1);
    }

    /// <summary>The run in progress.</summary>
    public static Runtime Current => current ?? throw new InvalidOperationException("No run of the game is in progress.");

    public static bool IsRunning => current is not null;

    /// <summary>Counts the runs of this process.</summary>
    public static int RunNumber => Volatile.Read(ref runs);

    public RunOptions Options { get; }

    public long FrameNumber { get; private set; }

    /// <summary>Frames a second that the real loop aims at.</summary>
    public int TargetFrameRate { get; set; } = 40;

    /// <summary>Seconds that the last frame in real time took to work on, its wait left out.</summary>
    public double FrameWork { get; private set; }

    /// <summary>Somebody asked to end the game; the loop ends after this frame.</summary>
    public bool IsQuitting { get; private set; }

    internal List<Node> Roots { get; } = [];

    internal Routines Routines { get; } = new();

    internal Calls Calls { get; } = new();

    public void Quit() => IsQuitting = true;

    /// <summary>Hands a call to the main thread, from any thread. It runs at the beginning of a later frame.</summary>
    public static void Post(Action call) => current?.posted.Enqueue(call);

    /// <summary>Calls a method of the named object's scripts from outside, in a later frame.</summary>
    public static void PostTo(string objectName, string method, string? text = null) => Post(() =>
    {
        if (Scene.Find(objectName) is { } target) target.CallByName(method, text);
        else Log.Warning($"There is no object {objectName} to take {method}.");
    });

    /// <summary>Plays whole frames of a fixed length until so many seconds have passed.</summary>
    public void Step(float seconds = FrameLength)
    {
        for (var end = time + seconds - 1e-6; time < end;) Frame(FrameLength);
    }

    /// <summary>Plays frames until the condition holds.</summary>
    /// <exception cref="TimeoutException">It did not hold within <paramref name="limit"/> seconds of game time.</exception>
    public void RunUntil(Func<bool> condition, float limit = 10)
    {
        for (var end = time + limit; !condition(); Frame(FrameLength))
            if (time > end) throw new TimeoutException($"What was waited for did not come within {limit} seconds.");
    }

    /// <summary>The window, once it is open.</summary>
    internal Window? Window { get; private set; }

    /// <summary>Opens the window. Without a size it takes one that fits the display.</summary>
    public void OpenWindow(string title, int width = 0, int height = 0)
    {
        PictureStock.Open();
        KeyStore.Open();
        var window = Window = new Window(title, width, height);
        // Before the input is collected, or every touch would come a frame late.
        stages[(int)Stage.Input].Insert(0, window.TakeReports);
        At(Stage.Draw, window.Present);
        At(Stage.End, window.Dispose);
    }

    /// <summary>Plays in real time until somebody quits.</summary>
    public void Run()
    {
        while (!IsQuitting) Pace();

        Dispose();
    }

    /// <summary>One frame in real time, and the wait for the next one.</summary>
    public void Pace()
    {
        var now = Clock.Uptime;
        Frame(lastFrame < 0 ? FrameLength : (float)(now - lastFrame));
        lastFrame = now;
        FrameWork = Clock.Uptime - now;

        // A late frame does not hurry those after it.
        nextFrame = Math.Max(nextFrame + (1.0 / TargetFrameRate), Clock.Uptime);
        Window.WaitUntil(nextFrame);
    }

    /// <summary>The present picture as a PNG file. It needs neither window nor display.</summary>
    public static byte[] Shot()
    {
        using var device = DrawingDevice.InMemory(Screen.Width, Screen.Height);
        var isNews = Canvas.Current.Work();
        Canvas.Current.Draw(device);

        // The window has not shown it yet.
        if (isNews) Canvas.Current.Repaint();
        return device.Shot();
    }

    /// <summary>One frame. The order of its steps is a contract with every screen.</summary>
    public void Frame(float seconds)
    {
        FrameNumber++;
        var length = Math.Clamp(seconds, 0, LongestFrame);
        time += length;
        Clock.Set(time, length);
        Scene.ChangeIfAsked();
        Run(Stage.Input);

        for (var count = posted.Count; count > 0 && posted.TryDequeue(out var call); count--) Guard(call);
        Run(Stage.DragOver);

        while (ticked + TickLength <= time + 1e-9)
        {
            ticked += TickLength;
            Clock.SetTime(ticked);
            Run(Phase.Tick, Script.Tick);
            Routines.RunTick();
        }

        Clock.SetTime(time);
        Start();
        Run(Phase.Frame, Script.Frame);
        Run(Stage.Events);
        Routines.Run();
        Calls.Run();
        RunSteps(Phase.Tween);
        Run(Stage.ValueTweens);
        Run(Phase.Late, Script.AfterFrame);
        for (var phase = Phase.Scroll; phase <= Phase.Trail; phase++) RunSteps(phase);

        Start();
        Run(Stage.Layout);
        Run(Stage.Draw);
        Routines.RunEndOfFrame();
    }

    /// <summary>Ends the run: all objects are destroyed as at a change of scene, kept ones last.</summary>
    public void Dispose()
    {
        if (current != this) return;

        foreach (var kept in new[] { false, true })
            foreach (var root in Roots.Where(root => root.IsKept == kept).ToArray()) root.Destroy();
        Run(Stage.End);
        current = null;
    }

    /// <summary>Runs a callback; what it throws is logged with the script's place and ends this callback only.</summary>
    public static void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception error)
        {
            Report(error, call.Target);
        }
    }

    public static void Guard<T>(Action<T> call, T value)
    {
        try
        {
            call(value);
        }
        catch (Exception error)
        {
            Report(error, call.Target as Script ?? value as object);
        }
    }

    /// <summary>Logs an error of a callback, or throws it on in a strict run.</summary>
    public static void Report(Exception error, object? where)
    {
        if (error is TargetInvocationException { InnerException: { } inner }) error = inner;
        if (current is { Options.Strict: true }) ExceptionDispatchInfo.Throw(error);

        Log.Error($"{where}: {error}");
    }

    internal void At(Stage stage, Action work) => stages[(int)stage].Add(work);

    internal long NextAge() => ++ages;

    /// <summary>Enters or removes a script in the lists of the phases it takes part in, and tells it.</summary>
    internal void Switch(Script script, bool live)
    {
        var part = Hooks.Of(script.GetType());
        if (part.Tick) List(Phase.Tick, script, live);
        if (part.Frame) List(Phase.Frame, script, live);
        if (part.Late) List(Phase.Late, script, live);
        if (script is IStepped stepped) List(stepped.Phase, script, live);
        if (live && !script.HasStarted) starting.Add(script);
        Guard(live ? Script.Enable : Script.Disable, script);
    }

    private void List(Phase phase, Script script, bool live)
    {
        if (live) phases[(int)phase].Add(script);
        else phases[(int)phase].Remove(script);
    }

    private void Run(Stage stage)
    {
        var works = stages[(int)stage];
        for (var i = 0; i < works.Count; i++) Guard(works[i]);
    }

    private void Run(Phase phase, Action<Script> call) => phases[(int)phase].Run(call);

    private void RunSteps(Phase phase) => phases[(int)phase].Run(static script => ((IStepped)script).Step(Clock.Delta));

    // Whoever is made by a start callback starts in the same turn.
    private void Start()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            var script = starting[i];
            if (!script.IsLive || script.HasStarted) continue;

            script.HasStarted = true;
            Guard(Script.Start, script);
        }

        starting.Clear();
    }

    /// <summary>Which callbacks a class has of its own.</summary>
    private readonly record struct Hooks(bool Tick, bool Frame, bool Late)
    {
        [SameInEveryRun] private static readonly ConcurrentDictionary<Type, Hooks> known = new();

        public static Hooks Of(Type type) => known.GetOrAdd(type, static type =>
            new Hooks(Has(type, "EveryTick"), Has(type, "EveryFrame"), Has(type, "Late")));


        private static bool Has(Type type, string name) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType != typeof(Script);
    }
}
