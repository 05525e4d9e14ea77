using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>The session: who plays, the server's clock, and the way from the logon into the game.</summary>
public sealed class GameManager
{
    private static readonly PerRun<State> state = new(() => new State());
    private static readonly TimeSpan NoticePatience = TimeSpan.FromSeconds(1);

    private GameManager() { }

    private sealed class State
    {
        public readonly GameManager Instance = new();
        public long Deviation;
        public bool HasCharacter;
        public bool WasThrownOut;
        public Routine? Entering;
    }

    public static GameManager Instance => state.Value.Instance;

    /// <summary>Whether the account has a player character.</summary>
    public static bool HasCharacter { get => state.Value.HasCharacter; set => state.Value.HasCharacter = value; }

    /// <summary>Whether the last session ended by a logout, or by somebody else who signed on.</summary>
    public static bool IsLogout
    {
        get => state.Value.WasThrownOut || Config.PersistData_isLogout.Get();
        set
        {
            state.Value.WasThrownOut = false;
            Config.PersistData_isLogout.Set(value);
        }
    }

    /// <summary>The server's clock minus the device's.</summary>
    public static TimeSpan TimeDeviation
    {
        // The connection sets it in the moment a heartbeat is answered; a later look at the answer's text would find the clock too slow.
        get => new(Interlocked.Read(ref state.Value.Deviation));
        set => SetDeviation(value);
    }

    /// <summary>The server's time now. All countdowns go by it.</summary>
    public static DateTime ServerTime => Clock.Now + TimeDeviation;

    public static GameManager GetInstance() => Instance;

    /// <summary>
    /// The account is used elsewhere, so the next tap must not take it back at once. That ends with the program: it was no logout, and
    /// another game on this device may share its notes.
    /// </summary>
    internal static void ThrowOut() => state.Value.WasThrownOut = true;

    /// <summary>From any thread.</summary>
    public static void SetDeviation(TimeSpan value) => Interlocked.Exchange(ref state.Value.Deviation, value.Ticks);

    /// <summary>Sets the clock by the server's text; one that can't be read changes nothing.</summary>
    public static void TakeServerTime(string? text)
    {
        if (DateTime.TryParse(text, out var time)) SetDeviation(time - Clock.Now);
    }

    /// <summary>What is left of a time that began when the server says; nothing once it is over.</summary>
    public static TimeSpan Left(string? since, TimeSpan length)
    {
        _ = DateTime.TryParse(since, out var begun);
        var left = begun + length - ServerTime;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public static Client? GetPlayerData() => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.Client;

    /// <summary>Begins the names of what this device keeps for a player of a world.</summary>
    internal static string PlayerKey => $"{ServerSettings.Current.World}{GetPlayerData()?.PlayerId ?? 0}";

    /// <summary>Takes the player from a logon, or from the creation of a character.</summary>
    public void InitialPlayerData(LogonRP r)
    {
        if (r.Client is not { } client) throw new ProtocolException("A logon came without its player.");

        UUPack.T_SessionId = client.SessionId;
        client.Knights ??= [];
        client.Gifts ??= [];
        client.Tasks ??= [];
        if (GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME) is { } known) known.TakeOver(client);
        else MvcExpand.EXP_RegisterProxy(GM.facade, new PlayerProxy(client));
        TakeServerTime(client.ServerTime);
        if (client.Knights is not [{ Code: { } first } companion, ..] || client.Knights.Exists(static knight => knight.IndexShow == 1)) return;

        // Somebody has to collect hearts and go on dates.
        companion.IndexShow = 1;
        new KnightIndexShowRQ { KnightCode = first, Show = KnightIndexShowRQ.OnMainScreen }.Send();
    }

    /// <summary>Shows the loading screen and goes over to the main scene.</summary>
    public void EnterGame()
    {
        state.Value.Entering?.Stop();
        GM.facade.Send(Notices.Pop, LoadingScreen());
        state.Value.Entering = NetManager.Instance.StartRoutine(LoadMainSceneRoutine());
    }

