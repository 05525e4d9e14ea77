/*
 * Plays staged battles to show what surrounds the rules. Walk first goes from the map into a
 * battle and out again by the buttons, then opens further battles through BattleRoad.Begin and
 * changes their boards directly to bring about a long link, an enemy's move, a rising statue and
 * the finale. View and Board look up the current battle on each use, so they follow along when
 * Begin opens the next one. Steps that set the board moving are followed by a wait, because the
 * next one needs it at rest.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>What a battle shows around its rules: auras, stars in the finale, statues, previews, and the way in and out.</summary>
internal static class AuraRoad
{
    private static PkView View => Scene.Find<PkView>()!;

    /// <summary>
    /// Needs an open PkView whose battle has been created; Begin and the wait in Way see to that.
    /// </summary>
    private static LevelManager Board => View.battle!.Board;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        Way(traveller);

        // Long links.
        BattleRoad.Begin(traveller, 5);
        // The path runs along row 6 from 0 to 7 and back along row 7 from 7 to 0, so that
        // neighbours in the array also touch on the board. Key(6, 7) is followed by Key(7, 7), for
        // example.
        var cells = Enumerable.Range(0, 8).Select(static x => LevelManager.Key(6, x)).Concat(Enumerable.Range(0, 8).Select(static x => LevelManager.Key(7, 7 - x))).ToArray();
        foreach (var cell in cells) Board.Become(Board.map[cell]!, "2");
        // The link stops at eight cells and the hand stays down, so the next stops can show it
        // held.
        traveller.Draw([.. cells[..8].Select(BattleRoad.Pixel)]);
        traveller.Wait(0.4f);
        traveller.Stop("eight");
        traveller.Wait(4);
        traveller.Stop("held");
        // Cells 8 to 14 add seven to the eight already linked, which makes fifteen. The sixteenth
        // was changed too but stays out of the link.
        foreach (var cell in cells[8..15])
        {
            Hand.Move(BattleRoad.Pixel(cell));
            traveller.Wait(0.05f);
        }

        traveller.Wait(0.4f);
        traveller.Stop("fifteen");
        traveller.LetGo();
        traveller.Film("cut-in", 3, 0.6f);
        BattleRoad.Rest(traveller);

        // The enemy acts.
        View.battle!.Show.EnemyActs();
        Board.setRangeEnemyEqu("3051", 3);
        traveller.Wait(0.5f);
        traveller.Stop("enemy-acts");
        BattleRoad.Rest(traveller);

        // A statue that lies bare rises.
        var statues = Enumerable.Range(1, PkProxy.Tables.LevelCount).First(static level => PkProxy.Tables.Level(level).Finish_condition!.Contains("zuidiceng", StringComparison.Ordinal));
        // The variable holds a level number: the first level whose Finish_condition names
        // zuidiceng. First throws if the tables have none.
        BattleRoad.Begin(traveller, statues);
        foreach (var cell in LevelManager.Cells)
        {
            foreach (var layer in new[] { Board.groundHDic, Board.maskHDic })
            {
                if (layer[cell] is not { } cover) continue;

                // The cover is taken out of the layer and also made to vanish on screen; doing one
                // without the other would leave rules and picture apart.
                layer[cell] = null;
                View.battle!.Show.Vanish(cover, 0);
            }
        }

        View.battle!.Show.Hint([]);
        var player = new BoardPlayer(View.battle!, new Random(3));
        traveller.Draw([.. player.Best().Select(BattleRoad.Pixel)]);
        traveller.LetGo();
        // Both must hold: a HinderLook has appeared, and no cell has anything left in the bottom
        // layer.
        traveller.Until("a statue", static () => Scene.Find<HinderLook>() is not null && LevelManager.Cells.ToArray().All(static cell => Board.bottomHDic[cell] is null), 10);
        traveller.Film("statue", 4, 0.3f);

        // The goals are met: moves turn into points, and points into stars.
        BattleRoad.Begin(traveller, 13);
        // The keys are copied first because the loop writes to the same dictionary. With the goals
        // at zero, the next link is enough to bring on the finale.
        foreach (var goal in View.battle!.Target.targetDic.Keys.ToArray()) View.battle.Target.targetDic[goal] = 0;
        // A new player is needed, since the one above was made for the battle before.
        player = new BoardPlayer(View.battle, new Random(5));
        traveller.Draw([.. player.Best().Select(BattleRoad.Pixel)]);
        traveller.LetGo();
        traveller.Until("the finale", static () => View.battle!.complete);
        traveller.Film("finale", 10, 0.6f);
        traveller.Until("the victory", static () => Scene.Find<PkWinPane>() is { IsOpen: true }, 60);
        traveller.Film("won", 8, 0.5f);
    }

    /// <summary>From the map into the first battle and back, picture by picture.</summary>
    private static void Way(Traveller traveller)
    {
        traveller.Tap("Search_BTN(GoToAdvanture)");
        traveller.Until("the first level", static () => Scene.Find("level1") is not null);
        traveller.Wait(3);
        traveller.Tap("level1");
        traveller.Until("the entry of a level", static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        traveller.Wait(1);
        traveller.Tap("startBtn");
        traveller.Until("the battle", static () => Scene.Find<PkView>() is { battle: not null });
        traveller.Film("way-in", 8, 0.07f);
        // This also holds when no PkTarget is in the scene at all, so it does not matter whether
        // the pane is closed or removed.
        traveller.Until("the goals leave by themselves", static () => Scene.Find<PkTarget>() is not { IsOpen: true });
        traveller.Wait(1.5f);
        traveller.Stop("first-battle");
        // The loss is called up directly, which spares playing the battle to its end.
        View.showPkLoss();
        traveller.Wait(1);
        traveller.Stop("lost");
        traveller.Tap("giveupBtn");
        traveller.Film("way-back", 6, 0.07f);
        traveller.Wait(1);
    }
}
