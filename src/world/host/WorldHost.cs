using System.Collections.Concurrent;
using System.Net;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Orvane.World;

/// <summary>All servers of the game in one process.</summary>
public sealed class WorldHost : IAsyncDisposable
{
    private static readonly TimeSpan timeBetweenLooks = TimeSpan.FromSeconds(1);
    private const double SecondsBetweenCopies = 600;
    private static readonly TimeSpan patienceAtEnd = TimeSpan.FromSeconds(1);

    private readonly WorldOptions options;
    private readonly WorldDoors doors;
    private readonly Journal journal;
    private readonly Store store;
    private readonly WorkLoop loop;
    private readonly Accounts accounts;
    private readonly GameServer game;
    private readonly Updates updates;
    private readonly WebServer web;
    private readonly Strangers strangers;
    private readonly KestrelServer server;
    private readonly ConcurrentDictionary<GameConnection, bool> connections = new();
    private readonly CancellationTokenSource over = new();
    private GameConnection? newest;
    private DateTime lastLook;
    private Task passing = Task.CompletedTask;

    private WorldHost(WorldOptions options, Journal journal, WorldDoors doors, Store store, Accounts accounts, Content rules, string keyText)
    {
        (this.options, this.journal, this.doors, this.store, this.accounts, KeyText) = (options, journal, doors, store, accounts, keyText);
        var (settings, clock, keys) = (options.Settings, options.Clock, SharedKeys.Read(keyText));
        var realm = new Realm(store, new Lazy<Tables>(rules.Read), keys, settings, options.Seed is { } seed ? new Random(seed) : new Random());
        loop = new WorkLoop(store, realm.Forget, journal);
        game = new GameServer(realm, loop, accounts, clock, journal);

        var answers = new AccountServer(accounts, loop, keys, settings, clock, options.ShowCode).Answers(Version)
            .Concat(new NoticeServer(keys, settings, clock).Answers)
            .Append(new("/pay/order", TakePayment))
            .ToDictionary();
        updates = new Updates(options.Folder, KeyFile.Find(keyText, "channel")!, rules);
        web = new WebServer(answers, new ResourceServer(updates, options.Assets), doors.IsForNeighbours, error => journal.Write($"A web request failed: {error}"));
        strangers = new Strangers(settings.MostStrangers);
        server = Build();
    }

    public int GamePort => doors.GamePort;

    /// <inheritdoc cref="WorldDoors.Address"/>
    public string Address => doors.Address;

    /// <summary>What client and world know of each other and nobody else should, as settings text.</summary>
    public string KeyText { get; }

    /// <summary>Starts a world.</summary>
    /// <param name="doors">Its addresses, if they are already known to somebody. They close with it.</param>
    public static async Task<WorldHost> Start(WorldOptions options, WorldDoors? doors = null)
    {
        var rules = Task.Run(() => new Content(options.Assets, options.HandsOutRules));
        var journal = new Journal(options.Log);
        var store = new Store(options.Folder is { } folder ? Path.Combine(folder, "world.db") : null, journal);
        try
        {
            var accounts = new Accounts(store, options.Settings, options.Clock);
            if (options.TakeAccount is { } take && accounts.OpenFirst() is { } first) take(first);

            var keyText = options.Folder is { } place ? KeyFile.Read(place) : KeyFile.Draw();
            var world = new WorldHost(options, journal, doors ?? new WorldDoors(options.Settings), store, accounts, await rules.ConfigureAwait(false), keyText);
            await world.server.StartAsync(world.web, world.over.Token).ConfigureAwait(false);
            if (options.Clock == WorldClock.Device) world.passing = world.PassTime();
            return world;
        }
        catch
        {
            // Else nobody could open the file again, not even this program.
            store.Dispose();
            throw;
        }
    }

    /// <summary>For tests: makes an account with a player as she would be later in the game, and tells how to sign on as her.</summary>
    /// <param name="name">Of a new account, or of one that has no player yet. Empty: the player is still to be made.</param>
    /// <param name="prepare">Changes her and her knights as it likes. What follows from levels and skins is reckoned afterwards.</param>
    /// <param name="knights">Codes of the knights and skins she has.</param>
    public (string Token, string UserCode) AddPlayer(string name, Action<Client>? prepare = null, params IEnumerable<string> knights) => loop.Ask(() =>
    {
        var account = accounts.Find(LoginOf(name))?.Account ?? accounts.Add(LoginOf(name), accounts.Protect(""));
        if (name.Length > 0) game.Add(account, name, prepare, knights);
        return (accounts.Issue(account, isChannel: false), Accounts.CodeOf(account));
    }).GetAwaiter().GetResult();

    /// <summary>For tests: a letter comes.</summary>
    public void Write(string name, string title, string content, string reward = "") => Play(name, turn => Mail.Send(turn, title, content, reward));

    /// <summary>For tests: another player, who needs no client of her own, asks for something.</summary>
    public void Play(string name, Request request) => Play(name, turn => Rules.For(request).Play(request, turn));

    /// <summary>For tests: the player as the world's file has her.</summary>
    public Client Read(int id) => loop.Ask(() => game.Read(id)).GetAwaiter().GetResult();

    /// <summary>For tests: answers and pushes come so many seconds late, until that is 0 again.</summary>
    public void Delay(double seconds) => loop.Ask(() => game.Delay = seconds).Wait();

