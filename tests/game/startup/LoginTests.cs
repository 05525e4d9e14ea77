/*
 * Drives the client from the title through web login, server list and game logon, with a Peer
 * playing the game server and a dictionary playing the web. Each test sets the answers first,
 * calls ShowTitle, taps, and then lets the Peer accept, reply or hang up. Until steps the client
 * until a condition holds, and the tests then look at the scene, the open page and the bubbles
 * shown to the player. Dispose adds a check to each test: no error may be left among the Peer's
 * lines.
 */
using System.Text;
using Orvane.Engine;
using Orvane.Game.Tests.Net;

namespace Orvane.Game.Tests.Startup;

/// <summary>The road from the tap into the game. Wherever it breaks, the player is told and can try again.</summary>
public sealed class LoginTests : IDisposable
{
    /// <summary>
    /// A good login is "0", then the token, then the user code. A bare "0" is treated as a refusal.
    /// </summary>
    private const string Accepted = "0,token,code";

    private readonly Peer server = new();
    private readonly Dictionary<string, string?> web = [];

    /// <summary>
    /// These settings are static and outlive a test, so they are set anew for each case. The Peer
    /// already exists as a field, which is why its port can go into the server list.
    /// </summary>
    public LoginTests()
    {
        Types.Register(typeof(GM).Assembly);
        ServerSettings.Current = new ServerSettings { Account = "http://account", Notice = "http://notice", Resources = "http://resources", ChannelApplication = "1000001" };
        // Only the path picks the answer; host and query are ignored. A path that is missing or
        // holds null gives null, which stands for a failed request. Keys are case-sensitive, hence
        // both spellings of the login page.
        WebRequest.Table = address => web.GetValueOrDefault(new Uri(address).AbsolutePath) is { } text ? Encoding.UTF8.GetBytes(text) : null;
        GM.skipVersionCheck = true;
        web["/Login.aspx"] = web["/login.aspx"] = Accepted;
        web["/VersionNew.aspx"] = Servers(server.Port);
    }

