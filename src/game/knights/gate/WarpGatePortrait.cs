using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>He who steps out of the gate: first he is all light, then the light turns into his colours.</summary>
public sealed class WarpGatePortrait : Script
{
    [Child("normal")] private Skeleton portrait_normal = null!;

    /// <summary>Seconds of his way in, and of his way out.</summary>
    public float duration { get; set; } = 1;

    public Vector3 finalScale { get; set; } = new(42, 42, 1);

    /// <summary>How far above his place the gate's heart lies, out of which he grows.</summary>
    public float heart { get; set; }

    /// <summary>He nearly falls out of the gate, and swings back.</summary>
    public Ease ease { get; set; } = Ease.OutElastic;

    private Skeleton portrait => Get<Skeleton>()!;

    private bool isOut;

    /// <returns>Whether there is such a figure.</returns>
    public bool SetPortrait(string code, string initialSkinName)
    {
        var figure = GM.asset.Orvane_loadRigAnimation(code);
        foreach (var rig in new[] { portrait_normal, portrait })
        {
            (rig.Data, rig.InitialSkin) = (figure, initialSkinName);
            rig.Initialise(overwrite: true);
        }

        portrait.UpdateNow();
        return figure is not null;
    }

    /// <summary>What he says shows on his face.</summary>
    public void SetFace(string? skin)
    {
        if (!string.IsNullOrEmpty(skin)) portrait_normal.Skin = portrait.Skin = skin;
    }

    /// <param name="skip">He is there at once.</param>
    public Tween Appear(bool skip)
    {
        Tween.Kill(this);
        portrait.On = true;
        isOut = false;
        var seconds = skip ? 0 : duration;
        Tween.Value(() => portrait.TintColor, tint => portrait.TintColor = tint, Color.Black, seconds).Id(this).Play();
        return Tween.Value(0f, Grow, 1, seconds).With(ease).Id(this).Play();
    }

    public void Disappear()
    {
        Tween.Kill(this);
        portrait.On = false;
        Tween.Value(() => portrait_normal.Color, color => portrait_normal.Color = color, Color.Clear, duration).Id(this).Play();
    }

    // Once he is out he stands on his feet: what is below them must not be seen while he swings back.
    private void Grow(float share)
    {
        isOut |= share >= 1;
        (Node.Scale, Node.Y) = (finalScale * share, isOut ? 0 : heart * (1 - share));
    }
}
