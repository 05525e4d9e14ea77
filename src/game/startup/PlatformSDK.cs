using System.Globalization;
using Orvane.Engine;

namespace Orvane;

/// <summary>The store that a build is made for. Its calls go out by name, its answers come back by name.</summary>
public sealed partial class PlatformSDK
{
    /// <summary>Name of the store; part of the keys of the local caches.</summary>
    public const string platform = "local";

    private static readonly PerRun<Bridge> bridge = new(() => new Bridge());

    // Which store wants to hear of logins and new characters, and how.
    [SameInEveryRun]
    private static readonly (string Platform, string Login, string? Creation, Func<Client, string[]> Tell)[] reports =
    [
        ("pptv", "uploadLoginUserInfo", "uploadCreateRoleUserInfo", Role),
        ("360", "uploadLoginUserInfo", "uploadCreateRoleUserInfo", static player => [.. Role(player), Text(player.Money), Text(player.Power)]),
        ("oppo", "uploadLoginUserInfo", "uploadLoginUserInfo", Role),
        ("aligames", "submitRoleData", "submitRoleData", RoleAndServer),
        ("huawei", "submitRoleData", "submitRoleData", RoleAndServer),
        ("dangle", "uploadLoginUserInfo", "uploadLoginUserInfo", RoleAndServer),
        ("yeshen", "", "uploadLoginUserInfo", RoleAndServer),
        ("zhanqi", "", "submitRoleData", RoleAndServer),
    ];

    private sealed class Bridge
    {
        public Action<string, string[]>? Call;
    }

    /// <summary>Takes the calls to the store.</summary>
    public static Action<string, string[]>? Channel { get => bridge.Value.Call; set => bridge.Value.Call = value; }

    public static void Exit() => Call("exit");

    public static void ReportLogin(Client player) => Report(player, static report => report.Login);

    public static void ReportCreation(Client player) => Report(player, static report => report.Creation);

    internal static void Call(string method, params string[] arguments) => Channel?.Invoke(method, arguments);

    private static void Report(Client player, Func<(string Platform, string Login, string? Creation, Func<Client, string[]> Tell), string?> method)
    {
        foreach (var report in reports)
            if (report.Platform == platform && method(report) is { Length: > 0 } name) Call(name, report.Tell(player));
    }

    private static string[] Role(Client player) => [Text(GM.playerId), GM.playerName, Text(player.PlayerLevel)];

    private static string[] RoleAndServer(Client player) =>
        [.. Role(player), ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverNO), ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverName)];

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Accounts of other services. None is built in, so the player keeps the game's own face.</summary>
public static class ThirdPlatformManager
{
    public static string GetThirdPlatFormHeadIMGURL() => "DEFAULTPLAYERFACE";
}
