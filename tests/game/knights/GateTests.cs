/*
 * Plays the summoning gate through real taps, and through Page.StartShowGain where the result of a
 * draw has to be a certain one. A film follows a draw; while it runs Page.Enable and GM.clickSound
 * are off, and EndFilm taps it through and checks that camera, taps and effects are back as they
 * were. Other tests cover the price of a draw, lost connections, taps repeated on one spot, the
 * stall, and the shown chances against many draws by the world's own rule.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.Game.Tests.Startup;
using Orvane.World;

namespace Orvane.Game.Tests.Knights;

/// <summary>The summoning gate: what it costs, what it tells, and that every film ends with a page that can be used.</summary>
public sealed class GateTests
{
    /// <summary>
    /// Looked up anew at each use, because the page goes and comes back during some tests and a
    /// kept reference would point to the old one.
    /// </summary>
    private static WarpGateUI Page => Scene.Find<WarpGateUI>()!;

    [Fact]
    public void A_draw_brings_somebody_and_gives_the_page_back()
    {
        using var game = Open();
        game.Tap("BTN_GainKnightRMB");
        // The knight is in her data before the film is over, so the page must still be closed at
        // this moment.
        game.RunUntil(() => game.Player.Knights is { Count: > 0 });
        Assert.False(Page.Enable);
        Assert.Equal("SKBoy001", Assert.Single(game.Player.Knights!).Code);
        game.RunUntil(static () => Scene.Find("TXT_name")?.Get<Label>() is { Text: "汀舟" });
        EndFilm(game);
        Assert.False(Scene.Find<WarpGatePortrait>()!.Get<Skeleton>()!.On);

        // Free only once, and 300 crystals are more than she has.
        game.Step(1);
        Assert.False(Scene.Find("BTN_GainKnightRMB")!.Get<Button>()!.IsEnabled);
        game.Tap("Back_BTN");
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
    }

    [Fact]
    public void A_free_wish_whose_answer_is_lost_has_its_price_as_soon_as_the_line_is_back()
    {
        using var game = Open(static player => player.Money = 300);
        var price = Scene.Find("BTN_GainKnightRMB")!.Child("content/price")!;
        Assert.False(price.Active);
        // Ends the connection first and then tells the session that it is lost, which makes it
        // connect again.
        NetCore.NetCoreClient.End();
        Session.Current.Lost();
        // The wish is played in the world in her name while she is cut off. The free one is used
        // up there without her side having heard of it.
        game.World.Play("小兰", new SkRQ { Type = SkRQ.ForCrystals });
        game.RunUntil(static () => Session.Current.State == SessionState.Playing);
        Assert.True(price.Active);
    }

    [Fact]
    public void Who_has_to_sign_on_anew_is_told_that_her_wish_may_have_counted()
    {
        using var game = Open();
        // The answer is held back for longer than she stays, so she leaves without knowing whether
        // the wish counted. The delay is lifted before she signs on again.
        game.World.Delay(60);
        game.Tap("BTN_GainKnightRMB");
        Session.Current.Leave();
        game.World.Delay(0);
        game.RunUntil(static () => Title.IsOpen, limit: 20);
        Session.Current.Connect("127.0.0.1", game.World.GamePort);
        // Searches all bubbles, since others may come up after the logon and the last one need not
        // be this.
        game.RunUntil(static () => Scene.All<Bubble>().Exists(static bubble => bubble.Text == "断线前那一下可能已经算数了，以现在看到的为准"), limit: 20);
        Assert.Equal(Config.SceneName.main, Scene.Name);
    }

    [Fact]
    public void Whom_a_story_has_sent_here_goes_back_to_the_map()
    {
        using var game = Open();
        // This flag decides where the back button leads: to the map if it is set, to the main page
        // otherwise.
        GM.WarpGateBackToAdventure = true;
        game.Tap("Back_BTN");
        game.RunUntil(static () => Scene.Find<myspace.AdventureView>() is { Node.ActiveInTree: true });
    }

    /// <summary>
    /// The flag belongs to the session in which it was set. If it outlived the logon, the back
    /// button would lead to a map she did not come from.
    /// </summary>
    [Fact]
    public void After_another_logon_the_way_back_leads_home()
    {
        using var game = Open();
        GM.WarpGateBackToAdventure = true;
        Session.Current.Leave();
        game.RunUntil(static () => Title.IsOpen, limit: 20);
        Session.Current.Connect("127.0.0.1", game.World.GamePort);
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
        game.Step(1);
        game.Tap("GoToGate");
        game.RunUntil(static () => Scene.Find<WarpGateUI>() is { Enable: true });
        game.Step(1);
        game.Tap("Back_BTN");
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
    }

    /// <summary>
    /// A draw costs 150 coins, one key or 300 crystals; the first row lies one below each price and
    /// the second just on it.
    /// </summary>
    [Theory]
    [InlineData(149, 0, 299, false, false, false)]
    [InlineData(150, 1, 300, true, true, true)]
    public void Only_what_can_be_paid_can_be_drawn(int coins, int keys, int crystals, bool forCoins, bool forKey, bool forCrystals)
    {
        // The last free draw was just now. If one were free, the crystal button would be usable
        // with 299 as well.
        using var game = Open(player => (player.FriendCoin, player.StarKey, player.Money, player.LastSkFreeTime) = (coins, keys, crystals, "2020-03-02 11:59:00"));
        Assert.Equal(
            (forCoins, forKey, forCrystals),
            (Scene.Find("BTN_GainKnightFree")!.Get<Button>()!.IsEnabled, Scene.Find("GainKnightItem_BTN")!.Get<Button>()!.IsEnabled, Scene.Find("BTN_GainKnightRMB")!.Get<Button>()!.IsEnabled));
    }

    /// <summary>
    /// Codes and counts are two lists parted by commas and matched by position: 1 dawn_stone and 5
    /// brand in the row called again. The later rows hold codes nobody knows, a code too short to
    /// cut, no content, and counts that are no numbers or too few.
    /// </summary>
    public static TheoryData<string, SkRP> Answers => new()
    {
        { "new", new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } } },
        { "skin", new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy00102" } } },
        { "again", new SkRP { MeetSkinCode = "SKBoy001", MeetSkinTimes = 2, ItemCode = "dawn_stone,brand", ItemCount = "1,5" } },
        { "things", new SkRP { ItemCode = "gold", ItemCount = "300" } },
        { "nobody knows him", new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy777" } } },
        { "a short code", new SkRP { MeetSkinCode = "X", MeetSkinTimes = 1 } },
        { "nothing at all", new SkRP() },
        { "unknown things without counts", new SkRP { ItemCode = "moon,sun,gold,gold", ItemCount = "x" } },
    };

    /// <summary>Once as it is, once with a tap at every moment.</summary>
    [Theory]
    [MemberData(nameof(Answers))]
    public void Whatever_comes_out_the_page_can_be_used_afterwards(string what, SkRP drawn)
    {
        using var game = Open();
        // Only the row named new has to run without reported faults. For the others it matters
        // that the page opens again.
        game.IgnoresFaults = !what.StartsWith("new", StringComparison.Ordinal);
        // Both rounds use the same page, so anything the first film leaves behind meets the
        // second. The patient round waits 8 seconds before its first tap, the other 0.2.
        foreach (var isPatient in new[] { true, false })
        {
            Page.StartShowGain(drawn);
            game.Step(isPatient ? 8 : 0.2f);
            Assert.False(Page.Enable);
            // The back key is a tap, too.
            Hand.Press(Key.Escape);
            game.Step();
            EndFilm(game);
        }
    }

    [Fact]
    public void A_meeting_again_is_seen_whole_until_she_taps()
    {
        using var game = Open();
        Page.StartShowGain(new SkRP { MeetSkinCode = "SKBoy001", MeetSkinTimes = 2, ItemCode = "gold", ItemCount = "300" });
        game.Step(2);
        // Pressed while he grows, the key was not meant for the strip.
        Hand.Press(Key.Escape);
        // The sound marks the strip of the second meeting. That it still begins shows that the
        // earlier key press was not saved up for it.
        game.RunUntil(static () => GM.sound.hasEffect(GainUIManager.MeetAgainSrc));
        game.RunUntil(static () => Scene.Find("ItemIMG") is not null);
        game.Tap("court");
        // The tap that ends the strip must also end its sound.
        Assert.False(GM.sound.hasEffect(GainUIManager.MeetAgainSrc));
        game.Step(1);

        // Taps are heard again when the camera is back.
        game.Tap("court");
        game.Step(0.5f);
        Assert.Equal((false, false), (GM.clickSound, Page.Enable));
        // The page has to be usable as soon as taps are heard; a gap between the two would show
        // here.
        game.RunUntil(static () => GM.clickSound);
        Assert.True(Page.Enable);
    }

    // Nobody means the second half of a double tap: neither to skip the way in, nor to send him away unseen.
    [Theory]
    [InlineData("BTN_GainKnightRMB", 0.1f, false)]
    [InlineData("BTN_GainKnightRMB", 0.5f, false)]
    [InlineData("BTN_GainKnightRMB", 0.8f, false)]
    [InlineData("court", 0.1f, true)]
    public void A_double_tap_hides_nothing(string what, float pause, bool skipsWayIn)
    {
        using var game = Open();
        // In this case the film is already running, so the first tap skips the way in on purpose
        // and only the second must do nothing.
        if (what == "court")
        {
            Page.StartShowGain(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } });
            game.Step(0.5f);
        }

        var place = Hand.MiddleOf(Scene.Find(what)!);
        TapAt(game, place);
        game.Step(pause);
        TapAt(game, place);
        game.Step(0.1f);
        // A camera already at its closest size or below means that the way in was skipped. After a
        // tap on the button it must still be on its way.
        Assert.Equal(skipsWayIn, Camera.Main!.Size <= Page.zoomInOrthographicSize);
        game.Step(1);
        // The film is still running a second later, so the second tap has not ended it.
        Assert.False(GM.clickSound);
    }

    /// <summary>She taps on at the same place through the whole film and for long after it. Then she rests, or goes elsewhere, and wishes once more.</summary>
    [Theory]
    [InlineData(0.4f, false)]
    [InlineData(0.65f, true)]
    [InlineData(1, false)]
    public void Who_taps_on_makes_no_second_wish_before_she_means_it(float pause, bool goesElsewhere)
    {
        // Enough for three wishes of 300, and none of them free, so the crystals tell how many
        // were made.
        using var game = Open(static player => (player.Money, player.LastSkFreeTime) = (900, $"{Clock.Now:yyyy-MM-dd HH:mm:ss}"));
        var place = Hand.MiddleOf(Scene.Find("BTN_GainKnightRMB")!);
        game.Tap("BTN_GainKnightRMB");
        for (var time = 0f; time < 20; time += pause)
        {
            game.Step(pause);
            TapAt(game, place);
        }

        var wish = Scene.Find("BTN_GainKnightRMB")!;
        // After 20 seconds of tapping exactly one wish is paid for, and the button is still
        // invisible: it stays away while she goes on tapping there.
        Assert.Equal((600, 0f), (game.Player.Money, wish.Get<Widget>()!.Alpha));

        // Moving the finger away brings the button back within half a second; resting on the spot
        // takes longer.
        if (goesElsewhere) Hand.Move(place + new Vector2(0, 300));
        game.Step(goesElsewhere ? 0.5f : 1.5f);
        // The button must lie just where it was and be the topmost thing there, or the next tap
        // would miss it.
        Assert.Equal((place, wish), (Hand.MiddleOf(wish), Input.Over(place)));
        TapAt(game, place);
        game.Step(1);
        Assert.Equal(300, game.Player.Money);
    }

    /// <summary>The button that leads to the gate lies where its wishes do.</summary>
    [Theory]
    [InlineData(0.42f)]
    [InlineData(0.7f)]
    [InlineData(1)]
    public void Who_taps_on_where_she_has_opened_the_gate_makes_no_wish(float pause)
    {
        using var game = new TestGame(player: static player => player.Money = 900).EnterMain();
        var place = Hand.MiddleOf(Scene.Find("GoToGate")!);
        // The first tap opens the gate, and all later ones go down where the wish button would be.
        for (var time = 0f; time < 6; time += pause)
        {
            TapAt(game, place);
            game.Step(pause);
        }

        Assert.True(Page.Enable);
        // The list of knights may still be null for somebody who has never drawn.
        Assert.Empty(game.Player.Knights ?? []);
        Assert.Null(Scene.Find("freeGlow"));

        // She rests, and means it.
        game.Step(1.5f);
        TapAt(game, place);
        game.RunUntil(() => game.Player.Knights is { Count: > 0 });
    }

    [Fact]
    public void Who_taps_on_through_the_film_sees_who_has_come()
    {
        using var game = Open();
        Page.StartShowGain(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } });
        // Adds up the time he is visible, sampled every 0.4 seconds. Three or four samples, 1.2 or
        // 1.6 seconds, lie within the range; two would be too short a look.
        var seen = 0f;
        for (var time = 0f; time < 5; time += 0.4f)
        {
            game.Step(0.4f);
            if (Scene.Find<WarpGatePortrait>()!.Get<Skeleton>() is { On: true }) seen += 0.4f;
            game.Tap("court");
        }

        Assert.InRange(seen, 1, 2);
        Assert.True(Page.Enable);
    }

    [Fact]
    public void Who_leaves_in_the_middle_finds_everything_as_it_was()
    {
        using var game = Open();
        Page.StartShowGain(new SkRP { Skin = new SkinProperty { SkinCode = "SKBoy006" } });
        // Two seconds in, the film has hold of camera and taps, so leaving now must give both
        // back.
        game.Step(2);
        PageManager.GoTo(Pages.Main);
        game.Step(2);
        Assert.Equal((1f, 0f, true), (Camera.Main!.Size, Camera.Main.Node.Y, GM.clickSound));

        // The second visit shows that the broken-off film doesn't keep the page closed.
        PageManager.GoTo(Pages.Gate);
        game.Step(1);
        Assert.True(Page.Enable);
    }

    [Fact]
    public void The_chances_that_the_player_reads_are_those_of_the_worlds_dice()
    {
        const int draws = 100_000;
        using var game = Open();
        var shown = WarpGateUI.ChancesText().Split('\n').Select(static line => line.Split("%　")).Where(static line => line.Length == 2)
            .ToDictionary(static line => line[1], static line => double.Parse(line[0].Trim()) / 100);

        // She has a knight of each element, so none of them comes first.
        var tables = Content.Load(Assets.Folder);
        // One key for each draw, so she never runs out.
        var player = new Player(1) { Client = new Client { StarKey = draws, Skins = [] } };
        // The dice start from a fixed number, so every run throws the same and the result doesn't
        // waver.
        var turn = new Turn(new Realm(null!, new(tables), null!, new WorldSettings(), new Random(1)), player, new DateTime(2020, 3, 2));
        foreach (var knight in tables.All.Conf_knights!.Where(static knight => knight.Diagrams_type >= 2)) Wardrobe.Add(turn, knight.Knight_code!);
        player.Notes.HasDrawn = true;

        var drawn = shown.Keys.ToDictionary(static name => name, static _ => 0d);
        for (var i = 0; i < draws; i++)
        {
            // The one that is certain to be good is told apart.
            player.Client.LastSkTimes = 0;
            // Calls the rule directly, without connection or film, which makes so many draws
            // possible.
            var answer = SerializerExtension.Deserialize<SkRP>(((IRule)new Draw()).Play(new SkRQ { Type = SkRQ.ForStarKey }, turn).Body)!;
            if ((answer.Skin?.SkinCode ?? answer.MeetSkinCode) is { } skin)
            {
                // A skin counts the same whether it is new or met again. A name missing from the
                // shown text would throw here, so nothing can be drawn that she isn't told of.
                drawn[tables.Skin(skin).Quality == 0 ? "普通骑士与服装" : "稀有骑士与服装"]++;
                continue;
            }

            drawn["道具"]++;
            foreach (var (code, count) in answer.ItemCode!.Split(',').Zip(answer.ItemCount!.Split(','))) drawn[$"{code.EXP_DecryptNeed2ItemName()} x{count}"]++;
        }

        var things = drawn["道具"];
        Assert.Equal(13, shown.Count);
        // Lines with a count, such as name x5, are shares of the things drawn; the others are
        // shares of all draws. A shown 10% may come out between 9.3% and 10.7%.
        Assert.All(shown, chance => Assert.InRange(drawn[chance.Key] / (chance.Key.Contains(" x", StringComparison.Ordinal) ? things : draws), chance.Value - 0.007, chance.Value + 0.007));
    }

    /// <summary>A lost connection takes the whole scene away, whatever it shows.</summary>
    [Fact]
    public void A_scene_that_goes_in_the_middle_leaves_the_taps_on()
    {
        using var game = Open();
        Page.StartShowGain(new SkRP { MeetSkinCode = "SKBoy001", MeetSkinTimes = 2, ItemCode = "gold", ItemCount = "300" });
        game.Step(2);
        // The cameras go before the page, so the page has to clean up without being able to put
        // them back.
        foreach (var camera in Scene.All<Camera>()) camera.Node.Destroy();
        Page.Node.Destroy();
        // Checked at once, with no step between: the taps must come back with the page's end, not
        // some time after it.
        Assert.True(GM.clickSound);
        game.Step(2);
    }

    /// <summary>
    /// The seventh draw is the certain one. The text counts 7 less the draws made, so 5 leaves 2,
    /// and after 6 it says that this very draw is the one.
    /// </summary>
    [Theory]
    [InlineData(0, "再祈愿[-][d13f3f] 7 [-][654438]次")]
    [InlineData(5, "再祈愿[-][d13f3f] 2 [-][654438]次")]
    [InlineData(6, "\n本次必出")]
    public void The_rule_tells_when_a_draw_is_certain_to_be_good(int draws, string expected) => Assert.Contains(expected, WarpGateUI.RuleText(draws, null), StringComparison.Ordinal);

    /// <summary>
    /// At the gate days are turned into hours, so 1 day and 23 hours are 47. At the stall leading
    /// parts that are zero are left out, but a zero behind a larger part stays, as in the 0 minutes
    /// of 01:00:05.
    /// </summary>
    [Theory]
    [InlineData("1.23:05:03", "47:05:03", "1天23时5分3秒")]
    [InlineData("05:03:09", "05:03:09", "5时3分9秒")]
    [InlineData("01:00:05", "01:00:05", "1时0分5秒")]
    [InlineData("00:00:59", "00:00:59", "59秒")]
    [InlineData("1.00:00:00", "24:00:00", "1天0时0分0秒")]
    public void Time_left_is_told(string left, string atTheGate, string atTheStall) =>
        Assert.Equal((atTheGate, atTheStall), (TimeSpan.Parse(left, null).ToHours(), TimeSpan.Parse(left, null).ToWords()));

    [Fact]
    public void The_stall_sells_until_it_is_sold_out()
    {
        using var game = Open(static player => player.Brand = 500);
        game.Tap("BTN_Swap");
        game.RunUntil(static () => Scene.Find<SwapPop>() is { interactive: true } stall && !Sheets.IsAsking(stall));
        var offer = Scene.Find("item1")!.Get<SwapItem>()!;
        // Buys as often as the rule allows and expects the offer to be open before each purchase.
        for (var left = offer.rule!.Limit_times; left > 0; left--)
        {
            Assert.True(offer.interactive);
            game.Tap("item1");
            game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
            game.Tap("BTN_confirm");
            // The question closes before the purchase is answered, so the stall's own request is
            // awaited too; until then the offer may show its old state.
            game.RunUntil(static () => Scene.Find<ConfirmPop>() is null && !Sheets.IsAsking(Scene.Find<SwapPop>()!));
        }

        Assert.False(offer.interactive);
        Assert.Equal(500 - (offer.rule.Limit_times * offer.rule.Need), game.Player.Brand);

        // Fewer goods than places, and one that nobody knows.
        game.Player.ExchangeItems = [offer.rule.Id, 9999];
        // The goods were replaced in her data only, so the stall has to be told. The unknown
        // number must neither show as an offer nor disturb the known one.
        GM.facade.Send(Notices.UpdateUI, ["SwapPop"]);
        game.Step(0.5f);
        Assert.Equal([offer], Scene.All<SwapItem>());
    }

    [Fact]
    public void A_knight_from_the_stall_steps_out_of_the_gate()
    {
        using var game = Open(static player => player.Brand = 500);
        game.Tap("BTN_Swap");
        game.RunUntil(static () => Scene.Find<SwapPop>() is { interactive: true });
        var code = Scene.Find("item6")!.Get<SwapItem>()!.rule!.Goods_code;
        game.Tap("item6");
        // A knight is confirmed in a window of its own, not in the plain question that the other
        // offer brings up.
        game.RunUntil(static () => Scene.Find<KnightSwapPop>() is { interactive: true });
        game.Tap("BTN_Confirm");
        // The stall has closed and the page is taken, which means that the film has begun; EndFilm
        // would otherwise find the page open and stop at once.
        game.RunUntil(static () => Scene.Find<SwapPop>() is null && !Page.Enable);
        Assert.Equal(code, Assert.Single(game.Player.Knights!).Code);
        EndFilm(game);
    }

    [Fact]
    public void Who_has_come_to_her_in_a_costume_is_not_for_sale_any_more()
    {
        using var game = Open(static player => player.Brand = 500);
        // The last of the goods is the knight's offer. It is looked up by number, as her data hold
        // only the numbers.
        var code = UUPack.RuleData!.Conf_exchanges!.Find(row => row.Id == game.Player.ExchangeItems![^1])!.Goods_code;
        // Brings her a costume of that knight without the stall, and he comes along with it.
        game.Ask<KnightSKinExchangeRP>(new KnightSkinExchangeRQ { SkinCode = code + "02" });
        Assert.Equal(code, Assert.Single(game.Player.Knights!).Code);
        game.Tap("BTN_Swap");
        game.RunUntil(static () => Scene.Find<SwapPop>() is { interactive: true });
        // One of the six places stays empty, because the knight she has now is no longer offered.
        Assert.Equal(5, Scene.All<SwapItem>().Count);
    }

    /// <summary>
    /// The player's data are set before the game starts. Enable alone is not waited for at the end:
    /// a second more passes, so that the page has come to rest before a test taps.
    /// </summary>
    private static TestGame Open(Action<Client>? player = null)
    {
        var game = new TestGame(player: player).EnterMain();
        game.Tap("GoToGate");
        game.RunUntil(static () => Scene.Find<WarpGateUI>() is { Enable: true });
        game.Step(1);
        return game;
    }

    /// <summary>
    /// Lets only one step pass after the tap, so that the tests can set the time to the next one
    /// themselves.
    /// </summary>
    private static void TapAt(TestGame game, Vector2 place)
    {
        Hand.Down(place);
        game.Step();
        Hand.Up();
        game.Step();
    }

    /// <summary>Taps until the gate stands there as before.</summary>
    private static void EndFilm(TestGame game)
    {
        game.RunUntil(() =>
        {
            // Taps only while the film has them switched off. Once they are on again, a further
            // tap could touch the page itself.
            if (!GM.clickSound) game.Tap("court");
            return Page.Enable;
        }, limit: 20);
        Assert.Equal((1f, 0f, true), (Camera.Main!.Size, Camera.Main.Node.Y, GM.clickSound));
        // Effects that belong to the film must have been cleared away, or they would pile up from
        // draw to draw.
        Assert.DoesNotContain(Scene.All<Effect>(), static effect => effect.Node.Above<WarpGateGainEffectManager>() is not null);
    }
}
