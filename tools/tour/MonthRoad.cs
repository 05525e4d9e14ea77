/*
 * Plays thirty days through the game's own pages and checks the outcome each evening. Live is the
 * loop: Morning, a sleep until eight, Evening, then Compare, which sets the client's player
 * against the one the server has stored. The rooms are visited through Visitor, whose Open, Tap
 * and ComeTo are wrapped at the end of the room methods; a room starts from MainUI and comes back
 * to it. After each full week the game is restarted and the fighter replaced. Memory is noted
 * daily and judged once, after the last day.
 */
using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>
/// Thirty days of a player who takes, raises, gives, buys, dates and fights whatever the day offers, with the mouse alone and the clock in
/// her hand. Each evening her things are what the world's file says, and the game needs no more room in the last week than in the first.
/// </summary>
internal sealed class MonthRoad
{
    private const int Days = 30;
    /// <summary>
    /// Sets both the days between restarts and the span over which memory is compared.
    /// </summary>
    private const int Week = 7;
    /// <summary>
    /// With 500 MB as the least of the first week, anything above 550 MB in the last week fails the
    /// run.
    /// </summary>
    private const double MostGrowth = 1.1;
    private const int MostTries = 400;
    /// <summary>
    /// Climb leaves the tower alone until this many levels are won.
    /// </summary>
    private const int TowerLevel = 30;
    private const int Floors = 3;
    private const int PowerOfAFloor = 10;
    /// <summary>
    /// Fight waits 0.2 s after each deed, so one level may take 4000 s of waiting before the run is
    /// given up.
    /// </summary>
    private const int MostDeedsALevel = 20_000;

    // Times and marks of the server's own, and what the client never shows.
    private static readonly string[] volatiles =
    [
        nameof(Client.ServerTime), nameof(Client.SessionId), nameof(Client.PlayerFace), nameof(Client.LastSkKeyTime),
        nameof(KnightProperty.Skill), nameof(KnightDialogueVO.Id), nameof(KnightDialogueVO.DialogueStateA), nameof(KnightDialogueVO.DialogueStateB),
    ];

    private readonly Traveller traveller;
    private readonly Visitor visitor;
    /// <summary>
    /// Replaced after each weekly restart, so it cannot be readonly.
    /// </summary>
    private Newcomer fighter = new();

    private MonthRoad(Traveller traveller) => (this.traveller, visitor) = (traveller, new Visitor(traveller));

    /// <summary>
    /// A Guest without any preparation. It shares its name with the type of fighter, but is a
    /// different thing.
    /// </summary>
    public static Guest Newcomer { get; } = new();

    /// <summary>
    /// Half past seven is also the hour to which Live sleeps each night, so the first day is as
    /// long as the others.
    /// </summary>
    public static DateTime Begins { get; } = new(2020, 3, 2, 7, 30, 0);

    /// <summary>
    /// Looked up at each use, so that no player object is kept across a restart.
    /// </summary>
    private static Client Me => GameManager.GetPlayerData()!;

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    public static void Walk(Traveller traveller) => new MonthRoad(traveller).Live();

    private void Live()
    {
        // One day may need more than another; the least of a week tells what stays.
        var (first, last) = (double.MaxValue, double.MaxValue);
        Roads.Return(traveller);
        for (var day = 1; day <= Days; day++)
        {
            var clock = Stopwatch.StartNew();
            Morning();
            // Counted from midnight of the current day, so the evening starts at 20:00 however
            // long the morning took.
            traveller.Sleep(Clock.Now.Date.AddHours(20));
            Evening();
            // Must follow Evening, when the pages are closed and the day's changes are made, and
            // come before the sleep, which may change things by itself.
            Compare(day);
            var now = Visitor.Memory();
            // On the first day she has not seen everything yet.
            if (day is > 1 and <= Week) first = Math.Min(first, now);
            // Takes in days 24 to 30, while the line above takes days 2 to 7.
            if (day > Days - Week) last = Math.Min(last, now);
            Console.WriteLine($"day {day}: level {PkProxy.MaxLevel}, {Me.Knights?.Count} knights, gold {Me.Gold}, crystals {Me.Money}, {now:0} MB, {clock.Elapsed.TotalSeconds:0.0} s");

            traveller.Sleep(Clock.Now.Date.AddDays(1).AddHours(7.5));
            // Restarts fall after days 7, 14, 21 and 28; the last two days run on without one.
            if (day % Week != 0) continue;

            // It would hold on to everything that it was shown with.
            fighter = new Newcomer();
            traveller.Restart();
            Roads.Return(traveller);
        }

        // Least is set against least, so a single day of heavy use does not fail the run, but
        // memory that is not given back does.
        if (last > first * MostGrowth) throw new StopNotReachedException($"the game needed {first:0} MB in the first week and {last:0} MB in the last");

        traveller.Stop("month");
    }

