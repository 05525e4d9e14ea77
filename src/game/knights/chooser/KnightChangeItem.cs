using Orvane.Engine;

namespace Orvane;

/// <summary>The card of a knight who can be chosen. Only the one who walks with the player is lit.</summary>
public sealed class KnightChangeItem : KnightCard
{
    private const float FadeTime = 0.2f;

    [Child("UnLockPart/IMG_SkinName_BG")] private Sprite IMG_SkinName_BG = null!;
    [Child("UnLockPart/IMG_Favor")] private Sprite IMG_Favor = null!;
    [Child("IMG_Index")] private Node IMG_Index = null!;
    [Child("glow")] private Node glow = null!;

    public Color lightColor { get; set; } = Color.White;

    public Color darkColor { get; set; } = Color.White;

    public void Show(KnightProperty knight, RuleConf_knight row, bool isIndex)
    {
        ShowOwned(knight, row);
        IMG_Favor.EXP_SetSprite(knight.IntimacyLevel.ToString());
        EnableIndex(isIndex);
    }

    public void EnableIndex(bool enable)
    {
        IMG_Index.Active = glow.Active = enable;
        ColorTween.Begin(IMG_Knight.Node, FadeTime, enable ? lightColor : darkColor);
    }

    /// <summary>Lit without being chosen.</summary>
    public void Light() => ColorTween.Begin(IMG_Knight.Node, FadeTime, lightColor);

    // The marks darken and brighten with the face.
    protected override void EveryFrame() => IMG_SkinName_BG.Color = IMG_Favor.Color = IMG_Property.Color = IMG_BG.Color = IMG_Knight.Color;
}
