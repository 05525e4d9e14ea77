/*
 * Draws one card in either of two states, met or locked, on top of the face and frame handling of
 * its base class. Show and ShowLocked both begin with Switch, which sets what differs between the
 * states, so a card can be filled again with another knight.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A card in the list of all knights. Those whom the player has not met stand in moonlight.</summary>
public sealed class KnightOverviewItem_V2 : KnightCard
{
    private const string NULL = "未抽中";
    private const int SR = 2;

    private static readonly Color moonlight = Color.Parse("#A290F4");

    [Child("LockPart")] private Node LockPart = null!;
    [Child("UnLockPart")] private Node UnLockPart = null!;
    [Child("UnLockPart/IMG_Awake")] private Sprite IMG_Awake = null!;
    [Child("UnLockPart/TX_KnightLV")] private Label TX_KnightLV = null!;
    [Child("shine")] private Node shine = null!;

    /// <summary>The rarest catch the light now and then.</summary>
    public bool CanShine { get; private set; }

    public void Show(KnightProperty knight, RuleConf_knight row)
    {
        Switch(isLocked: false);
        ShowOwned(knight, row);
        IMG_Awake.EXP_SetSprite($"A{knight.AwakenLevel}");
        TX_KnightLV.Text = $"Lv.{knight.KnightLevel}";
        // The quality of the worn skin goes before the knight's own: a row of quality 1 in a skin
        // of quality 2 shines.
        CanShine = (KnightTables.Skins.GetSkinByCode(knight.SkinCode)?.Quality ?? row.Quality) == SR;
    }

    public void ShowLocked(RuleConf_knight row)
    {
        Switch(isLocked: true);
        SetFace(SkinProxy.GetDefalutSkin(row.Knight_code!));
        IMG_BG.EXP_SetSprite(NULL);
        CanShine = false;
    }

    public void Shine() => shine.Restart();

    /// <summary>
    /// Both states set the same properties, so nothing grey or tinted stays behind when a locked
    /// card becomes a met one.
    /// </summary>
    private void Switch(bool isLocked)
    {
        (LockPart.Active, UnLockPart.Active) = (isLocked, !isLocked);
        (IMG_Knight.Look, IMG_Knight.Color) = isLocked ? (Look.Grey, moonlight) : (Look.Plain, Color.White);
        shine.Active = false;
    }
}