    /// <summary>For tests: requests of this kind are refused with a text; without one they are served again. A plain <see cref="Request"/> stands for all but logons.</summary>
    public void Refuse<T>(string? text, int code = (int)Refused.WrongData) where T : Request => loop.Ask(() =>
    {
        game.Refusals.Remove(typeof(T));
        if (text is not null) game.Refusals[typeof(T)] = new Refusal((Refused)code, text);
        return true;
    }).Wait();

    /// <summary>For stepped runs: does what has fallen due since the last look, and tells whether both sides are quiet.</summary>
    /// <param name="sent">Frames that the client has sent on its present connection.</param>
    /// <param name="received">Frames that have reached it there; none while it has no connection.</param>
    public bool IsQuiet(long sent, long? received)
    {
        if (options.Clock.Now is var now && now != lastLook)
        {
            lastLook = now;
            loop.Post(game.PassTime);
        }

        return loop.IsIdle && web.Open == 0 && (received is null || newest?.Frames == (sent, received.Value)) && loop.IsIdle;
    }

    private static string LoginOf(string name) => name.Length > 0 ? name : "新来的";

    private void Play(string name, Action<Turn> rule) => loop.Ask(() =>
    {
        game.Play(name, rule);
        return true;
    }).Wait();

    public async ValueTask DisposeAsync()
    {
        await over.CancelAsync().ConfigureAwait(false);
        await passing.ConfigureAwait(false);
        foreach (var connection in connections.Keys) connection.Close();
        using (var patience = new CancellationTokenSource(patienceAtEnd)) await server.StopAsync(patience.Token).ConfigureAwait(false);
        server.Dispose();
        await loop.End().ConfigureAwait(false);
        store.KeepSpare();
        store.Dispose();
        doors.Dispose();
        over.Dispose();
    }

    /// <summary>For tests: what a player of theirs signs on with at the title.</summary>
    internal (string Account, string Token) KeyOf(string name) =>
        (LoginOf(name), loop.Ask(() => accounts.Issue(accounts.Find(LoginOf(name))!.Value.Account, isChannel: true)).GetAwaiter().GetResult());

    /// <summary>For tests: works on the file in the world's own turn.</summary>
    internal T Do<T>(Func<Store, T> work) => loop.Ask(() => work(store)).GetAwaiter().GetResult();

    // The server alone, without the frame that usually comes with it: that one would take the signals that end the game.
    private KestrelServer Build()
    {
        var limits = new KestrelServerOptions { AddServerHeader = false, ApplicationServices = new ServiceCollection().BuildServiceProvider() };
        limits.Limits.MaxConcurrentConnections = options.Settings.MostLines;
        limits.Limits.MaxRequestBodySize = 64 * 1024;
        limits.Limits.MaxRequestLineSize = 8 * 1024;
        limits.Listen(doors.Web.LocalEndPoint!, door => door.Use(strangers.Watch));
        limits.Listen(doors.Game.LocalEndPoint!, door => door.Use(strangers.Watch).Run(ServeGame));
        var transport = new SocketTransportOptions { CreateBoundListenSocket = place => ((IPEndPoint)place).Port == GamePort ? doors.Game : doors.Web };
        return new KestrelServer(Options.Create(limits), new SocketTransportFactory(Options.Create(transport), NullLoggerFactory.Instance), NullLoggerFactory.Instance);
    }

    private async Task ServeGame(ConnectionContext line)
    {
        var connection = new GameConnection(line, loop, game, strangers, journal, options.Settings, options.Clock);
        try
        {
            connections[connection] = true;
            newest = connection;
            await connection.Serve().ConfigureAwait(false);
        }
        finally
        {
            connections.TryRemove(connection, out _);
        }
    }

    private string Version(string host) => JsonSerializer.Serialize(new
    {
        Version = options.Settings.ClientVersion,
        AssetBundleVersion = $"{updates.Number}",
        Servers = new[] { new { ServerNo = "s1", options.Settings.ServerName, ServerAddr = host, ServerPort = $"{GamePort}", Status = 1 } },
    });

    private async Task<string?> TakePayment(HttpRequest request)
    {
        var order = await JsonSerializer.DeserializeAsync(request.Body, PaymentForm.Default.PaymentOrder, over.Token).ConfigureAwait(false);
        return order is not null && await loop.Ask(() => game.Pay(order)).ConfigureAwait(false) ? "MSG_ACTION_FINISH" : "MSG_ACTION_ERROR";
    }

    private async Task PassTime()
    {
        using var beat = new PeriodicTimer(timeBetweenLooks);
        var copied = options.Clock.Uptime;
        try
        {
            // The title, which has the game wait, has had its answer by then.
            await beat.WaitForNextTickAsync(over.Token).ConfigureAwait(false);
            loop.Post(game.GetReady);
            while (await beat.WaitForNextTickAsync(over.Token).ConfigureAwait(false))
            {
                loop.Post(game.PassTime);
                if (options.Clock.Uptime < copied + SecondsBetweenCopies) continue;

                // Some worlds run for months, and some are never closed properly.
                copied = options.Clock.Uptime;
                loop.Post(() => loop.Afterwards(_ => store.KeepSpare()));
            }
        }
        catch (OperationCanceledException)
        {
            // The world ends.
        }
    }
}
