using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Orvane.World;

/// <summary>
/// Signs players on to their accounts. A code for a forgotten password is handed out to whoever asks, in the very form that changes it:
/// harmless as long as only this machine can ask. So nobody else may, even if the world is open to a network.
/// </summary>
/// <param name="showCode">Shows the player a phone's code. There are no text messages.</param>
internal sealed partial class AccountServer(Accounts accounts, WorkLoop loop, SharedKeys keys, WorldSettings settings, WorldClock clock, Action<string, string> showCode)
{
    private const string WrongPassword = "401";
    private const string NoAccount = "404";
    private const string Refused = "406";
    private const string Done = "1";
    private const string No = "0";
    private const string NameTaken = "-1";
    private const string MailTaken = "-2";

    private readonly ConcurrentDictionary<int, Queue<double>> wrongTries = new();
    private readonly PhoneCodes codes = new(clock, settings.CodeLife);

    public Dictionary<string, WebAnswer> Answers(Func<string, string> version) => new()
    {
        ["/Login.aspx"] = Login,
        ["/login.aspx"] = Login,
        ["/Register.aspx"] = Register,
        ["/SmsCode.aspx"] = SendCode,
        ["/ChangePwd.aspx"] = ChangePassword,
        ["/channel/token"] = IssueChannelToken,
        ["/forget"] = static _ => Task.FromResult<string?>("用手机号注册的账号：在运行《奥林之夜》的电脑上打开游戏，从登录页的“忘记密码？”重设密码，验证码会显示在游戏窗口里。\n其他账号的密码无法找回。"),
        ["/VersionNew.aspx"] = request => Task.FromResult<string?>(version(request.Host.Host)),
    };

    [GeneratedRegex("^[A-Za-z][A-Za-z0-9_]{5,19}$")]
    private static partial Regex AccountName { get; }

    [GeneratedRegex("^[0-9]{11}$")]
    private static partial Regex Phone { get; }

    [GeneratedRegex("^[0-9a-f]{32}$")]
    private static partial Regex PasswordDigest { get; }

    private static bool IsFromHere(HttpRequest request) => request.HttpContext.Connection.RemoteIpAddress is { } caller && IPAddress.IsLoopback(caller);

    private static string Value(HttpRequest request, string key) => request.Query[key].ToString();

    private async Task<string?> Login(HttpRequest request)
    {
        if (Value(request, "sign").Length > 0)
        {
            var (account, reason) = await CheckPassword(request).ConfigureAwait(false);
            return reason ?? await loop.Ask(() => Open(request, account)).ConfigureAwait(false);
        }

        // A login through another service carries no sign, only the token it was given here.
        var token = Value(request, "pwd").Split('_')[^1];
        return await loop.Ask(() => accounts.OwnerOf(token, isChannel: true) is > 0 and var owner ? Open(request, owner) : No).ConfigureAwait(false);
    }

    private async Task<string?> IssueChannelToken(HttpRequest request)
    {
        var (account, reason) = await CheckPassword(request).ConfigureAwait(false);
        return reason ?? await loop.Ask(() => $"{account}_{accounts.Issue(account, isChannel: true)}").ConfigureAwait(false);
    }

    private string Open(HttpRequest request, int account) =>
        $"0,{accounts.Issue(account, isChannel: false, request.Headers.UserAgent.Count == 0 ? Accounts.OldGame : "")},{Accounts.CodeOf(account)}";

    private async Task<(int Account, string? Reason)> CheckPassword(HttpRequest request)
    {
        var (name, password) = (Value(request, "username"), Value(request, "pwd"));
        if (!IsSigned(request)) return (0, Refused);
        if (await loop.Ask(() => accounts.Find(name)).ConfigureAwait(false) is not var (account, secret)) return (0, NoAccount);

        var tries = wrongTries.GetOrAdd(account, static _ => new Queue<double>());
        lock (tries)
        {
            while (tries.TryPeek(out var oldest) && clock.Uptime >= oldest + 60) tries.Dequeue();
            if (tries.Count >= settings.WrongPasswordsAMinute) return (0, Refused);
        }

        if (Accounts.Matches(password, secret)) return (account, null);

        lock (tries) tries.Enqueue(clock.Uptime);
        return (0, WrongPassword);
    }

