using NetCore;
using Orvane.Engine;

namespace Orvane;

/// <summary>What the end of a connection means.</summary>
[Flags]
public enum OptionFlag
{
    /// <summary>Nobody wanted it: connect again.</summary>
    None = 0,

    /// <summary>The player logs out.</summary>
    CloseByUser = 1,

    /// <summary>The account is used on another device.</summary>
    RepeatLogin = 2,

    /// <summary>Whoever closed it does the rest.</summary>
    JustClose = 4,

    All = int.MaxValue,
}

/// <summary>Closes the connection, and decides what happens when it has ended.</summary>
public sealed class NetCloseManager
{
    private const string defaultcloseExtraMsg = "与服务器连接断开";
    private const string Returning = "连接断了，正在接回来";
    private const int ReconnectDepth = 298;
    private const int WaitDepth = 300;

    private readonly HashSet<int> shown = [];

    public OptionFlag option { get; set; }

    /// <summary>What the disconnect dialog says.</summary>
    public string closeExtraMsg { get; set; } = defaultcloseExtraMsg;

    public void Close(OptionFlag option)
    {
        this.option = option;
        // With nothing open no closed event would come, and the option would fall on the next drop.
        if (!NetCoreClient.Close()) CloseAction();
    }

    public void CloseAction()
    {
        var why = option;
        option = OptionFlag.None;
        if (why.HasFlag(OptionFlag.JustClose))
        {
            Session.Current.Halt();
        }
        else if (why.HasFlag(OptionFlag.CloseByUser))
        {
            GameManager.IsLogout = true;
            Session.Current.Leave();
        }
        else if (why.HasFlag(OptionFlag.RepeatLogin))
        {
            GameManager.ThrowOut();
            closeExtraMsg = "您的账号已在其它设备登录，请注意保护您的账号安全。";
            Session.Current.Halt();
            PopCloseExtraMsg(static () => Session.Current.Leave());
        }
        else
        {
            Session.Current.Lost();
        }

        closeExtraMsg = defaultcloseExtraMsg;
    }

    /// <summary>One try. The session knows when the next one is due.</summary>
    public void Reconnect()
    {
        if (LoginMediator.lastAddr is not { } address) return;

        Log.Info("Reconnecting");
        NetCoreClient.Connect(address, LoginMediator.lastPort);
    }

    /// <summary>The disconnect dialog. Its button acts once.</summary>
    public void PopCloseExtraMsg(Action? OnConfirm)
    {
        Scene.Find("TutorManager(Clone)")?.Destroy();
        Questions.Tell("掉线", closeExtraMsg, OnConfirm, WaitDepth);
    }

    /// <summary>Shows or hides the spinner: while reconnecting (real), or while a screen waits.</summary>
    public void EnableReconnectEffect(bool enable, bool real)
    {
        var spinner = new PoshVO(real ? ReconnectDepth : WaitDepth, PopBlockerType.BlackBlocker, "ReconnectPop", real ? Returning : null);
        if (enable) shown.Add(spinner.Depth);
        else if (!shown.Remove(spinner.Depth)) return;

        GM.facade.Send(enable ? Notices.Pop : Notices.Push, spinner);
    }
}
