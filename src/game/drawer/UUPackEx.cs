using System.Text.Json;
using NetCore;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Runs the front of the network by itself, without the network manager: for a scene that tries out a game server. It opens no connection.
/// </summary>
public sealed class UUPackEx : Script
{
    /// <summary>Rule tables and boards, in the form in which the game carries them.</summary>
    public string? GameRuleJson { get; set; }

    public string? GameMapJson { get; set; }

    protected override void Created() => UUPack.init(Log.Info, Device.Id, Tell, Take);

    protected override void Started()
    {
        if (GameRuleJson is not null) UUPack.LoadRule(GameRuleJson);
        if (GameMapJson is not null) UUPack.LoadMap(GameMapJson);
    }

    protected override void EveryFrame() => MessageCenter.HandleMessages();

    protected override void Destroyed() => NetCoreClient.Close();

    private static void Tell(NetCoreStatus status)
    {
        Log.Info("[SOCKET]：" + status switch
        {
            NetCoreStatus.CONNECT_SUCCESS => "游戏服务器连接成功",
            NetCoreStatus.CONNECT_FAILED => "游戏服务器连接失败",
            NetCoreStatus.SEND_FAILED => "发送数据失败",
            NetCoreStatus.REV_FAILED => "接收数据失败",
            NetCoreStatus.SENDING => "数据发送中...",
            _ => "与服务器连接断开...",
        });
        if (status == NetCoreStatus.CONNECT_SUCCESS) NetCoreClient.Send(new LogonRQ().ToFrame());
    }

    private static void Take(Response reply)
    {
        if (reply.ActionCode < 1) return;

        if (!reply.Success) Log.Info("返回错误消息：" + reply.ErrorMsg);
        else if (reply.ActionCode is MsgCode.LOGON_RQ or MsgCode.CREATEPLAYER_RQ) UUPack.T_SessionId = Read<LogonRP>(reply)?.Client?.SessionId;
        else if (reply.ActionCode == MsgCode.LEVELUP_RQ) Read<PlayerChangedRP>(reply);
    }

    private static T? Read<T>(Response reply) where T : class
    {
        var record = SerializerExtension.Deserialize<T>(reply.Body);
        Log.Info("[DeserializeObject]：" + JsonSerializer.Serialize(record));
        return record;
    }
}
