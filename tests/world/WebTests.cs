/*
 * Speaks to the world's web side as a client does and checks its short answers, such as
 * "0,token,code" or an error number. Sign makes the digest of a password and the signature over
 * it; Register and Login build their addresses from these. The salts are read from the running
 * world, so the signatures match its keys. Some tests carry the token from a login on to a Caller,
 * to see that the game port honours it.
 */
using System.Net;
using System.Text.Json;

namespace Orvane.World.Tests;

/// <summary>Accounts, notices and resources.</summary>
public sealed class WebTests : IDisposable
{
    private const string Password = "一把钥匙";

    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Null marks a text that must be refused with a FormatException. A bare name gets http and
    /// port 17080, a port that is given stays, a slash at the end goes, and a full https address
    /// keeps its path and gets no port.
    /// </summary>
    [Theory]
    [InlineData("http://192.168.1.5:17080/", "http://192.168.1.5:17080")]
    [InlineData("192.168.1.5:17080", "http://192.168.1.5:17080")]
    [InlineData("garden", "http://garden:17080")]
    [InlineData("garden:80", "http://garden:80")]
    [InlineData("https://garden.example/world", "https://garden.example/world")]
    [InlineData("", null)]
    [InlineData("--debug now", null)]
    [InlineData("ftp://garden", null)]
    public void The_address_of_a_world_is_taken_as_it_is_meant(string text, string? address)
    {
        if (address is null) Assert.Throws<FormatException>(() => WorldDoors.AddressOf(text));
        else Assert.Equal(address, WorldDoors.AddressOf(text));
    }

    /// <summary>
    /// "1" means created, "0" a name of the wrong form, "-1" a name that is taken and "-2" a mail
    /// that is taken. Case makes no new name: KNOWN_ONE meets known_one. A phone number needs
    /// eleven digits; ten are refused.
    /// </summary>
    [Theory]
    [InlineData("wanderer", "", false, "1")]
    [InlineData("Wanderer2", "a@b.c", false, "1")]
    [InlineData("short", "", false, "0")]
    [InlineData("1wanderer", "", false, "0")]
    [InlineData("wan derer", "", false, "0")]
    [InlineData("13800000000", "", true, "1")]
    [InlineData("1380000000", "", true, "0")]
    [InlineData("KNOWN_ONE", "", false, "-1")]
    [InlineData("wanderer", "known@one.de", false, "-2")]
    public void An_account_needs_a_good_name(string name, string mail, bool isPhone, string answer)
    {
        Assert.Equal("1", Register("known_one", "known@one.de"));
        Assert.Equal(answer, Register(name, mail, isPhone));
    }

    [Fact]
    public void A_login_needs_the_right_password_and_sign_and_not_too_many_tries()
    {
        Register("wanderer");
        Assert.Matches("^0,old-[0-9a-f]{64},QV100001$", Login("wanderer", Password));
        Assert.Equal("404", Login("nobody", Password));
        // The password is right but the signature is made with another salt, which gives 406. A
        // wrong password gives 401 and an unknown name 404.
        Assert.Equal("406", Login("wanderer", Password, salt: "guessed"));
        for (var i = 0; i < 5; i++) Assert.Equal("401", Login("wanderer", $"guess {i}"));
        // After five wrong guesses even the right password is turned away, with the same 406 as a
        // bad signature.
        Assert.Equal("406", Login("wanderer", Password));

        // The wait is measured by Uptime, not by the calendar, so moving world.Now would not end
        // it.
        world.Uptime += 60;
        Assert.StartsWith("0,", Login("wanderer", Password));
    }

    [Fact]
    public void A_token_opens_its_account_and_no_other_until_it_ends()
    {
        Register("wanderer");
        var opened = Login("wanderer", Password).Split(',');
        using var caller = new Caller(() => world.Host.GamePort, opened[1], opened[2]);
        caller.Enter();
        // The pairs are a good token with another account's code, an unknown token with a good
        // code, nothing at all, and the good token in capitals, as its case counts.
        foreach (var (token, code) in new[] { (opened[1], "QV100002"), (new string('0', 64), opened[2]), ("", ""), (opened[1].ToUpperInvariant(), opened[2]) })
        {
            using var thief = new Caller(() => world.Host.GamePort, token, code);
            Assert.Equal(1, thief.Ask(new LogonRQ()).ErrorCode);
            // A request other than a logon must be refused too, so that nobody gets in by leaving
            // the logon out.
            Assert.Equal(1, thief.Ask(new LevelUpRQ()).ErrorCode);
        }

        // After 31 days without a logon the token is over, even on a connection that is still
        // open.
        world.Now += TimeSpan.FromDays(31);
        Assert.Equal(1, caller.Ask(new LogonRQ()).ErrorCode);
    }

