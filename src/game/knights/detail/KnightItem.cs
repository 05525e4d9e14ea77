using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A skin as a small figure on the ledge.</summary>
public sealed class KnightItem : Script
{
    private const float FullSize = 100;

    private static readonly Color twilight = Color.Parse("#A99BF0");

    [Child("figure")] private Skeleton rigAnimation = null!;
    [Child("figure")] private ClickedRig clickRig = null!;

    public void Show(string skinCode, bool isLocked)
    {
        var data = GM.asset.Orvane_loadRigQAnimation(skinCode);
        if (rigAnimation.Data != data)
        {
            rigAnimation.Data = data;
            rigAnimation.Initialise(overwrite: true);
        }

        Switch(isLocked);
    }

    /// <summary>A skin that the player doesn't own stands in twilight.</summary>
    public void Switch(bool isLocked) => rigAnimation.Color = isLocked ? twilight : Color.White;

    /// <summary>Makes one of his gestures.</summary>
    public void Greet() => clickRig.OnPressed();

    /// <param name="size">1 for as large as he is drawn.</param>
    /// <param name="depth">Who stands in the middle stands before his neighbours.</param>
    /// <param name="alpha">Of the page: figures don't fade by themselves.</param>
    public void Stand(float size, int depth, float alpha)
    {
        rigAnimation.Color = rigAnimation.Color with { A = alpha };
        rigAnimation.Node.Scale = new Vector3(size * FullSize, size * FullSize, 1);
        if (rigAnimation.Depth != depth) rigAnimation.Depth = depth;
    }
}
