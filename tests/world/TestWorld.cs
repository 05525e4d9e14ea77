using System.Net;

namespace Orvane.World.Tests;

/// <summary>A world with its clock in the test's hand. It can be closed and opened again.</summary>
public sealed class TestWorld : IDisposable
{
    private static readonly HttpClient web = new();

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");
    private readonly WorldSettings settings;
    private readonly string? assets;
    private readonly bool isKept;
    private readonly bool handsOutRules;
    private readonly List<Caller> callers = [];

    /// <param name="isKept">Without it the world is quicker, and forgotten when it closes.</param>
    public TestWorld(WorldSettings? settings = null, string? assets = null, bool isKept = true, bool handsOutRules = false)
    {
        (this.assets, this.isKept, this.handsOutRules) = (assets, isKept, handsOutRules);
        this.settings = (settings ?? new WorldSettings { MostFramesASecond = 100_000 }) with { GamePort = 0, WebPort = 0, PasswordRounds = 1 };
        Open();
    }

    public DateTime Now { get; set; } = new(2020, 3, 2, 12, 0, 0);

    public double Uptime { get; set; }

    public WorldHost Host { get; private set; } = null!;

    public SharedKeys Keys => SharedKeys.Read(Host.KeyText);

    public List<string> Log { get; } = [];

    /// <summary>What players were shown on their phones.</summary>
    public List<(string Phone, string Code)> Codes { get; } = [];

    public string Folder => folder.FullName;

    /// <summary>Somebody with a player of her own, signed on.</summary>
    public Caller Player(string name = "小兰", Action<Client>? prepare = null, params string[] knights)
    {
        var (token, userCode) = Host.AddPlayer(name, prepare, knights);
        callers.Add(new Caller(() => Host.GamePort, token, userCode));
        return callers[^1].Enter(name);
    }

    public string Get(string address) => web.GetStringAsync(Host.Address + address).GetAwaiter().GetResult();

    public Stream Read(string address) => new MemoryStream(web.GetByteArrayAsync(Host.Address + address).GetAwaiter().GetResult());

    public (HttpStatusCode Status, string Text) Send(HttpRequestMessage request)
    {
        request.RequestUri = new Uri(Host.Address + request.RequestUri);
        using var reply = web.Send(request);
        return (reply.StatusCode, new StreamReader(reply.Content.ReadAsStream()).ReadToEnd());
    }

    /// <summary>Lets time pass, and the world do what falls due.</summary>
    public void Pass(TimeSpan time)
    {
        Now += time;
        while (!Host.IsQuiet(0, null)) Thread.Yield();
    }

    /// <param name="between">What happens to the folder while the world is closed.</param>
    public void Restart(Action<string>? between = null)
    {
        Close();
        between?.Invoke(Folder);
        Open();
    }

    public void Dispose()
    {
        foreach (var caller in callers) caller.Dispose();
        Close();
        folder.Delete(recursive: true);
    }

    private void Open()
    {
        Host = WorldHost.Start(new WorldOptions
        {
            Folder = isKept ? folder.FullName : null,
            Assets = assets,
            HandsOutRules = handsOutRules,
            Settings = settings,
            Clock = new WorldClock(() => Now, () => Uptime),
            Seed = 1,
            Log = line =>
            {
                lock (Log) Log.Add(line);
            },
            ShowCode = (phone, code) => Codes.Add((phone, code)),
        }).GetAwaiter().GetResult();
    }

    private void Close() => Host.DisposeAsync().AsTask().GetAwaiter().GetResult();
}
