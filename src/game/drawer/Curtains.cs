/*
 * Draws a row of curtains and keeps it at a fixed distance from a list. SetCurtainNum sets the
 * number and look of the curtains, Started measures the distance once, and EveryFrame applies it
 * again, so followTarget must be set before Started runs.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A row of curtains beside a list: one is drawn back for each knight who stands there.</summary>
public sealed class Curtains : Script
{
    private const int extraNum = 6;
    private const string CURTAIN_Y = "帘幕";
    private const string CURTAIN_N = "帘幕_";

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("knight", "Curtain"));
    private Vector3 initialPosition;

    [Child("grid_curtains")] private Grid grid_curtains = null!;

    /// <summary>The list that it moves with.</summary>
    public Node followTarget { get; set; } = null!;

    public void SetCurtainNum(int knightNum)
    {
        Utils.AdjItemNum(knightNum + extraNum, grid_curtains, template);
        for (var i = 0; i < knightNum + extraNum; i++)
        {
            // Hidden children count here as well, since they are only switched on in the next
            // step. For 4 knights there are 10 curtains: 0 to 3 get CURTAIN_Y, 4 to 9 CURTAIN_N.
            var curtain = grid_curtains.ChildAt(i, hidden: true)!;
            curtain.Active = true;
            curtain.Get<Sprite>()!.EXP_SetSprite(i < knightNum ? CURTAIN_Y : CURTAIN_N);
        }

        grid_curtains.Reposition();
    }

    protected override void Started() => initialPosition = Node.WorldPosition - followTarget.WorldPosition;

    protected override void EveryFrame() => Node.WorldPosition = initialPosition + followTarget.WorldPosition;
}
