/*
 * Spends an evening on the date board and shows its events, windows and notices. Walk moves round
 * the ring of boxes, lets Live play out each kind of event the first time it turns up, and uses
 * ComeToRest to clear whatever is left before the next move. Afterwards it calls up the full
 * bottle, a closer stage and the lack of energy directly, so these do not hang on luck. LookInside
 * does the same for bubbles and windows. Page, Board, Knight, Window and Bubble read the scene or
 * the player anew on each use, so they reflect the state after the last tap.
 */
using System.Numerics;
using Orvane.Engine;
using EventType = Orvane.DateEvening.DateEventType;

namespace Orvane.Tour;

/// <summary>An evening round the lake, with everything that can happen there.</summary>
internal static class DateRoad
{
    /// <summary>
    /// Bounds the walk in case the cards keep missing the kinds of event still wanted.
    /// </summary>
    private const int MostMoves = 12;

    /// <summary>The second oar: he hopes that she takes it.</summary>
    private const string Hope = "SKBoy001F24";

    /// <summary>Has two knights, and tickets enough to choose her way.</summary>
    public static Guest Two { get; } = new(
        static player =>
        {
            (player.Gold, player.Money, player.MagicDice) = (1280, 90, 9);
            player.Knights![0].IntimacyExp = 42;
            // Live finds this entry by its code when he asks a second time. It is what ties the
            // reopened talk to one that the player has.
            player.Knights[0].Dialogues = [new KnightDialogueVO { Id = 1, DialogueCode = Hope }];
        },
        "SKBoy001", "SKBoy004");

    private static DatePage Page => Scene.Find<DatePage>()!;

    /// <summary>
    /// Null until the board's data has arrived; Enter waits for that, so use this after it.
    /// </summary>
    private static KnightAppointmentRP Board => Page.CachedKnightAppointmentRP!;

    private static KnightProperty Knight => GameManager.GetPlayerData()!.Knights![0];

    /// <summary>The page as it opens, and the cards in her hand.</summary>
    public static void Look(Traveller traveller)
    {
        Enter(traveller);
        traveller.Stop("board");
        Hold(traveller, "box0", "tip");
        Hold(traveller, "Bottle", "bottle-tip");
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        traveller.Swipe(middle, middle + new Vector2(Screen.Width / 3f, 0), 6);
        traveller.Wait(1.2f);
        traveller.Stop("dragged");
        traveller.Tap("BTN_GoldFinger");
        traveller.Wait(0.8f);
        traveller.Stop("gold-finger");
        traveller.Back();
        traveller.Wait(0.8f);
    }

