/*
 * Walks one battle from the home page to defeat by giving up, filming both changes of screen. Each
 * tap is followed by a wait for the state it should bring about, since the next tap needs that
 * screen to be open. Four pictures at the start, one of the link and three at the end make eight.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>Eight pictures from the tap that begins a battle to its first link, and back to the map. In none of them two screens shine through each other.</summary>
internal static class FilmRoad
{
    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        traveller.Tap("Search_BTN(GoToAdvanture)");
        traveller.Until("the first level", static () => Scene.Find("level1") is not null);
        traveller.Wait(3);
        traveller.Tap("level1");
        traveller.Until("the entry of a level", static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        traveller.Wait(1);
        traveller.Tap("startBtn");
        traveller.Film("begins", 4, 0.14f);
        traveller.Until("the goals", static () => Scene.Find<PkTarget>() is { IsOpen: true });
        // Needs the wait above it: before the goals have opened, this condition already holds,
        // because it is also true when no PkTarget is found.
        traveller.Until("the goals leave", static () => Scene.Find<PkTarget>() is not { IsOpen: true });
        traveller.Wait(0.5f);
        var battle = Scene.Find<PkView>()!.battle!;
        // The fixed seed keeps the player's random choices the same from run to run. The link
        // stays held until LetGo, so the picture below shows it unfinished.
        traveller.Draw([.. new BoardPlayer(battle, new Random(5)).Best().Select(BattleRoad.Pixel)]);
        traveller.Wait(0.3f);
        traveller.Stop("link");
        traveller.LetGo();
        traveller.Until("a quiet board", static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        traveller.Tap("stop");
        traveller.Until("the pause", static () => Scene.Find<PkStopPane>() is { IsOpen: true });
        traveller.Tap("giveupBtn");
        traveller.Until("the end", static () => Scene.Find<PkLossPane>() is { Node.ActiveInTree: true });
        traveller.Wait(1);
        traveller.Tap("giveupBtn");
        traveller.Film("back", 3, 0.14f);
    }
}
