/*
 * Signs the player on through the store and turns the store's identity into a game account. Init
 * starts either the store's setup or its login, by platform; platformLoginSuccess takes the
 * store's reply and asks the account server, and TakeAccount hands the returned account to
 * loginSec. Calls to the store go through Call, and the answers arrive separately in the public
 * instance methods. Platform, identity and channel are shared in one State object, while
 * GM.SwitchAccountDontRelogin decides whether an exchange logs on or only renews the user code and
 * token.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The bridge to the store that a build is made for. Calls go out by name; results come back as calls to the object "PlatformSDK".
/// </summary>
public sealed partial class PlatformSDK : Script
{
    private const int MostInitTries = 5;
    private const float TimeBetweenTries = 2;

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public string Platform = PlatformName.tavro;
        public string Uid = "";
        public string Token = "";
        public string PlatformUid = "";
        public int InitTries;
        public Action<string, string[]>? Channel;
    }

    /// <summary>Name of the store; part of the keys of the local caches. Set before the game starts.</summary>
    public static string platform { get => state.Value.Platform; set => state.Value.Platform = value; }

    /// <summary>The player's name at the store.</summary>
    public static string uid => state.Value.Uid;

    public static string token => state.Value.Token;

    public static string platformUID => state.Value.PlatformUid;

    /// <summary>Takes the calls to the store.</summary>
    public static Action<string, string[]>? Channel { get => state.Value.Channel; set => state.Value.Channel = value; }

    // ---- calls to the store

    public static void Init()
    {
        // Stores in neither list, such as tavro and amigo, get no call here. Of the second list,
        // only gfan and huawei are logged in by platformInitComplete.
        switch (platform)
        {
            case PlatformName.pptv or PlatformName.oppo or PlatformName.nubia or PlatformName.s360 or PlatformName.pengyouwan or PlatformName.ut
                or PlatformName.lenovo or PlatformName.yeshen or PlatformName.meitu or PlatformName.meizu or PlatformName.baidu or PlatformName.xiaomi
                or PlatformName.dangle or PlatformName.vivo or PlatformName.aligames or PlatformName.yyb or PlatformName.zhanqi:
                Login();
                break;
            case PlatformName.tt or PlatformName.guopan or PlatformName.xiao7 or PlatformName.coolpad or PlatformName.tongbu or PlatformName.gfan or PlatformName.huawei:
                Call("init");
                break;
        }
    }

    public static void Login() => Call("login");

    public static void SwitchAccount()
    {
        if (platform is PlatformName.guopan or PlatformName.s360 or PlatformName.tongbu or PlatformName.meitu) Call("switchAccount");
    }

    public static void Logout() => Call("logout");

    public static void Exit() => Call("exit");

    public static void ExitSDK()
    {
        if (platform is PlatformName.aligames or PlatformName.baidu or PlatformName.vivo) Logout();
        else if (platform is PlatformName.xiaomi or PlatformName.meizu or PlatformName.oppo) Exit();
    }

    /// <summary>Shows the login scene again, without version check and notice.</summary>
    public static void BackToLogin()
    {
        // Cleared so that the next exchange ends in a full login and not in a silent renewal.
        GM.SwitchAccountDontRelogin = false;
        GM.SwitchAccountSkipVesCheck = true;
        ASPNoticePop.DontShowOnce = true;
        Session.Current.Leave(isAnew: true);
    }

    /// <summary>Hands an account to the login.</summary>
    public static void loginSec(string appid, string token)
    {
        GM.facade.Send(Notices.LoginGoTo, LoginGotoVO.Nowhere);
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.Start);
        GM.facade.Send(Notices.SdkLogin, new LoginVO(appid, token, platform));
    }

    /// <summary>
    /// Without a channel the call is dropped silently, and nothing tells the caller.
    /// </summary>
    internal static void Call(string method, params string[] arguments) => Channel?.Invoke(method, arguments);

    // ---- calls from the store

    public void platformInitComplete(string message)
    {
        state.Value.InitTries = 0;
        if (platform is PlatformName.pptv or PlatformName.gfan or PlatformName.dangle or PlatformName.aligames or PlatformName.huawei) Login();
    }

    public void platformInitError(string message)
    {
        // Failures one to four each plan another Init after the wait; the fifth gives up, and the
        // count starts again from zero.
        if (++state.Value.InitTries < MostInitTries)
        {
            StartRoutine(Config.Coroutine.DelayCoroutine(Init, TimeBetweenTries));
            return;
        }

        state.Value.InitTries = 0;
        Session.Current.Fail("连接服务器失败");
    }

    public void platformLoginSuccess(string message)
    {
        var now = state.Value;
        (now.Uid, now.Token) = (message, message);
        // These stores send user and secret in one text: u1_abc gives uid u1 and token abc, and
        // further parts are ignored. For the others the whole message serves as both.
        if (platform is PlatformName.baidu or PlatformName.dangle or PlatformName.ut or PlatformName.gfan or PlatformName.coolpad
            or PlatformName.nubia or PlatformName.xiaomi or PlatformName.xiao7)
        {
            if (message.Split('_') is not [var user, var secret, ..])
            {
                ExchangeFailed("连接服务器失败");
                return;
            }

            (now.Uid, now.Token) = (user, secret);
        }

        // Set only once the message could be read, so after a malformed one it still holds the
        // earlier player, with whom platformSwitchSuccess compares.
        now.PlatformUid = now.Uid;
        // Baidu is looked up by application and token; the others send the uid with an empty pwd.
        var query = platform switch
        {
            PlatformName.baidu => Query(ServerSettings.Current.ChannelApplication, now.Token, PlatformName.baidu),
            PlatformName.tongbu => Query(now.Uid, "", "tongbu_new"),
            _ => Query(now.Uid, "", platform),
        };
        WWWPost.GETSend($"{ServerSettings.Current.Account}/login.aspx?{query}", TakeAccount, static () => ExchangeFailed("连接服务器失败"));
    }

    public void platformLoginCancel(string message)
    {
        Log.Info("取消登录");
        BackToLogin();
    }

    public void platformLoginError(string message)
    {
        Log.Info("登录失败");
        BackToLogin();
    }

    public void platformLogout(string message)
    {
        Log.Info("退出登录");
        BackToLogin();
    }

    public void relogin(string message)
    {
        Log.Info("重新登录");
        BackToLogin();
    }

    public void platformExit(string message) => BackToLogin();

    public void platformSwitchSuccess(string message)
    {
        if (message.Split('_')[0] != platformUID)
        {
            BackToLogin();
            return;
        }

        // The same player again: the flag makes the exchange renew code and token without a new
        // login. It must be set before the exchange starts, and stays set until the exchange ends
        // or BackToLogin clears it.
        GM.SwitchAccountDontRelogin = true;
        platformLoginSuccess(message);
    }

    private static string Query(string username, string pwd, string opendev) =>
        $"username={HttpUtility.UrlEncode(username)}&pwd={HttpUtility.UrlEncode(pwd)}&sign=&opendev={HttpUtility.UrlEncode(opendev)}";

    private static void TakeAccount(string reply)
    {
        if (reply == "0")
        {
            Log.Info("用户名或密码不正确");
            ExchangeFailed("帐号或密码错误");
            return;
        }

        // The first part is not used: 1,abc,U7 gives the token abc and the user code U7. Fewer
        // than three parts count as a failure.
        if (reply.Split(',') is not [_, var secret, var code, ..])
        {
            ExchangeFailed("连接服务器失败");
            return;
        }

        // Read before it is cleared, and only after both checks above, because ExchangeFailed
        // needs the flag as well.
        var isRefreshed = GM.SwitchAccountDontRelogin;
        GM.SwitchAccountDontRelogin = false;
        UUPack.T_UserCode = code;
        UUPack.T_Token = secret;
        if (!isRefreshed) loginSec(code, secret);
    }

    private static void ExchangeFailed(string why)
    {
        var wasRefresh = GM.SwitchAccountDontRelogin;
        GM.SwitchAccountDontRelogin = false;
        // A failed renewal raises no error and keeps the earlier T_UserCode and T_Token; only a
        // failed login is reported to the session.
        if (!wasRefresh) Session.Current.Fail(why);
    }
}
