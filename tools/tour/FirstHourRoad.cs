using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>
/// A new player's first hour, with the mouse alone: from the title through ten levels to her first date. She goes where the hand points,
/// draws what it draws, and where nobody helps she does what the screen invites her to.
/// </summary>
internal static class FirstHourRoad
{
    private const int FirstDate = 13;

    /// <summary>Seconds in which something has to go on. A battle may be lost and begun again meanwhile.</summary>
    private const float LongestStep = 300;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        var newcomer = new Newcomer();
        var seen = new HashSet<string>();
        for (var (place, since) = (Place, Clock.Time); place.Stage <= FirstDate;)
        {
            if (Clock.Time - since > LongestStep) throw new StopNotReachedException($"nothing goes on at step {place.Step} of stage {place.Stage}; in front is {Front}");

            Look(traveller, place, seen);
            Do(traveller, newcomer.Next());
            traveller.Wait(0.2f);
            if (Place != place) (place, since) = (Place, Clock.Time);
        }

        traveller.Film("first-date", 6, 1);
    }

    private static (int Stage, int Step) Place => TutorManager.Instance?.Place ?? default;

    private static string Front => Sheets.Front?.GetType().Name ?? "nothing";

    /// <summary>One picture of everything that she is shown, and of each screen that she sees on her own.</summary>
    private static void Look(Traveller traveller, (int Stage, int Step) place, HashSet<string> seen)
    {
        var isLed = !TutorManager.AndroidBackBtnInteractive;
        if (!seen.Add(isLed ? $"{place}" : $"{place.Stage} {Front}")) return;

        traveller.Wait(1);
        traveller.Stop(isLed ? $"{place.Stage}-{place.Step}" : $"{place.Stage}-{Front}");
    }

    internal static void Do(Traveller traveller, IReadOnlyList<Vector2> way)
    {
        if (way.Count == 1) traveller.TapAt(way[0]);
        if (way.Count < 2) return;

        traveller.Draw(way);
        traveller.LetGo();
    }
}
