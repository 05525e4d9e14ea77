using Orvane.Engine;

namespace Orvane;

/// <summary>Question boxes that close themselves before the answer counts.</summary>
public static class Questions
{
    /// <param name="mayConfirm">Else she can only read it and leave.</param>
    public static void Ask(string title, string content, Action yes, Action? no = null, bool mayConfirm = true) =>
        Show(nameof(ConfirmPop), title, content, ConfirmVO.PopStyle_Type.Double, yes, no, mayConfirm);

    /// <param name="depth">Where it lies; without one over all that is open.</param>
    public static void Tell(string title, string content, Action? read = null, int? depth = null) =>
        Show(nameof(ConfirmPop), title, content, ConfirmVO.PopStyle_Type.Single, read, null, depth: depth);

    /// <summary>The same for a text of many lines.</summary>
    public static void TellAtLength(string title, string content) => Show(nameof(Scroll_ConfirmPop), title, content, ConfirmVO.PopStyle_Type.Single, null, null);

    /// <summary>Asks for crystals. Who has too few is told, and may still say no.</summary>
    /// <returns>Takes the question back, if it is still open.</returns>
    public static Action AskToPay(string content, int crystals, Action yes) => Show(nameof(ConfirmPop), "确认", content, ConfirmVO.PopStyle_Type.Double, yes, null,
        isTaken: () => ViewUtil.CanPay(crystals, Config.Readonly.LackOfMoneyTip));

    /// <summary>Asks whether the player really wants to leave the game.</summary>
    public static void AskExit() => Ask("退出", "是否退出游戏？", static () => Runtime.Current.Quit());

    /// <param name="isTaken">Whether a yes counts. If not, the question stays.</param>
    private static Action Show(string window, string title, string content, ConfirmVO.PopStyle_Type style, Action? yes, Action? no, bool mayConfirm = true, Func<bool>? isTaken = null, int? depth = null)
    {
        var request = new PoshVO(depth ?? PopManager.FreeDepth, PopBlockerType.BlackBlocker, window);
        var isOver = false;
        request.Extra = new ConfirmVO { Title = title, Content = content, PopStyle = style, ConfirmAction = CloseAnd(yes, isTaken), CancleAction = CloseAnd(no, null), ConfirmCheck = () => mayConfirm };
        GM.facade.Send(Notices.Pop, request);
        return CloseAnd(null, null);

        Action CloseAnd(Action? next, Func<bool>? isTaken) => () =>
        {
            if (isOver || isTaken?.Invoke() == false) return;

            isOver = true;
            GM.facade.Send(Notices.Push, request);
            next?.Invoke();
        };
    }
}
