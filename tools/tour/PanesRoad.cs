/*
 * Shows the panes over a battle without playing one out: the goals, the choice of knights, the
 * pause, then a defeat and a victory. Both ends are forced by calls into the PkView, so they come
 * out the same on each run. The defeat has to come first, as its pane holds the button that begins
 * the second battle.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>What lies over a battle: its goals, who fights, the pause, and its ends.</summary>
internal static class PanesRoad
{
    private const string Goods = "gold:180;water_stone:2;dawn_stone:1";

    /// <summary>
    /// Looked up at each use, because a second battle begins midway; valid only once a battle has
    /// started.
    /// </summary>
    private static PkView View => Scene.Find<PkView>()!;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        NetManager.Send(new SkRQ { Type = SkRQ.ForCrystals });
        traveller.Until("a knight", static () => GameManager.GetPlayerData()?.Knights is { Count: > 0 });
        PkProxy.curLevel = 1;
        PkProxy.RqsStartPk();
        traveller.Until("the goals", static () => Scene.Find<PkTarget>() is { IsOpen: true });
        // Short enough to catch the goals before IsRead is set, which the next wait is for.
        traveller.Wait(0.35f);
        traveller.Stop("goals-fall");
        traveller.Until("all goals", static () => Scene.Find<PkTarget>() is { IsRead: true });
        traveller.Stop("goals");
        traveller.TapAt(Middle);
        traveller.Until("an open board", static () => View.battle!.Board.canClickHandler);
        traveller.Wait(1.2f);
        traveller.Stop("seats");

        traveller.Tap("changeBtn4");
        traveller.Wait(0.5f);
        traveller.Stop("choose");
        traveller.Back();
        traveller.Tap("stop");
        traveller.Wait(0.5f);
        traveller.Tap("music");
        traveller.Wait(0.3f);
        traveller.Stop("pause");
        traveller.Tap("music");
        traveller.Tap("continueBtn");

        // Called by name, with false for a defeat and true, further down, for a victory.
        View.Node.CallByName("EndOfBattle", false);
        traveller.Wait(0.5f);
        traveller.Stop("no-moves");
        traveller.Tap("closeBtn");
        traveller.Wait(1);
        traveller.Stop("lose");

        traveller.Tap("begin");
        traveller.Until("another battle", static () => Scene.Find<PkTarget>() is { IsOpen: true });
        traveller.TapAt(Middle);
        traveller.TapAt(Middle);
        traveller.Wait(1);
        View.Node.CallByName("EndOfBattle", true);
        View.battle!.Show.Won();
        Scene.Find<PkWinPane>()!.setInfo(View.battleId, 3, ",,0,0,", 48600);
        traveller.Wait(1.4f);
        traveller.Stop("win-stars");
        traveller.Wait(1);
        // Sent only after the stop with the stars, so that the two stages of the pane are seen
        // apart.
        GM.facade.Send(Notices.PkAward, Goods);
        traveller.Wait(1.5f);
        traveller.Stop("win");
    }

    private static Vector2 Middle => new(Screen.Width / 2f, Screen.Height / 2f);
}
