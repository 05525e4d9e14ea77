using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Orvane.World;

/// <summary>
/// Puts each request before its rule, keeps what the rule has changed, and tells those concerned. Everything here runs in the world's loop.
/// </summary>
internal sealed class GameServer(Realm realm, WorkLoop loop, Accounts accounts, WorldClock clock, Journal journal)
{
    private const int LastLevelOfOldGames = 60;

    private readonly List<Session> sessions = [];
    private readonly Queue<(double Due, Action Send)> late = new();

    /// <summary>Kinds of requests that a test wants refused.</summary>
    public Dictionary<Type, Refusal> Refusals { get; } = [];

    /// <summary>For tests: seconds by which answers and pushes come late.</summary>
    public double Delay { get; set; }

    /// <summary>Reads the rules, so that nobody waits for them when she signs on.</summary>
    public void GetReady() => _ = realm.Tables;

    public void Enter(Session session) => sessions.Add(session);

    public void Leave(Session session) => sessions.Remove(session);

    /// <summary>Takes a request from its arrival to its reply.</summary>
    public void Take(Session session, Request request)
    {
        var began = Stopwatch.GetTimestamp();
        var (refusal, time) = (default(Refusal), TimeSpan.Zero);
        var before = (session.Account, session.Player);
        loop.Afterwards(isSafe =>
        {
            journal.Write($"{request.Code}{TypeOf(request)} player {session.Player} {(refusal is not null ? $"refused {(int)refusal.Why}" : isSafe ? "done" : "not kept")} {time.TotalMilliseconds:0.0} ms");
            if (isSafe) session.ReleasePushes();
            else TakeBack(session, request, before);
        });
        refusal = Try(() => Serve(session, request));
        if (refusal is not null && request.HasReply) Refuse(session, request.Code, refusal);
        time = Stopwatch.GetElapsedTime(began);
    }

    public void Refuse(Session session, int code, Refusal why) => Send(session, ResponseOf(code, why));

    /// <summary>Credits a payment, and shows the player what it brought.</summary>
    public bool Pay(PaymentOrder order)
    {
        if (realm.OfAccount(accounts.OwnerOf(order.Token, order.UserCode)) is not { } player) return false;

        var isGood = false;
        return Try(() => Play(player, turn => isGood = Payment.Credit(turn, order))) is null && isGood;
    }

    /// <summary>Does what has fallen due: growth, resets, visits, and the end of connections that have gone silent.</summary>
    public void PassTime()
    {
        var (now, settings) = (clock.Uptime, realm.Settings);
        while (late.TryPeek(out var next) && (Delay == 0 || next.Due <= now)) late.Dequeue().Send();
        foreach (var session in sessions.ToArray())
        {
            if (now > session.LeaveBy || now > session.LastHeard + settings.SilencePatience || (session.Account == 0 && now > session.Begun + settings.LogonPatience))
            {
                session.Close();
                continue;
            }

            if (session.Player != 0) Try(() => Play(realm.Find(session.Player), static _ => { }));
            loop.Afterwards(_ => session.ReleasePushes(now));
        }
    }

    /// <summary>For tests: a player as she would be later in the game.</summary>
    public void Add(int account, string name, Action<Client>? prepare, IEnumerable<string> knights)
    {
        var player = realm.Create(account, name);
        Entrance.Begin(new Turn(realm, player, clock.Now), Accounts.CodeOf(account), name);
        Entrance.Advance(new Turn(realm, player, clock.Now), prepare, knights);
        realm.Save();
    }

    /// <summary>For tests: does something as a player who has no client of her own. Others are told of it.</summary>
    public void Play(string name, Action<Turn> rule) => Play(realm.FindByName(name)!, rule);

    /// <summary>For tests: a player as the file has her.</summary>
    public Client Read(int id)
    {
        realm.Forget();
        var player = realm.Find(id);
        player.Client.Knights = player.Knights;
        var copy = SerializerExtension.Deserialize<Client>(SerializerExtension.Serialize(player.Client))!;
        player.Client.Knights = null;
        return copy;
    }

    private static Response ResponseOf(int code, Refusal why) =>
        new() { ErrorCode = (int)why.Why, ErrorMsg = why.Message, ActionCode = code, Body = Answer.Nothing };

    private static byte[] Pack(Response response) =>
        Frame.Pack(response.ActionCode == 0 ? response.CommandName : (short)response.ActionCode, SerializerExtension.Serialize(response));

    /// <summary>What the request has changed could not be kept, so nothing of it has happened.</summary>
    /// <param name="before">Who had signed on. That may be she herself: a new day begins with another logon.</param>
    private static void TakeBack(Session session, Request request, (int Account, int Player) before)
    {
        if (request is LogonRQ or CreatePlayerRQ) (session.Account, session.Player) = before;
        if (request.HasReply) session.Send(Pack(ResponseOf(request.Code, new Refusal(Refused.NotKept))));
    }

    private static string TypeOf(Request request) => request.GetType().GetProperty("Type")?.GetValue(request) is { } type ? $"/{type}" : "";

    // The counters come first: screens redraw on the news that follow.
    private static int Rank(short command) => command switch
    {
        Commands.PLAYERINFO_CHANGED => 0,
        Commands.POWER_RECYLE or Commands.APPOINTMENT_POWER_RECYLE => 1,
        Commands.TASK_UPDATE => 2,
        Commands.NEW_KNIGHT_DIALOGUE => 3,
        _ => 4,
    };

