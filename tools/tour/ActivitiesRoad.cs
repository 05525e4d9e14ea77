/*
 * Drives the notice board by its buttons through a Traveller, which taps, waits and marks named
 * stops. Look covers the board and two windows of the home page; Walk goes on to take gifts, buy,
 * type codes, read the news and light lamps. Both begin with Open, and the later steps rely on the
 * screen that the earlier ones left. Choose brings up one activity, Take adds its gift, and
 * Continue taps the gift away. Neighbour and World supply the player and the codes that these
 * steps count on.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;
using Orvane.World;

namespace Orvane.Tour;

/// <summary>The notice board: every pane with something to take, taken, and not yet due; gift codes; the news.</summary>
internal static class ActivitiesRoad
{
    /// <summary>
    /// Shared by World, which gives this code an end long past, and by Walk, which types it to see
    /// the refusal.
    /// </summary>
    private const string OldCode = "LASTYEAR";

    /// <summary>
    /// Both cards get the same text, five days after Clock.Now, so they are still running whenever
    /// the tour is made.
    /// </summary>
    public static Guest Neighbour { get; } = new(static player => player.MonthCardExpiredTime = player.WeekCardExpiredTime = $"{Clock.Now.AddDays(5):yyyy-MM-dd HH:mm:ss}", "SKBoy001");

    /// <summary>
    /// Both codes are known here, but one of them has an end. That lets Walk tell an expired code
    /// from an unknown one such as HELLO.
    /// </summary>
    public static WorldSettings World { get; } = new()
    {
        GiftCodes = new Dictionary<string, string> { ["MINGWANJIXU"] = "money:100;star_key:1", [OldCode] = "gold:1" },
        GiftCodeEnds = new Dictionary<string, DateTime> { [OldCode] = new(2020, 1, 1) },
    };

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    /// <summary>The board, the packet and the lamps on other screens.</summary>
    public static void Look(Traveller traveller)
    {
        Open(traveller);
        traveller.Back();
        traveller.Wait(1);
        foreach (var (button, name) in new[] { ("BTN_Packet", "packet"), ("BTN_Intergral", "points") })
        {
            traveller.Tap(button);
            traveller.Wait(1.2f);
            traveller.Stop(name);
            traveller.Back();
            traveller.Wait(1);
        }
    }

    public static void Walk(Traveller traveller)
    {
        Open(traveller);
        Take(traveller, "new_version", "getAwardBtn");
        Take(traveller, "continue_login", "getAwardBtn");
        Take(traveller, "month_signin", null);
        Choose(traveller, "act_sale");
        Choose(traveller, "vip_month");
        Choose(traveller, "sum_pay");
        // The same button is tapped twice in this walk: before the purchase it leads to the shop,
        // and afterwards it hands out the gift.
        TapFirstStep(traveller);
        traveller.Stop("to-the-shop");
        ShopRoad.Choose(traveller, 1);
        ShopRoad.Answer(traveller, "BTN_confirm");
        traveller.Back();
        traveller.Wait(1);
        traveller.Stop("sum_pay-due");
        TapFirstStep(traveller);
        traveller.Stop("sum_pay-gift");
        Continue(traveller);
        traveller.Stop("sum_pay-taken");
        Take(traveller, "first_pay", "getAwardBtn");
        Choose(traveller, "active_code");
        // The order matters: the right code is typed twice in a row, so the second try meets a
        // code that has already been used.
        foreach (var (name, code) in new[] { ("wrong", "HELLO"), ("expired", OldCode), ("right", "MINGWANJIXU"), ("used", "MINGWANJIXU") })
        {
            // The text is put straight into the field, replacing what the round before left there.
            Scene.Find<CodeConvertPane>()!.Node.Child<TextInput>("inputLabel")!.Value = code;
            traveller.Tap("getAwardBtn");
            traveller.Wait(0.8f);
            traveller.Stop($"code-{name}");
            // The accepted code is the one case here that is followed by a gift to tap away.
            if (name == "right") Continue(traveller);
        }

        traveller.Tap("newsBtn");
        traveller.Wait(0.5f);
        traveller.Stop("news");
        // The stop above shows the news as it opens, so this begins with the second partner and
        // adds news-2 to news-5.
        for (var i = 2; i <= 5; i++)
        {
            traveller.Tap($"news_partner{i}");
            traveller.Wait(0.5f);
            traveller.Stop($"news-{i}");
        }

        traveller.Back();
        traveller.Wait(1);
        traveller.Stop("home");
        OpenPacket(traveller);
        LightLamps(traveller);
    }

    private static void Open(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Tap("BTN_Activity");
        // An open board is not enough: it must have finished asking, and the sign first_pay must
        // be in the scene, before a tap can find its target.
        traveller.Until("the board", static () => Scene.Find<ActivityView>() is { IsOpen: true } board && !Sheets.IsAsking(board) && Scene.Find("first_pay") is not null);
        traveller.Wait(0.6f);
        traveller.Stop("first-pay");
    }

    private static void OpenPacket(Traveller traveller)
    {
        traveller.Tap("BTN_Packet");
        traveller.Wait(0.8f);
        traveller.Stop("packet");
        traveller.Tap("dian");
        traveller.Film("packet-opens", 3, 0.35f);
        traveller.Wait(2.5f);
        traveller.Stop("packet-gift");
        traveller.TapAt(Middle);
        traveller.Wait(1);
        traveller.Tap("BTN_Packet");
        traveller.Wait(0.8f);
        traveller.Stop("packet-waits");
        traveller.Back();
        traveller.Wait(1);
    }

    private static void LightLamps(Traveller traveller)
    {
        // As if she had played a while. The server knows better and refuses the gift.
        IntergralProxy.getAwardGrades.AddRange(["500", "1000"]);
        // The grades are added to a static list before this check reads 2300 points. They stay in
        // that list after the method ends.
        IntergralProxy.checkIntergralAward(2300);
        traveller.Tap("BTN_Intergral");
        traveller.Wait(1.5f);
        traveller.Stop("points");
        traveller.Tap("item3");
        traveller.Wait(0.8f);
        traveller.Stop("points-refused");
        traveller.Back();
        traveller.Wait(1);
    }

    /// <summary>
    /// A null button stands for the sign-in calendar, whose gift hangs on today's item instead of a
    /// fixed button. That item must exist in the state Today, or the lookup fails.
    /// </summary>
    private static void Take(Traveller traveller, string activity, string? button)
    {
        Choose(traveller, activity);
        if (button is null) traveller.TapAt(Hand.MiddleOf(Scene.Find<SignPane>()!.Node.AllBelow<SignItem>().Find(static item => item.state == SignItem.State.Today)!.Node));
        else traveller.Tap(button);
        traveller.Wait(1);
        traveller.Stop(activity + "-gift");
        Continue(traveller);
        traveller.Stop(activity + "-taken");
    }

    private static void Choose(Traveller traveller, string activity)
    {
        var sign = Scene.Find(activity)!;
        var list = sign.Above<ScrollView>()!;
        // The target is held between 0 and 600, and the list's present position is taken off to
        // get the distance. With the list at 0, a sign at -500 gives 200, one at -100 gives 0 and
        // one at -1200 gives 600. If the list already stands at 200, the first case needs no move.
        var way = Math.Clamp(-300 - sign.Y, 0, 600) - list.Node.Y;
        if (way != 0) list.MoveRelative(new Vector3(0, way, 0));
        // The sign's middle is measured after the scrolling, because the move changes where it
        // lies on the screen.
        traveller.TapAt(Hand.MiddleOf(sign));
        traveller.Wait(0.5f);
        traveller.Stop(activity);
    }

    private static void TapFirstStep(Traveller traveller)
    {
        traveller.TapAt(Hand.MiddleOf(Scene.Find<SumPayScrollItem>()!.Node.Child("getAwardBtn")!));
        traveller.Wait(1);
    }

    private static void Continue(Traveller traveller)
    {
        traveller.TapAt(Middle);
        traveller.Wait(0.6f);
    }
}
