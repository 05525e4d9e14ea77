namespace Orvane;

/// <summary>A cell that a skill will hit: how often, when, and what the player sees there while the link grows.</summary>
public sealed class ExplosionIcon
{
    public const string Arrow = "jiantou";
    public const string Extra = "GWJN";
    public const string Target = "xuanding";

    /// <summary>Where it was first placed. It travels with a falling element, this doesn't.</summary>
    public int key { get; init; }

    public int hurtNum { get; set; }

    /// <summary>Its place in the order of hits.</summary>
    public int explosionTime { get; init; }

    /// <summary>The element whose skill it is; −1: nobody's.</summary>
    public int exploParentKey { get; set; } = -1;

    /// <summary>It counts without being seen.</summary>
    public bool IsHidden { get; init; }

    public string skeletonName { get; private set; } = "";

    public string animationName { get; private set; } = "";

    public string skinName { get; private set; } = "";

    /// <summary>What shows it.</summary>
    public object? Look { get; set; }

    /// <summary>Shows another kind of hit. What tells more stays.</summary>
    public void setInfo(string skeleton, string animation, string skin)
    {
        exploParentKey = -1;
        if (skeleton == Arrow && (skeletonName == Extra || (animation == Target && animationName.Length > 0))) return;

        (skeletonName, animationName, skinName) = (skeleton, animation, skin);
    }
}
