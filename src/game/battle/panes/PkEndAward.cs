using Orvane.Engine;

namespace Orvane;

/// <summary>One of the rewards on the last pane of a battle.</summary>
public sealed class PkEndAward : Script
{
    [Child("icon")] private PictureWidget icon = null!;
    [Child("num0")] private Label numTxt = null!;

    public void setInfo(string awardName, string num, float delay)
    {
        if (GM.asset.getTexture(awardName, Config.Path_Texture_Item) is { } picture) icon.Picture = picture;
        numTxt.Text = num;
        var pop = Get<ScaleTween>()!;
        pop.delay = delay;
        pop.ResetToOrigin();
        pop.PlayForward();
    }
}
