/*
 * Pages through the Book of Light and marks a stop on its pages. Empty shows it to a guest without
 * knights, and Walk goes through knights, talks, a theater, pictures, scenes and settings for a
 * guest who has plenty. Open, Go and Back do the repeated steps with fixed waits. Each tap needs
 * the page left by the tap before it, so a Back must match each page entered before a button of
 * the contents can be used again.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The Book of Light, from its contents to a picture in full view.</summary>
internal static class AlbumRoad
{
    /// <summary>Has met seven knights and won most of the pictures.</summary>
    public static Guest Reader { get; } = new(
        static player =>
        {
            (player.MaxBattleLevel, player.Money, player.Gold, player.StarKey, player.Brand, player.DawnStone, player.FriendCoin, player.MagicDice, player.ItemHammer, player.ItemReset) = (60, 820, 12400, 6, 45, 12, 310, 4, 3, 2);
            // Zip pairs by position, so the numbers follow the order of the codes below: SKBoy001
            // gets 1300, SKBoy007 gets 0 and SKBoy009 gets 700. A knight added without a number
            // would be passed over silently.
            foreach (var (knight, points) in player.Knights!.Zip([1300, 640, 250, 90, 30, 0, 700])) knight.IntimacyExp = points;
        },
        "SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004", "SKBoy006", "SKBoy007", "SKBoy009");

    /// <summary>Has nothing in her book yet.</summary>
    public static Guest Newcomer { get; } = new();

    /// <summary>
    /// GoToChangJing lies inside the page that GoToSecond opens, so there is no Back between them,
    /// and the book is left open there.
    /// </summary>
    public static void Empty(Traveller traveller)
    {
        Roads.Return(traveller);
        Open(traveller);
        Go(traveller, "GoToFirst", "knights-none");
        Back(traveller);
        Go(traveller, "GoToSecond", "gallery-none");
        Go(traveller, "GoToChangJing", "pictures-none");
    }

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Stop("home");
        var ferryman = GameManager.GetPlayerData()!.Knights![0];
        // The first knight gets the first three rows of his talks as history, before the book is
        // opened. The letter No.4, tapped further down, is therefore the first one still locked.
        ferryman.HistoryDialogues = [.. GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(ferryman.Code!).Take(3).Select(static row => new KnightDialogueVO { DialogueCode = row.Id })];
        traveller.Tap("BookOfLight");
        traveller.Film("opening", 3, 0.15f);
        // Written out here instead of calling Open, because the opening is filmed between the tap
        // and the wait.
        traveller.Until("the contents", static () => Scene.Find<BOL_MainPage>() is { Interactive: true });
        traveller.Wait(0.6f);
        traveller.Stop("contents");
        traveller.Tap("GoToFirst");
        traveller.Film("turning", 4, 0.07f);
        traveller.Wait(0.8f);
        traveller.Stop("knights");
        traveller.TapAt(Hand.MiddleOf(Scene.All<BOL_KnightItem>()[0].Btn.Node));
        traveller.Wait(1);
        traveller.Stop("whispers");
        Go(traveller, "BTN_DuBai", "talks");
        // The letter is picked by the number it shows, not by its place in the list. First throws
        // if no letter shows No.4.
        traveller.TapAt(Hand.MiddleOf(Scene.All<BOL_DialogueItem>().First(static letter => letter.TX_Num.Text == "No.4").Btn.Node));
        traveller.Wait(0.3f);
        traveller.Stop("talk-locked");
        Go(traveller, "BTN_JuChang", "theaters");
        traveller.TapAt(Hand.MiddleOf(Scene.All<BOLJuChangItem>()[0].Btn_View.Node));
        traveller.Wait(2.5f);
        traveller.Stop("theater");
        // The length of the theater is not known here, so it is tapped until its window is gone.
        // The limit of 200 taps, 0.4 apart, ends the loop after about 80 seconds at the latest.
        for (var taps = 0; taps < 200 && Scene.Find<DialoguePop>() is not null; taps++)
        {
            traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 5f));
            traveller.Wait(0.4f);
        }

        // Two steps lead from the knight's own pages over the list of knights to the contents. The
        // talks and theaters are tabs and add no step.
        Back(traveller);
        Back(traveller);
        Go(traveller, "GoToSecond", "gallery");
        Go(traveller, "GoToJuQing", "pictures");
        traveller.Swipe(new Vector2(Screen.Width * 0.8f, Screen.Height / 2f), new Vector2(Screen.Width * 0.2f, Screen.Height / 2f), 4);
        traveller.Wait(0.6f);
        traveller.Stop("pictures-next");
        traveller.TapAt(Hand.MiddleOf(Scene.All<BOLCG>()[0].Node));
        traveller.Film("enlarging", 2, 0.15f);
        traveller.Wait(0.4f);
        traveller.Stop("viewer");
        // The viewer opens without its buttons; this tap brings them up, and Btn_Flip below needs
        // them.
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 2f));
        traveller.Wait(0.5f);
        traveller.Stop("viewer-buttons");
        traveller.Tap("Btn_Flip");
        traveller.Wait(0.3f);
        traveller.Stop("viewer-flipped");
        traveller.Back();
        traveller.Wait(0.8f);
        traveller.Stop("pictures-back");
        Back(traveller);
        Go(traveller, "GoToChangJing", "scenes");
        Back(traveller);
        Back(traveller);
        Go(traveller, "GoToThird", "settings");
        Back(traveller);
        Go(traveller, "GoToMyItem", "my-data");
        Go(traveller, "btn_ChangeName", "rename");
        traveller.Back();
        traveller.Wait(0.4f);
        Back(traveller);
        traveller.Back();
        traveller.Wait(0.6f);
        traveller.Stop("closed");
        // The effect is started directly once the book is closed, so no picture has to be won for
        // it.
        GetCGPop.ShowCGEffect("CG101", null);
        traveller.Film("new-picture", 6, 0.25f);
        traveller.Wait(1);
        traveller.Stop("new-picture");
    }

    internal static void Open(Traveller traveller)
    {
        traveller.Tap("BookOfLight");
        traveller.Until("the contents", static () => Scene.Find<BOL_MainPage>() is { Interactive: true });
        traveller.Wait(0.6f);
        traveller.Stop("contents");
    }

    /// <summary>
    /// The wait of 1.2 is fixed: nothing checks that the page has arrived, so a slower page would
    /// need a longer wait here.
    /// </summary>
    internal static void Go(Traveller traveller, string button, string stop)
    {
        traveller.Tap(button);
        traveller.Wait(1.2f);
        traveller.Stop(stop);
    }

    internal static void Back(Traveller traveller)
    {
        traveller.Back();
        traveller.Wait(1);
    }
}
