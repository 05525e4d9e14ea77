using myspace;
using Orvane.Engine;
using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Game.Tests;

/// <summary>
/// The client without a window, signed on to a world of its own. It is stepped by hand.
/// </summary>
public sealed class TestGame : IDisposable
{
    private readonly List<string> faults = [];
    private readonly string own = Directory.CreateTempSubdirectory("orvane-test-").FullName;
    private readonly (string Token, string UserCode) account;
    private readonly WorldOptions options;

    /// <param name="name">Empty: she is still to be made.</param>
    /// <param name="player">Changes the new player as the test needs her, knights included.</param>
    /// <param name="guideStep">How much she knows of the tutorial: all of it, unless a test wants otherwise. 0: a real newcomer.</param>
    /// <param name="isGuest">The world is a friend's, who can start it again with other rules.</param>
    /// <param name="knights">Codes of the knights and skins she has.</param>
    public TestGame(string name = "小兰", DateTime? date = null, int seed = 1, Action<Client>? player = null, int guideStep = WorldSettings.LastGuideStep, bool isGuest = false, params IEnumerable<string> knights)
    {
        Types.Register(typeof(GM).Assembly);
        Run = Begin(seed, date ?? new RunOptions().Date);
        options = new WorldOptions
        {
            Folder = isGuest ? Directory.CreateDirectory(Path.Combine(own, "friend")).FullName : null,
            HandsOutRules = isGuest,
            Assets = Assets.Folder,
            Clock = new WorldClock(() => Clock.Now, () => Clock.Uptime),
            Seed = seed,
            Settings = new WorldSettings { GamePort = 0, WebPort = 0, PasswordRounds = 1, GuideStep = guideStep },
            Log = line =>
            {
                if (line.Contains("failed", StringComparison.Ordinal)) faults.Add(line);
            },
        };
        World = WorldHost.Start(options).GetAwaiter().GetResult();
        account = World.AddPlayer(name, player, knights);
        // What is told once on each device belongs to it.
        foreach (var lesson in new[] { Config.PersistData_firstGainFireFly, Config.PersistData_firstAddFavor }) lesson.Set(guideStep == WorldSettings.LastGuideStep);
        SignOn();
    }

    public Runtime Run { get; private set; }

    public WorldHost World { get; private set; }

    public Client Player => GameManager.GetPlayerData()!;

    public string? LastBubble { get; private set; }

    /// <summary>What the game has told its log of late.</summary>
    public Queue<string> LastLines { get; } = new();

    /// <summary>For tests of what the game does about missing rows and files: it may complain.</summary>
    public bool IgnoresFaults { get; set; }

    /// <summary>Which warnings and errors of the log are faults: all, unless a test brings some about.</summary>
    public Predicate<string> IsFault { get; set; } = static _ => true;

    /// <summary>Plays whole frames. What was logged as a fault by then fails the test.</summary>
    public void Step(float seconds = Runtime.FrameLength)
    {
        for (var left = seconds; left > 1e-4f; left -= Runtime.FrameLength)
        {
            Stillness.Await(World);
            Run.Frame(Runtime.FrameLength);
            if (faults.Count > 0 && !IgnoresFaults) throw new InvalidOperationException(string.Join('\n', faults));
        }
    }

    /// <summary>Plays until the condition holds, for so many seconds of game time at most.</summary>
    public void RunUntil(Func<bool> condition, float limit = 10)
    {
        for (var end = Clock.ExactTime + limit; !condition(); Step())
            if (Clock.ExactTime > end) throw new TimeoutException($"What was waited for did not come within {limit} seconds. Last bubble: {LastBubble}");
    }