    [Fact]
    public void Whoever_plays_now_and_then_can_always_be_signed_on_by_her_device()
    {
        Register("wanderer");
        var (pwd, sign) = Sign("wanderer", Password);
        // The answer has two parts joined by an underscore; the second is the token for signing on
        // by device.
        var given = world.Get($"/channel/token?username=wanderer&pwd={pwd}&sign={sign}").Split('_')[1];
        var opened = Login("wanderer", Password).Split(',');
        using var caller = new Caller(() => world.Host.GamePort, opened[1], opened[2]);
        for (var visit = 0; visit < 3; visit++)
        {
            // Three visits make sixty days, more than the 31 after which an unused token has
            // ended. Each Enter must therefore prolong the login token, and the device's token has
            // to last as well.
            world.Now += TimeSpan.FromDays(20);
            caller.Enter();
        }

        Assert.StartsWith("0,", world.Get($"/login.aspx?username=1000001&pwd={given}&sign=&opendev=baidu"));
    }

    [Fact]
    public void Another_service_signs_on_with_the_token_it_was_given()
    {
        Register("wanderer");
        var (pwd, sign) = Sign("wanderer", Password);
        var given = world.Get($"/channel/token?username=wanderer&pwd={pwd}&sign={sign}").Split('_');

        Assert.Equal(2, given.Length);
        Assert.Matches("^0,old-[0-9a-f]{64},QV100001$", world.Get($"/login.aspx?username=1000001&pwd={given[1]}&sign=&opendev=baidu"));
        // A token from an ordinary login doesn't serve here, though it belongs to the same
        // account. The two kinds must not be mixed up.
        Assert.Equal("0", world.Get($"/login.aspx?username=1000001&pwd={Login("wanderer", Password).Split(',')[1]}&sign=&opendev=baidu"));
        Assert.Equal("0", world.Get("/login.aspx?username=wanderer&pwd=&sign=&opendev=baidu"));
    }

    [Fact]
    public void A_forgotten_password_is_changed_with_the_code_that_was_shown()
    {
        var (pwd, sign) = Sign("13800000000", Password);
        // Without a code from SmsCode a phone number can't be registered. Register fetches one
        // first, so the next line succeeds.
        Assert.Equal("0", world.Get($"/Register.aspx?username=13800000000&pwd={pwd}&email=&sign={sign}&isphone=1"));
        Assert.Equal("1", Register("13800000000", isPhone: true));
        // The number has an account now, so a code is refused unless change=1 says what it is for.
        Assert.Equal("-1", world.Get("/SmsCode.aspx?phone=13800000000"));
        // Registering has shown a code already. It must go, or Assert.Single would find two.
        world.Codes.Clear();
        var digest = world.Get("/SmsCode.aspx?phone=13800000000&change=1");
        var (phone, code) = Assert.Single(world.Codes);
        // The code itself goes to the phone; the web answer is its salted digest, which is what
        // comes back as proof.
        Assert.Equal(("13800000000", digest), (phone, Digest.MD5(code + world.Keys.AccountSalt)));

        // A number without an account looks the same from outside, but nobody is shown a code.
        Assert.Equal(32, world.Get("/SmsCode.aspx?phone=13900000000&change=1").Length);
        Assert.Single(world.Codes);

        var change = $"/ChangePwd.aspx?phone=13800000000&pwd={Sign("", "new").Password}&code=";
        // A wrong code changes nothing and doesn't use up the right one. The right one works once:
        // the second try gets "0".
        Assert.Equal("0", world.Get(change + new string('0', 32)));
        Assert.Equal("1", world.Get(change + digest.ToLowerInvariant()));
        Assert.Equal("0", world.Get(change + digest.ToLowerInvariant()));
        Assert.Equal("401", Login("13800000000", Password));
        Assert.StartsWith("0,", Login("13800000000", "new"));
    }

