using Orvane.Engine;

namespace Orvane;

/// <summary>The goddess and 穆穆, who wait on the home page until a knight is there. A tap lets them jump for joy.</summary>
public sealed class Garden : Script
{
    [Child("she")] private Skeleton she = null!;
    [Child("mumu")] private Skeleton mumu = null!;

    /// <summary>She wears here what she wears in battle.</summary>
    public void Dress(string skin) => ViewUtil.Show(she, GM.asset.LoadLargeGoddess(skin));

    protected override void Created() => ViewUtil.AddClickListener(Node, _ =>
    {
        Greet(she, "Win2");
        Greet(mumu, "moving");
    });

    // It can't be in two places.
    protected override void EveryFrame() => mumu.Node.Active = TutorManager.Instance is not { tutorDialogue.Node.ActiveInTree: true };

    private static void Greet(Skeleton figure, string movement)
    {
        figure.Play(movement, loop: false);
        figure.PlayNext("standby", loop: true);
    }
}
