/*
 * Two drop-downs steer one skeleton: a chosen knight loads his rig and refills the second list
 * with its skin names, and a chosen face sets the skin. Started fills the knights before it shows
 * entry 0, which in turn shows face 0.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Lets those who draw the knights look at all their faces. Escape hides the lists.</summary>
public sealed class EmotionViewer : Script
{
    private readonly List<RuleConf_knight> knights = [];

    public DropDown Knights { get; set; } = null!;

    public DropDown Emotions { get; set; } = null!;

    public Skeleton portrait { get; set; } = null!;

    protected override void Started()
    {
        knights.AddRange(new KnightProxy().GetKnights());
        // Built in the order of knights, so an index from the drop-down is also the index into
        // that list.
        Knights.Options = [.. knights.Select(static knight => $"{knight.Knight_name}({knight.Knight_code})")];
        Knights.onChange.Add(ShowKnight);
        Emotions.onChange.Add(ShowEmotion);
        Knights.Redraw();
        ShowKnight(0);
    }

    protected override void EveryFrame()
    {
        if (!Input.BackWentDown) return;

        foreach (var list in (ReadOnlySpan<DropDown>)[Knights, Emotions]) list.Node.Active = !list.Node.Active;
    }

    private void ShowKnight(int index)
    {
        Log.Info($"Knight Changed {index}");
        // An index outside the list or a rig that doesn't load leaves the former figure and its
        // faces standing.
        if (knights.ElementAtOrDefault(index)?.Knight_code is not { } code || GM.asset.Orvane_loadRigAnimation(code) is not { } figure) return;

        portrait.Data = figure;
        portrait.Initialise(overwrite: true);
        Emotions.Options = [.. figure.SkinNames];
        Emotions.Index = 0;
        Emotions.Redraw();
        ShowEmotion(0);
    }

    private void ShowEmotion(int index)
    {
        Log.Info($"Emotion Changed {index}");
        if (Emotions.Options.ElementAtOrDefault(index) is { } face) portrait.Skin = face;
    }
}
