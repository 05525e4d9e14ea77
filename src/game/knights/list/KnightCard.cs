using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A knight's card: his face in the frame that tells how rare he is.</summary>
public abstract class KnightCard : Script
{
    private const string TEXTUREPATH = "knight";
    private const string Undressed = "别用老账号";
    private const float Small = 0.86f;
    private const float TimeToGrow = 0.22f;
    private const float TimeBetweenCards = 0.025f;

    private static readonly System.Collections.Immutable.ImmutableArray<string> frames = ["普通", "稀有", "超稀有"];

    [Child("Knight_IMG")] protected PictureWidget IMG_Knight { get; private set; } = null!;
    [Child("IMG_BG")] protected Sprite IMG_BG { get; private set; } = null!;
    [Child("UnLockPart/IMG_Property")] protected Sprite IMG_Property { get; private set; } = null!;
    [Child("UnLockPart/TX_KnightName")] private Label TX_KnightName = null!;
    [Child("UnLockPart/TX_SkinName")] private Label TX_SkinName = null!;

    /// <summary>What is tapped.</summary>
    public Node Face => IMG_Knight.Node;

    /// <summary>The cards of a list are dealt one after the other.</summary>
    public void Deal(int order)
    {
        Node.Active = true;
        Node.Scale = new Vector3(Small, Small, 1);
        Tween.Kill(this);
        Tween.Scale(Node, Vector3.One, TimeToGrow).After(order * TimeBetweenCards).Id(this).Play();
    }

    public void SetBG(int quality)
    {
        if (quality >= 0 && quality < frames.Length) IMG_BG.EXP_SetSprite(frames[quality]);
    }

    public void SetProperty(int element) => IMG_Property.EXP_SetSprite($"P{element}");

    public void SetSkinName(string? name) => TX_SkinName.Text = $"【{name}】";

    public void SetKnightName(string? name) => TX_KnightName.Text = name ?? "";

    /// <summary>Shows a knight of the player in what he wears.</summary>
    protected void ShowOwned(KnightProperty knight, RuleConf_knight row)
    {
        var skin = string.IsNullOrEmpty(knight.SkinCode) ? null : KnightTables.Skins.GetSkinByCode(knight.SkinCode);
        SetFace(knight.SkinCode is { Length: > 0 } worn ? worn : SkinProxy.GetDefalutSkin(row.Knight_code!));
        SetBG(skin?.Quality ?? row.Quality);
        SetSkinName(skin?.Skin_name ?? Undressed);
        SetProperty(row.Diagrams_type);
        SetKnightName(row.Knight_name);
    }

    /// <summary>A skin without a card of its own shows its knight's.</summary>
    protected void SetFace(string skinCode) => IMG_Knight.Picture = GM.asset.getTexture(
        AssetManager.Has<Picture>($"textures/{TEXTUREPATH}/{skinCode}") ? skinCode : SkinProxy.GetKnightCode(skinCode), TEXTUREPATH);
}
