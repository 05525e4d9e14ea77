using NetCore;
using Orvane.Engine;

namespace Orvane;

/// <summary>How far a player has come.</summary>
public enum SessionState
{
    /// <summary>Nobody is signed on, and nobody is waited for.</summary>
    Title,

    /// <summary>The account server or the game server has been asked to let her in.</summary>
    SigningOn,

    /// <summary>She has been let in, and the main scene is being made.</summary>
    Entering,

    Playing,

    /// <summary>The connection was lost. She stays where she is, behind the spinner.</summary>
    Reconnecting,
}

/// <summary>
/// The way from the title into the game, and the one way back. Everybody else only tells what has happened: it succeeded, it failed,
/// the line is lost. A state that waits for a server has a clock, and the player gets a screen back when that has run out.
/// </summary>
public sealed class Session
{
    public const string TimedOut = "登录超时";
    public const string ConnectFailed = "与游戏服务器连接失败";
    public const string OtherRules = "这里的规则换新了";
    public const string NamesNoRules = "这个世界没有说明自己的规则，实际花费可能与标价不同";
    public const string AfterBattle = "这里的规则换新了，离开战斗以后更新";

    private const double SignOnPatience = 10;
    private const double ReconnectPatience = 34;

    /// <summary>A session that ends sooner has not been one: the tries go on where they were.</summary>
    private const double ShortestSession = 1;

    private static readonly PerRun<Session> current = new(() => new Session());

    /// <summary>They come 0, 1, 2, 4, 6 … 28 seconds after the loss. A friend who starts her world again needs so long.</summary>
    private const int MostTries = 16;

    private int number;
    private double patienceEnds = double.MaxValue;
    private double answeredAt = double.MinValue;
    private double nextTry;
    private int tried;
    private int? newRules;
    private int? missedRules;
    private bool isTrying;

    private Session() { }

    public static Session Current => current.Value;

    public SessionState State { get; private set; }

    /// <summary>She ends a battle that began before the world changed its rules. Until then she reads old prices, so nobody may take one from her.</summary>
    public bool HasOldRules => newRules is not null;

    /// <summary>Somebody wants to sign on. What an earlier try still brings counts for nothing.</summary>
    /// <returns>The number of this try.</returns>
    public int Begin()
    {
        NetCoreClient.End();
        Enter(SessionState.SigningOn, SignOnPatience);
        return ++number;
    }

    /// <summary>Whether that try still goes on.</summary>
    public bool IsAt(int tryNumber) => tryNumber == number && State == SessionState.SigningOn;

    /// <summary>The account server has named a game server, which has its time for itself.</summary>
    public void Connect(string address, int port)
    {
        (LoginMediator.lastAddr, LoginMediator.lastPort) = (address, port);
        Enter(SessionState.SigningOn, SignOnPatience);
        // What was decided about the last connection does not hold for this one.
        NetManager.Instance.CloseManager.option = OptionFlag.None;
        NetCoreClient.Connect(address, port);
    }

    /// <summary>Signs on again to the last game server. The player stays where she is.</summary>
    public void Reconnect()
    {
        if (Clock.Uptime - answeredAt > ShortestSession) tried = 0;
        Enter(SessionState.Reconnecting, ReconnectPatience);
        NetManager.Instance.CloseManager.EnableReconnectEffect(true, true);
        PlanTry();
    }

    /// <summary>The game server has let the player in.</summary>
    public void Succeed()
    {
        NetManager.Instance.CloseManager.EnableReconnectEffect(false, true);
        if (State == SessionState.SigningOn)
        {
            answeredAt = double.MinValue;
            Enter(SessionState.Entering);
            GameManager.Instance.EnterGame();
        }
        else
        {
            answeredAt = Clock.Uptime;
            Enter(SessionState.Playing);
        }
    }

