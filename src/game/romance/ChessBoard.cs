/*
 * Makes the current date board reachable through Instance, which InitialAction fills and which
 * gives null once that board is no longer alive, and switches the board's optional bottle tip on
 * and off.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The fields of the date board.</summary>
public sealed class ChessBoard : SimpePage
{
    private static readonly PerRun<ChessBoard?[]> instance = new(() => new ChessBoard?[1]);

    public static ChessBoard? Instance => instance.Value[0] is { } board && board.Alive() ? board : null;

    public Node? BottleTip { get; set; }

    public void ShowBottleTip() => Show(true);

    public void HideBottleTip() => Show(false);

    protected override void InitialAction()
    {
        instance.Value[0] = this;
        base.InitialAction();
    }

    private void Show(bool show)
    {
        if (BottleTip is not null) BottleTip.Active = show;
    }
}
