namespace Orvane.Tour;

/// <summary>The knights' and the goddess's rooms, and everything that is raised, bought and worn there.</summary>
internal static class KnightsRoad
{
    public static Guest Guest { get; } = new(
        static player =>
        {
            (player.Gold, player.Money, player.Brand, player.DawnStone, player.PlayerLevel, player.WaterStone) = (42480, 860, 95, 30, 16, 50);
            foreach (var (knight, level) in player.Knights!.Zip([15, 12, 9, 8, 12, 7, 5, 3, 18, 20])) knight.KnightLevel = level;
            player.Knights![7].AwakenLevel = 3;
        },
        "SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy005", "SKBoy006", "SKBoy007", "SKBoy009");

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        GoTo(traveller, "GoToKnight");
        traveller.Stop("overview");
        Visit(traveller, "SKBoy001");
        traveller.Stop("detail");
        traveller.Tap("LVUP_BTN");
        traveller.Film("level-up", 6, 0.2f);
        traveller.Tap("Awake_BTN");
        traveller.Wait(0.8f);
        traveller.Stop("awakening");
        traveller.Tap("BTN_confirm");
        traveller.Film("awakening", 6, 0.22f);
        traveller.Tap("NextBtn");
        traveller.Wait(1);
        traveller.Stop("skin-for-sale");
        traveller.Tap("UnLockSkin_BTN");
        traveller.Wait(1);
        traveller.Stop("purchase");
        traveller.Tap("BTN_Confirm");
        traveller.Wait(1.5f);
        traveller.Stop("bought");
        traveller.Tap("UseSkin_BTN");
        traveller.Wait(1);
        traveller.Stop("worn");
        traveller.Tap("ground");
        traveller.Wait(1.5f);
        traveller.Stop("zoomed");
        traveller.Back();
        traveller.Wait(1);
        Visit(traveller, "SKBoy009");
        traveller.Stop("awakened");
        Visit(traveller, "SKBoy008");
        traveller.Stop("not-met");
        GoTo(traveller, "GoToGoddess");
        traveller.Stop("goddess");
        traveller.Tap("Awake_BTN");
        traveller.Wait(0.8f);
        traveller.Stop("goddess-awakening");
        traveller.Back();
        traveller.Wait(0.5f);
    }

    private static void Visit(Traveller traveller, string knight)
    {
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(knight)!);
        traveller.Wait(1.5f);
    }

    private static void GoTo(Traveller traveller, string button)
    {
        traveller.Tap(button);
        traveller.Wait(1);
    }
}
