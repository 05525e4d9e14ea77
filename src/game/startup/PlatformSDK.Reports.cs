/*
 * Builds the player reports that stores receive, and drops those meant for another store.
 * ReportLogin and ReportCreation collect the facts once and call the upload methods one after
 * another. Each upload method passes its store's name and the method to call to Report, which
 * compares the name with the current platform. Nothing is returned, and without a channel a
 * matching report is dropped too.
 */
namespace Orvane;

/// <summary>What stores want to hear about a player. Each report goes to its own store only, so all can be called at any time.</summary>
public sealed partial class PlatformSDK
{
    /// <summary>
    /// The facts go by position: ReportLogin gives id, name, level, money and power, and a changed
    /// order would go out unnoticed.
    /// </summary>
    public static void UploadLoginUserInfo_360(params string[] role) => Report(PlatformName.s360, "uploadLoginUserInfo", role);

    public static void UploadCreateRoleUserInfo_360(params string[] role) => Report(PlatformName.s360, "uploadCreateRoleUserInfo", role);

    public static void UploadUplevelUserInfo_360(params string[] role) => Report(PlatformName.s360, "uploadUplevelUserInfo", role);

    public static void UploadExitUserInfo_360(params string[] role) => Report(PlatformName.s360, "uploadExitUserInfo", role);

    /// <summary>
    /// For pptv a last argument tells the kinds of report apart: 2 for login, 1 for creation, 3 for
    /// a new level. The id, name and level from ReportLogin therefore go out as four arguments.
    /// </summary>
    public static void UploadLoginUserInfo_pptv(params string[] role) => Report(PlatformName.pptv, "uploadLoginUserInfo", [.. role, "2"]);

    public static void UploadCreateRoleUserInfo_pptv(params string[] role) => Report(PlatformName.pptv, "uploadCreateRoleUserInfo", [.. role, "1"]);

    public static void UploadUplevelUserInfo_pptv(params string[] role) => Report(PlatformName.pptv, "uploadUplevelUserInfo", [.. role, "3"]);

    public static void UploadLoginUserInfo_yeshen(params string[] role) => Report(PlatformName.yeshen, "uploadLoginUserInfo", role);

    public static void UploadCreateUserInfo_yeshen(params string[] role) => Report(PlatformName.yeshen, "uploadCreateRoleUserInfo", role);

    public static void UploadLoginUserInfo_Oppo(params string[] role) => Report(PlatformName.oppo, "uploadLoginUserInfo", role);

    public static void UploadLoginUserInfo_Aligames(params string[] role) => Report(PlatformName.aligames, "submitRoleData", role);

    public static void UploadLoginUserInfo_huawei(params string[] role) => Report(PlatformName.huawei, "submitRoleData", role);

    public static void UploadLoginUserInfo_dangle(params string[] role) => Report(PlatformName.dangle, "uploadLoginUserInfo", role);

    public static void UploadLoginUserInfo_zhanqi(params string[] role) => Report(PlatformName.zhanqi, "submitRoleData", role);

    /// <summary>After every logon.</summary>
    public static void ReportLogin(Client player)
    {
        var (id, name, level) = (Text(GM.playerId), GM.playerName, Text(player.PlayerLevel));
        var (number, server) = Server;
        UploadLoginUserInfo_pptv(id, name, level);
        UploadLoginUserInfo_360(id, name, level, Text(player.Money), Text(player.Power));
        UploadLoginUserInfo_Oppo(id, name, level);
        UploadLoginUserInfo_Aligames(id, name, level, number, server);
        UploadLoginUserInfo_huawei(id, name, "1", number, server);
        UploadLoginUserInfo_dangle(id, name, "1", number, server);
    }

    /// <summary>After a character was made.</summary>
    public static void ReportCreation(Client player)
    {
        var (id, name) = (Text(GM.playerId), GM.playerName);
        var (number, server) = Server;
        UploadCreateRoleUserInfo_pptv(id, name, "1");
        // The upload methods for oppo, aligames, huawei, dangle and zhanqi have no separate
        // creation call, so a new character is reported through the login one, with level 1.
        UploadLoginUserInfo_Oppo(id, name, "1");
        UploadLoginUserInfo_Aligames(id, name, "1", number, server);
        UploadCreateUserInfo_yeshen(id, name, "1", number, server);
        UploadLoginUserInfo_huawei(id, name, "1", number, server);
        UploadLoginUserInfo_dangle(id, name, "1", number, server);
        UploadLoginUserInfo_zhanqi(id, name, "1", number, server);
        UploadCreateRoleUserInfo_360(id, name, Text(player.PlayerLevel), Text(player.Money), Text(player.Power));
    }

    /// <summary>
    /// Read from the login cache at each use, so reports and payments name the server that is
    /// cached at that moment.
    /// </summary>
    private static (string Number, string Name) Server =>
        (ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverNO), ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverName));

    private static void Report(string store, string method, string[] role)
    {
        // The array becomes the whole argument list of Call, not a single argument within it.
        if (platform == store) Call(method, role);
    }

    private static string Text(int number) => number.ToString();
}