    public void Dispose()
    {
        server.Dispose();
        // A test that expects an error must clear the lines itself before it ends.
        Assert.DoesNotContain(server.Lines, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>
    /// The web answer alone decides the message. A code without a text of its own, HTML, no answer
    /// and an empty server list all end in the same connection failure. Version "2.0.0" is refused
    /// even without a list, and a listed server with Status 0 counts as not open.
    /// </summary>
    [Theory]
    [InlineData("/Login.aspx", "401", "密码错误")]
    [InlineData("/Login.aspx", "404", "帐号不存在或密码错误")]
    [InlineData("/Login.aspx", "406", "帐号或密码错误")]
    [InlineData("/Login.aspx", "500", "连接服务器失败")]
    [InlineData("/Login.aspx", "<html>busy</html>", "连接服务器失败")]
    [InlineData("/Login.aspx", null, "连接服务器失败")]
    [InlineData("/VersionNew.aspx", null, "连接服务器失败")]
    [InlineData("/VersionNew.aspx", """{"Version":"1.0.1","Servers":[]}""", "连接服务器失败")]
    [InlineData("/VersionNew.aspx", """{"Version":"2.0.0"}""", "游戏版本过低")]
    [InlineData("/VersionNew.aspx", """{"Servers":[{"ServerAddr":"127.0.0.1","ServerPort":"1","Status":0}]}""", "服务器暂未开启")]
    public void A_refused_account_comes_back_to_the_login_page(string path, string? answer, string message)
    {
        var right = web[path];
        web[path] = answer;
        ShowTitle(isKnown: true);
        TapTitle();
        ExpectLoginPage(message);

        // With the right answer back, one tap on the login button must be enough, so the failed
        // try may leave nothing behind that blocks it.
        web[path] = right;
        Tap("BTN_Login");
        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        server.Until(static () => Scene.Name == Config.SceneName.main);
    }

    [Fact]
    public void Whoever_comes_with_the_keys_of_another_world_reads_it()
    {
        // The same 406 gets a longer message once World is set, as the settings may then belong to
        // another world.
        ServerSettings.Current = ServerSettings.Current with { World = "friend." };
        web["/Login.aspx"] = "406";
        ShowTitle(isKnown: true);
        TapTitle();
        ExpectLoginPage("帐号或密码错误，也可能拿错了 orvane.json");
    }

    /// <summary>
    /// "silent" has no branch below: the call is accepted and never answered, so the client has to
    /// time out. "strange" answers with a Result of 7, which must be turned down like a failure.
    /// </summary>
    [Theory]
    [InlineData("before", "与游戏服务器连接失败")]
    [InlineData("silent", "登录超时")]
    [InlineData("during", "与游戏服务器连接失败")]
    [InlineData("refused", "账号已冻结")]
    [InlineData("refused and left", "账号已冻结")]
    [InlineData("strange", "登录失败，请重新登录")]
    [InlineData("after", "与游戏服务器连接失败")]
    public void A_connection_that_breaks_comes_back_to_the_login_page(string moment, string message)
    {
        if (moment == "before") server.Close();
        ShowTitle(isKnown: true);
        TapTitle();
        if (moment != "before") server.Accept();
        switch (moment)
        {
            case "during":
                server.HangUp();
                break;
            case "refused":
                server.Reply(MsgCode.LOGON_RQ, success: false, error: message);
                break;
            case "refused and left":
                // Both arrive before the client's next frame.
                server.Reply(MsgCode.LOGON_RQ, success: false, error: message);
                server.HangUp();
                break;
            case "strange":
                server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = 7 });
                break;
            case "after":
                server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
                // The black blocker shows that the logon was taken and the way into the game has
                // begun. Closing before hanging up leaves nobody listening if the client calls
                // again.
                server.Until(static () => Scene.Find("PureBlackBlocker(Clone)") is not null);
                server.Close();
                server.HangUp();
                break;
        }

        ExpectLoginPage(message);

        // Nothing of the broken try goes on by itself.
        server.Run.Step(15);
        Assert.Equal([message], server.Bubbles);
        Assert.Equal(Config.SceneName.Login, Scene.Name);
        // Where the Peer was closed it cannot be asked for callers, so those two moments are left
        // out.
        Assert.False(moment != "before" && moment != "after" && server.HasCaller);
    }

    /// <summary>
    /// In the game a lost connection is tried again for a while and then leads to the title; from
    /// the title a single failed try leads to the login page.
    /// </summary>
    [Theory]
    [InlineData("is silent", false)]
    [InlineData("hangs up", false)]
    [InlineData("refuses", false)]
    [InlineData("sends rubbish", false)]
    [InlineData("is silent", true)]
    [InlineData("hangs up", true)]
    [InlineData("refuses", true)]
    [InlineData("sends rubbish", true)]
    [InlineData("hangs up after each logon", true)]
    public void A_server_that_does_not_let_her_in_leads_back_to_the_title(string manner, bool isInGame)
    {
        ShowTitle(isKnown: true);
        if (isInGame)
        {
            TapTitle();
            server.Accept();
            server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
            server.Until(static () => Session.Current.State == SessionState.Playing);
            server.Run.Step(12);
        }

        if (manner == "refuses") server.Close();
        if (isInGame) server.HangUp();
        else TapTitle();
        var (began, callers) = (Clock.Uptime, 0);
        // The condition also does the server's work: whoever calls between two steps is counted
        // and treated in the given manner, until the first bubble shows that the client has given
        // up.
        server.Until(() =>
        {
            if (manner != "refuses" && server.HasCaller)
            {
                callers++;
                Receive(manner);
            }

            return server.Bubbles.Count > 0;
        });

        // Her world may only be starting again.
        Assert.InRange(Clock.Uptime - began, 0, isInGame ? 35 : 15);
        // From the title one call at most is allowed; in the game up to 16, even if each logon
        // succeeds before the line drops. Without this bound a client could reconnect forever.
        Assert.InRange(callers, 0, isInGame ? 16 : 1);
        server.Run.Step(15);
        Assert.Single(server.Bubbles);
        Assert.True(isInGame ? Title.IsOpen : Scene.Find<TavroLogin>() is { Interactive: true });
        Assert.Null(Scene.Find("ReconnectPop(Clone)"));
        Assert.False(manner != "refuses" && server.HasCaller);
    }

