using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Orvane.World;

/// <summary>How a world is started.</summary>
public sealed record WorldOptions
{
    /// <summary>Where everything is kept, by a caller who holds its <see cref="FolderLock"/>; none: the world is forgotten at its end.</summary>
    public string? Folder { get; init; }

    /// <summary>The game's assets with its rules; none: a small set of the world's own.</summary>
    public string? Assets { get; init; }

    public WorldSettings Settings { get; init; } = new();

    public WorldClock Clock { get; init; } = WorldClock.Device;

    /// <summary>Makes chance repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Takes a line for each request: what was asked for, by whom, how it ended and how long it took. Never a secret.</summary>
    public Action<string>? Log { get; init; }

    /// <summary>At the very first start: takes name and password of an account made for the player, so that her first tap signs her on.</summary>
    public Action<string, string>? TakeAccount { get; init; }

    /// <summary>Shows the player a phone's code. It must not stand in a log.</summary>
    public Action<string, string> ShowCode { get; init; } = static (_, _) => { };
}

/// <summary>
/// All servers of the game in one process. Its addresses are known, and take callers, as soon as it is made; the callers are served from
/// <see cref="Start"/> on.
/// </summary>
public sealed class WorldHost : IAsyncDisposable
{
    private const int HeldCallers = 64;
    private const double SecondsBetweenLooks = 1;

    private readonly WorldOptions options;
    private readonly Socket gameDoor;
    private readonly Socket webDoor;
    private readonly ConcurrentDictionary<GameConnection, bool> connections = new();
    private readonly CancellationTokenSource over = new();
    private Store? store;
    private WorkLoop? loop;
    private Accounts? accounts;
    private Realm? realm;
    private WebServer? web;
    private KestrelServer? server;
    private GameConnection? newest;
    private DateTime lastLook;
    private Task passing = Task.CompletedTask;

    public WorldHost(WorldOptions options)
    {
        this.options = options;
        var address = IPAddress.Parse(options.Settings.Host);
        gameDoor = Open(address, options.Settings.GamePort);
        webDoor = Open(address, options.Settings.WebPort);
        GamePort = ((IPEndPoint)gameDoor.LocalEndPoint!).Port;
        Address = $"http://{(address.Equals(IPAddress.Any) ? IPAddress.Loopback : address)}:{((IPEndPoint)webDoor.LocalEndPoint!).Port}";
        KeyText = options.Folder is { } folder ? KeyFile.Read(folder) : KeyFile.Draw();
    }

    public int GamePort { get; }

    /// <summary>Root of the account, notice and resource servers, without a slash at the end.</summary>
    public string Address { get; }

    /// <summary>What client and world know of each other and nobody else should, as settings text.</summary>
    public string KeyText { get; }

    public async Task Start()
    {
        var loading = Task.Run(() => Content.Load(options.Assets));
        var keys = SharedKeys.Read(KeyText);
        var (settings, clock) = (options.Settings, options.Clock);
        store = new Store(options.Folder is { } folder ? Path.Combine(folder, "world.db") : null);
        accounts = new Accounts(store, settings, clock);
        if (options.TakeAccount is { } take && !accounts.HasAny) accounts.MakeFirst(take);

        var tables = await loading.ConfigureAwait(false);
        loop = new WorkLoop(store, error =>
        {
            options.Log?.Invoke($"Changes could not be kept: {error}");
            realm?.Forget();
        });
        realm = new Realm(store, loop, accounts, tables, keys, settings, clock, options.Seed is { } seed ? new Random(seed) : new Random(), options.Log);

        var answers = new AccountServer(accounts, loop, keys, settings, clock, options.ShowCode).Answers(Version)
            .Concat(new NoticeServer(keys, settings).Answers)
            .Append(new("/pay/order", TakePayment))
            .ToDictionary();
        var resources = new ResourceServer(options.Folder is { } data ? Path.Combine(data, "qvgame") : null, options.Assets, KeyFile.Find(KeyText, "channel")!);
        web = new WebServer(answers, resources, !IPAddress.IsLoopback(IPAddress.Parse(settings.Host)), error => options.Log?.Invoke($"A web request failed: {error}"));
        server = Build();
        await server.StartAsync(web, over.Token).ConfigureAwait(false);
        if (options.Clock == WorldClock.Device) passing = PassTime();
    }

    /// <summary>For tests: makes an account with a player as she would be later in the game, and tells how to sign on as her.</summary>
    /// <param name="prepare">Changes her and her knights as it likes. What follows from levels and skins is reckoned afterwards.</param>
    /// <param name="knights">Codes of the knights and skins she has.</param>
    public (string Token, string UserCode) AddPlayer(string name, Action<Client>? prepare = null, params IEnumerable<string> knights) => loop!.Ask(() =>
    {
        var account = accounts!.Add(name, accounts.Protect(""));
        realm!.Add(account, name, prepare, knights);
        return (accounts.Issue(account, isChannel: false), Accounts.CodeOf(account));
    }).GetAwaiter().GetResult();

