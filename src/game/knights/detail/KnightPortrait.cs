using Orvane.Engine;

namespace Orvane;

/// <summary>The large figure of a person in one of his skins. One that the player doesn't own stands in twilight, so that it still tempts.</summary>
public sealed class KnightPortrait : Script
{
    [Child("normalPortrait")] private RigTweenColor_Normal normalPortrait = null!;
    [Child("colorPortrait")] private RigTweenColor_Color colorPortrait = null!;

    /// <summary>Seconds of a fade.</summary>
    public float duration { get; set; } = 1;

    /// <summary>Gets a skin ready that is likely to be shown soon.</summary>
    public static void Prepare(string? code) => Assets.Warm($"animation/{code}/{code}_SkeletonData");

    /// <summary>Shows a skin. The same one goes on breathing.</summary>
    public void SetPortrait(string code, bool isLocked)
    {
        var figure = Fade(isLocked).Get<Skeleton>()!;
        var data = GM.asset.Orvane_loadRigAnimation(code);
        if (figure.Node.Active && figure.Data == data) return;

        (normalPortrait.Node.Active, colorPortrait.Node.Active) = (!isLocked, isLocked);
        (figure.Data, figure.InitialSkin) = (data, Config.SkinName_Face0);
        figure.Initialise(overwrite: true);
        FadeIn();
    }

    public void FadeIn() => Fade(colorPortrait.Node.Active).FadeIn(duration);

    public void FadeOut()
    {
        normalPortrait.FadeOut(duration);
        colorPortrait.FadeOut(duration);
    }

    private RigTweenColor Fade(bool isLocked) => isLocked ? colorPortrait : normalPortrait;
}