    /// <summary>The main scene is there.</summary>
    public void Arrive()
    {
        if (State != SessionState.Entering) return;

        Enter(SessionState.Playing);
        // The home page comes out of the dark first.
        NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(NetManager.Instance.TellDoubt, 1));
    }

    /// <summary>Signing on has led nowhere.</summary>
    /// <param name="why">What the player is told; none when she has been told.</param>
    public void Fail(string? why) => Leave(why);

    /// <summary>The game server takes no logon now. Whoever plays has asked for a new day only, and plays on.</summary>
    public void Refuse(string why)
    {
        if (State == SessionState.Playing) GM.facade.Send(Notices.ShowBubble, why);
        else Fail(why);
    }

    /// <summary>
    /// The world tells what it plays by. Whoever reads other prices gets the right ones at the title; a battle may be ended first.
    /// Where the title has nothing better, she plays by what she has.
    /// </summary>
    /// <param name="mark">0 when it names no rules. A friend may have gone back to an older world, and the title has to say that.</param>
    /// <returns>Whether she is on her way there.</returns>
    public bool LacksRules(int mark)
    {
        var isRight = mark == 0 ? !ServerSettings.Current.IsFriends || Main.VersionText("rules").Length == 0 : mark == GM.asset.Rules.Mark;
        if (isRight) missedRules = null;
        newRules = isRight || mark == missedRules ? null : mark;
        if (!HasOldRules || GM.inPkModule) return false;

        GetRules();
        return true;
    }

    /// <summary>The connection has ended, or could not be made, and nobody wanted that.</summary>
    public void Lost()
    {
        switch (State)
        {
            case SessionState.SigningOn or SessionState.Entering:
                Fail(ConnectFailed);
                break;
            case SessionState.Playing:
                Reconnect();
                break;
            case SessionState.Reconnecting:
                PlanTry();
                break;
        }
    }

    /// <summary>The connection has ended for good, and a dialog leads on.</summary>
    public void Halt()
    {
        Enter(SessionState.Title);
        GameManager.Instance.StopEntering();
    }

    /// <summary>The one way out: ends the connection and everything that was still planned, and shows the title.</summary>
    /// <param name="why">What the player is told; none when she knows.</param>
    /// <param name="isAnew">The title is made anew, also when it is still there.</param>
    public void Leave(string? why = null, bool isAnew = false)
    {
        number++;
        if (why is not null) Log.Info(why);
        // The main scene may have been called already.
        var isGone = !GameManager.Instance.StopEntering() && State == SessionState.Entering;
        Enter(SessionState.Title);
        if (NetManager.Exists) NetManager.Instance.HangUp();
        if (!isAnew && !isGone && Scene.Name != Config.SceneName.main)
        {
            if (why is not null) GM.facade.Send(Notices.ShowBubble, why);
            LoginMediator.GiveBack();
            return;
        }

        Scene.Load(Config.SceneName.Login);
        if (why is not null) NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(() => GM.facade.Send(Notices.ShowBubble, why), 0.1f));
    }

    /// <summary>Once a frame.</summary>
    internal void Step()
    {
        if (Clock.Uptime >= patienceEnds)
        {
            Leave(State == SessionState.SigningOn ? TimedOut : NetManager.Disconnected);
        }
        else if (State == SessionState.Playing && HasOldRules && !GM.inPkModule)
        {
            GetRules();
        }
        else if (State == SessionState.Reconnecting && !isTrying && Clock.Uptime >= nextTry)
        {
            isTrying = true;
            NetManager.Instance.CloseManager.Reconnect();
        }
    }

    private void Enter(SessionState state, double patience = double.MaxValue)
    {
        State = state;
        if (state == SessionState.Title) newRules = null;
        patienceEnds = Clock.Uptime + patience;
    }

    private void GetRules()
    {
        missedRules = newRules;
        GM.SwitchAccountSkipVesCheck = false;
        Main.News = OtherRules;
        Leave(isAnew: true);
    }

    private void PlanTry()
    {
        isTrying = false;
        if (tried == MostTries) Leave(NetManager.Disconnected);
        else nextTry = Clock.Uptime + (tried++ switch { 0 => 0, < 3 => 1, _ => 2 });
    }
}
