/*
 * Plays the knights' and the goddess's pages as a player would, by taps, swipes and the back key,
 * and compares what the page shows with what the player's data holds. Most tests start with Enter,
 * which prepares the player, and many go on with Visit, which opens one knight's room. Answers
 * come from the game's World, which can be told to refuse or delay them, so a tap is usually
 * followed by RunUntil or Step before anything is checked.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Knights;

/// <summary>The rooms of the knights and of the goddess: what is raised, bought and worn there, and what the server may say to it.</summary>
public sealed class RoomTests
{
    /// <summary>
    /// Enter puts this knight first in the player's list, which is why Knight(game) finds him.
    /// </summary>
    private const string Ferryman = "SKBoy001";
    private const string Winter = "SKBoy00102";

    [Fact]
    public void A_double_tap_raises_a_knight_once()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        var (gold, attack) = (game.Player.Gold, Knight(game).Attack);
        game.Tap("LVUP_BTN");
        // This tap must come to nothing: he starts at 5 and may reach only 6.
        game.Tap("LVUP_BTN");
        game.RunUntil(static () => Text("LV_TX") == "6");
        // A second raise would arrive after the label first says 6, so time passes before the
        // level is checked.
        game.Step(1);

        Assert.Equal(6, Knight(game).KnightLevel);
        Assert.True(Knight(game).Attack > attack);
        Assert.Equal($"{Knight(game).Attack}", Text("ATK_TX"));
        Assert.True(game.Player.Gold < gold);

        // The swallowed tap must not leave the button dead, so one more raise has to work.
        game.Tap("LVUP_BTN");
        game.RunUntil(static () => Text("LV_TX") == "7");
    }

    [Fact]
    public void Every_tap_of_a_quick_finger_raises_him_for_what_stands_on_the_button()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        var (level, gold) = (Knight(game).KnightLevel, game.Player.Gold);
        for (var tap = 0; tap < 3; tap++)
        {
            // The price is read anew before each tap, because what the button says at that moment
            // is what must be taken.
            gold -= int.Parse(Scene.Find("LVUP_BTN")!.Child<Label>("cost/price/count")!.Text);
            game.Tap("LVUP_BTN");
            game.Step(0.4f);
            Assert.Equal(gold, game.Player.Gold);
        }

        game.Step(1);
        Assert.Equal(level + 3, Knight(game).KnightLevel);
        Assert.Equal($"{Knight(game).Attack}", Text("ATK_TX"));
    }

    [Theory]
    [InlineData(0, 999, "金币不足，无法升级")]
    [InlineData(999_999, 0, "水之石不足，无法升级")]
    public void What_is_missing_is_named(int gold, int stones, string told)
    {
        // Enter gives 20000 gold and 50 stones, so both are replaced before the room opens,
        // leaving one of them short in each case.
        using var game = Enter();
        (game.Player.Gold, game.Player.WaterStone) = (gold, stones);
        Visit(game, Ferryman);
        game.Tap("LVUP_BTN");
        Assert.Equal(told, game.LastBubble);
    }

    // A line about the statues would give them away before level 10.
    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void The_goddess_speaks_of_what_has_happened(int level, bool knowsStatues)
    {
        // The level is set while the player is being made, before the main page is entered.
        using var game = new TestGame(player: player => player.MaxBattleLevel = level).EnterMain();
        game.Tap("GoToGoddess");
        game.RunUntil(static () => Scene.Find<GoddessUI>() is { interactive_self: true });
        game.Step(1);
        game.Tap("ground");
        Assert.NotNull(Scene.Find<DailyDialogueBubble>());

        var lines = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!;
        // One draw need not hit the line that needs main_level:10, so thirty are made. At level 9
        // none of them may be it, at level 10 at least one must.
        Assert.Equal(knowsStatues, Enumerable.Range(0, 30).Any(_ => lines.GetADailyDialogueByKnightCode("GG001")!.Unlock_need == "main_level:10"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_its_answer_the_room_stays_true_and_usable(bool isLost)
    {
        using var game = Enter();
        Visit(game, Ferryman);
        var gold = game.Player.Gold;
        // Either the connection is gone before the tap or the server refuses the request. Both
        // have to end in the same state.
        if (isLost) NetCore.NetCoreClient.Close();
        else game.World.Refuse<KnightLevelUpRQ>("今晚不练");
        game.Tap("LVUP_BTN");
        // The connection comes back in real time, however fast the game is stepped.
        game.RunUntil(static () => !Sheets.IsAsking(Scene.Find<KnightUI>()!) && NetCore.NetCoreClient.Connected, limit: 600);
        game.Step(1);
        // Label, level and gold are compared together, so a raise that is shown or paid for
        // without being granted fails here.
        Assert.Equal(("5", 5, gold), (Text("LV_TX"), Knight(game).KnightLevel, game.Player.Gold));

        // Null lifts the refusal, so the next tap can succeed and prove that the button was freed.
        game.World.Refuse<KnightLevelUpRQ>(null);
        game.Tap("LVUP_BTN");
        game.RunUntil(static () => Text("LV_TX") == "6");
    }

    [Fact]
    public void An_answer_that_finds_nobody_in_the_room_is_seen_at_the_next_visit()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("LVUP_BTN");
        PageManager.GoTo(Pages.Main);
        // Still 5 after leaving, which shows that the answer has not come yet and will find the
        // room closed.
        Assert.Equal(5, Knight(game).KnightLevel);
        game.RunUntil(() => Knight(game).KnightLevel == 6);
        // Leaves time for anything late that the answer sets off while no room is there to receive
        // it.
        game.Step(2);

        Visit(game, Ferryman);
        Assert.Equal("6", Text("LV_TX"));
        game.Tap("LVUP_BTN");
        game.RunUntil(static () => Text("LV_TX") == "7");
    }

    [Fact]
    public void An_awakening_lights_a_star_when_its_window_has_gone()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("Awake_BTN");
        game.RunUntil(static () => Scene.Find<KnightAwakeConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        // A repeated confirmation must not awaken him twice, and the level is checked again once
        // the star is lit.
        game.Tap("BTN_confirm");
        game.RunUntil(() => Knight(game).AwakenLevel == 1);
        // The data is already at 1 while the sprite still says A0: the star waits for the window
        // to go.
        Assert.Equal("A0", Scene.Find("AwakeLevel_IMG")!.Get<Sprite>()!.sprite);
        game.RunUntil(static () => Scene.Find("AwakeLevel_IMG")!.Get<Sprite>()!.sprite == "A1");
        Assert.Null(Scene.Find<KnightAwakeConfirmPop>());
        Assert.Equal(1, Knight(game).AwakenLevel);
        Assert.NotNull(Scene.Find("star1"));

        // Nobody else is awakened by it.
        Visit(game, "SKBoy002");
        Assert.Null(Scene.Find("star1"));
    }

    [Fact]
    public void An_awakening_whose_answer_is_lost_is_told_and_offered_no_more()
    {
        using var game = Enter();
        // The missing answer is provoked here, so its log line is exempted. Other lines count as
        // faults.
        game.IsFault = static line => !line.Contains("got no answer", StringComparison.Ordinal);
        Visit(game, Ferryman);
        game.Tap("Awake_BTN");
        game.RunUntil(static () => Scene.Find<KnightAwakeConfirmPop>() is { interactive: true });
        // A delay of 60 outlasts the 20 allowed below, so the client must give up waiting and
        // reconnect by itself.
        game.World.Delay(60);
        game.Tap("BTN_confirm");
        game.RunUntil(static () => Session.Current.State == SessionState.Reconnecting, limit: 20);
        Assert.Null(game.LastBubble);
        // Without this, answers after the reconnection would be held back as well.
        game.World.Delay(0);
        game.RunUntil(() => game.LastBubble == "断线前那一下可能已经算数了，以现在看到的为准", limit: 600);
        // The server had carried out the request although its answer was lost, so the level is 1
        // without a second confirmation.
        Assert.Equal(1, Knight(game).AwakenLevel);
        game.RunUntil(static () => Scene.Find<KnightAwakeConfirmPop>() is null);
        game.RunUntil(static () => Scene.Find("AwakeLevel_IMG")!.Get<Sprite>()!.sprite == "A1");
    }

    [Fact]
    public void Who_leaves_before_the_sparks_has_awakened_him_all_the_same()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("Awake_BTN");
        game.RunUntil(static () => Scene.Find<KnightAwakeConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        // The window stops being interactive once the confirmation is taken, so the cancel tap
        // comes too late to undo it.
        game.RunUntil(static () => Scene.Find<KnightAwakeConfirmPop>() is { interactive: false });
        game.Tap("BTN_cancle");
        game.RunUntil(static () => Scene.Find("AwakeLevel_IMG")!.Get<Sprite>()!.sprite == "A1");
        Assert.Null(Scene.Find<KnightAwakeConfirmPop>());
    }

    [Fact]
    public void A_skin_is_bought_once_worn_at_once_and_seen_at_home()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("NextBtn");
        game.Tap("UnLockSkin_BTN");
        game.RunUntil(static () => Scene.Find<KnightSwapPop>() is { interactive: true });
        // He stands behind his name and his price.
        Assert.True(Scene.Find<KnightSwapPop>()!.Rigs[0].SortingOrder <= Panel.Of(Scene.Find("BTN_Confirm")!)!.Order);
        game.Tap("BTN_Confirm");
        // A second purchase would take another 60, so 40 tickets must be left and not less.
        game.Tap("BTN_Confirm");
        game.RunUntil(static () => Scene.Find<KnightSwapPop>() is null);
        Assert.Equal(100 - 60, game.Player.Brand);

        // Wearing is a request of its own, made after the purchase has closed its window.
        game.Tap("UseSkin_BTN");
        game.RunUntil(() => Knight(game).SkinCode == Winter);
        game.Step(0.5f);
        Assert.NotNull(Scene.Find("LVUP_BTN"));

        game.Tap("GoToMain");
        game.Step(1);
        // The home page is compared by the loaded rig itself, so a portrait left in the old skin
        // fails.
        Assert.Equal(GM.asset.Orvane_loadRigAnimation(Winter), Scene.Find<MainPortrait>()!.Rig_Portrait.Data);
    }

    [Fact]
    public void Whoever_comes_with_a_skin_steps_out_of_the_gate()
    {
        // Enter without names gives the player only SKBoy001, so SKBoy002 is not yet owned and
        // arrives through his skin.
        using var game = Enter();
        Visit(game, "SKBoy002");
        var name = KnightTables.Knights.GetKnightByCode("SKBoy002")!.Knight_name;
        game.Tap("NextBtn");
        game.Tap("UnLockSkin_BTN");
        game.RunUntil(static () => Scene.Find<KnightSwapPop>() is { interactive: true });
        Assert.Equal($"※{name}会穿着它来见你", Text("TX_Tip"));
        game.Tap("BTN_Confirm");
        game.RunUntil(() => Scene.Find("TXT_name") is { } shown && shown.Get<Label>()!.Text == name);
        // Pressed while he is still on his way, the back key doesn't end the film as soon as he has arrived.
        Hand.Press(Key.Escape);
        // The early press must have been forgotten: after four seconds the name still stands, and
        // only a new press ends the film.
        game.Step(4);
        Assert.NotNull(Scene.Find("TXT_name"));
        Hand.Press(Key.Escape);
        game.RunUntil(static () => Scene.Find<WarpGateUI>() is { Enable: true });
        // He keeps on what he came in.
        Assert.Equal("SKBoy00202", game.Player.Knights!.Single(static knight => knight.Code == "SKBoy002").SkinCode);
    }

    [Fact]
    public void Skins_are_chosen_on_the_ledge_by_a_tap_or_a_swipe()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        var figures = Scene.All<KnightItem>().ToList();
        // Down and up one frame apart with no move between them make a tap, which chooses the
        // figure under the finger.
        Hand.Down(figures[1].Node);
        game.Step();
        Hand.Up();
        game.Step(1);
        Assert.Equal("【冬汛】", Text("SkinName_TX"));

        Hand.Down(figures[1].Node);
        // Six moves of 16 carry the finger from 552 to 632, one per frame. Read as a tap on the
        // same figure, this would leave 【冬汛】 chosen.
        for (var i = 1; i <= 6; i++)
        {
            Hand.Move(new System.Numerics.Vector2(536 + (i * 16), 640));
            game.Step();
        }

        Hand.Up();
        game.Step(1);
        Assert.Equal("【夜渡】", Text("SkinName_TX"));
    }

    [Fact]
    public void The_back_key_leads_out_step_by_step()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("ground");
        game.Step(1);
        // The tap on the ground has to leave hasPlayed false, or the first back press would have
        // nothing to undo.
        Assert.False(Scene.Find<Magnifier_Goddess>()!.hasPlayed);
        // One press per step: out of the close view, then to the hall of knights, then home. A
        // press that skipped a step would miss the state waited for.
        foreach (var isReached in new Func<bool>[]
        {
            static () => Scene.Find<Magnifier_Goddess>() is { hasPlayed: true },
            static () => Scene.Find<KnightOverviewUI_V2>() is { interactive_self: true },
            static () => Scene.Find<MainUI>() is { Interactive: true },
        })
        {
            Hand.Press(Key.Escape);
            game.RunUntil(isReached);
            // Lets the page settle, so the next press is not swallowed by a change still running.
            game.Step(1);
        }
    }

    [Fact]
    public void His_words_stay_as_long_as_his_voice()
    {
        using var game = Enter();
        Visit(game, Ferryman);
        game.Tap("ground");
        // Stops a tenth of a second before the voice ends, when the bubble must still be there.
        game.Step(Scene.Find<DailyDialogueBubble>()!.Get<SoundSource>()!.Length - 0.1f);
        Assert.NotNull(Scene.Find<DailyDialogueBubble>());
    }

    [Fact]
    public void Who_comes_back_finds_him_there()
    {
        using var game = Enter();
        // The second round is the real test: a portrait faded out on leaving has to be fully
        // opaque again.
        for (var visit = 0; visit < 2; visit++)
        {
            Visit(game, Ferryman);
            Assert.Equal(1, Scene.Find("normalPortrait")!.Get<Skeleton>()!.Color.A);
            game.Tap("GoToMain");
            game.Step(1);
        }
    }

    [Fact]
    public void A_refused_place_on_the_home_page_is_given_back()
    {
        using var game = Enter("SKBoy002");
        game.World.Refuse<KnightIndexShowRQ>("他不想动");
        // SKBoy002 is asked to take the home page while SKBoy001 holds it.
        Visit(game, "SKBoy002");
        game.Tap("SetMain_BTN");
        game.RunUntil(() => game.LastBubble is not null);
        game.Step();
        // Knight(game) is SKBoy001, so this shows that the holder keeps his place when the other
        // is refused.
        Assert.Equal(1, Knight(game).IsMain);
        Assert.Equal("首页显示", Scene.Find("SetMain_BTN")!.Get<Sprite>()!.sprite);
    }

    [Fact]
    public void The_goddess_rises_by_her_own_answer_only()
    {
        using var game = Enter();
        game.Tap("GoToGoddess");
        game.Step(1);
        // Enter sets this to 10, and it is read before anything is asked.
        var level = game.Player.PlayerLevel;
        // Any news of the player's counters redraws the page and is no level.
        GM.facade.Send(Notices.UpdateUI, [Notices.UpdateUI.Name]);
        Assert.Null(Scene.Find("Halo"));
        game.Tap("LVUP_BTN");
        game.RunUntil(static () => Scene.Find("Halo") is not null);
        game.RunUntil(() => Text("LV_TX") == $"{level + 1}");
        Assert.Equal(level + 1, game.Player.PlayerLevel);
    }

    // Not every server answers besides telling her new counters, and some answer first.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_goddess_rises_with_her_counters(bool isAnswered)
    {
        using var game = Enter();
        game.Tap("GoToGoddess");
        game.Step(1);
        // Holds back the world's own answers, so the messages handed in by Tell are the ones the
        // page reacts to.
        game.World.Delay(60);
        game.Tap("LVUP_BTN");
        Tell(MsgCode.LEVELUP_RQ, new PlayerChangedRP { PlayerLevel = 11 });
        // Tell has already waited half a second between answer and counters, so the halo is due
        // almost at once, even when only the counters came.
        game.RunUntil(static () => Scene.Find("Halo") is not null, limit: 0.2f);
        game.RunUntil(static () => Text("LV_TX") == "11", limit: 1);

        game.Tap("Awake_BTN");
        game.RunUntil(static () => Scene.Find<GoddessAwakeConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        Tell(MsgCode.BREAK_RQ, new PlayerChangedRP { BreakCount = 1 });
        game.RunUntil(static () => Scene.Find<GoddessAwakeConfirmPop>()!.Node.Child("Particle")!.Active, limit: 1);
        game.RunUntil(static () => Scene.Find("AwakeLevel_IMG")!.Get<Sprite>()!.sprite == "A1", limit: 3);

        void Tell(short code, PlayerChangedRP change)
        {
            // This answer carries no counters. They follow half a second later in a message of
            // their own.
            if (isAnswered) NetManager.Instance.MessageReceived(new Response { ActionCode = code, Success = true });
            game.Step(0.5f);
            // The change message carries all counters, so those left null or 0 are filled from the
            // player as he stands. Only the one given by the caller differs, and a change to 0
            // can't be told this way.
            foreach (var member in typeof(PlayerChangedRP).GetProperties())
                if (member.GetValue(change) is null or 0) member.SetValue(change, typeof(Client).GetProperty(member.Name)!.GetValue(game.Player));
            NetManager.Instance.MessageReceived(new Response { CommandName = Commands.PLAYERINFO_CHANGED, Body = SerializerExtension.Serialize(change) });
        }
    }

    [Theory]
    [InlineData(false, "SKBoy002")]
    [InlineData(true, Ferryman)]
    public void Who_is_chosen_walks_with_her_unless_the_server_refuses(bool isRefused, string companion)
    {
        using var game = Enter("SKBoy002");
        if (isRefused) game.World.Refuse<KnightIndexShowRQ>("他不想动");
        Sheets.Open<KnightChangePop>(blocker: PopBlockerType.TransparentBlocker);
        game.RunUntil(static () => Scene.Find<KnightChangePop>() is { interactive: true });
        var other = Scene.All<KnightChangeItem>().First(static card => !card.Node.Child("IMG_Index")!.Active);
        // Tap looks a node up by name, so the card gets a name of its own to be told from its
        // neighbours.
        other.Face.Name = "other";
        game.Tap("other");
        game.RunUntil(static () => Scene.Find<KnightChangePop>() is null);
        // Single also fails when two knights, or none, are marked as companion. After a refusal
        // the mark must be back on the first knight.
        Assert.Equal(companion, game.Player.Knights!.Single(static knight => knight.IndexShow == 1).Code);
    }

    [Theory]
    [InlineData("tab0", "SKBoy009 SKBoy002 SKBoy001", 10)]
    [InlineData("tab4", "SKBoy001", 2)]
    [InlineData("tab2", "", 2)]
    public void The_hall_shows_whom_she_has_met_first(string lantern, string met, int count)
    {
        using var game = Enter("SKBoy002", "SKBoy009");
        // Index 1 is SKBoy002, who at 9 now stands before SKBoy001 at 5. SKBoy009 comes first
        // although no level is set for him here, so level alone does not decide.
        game.Player.Knights![1].KnightLevel = 9;
        game.Tap("GoToKnight");
        game.Step(1);
        game.Tap(lantern);
        var cards = Scene.All<KnightOverviewItem_V2>().ToList();
        Assert.Equal(count, cards.Count);
        // The count covers all cards under the lantern, met or not, while this list keeps only the
        // unlocked ones, in the order of the scene. Under tab4 that is one of two.
        Assert.Equal(met, string.Join(' ', cards.Where(static card => card.Node.Child("UnLockPart")!.Active).Select(static card => card.Face.Get<PictureWidget>()!.Picture!.Name)));
    }

    /// <summary>
    /// An empty price gives null and not 0, so a skin without a price is not taken for a free one.
    /// </summary>
    [Theory]
    [InlineData("brand:60", 60)]
    [InlineData("", null)]
    public void A_price_is_a_number_of_brand_tickets(string price, int? tickets) =>
        Assert.Equal(tickets, KnightSwapPopVO.PriceOf(new RuleConf_knight_skin { Exchange_need = price }));

    /// <summary>
    /// Level 5 and the purse are what the numbers in the tests start from, such as 6 after one
    /// raise or 40 tickets after a purchase. Changing them here means changing those too. Further
    /// knights are added behind the first.
    /// </summary>
    private static TestGame Enter(params string[] others) => new TestGame(
        player: static player =>
        {
            (player.Gold, player.Brand, player.DawnStone, player.WaterStone, player.PlayerLevel) = (20000, 100, 10, 50, 10);
            (player.Knights![0].KnightLevel, player.Knights[0].IntimacyExp) = (5, 1000);
        },
        knights: [Ferryman, .. others]).EnterMain();

    /// <summary>
    /// Reads the list afresh at each call, so a value taken before a request must be kept by the
    /// caller for comparison.
    /// </summary>
    private static KnightProperty Knight(TestGame game) => game.Player.Knights![0];

    /// <summary>
    /// Throws when the label is not in the scene, so the page that holds it must be open, even
    /// inside a RunUntil condition.
    /// </summary>
    private static string Text(string label) => Scene.Find(label)!.Get<Label>()!.Text;

    /// <summary>
    /// Opens the hall by its button but the room directly, without a tap on a card. This works for
    /// a knight the player does not own, and also from within another knight's room. The second
    /// after each step lets the page come in before anything is tapped.
    /// </summary>
    private static void Visit(TestGame game, string knight)
    {
        game.Tap("GoToKnight");
        game.Step(1);
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(knight)!);
        game.Step(1);
    }
}