    /// <summary>The page and its windows, as screens of other shapes show them.</summary>
    public static void LookInside(Traveller traveller)
    {
        Look(traveller);
        foreach (var (bubble, code) in new[] { (Page.voluntinesBubble, "Lovers1"), (Page.springFestivalBubble, "Spring1") })
        {
            // The bubble is filled by hand from the event's row, so she need not stand on such a
            // box.
            bubble.Show(GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!.GetEventByCode(code)!.Event_desc, "gold", "288", null);
            traveller.Wait(1.3f);
            traveller.Stop(code.ToLowerInvariant());
            TapOn(traveller);
            traveller.Wait(0.8f);
        }

        var shop = GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!.GetEventByCode("SJ301")!;
        // The callback does nothing, so the choice confirmed below leads to no purchase.
        Sheets.Open<DateShopPop>(new DateShopVO(shop, "Gift3011;Gift3012;Gift3013", static _ => { }));
        traveller.Wait(1.2f);
        traveller.Stop("shop");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        DialoguePop.Open(new DialoguePopVO { Dialogue = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight.Code!)[1] });
        traveller.Wait(1.5f);
        traveller.Stop("aside");
        // The number of lines before the answers varies, so each tap is followed by a look for
        // them, up to twenty times.
        for (var taps = 0; taps < 20 && Scene.Find<DialoguePopChoice>() is null; taps++) TapOn(traveller);
        traveller.Wait(0.5f);
        traveller.Stop("answers");
        traveller.Tap("choice_B");
        for (var taps = 0; taps < 20 && Scene.Find<DateDialoguePopAgain>() is null; taps++) TapOn(traveller);
        traveller.Wait(0.5f);
        traveller.Stop("again");
    }

    public static void Walk(Traveller traveller)
    {
        Look(traveller);
        var seen = new HashSet<EventType>();
        // Ends after four different kinds of event, after twelve moves, or when the energy is used
        // up, whichever comes first.
        for (var moves = 0; moves < MostMoves && seen.Count < 4 && Board.Power > 0; moves++)
        {
            Throw(traveller, seen);
            // A move can end in three ways: the page is free again because the box holds nothing
            // to show, a bubble has appeared, or a window has opened.
            traveller.Until("the end of the walk", static () => Page.Interactive || Bubble is not null || Window is not null, 20);
            var what = Event(0);
            // Add returns false for a kind that was met before, so a second shop, for instance,
            // gets no stops and is merely cleared away by ComeToRest.
            if (what is { } kind && seen.Add(kind)) Live(traveller, kind.ToString().ToLowerInvariant());
            ComeToRest(traveller);
        }

        Fill(traveller);
        ComeCloser(traveller);
        RunOut(traveller);
    }

    /// <summary>Tickets lead to what has not been seen yet; far from all of that the card decides.</summary>
    private static void Throw(Traveller traveller, HashSet<EventType> seen)
    {
        // This stays true until the first event has been seen, not just for the first move. If the
        // first card leads to an empty box, the next move is drawn and filmed as well.
        var isFilmed = seen.Count == 0;
        // Looks one to six boxes ahead for the nearest unseen kind. With unseen events at 3 and 5
        // steps the result is 3, and the button named 3 is tapped below; 0 means that there is
        // none in reach.
        var near = Enumerable.Range(1, 6).FirstOrDefault(steps => Event(steps) is { } what && !seen.Contains(what));
        if (!isFilmed && near > 0 && GameManager.GetPlayerData()!.MagicDice > 0)
        {
            traveller.Tap("BTN_GoldFinger");
            traveller.Wait(1.2f);
            traveller.Tap(near.ToString());
            return;
        }

        traveller.Tap("PickCard_BTN");
        if (!isFilmed) return;

        traveller.Film("card", 6, 0.5f);
        traveller.Wait(0.4f);
        traveller.Stop("hop");
    }

    private static void Live(Traveller traveller, string name)
    {
        traveller.Wait(0.9f);
        traveller.Stop(name);
        // Decided by the window that can be used at this moment. Without one the event is a
        // bubble, which the default case taps away.
        switch (Window)
        {
            case DateShopPop:
                traveller.Tap("gift2");
                traveller.Wait(0.4f);
                traveller.Stop(name + "-chosen");
                traveller.Tap("BTN_confirm");
                traveller.Until("his thanks", static () => Scene.Find<DateDialoguePopDailyBubble>() is not null);
                traveller.Wait(1.2f);
                traveller.Stop("thanks");
                traveller.Until("the end of his thanks", static () => Scene.Find<DialoguePop>() is null);
                break;
            case DialoguePop:
                // Answer returns once the talk has left the scene, so the second question opens in
                // a window of its own and can be answered differently.
                Answer(traveller, "choice_B", "lesser-answer");
                // So he asks again.
                DialoguePop.Open(new DialoguePopVO { KnightDialogueVO = Knight.Dialogues!.Find(static talk => talk.DialogueCode == Hope), Dialogue = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetDialogueByCode(Hope) });
                traveller.Wait(1.2f);
                Answer(traveller, "choice_A", "answered");
                break;
            default:
                traveller.Film(name + "-goes-on", 2, 0.5f);
                TapOn(traveller);
                break;
        }

        traveller.Film(name + "-ends", 4, 0.5f);
    }

    private static void Answer(Traveller traveller, string choice, string stop)
    {
        for (var taps = 0; taps < 20 && Scene.Find<DialoguePopChoice>() is null; taps++) TapOn(traveller);
        traveller.Wait(0.5f);
        traveller.Stop("answers");
        traveller.Tap(choice);
        traveller.Wait(1.5f);
        traveller.Stop(stop);
        while (Scene.Find<DialoguePop>() is not null) TapOn(traveller);
    }

    private static void Hold(Traveller traveller, string name, string stop)
    {
        // A path of a single point presses without moving. The tip shows while the hand is down,
        // so the stop has to come before LetGo.
        traveller.Draw(Hand.MiddleOf(Scene.Find(name)!));
        traveller.Wait(0.9f);
        traveller.Stop(stop);
        traveller.LetGo();
        traveller.Wait(0.8f);
    }

    private static void Fill(Traveller traveller)
    {
        Page.chessBoard.FocusBottle(1);
        Page.chessBoard.ShowFireFlyGainEffect(0.6f, null);
        traveller.Film("bottle", 2, 0.6f);
        Page.chessBoard.SetBottlePercentImediately(1);
        var isOver = false;
        // The callback sets the captured variable when the show is over, and the wait below
        // watches it. Filming alone would not tell when the page is free again.
        Page.chessBoard.ShowAllGain(() => isOver = true);
        traveller.Film("full", 7, 0.6f);
        traveller.Until("the end of the light", () => isOver);
    }

    /// <summary>He comes a stage closer, which opens a small theater.</summary>
    private static void ComeCloser(Traveller traveller)
    {
        GM.facade.Send(Notices.Intimacy, new DialogueRP { KnightCode = Knight.Code, IntimacyLevel = 1, IntimacyExp = 120 });
        // Both notices carry the same stage and points, 1 and 120, so that the stored value and
        // the heart on the page agree.
        GM.facade.Send(Notices.HeartValueChange, new HeartVO(1, 120, Page.qRig.Node.WorldPosition));
        traveller.Film("closer", 6, 0.5f);
        traveller.Tap("Biography & Theater BTN");
        traveller.Wait(1.5f);
        traveller.Stop("theater");
        for (var taps = 0; taps < 60 && Scene.Find<DialoguePop>() is not null; taps++) TapOn(traveller);
        traveller.Wait(1);
        traveller.Stop("theater-ends");
        // The theater may end with a new picture, which has to be tapped away before the page can
        // be used again.
        if (Window is GetCGPop) traveller.Tap("GetCGPop(Clone)");
        traveller.Wait(0.6f);
    }

    private static void RunOut(Traveller traveller)
    {
        traveller.Tap("Biography & Theater BTN");
        traveller.Wait(1);
        traveller.Stop("biography");
        traveller.Back();
        traveller.Wait(0.8f);

        // Another one takes his place on the same box.
        traveller.Tap("BTN_Change");
        traveller.Wait(1);
        traveller.Stop("companion");
        traveller.Back();
        traveller.Wait(0.6f);
        // Takes the second knight of the list, so the guest needs at least two. The companion
        // window was closed without a choice, and the notice makes the change instead.
        GM.facade.Send(Notices.SetIndexKnight, GameManager.GetPlayerData()!.Knights![1].Code!);
        traveller.Wait(0.5f);
        traveller.Stop("another");
        // The energy is set to zero while the time of the last refill is kept, so the next card is
        // refused for want of energy.
        GM.facade.Send(Notices.DateEnergy, new PowerRecyleRP { Power = 0, LastRecyleTime = Board.LastPowerTime });
        traveller.Tap("PickCard_BTN");
        traveller.Wait(0.6f);
        traveller.Stop("no-energy");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        traveller.Stop("no-crystals");
        traveller.Back();
        traveller.Wait(0.6f);
        traveller.Tap("BTN_Help");
        traveller.Wait(0.6f);
        traveller.Stop("help");
        traveller.Back();
        traveller.Wait(0.6f);
        traveller.Tap("BTN_Back");
        traveller.Until("the home page", static () => Scene.Find<MainUI>() is { Interactive: true });
        traveller.Wait(0.6f);
        traveller.Stop("home");
    }

    /// <summary>
    /// The kind of event that many boxes ahead, with 0 for the box she stands on. The remainder
    /// closes the ring: from the last box, three steps lead to index 2. Null means that the box's
    /// code belongs to no event.
    /// </summary>
    private static EventType? Event(int steps)
    {
        var box = Board.Map![(Board.CurPosition + steps) % DateEvening.Boxes];
        return (EventType?)GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!.GetEventByCode(box.EventCode)?.Event_type;
    }

    /// <summary>
    /// A window that does not yet take input is left out, so null does not prove that the scene has
    /// none.
    /// </summary>
    private static BasePopWindow? Window => Scene.All<BasePopWindow>().Find(static window => window.interactive);

    /// <summary>
    /// A bubble counts once it is active and almost fully opaque, so one that is still fading in is
    /// not tapped too early.
    /// </summary>
    private static DateBubble? Bubble => Scene.All<DateBubble>().Find(static bubble => bubble.widget is { Alpha: > 0.99f, Node.ActiveInTree: true });

    /// <summary>Taps through everything until it is the player's turn.</summary>
    internal static void ComeToRest(Traveller traveller)
    {
        // Goes on while the page is locked or any window is left, even one that is not usable yet.
        // After 60 seconds it throws, so that a stuck evening ends the walk with a clear message.
        for (var end = Clock.ExactTime + 60; !Page.Interactive || Scene.Find<BasePopWindow>() is not null;)
        {
            if (Clock.ExactTime > end) throw new StopNotReachedException("the evening stands still");

            // A shop and a question do not give way to a tap on the page, so they are answered by
            // their buttons first; everything else is tapped on.
            if (Window is DateShopPop) traveller.Tap("BTN_confirm");
            else if (Scene.Find<DialoguePopChoice>() is not null) traveller.Tap("choice_B");
            else TapOn(traveller);
        }
    }

    /// <summary>
    /// The pause after the tap gives the scene time to change, so the loops that call this look at
    /// the result and not at the state before.
    /// </summary>
    private static void TapOn(Traveller traveller)
    {
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height * 0.4f));
        traveller.Wait(0.3f);
    }

    private static void Enter(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Tap("GoToDate");
        // The page can be in the scene before its data is, so both the input and the cached data
        // are awaited; Board and Event read the latter.
        traveller.Until("the board", static () => Scene.Find<DatePage>() is { Interactive: true, CachedKnightAppointmentRP: not null });
        traveller.Wait(1.5f);
    }
}
