using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>A reward's icon, frame and count. Held, it explains what it gives.</summary>
public sealed class AwardItem : Script
{
    private const float LargeIcon = 0.5f;
    private const float TipDelay = 0.1f;
    private const float LongestTap = 0.35f;

    private float heldSince;

    [Child("icontex")] private PictureWidget iconTex = null!;
    [Child("Label")] private Label numLabel = null!;
    [Child("subsprite")] private Node subspriteGO = null!;

    public string awardName { get; private set; } = "";

    /// <param name="bgType">0 and 3: the plain frame. 1: the bright one. Any other leaves the frame as it is.</param>
    /// <param name="prenumChar">Stands before the count.</param>
    public void setInfo(string awardName, string num, int bgType, string prenumChar)
    {
        this.awardName = awardName;
        var small = Assets.Library.Load<Picture>("textures/actitem/" + awardName);
        iconTex.Picture = small ?? GM.asset.getTexture(awardName, Config.Path_Texture_Item) ?? Assets.Library.Sprite("goods", awardName);
        iconTex.MakePixelPerfect();
        iconTex.Node.Scale = small is null ? new Vector3(LargeIcon, LargeIcon, 1) : Vector3.One;
        numLabel.Text = prenumChar + num;
        if (bgType is 0 or 1 or 3 && Get<Sprite>() is { } frame)
        {
            frame.sprite = bgType == 1 ? "选中icon" : "icon框";
            frame.Color = iconTex.Color = Color.White;
        }

        subspriteGO.Active = awardName.Contains(Config.Readonly.GoddessCode, StringComparison.Ordinal) || awardName.Contains(Config.ReadOnly_KnightCodeTittle, StringComparison.Ordinal);
    }

    /// <summary>The last touch was no tap: she has read what the reward is.</summary>
    internal bool WasHeld => Clock.Time - heldSince > LongestTap;

    protected override void Created() => ViewUtil.AddClickListener(Node, null, (_, isDown) =>
    {
        if (isDown) heldSince = Clock.Time;
        CallLater(isDown ? nameof(ShowTip) : nameof(HideTip), TipDelay);
    });

    private void ShowTip() => ViewUtil.ShowItemTip(Node, awardName, true);

    private void HideTip() => ViewUtil.ShowItemTip(Node, awardName, false);
}