    private void Morning()
    {
        ComeTo<MainUI>();
        TakeHeart();
        Fight();
    }

    /// <summary>
    /// Stars and tasks come after the fights, so that what this evening's battles earned can be
    /// taken at once. TakeHeart reads MainUI without looking for it, and so relies on the step
    /// before having come back there.
    /// </summary>
    private void Evening()
    {
        ComeTo<MainUI>();
        ReadLetters();
        TakeGifts();
        SeeFriends();
        TakeHeart();
        Talk();
        Summon();
        Raise();
        Date();
        Shop();
        Climb();
        Fight();
        TakeStars();
        TakeTasks();
        // Named by the day of the month. Begun at Begins, on the second, thirty days end on the
        // 31st, so no name comes twice.
        traveller.Stop($"day-{Clock.Now.Day}");
    }

    // ---- the rooms

    private void ReadLetters()
    {
        if (!Open<MessagePop>("BTN_Message")) return;

        // The window is looked up afresh on each pass; the loop ends when the button is disabled
        // or the window is gone.
        while (Scene.Find<MessagePop>()?.BTN_GainAll is { IsEnabled: true } all)
        {
            Tap(all.Node);
            ComeTo<MessagePop>();
        }

        ComeTo<MainUI>();
    }

    private void TakeGifts()
    {
        // No early return here, unlike the last part: the packet and the lamps are still to come
        // if this page does not open.
        if (Open<ActivityView>("BTN_Activity"))
        {
            // Copied to a list first, because the taps below change the very marks that are being
            // filtered.
            foreach (var sign in Scene.All<ListBtn>().Where(static sign => sign.redPot).ToList())
            {
                var list = sign.Node.Above<ScrollView>()!;
                // Works out how far to scroll to bring the entry into view. For an entry at Y -500
                // and a list at 50, the target is 200 and the way 150; an entry at -100 wants 0,
                // and one at -1000 is held at 600.
                var way = Math.Clamp(-300 - sign.Node.Y, 0, 600) - list.Node.Y;
                if (way != 0) list.MoveRelative(new Vector3(0, way, 0));
                Tap(sign.Node);
                // The entry opens either a calendar or another pane, told apart by whether a
                // SignPane exists. If nothing can be taken, null is passed on, which Tap accepts.
                if (Scene.Find<SignPane>() is { } days) Tap(days.Node.AllBelow<SignItem>().Find(static item => item.state == SignItem.State.Today)?.Node);
                else Tap(Scene.All<SevenDayScrollItem>().Find(static row => row.state == RewardState.Claimable)?.Button ?? Scene.Find("getAwardBtn"));
                ComeTo<ActivityView>();
            }

            ComeTo<MainUI>();
        }

        if (Open<PacketView>("BTN_Packet"))
        {
            Tap(Scene.Find("dian"));
            traveller.Wait(3);
            ComeTo<MainUI>();
        }

        if (!Open<IntergralView>("BTN_Intergral")) return;

        foreach (var lamp in Scene.All<IntergralItem>().Where(static lamp => lamp.getAwardState == 2).ToList())
        {
            Tap(lamp.Node);
            ComeTo<IntergralView>();
        }

        ComeTo<MainUI>();
    }

