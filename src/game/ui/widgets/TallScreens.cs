using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Lets a camera see more on very tall screens, so that nothing is cut off at the sides.</summary>
public sealed class iPhoneX : Script
{
    public const float TallSize = 1.25f;

    /// <summary>Units above and below what is laid out for other screens.</summary>
    public static float More => isiPhoneX() ? Screen.UnitHeight * (TallSize - 1) / 2 : 0;

    /// <summary>Units from the left to the right edge of the screen.</summary>
    public static float Width => Screen.UnitWidth * (isiPhoneX() ? TallSize : 1);

    public static bool isiPhoneX() => Screen.IsTall;

    protected override void Started()
    {
        if (isiPhoneX() && Get<Camera>() is { } camera) camera.Size = TallSize;
    }
}

/// <summary>A picture that covers very tall screens, too.</summary>
public sealed class CoverTall : Script
{
    protected override void Started()
    {
        if (iPhoneX.isiPhoneX()) Node.Scale *= new Vector3(iPhoneX.TallSize, iPhoneX.TallSize, 1);
    }
}

/// <summary>Keeps something at the upper or lower edge of very tall screens.</summary>
public sealed class AtEdge : Script
{
    protected override void Started()
    {
        var way = new Vector3(0, Node.Y > 0 ? iPhoneX.More : -iPhoneX.More, 0);
        Node.Position += way;
        if (Get<PositionTween>() is not { } tween) return;

        tween.from += way;
        tween.to += way;
    }
}
