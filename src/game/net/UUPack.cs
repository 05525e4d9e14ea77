using System.Text.Json;
using NetCore;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>The newest version and the game servers to choose from.</summary>
public sealed class HTTP_VersionInfo
{
    public string? Version { get; set; }
    public string? AssetBundleVersion { get; set; }
    public List<HTTP_ServerInfo> Servers { get; set; } = [];
}

/// <summary>A game server as the account server lists it.</summary>
public sealed class HTTP_ServerInfo
{
    public string? ServerNo { get; set; }
    public string? ServerName { get; set; }
    public string? ServerAddr { get; set; }
    public string? ServerPort { get; set; }
    public int Status { get; set; }
}

/// <summary>
/// The network's static front: who is playing, the decoded rules and boards, the events of the connection,
/// and the calls of the account server.
/// </summary>
public static class UUPack
{
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public readonly Lock Gate = new();
        public RequestSender Sender;
        public RuleModelVO? Rules;
        public MapInfoVO? Maps;
        public Action<NetCoreStatus>? OnStatus;
        public Action<Response>? OnReply;
        public int Logins;
        public int Versions;
    }

    // ---- who is playing: every request takes these along when it is made. A logout leaves them, the next login replaces them.

    public static string? T_SessionId { get => Sender.SessionId; set => Sender = Sender with { SessionId = value }; }

    public static string? T_UserCode { get => Sender.UserCode; set => Sender = Sender with { UserCode = value }; }

    public static string? T_Token { get => Sender.Token; set => Sender = Sender with { Token = value }; }

    public static string? T_Device { get => Sender.Device; set => Sender = Sender with { Device = value }; }

    private static RequestSender Sender
    {
        get { lock (state.Value.Gate) return state.Value.Sender; }
        set { lock (state.Value.Gate) state.Value.Sender = value; }
    }

    // ---- rules and boards

    /// <summary>The rule tables; none until they are loaded.</summary>
    public static RuleModelVO? RuleData { get => state.Value.Rules; set => state.Value.Rules = value; }

    public static MapInfoVO? MapData { get => state.Value.Maps; set => state.Value.Maps = value; }

    /// <exception cref="ProtocolException">The text holds no rules; the old ones stay.</exception>
    public static void LoadRule(string ruleText) => RuleData = ConfigText.Unpack<RuleModelVO>(ruleText);

    /// <exception cref="ProtocolException">The text holds no boards; the old ones stay.</exception>
    public static void LoadMap(string ruleText) => MapData = ConfigText.Unpack<MapInfoVO>(ruleText);

    // ---- the connection

    /// <summary>Starts the network side, once a run.</summary>
    public static void init(DebugDelegate debug, string device, Action<NetCoreStatus> status, Action<Response> reply)
    {
        SerializerExtension.Debug = debug;
        WWWNet.Debug = debug;
        Request.Sender = static () => Sender;
        Request.SendCallback = OnSending;
        state.Value.OnReply = reply;
        state.Value.OnStatus = status;
        T_Device = device;
        MessageCenter.RegisterHandler(MessageCenter.CONNECT_SUCCESS, ConnectSuccess);
        MessageCenter.RegisterHandler(MessageCenter.CONNECT_FAILED, ConnectError);
        MessageCenter.RegisterHandler(MessageCenter.CONNECT_CLOSED, ConnectClosed);
        MessageCenter.RegisterHandler(MessageCenter.SEND_FAILED, SendError);
        MessageCenter.RegisterHandler(MessageCenter.REV_FAILED, ReceiveError);
        MessageCenter.RegisterHandler(MessageCenter.REV_SUCCESS, MessageReceived);
    }

    public static void OnUpdate() => NetCoreClient.SendHeart();

    public static void OnSending() => Tell(NetCoreStatus.SENDING);

    public static void ConnectSuccess(byte[]? data) => Tell(NetCoreStatus.CONNECT_SUCCESS);

    public static void ConnectError(byte[]? data) => Tell(NetCoreStatus.CONNECT_FAILED);

    public static void ConnectClosed(byte[]? data)
    {
        // From here on there is nothing to close.
        NetCoreClient.End();
        Tell(NetCoreStatus.DIS_CONNECTED);
    }

    public static void SendError(byte[]? data) => Tell(NetCoreStatus.SEND_FAILED);

    public static void ReceiveError(byte[]? data) => Tell(NetCoreStatus.REV_FAILED);

    public static void MessageReceived(byte[]? data)
    {
        try
        {
            if (SerializerExtension.Deserialize<Response>(data) is { } response) state.Value.OnReply?.Invoke(response);
        }
        catch (ProtocolException)
        {
            // The serializer has reported it; the next message is read as usual.
        }
    }

    // ---- the account server

    /// <summary>Signs on to an account. Of two tries only the newer one hears an answer.</summary>
    /// <param name="done">Success, or the server's reason; <see cref="NoAnswer"/> when there was none.</param>
    /// <param name="token">Opens the account in place of a password.</param>
    public static void DoLogin(string userCode, string pwd, string openDev, Action<bool, int> done, string token = "", TimeSpan? patience = null)
    {
        var password = token.Length > 0 ? token : PasswordDigest(pwd);
        var sign = token.Length > 0 ? "" : Sign(userCode, password);
        var query = $"username={HttpUtility.UrlEncode(userCode)}&pwd={password}&sign={sign}&opendev={HttpUtility.UrlEncode(openDev)}";
        var number = ++state.Value.Logins;
        WWWNet.Send(Address("/Login.aspx"), query, text => Answer(TakeLogin(text)), () => Answer((false, NoAnswer)), patience);

        void Answer((bool Success, int Code) outcome)
        {
            if (number == state.Value.Logins) done(outcome.Success, outcome.Code);
        }

        (bool, int) TakeLogin(string text)
        {
            if (number != state.Value.Logins) return default;
            if (int.TryParse(text, out var reason)) return (false, reason);
            if (text.Split(',') is not [_, var token, var code, ..]) return (false, NoAnswer);

            T_UserCode = code;
            T_Token = token;
            return (true, 0);
        }
    }

    /// <summary>The reason of a call that got no answer, or none that can be read.</summary>
    public const int NoAnswer = -1;

    /// <param name="code">The code that came to the phone.</param>
    public static void DoRegister(string userCode, string pwd, Action<string> done, bool isPhone, string email, Action? failed = null, string code = "")
    {
        var password = PasswordDigest(pwd);
        var query = $"username={HttpUtility.UrlEncode(userCode)}&pwd={password}&email={HttpUtility.UrlEncode(email)}&sign={Sign(userCode, password)}";
        WWWNet.Send(Address("/Register.aspx"), isPhone ? $"{query}&isphone=1&code={CodeDigest(code)}" : query, done, failed);
    }

    /// <summary>Asks for the newest version and the list of servers. Of two tries only the newer one hears an answer.</summary>
    /// <param name="done">None when there was no answer that can be read.</param>
    public static void DoVersion(string gameCode, string openDev, Action<HTTP_VersionInfo?> done)
    {
        var number = ++state.Value.Versions;
        WWWNet.Send(Address("/VersionNew.aspx"), $"gamecode={gameCode}&open={openDev}", text => Answer(ReadVersion(text)), () => Answer(null));

        void Answer(HTTP_VersionInfo? info)
        {
            if (number == state.Value.Versions) done(info);
        }
    }

    public static void DoSmsCode(string phone, Action<string> done, bool isChangePwd, Action? failed = null)
    {
        var query = $"phone={HttpUtility.UrlEncode(phone)}";
        WWWNet.Send(Address("/SmsCode.aspx"), isChangePwd ? query + "&change=1" : query, done, failed);
    }

    public static void DoChangePwd(string phone, string pwd, string code, Action<string> done, Action? failed = null) =>
        WWWNet.Send(Address("/ChangePwd.aspx"), $"phone={HttpUtility.UrlEncode(phone)}&pwd={PasswordDigest(pwd)}&code={CodeDigest(code)}", done, failed);

    private static string Address(string path) => ServerSettings.Current.Account + path;

    private static string PasswordDigest(string pwd) => Digest.MD5(pwd).ToLowerInvariant();

    private static string Sign(string userCode, string password) => Digest.MD5(userCode + password + ServerSettings.Keys.AccountSalt);

    private static string CodeDigest(string code) => Digest.MD5(code + ServerSettings.Keys.AccountSalt).ToLowerInvariant();

    private static HTTP_VersionInfo? ReadVersion(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<HTTP_VersionInfo>(text);
        }
        catch (JsonException)
        {
            Log.Warning("The list of servers can't be read.");
            return null;
        }
    }

    private static void Tell(NetCoreStatus status) => state.Value.OnStatus?.Invoke(status);
}
