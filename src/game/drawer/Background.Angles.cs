using Orvane.Engine;

namespace Orvane;

/// <summary>For devices that tell their tilt in degrees.</summary>
public sealed partial class Background
{
    /// <summary>More than half a turn is less than one the other way round.</summary>
    public static float HandleAngle(float angle)
    {
        if (angle is >= 0 and <= 360) return angle > 180 ? angle - 360 : angle;

        Log.Error("wrong angle");
        return angle;
    }
}
