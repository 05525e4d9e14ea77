using Orvane.Engine;

namespace Orvane;

/// <summary>The small dialog of the update, also used when the server is closed. Nothing else works until its button is pressed.</summary>
public sealed class DownConfirmPop : Script
{
    private const int MessageDepth = 10;

    /// <summary>Over all windows of the game.</summary>
    private const int DepthInGame = 299;

    /// <summary>The player has closed it.</summary>
    public Signal Closed { get; } = new();

    /// <param name="size">Of the download, in bytes.</param>
    /// <param name="why">What has led the player here; none when she has just opened the game.</param>
    public void setInfo(long size, string? why = null)
    {
        if (why is not null) Write("DesLabel", why);
        Write("InfoLabel", $"更新包大小：{size.ToMegabytes()}M");
    }

    public void setUpdateGame() => Say("您的游戏版本过低，请更新", GoToAppShop);

    public void setServerClose() => Say("服务器暂未开启", CloseGO);

    public void setVersionCheck(Action again)
    {
        Say("您的网络似乎不通畅，请重试", again);
        if (ServerSettings.Current.IsFriends) Write("InfoLabel", "也可能是朋友的世界还没有开门");
        // The player's own world needs no network, but room on the disk.
        else if (ServerSettings.Current.AreHere) Write("InfoLabel", "也可能是磁盘满了，或不让写入");
    }

    public void setDecoInfo() => Say("正在解压中", null);

    public void setDecoText(string text) => Write("DesLabel", "正在解压中:" + text);

    public void SetAction(Action action) => Node.Child<Button>("Btn")!.onClick.Set(action);

    private static void GoToAppShop()
    {
        var address = PlatformName.useAppShop ? "market://details?id=" + PlatformName.AppSignName : PlatformName.AppWebUrl;
        Web.Open(address);
    }

    private void Say(string message, Action? action)
    {
        Write("DesLabel", message);
        Write("InfoLabel", "");
        Write("Label", "");
        if (action is not null) SetAction(action);
        if (Get<Panel>() is { } panel) panel.Depth = panel.Order = Scene.Name == Config.SceneName.main ? DepthInGame : MessageDepth;
    }

    private void Write(string label, string text)
    {
        if (Node.Child<Label>(label) is { } shown) shown.Text = text;
    }

    private void CloseGO()
    {
        if (PlatformName.isAppLoginUI) GM.facade.Send(Notices.LoginGoTo, new LoginGotoVO(0, Config.Readonly.loginPagesY[0], ChangeImmediately: true));
        Closed.Call();
        Node.Destroy();
    }
}