    private static bool IsSame(string? one, string other) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one ?? ""), Encoding.UTF8.GetBytes(other));

    /// <summary>What goes wrong with one player's affairs leaves no trace, and touches nobody else's.</summary>
    /// <returns>Why it was not done; none when it was.</returns>
    private Refusal? Try(Action work)
    {
        try
        {
            work();
            return null;
        }
        catch (Refusal refusal)
        {
            realm.Undo();
            return refusal;
        }
        catch (Exception error) when (error is not SqliteException)
        {
            realm.Undo();
            journal.Write($"A rule failed: {error}");
            return new Refusal(Refused.WrongData);
        }
    }

    private void Serve(Session session, Request request)
    {
        if (Refusals.TryGetValue(request.GetType(), out var wanted) || (request is not LogonRQ && Refusals.TryGetValue(typeof(Request), out wanted))) throw wanted;

        var answer = request switch
        {
            // Whoever reads other prices than these learns it before she can pay one.
            LogonRQ logon => SignOn(session, logon) with { Info = realm.Tables.Mark },
            CreatePlayerRQ create => Make(session, create),
            _ => Play(session, request),
        };
        if (answer.Body is { } body) Send(session, new Response { Success = true, InfoCode = answer.Info, ActionCode = request.Code, Body = body });
        if (request is LogonRQ or CreatePlayerRQ) loop.Afterwards(_ => session.HoldPushes(clock.Uptime + realm.Settings.PushDelay));
    }

    private Answer Play(Session session, Request request)
    {
        Check(session, request);
        Turn.Require(session.Player != 0, Refused.WrongData);
        var (player, answer) = (realm.Find(session.Player), Answer.None);
        if (IsTooFar(session, request))
        {
            // Before she pays for what her game can't show, and perhaps can't win. It shows a refusal for a moment only; a letter stays.
            Play(player, Letters.AskForNewGame);
            throw new Refusal(Refused.GameIsOld);
        }

        Play(player, turn => answer = Rules.For(request).Play(request, turn));
        return answer;
    }

    private static bool IsTooFar(Session session, Request request) => session.Token.StartsWith(Accounts.OldGame, StringComparison.Ordinal)
        && request is BattleRQ { Type: BattleRQ.Start } start && int.TryParse(start.BattleCode, out var level) && level > LastLevelOfOldGames;

    /// <summary>Lets a rule change a player, keeps the change, and sends the pushes that follow from it.</summary>
    private void Play(Player player, Action<Turn> rule)
    {
        var turn = new Turn(realm, player, clock.Now);
        Passing.CatchUp(turn);
        var before = Counters.Of(player.Client);
        rule(turn);
        Letters.Bring(turn);
        var after = Counters.Of(player.Client);
        if (turn.MustTellCounters || !after.AsSpan().SequenceEqual(before))
            turn.Pushes.Add((player.Id, new Response { Success = true, CommandName = Commands.PLAYERINFO_CHANGED, Body = after }));

        realm.Save();
        foreach (var (to, push) in turn.Pushes.OrderBy(static one => Rank(one.Push.CommandName)))
            foreach (var session in sessions.FindAll(session => session.Player == to)) Send(session, push);
    }

    private void Check(Session session, Request request) =>
        Turn.Require(session.IsSignedOn && IsSame(request.Token, session.Token) && IsSame(request.UserCode, session.UserCode), Refused.LogonIsOver);

    private Answer SignOn(Session session, LogonRQ request)
    {
        var account = accounts.OwnerOf(request.Token, request.UserCode);
        Turn.Require(account != 0, Refused.LogonIsOver);
        // Her own line may have broken unseen. Its place is hers.
        Turn.Require(sessions.Count(other => other.IsSignedOn && other.Account != account) < realm.Settings.MostPlayers, Refused.WorldIsFull);
        accounts.Renew(request.Token!);
        foreach (var other in sessions.FindAll(other => other != session && other.IsSignedOn && other.Account == account))
        {
            (other.LeaveBy, other.Player) = (clock.Uptime + realm.Settings.LeavePatience, 0);
            Send(other, new Response { Success = true, CommandName = Commands.REPEAT_LOGON, Body = Answer.Nothing });
        }

        (session.Account, session.Token, session.UserCode) = (account, request.Token!, request.UserCode!);
        session.Welcome();
        return realm.OfAccount(account) is { } player ? LetIn(session, player, request.PlayerFace) : Answer.Of(new LogonRP { Result = LogonRP.NoCharacter });
    }

    private Answer Make(Session session, CreatePlayerRQ request)
    {
        Check(session, request);
        if (realm.OfAccount(session.Account) is { } known) return LetIn(session, known, request.PlayerFace);

        var name = Names.Check(realm, request.PlayerName);
        var player = realm.Create(session.Account, name);
        Entrance.Begin(new Turn(realm, player, clock.Now), session.UserCode, name);
        return LetIn(session, player, request.PlayerFace);
    }

    /// <summary>No push goes before this reply: it holds everything.</summary>
    private Answer LetIn(Session session, Player player, string? face)
    {
        var answer = Entrance.SignOn(new Turn(realm, player, clock.Now), face);
        realm.Save();
        session.Player = player.Id;
        return answer;
    }

    private void Send(Session session, Response response)
    {
        var isPush = response.ActionCode == 0;
        var frame = Pack(response);
        loop.Afterwards(isSafe =>
        {
            if (!isSafe) return;

            if (Delay > 0 || late.Count > 0) late.Enqueue((clock.Uptime + Delay, Give));
            else Give();
        });

        void Give()
        {
            if (isPush && response.CommandName != Commands.REPEAT_LOGON) session.Push(frame);
            else session.Send(frame);
        }
    }
}
