/*
 * Photographs the summoning gate while draws of different kinds are played on it. The first draw
 * comes from the real button; the others are made-up results that Show hands straight to the page.
 * Film takes pictures at fixed moments, and Leave waits for the hint, taps the result away and
 * waits until the gate is ready again, so each draw must be left before the next begins. Walk ends
 * with the stall and the home page, while Entrances goes through ten knights.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The summoning gate: its page, whoever and whatever comes out of it, and the stall beside it.</summary>
internal static class GateRoad
{
    /// <summary>
    /// Seconds count from the start of the film, not from the previous picture. Keep them
    /// ascending: a moment listed after a later one would be taken at once, too late.
    /// </summary>
    private static readonly (float Seconds, string Name)[] film =
    [
        (0.12f, "lets-go"), (0.5f, "northern-lights"), (1.05f, "pages-fly-home"), (1.5f, "one-breath"), (1.66f, "bloom"), (1.85f, "out-of-the-light"), (2.1f, "colour"), (2.6f, "a-face"), (3.2f, "name"), (3.6f, "mark"), (4.4f, "rest"),
    ];

    private static WarpGateUI Page => Scene.Find<WarpGateUI>()!;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        Open(traveller);
        traveller.Stop("page");
        traveller.Tap("BTN_Chances");
        traveller.Wait(0.8f);
        traveller.Stop("chances");
        traveller.Back();
        traveller.Wait(0.5f);
        traveller.Tap("BTN_GainKnightRMB");
        Film(traveller, "first");
        Leave(traveller, "first");
        traveller.Stop("after");

        // From here on the results are invented and no button is tapped, so what is shown doesn't
        // depend on chance.
        Show(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } });
        Film(traveller, "rare");
        Leave(traveller, "rare");
        Show(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy009" } });
        Film(traveller, "very-rare");
        Leave(traveller, "very-rare");

        // Codes and counts are lists that belong together by position: one dawn_stone and five
        // brand.
        Show(new SkRP { MeetSkinCode = "SKBoy001", MeetSkinTimes = 2, ItemCode = "dawn_stone,brand", ItemCount = "1,5" });
        traveller.Wait(4);
        traveller.Stop("again-strip");
        traveller.Wait(3);
        traveller.Stop("again-things");
        Leave(traveller, "again");

        Show(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy00102" } });
        traveller.Wait(5);
        traveller.Stop("skin");
        Leave(traveller, "skin");

        Show(new SkRP { ItemCode = "gold,water_stone", ItemCount = "300,5" });
        traveller.Wait(1.9f);
        traveller.Stop("things-leap");
        traveller.Wait(2.5f);
        traveller.Stop("things");
        Leave(traveller, "things");
        Show(new SkRP { ItemCode = "star_key", ItemCount = "1" });
        traveller.Wait(0.5f);
        // A tap half a second in cuts the showing short; the picture then checks where it lands.
        traveller.TapAt(Middle);
        traveller.Wait(0.5f);
        traveller.Stop("thing-skipped");
        Leave(traveller, "thing");

        Show(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy008" } });
        traveller.Wait(0.5f);
        traveller.TapAt(Middle);
        traveller.Wait(0.6f);
        traveller.Stop("knight-skipped");
        Leave(traveller, "skipped");
        Show(new SkRP { MeetSkinCode = "SKBoy001", MeetSkinTimes = 2, ItemCode = "dawn_stone,brand", ItemCount = "1,5" });
        traveller.Wait(0.5f);
        traveller.TapAt(Middle);
        traveller.Wait(0.8f);
        // This draw gets a second tap, 0.8 seconds after the first, where the other skipped ones
        // get a single tap.
        traveller.TapAt(Middle);
        traveller.Wait(0.4f);
        traveller.Stop("again-skipped");
        Leave(traveller, "again-skipped");

        Exchange(traveller);
    }

    /// <summary>Closed in the middle of a draw, the game still has what was drawn. Then all ten, each in his own light.</summary>
    public static void Entrances(Traveller traveller)
    {
        Roads.Enter(traveller);
        Open(traveller);
        traveller.Tap("BTN_GainKnightRMB");
        traveller.Wait(0.8f);
        Roads.ComeBack(traveller);
        traveller.Wait(1);
        traveller.Stop("kept");
        Open(traveller);
        for (var i = 1; i <= 10; i++)
        {
            // The number is padded to three digits: 1 gives SKBoy001, 10 gives SKBoy010.
            Show(new SkRP { Skin = new SkinProperty { SkinCode = $"SKBoy{i:000}" } });
            traveller.Wait(2.2f);
            traveller.Stop($"{i}-steps-out");
            traveller.Wait(3);
            traveller.Stop($"{i}-stands");
            Leave(traveller, $"{i}");
        }
    }

    private static void Exchange(Traveller traveller)
    {
        // Set before the stall opens, so that it opens with this amount.
        GameManager.GetPlayerData()!.Brand = 86;
        traveller.Tap("BTN_Swap");
        traveller.Wait(1);
        traveller.Stop("exchange");
        traveller.Tap("item1");
        traveller.Wait(0.6f);
        traveller.Stop("exchange-question");
        traveller.Back();
        traveller.Wait(0.5f);
        traveller.Tap("item6");
        traveller.Wait(1.5f);
        traveller.Stop("exchange-knight");
        // Two steps back, with a pause between them: one from what item6 opened, one from the
        // stall itself.
        traveller.Back();
        traveller.Wait(0.6f);
        traveller.Back();
        traveller.Wait(0.6f);

        (GameManager.GetPlayerData()!.Money, GameManager.GetPlayerData()!.StarKey, GameManager.GetPlayerData()!.FriendCoin) = (20, 0, 90);
        // The purse was changed directly and no notice was sent, so the page gets a little over a
        // second before the picture.
        traveller.Wait(1.1f);
        traveller.Stop("empty-purse");
        traveller.Tap("Back_BTN");
        traveller.Until("the home page", static () => Scene.Find<MainUI>() is { Interactive: true });
        traveller.Wait(0.6f);
        traveller.Stop("home");
    }

    private static void Open(Traveller traveller)
    {
        traveller.Tap("GoToGate");
        traveller.Until("the gate", static () => Scene.Find<WarpGateUI>() is { Enable: true });
        traveller.Wait(1.2f);
    }

    private static void Show(SkRP drawn) => Page.StartShowGain(drawn);

    private static void Film(Traveller traveller, string name)
    {
        // The film's clock starts once GM.clickSound is false; all moments are measured from
        // there.
        traveller.Until("the film", static () => !GM.clickSound);
        var begin = Clock.ExactTime;
        foreach (var (seconds, moment) in film)
        {
            // Waiting for an absolute time keeps delays from adding up. With a start at 10, bloom
            // is due at 11.66 however long the pictures before it took.
            traveller.Until(moment, () => Clock.ExactTime >= begin + seconds);
            traveller.Stop($"{name}-{moment}");
        }
    }

    private static void Leave(Traveller traveller, string name)
    {
        // The tap has to wait for the hint, since an earlier one would skip the film instead of
        // leaving it.
        traveller.Until("the end of the film", static () => Scene.Find<GainUIManager>()!.Node.Child("hint")!.Active);
        traveller.TapAt(Middle);
        traveller.Wait(0.35f);
        traveller.Stop($"{name}-goes");
        // Both must hold before the caller goes on: the page enabled and the draw button's
        // collider on. Otherwise the next draw or tap could come too early.
        traveller.Until("the gate at rest", static () => Page.Enable && Scene.Find("BTN_GainKnightRMB")!.Get<Collider>()!.On);
    }

    private static Vector2 Middle => new(Screen.Width / 2f, Screen.Height / 2f);
}