    /// <summary>The way into the game has ended before it was reached.</summary>
    /// <returns>Whether there was one that could be stopped.</returns>
    internal bool StopEntering()
    {
        if (state.Value.Entering is not { } entering) return false;

        entering.Stop();
        state.Value.Entering = null;
        GM.facade.Send(Notices.Push, LoadingScreen());
        return true;
    }

    /// <summary>The main scene has started.</summary>
    public void StartGame()
    {
        Session.Current.Arrive();
        PageManager.CreateGamePage();
    }

    /// <summary>Asks for the start-up notice and shows it. Without an answer the start goes on.</summary>
    public void GetASPNotice()
    {
        if (ASPNoticePop.DontShowOnce)
        {
            ASPNoticePop.DontShowOnce = false;
            return;
        }

        WWWNet.Ask(
            static () => WWWNet.Get(ServerSettings.Current.Notice + "/notice/start"),
            ShowNotice,
            static () => Log.Warning("请求公告出错："),
            NoticePatience);
    }

    /// <summary>Asks the game server for its notice, for the log.</summary>
    public void GetNotice()
    {
        var request = new NoticeRQ();
        LoadingManager.Show(Notices.ServerNotice, static notice => Log.Info(notice.Content ?? ""), request);
        request.Send();
    }

    private static PoshVO LoadingScreen() => new(101, PopBlockerType.PureBlackBlocker);

    private static IEnumerator LoadMainSceneRoutine()
    {
        yield return Yielders.GetWaitForSeconds(1);

        try
        {
            UUPack.LoadRule(JsonProxy.GetJson());
            Initial();
            GM.Clear();
        }
        catch (Exception error)
        {
            // Nobody may be left before a black screen, whatever is wrong with the tables.
            Log.Error($"The game can't be entered: {error}");
            Session.Current.Fail("游戏数据读取失败");
            yield break;
        }

        state.Value.Entering = null;
        Scene.Load(Config.SceneName.main);
    }

    /// <summary>Registers the proxies over the rule tables, in the order in which they may need each other.</summary>
    private static void Initial()
    {
        foreach (var make in (ReadOnlySpan<Func<Proxy>>)
        [
            static () => new KnightProxy(),
            static () => new ShopProxy(),
            static () => new KnightSkillProxy(),
            static () => new KnightFavorProxy(),
            static () => new KnightAwakeProxy(),
            static () => new KnightLevelProxy(),
            static () => new KnightStoryProxy(),
            static () => new DialogueProxy(),
            static () => new MoodProxy(),
            static () => new GiftProxy(),
            static () => new SwapProxy(),
            static () => new BOLCGProxy(),
            static () => new SkinProxy(),
        ])
        {
            MvcExpand.EXP_RegisterProxy(GM.facade, make());
        }
    }

    private static void ShowNotice(string text)
    {
        // Who has tapped already is on her way into the game.
        if (Scene.Find<LoginEnterTip>() is not { interactive: true }) return;

        try
        {
            if (ContentOf(text) is not { Length: > 0 } content) return;

            var window = DatePage.LocalisSpringFestival ? "ASPNoticePop_SpringFestival" : DatePage.isWinter ? "ASPNoticePop_Winter" : "ASPNoticePop";
            var pop = new PoshVO(101, PopBlockerType.BlackBlocker, window);
            pop.Extra = new ConfirmVO { Content = content, ConfirmAction = () => GM.facade.Send(Notices.Push, pop) };
            GM.facade.Send(Notices.Pop, pop);
            Log.Info(content);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Warning("请求公告出错：" + error.Message);
        }
    }

    // The data may be an object, or a text that holds one.
    private static string? ContentOf(string text)
    {
        var data = JsonNode.Parse(text)?.AsObject()["datas"];
        if (data is JsonValue written) data = written.GetValue<string>() is { Length: > 0 } inner ? JsonNode.Parse(inner) : null;
        return data?.AsObject()["content"]?.GetValue<string>();
    }
}

/// <summary>Root script of the main scene.</summary>
public sealed class MainLogin : Script
{
    protected override void Started()
    {
        GameManager.Instance.StartGame();
        GM.facade.Send(Notices.Push, new PoshVO(101, PopBlockerType.PureBlackBlocker));
    }

    protected override void EveryTick() => Timer.step();
}