    [Fact]
    public void Rules_that_nobody_can_read_are_told_and_lead_back_to_the_login_page()
    {
        ShowTitle(isKnown: true);
        // The unreadable rules must lie in the folder before the tap, since they are read on the
        // way into the game.
        var bundle = Directory.CreateDirectory($"{GM.basePath}/{GM.sysPlatform}/config").FullName + "/gamerule.assetbundle";
        File.WriteAllBytes(bundle, Title.Bundle("GameRule.txt", "{ \"Conf_knights\": 7 }"));
        TapTitle();
        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        ExpectLoginPage("游戏数据读取失败");
        Assert.Single(server.Lines, static line => line.StartsWith("Error", StringComparison.Ordinal));
        // The one expected error would otherwise fail the check in Dispose.
        server.Lines.Clear();
    }

    [Fact]
    public void A_server_that_comes_back_finds_the_player_where_she_was()
    {
        ShowTitle(isKnown: true);
        TapTitle();
        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        server.Until(static () => Session.Current.State == SessionState.Playing);
        server.HangUp();
        // Twelve calls are greeted and dropped without a logon answer. The next one is let in, and
        // she must be back in the main scene with no bubble and no reconnect window.
        for (var i = 0; i < 12; i++)
        {
            server.Greet();
            server.HangUp();
        }

        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        server.Until(static () => Session.Current.State == SessionState.Playing);
        Assert.Equal(Config.SceneName.main, Scene.Name);
        Assert.Null(Scene.Find("ReconnectPop(Clone)"));
        Assert.Empty(server.Bubbles);
    }

    [Fact]
    public void A_closed_game_server_says_so_in_a_dialog()
    {
        ShowTitle(isKnown: true);
        TapTitle();
        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, success: false, errorCode: Response.ServerClosed);
        server.Until(static () => Title.Message == "服务器暂未开启");
        server.Run.Step(1);
        Tap("Btn");
        server.Run.Step(1);
        Assert.Null(Title.Message);
        Assert.True(Scene.Find<TavroLogin>() is { Interactive: true });
        Assert.Empty(server.Bubbles);

