/*
 * Checks how the client remembers accounts and how a player signs on, registers a phone or asks
 * for a code. The constructor sends web requests to a table of answers and points the client at a
 * Peer on this machine, which takes the connection once an account is good. A test changes answers
 * in web, walks through the forms with Tap, Type and Press, and waits with server.Until for a
 * bubble or a page. Accounts that a test needs beforehand go into KnownAccounts before OpenLogin.
 */
using System.Text;
using Orvane.Engine;
using Orvane.Game.Tests.Net;
using Orvane.Protocol;

namespace Orvane.Game.Tests.Startup;

/// <summary>The accounts that a device knows, and the forms in which a player names hers.</summary>
public sealed class AccountTests : IDisposable
{
    private const string Phone = "17012345678";
    /// <summary>
    /// The test types this code; the faked web sends out just its hash.
    /// </summary>
    private const string Code = "204600";

    private readonly Peer server = new();
    /// <summary>
    /// Answers by path. A path that is missing or holds null gets no answer, as if the line were
    /// dead.
    /// </summary>
    private readonly Dictionary<string, string?> web = [];
    private readonly List<string> asked = [];

    /// <summary>
    /// Runs anew before every test, as xUnit makes an instance for each, so changed answers don't
    /// reach the next one.
    /// </summary>
    public AccountTests()
    {
        Types.Register(typeof(GM).Assembly);
        ServerSettings.Current = new ServerSettings { Account = "http://127.0.0.1:1", Notice = "http://notice", Resources = "http://resources" };
        WebRequest.Table = address =>
        {
            asked.Add(address);
            // AbsolutePath leaves out the query, so one answer serves whatever names and passwords
            // are sent; asked keeps the full address for tests that look at these.
            return web.GetValueOrDefault(new Uri(address).AbsolutePath) is { } text ? Encoding.UTF8.GetBytes(text) : null;
        };
        GM.skipVersionCheck = true;
        web["/Login.aspx"] = "0,token,code";
        // The list of servers names the port of the Peer, which is how the client finds it after
        // the sign-on.
        web["/VersionNew.aspx"] = $$"""{"Version":"1.0.1","Servers":[{"ServerAddr":"127.0.0.1","ServerPort":"{{server.Port}}","Status":1}]}""";
        // The client gets the hash of code and salt and compares it with what is typed, so this
        // has to be built in the same way, in small letters.
        web["/SmsCode.aspx"] = Digest.MD5(Code + ServerSettings.Keys.AccountSalt).ToLowerInvariant();
    }

