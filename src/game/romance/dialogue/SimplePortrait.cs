/*
 * Shows a knight's rig in the skin he wears: SetPortrait loads figure and first face, SetEmotion
 * then changes the face alone. Both use the skeleton that InitialAction fetches, so that must have
 * run. The dialogue window's variant adds fades through a tween on a node below.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A knight as he is dressed now. His faces are the skins of his figure.</summary>
public class SimplePortrait : BaseGO
{
    protected Skeleton portrait { get; private set; } = null!;

    public void SetPortrait(string knightCode, string initialSkinName)
    {
        // Without a proxy or a skin code, the knight's own code names the rig.
        var skin = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.GetKnightSkinCodeByCode(knightCode) ?? knightCode;
        if (GM.asset.Orvane_loadRigAnimation(skin) is not { } figure)
        {
            Log.Warning($"{skin} has no portrait.");
            return;
        }

        // Compared before Data is assigned, or it would find no difference. The same rig is then
        // not overwritten for a mere change of face.
        var isNew = portrait.Data != figure;
        portrait.Data = figure;
        portrait.InitialSkin = initialSkinName;
        portrait.Initialise(overwrite: isNew);
        portrait.Skin = initialSkinName;
    }

    public void SetEmotion(string? emotionName)
    {
        // A line without a face falls back to Face0 and leaves a warning in the log.
        if (string.IsNullOrEmpty(emotionName))
        {
            Log.Warning("emotionName 为空");
            emotionName = Config.SkinName_Face0;
        }

        portrait.Skin = emotionName;
    }

    public void SetSortingOrder(int order) => portrait.SortingOrder = order;

    protected override void InitialAction() => portrait = Get<Skeleton>() ?? throw new InvalidOperationException($"{this} needs a figure.");
}

/// <summary>The knight of the dialogue window. He comes and goes slowly.</summary>
public sealed class DialoguePopPortrait : SimplePortrait
{
    private RigTweenColor_ForDialoguePop tween = null!;

    /// <summary>Seconds of a whole fade.</summary>
    public float duration { get; set; } = 1;

    public void FadeIn() => tween.FadeIn(duration);

    public void FadeOut() => tween.FadeOut(duration);

    public void ResetColor() => tween.ResetColor();

    protected override void InitialAction()
    {
        base.InitialAction();
        tween = Node.Below<RigTweenColor_ForDialoguePop>(hidden: true) ?? throw new InvalidOperationException($"{this} can't fade.");
    }
}

/// <summary>
/// Adds nothing to its base but a type of its own, by which DialoguePopPortrait looks it up.
/// </summary>
public sealed class RigTweenColor_ForDialoguePop : RigTweenColor_Normal;
