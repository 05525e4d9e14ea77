/*
 * Shows the day's two tower awards with icon, amount and a mark if won. The pane decides from the
 * floor and the stars which are won; the items only display what they are given.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The two awards of the day, and whether they are won. The server pays them with the battle that wins them.</summary>
public sealed class PKTaskAwardPane : TowerPane
{
    [Child("info/awardItem1")] private PKTaskAwardItem awardItem1 = null!;
    [Child("info/awardItem2")] private PKTaskAwardItem awardItem2 = null!;

    public void setInfo(int startLevel, int starNum)
    {
        // Only the full number counts: one floor or one star short leaves the mark off.
        awardItem1.setInfo("brand", $"{Costs.BrandForTower}", startLevel == Limits.TowerFloors);
        awardItem2.setInfo("money", $"{Costs.CrystalsForTowerStars}", starNum == Limits.TowerStars);
        Show();
    }
}

/// <summary>One award.</summary>
public sealed class PKTaskAwardItem : Script
{
    private string award = "";

    [Child("iconTex")] private PictureWidget iconTex = null!;
    [Child("Label")] private Label numLabel = null!;
    [Child("state")] private Node stateSpite = null!;

    public void setInfo(string awardName, string num, bool hasGet)
    {
        // Kept for the tip: the listener is added once in Created and reads this field at each
        // press, so it names the award set last.
        award = awardName;
        iconTex.Picture = GM.asset.getTexture(awardName, "actitem");
        numLabel.Text = "x" + num;
        stateSpite.Active = hasGet;
    }

    protected override void Created() => ViewUtil.AddClickListener(iconTex.Node, null, (_, isDown) => ViewUtil.ShowItemTip(iconTex.Node, award, isDown));
}
