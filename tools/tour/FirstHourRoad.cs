using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>A new player's first hour, with the mouse alone: from the title through ten levels. At each screen she does what it invites her to.</summary>
internal static class FirstHourRoad
{
    private const int LastLevel = 10;
    private const int MostDeeds = 6000;

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    private static PkView? Page => Scene.Find<PkView>();

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        traveller.Stop("home");
        var seen = new HashSet<string>();
        var (battle, player) = (default(Battle), default(BoardPlayer));
        for (var deed = 0; PkProxy.MaxLevel < LastLevel; deed++)
        {
            if (deed > MostDeeds) throw new StopNotReachedException($"level {PkProxy.MaxLevel + 1} was not won after {deed} deeds; on the screen is {Screens()}");

            if (Page is { battle: { } now } && now != battle) (battle, player) = (now, new BoardPlayer(now, new Random(deed)));
            Act(traveller, player, seen);
        }

        traveller.Wait(4);
        traveller.Stop("ten levels");
    }

    private static void Act(Traveller traveller, BoardPlayer? player, HashSet<string> seen)
    {
        if (Scene.Find<GetCGPop>() is not null)
        {
            traveller.Wait(0.6f);
            Look("picture");
            traveller.TapAt(Middle);
            traveller.Wait(0.6f);
        }
        else if (Scene.Find<StoryView>() is not null)
        {
            Look("story");
            StoryRoad.Skim(traveller, "the end of a story", static () => Scene.Find<StoryView>() is null || Scene.Find<GetCGPop>() is not null);
        }
        else if (Scene.Find<PkWinPane>() is { CanGoOn: true })
        {
            traveller.Wait(0.3f);
            Look("won");
            traveller.Tap("surebtn");
        }
        else if (Scene.Find<PkLossPane>() is { IsOpen: true })
        {
            Look("lost");
            traveller.Tap("begin");
        }
        else if (Scene.Find<StepOverPane>() is { IsOpen: true })
        {
            Look("no moves");
            traveller.Tap("closeBtn");
        }
        else if (Scene.Find<PkTarget>() is { IsOpen: true })
        {
            Look("goals");
            traveller.TapAt(Middle);
        }
        else if (GM.inPkModule && Page is { battle.Board.canClickHandler: true })
        {
            Look("battle");
            traveller.Draw([.. player!.Best().Select(Pixel)]);
            traveller.LetGo();
        }
        else if (!GM.inPkModule && Scene.Find<EnterPkPane>() is { IsOpen: true })
        {
            traveller.Wait(0.8f);
            Look("entry");
            traveller.Tap("startBtn");
        }
        else if (!GM.inPkModule && Scene.Find($"level{PkProxy.MaxLevel + 1}") is { } next)
        {
            traveller.Wait(1.5f);
            Look("map");
            traveller.TapAt(Hand.MiddleOf(next));
        }
        else if (Scene.Find<MainUI>() is { Interactive: true })
        {
            traveller.Tap("Search_BTN(GoToAdvanture)");
        }

        traveller.Wait(0.2f);

        void Look(string what)
        {
            var name = $"{PkProxy.MaxLevel + 1}-{what}";
            if (seen.Add(name)) traveller.Stop(name);
        }
    }

    private static string Screens() => string.Join(", ", new Script?[] { Scene.Find<StoryView>(), Page, Scene.Find<EnterPkPane>(), Scene.Find<AdventureView>(), Scene.Find<MainUI>() }
        .Where(static one => one is { Node.ActiveInTree: true }).Select(static one => one!.GetType().Name));

    private static Vector2 Pixel(int cell) => Camera.Main!.WorldToScreen(Page!.Node.ToWorld(BoardPlaces.Of(cell)));
}