    private void SeeFriends()
    {
        if (!Open<RankPop>("BTN_Rank")) return;

        // The loop agrees to the first request and looks again until no item is left, so it counts
        // on each agreement taking its item away.
        if (Open<FriendRequestPop>("BTN_request"))
        {
            while (Scene.All<FriendRequestItem>() is [var asking, ..]) Tap(asking.BTN_Agree.Node);
            ComeTo<RankPop>();
        }

        foreach (var friend in Scene.All<WidgetFriendRankUnlimitedItem>().Where(static row => row.BTN_Gift.Node.Active).ToList())
        {
            Tap(friend.BTN_Gift.Node);
            Tap(friend.BTN_Gift.Node);
        }

        ComeTo<MainUI>();
    }

    private void TakeHeart()
    {
        if (Scene.Find<MainUI>()!.BTN_Heart.Node.ActiveInTree) Tap(Scene.Find<MainUI>()!.BTN_Heart.Node);
        ComeTo<MainUI>();
    }

    private void Talk()
    {
        if (Scene.Find<MainUI>()!.dialogueBtn.Node.ActiveInTree) Tap(Scene.Find<MainUI>()!.dialogueBtn.Node);
        ComeTo<MainUI>();
    }

    private void Summon()
    {
        if (!Open<WarpGateUI>("GoToGate")) return;

        foreach (var way in new[] { "BTN_GainKnightFree", "GainKnightItem_BTN", "BTN_GainKnightRMB" })
        {
            // The button is found and checked again before each draw, so a way ends after three
            // draws or as soon as it can no longer be used.
            for (var draws = 0; draws < 3 && Scene.Find(way)?.Get<Button>() is { IsEnabled: true } button; draws++)
            {
                Tap(button.Node);
                // Goes on when clickSound is off or the gate is enabled again; the loop below then
                // taps until the gate is enabled.
                traveller.Until("what the gate brings", static () => !GM.clickSound || Scene.Find<WarpGateUI>()!.Enable);
                for (var taps = 0; !Scene.Find<WarpGateUI>()!.Enable; taps++)
                {
                    // Reached after 401 taps, a little over 80 s of waiting.
                    if (taps > MostTries) throw new StopNotReachedException("the gate keeps what it brought");

                    traveller.TapAt(Middle);
                    traveller.Wait(0.2f);
                }

                ComeTo<WarpGateUI>();
            }
        }

        ComeTo<MainUI>();
    }

    private void Raise()
    {
        if (!Open<GoddessUI>("GoToGoddess")) return;

        Rise<GoddessUI>();
        // The codes are copied, so the loop does not depend on the player's own list while raising
        // changes him.
        foreach (var knight in Me.Knights!.Select(static knight => knight.Code!).ToList())
        {
            ComeTo<MainUI>();
            if (!Open<KnightOverviewUI_V2>("GoToKnight")) return;

            KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(knight)!);
            traveller.Until("his room", WayBack.IsAt<KnightUI>);
            // His buttons come up through the lower bar.
            traveller.Wait(1);
            Rise<KnightUI>();
        }

