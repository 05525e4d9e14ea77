/*
 * Runs client requests, payments and the passing of time against players who are cached in memory
 * and stored in SQLite. Take, Pay and PassTime follow one path: a rule alters cached players, Save
 * hands their parts to the store, and Tell and Reply queue frames with loop.Afterwards, so that
 * they leave after the loop has tried to commit. An ordinary exception leads to Undo, which resets
 * the cached parts, and the loop goes on. A SqliteException is let through instead, because the
 * loop must then roll back everything that it has done since its last commit.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Orvane.World;

/// <summary>
/// The game server: puts each request before its rule, keeps what the rule has changed, and tells those concerned.
/// Everything here runs in the world's loop.
/// </summary>
internal sealed class Realm(Store store, WorkLoop loop, Accounts accounts, Tables tables, SharedKeys keys, WorldSettings settings, WorldClock clock, Random dice, Action<string>? log)
{
    /// <summary>
    /// Filled by Find and emptied by Forget. Save and Undo walk the whole cache, so a rule may
    /// change other players than the one who asked, provided that it got them from Find.
    /// </summary>
    private readonly Dictionary<int, Player> players = [];
    private readonly List<Session> sessions = [];
    private readonly Entrance entrance = new();

    public Tables Tables => tables;

    public SharedKeys Keys => keys;

    public WorldSettings Settings => settings;

    public Random Dice => dice;

    /// <summary>Kinds of requests that a test wants refused.</summary>
    public Dictionary<Type, Refusal> Refusals { get; } = [];

    public void Enter(Session session) => sessions.Add(session);

    public void Leave(Session session) => sessions.Remove(session);

    /// <summary>What could not be kept must not be remembered either.</summary>
    public void Forget() => players.Clear();

    public bool IsOnline(int player) => sessions.Exists(session => session.Player == player);

    public bool Exists(int player) => players.ContainsKey(player) || store.Ask("select 1 from player where id = $1", player) is not null;

    /// <summary>
    /// Does not test whether the id exists: an unknown one yields a player with untouched parts,
    /// who then also counts for Exists. Ask Exists first when the id comes from outside.
    /// </summary>
    public Player Find(int id)
    {
        if (players.TryGetValue(id, out var known)) return known;

        var player = new Player(id);
        // Stored values find their part by name. A row that matches no part is passed over, and a
        // part without a row stays as the constructor left it.
        foreach (var (name, value) in store.Rows("select name, value from part where player = $1", static row => (row.GetString(0), (byte[])row[1]), id))
            foreach (var part in player.Parts)
                if (part.Name == name) part.Load(value);

        // Cached after loading, so an exception on the way leaves no half-filled player behind.
        return players[id] = player;
    }

    public Player? FindByName(string? name) => store.Ask("select id from player where name = $1", name) is long id ? Find((int)id) : null;

    /// <summary>
    /// Select is lazy: a player enters the cache when the caller's enumeration reaches her, and
    /// stays there.
    /// </summary>
    public IEnumerable<Player> Everybody() => store.Rows("select id from player", static row => row.GetInt32(0)).Select(Find);

    public bool IsFree(string name) => store.Ask("select 1 from player where name = $1", name) is null && !Invented.Names.Contains(name);

    public void Rename(Player player, string name)
    {
        // The name lives in two places. FindByName and IsFree read this column, the client gets
        // its own copy below, so both must change together.
        store.Change("update player set name = $1 where id = $2", name, player.Id);
        player.Client.PlayerName = name;
    }

    public Player? OfAccount(int account) => store.Ask("select id from player where account = $1", account) is long id ? Find((int)id) : null;

    public Player Create(int account, string name)
    {
        // On an empty table max(id) is no long, so the first player gets FirstPlayerId. After that
        // it is the highest id plus one: 1041 is followed by 1042.
        var id = store.Ask("select max(id) from player") is long last ? (int)last + 1 : settings.FirstPlayerId;
        store.Change("insert into player (id, account, name) values ($1, $2, $3)", id, account, name);
        return Find(id);
    }

    /// <summary>Takes a request from its arrival to its reply.</summary>
    public void Take(Session session, Request request)
    {
        var began = Stopwatch.GetTimestamp();
        // Queued first, so it runs first: pushes held since the logon go out before this request's
        // own frames. Without an argument the release ignores how much of the delay is left.
        loop.Afterwards(_ => session.ReleasePushes());
        var outcome = "done";
        try
        {
            Answer answer;
            List<(int, Response)> pushes = [];
            // Thrown inside the try, so a refusal made for a test takes the same way through Undo
            // and Refuse as a real one.
            if (Refusals.TryGetValue(request.GetType(), out var wanted)) throw wanted;

            if (request is LogonRQ logon) answer = SignOn(session, logon);
            else
            {
                // A logon cannot pass this check, since it is what gives the session its token.
                // Creating a player passes it but bypasses Play, so pushes stays empty.
                Check(session, request);
                answer = request is CreatePlayerRQ create ? Make(session, create) : Play(Find(session.Player), turn => Rules.For(request).Play(request, turn), out pushes);
            }

            // Saving precedes the queueing of frames: if it throws, no success has been promised
            // yet. Pushes are queued before the reply and therefore reach the client first.
            Save();
            Tell(pushes);
            if (answer.Body is { } body) Reply(session, new Response { Success = true, InfoCode = answer.Info, ActionCode = request.Code, Body = body });
            // Queued after the reply, so the hold affects later pushes alone. It ends with the
            // client's next request or once PushDelay has passed.
            if (request is LogonRQ or CreatePlayerRQ) loop.Afterwards(_ => session.HoldPushes(clock.Uptime + settings.PushDelay));
        }
        catch (Exception error) when (error is not SqliteException)
        {
            Undo();
            var refusal = error as Refusal;
            outcome = refusal is not null ? $"refused {(int)refusal.Why}" : $"failed: {error}";
            // An unexpected error is shown to the client as WrongData, while its details go to the
            // log.
            if (HasReply(request)) Refuse(session, request.Code, refusal ?? new Refusal(Refused.WrongData));
        }

        log?.Invoke($"{request.Code}{TypeOf(request)} player {session.Player} {outcome} {Stopwatch.GetElapsedTime(began).TotalMilliseconds:0.0} ms");
    }

    /// <summary>Credits a payment, and shows the player what it brought.</summary>
    public bool Pay(PaymentOrder order)
    {
        if (OfAccount(accounts.OwnerOf(order.Token, order.UserCode)) is not { } player) return false;

        // Stays false if the rule throws, because the assignment comes after the call and Try
        // swallows the exception.
        var isGood = false;
        Try("payment", () =>
        {
            isGood = Play(player, turn => Payment.Credit(turn, order), out var pushes);
            Save();
            Tell(pushes);
        });
        return isGood;
    }

    /// <summary>For tests: a player as she would be later in the game.</summary>
    public void Add(int account, string name, Action<Client>? prepare, IEnumerable<string> knights)
    {
        var player = Create(account, name);
        var turn = new Turn(this, player, clock.Now);
        entrance.Begin(turn, Accounts.CodeOf(account), name);
        foreach (var knight in knights) Wardrobe.Add(turn, knight);
        // The client object carries the knights just while prepare runs, so that a test can alter
        // them there. The levels below are worked out afterwards, from the IntimacyExp that
        // prepare left.
        player.Client.Knights = player.Knights;
        prepare?.Invoke(player.Client);
        player.Client.Knights = null;
        Wardrobe.SetAttack(turn);
        foreach (var knight in player.Knights)
        {
            knight.IntimacyLevel = tables.IntimacyLevel(knight.Code, knight.IntimacyExp);
            Wardrobe.SetAttack(tables, knight);
        }

        // Marks the levels from 1 to MaxBattleLevel as won with three stars. With MaxBattleLevel 5
        // and no other entries the sum below is 15.
        foreach (var level in Enumerable.Range(1, player.Client.MaxBattleLevel)) player.Adventure.Levels[level] = new Best { Times = 1, Mark = 10_000, Star = 3 };
        player.Client.BattleLevelStar = player.Adventure.Levels.Values.Sum(static level => level.Star);
        Save();
    }

    public void Refuse(Session session, int code, Refusal why) =>
        Reply(session, new Response { ErrorCode = (int)why.Why, ErrorMsg = why.Message, ActionCode = code, Body = Answer.Nothing });

    /// <summary>Does what has fallen due: growth, resets, visits, and the end of connections that have gone silent.</summary>
    public void PassTime()
    {
        var now = clock.Uptime;
        // Walks a copy, so Leave may shorten the list meanwhile.
        foreach (var session in sessions.ToArray())
        {
            // A null LeaveBy compares as false, so this limit applies to replaced sessions alone.
            // The last one is for callers who never sign on: begun at 100 with a patience of 30, a
            // session is closed once the clock passes 130.
            if (now > session.LeaveBy || now > session.LastHeard + settings.SilencePatience || (session.Account == 0 && now > session.Begun + settings.LogonPatience))
            {
                session.Close();
                continue;
            }

            if (session.Player != 0)
            {
                // One Try per session, so a fault with one player does not keep the next from her
                // turn. Unlike Play, this compares no counters and sends just what the turn has
                // collected.
                Try("passing time", () =>
                {
                    var turn = new Turn(this, Find(session.Player), clock.Now);
                    Passing.CatchUp(turn);
                    Save();
                    Tell(turn.Pushes);
                });
            }

            // Queued behind the new pushes, so those join the held ones and keep their order.
            // Given the time, it releases nothing before the hold is over.
            loop.Afterwards(_ => session.ReleasePushes(now));
        }
    }

    private static string TypeOf(Request request) => request.GetType().GetProperty("Type")?.GetValue(request) is { } type ? $"/{type}" : "";

    /// <summary>
    /// Asked when a request has failed: these two get no refusal. On success, silence comes from an
    /// answer without a Body.
    /// </summary>
    private static bool HasReply(Request request) =>
        request is not (BattleRQ { Type: BattleRQ.GoalReached } or ActivityBattleRQ { Type: ActivityBattleRQ.GoalReached });

    // The counters come first: screens redraw on the news that follow.
    private static int Rank(short command) => command switch
    {
        Commands.PLAYERINFO_CHANGED => 0,
        Commands.POWER_RECYLE or Commands.APPOINTMENT_POWER_RECYLE => 1,
        Commands.TASK_UPDATE => 2,
        Commands.NEW_KNIGHT_DIALOGUE => 3,
        _ => 4,
    };

    /// <summary>
    /// The time taken does not tell how much of a guess was right. GetBytes throws on null, hence
    /// the replacement for a missing value.
    /// </summary>
    private static bool IsSame(string? one, string other) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one ?? ""), Encoding.UTF8.GetBytes(other));

    private void Check(Session session, Request request)
    {
        // Refuses a session that never signed on, one that has been replaced, and a request whose
        // token or user code differs from what SignOn noted.
        if (session.Account == 0 || session.LeaveBy is not null || !IsSame(request.Token, session.Token) || !IsSame(request.UserCode, session.UserCode))
            throw new Refusal(Refused.LogonIsOver);
        if (session.Player == 0 && request is not CreatePlayerRQ) throw new Refusal(Refused.WrongData);
    }

    private T Play<T>(Player player, Func<Turn, T> rule, out List<(int, Response)> pushes)
    {
        var turn = new Turn(this, player, clock.Now);
        // This is the turn's own list, so it also receives what CatchUp and the rule add later.
        pushes = turn.Pushes;
        Passing.CatchUp(turn);
        // Taken after CatchUp, so the comparison shows what the rule itself has changed. If Gold
        // goes from 100 to 90, the bytes differ and the counters are pushed, though the rule never
        // mentioned them.
        var before = Counters.Of(player.Client);
        var answer = rule(turn);
        var after = Counters.Of(player.Client);
        if (turn.MustTellCounters || !after.AsSpan().SequenceEqual(before))
            pushes.Add((player.Id, new Response { Success = true, CommandName = Commands.PLAYERINFO_CHANGED, Body = after }));
        return answer;
    }

    private Answer SignOn(Session session, LogonRQ request)
    {
        var account = accounts.OwnerOf(request.Token, request.UserCode);
        if (account == 0) throw new Refusal(Refused.LogonIsOver);

        // An account plays in one session at a time, and the newest wins. Sessions already on
        // their way out are skipped, so their deadline is not extended.
        foreach (var other in sessions)
        {
            if (other == session || other.Account != account || other.LeaveBy is not null) continue;

            other.LeaveBy = clock.Uptime + settings.LeavePatience;
            // Without a player the old session gets no more pushes and no longer counts as online.
            // LeaveBy makes Check refuse its requests until PassTime closes it.
            other.Player = 0;
            Reply(other, new Response { Success = true, CommandName = Commands.REPEAT_LOGON, Body = Answer.Nothing });
        }

        (session.Account, session.Token, session.UserCode) = (account, request.Token!, request.UserCode!);
        // The session is signed on even without a character, since the CreatePlayerRQ that follows
        // must pass Check.
        if (OfAccount(account) is not { } player) return Answer.Of(new LogonRP { Result = LogonRP.NoCharacter });

        session.Player = player.Id;
        return entrance.SignOn(new Turn(this, player, clock.Now), request.PlayerFace);
    }

    private Answer Make(Session session, CreatePlayerRQ request)
    {
        // A repeated request finds the player made by the first one and signs her on, so an
        // account gets no second character and the new name is ignored.
        var player = OfAccount(session.Account);
        if (player is null)
        {
            var name = Names.Check(this, request.PlayerName);
            player = Create(session.Account, name);
            entrance.Begin(new Turn(this, player, clock.Now), session.UserCode, name);
        }

        session.Player = player.Id;
        return entrance.SignOn(new Turn(this, player, clock.Now), request.PlayerFace);
    }

    /// <summary>What goes wrong with one player's affairs must not touch anybody else's.</summary>
    private void Try(string what, Action work)
    {
        try
        {
            work();
        }
        catch (Exception error) when (error is not SqliteException)
        {
            Undo();
            log?.Invoke($"{what} failed: {error}");
        }
    }

    private void Save()
    {
        // The upsert serves first and later writes alike. It relies on player and name being
        // unique together in the table.
        foreach (var (id, player) in players)
            foreach (var part in player.Parts)
                part.Save((name, value) => store.Change("insert into part (player, name, value) values ($1, $2, $3) on conflict do update set value = excluded.value", id, name, value));
    }

    private void Undo()
    {
        foreach (var player in players.Values)
            foreach (var part in player.Parts) part.Undo();
    }

    private void Tell(List<(int Player, Response Push)> pushes)
    {
        // OrderBy is stable, so pushes of equal rank keep the order in which the rule made them. A
        // task update, a dialogue and a counters push leave as counters, task, dialogue.
        foreach (var (player, push) in pushes.OrderBy(static one => Rank(one.Push.CommandName))) Tell(player, push);
    }

    private void Tell(int player, Response push)
    {
        foreach (var session in sessions)
        {
            if (session.Player != player) continue;

            // Packed now, so later work in the same batch cannot alter what this push says. A
            // player without a session gets none.
            var frame = Frame.Pack(push.CommandName, SerializerExtension.Serialize(push));
            loop.Afterwards(isSafe =>
            {
                // A push that was not kept is simply dropped, whereas Reply closes the session.
                if (isSafe) session.Push(frame);
            });
        }
    }

    private void Reply(Session session, Response reply)
    {
        // Answers fill ActionCode, announcements such as REPEAT_LOGON fill CommandName. The larger
        // one labels the frame: 205 and 0 give 205.
        var frame = Frame.Pack((short)Math.Max(reply.ActionCode, reply.CommandName), SerializerExtension.Serialize(reply));
        // Without a safe change there is nothing true to say. The client connects again and finds what was kept.
        loop.Afterwards(isSafe =>
        {
            if (isSafe) session.Send(frame);
            else session.Close();
        });
    }
}

/// <summary>The counters of a player as the client copies them.</summary>
internal static class Counters
{
    /// <summary>
    /// Play compares two of these byte arrays and sends the later one as it is. A counter that is
    /// missing here can change without causing a push.
    /// </summary>
    public static byte[] Of(Client player) => SerializerExtension.Serialize(new PlayerChangedRP
    {
        Gold = player.Gold,
        FireStone = player.FireStone,
        SoilStone = player.SoilStone,
        WindStone = player.WindStone,
        WaterStone = player.WaterStone,
        Money = player.Money,
        PlayerLevel = player.PlayerLevel,
        Attack = player.Attack,
        BreakCount = player.BreakCount,
        StarKey = player.StarKey,
        MaxBattleLevel = player.MaxBattleLevel,
        Power = player.Power,
        MaxPower = player.MaxPower,
        Brand = player.Brand,
        ItemReset = player.ItemReset,
        ItemHammer = player.ItemHammer,
        ItemWand = player.ItemWand,
        DawnStone = player.DawnStone,
        FriendCoin = player.FriendCoin,
        MagicDice = player.MagicDice,
        Gifts = player.Gifts,
    });
}