        // In the game the same dialog leads back to the title.
        Tap("BTN_Login");
        server.Accept();
        server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        server.Until(static () => Scene.Name == Config.SceneName.main);
        server.Run.Step(3);
        new NoticeRQ().Send();
        // Other requests may come ahead of the notice; they are read and dropped until it turns
        // up.
        server.Until(() => server.Read().Code == MsgCode.NOTICE_RQ);
        server.Reply(MsgCode.NOTICE_RQ, success: false, errorCode: Response.ServerClosed);
        server.Until(static () => Title.Message == "服务器暂未开启");
        Tap("Btn");
        server.Until(static () => Title.IsOpen);
    }

    [Fact]
    public void Who_logs_out_comes_back_by_the_login_page()
    {
        ShowTitle(isKnown: true);
        TapTitle();
        // The first round logs on straight from the title with the stored account. After a logout
        // the tap opens the login page instead, so later rounds start from its button. The new
        // name in each round shows that the title does not keep an old one.
        for (var round = 0; round < 3; round++)
        {
            server.Accept();
            server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.LoggedOn, Client = new Client { PlayerId = 5 + round, PlayerName = $"小{round}" } });
            server.Until(static () => Scene.Find<MainUI>() is { Interactive: true });
            server.Run.Step(1);
            server.Manager.CloseManager.Close(OptionFlag.CloseByUser);
            server.Until(static () => Title.IsOpen);
            Assert.Equal($"小{round}", Scene.Find<LoginEnterTip>()!.playerName.Text);
            TapTitle();
            server.Until(static () => Scene.Find<TavroLogin>() is { Interactive: true });
            server.Run.Step(1);
            Tap("BTN_Login");
        }

        Assert.Empty(server.Bubbles);
    }

    [Fact]
    public void An_unknown_player_chooses_what_to_do()
    {
        ShowTitle(isKnown: false);
        TapTitle();
        server.Until(static () => Scene.Find<TavroLogin>() is { Interactive: true });
        Assert.False(Scene.Find<TavroLogin>()!.BTN_Login.IsEnabled);

        // The back key leads to the title, and the next tap back to the same page.
        server.Run.Step(1);
        Hand.Press(Key.Escape);
        server.Until(static () => Title.IsOpen);
        server.Run.Step(1);
        TapTitle();
        server.Run.Step(1);
        Assert.True(Scene.Find<LoginUI>() is { Interactive: true });

        Tap("BTN_OtherWayToLogin");
        server.Until(static () => Scene.Find<TavroRegister>() is { Interactive: true } page && page.Input_Account.IsEnabled);
        var register = Scene.Find<TavroRegister>()!;
        // The space is dropped on the way: "wan derer" is stored as "wanderer", as the last check
        // shows.
        register.Input_Account.Value = "wan derer";
        register.Input_Password.Value = register.Input_Password_Confirm.Value = "secret1";
        Assert.True(register.BTN_Register.IsEnabled);
        // "-1" means the account is taken and must leave the page usable; "1" lets the same input
        // go on to the game server.
        web["/Register.aspx"] = "-1";
        Tap("BTN_Register");
        server.Until(() => server.Bubbles.Contains("账号已存在") && Scene.Find<TavroRegister>() is { Interactive: true });
        web["/Register.aspx"] = "1";
        server.Run.Step(1);
        Tap("BTN_Register");
        server.Accept();
        Assert.Equal("wanderer", ViewUtil.getLoginCacheByStr(Config.ReadOnly_userNameCache));
    }

    /// <summary>
    /// After JSON decoding the first text still holds a backslash with n and a slash with n, and
    /// both become line breaks. The second case has its datas as a string that is JSON itself.
    /// Without content, or with an answer of another shape, no notice opens.
    /// </summary>
    [Theory]
    [InlineData("""{"datas":{"content":"一\\n二/n三"}}""", "一\n二\n三")]
    [InlineData("""{"datas":"{\"content\":\"夜\"}"}""", "夜")]
    [InlineData("""{"datas":{}}""", null)]
    [InlineData("[]", null)]
    [InlineData("", null)]
    public void A_notice_is_read_before_the_tap_counts(string answer, string? shown)
    {
        web["/notice/start"] = answer;
        ShowTitle(isKnown: false);
        server.Run.Step(1);
        Assert.Equal(shown, Scene.Find<ASPNoticePop>()?.TX_Content.Text);
        if (shown is not null)
        {
            // While the notice is open the tap must not reach the title beneath it.
            TapTitle();
            Assert.Null(Scene.Find<LoginUI>());
            Tap("BTN_confirm");
            server.Run.Step(1);
        }

        // One that comes after the tap is not shown any more.
        TapTitle();
        GameManager.Instance.GetASPNotice();
        server.Run.Step(1);
        Assert.NotNull(Scene.Find<LoginUI>());
        Assert.Null(Scene.Find<ASPNoticePop>());
    }

    [Fact]
    public void A_store_signs_its_player_on()
    {
        PlatformSDK.platform = PlatformName.baidu;
        var calls = new List<string>();
        var asked = new List<string>();
        PlatformSDK.Channel = (method, _) => calls.Add(method);
        // The earlier table is kept and called from the new one, which only adds the record of
        // addresses.
        var answer = WebRequest.Table!;
        WebRequest.Table = address =>
        {
            asked.Add(address);
            return answer(address);
        };
        ShowTitle(isKnown: false);
        TapTitle();
        Assert.Equal(["login"], calls);

        web["/login.aspx"] = "0";
        // The part before the underscore is the store's user id, the part after it the password:
        // "a&b" is sent as "a%26b" so that it cannot split the query. The username is the
        // ChannelApplication, not the id.
        Runtime.PostTo("PlatformSDK", "platformLoginSuccess", "u 1_a&b");
        server.Until(() => Title.IsOpen);
        Assert.Equal(["帐号或密码错误"], server.Bubbles);
        Assert.Contains("http://account/login.aspx?username=1000001&pwd=a%26b&sign=&opendev=baidu", asked, StringComparer.OrdinalIgnoreCase);

        web["/login.aspx"] = Accepted;
        TapTitle();
        Runtime.PostTo("PlatformSDK", "platformLoginSuccess", "u1_secret");
        server.Accept();
        Assert.Equal(("code", "token", "u1"), (UUPack.T_UserCode, UUPack.T_Token, PlatformSDK.platformUID));

        // The same account again refreshes the login; another one leads back to the title.
        web["/login.aspx"] = "0,newer,code";
        // The user id decides: u1 is the one logged on, so only the token changes and the
        // connection stays; u2 differs, so the connection is dropped.
        Runtime.PostTo("PlatformSDK", "platformSwitchSuccess", "u1_secret");
        server.Until(static () => UUPack.T_Token == "newer");
        Assert.False(GM.SwitchAccountDontRelogin);
        Runtime.PostTo("PlatformSDK", "platformSwitchSuccess", "u2_secret");
        server.Until(static () => !NetCore.NetCoreClient.Connected);
        server.Until(static () => Title.IsOpen);
    }

    /// <summary>
    /// Greets each caller first. "is silent" has no branch and stops there, and "refuses" never
    /// comes here because the Peer is closed.
    /// </summary>
    private void Receive(string manner)
    {
        server.Greet();
        switch (manner)
        {
            case "hangs up":
                server.HangUp();
                break;
            case "sends rubbish":
                server.Send(0xFF, 0xFF, 0xFF, 0xFF, 0, 0);
                break;
            case "hangs up after each logon":
                server.Read();
                server.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
                server.HangUp();
                break;
        }
    }

    private static string Servers(int port) =>
        $$"""{"Version":"1.0.1","Servers":[{"ServerNo":"s1","ServerName":"夜园","ServerAddr":"127.0.0.1","ServerPort":"{{port}}","Status":1}]}""";

    /// <summary>
    /// A known player needs stored name, password and platform and no logout mark, all set before
    /// the scene loads. Otherwise the tap on the title stops at the login page.
    /// </summary>
    private void ShowTitle(bool isKnown)
    {
        if (isKnown)
        {
            ViewUtil.setLoginCache(Config.ReadOnly_userNameCache, "wanderer");
            ViewUtil.setLoginCache(Config.ReadOnly_passwordCache, "secret1");
            Config.PersistentData_platformName.Set(LoginMediator.DefalutplatformName);
            GameManager.IsLogout = false;
        }

        Scene.Load(Config.SceneName.Login);
        server.Until(static () => Title.IsOpen);
    }

    private void TapTitle() => Tap("area");

    /// <summary>
    /// Press and release each get a frame of their own, so that the client sees both.
    /// </summary>
    private void Tap(string name)
    {
        Hand.Down(name);
        server.Run.Step();
        Hand.Up();
        server.Run.Step();
    }

    /// <summary>
    /// Waits for the first bubble, allows exactly one, and then demands a usable page with no
    /// blocker or reconnect window left over it.
    /// </summary>
    private void ExpectLoginPage(string message)
    {
        server.Until(() => server.Bubbles.Count > 0);
        Assert.Equal([message], server.Bubbles);
        server.Run.Step(1);
        Assert.True(Scene.Find<TavroLogin>() is { Interactive: true } page && page.BTN_Login.IsEnabled);
        Assert.Null(Scene.Find("PureBlackBlocker(Clone)"));
        Assert.Null(Scene.Find("ReconnectPop(Clone)"));
    }
}