    [Fact]
    public void Resources_and_notices_have_the_form_that_the_client_reads()
    {
        Assert.Equal("30", JsonDocument.Parse(world.Get("/qvgame/version.txt?123")).RootElement.GetProperty("tavro_res").GetString());
        Assert.EndsWith("totalSize:0|", world.Get("/qvgame/Android_30/versionInfo.txt"), StringComparison.Ordinal);
        Assert.Equal("{}", world.Get("/notice/start"));
        Assert.Equal(5, JsonDocument.Parse(world.Get("/notice/gamelist?server_code=test&partner=tavro")).RootElement.GetProperty("datas").GetArrayLength());

        string Report(string sign) => $$"""{"pid":"100001","logTime":"2020-03-02 12:00:00","key":"{{world.Keys.LogKey}}","sign":"{{sign}}"}""";
        // The number and the time are joined with nothing between them, then the salt. The inner
        // digest must be in small letters before it is hashed again, while the final one stays in
        // capitals: in small letters it is refused below.
        var right = Digest.MD5(Digest.MD5("1000012020-03-02 12:00:00" + world.Keys.LogSalt).ToLowerInvariant());
        Assert.Equal((HttpStatusCode.OK, "1"), Post(Report(right)));
        Assert.Equal(HttpStatusCode.BadRequest, Post(Report(right.ToLowerInvariant())).Item1);
        // Valid JSON that isn't an object has to end as a bad request too.
        Assert.Equal(HttpStatusCode.BadRequest, Post("[]").Item1);

        (HttpStatusCode, string) Post(string text) => world.Send(new HttpRequestMessage(HttpMethod.Post, "/battlelog/add") { Content = new StringContent(text) });
    }

    [Theory]
    [InlineData("/qvgame/../orvane.json")]
    [InlineData("/qvgame/%2e%2e/orvane.json")]
    [InlineData("/qvgame/..%2forvane.json")]
    [InlineData("/qvgame/link/orvane.json")]
    [InlineData("/qvgame/Android/newsbg_version/../../x.zip")]
    [InlineData("/world.db")]
    public void No_address_leads_out_of_the_resources(string path)
    {
        Directory.CreateDirectory(Path.Combine(world.Folder, "qvgame"));
        // The link leads from inside the resources back to the world's folder, so a path can leave
        // them without any dots. It has to be resolved before the world decides.
        Directory.CreateSymbolicLink(Path.Combine(world.Folder, "qvgame", "link"), world.Folder);

        var answer = world.Send(new HttpRequestMessage(HttpMethod.Get, path));

        Assert.Equal(HttpStatusCode.NotFound, answer.Status);
    }

    [Fact]
    public void Pages_in_a_browser_are_sent_away()
    {
        var foreign = new HttpRequestMessage(HttpMethod.Get, "/notice/start") { Headers = { Host = "evil.example" } };
        var page = new HttpRequestMessage(HttpMethod.Get, "/notice/start");
        // An Origin header is enough to be refused, even one that names the local machine. The
        // other request is refused for its foreign Host.
        page.Headers.Add("Origin", "http://127.0.0.1");
        Assert.Equal(HttpStatusCode.Forbidden, world.Send(foreign).Status);
        Assert.Equal(HttpStatusCode.Forbidden, world.Send(page).Status);
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, world.Send(new HttpRequestMessage(HttpMethod.Post, "/battlelog/add") { Content = new StringContent(new string('x', 70_000)) }).Status);
    }

    /// <summary>
    /// The digest is sent in place of the password, in small letters, and the signature covers
    /// name, digest and salt in that order. Passing a salt makes a signature that the world won't
    /// accept.
    /// </summary>
    private (string Password, string Sign) Sign(string name, string password, string? salt = null)
    {
        var digest = Digest.MD5(password).ToLowerInvariant();
        return (digest, Digest.MD5(name + digest + (salt ?? world.Keys.AccountSalt)));
    }

    /// <summary>
    /// For a phone a code is fetched first, and the digest that comes back is sent in small
    /// letters. The name is escaped for the address but signed as it is, so "wan derer" fails for
    /// its space and not for its signature.
    /// </summary>
    private string Register(string name, string mail = "", bool isPhone = false)
    {
        var (password, sign) = Sign(name, Password);
        var phone = isPhone ? $"&isphone=1&code={world.Get($"/SmsCode.aspx?phone={name}").ToLowerInvariant()}" : "";
        return world.Get($"/Register.aspx?username={Uri.EscapeDataString(name)}&pwd={password}&email={mail}&sign={sign}{phone}");
    }

    private string Login(string name, string typed, string? salt = null)
    {
        var (password, sign) = Sign(name, typed, salt);
        return world.Get($"/Login.aspx?username={name}&pwd={password}&sign={sign}&opendev=qv");
    }
}
