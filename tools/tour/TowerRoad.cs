/*
 * Climbs the tower through real battles. Look opens the ladder and its panes; Walk then gives up
 * two battles and fights on until three floors are won, taking pictures on the way. One round runs
 * from Begin through Fight to either the win pane or GiveUp and Return, and ends on the tower
 * page. Won reads the progress from that page, so it can be called only while the page is there.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>A day in the tower: its ladder and squad, a battle lost and three won, the ranks and the awards.</summary>
internal static class TowerRoad
{
    /// <summary>
    /// Counts the rounds of the climbing loop, lost ones too. The check is for more than 12 and the
    /// count starts at 0, so 13 battles are fought before it throws.
    /// </summary>
    private const int MostBattles = 12;

    public static Guest Climber { get; } = new(static player => (player.MaxBattleLevel, player.Power, player.BattleLevelStar) = (36, 60, 81), "SKBoy001", "SKBoy004");

    private static PkView? Page => Scene.Find<PkView>();

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    public static void Walk(Traveller traveller)
    {
        Look(traveller);

        Begin(traveller, 1, "begin");
        traveller.Stop("battle");
        traveller.Tap("stop");
        traveller.Wait(0.5f);
        traveller.Stop("pause");
        traveller.Tap("continueBtn");
        // Brings the battle to its end without playing its moves, so that the pane for it can be
        // seen.
        Page!.Node.CallByName("EndOfBattle", false);
        traveller.Wait(0.8f);
        traveller.Stop("no-moves");
        GiveUp(traveller);
        traveller.Stop("lost");
        Return(traveller, "giveupBtn");
        traveller.Stop("after-defeat");

        Begin(traveller, 1, "begin-again");
        // Given up from a running battle this time, by way of the pause pane.
        GiveUp(traveller);
        Return(traveller, "giveupBtn");

        for (var battles = 0; Won() < 3; battles++)
        {
            if (battles > MostBattles) throw new StopNotReachedException("the tower was not climbed");

            // Kept before the battle starts, as the tower page is needed to read it and the number
            // names the pictures after the win. With one floor won this is 2; a lost battle leads
            // to the same floor again.
            var floor = Won() + 1;
            Begin(traveller, floor);
            if (!Fight(traveller))
            {
                GiveUp(traveller);
                Return(traveller, "giveupBtn");
                continue;
            }

            // Allows 40 seconds instead of the usual 20.
            traveller.Until("the way on", static () => Scene.Find<PkWinPane>() is { CanGoOn: true }, 40);
            traveller.Stop($"won-{floor}");
            traveller.Tap("surebtn");
            // Return is not used here: its two seconds of waiting would pass before the film of
            // the climb, which runs for 1.8 seconds.
            traveller.Until("the tower", static () => Scene.Find<PKTaskView>() is not null);
            traveller.Film($"climb-{floor}", 6, 0.3f);
        }

        traveller.Wait(1);
        traveller.Stop("clear");
        Open(traveller, "awardBtn", "awards-won");
        Open(traveller, "rankBtn", "ranks-after");
        traveller.Back();
        traveller.Film("closes", 4, 0.06f);
        traveller.Wait(1);
        traveller.Stop("home");
    }

    /// <summary>The tower and its panes.</summary>
    public static void Look(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Tap("BTN_PKTask");
        traveller.Film("opens", 4, 0.06f);
        traveller.Until("the ladder", static () => Scene.Find("butterfly") is not null);
        traveller.Wait(1.5f);
        traveller.Stop("ladder");
        Open(traveller, "level1", "entry");
        Open(traveller, "rankBtn", "ranks");
        Open(traveller, "awardBtn", "awards");
        Open(traveller, "helpBtn", "help");
    }

    internal static int Won() => Scene.Find("level1")!.Get<PKTaskLevelItem>()!.startLevel;

    private static void Open(Traveller traveller, string button, string stop)
    {
        traveller.Tap(button);
        traveller.Wait(1.2f);
        traveller.Stop(stop);
        traveller.Back();
        traveller.Wait(0.8f);
    }

    /// <summary>
    /// Expects the tower page. The board counts as open only when it takes clicks and the goals are
    /// gone; a page or battle that is not there yet counts as not open.
    /// </summary>
    internal static void Begin(Traveller traveller, int floor, string? film = null)
    {
        traveller.Tap($"level{floor}");
        traveller.Wait(1);
        traveller.Tap("startBtn");
        if (film is not null) traveller.Film(film, 12, 0.1f);
        traveller.Until("an open board", static () => Page?.battle?.Board.canClickHandler == true && Scene.Find<PkTarget>() is null);
        traveller.Wait(1);
    }

    internal static bool Fight(Traveller traveller)
    {
        var battle = Page!.battle!;
        // A new generator with the same seed for each battle, so the player's random draws start
        // alike every time.
        var player = new BoardPlayer(battle, new Random(3));
        // Plays the best link until the battle is won or the steps have failed; the result tells
        // which.
        while (!battle.IsWon && !battle.Steps.fail)
        {
            player.Link(player.Best());
            player.Rest();
            traveller.Wait(0.05f);
        }

        return battle.IsWon;
    }

    internal static void GiveUp(Traveller traveller)
    {
        // Out of moves, closing the StepOverPane is enough; otherwise the way leads through the
        // pause pane. Both end at the PkLossPane.
        if (Scene.Find<StepOverPane>() is not null)
        {
            traveller.Wait(0.5f);
            traveller.Tap("closeBtn");
        }
        else
        {
            traveller.Tap("stop");
            traveller.Wait(0.5f);
            traveller.Tap("giveupBtn");
        }

        traveller.Until("the defeat", static () => Scene.Find<PkLossPane>() is not null);
        traveller.Wait(1.5f);
    }

    /// <summary>
    /// Leaves a pane by the given button. On the loss pane this is giveupBtn, the same name as in
    /// the pause pane, so GiveUp must have come first.
    /// </summary>
    internal static void Return(Traveller traveller, string button)
    {
        traveller.Tap(button);
        traveller.Until("the tower", static () => Scene.Find<PKTaskView>() is not null);
        traveller.Wait(2);
    }
}