    /// <summary>
    /// An error in the log fails any test here, even one whose own checks have passed.
    /// </summary>
    public void Dispose()
    {
        server.Dispose();
        Assert.DoesNotContain(server.Lines, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void A_new_account_joins_those_before_it()
    {
        Assert.True(KnownAccounts.Join("player123456", "", "first"));
        KnownAccounts.Use("wanderer", "secret1");
        // Joining a known account returns false but still takes over the new token, and its place
        // in the list stays the same.
        Assert.False(KnownAccounts.Join("player123456", "", "second"));
        Assert.Equal(["wanderer", "player123456"], KnownAccounts.Names);
        // The saved password is still the one from Use; Join has not touched it.
        Assert.Equal(("second", "secret1"), (KnownAccounts.TokenOf("player123456"), ViewUtil.getLoginCacheByStr(Config.ReadOnly_passwordCache)));

        // Another world hears neither names nor passwords, and leaves the title of this one as it is.
        Config.PersistentData_playerName.Set("阿一");
        GameManager.IsLogout = false;
        // What is remembered is kept apart by world. The name and the logout mark are now changed
        // in the other world, to show at the end that this one kept its own.
        ServerSettings.Current = ServerSettings.Current with { World = "far." };
        Config.PersistentData_playerName.Set("暂未创建角色");
        GameManager.IsLogout = true;
        Assert.Empty(KnownAccounts.Names);
        Assert.Equal("", KnownAccounts.PasswordOf("wanderer") + KnownAccounts.TokenOf("player123456"));
        KnownAccounts.Use("stranger", "secret2");
        // Back in the first world, the "stranger" used elsewhere must not turn up in the list.
        ServerSettings.Current = ServerSettings.Current with { World = "" };
        Assert.Equal(["wanderer", "player123456"], KnownAccounts.Names);
        Assert.Equal(("阿一", false), (Config.PersistentData_playerName.Get(), GameManager.IsLogout));
    }

    [Fact]
    public void The_first_account_keeps_its_row_however_many_are_used_after_it()
    {
        KnownAccounts.Join("player123456", "", "opens");
        for (var i = 1; i <= 6; i++) KnownAccounts.Use($"wanderer{i}", "secret1");
        OpenLogin();
        // Seven accounts are known and five are shown: the four used last, newest first, and then
        // the one that was joined.
        Assert.Equal(["wanderer6", "wanderer5", "wanderer4", "wanderer3", "player123456"], Scene.Find<TavroLogin>()!.Others!.Options);
    }

    [Fact]
    public void A_password_that_an_old_game_kept_in_clear_is_read_and_lies_open_no_more()
    {
        KnownAccounts.Note(Config.ReadOnly_userNameCache, "wanderer");
        KnownAccounts.Note(Config.ReadOnly_passwordCache, "moonlight");
        // The first reading replaces the clear text by a protected one, and the second has to get
        // the password back out of that.
        for (var i = 0; i < 2; i++) Assert.Equal("moonlight", KnownAccounts.PasswordOf("wanderer"));
        Assert.StartsWith("protected:", KnownAccounts.Note(Config.ReadOnly_passwordCache), StringComparison.Ordinal);
        Assert.DoesNotContain("moonlight", File.ReadAllText(Path.Combine(Folders.Persistent, "cache", "login")), StringComparison.Ordinal);
    }

    [Fact]
    public void The_worlds_own_account_needs_no_password()
    {
        KnownAccounts.Join("player123456", "", "opens");
        Config.PersistentData_platformName.Set(LoginMediator.DefalutplatformName);
        // Not logged out, so a tap on the title signs on directly and no form appears.
        GameManager.IsLogout = false;
        ShowTitle();
        Tap("area");
        server.Accept();
        // The token "opens" stands in the place of the password, and the account works with an
        // empty password of its own.
        Assert.Contains(asked, static address => address.Contains("/Login.aspx?username=player123456&pwd=opens&sign=&", StringComparison.Ordinal));
        Assert.Equal("opens", KnownAccounts.TokenOf("player123456"));
    }

    [Fact]
    public void The_keys_lead_through_a_form()
    {
        KnownAccounts.Use("wanderer", "secret1");
        KnownAccounts.Use("traveller", "secret2");
        OpenLogin();
        var page = Scene.Find<TavroLogin>()!;
        Assert.Equal(("traveller", "secret2"), (page.Account, page.Password));
        // Choosing another account fills in its password too, not just its name.
        page.Others!.Index = 1;
        Assert.Equal(("wanderer", "secret1"), (page.Account, page.Password));

        (page.Input_Account.Value, page.Input_Password.Value) = ("", "");
        page.Input_Account.Select();
        Type("stranger");
        // Tab has to carry the focus to the password; otherwise "secret3" would be added to the
        // name.
        Press(Key.Tab);
        Type("secret3");
        Assert.Equal(("stranger", "secret3"), (page.Account, page.Password));
        Assert.True(page.Input_Password.IsPassword);
        Tap("eye");
        Assert.False(page.Input_Password.IsPassword);
        page.Input_Password.Select();
        // Enter in the password field sends the form; no button is tapped.
        Press(Key.Enter);
        server.Accept();
        Assert.Equal(["stranger", "traveller", "wanderer"], KnownAccounts.Names);
    }

    /// <summary>
    /// The first five rows would get a good answer from the web, so their messages come from the
    /// checks in the form. The others differ in the answer alone: 0 is a failure, -1 an account
    /// that exists, 1 success, and anything else is unknown.
    /// </summary>
    [Theory]
    [InlineData("16012345678", "secret1", Code, "1", "不是一个有效的手机号")]
    [InlineData(Phone, "short", Code, "1", "密码位数应为6～15位")]
    [InlineData(Phone, "secret-1", Code, "1", "密码包含特殊字符")]
    [InlineData(Phone, "secret1", "20460", "1", "验证码错误")]
    [InlineData(Phone, "secret1", "204601", "1", "验证码错误")]
    [InlineData(Phone, "secret1", Code, "0", "注册失败")]
    [InlineData(Phone, "secret1", Code, "-1", "账号已存在")]
    [InlineData(Phone, "secret1", Code, "busy", "未知错误")]
    [InlineData(Phone, "secret1", Code, "1", "注册成功")]
    public void A_phone_is_registered_with_its_code(string phone, string password, string code, string? answer, string message)
    {
        var page = Register(phone, password, code, answer, message);
        if (message == "注册成功") server.Accept();
        else server.Until(() => page is { Interactive: true, Input_PhoneNumber.IsEnabled: true });
    }

    // The account is there, though nobody has told her so. She may ask for another code, or try the old one again.
    [Theory]
    [InlineData("BTN_GainVertificationCode")]
    [InlineData("BTN_Register")]
    public void A_phone_whose_registration_got_no_answer_is_signed_on_at_the_next_try(string button)
    {
        // With sign-on dead as well, the client can't find out that the registration went through,
        // and has to say so.
        web["/Login.aspx"] = null;
        var page = Register(Phone, "secret1", Code, null, "未知错误");
        server.Until(() => page is { Interactive: true, Input_PhoneNumber.IsEnabled: true });
        server.Run.Step(1);

        (web["/Login.aspx"], web["/SmsCode.aspx"], web["/Register.aspx"]) = ("0,token,code", "-1", "0");
        // The web now refuses both a code and a registration. Either button can succeed just
        // because the client tries to sign on with what she typed before.
        Tap(button);
        server.Accept();
        Assert.Contains("注册成功", server.Bubbles);
        Assert.DoesNotContain("该手机号已被注册", server.Bubbles);
    }

    [Fact]
    public void A_registration_that_only_lost_its_answer_signs_her_on()
    {
        // The registration gets no answer, but the sign-on is answered as usual, and that proves
        // the account exists.
        Register(Phone, "secret1", Code, null, "注册成功");
        server.Accept();
    }

    /// <summary>
    /// An answer of -1 means a taken number just when registering. For a forgotten password it is a
    /// code that was not sent, like 0 or silence.
    /// </summary>
    [Theory]
    [InlineData(true, "-1", "该手机号已被注册")]
    [InlineData(false, "-1", "验证码没有发出，请重试")]
    [InlineData(false, "0", "验证码没有发出，请重试")]
    [InlineData(false, null, "验证码没有发出，请重试")]
    public void A_code_that_was_not_sent_can_be_asked_for_again(bool isNew, string? answer, string message)
    {
        (web["/SmsCode.aspx"], web["/Login.aspx"]) = (answer, "401");
        PhonePage page = isNew ? OpenPhone<PhoneRegister>("BTN_Register") : OpenPhone<PhoneRetrieve>("BTN_RetrievePassword");
        page.Input_PhoneNumber.Value = Phone;
        Tap("BTN_GainVertificationCode");
        server.Until(() => server.Bubbles.Contains(message));
        // The button is free again with its first caption, so no countdown holds her up after a
        // failure.
        Assert.Equal((true, PhonePage.DefaultGainVertificationCodeTip), (page.BTN_GainVertificationCode.IsEnabled, page.Lable_GainVertificationCode.Text));
    }

    [Fact]
    public void Phones_are_no_way_into_a_world_elsewhere()
    {
        // An account server that is not on this machine. The login form still opens, but without
        // its two ways to the phone pages.
        ServerSettings.Current = ServerSettings.Current with { Account = "http://192.0.2.1:17080" };
        OpenLogin();
        Assert.Null(Scene.Find("BTN_RetrievePassword"));
        Assert.Null(Scene.Find("BTN_Register"));
    }

    private PhoneRegister Register(string phone, string password, string code, string? answer, string message)
    {
        web["/Register.aspx"] = answer;
        var page = OpenPhone<PhoneRegister>("BTN_Register");
        // The code is asked for with the good number, whichever number is being tested, because
        // the form has to get past this step first.
        page.Input_PhoneNumber.Value = Phone;
        Tap("BTN_GainVertificationCode");
        server.Until(() => server.Bubbles.Contains("验证码已发送"));
        // Once a code is sent, the button is locked and counts down from 60 seconds.
        Assert.Equal((false, "60s"), (page.BTN_GainVertificationCode.IsEnabled, page.Lable_GainVertificationCode.Text));

        (page.Input_PhoneNumber.Value, page.Input_Password.Value, page.Input_VertificationCode.Value) = (phone, password, code);
        Tap("BTN_Register");
        server.Until(() => server.Bubbles.Contains(message));
        return page;
    }

    private void ShowTitle()
    {
        Scene.Load(Config.SceneName.Login);
        server.Until(static () => Title.IsOpen);
    }

    private void OpenLogin()
    {
        // Makes the tap on the title open the form; without it a remembered account could be
        // signed on at once.
        GameManager.IsLogout = true;
        ShowTitle();
        Tap("area");
        // The page can be found before it takes input, so both the page and its field have to be
        // ready.
        server.Until(static () => Scene.Find<TavroLogin>() is { Interactive: true, Input_Account.IsEnabled: true });
        server.Run.Step(1);
    }

    private T OpenPhone<T>(string button) where T : PhonePage
    {
        OpenLogin();
        Tap(button);
        server.Until(static () => Scene.Find<T>() is { Interactive: true, Input_PhoneNumber.IsEnabled: true });
        server.Run.Step(1);
        return Scene.Find<T>()!;
    }

    /// <summary>
    /// Press and release need a step each, or the game would not see them as two events.
    /// </summary>
    private void Tap(string name)
    {
        Hand.Down(name);
        server.Run.Step();
        Hand.Up();
        server.Run.Step();
    }

    private void Type(string text)
    {
        Hand.Type(text);
        server.Run.Step();
    }

    private void Press(Key key)
    {
        Hand.Press(key);
        server.Run.Step();
    }
}
