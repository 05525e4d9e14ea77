/*
 * Tells by Clock.Now whether the date board is in November to January, or on February 16.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The date board.</summary>
public sealed class DatePage : LaterPage
{
    public static bool isWinter => Clock.Now.Month is 11 or 12 or 1;

    public static bool LocalisSpringFestival => Clock.Now is { Month: 2, Day: 16 };
}

public sealed class DateMediator() : Mediator(Pages.Date);