    /// <summary>Plays on to the main scene, until its first page can be used or the opening story begins.</summary>
    public TestGame EnterMain()
    {
        foreach (var (module, name) in new[] { ("login", "PopManager"), ("login", "BubbleManager"), ("login", "LoadingManager") })
        {
            var manager = Node.Copy(GM.asset.loadModuleComPrefab(module, name));
            manager.KeepAcrossScenes();
            manager.Get<BaseGO>()!.Initial();
        }

        GameManager.Instance.EnterGame();
        RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true } || Scene.Find<StoryView>() is not null);
        Step(1);
        return this;
    }

    /// <summary>Sends a request and plays until its answer has come.</summary>
    public T? Ask<T>(Request request)
    {
        var (isAnswered, answer) = (false, default(T));
        NetManager.Send<T>(request, reply => (isAnswered, answer) = (true, reply), () => isAnswered = true);
        RunUntil(() => isAnswered);
        return answer;
    }

    /// <summary>Kills the client in the middle of whatever it does, and starts it again with what it has kept. The world goes on.</summary>
    public void Restart()
    {
        var now = Clock.Now;
        Run.Dispose();
        Run = Begin(seed: 1, now);
        SignOn();
    }

    /// <summary>The friend changes rules and boards, and starts her world again.</summary>
    public void RestartWorld(Action<RuleModelVO, MapInfoVO> change)
    {
        var (rules, boards) = (ConfigText.Unpack<RuleModelVO>(Assets.Text("config/GameRule")!), ConfigText.Unpack<MapInfoVO>(Assets.Text("config/GameMap")!));
        change(rules, boards);
        var assets = Path.Combine(own, "changed");
        SafeFile.Write($"{assets}/config/GameRule.txt", ConfigText.Pack(rules));
        SafeFile.Write($"{assets}/config/GameMap.txt", ConfigText.Pack(boards));
        if (!Directory.Exists($"{assets}/textures")) Directory.CreateSymbolicLink($"{assets}/textures", $"{Assets.Folder}/textures");
        World.DisposeAsync().AsTask().Wait();
        World = WorldHost.Start(options with { Assets = assets }).GetAwaiter().GetResult();
        FindWorld();
    }

    public void Tap(string name) => Tap(Scene.Find(name) ?? throw new ArgumentException($"No active object is named {name}."));

    /// <summary>Taps an object as soon as somebody who sees it there would.</summary>
    public void Tap(Node node)
    {
        const int LongestLook = 150;
        for (var frame = 0; frame < LongestLook && !Input.IsMeant(Hand.MiddleOf(node)); frame++) Step();
        Hand.Down(node);
        Step();
        Hand.Up();
        Step();
    }

    public void Dispose()
    {
        Run.Dispose();
        World.DisposeAsync().AsTask().Wait();
        Directory.Delete(own, recursive: true);
    }

    private Runtime Begin(int seed, DateTime date)
    {
        // Nobody looks at the pictures, and drawing them in full takes a third of the time.
        var run = new Runtime(new RunOptions { Stepped = true, Strict = true, Seed = seed, Date = date, PersistentFolder = own, PictureScale = 0.1f });
        Log.Sink = (level, text) =>
        {
            lock (LastLines)
            {
                if (LastLines.Count == 40) LastLines.Dequeue();
                LastLines.Enqueue(text);
            }

            if (level != LogLevel.Info && IsFault(text)) faults.Add($"{level}: {text}");
        };
        return run;
    }

    private void FindWorld()
    {
        ServerSettings.Current = new ServerSettings { Account = World.Address, Notice = World.Address, Resources = World.Address, World = options.HandsOutRules ? "friend." : "" };
        (LoginMediator.lastAddr, LoginMediator.lastPort) = ("127.0.0.1", World.GamePort);
    }

    private void SignOn()
    {
        FindWorld();
        ServerSettings.Keys = SharedKeys.Read(World.KeyText);
        GM.facade.View.RegisterObserver(Notices.ShowBubble.Name, notice => LastBubble = (string)notice.Body!, this);
        new Node("NetManager").Add<NetManager>().Node.KeepAcrossScenes();
        (UUPack.T_Token, UUPack.T_UserCode) = account;
        Session.Current.Reconnect();
        RunUntil(static () => Session.Current.State == SessionState.Playing);
    }
}
