/*
 * Leads a Traveller by taps, waits and named stops through the pages of the knights and the
 * goddess, and sets up two kinds of player for them. First starts without a knight, sends a
 * request for one and looks again. Walk levels, awakens and dresses one knight, looks at others,
 * then visits the goddess, a battle and the same knight after a restart. Both move about with GoTo
 * and Visit. Walk is one chain: its later stops show what its earlier taps brought about, so its
 * steps cannot be moved freely.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The knights' and the goddess's rooms, and everything that is raised, bought and worn there.</summary>
internal static class KnightsRoad
{
    /// <summary>
    /// Walk spends on this knight, and looks at him again after the restart to see that the changes
    /// have stayed.
    /// </summary>
    private const string Ferryman = "SKBoy001";
    private const string Awakened = "SKBoy009";

    /// <summary>Has nine of ten knights, and something to spend.</summary>
    public static Guest Collector { get; } = new(
        static player =>
        {
            (player.Gold, player.Money, player.Brand, player.DawnStone, player.PlayerLevel, player.WaterStone, player.MaxBattleLevel) = (42480, 860, 95, 30, 16, 50, 12);
            // Levels go by position and Zip ends with the shorter list, so the nine numbers must
            // keep step with the nine codes below. The first knight gets level 15 and 40 * 15 =
            // 600 IntimacyExp, the last one level 18 and 720.
            foreach (var (knight, level) in player.Knights!.Zip([15, 12, 9, 8, 12, 7, 5, 3, 18])) (knight.KnightLevel, knight.IntimacyExp) = (level, 40 * level);
            (player.Knights!.Find(static knight => knight.Code == Awakened)!.AwakenLevel, player.Knights![4].AwakenLevel) = (3, 1);
        },
        Ferryman, "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy005", "SKBoy006", "SKBoy007", Awakened, "SKBoy010");

    /// <summary>Has met nobody yet.</summary>
    public static Guest Newcomer { get; } = new(static player => player.Money = 1000);

    /// <summary>
    /// Needs a player without knights: with one already there, the stops for nobody would show him
    /// and the wait for a knight would end at once.
    /// </summary>
    public static void First(Traveller traveller)
    {
        Roads.Return(traveller);
        GoTo(traveller, "GoToKnight");
        traveller.Stop("nobody");
        traveller.Tap("tab2");
        traveller.Wait(0.6f);
        traveller.Stop("nobody-of-earth");
        GoTo(traveller, "GoToGoddess");
        traveller.Stop("goddess");
        // Sent straight to the server instead of through a button; the answer comes later, so the
        // next line polls the player's data before the knights' page is opened again.
        NetManager.Send(new SkRQ { Type = SkRQ.ForCrystals });
        traveller.Until("a knight", static () => GameManager.GetPlayerData()?.Knights is { Count: > 0 });
        GoTo(traveller, "GoToKnight");
        traveller.Tap("tab0");
        traveller.Wait(0.6f);
        traveller.Stop("one");
    }

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        GoTo(traveller, "GoToKnight");
        traveller.Stop("overview");
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        // Each swipe covers a third of the screen's height, so on a screen 1200 high the two move
        // 400 each.
        for (var i = 0; i < 2; i++) traveller.Swipe(middle, middle + new Vector2(0, Screen.Height / 3f), 6);
        traveller.Wait(1.2f);
        traveller.Stop("overview-end");

        Visit(traveller, Ferryman);
        traveller.Stop("detail");
        traveller.Tap("LVUP_BTN");
        traveller.Film("level-up", 6, 0.18f);
        traveller.Tap("Awake_BTN");
        traveller.Wait(0.8f);
        traveller.Stop("awakening");
        traveller.Tap("BTN_confirm");
        traveller.Film("awakening", 7, 0.2f);
        traveller.Tap("NextBtn");
        traveller.Wait(1);
        traveller.Stop("skin-for-sale");
        traveller.Tap("UnLockSkin_BTN");
        traveller.Wait(1);
        traveller.Stop("purchase");
        traveller.Tap("BTN_Confirm");
        // Find gives null once the window has gone. The tap on UseSkin_BTN has to wait for that,
        // as the window lies over the page.
        traveller.Until("the end of the purchase", static () => Scene.Find<KnightSwapPop>() is null);
        traveller.Wait(0.3f);
        traveller.Stop("bought");
        traveller.Tap("UseSkin_BTN");
        traveller.Wait(1);
        traveller.Stop("worn");
        traveller.TapAt(middle + new Vector2(0, Screen.Height / 6f));
        traveller.Wait(1.5f);
        traveller.Stop("zoomed");
        traveller.Back();
        traveller.Wait(1);
        // Collector leaves this code out, so his room shows a knight whom the player does not
        // have.
        Visit(traveller, "SKBoy008");
        traveller.Stop("not-met");
        traveller.Tap("NextBtn");
        traveller.Tap("UnLockSkin_BTN");
        traveller.Wait(1);
        traveller.Stop("purchase-not-met");
        traveller.Back();
        traveller.Wait(0.5f);
        Visit(traveller, Awakened);
        traveller.Tap("SetMain_BTN");
        traveller.Wait(0.5f);
        traveller.Stop("awakened");
        traveller.Tap("Detail_BTN");
        traveller.Wait(2);
        traveller.Stop("biography");
        PageManager.Instance!.CloseBOL();
        traveller.Wait(1);
        GoTo(traveller, "GoToMain");
        traveller.Stop("home");

        // Opened by code, with no button tapped; Back closes it again before the next page is
        // sought.
        Sheets.Open<KnightChangePop>(blocker: PopBlockerType.TransparentBlocker);
        traveller.Wait(1);
        traveller.Stop("chooser");
        traveller.Back();
        traveller.Wait(0.5f);

        GoTo(traveller, "GoToGoddess");
        traveller.Stop("goddess");
        traveller.TapAt(middle + new Vector2(0, Screen.Height / 6f));
        traveller.Wait(1.5f);
        traveller.Stop("goddess-speaks");
        traveller.Back();
        traveller.Wait(1);
        traveller.Tap("LVUP_BTN");
        traveller.Film("goddess-level-up", 3, 0.25f);
        traveller.Tap("Awake_BTN");
        traveller.Wait(0.8f);
        traveller.Stop("goddess-awakening");
        traveller.Back();
        traveller.Wait(0.5f);

        // ShowBattle ends inside the battle with the roster open. The restart is what leads out of
        // it, and also makes the last stops show stored data.
        ShowBattle(traveller);
        traveller.Restart();
        Roads.Return(traveller);
        traveller.Stop("home-again");
        Visit(traveller, Ferryman);
        traveller.Stop("detail-again");
    }

    /// <summary>Who stands above the board wears and knows what he has just got.</summary>
    private static void ShowBattle(Traveller traveller)
    {
        // RqsStartPk takes no level, so it has to be set first.
        PkProxy.curLevel = 12;
        PkProxy.RqsStartPk();
        traveller.Until("the goals", static () => Scene.Find<PkTarget>() is { IsRead: true });
        traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
        // The view is taken for granted here, so this may only be asked after the goals have been
        // seen.
        traveller.Until("an open board", static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        traveller.Wait(1.2f);
        traveller.Stop("battle");
        traveller.Tap("changeBtn4");
        traveller.Wait(0.5f);
        traveller.Stop("roster");
    }

    private static void Visit(Traveller traveller, string knight)
    {
        GoTo(traveller, "GoToKnight");
        // Opening him by his code spares a search through the list; the code must be one that
        // KnightTables knows.
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(knight)!);
        traveller.Wait(1.2f);
    }

    private static void GoTo(Traveller traveller, string button)
    {
        traveller.Tap(button);
        traveller.Wait(1);
    }
}