    /// <summary>For tests: requests of this kind are refused with a text; without one they are served again.</summary>
    public void Refuse<T>(string? text, int code = (int)Refused.WrongData) where T : Request => loop!.Ask(() =>
    {
        realm!.Refusals.Remove(typeof(T));
        if (text is not null) realm.Refusals[typeof(T)] = new Refusal((Refused)code, text);
        return true;
    }).Wait();

    /// <summary>
    /// For stepped runs: does what has fallen due since the last look, and tells whether both sides are quiet.
    /// </summary>
    /// <param name="sent">Frames that the client has sent on its present connection.</param>
    /// <param name="received">Frames that have reached it there; none while it has no connection.</param>
    public bool IsQuiet(long sent, long? received)
    {
        if (options.Clock.Now is var now && now != lastLook)
        {
            lastLook = now;
            loop!.Post(realm!.PassTime);
        }

        return loop!.IsIdle && web!.Open == 0 && (received is null || newest?.Frames == (sent, received.Value)) && loop.IsIdle;
    }

    public async ValueTask DisposeAsync()
    {
        await over.CancelAsync().ConfigureAwait(false);
        await passing.ConfigureAwait(false);
        foreach (var connection in connections.Keys) connection.Close();
        if (server is not null)
        {
            using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(1));
            await server.StopAsync(patience.Token).ConfigureAwait(false);
            server.Dispose();
        }

        if (loop is not null) await loop.End().ConfigureAwait(false);
        store?.Dispose();
        gameDoor.Dispose();
        webDoor.Dispose();
        over.Dispose();
    }

    private static Socket Open(IPAddress address, int port)
    {
        try
        {
            return Listen(port);
        }
        catch (SocketException)
        {
            // Somebody else has it. Any free one does: the client is told.
            return Listen(0);
        }

        Socket Listen(int number)
        {
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
            try
            {
                socket.Bind(new IPEndPoint(address, number));
                socket.Listen(HeldCallers);
                return socket;
            }
            catch
            {
                socket.Dispose();
                throw;
            }
        }
    }

    // The server alone, without the frame that usually comes with it: that one would take the signals that end the game.
    private KestrelServer Build()
    {
        var limits = new KestrelServerOptions { AddServerHeader = false, ApplicationServices = new ServiceCollection().BuildServiceProvider() };
        limits.Limits.MaxRequestBodySize = 64 * 1024;
        limits.Limits.MaxRequestLineSize = 8 * 1024;
        limits.Listen(webDoor.LocalEndPoint!);
        limits.Listen(gameDoor.LocalEndPoint!, door => door.Run(ServeGame));
        var doors = new SocketTransportOptions { CreateBoundListenSocket = place => ((IPEndPoint)place).Port == GamePort ? gameDoor : webDoor };
        return new KestrelServer(Options.Create(limits), new SocketTransportFactory(Options.Create(doors), NullLoggerFactory.Instance), NullLoggerFactory.Instance);
    }

    private async Task ServeGame(ConnectionContext line)
    {
        var connection = new GameConnection(line, loop!, realm!, options.Settings, options.Clock);
        if (connections.Count >= options.Settings.MostConnections)
        {
            line.Abort();
            return;
        }

        connections[connection] = true;
        newest = connection;
        await connection.Serve().ConfigureAwait(false);
        connections.TryRemove(connection, out _);
    }

    private string Version(string host) => JsonSerializer.Serialize(new
    {
        Version = "1.0.1",
        AssetBundleVersion = "30",
        Servers = new[] { new { ServerNo = "s1", options.Settings.ServerName, ServerAddr = host, ServerPort = $"{GamePort}", Status = 1 } },
    });

    private async Task<string?> TakePayment(HttpRequest request)
    {
        var order = await JsonSerializer.DeserializeAsync(request.Body, PaymentForm.Default.PaymentOrder, over.Token).ConfigureAwait(false);
        return order is not null && await loop!.Ask(() => realm!.Pay(order)).ConfigureAwait(false) ? "MSG_ACTION_FINISH" : "MSG_ACTION_ERROR";
    }

    private async Task PassTime()
    {
        using var beat = new PeriodicTimer(TimeSpan.FromSeconds(SecondsBetweenLooks));
        try
        {
            while (await beat.WaitForNextTickAsync(over.Token).ConfigureAwait(false)) loop!.Post(realm!.PassTime);
        }
        catch (OperationCanceledException)
        {
            // The world ends.
        }
    }
}