    private async Task<string?> Register(HttpRequest request)
    {
        var (name, password, mail) = (Value(request, "username"), Value(request, "pwd"), Value(request, "email"));
        var isPhone = Value(request, "isphone") == "1";
        if (!IsSigned(request) || !(isPhone ? Phone : AccountName).IsMatch(name) || !PasswordDigest.IsMatch(password) || (isPhone && !HasCode(request, name))) return No;

        var secret = accounts.Protect(password);
        return await loop.Ask(() =>
        {
            if (accounts.Find(name) is not null) return NameTaken;
            if (mail.Length > 0 && accounts.HasMail(mail)) return MailTaken;

            accounts.Add(name, secret, mail.Length > 0 ? mail : null);
            return Done;
        }).ConfigureAwait(false);
    }

    private async Task<string?> SendCode(HttpRequest request)
    {
        var phone = Value(request, "phone");
        if (!IsFromHere(request) || !Phone.IsMatch(phone)) return No;

        var isKnown = await loop.Ask(() => accounts.Find(phone) is not null).ConfigureAwait(false);
        var isChange = Value(request, "change") == "1";
        if (isKnown && !isChange) return NameTaken;

        var code = codes.Draw(phone);
        // Nobody learns here which numbers have an account.
        if (isKnown || !isChange) showCode(phone, code);
        return Digest.MD5(code + keys.AccountSalt);
    }

    private async Task<string?> ChangePassword(HttpRequest request)
    {
        var (phone, password) = (Value(request, "phone"), Value(request, "pwd"));
        if (!PasswordDigest.IsMatch(password) || !HasCode(request, phone)) return No;

        var secret = accounts.Protect(password);
        return await loop.Ask(() =>
        {
            if (accounts.Find(phone) is not var (account, _)) return No;

            accounts.SetSecret(account, secret);
            return Done;
        }).ConfigureAwait(false);
    }

    /// <summary>Whoever brings the code has seen it on this machine's screen.</summary>
    private bool HasCode(HttpRequest request, string phone) =>
        IsFromHere(request) && codes.Use(phone, code => IsSame(Value(request, "code"), Digest.MD5(code + keys.AccountSalt).ToLowerInvariant()));

    private bool IsSigned(HttpRequest request) =>
        IsSame(Value(request, "sign"), Digest.MD5(Value(request, "username") + Value(request, "pwd") + keys.AccountSalt));

    private static bool IsSame(string one, string other) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one), Encoding.UTF8.GetBytes(other));
}

/// <summary>Codes shown to the owners of phones: six digits, for some minutes, five tries and one use.</summary>
internal sealed class PhoneCodes(WorldClock clock, TimeSpan life)
{
    private const int Tries = 5;

    private readonly Dictionary<string, Entry> entries = [];

    private sealed record Entry(string Code, double Ends)
    {
        public int Tries { get; set; }
    }

    public string Draw(string phone)
    {
        var code = RandomNumberGenerator.GetString("0123456789", 6);
        lock (entries)
        {
            foreach (var (old, entry) in entries.ToArray())
                if (clock.Uptime > entry.Ends) entries.Remove(old);
            entries[phone] = new Entry(code, clock.Uptime + life.TotalSeconds);
        }

        return code;
    }

    public bool Use(string phone, Func<string, bool> isRight)
    {
        lock (entries)
        {
            if (!entries.TryGetValue(phone, out var entry) || clock.Uptime > entry.Ends || ++entry.Tries > Tries || !isRight(entry.Code)) return false;

            return entries.Remove(phone);
        }
    }
}
