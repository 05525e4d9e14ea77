using Orvane.Engine;

namespace Orvane;

/// <summary>A tap on the knight brings him into the middle, and what lies beside him makes room. Another tap ends it.</summary>
public sealed class Magnifier_Knight : Script
{
    private bool hasPlayed;

    public PositionTween PortraitTween { get; set; } = null!;

    public PositionTween RightPartTween { get; set; } = null!;

    public PositionTween LeftPartTween { get; set; } = null!;

    public void OnOpend()
    {
        LeftPartTween.PlayForward();
        RightPartTween.PlayForward();
    }

    public void OnClose()
    {
        // Only what is on the screen goes slowly.
        var (leaving, hidden) = hasPlayed ? (PortraitTween, RightPartTween) : (RightPartTween, PortraitTween);
        leaving.PlayReverse();
        hidden.ResetToOrigin();
        LeftPartTween.PlayReverse();
        hasPlayed = false;
    }

    public void Tween()
    {
        var (coming, going) = hasPlayed ? (RightPartTween, PortraitTween) : (PortraitTween, RightPartTween);
        coming.PlayForward();
        going.PlayReverse();
        hasPlayed = !hasPlayed;
    }

    protected override void Created() => ViewUtil.AddClickListener(Node, _ => Tween());
}
