using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The stories, as a reader sees them.</summary>
internal static class StoryRoad
{
    private const float LineTime = 2.4f;

    private static Vector2 Box => new(Screen.Width / 2f, Screen.Height * 0.22f);

    /// <summary>Taps through a story as an impatient player does.</summary>
    public static void Skim(Traveller traveller, string what, Func<bool> end)
    {
        for (var taps = 0; !end(); taps++)
        {
            if (taps > 200) throw new StopNotReachedException($"{what} did not come after {taps} taps");

            traveller.TapAt(Box);
            traveller.Wait(0.1f);
        }
    }

    public static void Walk(Traveller traveller)
    {
        Roads.Start(traveller);
        // Level 12 has the longest story, and a picture in it.
        Play(traveller, 7, "0", [0, 1, 2]);
        Play(traveller, 12, "1", [0, 4, 8, 12]);
    }

    private static void Play(Traveller traveller, int level, string phase, int[] stops)
    {
        PkProxy.curLevel = level;
        GM.facade.Send(MVCConst.OPEN_MODULE, MVCConst.STORY);
        GM.facade.Send(MVCConst.CHECKSTORY, phase);
        traveller.Until("the story", static () => Scene.Find<StoryView>() is not null);
        for (var line = 0; line <= stops[^1]; line++)
        {
            traveller.Wait(stops.Contains(line) ? LineTime : 0.2f);
            if (stops.Contains(line)) traveller.Stop($"{level}-{phase}-{line}");
            traveller.TapAt(Box);
            traveller.TapAt(Box);
        }

        Skim(traveller, "the end of the story", static () => Scene.Find<StoryView>() is null);
        traveller.Wait(1);
        traveller.Stop($"{level}-{phase}-over");
    }
}
