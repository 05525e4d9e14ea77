/*
 * Enters the game, opens the map, looks into the star awards and starts level1, with a stop at
 * each page.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>From the home page to the button that begins the first battle.</summary>
internal static class MapRoad
{
    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        traveller.Tap("Search_BTN(GoToAdvanture)");
        traveller.Until("the first level", static () => Scene.Find("level1") is not null);
        // The level's node exists before the map is ready to be shown, so finding it is not enough
        // for the stop.
        traveller.Wait(4);
        traveller.Stop("map");
        traveller.Tap("getStarAwardBtn");
        traveller.Wait(1);
        traveller.Stop("awards");
        traveller.Back();
        traveller.Wait(0.8f);
        traveller.Tap("level1");
        traveller.Until("the entry of a level", static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        traveller.Wait(1);
        traveller.Stop("entry");
        traveller.Tap("startBtn");
        // The view may be there before its battle is, so both are asked for.
        traveller.Until("the battle", static () => Scene.Find<PkView>() is { battle: not null });
        traveller.Wait(2);
        traveller.Stop("battle");
    }
}
