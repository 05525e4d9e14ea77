using NetCore;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Connecting, signing on, and what the store tells.</summary>
public sealed partial class NetManager
{
    private const string LogonFailed = "登录失败，请重新登录";
    private const short PlatformAndroid = 1;

    /// <summary>Tells the player what a finished purchase has brought.</summary>
    public static void bubbleBuyDone(IReadOnlyList<NeedVO> goods)
    {
        if (goods.Count == 0) return;

        if (Scene.Find<ShopUI>() is { Interactive: true })
            GM.facade.Send(Notices.ShowBubble, "获得道具：" + string.Join('，', goods.Select(static one => $"{one.rawName.EXP_DecryptNeed2ItemName()}*{one.Value}")));
        else
            Sheets.Open<AlertItemsPane>(string.Join(';', goods.Select(static one => $"{one.rawName}:{one.Value}")));
    }

    /// <summary>A logon is still to be answered.</summary>
    public static bool IsSigningOn => Instance.netCallDic.GetValueOrDefault(MsgCode.LOGON_RQ) is { Count: > 0 };

    /// <summary>On each new line, and for each new day: the world begins it with a logon.</summary>
    public static void SignOn() => new LogonRQ { PlayerFace = ThirdPlatformManager.GetThirdPlatFormHeadIMGURL(), Platform = PlatformAndroid }.Send();

    public void OnStatusEvent(NetCoreStatus status)
    {
        switch (status)
        {
            case NetCoreStatus.CONNECT_SUCCESS:
                Log.Info("[SOCKET]：游戏服务器连接成功");
                // Gone again already: the event that says so is on its way.
                if (!NetCoreClient.Connected) break;

                SignOn();
                break;
            case NetCoreStatus.CONNECT_FAILED:
                Log.Info("[SOCKET]：游戏服务器连接失败");
                Session.Current.Lost();
                break;
            case NetCoreStatus.SEND_FAILED:
                Log.Info("[SOCKET]：发送数据失败");
                break;
            case NetCoreStatus.REV_FAILED:
                Log.Info("[SOCKET]：接收数据失败");
                break;
            case NetCoreStatus.SENDING:
                Log.Info("[SOCKET]：数据发送中...");
                break;
            case NetCoreStatus.DIS_CONNECTED:
                Log.Info("[SOCKET]：与服务器连接断开...");
                FailAll();
                CloseManager.CloseAction();
                break;
        }
    }

    /// <summary>Takes the answer to a logon, the first one or one after a reconnect.</summary>
    public void LoginAction(Response response)
    {
        GameManager.IsLogout = false;
        if (Session.Current.LacksRules(response.InfoCode)) return;

        var logon = SerializerExtension.Deserialize<LogonRP>(response.Body);
        Log.Info($"[DeserializeObject]：LogonRP {logon?.Result}");
        // Before any page listens, also for a player who is still to be made: whatever they draw has to be there first.
        if (!GM.facade.HasMediator(PlayerMediator.NAME)) MvcExpand.EXP_RegisterMediator(GM.facade, new PlayerMediator());
        var isFirst = Session.Current.State == SessionState.SigningOn;
        switch (logon?.Result)
        {
            case LogonRP.NoCharacter:
                if (isFirst)
                {
                    GameManager.HasCharacter = false;
                    Config.PersistentData_playerName.Set("暂未创建角色");
                }

                Session.Current.Succeed();
                break;
            case LogonRP.LoggedOn when logon.Client is { } client:
                GameManager.Instance.InitialPlayerData(logon);
                GameManager.HasCharacter = true;
                GM.playerName = client.PlayerName ?? "";
                GM.playerId = client.PlayerId;
                GM.UpdateAdventure = true;
                Config.PersistentData_playerName.Set(client.PlayerName);
                PlatformSDK.ReportLogin(client);
                Session.Current.Succeed();
                ResultPost.SendKept();
                LocalStore.ReportKept();
                if (isFirst) break;

                Sheets.Redraw(bars: true);
                Sheets.Fetch();
                ActivityProxy.Ask();
                DotNotificationManager.Instance?.AskAgain();
                TellDoubt();
                break;
            default:
                Session.Current.Refuse(LogonFailed);
                break;
        }
    }

    /// <summary>Called by name with what the store reports.</summary>
    public void EngineMsgCallback_iOS(string message)
    {
        Log.Info(message);
        switch (message)
        {
            case "MSG_ACTION_FINISH":
                Payments.End(true);
                break;
            case "MSG_ACTION_ERROR":
                Payments.End(false);
                break;
            case "ShowLoading":
                LoadingManager.Show(Notices.BuyLoading, static () => { }, patience: Payments.Patience);
                break;
            case "HideLoading":
                GM.facade.Send(Notices.BuyLoading);
                if (GM.facade.RetrieveMediator(Pages.Shop)?.ViewComponent is ShopUI { IsActive: true } shop) shop.Display();
                break;
        }
    }
}
