/*
 * Opens the two-button question box at a fixed depth; agreeing quits the game, refusing tells the
 * caller and then takes the box away.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Asks whether the player really wants to leave the game.</summary>
public static class ExitQuestion
{
    private const int Depth = 103;

    /// <param name="cancelled">The player stays.</param>
    public static void Ask(Action cancelled)
    {
        // Made before its Extra, because the refusal below captures it: the same object that
        // opened the box is sent again to close it.
        var request = new PoshVO(Depth, PopBlockerType.BlackBlocker, "ConfirmPop");
        request.Extra = new ConfirmVO
        {
            Title = "退出",
            Content = "是否退出游戏？",
            PopStyle = ConfirmVO.PopStyle_Type.Double,
            ConfirmCheck = static () => true,
            ConfirmAction = static () => Runtime.Current.Quit(),
            CancleAction = () =>
            {
                cancelled();
                GM.facade.Send(Notices.Push, request);
            },
        };
        GM.facade.Send(Notices.Pop, request);
    }
}
