using Orvane.Engine;

namespace Orvane;

/// <summary>An account to sign on with.</summary>
public sealed record LoginVO(string Account, string PassWord, string? OpenDev);

/// <summary>
/// The road from an account to the game server. A try ends in the game, or with a message and the screen given back; what comes from an
/// earlier try counts for nothing.
/// </summary>
public sealed class LoginMediator : Mediator
{
    public const string NAME = "LoginMediator";
    public const string DefalutplatformName = "apple";
    public const bool isTest = false;

    private const string CurrentVersion = "1.0.1";

    private static readonly PerRun<Road> road = new(() => new Road());

    public LoginMediator() : base(NAME)
    {
        On(Notices.Login, account => Login(account.Account, account.PassWord, account.OpenDev));
        On(Notices.SdkLogin, account => AskVersion(Session.Current.Begin(), account.Account, account.PassWord));
        Log.Info("LoginMediator Initial");
    }

    public enum ResultType { Nil, Fail, Succeed, ServerClosed, LowVersion, PasswordWrong, AccountWrong, PasswordOrAccounWrong }

    private sealed class Road
    {
        public string? Address;
        public int Port;
    }

    /// <summary>The game server of the last login; a lost connection is made again to it.</summary>
    public static string? lastAddr { get => road.Value.Address; set => road.Value.Address = value; }

    public static int lastPort { get => road.Value.Port; set => road.Value.Port = value; }

    /// <summary>Signs on with an account of the game's own.</summary>
    public static void Login(string username, string pwd, string? openDev)
    {
        var account = username.Trim();
        var channel = string.IsNullOrEmpty(openDev) ? DefalutplatformName : openDev;
        var number = Session.Current.Begin();
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.Start);
        Config.PersistentData_platformName.Set(channel);
        Log.Info($"{account} {channel}");
        UUPack.DoLogin(account, pwd, channel, (success, errorCode) =>
        {
            if (!Session.Current.IsAt(number)) return;

            if (success)
            {
                AskVersion(number, account, pwd);
                return;
            }

            End(errorCode switch
            {
                401 => ResultType.PasswordWrong,
                404 => ResultType.AccountWrong,
                406 => ResultType.PasswordOrAccounWrong,
                _ => ResultType.Fail,
            });
        }, pwd.Length == 0 ? KnownAccounts.TokenOf(account) : "");
    }

    /// <summary>The player gets a screen of the title that can be used.</summary>
    internal static void GiveBack()
    {
        if (PlatformName.isAppLoginUI)
        {
            if (Scene.Find<LoginUI>() is null) LoginEnterTip.CreateLoginPage();
            BackMain();
        }
        else if (Scene.Find<LoginEnterTip>() is { } tip)
        {
            tip.interactive = true;
            tip.FadeIn();
        }
    }

    private static void BackMain()
    {
        GM.facade.Send(Notices.LoginGoTo, new LoginGotoVO(0, Config.Readonly.loginPagesY[0], ChangeImmediately: true));
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.End);
    }

    private static void AskVersion(int number, string account, string secret) => UUPack.DoVersion(
        "qv", (UUPackSettings.Instance?.openDev ?? OpenDev.Qv).ToString().ToLowerInvariant(), info =>
        {
            if (!Session.Current.IsAt(number)) return;

            if (info is null)
            {
                End(ResultType.Fail);
                return;
            }

            Log.Info("最新游戏版本：" + info.Version);
            if (string.IsNullOrEmpty(info.Version) || info.Version == CurrentVersion) LoginAction(info, account, secret);
            else End(ResultType.LowVersion);
        });

    // The first server is the one to play on.
    private static void LoginAction(HTTP_VersionInfo info, string username, string pwd)
    {
        if (info.Servers is not [{ ServerAddr: { } address } server, ..] || !int.TryParse(server.ServerPort, out var port))
        {
            End(ResultType.Fail);
            return;
        }

        if (server.Status == 0)
        {
            End(ResultType.ServerClosed);
            return;
        }

        GM.isEvaluating = true;
        if (!ThirdPlatformManager.isThirdPlatForm)
        {
            KnownAccounts.Use(username.Trim(), pwd);
        }

        ViewUtil.setLoginCache(Config.ReadOnly_serverNO, server.ServerNo ?? "");
        ViewUtil.setLoginCache(Config.ReadOnly_serverName, server.ServerName ?? "");
        Session.Current.Connect(address, port);
    }

    /// <summary>Ends what a refused player reads. In a friend's world she may have brought the keys of another one.</summary>
    internal static string OrWrongKeys => ServerSettings.Current.IsFriends ? "，也可能拿错了 orvane.json" : "";

    private static void End(ResultType result) => Session.Current.Fail(result switch
    {
        ResultType.ServerClosed => "服务器暂未开启",
        ResultType.LowVersion => "游戏版本过低",
        ResultType.PasswordWrong => "密码错误",
        ResultType.AccountWrong => "帐号不存在或密码错误",
        ResultType.PasswordOrAccounWrong => "帐号或密码错误" + OrWrongKeys,
        _ => "连接服务器失败",
    });
}
