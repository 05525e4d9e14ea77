/*
 * Runs the network against a real WorldHost with only a UUPackEx node in the scene and no
 * NetManager. The rule and map texts are handed to that node and loaded by a step; then the
 * account is set, the client connects, and the runtime is stepped until a session id arrives.
 */
using System.Diagnostics;
using NetCore;
using Orvane.Engine;
using Orvane.World;

namespace Orvane.Game.Tests.Net;

public sealed class UUPackExTests
{
    [Fact]
    public async Task The_network_runs_without_its_manager()
    {
        Types.Register(typeof(GM).Assembly);
        using var run = new Runtime(new RunOptions { Stepped = true, Strict = true });
        var said = new List<string>();
        Log.Sink = (_, text) => said.Add(text);
        // Port 0 lets the system choose a free one, so the test has to ask world.GamePort where to
        // connect.
        await using var world = await WorldHost.Start(new WorldOptions { Assets = Assets.Folder, Settings = new WorldSettings { GamePort = 0, WebPort = 0, PasswordRounds = 1 } });
        var account = world.AddPlayer("小兰");

        var front = new Node("front").Add<UUPackEx>();
        (front.GameRuleJson, front.GameMapJson) = (Assets.Text("config/GameRule"), Assets.Text("config/GameMap"));
        run.Step();
        Assert.NotEmpty(UUPack.RuleData!.Conf_knights!);
        Assert.NotNull(UUPack.MapData);

        (UUPack.T_Token, UUPack.T_UserCode) = account;
        NetCoreClient.Connect("127.0.0.1", world.GamePort);
        for (var clock = Stopwatch.StartNew(); UUPack.T_SessionId is null && clock.Elapsed < TimeSpan.FromMinutes(1); await Task.Delay(1)) run.Step();
        Assert.NotNull(UUPack.T_SessionId);
        Assert.Contains("[SOCKET]：游戏服务器连接成功", said);
        Assert.Contains(said, static line => line.StartsWith("[DeserializeObject]：{", StringComparison.Ordinal));
    }
}