        ComeTo<MainUI>();
    }

    /// <summary>
    /// T is the page to come back to. The goddess's and the knights' pages use the same button
    /// names, so one method serves both. It tries two level-ups, then an awakening, which it
    /// confirms only if the offer appears and its button is enabled.
    /// </summary>
    private void Rise<T>() where T : SkinPage
    {
        for (var step = 0; step < 2; step++) Tap(Scene.Find("LVUP_BTN"));
        Tap(Scene.Find("Awake_BTN"));
        if (Scene.Find<AwakeConfirmPop>() is { } offer && offer.Node.AllBelow<Button>().Find(static button => button.Node.Name == "BTN_confirm") is { IsEnabled: true } yes)
        {
            Tap(yes.Node);
            traveller.Wait(2);
        }

        ComeTo<T>();
    }

    private void Date()
    {
        if (!Open<DatePage>("GoToDate")) return;

        // The page may be interactive before its answer has come; without the second condition the
        // loop below would see null and end with no card picked.
        traveller.Until("the board", static () => Scene.Find<DatePage>() is { Interactive: true, CachedKnightAppointmentRP: not null });
        while (Scene.Find<DatePage>()!.CachedKnightAppointmentRP is { Power: > 0 })
        {
            Tap(Scene.Find("PickCard_BTN"));
            DateRoad.ComeToRest(traveller);
        }

        ComeTo<MainUI>();
    }

    private void Shop()
    {
        if (!Open<ShopUI>("GoToShop")) return;

        Tap(Scene.Find("switchToItem"));
        // The day picks one of the first five goods: on the 7th it is 7 % 5 = 2, the third. The
        // grid must hold at least five.
        Tap(Scene.Find<ShopUI>()!.Node.Child("edge/shop/sv_Item/Grid_Item")!.ChildAt(Clock.Now.Day % 5)!.Child("buyButton/Btn_buy"));
        if (Scene.All<BasePopWindow>().Find(static window => window.interactive) is { } window) Tap(window.Node.AllBelow<Button>().Find(static button => button.Node.Name == "BTN_confirm")?.Node);
        ComeTo<MainUI>();
    }

    private void TakeStars()
    {
        if (!Open<AdventureView>("BTN_Search")) return;

        if (Scene.Find<StarAwardIcon>() is { } icon) Tap(icon.Node);
        if (Scene.Find<StarAwardPane>() is not null)
        {
            // Whether a step can be taken is read from the sprite on its button, so renaming that
            // sprite would make this loop pass over every step.
            foreach (var step in Scene.All<StarAwardItem>().Where(static step => step.Node.Child<Sprite>("awardBtn")!.sprite == "按钮_领取").ToList())
            {
                Tap(step.Node.Child("awardBtn"));
                ComeTo<StarAwardPane>();
            }
        }

        ComeTo<MainUI>();
    }

    private void TakeTasks()
    {
        if (!Open<TaskView>("BTN_Task")) return;

        foreach (var task in Scene.All<TaskItem>().Where(static row => row.info is { Finished: 1 }).ToList())
        {
            Tap(task.Node.Child("getAwardBtn"));
            ComeTo<TaskView>();
        }

        ComeTo<MainUI>();
    }

    /// <summary>Level after level, until she has no stamina left or all are won.</summary>
    private void Fight()
    {
        var (deed, level) = (0, 0);
        // Ends when all levels are won or the pane for more stamina appears; ComeTo below then
        // leaves whatever is open.
        for (; PkProxy.MaxLevel < PkProxy.Tables.LevelCount && Scene.Find<PowerSupplyPane>() is null; deed++)
        {
            // The count starts anew whenever a level is won, so the limit holds for one level and
            // not for the whole evening.
            if (PkProxy.MaxLevel != level) (deed, level) = (0, PkProxy.MaxLevel);
            if (deed > MostDeedsALevel) throw new StopNotReachedException($"level {PkProxy.MaxLevel + 1} went on for ever; in front is {Sheets.Front}");

            // These two sheets are closed here; any other state is left to the fighter, who names
            // the next deed.
            if (Sheets.Front is GetCGPop or CGInteractive) traveller.Back();
            else FirstHourRoad.Do(traveller, fighter.Next());
            traveller.Wait(0.2f);
        }

        ComeTo<MainUI>();
    }

    /// <summary>Up the tower, as long as she wins.</summary>
    private void Climb()
    {
        // The level is asked first, so the tower's button is not even tried too early.
        if (PkProxy.MaxLevel < TowerLevel || !Open<PKTaskView>("BTN_PKTask")) return;

        traveller.Until("the ladder", static () => Scene.Find("level1") is not null);
        // Starts above the last floor won: with one won, floors 2 and 3 remain, with three won,
        // none. Power is read again before each floor, as a fight may use it up.
        for (var floor = TowerRoad.Won() + 1; floor <= Floors && Me.Power >= PowerOfAFloor; floor++)
        {
            TowerRoad.Begin(traveller, floor);
            if (!TowerRoad.Fight(traveller))
            {
                // A lost floor ends the climb for this evening; it is tried again on the next,
                // since Won has not risen.
                TowerRoad.GiveUp(traveller);
                TowerRoad.Return(traveller, "giveupBtn");
                break;
            }

            traveller.Until("the way on", static () => Scene.Find<PkWinPane>() is { CanGoOn: true }, 40);
            TowerRoad.Return(traveller, "surebtn");
        }

        ComeTo<MainUI>();
    }

    private bool Open<T>(string button) where T : class, ISheet => visitor.Open<T>(button);

    private void Tap(Node? node) => visitor.Tap(node);

    private void ComeTo<T>() where T : class => visitor.ComeTo<T>();

    // ---- what must hold

    /// <summary>What she sees is what the world has kept, and the log tells of no fault.</summary>
    private void Compare(int day)
    {
        if (traveller.TakeFaults() is { Length: > 0 } faults) throw new StopNotReachedException($"day {day}: {string.Join('\n', faults)}");

        // Both sides go through Things, so they are written and stripped alike.
        var (seen, kept) = (Things(Me), Things(traveller.Servers!.Read(Me.PlayerId)));
        // Goes by the keys of the client's side, so a key that only the stored side has is not
        // reported. Values are compared as JSON text, in which the order of a list counts: Gold
        // 100 against 90 gives "Gold is 100, kept 90".
        var lost = seen.Where(pair => kept[pair.Key]?.ToJsonString() != pair.Value?.ToJsonString()).Select(pair => $"{pair.Key} is {pair.Value?.ToJsonString()}, kept {kept[pair.Key]?.ToJsonString()}").ToList();
        if (lost.Count > 0) throw new StopNotReachedException($"day {day}: {string.Join('\n', lost)}");
    }

    private static JsonObject Things(Client player)
    {
        // A separate tree is built, so stripping it leaves the player untouched.
        var things = JsonSerializer.SerializeToNode(player)!.AsObject();
        Strip(things);
        return things;
    }

    private static void Strip(JsonNode? node)
    {
        if (node is JsonArray list)
        {
            foreach (var one in list) Strip(one);
        }
        else if (node is JsonObject record)
        {
            // Goes by name alone at each depth, so listing KnightDialogueVO.Id drops a property
            // called Id from any record. It is done before the walk below, as a JsonObject must
            // not change while it is enumerated.
            foreach (var name in volatiles) record.Remove(name);
            foreach (var (_, value) in record) Strip(value);
        }
    }

    private static void Weigh()
    {
        const System.Reflection.BindingFlags Any = System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.Static;
        // Private members are reached by their names, so renaming one breaks this at run time and
        // not when building.
        var library = typeof(Assets).GetProperty("Library", Any)!.GetValue(null)!;
        var loaded = (System.Collections.IDictionary)library.GetType().GetField("loaded", Any)!.GetValue(library)!;
        var ahead = typeof(Picture).GetField("ahead", Any)!;
        var pictures = loaded.Values.OfType<Picture>().Concat(loaded.Values.OfType<SkeletonData>().SelectMany(static data => data.Pictures.OfType<Picture>())).Distinct().ToList();
        // Only values already created are read, as asking a Lazy for its value would load the
        // picture and change what is being measured.
        var waiting = pictures.Select(picture => ahead.GetValue(picture)).OfType<Lazy<PictureRaster>>().Where(static one => one.IsValueCreated).Select(static one => one.Value.Pixels.Length * 4L).ToList();
        var pages = (List<AtlasPage>)typeof(Atlas).GetField("pages", Any)!.GetValue(Atlas.Current)!;
        var sounds = loaded.Values.OfType<SoundClip>().Sum(clip => (typeof(SoundClip).GetField("samples", Any)!.GetValue(clip) as short[])?.Length * 2L ?? 0);
        // Shifting by 20 turns bytes into whole megabytes, rounded down: 52,428,800 bytes give 50.
        Console.WriteLine($"  {pictures.Count} pictures, {waiting.Count} ahead {waiting.Sum() >> 20} MB, {pages.Count} pages {pages.Sum(static page => page.Size * 4L) >> 20} MB, sounds {sounds >> 20} MB, gc {GC.GetTotalMemory(false) >> 20} MB");
    }
}
