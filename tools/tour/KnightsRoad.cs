namespace Orvane.Tour;

/// <summary>The knights' and the goddess's rooms, and everything that is raised, bought and worn there.</summary>
internal static class KnightsRoad
{
    public static Guest Guest { get; } = new(
        static player =>
        {
            (player.Gold, player.Money, player.Brand, player.DawnStone, player.PlayerLevel) = (42480, 860, 95, 30, 16);
            foreach (var (knight, level) in player.Knights!.Zip([15, 12, 9, 8, 12, 7, 5, 3, 18, 20])) knight.KnightLevel = level;
        },
        "SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy005", "SKBoy006", "SKBoy007", "SKBoy009", "SKBoy00102");

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        GoTo(traveller, "GoToKnight");
        traveller.Stop("overview-none");
        Sheets.Open<KnightChangePop>(blocker: PopBlockerType.TransparentBlocker);
        traveller.Wait(1);
        traveller.Stop("chooser");
        traveller.Back();
        traveller.Wait(0.5f);
        Sheets.Open<KnightSwapPop>(new KnightSwapPopVO { KnightCode = "SKBoy010", Price = 120, ConfirmAction = static _ => { } });
        traveller.Wait(1);
        traveller.Stop("purchase");
    }

    private static void GoTo(Traveller traveller, string button)
    {
        traveller.Tap(button);
        traveller.Wait(1);
    }
}
