/*
 * Checks what depends on the store: the number of a good, looked up by its name, and the report
 * sent at login, whose method and values change with PlatformSDK.platform.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Startup;

/// <summary>What differs from store to store.</summary>
public sealed class StoreTests
{
    [Theory]
    [InlineData("60光耀水晶", "159991")]
    [InlineData("600光耀水晶", "159993")]
    [InlineData("600光耀水晶（双倍）", "183929")]
    [InlineData("首充双倍60光耀水晶", "183927")]
    [InlineData("周卡", "183934")]
    [InlineData("600光耀水晶礼包", null)]
    [InlineData("", null)]
    public void Only_known_goods_have_a_number(string name, string? code) => Assert.Equal(code, LenovoShopCode.GetShopCode(name));

    [Theory]
    [InlineData("pptv", "uploadLoginUserInfo 5 小兰 3 2")]
    [InlineData("360", "uploadLoginUserInfo 5 小兰 3 70 60")]
    [InlineData("huawei", "submitRoleData 5 小兰 1 s1 夜园")]
    [InlineData("tavro", null)]
    public void A_report_goes_to_its_own_store_only(string store, string? report)
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        PlatformSDK.platform = store;
        var calls = new List<string>();
        // Takes the store's place and writes each call as one line, the method first: for "360"
        // that gives 5 and 小兰, then level 3, money 70 and power 60.
        PlatformSDK.Channel = (method, values) => calls.Add(string.Join(' ', values.Prepend(method)));
        ViewUtil.setLoginCache(Config.ReadOnly_serverNO, "s1");
        ViewUtil.setLoginCache(Config.ReadOnly_serverName, "夜园");
        (GM.playerId, GM.playerName) = (5, "小兰");

        PlatformSDK.ReportLogin(new Client { PlayerLevel = 3, Money = 70, Power = 60 });

        // A store without a report must leave the list empty, and a second call would fail the
        // test as well.
        Assert.Equal(report is null ? [] : [report], calls);
    }
}
