/*
 * Reads stories by tapping the text box and takes pictures at chosen lines. Begin opens a story
 * for a level and phase and reads to its last stop; Play then skims to the end. Read moves line by
 * line, using Skim where no picture is wanted. Walk also replays a part directly, skips it, and
 * shows a picture.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The stories, as a reader sees them.</summary>
internal static class StoryRoad
{
    public static Vector2 Box => new(Screen.Width / 2f, Screen.Height * 0.22f);

    /// <summary>
    /// The next marker tells that a line is fully written. Without a StoryView this is false, not
    /// an error.
    /// </summary>
    private static bool IsLineWhole => Scene.Find<StoryView>()?.Node.Child("storyCon/next") is { ActiveInTree: true };

    /// <summary>Taps through a story as an impatient player does.</summary>
    public static void Skim(Traveller traveller, string what, Func<bool> end)
    {
        // The end is checked before each tap, so nothing is tapped if it already holds.
        for (var taps = 0; !end(); taps++)
        {
            if (taps > 200) throw new StopNotReachedException($"{what} did not come after {taps} taps");

            traveller.TapAt(Box);
            traveller.Wait(0.1f);
        }
    }

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        Play(traveller, 7, "0", 1, 2, 5);
        // This one has a picture in it.
        Play(traveller, 12, "1", 3, 5, 8);
        GM.facade.Send(Notices.StoryShowPart, new Part("", "", 4, 7));
        HideBars();
        Read(traveller, "again", 1, 4);
        traveller.Tap("goBtn");
        traveller.Wait(1);
        traveller.Stop("skipped");
        GetCGPop.ShowCGEffect("CG001", null);
        traveller.Wait(0.8f);
        traveller.Stop("new-picture");
    }

    private static void Play(Traveller traveller, int level, string phase, params int[] stops)
    {
        Begin(traveller, level, phase, stops);
        Skim(traveller, "the end of the story", static () => Scene.Find<StoryView>() is null);
    }

    /// <summary>Reads a story up to the last stop.</summary>
    public static void Begin(Traveller traveller, int level, string phase, params int[] stops)
    {
        // Must come before CheckStory, which is given only the phase.
        PkProxy.curLevel = level;
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        GM.facade.Send(Notices.CheckStory, phase);
        HideBars();
        Read(traveller, $"{level}-{phase}", stops);
    }

    // As the battle leaves them, and the card of a part.
    private static void HideBars() => GM.facade.Send(Notices.HideMainUI);

    private static void Read(Traveller traveller, string story, params int[] stops)
    {
        // Stops must be given in rising order and not be empty, since the last one sets the
        // length.
        for (var line = 1; line <= stops[^1]; line++)
        {
            if (line > 1) traveller.TapAt(Box);
            if (stops.Contains(line)) traveller.Until("the whole line", static () => IsLineWhole);
            else Skim(traveller, "the whole line", static () => IsLineWhole);
            if (stops.Contains(line)) traveller.Stop($"{story}-{line}");
        }
    }
}
