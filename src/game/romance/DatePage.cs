using Orvane.Engine;

namespace Orvane;

/// <summary>The date board.</summary>
public sealed partial class DatePage
{
    public static bool isWinter => Clock.Now.Month is 11 or 12 or 1;

    public static bool LocalisSpringFestival => Clock.Now is { Month: 2, Day: 16 };
}
