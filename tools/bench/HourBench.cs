/*
 * Starts the program a second time and lets that process play rounds of visits and battles until
 * its uptime reaches an hour. Run only waits for the child, which Program sends to Play. Play
 * takes a memory reading after a round if the uptime lies in one of two windows, and prints the
 * middle of both and their ratio. Walk is one such round; its number chooses the knight, the level
 * and the random seed.
 */
using System.Diagnostics;
using System.Numerics;
using myspace;
using Orvane.Engine;
using Orvane.Tour;

namespace Orvane.Bench;

/// <summary>
/// An hour of walking through all rooms, played as fast as the machine can: what the process needs then against what it needed after ten
/// minutes. It runs in a process of its own, with the real program and its world.
/// </summary>
internal static class HourBench
{
    public const string Child = "--hour";

    private const double Early = 600;
    private const double Hour = 3600;
    private const double Looks = 200;

    /// <summary>
    /// None is above 59, the MaxBattleLevel that Play gives the guest.
    /// </summary>
    private static readonly int[] levels = [13, 27, 41, 55, 59];

    public static void Run()
    {
        // The output is not redirected, so the child's figures appear among those of this process.
        using var program = Process.Start(Environment.ProcessPath!, [Child]);
        program.WaitForExit();
        // Only a failure is passed on. A success leaves the exit code alone, so it can't wipe out
        // one that an earlier group has set.
        if (program.ExitCode != 0) Environment.ExitCode = program.ExitCode;
    }

    /// <summary>The measured program. It prints its own figures.</summary>
    public static void Play()
    {
        var pictures = Directory.CreateTempSubdirectory("orvane-bench-").FullName;
        var guest = new Guest(static player => (player.MaxBattleLevel, player.Power, player.Money, player.Gold) = (59, 5000, 5000, 50_000), [.. Enumerable.Range(1, 10).Select(static number => $"SKBoy{number:000}")]);
        using (var traveller = new Traveller(pictures, "hour", guest: guest, date: new DateTime(2020, 3, 2, 20, 0, 0)) { Only = ["none"] })
        {
            Roads.Return(traveller);
            var visitor = new Visitor(traveller);
            // The middle one of several looks: how many pictures lie together with those that are seen is chance.
            var (early, late) = (new List<double>(), new List<double>());
            // The uptime is looked at between rounds only, so the last round may end past 3600
            // seconds, and its reading still counts as late.
            for (var round = 0; Clock.Uptime < Hour; round++)
            {
                Walk(traveller, visitor, round);
                // The window reaches from 400 to 800 seconds, and the late one begins at 3200, so
                // both span 400 seconds. A window in which no round ended would leave its list
                // empty.
                if (Clock.Uptime is > Early - Looks and < Early + Looks) early.Add(Visitor.Memory());
                if (Clock.Uptime > Hour - (2 * Looks)) late.Add(Visitor.Memory());
            }

            Figures.Print("hour.early-mb", Figures.Middle(early));
            Figures.Print("hour.mb", Figures.Middle(late));
            Figures.Print("hour.ratio", Figures.Middle(late) / Figures.Middle(early));
        }

        // The traveller was given this folder, so it is deleted only after the block above has
        // disposed him.
        Directory.Delete(pictures, recursive: true);
    }

    private static void Walk(Traveller traveller, Visitor visitor, int round)
    {
        Look<MessagePop>("BTN_Message");
        Look<RankPop>("BTN_Rank");
        Look<ActivityView>("BTN_Activity");
        Look<TaskView>("BTN_Task");
        Look<PKTaskView>("BTN_PKTask");
        Look<GoddessUI>("GoToGoddess");
        Look<WarpGateUI>("GoToGate");
        Look<ShopUI>("GoToShop");
        Look<DatePage>("GoToDate");
        Look<BOL_MainPage>("BookOfLight");
        visitor.Open<KnightOverviewUI_V2>("GoToKnight");
        // Round 0 opens SKBoy001, round 9 SKBoy010, and round 10 starts over. The range has to
        // match the ten knights the guest is made with.
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode($"SKBoy{(round % 10) + 1:000}")!);
        traveller.Wait(3);
        visitor.ComeTo<MainUI>();
        PkProxy.curLevel = levels[round % levels.Length];
        PkProxy.RqsStartPk();
        traveller.Until("the goals", static () => Scene.Find<PkTarget>() is { IsRead: true });
        traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
        traveller.Until("an open board", static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        var battle = Scene.Find<PkView>()!.battle!;
        // Seeded with the round, so the same round draws the same random numbers in another run.
        var player = new BoardPlayer(battle, new Random(round));
        // Two links at most, fewer if the battle is over sooner. The wait below accepts a finished
        // battle too, so it doesn't hang on a board that may not open again.
        for (var link = 0; link < 2 && !battle.complete; link++)
        {
            traveller.Draw([.. player.Best().Select(BattleRoad.Pixel)]);
            traveller.LetGo();
            traveller.Until("the end of a turn", () => battle.Board.canClickHandler || battle.complete, 60);
        }

        visitor.ComeTo<MainUI>();

        // Comes back to the main page after the visit, because the next button is looked for from
        // there.
        void Look<T>(string button) where T : class, ISheet
        {
            visitor.Open<T>(button);
            traveller.Wait(2);
            visitor.ComeTo<MainUI>();
        }
    }
}
