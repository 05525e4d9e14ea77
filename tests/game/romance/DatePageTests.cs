/*
 * Drives the date page as a player would, with taps and steps of game time, and compares what it
 * shows with what the game's server holds. Enter opens the page and waits until its board is
 * there; Walk picks a number of steps, WalkToShop repeats that until a shop opens, and ComeToRest
 * taps on until the page is free again. Some tests call the page directly as an IDateStage or send
 * it notices, to reach a moment that taps would hit only by luck.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>The date page with the real world behind it.</summary>
public sealed class DatePageTests
{
    private const string Knight = "SKBoy001";

    private static DatePage Page => Scene.Find<DatePage>()!;

    /// <summary>
    /// Null until the first board has come, which Enter waits for.
    /// </summary>
    private static KnightAppointmentRP Board => Page.CachedKnightAppointmentRP!;

    [Fact]
    public void Moves_end_with_the_players_turn_whatever_lies_on_the_way()
    {
        using var game = Enter(static player => player.MagicDice = 4);
        // Moves 2, 5, 8 and 11 are chosen with a ticket, which matches the four she has; the other
        // ten are drawn. Without tickets he draws instead, and the loop ends early at power 0,
        // where a draw would only bring up the question about energy.
        for (var move = 0; move < 14; move++)
        {
            if (move % 3 == 2 && game.Player.MagicDice > 0)
            {
                game.Tap("BTN_GoldFinger");
                game.RunUntil(static () => Scene.Find<GoldFingerPop>() is { interactive: true });
                game.Tap("3");
            }
            else
            {
                game.Tap("PickCard_BTN");
            }

            ComeToRest(game);
            if (Board.Power == 0) break;
        }

        var truth = game.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;
        Assert.Equal((truth.CurPosition, truth.Power, truth.Specials!.Count), (Board.CurPosition, Board.Power, DatePage.HadGainFireFlyNum));
        Assert.True(game.Player.Knights![0].IntimacyExp > 0);
    }

    [Fact]
    public void The_purse_tells_what_he_finds_when_he_is_there()
    {
        using var game = Enter();
        var before = Page.TX_Gold.Text;
        game.Tap("PickCard_BTN");
        game.RunUntil(static () => !Page.Interactive);
        // The gold is in her data while he is still walking. Even an explicit refresh must not
        // show it before he arrives.
        GameManager.GetPlayerData()!.Gold += 100000;
        Page.DisplayPlayerDate();
        Assert.Equal(before, Page.TX_Gold.Text);

        ComeToRest(game);
        Assert.Equal(GameManager.GetPlayerData()!.Gold.ToString(), Page.TX_Gold.Text);
    }

    [Fact]
    public void A_refused_move_gives_the_page_back()
    {
        using var game = Enter();
        game.World.Refuse<AppointmentRQ>("起雾了");
        game.Tap("PickCard_BTN");
        game.RunUntil(() => game.LastBubble == "起雾了");
        // The bubble alone is not enough to go on: the page must be free and have no request open
        // before the next tap.
        game.RunUntil(static () => Page.Interactive && !Sheets.IsAsking(Page));

        game.World.Refuse<AppointmentRQ>(null);
        game.Tap("PickCard_BTN");
        // ComeToRest would return at once if the page had not started moving yet, so the start is
        // awaited first.
        game.RunUntil(static () => !Page.Interactive);
        ComeToRest(game);
        // A draw costs one power, so 9 is left of 10; had the refused one been charged too, it
        // would be 8.
        Assert.Equal(9, Board.Power);
    }

    /// <summary>
    /// The moves made beforehand use up the whole energy, so the draw brings up the question
    /// whether to buy more.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1000, true)]
    public void Energy_is_sold_once_and_only_to_who_can_pay(int crystals, bool isSold)
    {
        using var game = Enter(player => player.Money = crystals, movesBefore: Config.Readonly.MaxDateEnergy);
        // Read after those moves, since a box may have changed her crystals.
        var before = game.Player.Money;
        game.Tap("PickCard_BTN");
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        // A second press right behind the first must not pay twice. If the first has closed the
        // window already, there is nothing left to tap.
        if (Scene.Find("BTN_confirm") is not null) game.Tap("BTN_confirm");
        game.Step(1);
        // Who can't pay still has her question.
        Assert.Equal(
            isSold ? (Config.Readonly.MaxDateEnergy, before - Config.Readonly.fillDateEnergyCostRMB, false) : (0, before, true),
            (Board.Power, game.Player.Money, Scene.Find<ConfirmPop>() is not null));
    }

    [Fact]
    public void What_he_says_to_himself_is_overheard_once()
    {
        using var game = Enter();
        game.Step(1);
        game.Tap("dialogueBtn");
        game.RunUntil(static () => Scene.Find<DialoguePop>() is not null);
        Assert.False(Page.dialogueBtn.Node.Active);
        ComeToRest(game);
        Assert.False(Page.dialogueBtn.Node.Active);
        Assert.DoesNotContain(game.Player.Knights![0].Dialogues!, static talk => talk.DialogueCode == Knight + "M1");
    }

    /// <summary>
    /// The two steps cost 65 crystals, so 64 is the largest purse that fails. Then the question
    /// stays open, the page stays free and he doesn't move.
    /// </summary>
    [Theory]
    [InlineData(64, false)]
    [InlineData(65, true)]
    public void Without_a_ticket_the_steps_are_paid_with_crystals(int crystals, bool isEnough)
    {
        using var game = Enter(player => (player.Money, player.MagicDice) = (crystals, 0));
        Walk(game, 2);
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        game.Step(0.5f);
        Assert.Equal((!isEnough, !isEnough), (Scene.Find<ConfirmPop>() is not null, Page.Interactive));
        if (isEnough) ComeToRest(game);
        else Assert.Equal(Config.Readonly.LackOfMoneyTip, game.LastBubble);
        Assert.Equal(isEnough ? 2 : 0, Board.CurPosition);
    }

    [Fact]
    public void An_evening_goes_on_in_the_shop_where_it_was_broken_off()
    {
        using var game = Enter(static player => player.MagicDice = 60);
        WalkToShop(game);
        var offer = Scene.Find<DateShopPop>()!.BTN_Gifts[1].Picture;
        GM.facade.Send(Notices.HideAllPops);
        GM.facade.Send(Notices.GoTo, Pages.Main);
        game.Step(2);
        // The day changes while the present is still owed. The shop must come back with the same
        // goods all the same, not with those of a new day.
        Clock.SetNow(Clock.Now.AddDays(1));
        GM.facade.Send(Notices.GoTo, Pages.Date);
        game.RunUntil(static () => Scene.Find<DateShopPop>() is { interactive: true });
        Assert.Same(offer, Scene.Find<DateShopPop>()!.BTN_Gifts[1].Picture);

        var points = game.Player.Knights![0].IntimacyExp;
        game.Tap("BTN_confirm");
        game.RunUntil(static () => Scene.Find<DialoguePop>() is not null);
        game.RunUntil(() => game.Player.Knights![0].IntimacyExp > points);
    }

    [Fact]
    public void A_refused_present_can_be_given_again()
    {
        using var game = Enter(static player => player.MagicDice = 60);
        WalkToShop(game);
        // Two rounds, so that a present refused once can also be refused again before it is given
        // at last.
        for (var time = 0; time < 2; time++)
        {
            game.World.Refuse<AppointmentRQ>("起雾了");
            game.Tap("BTN_confirm");
            game.Step(2);
            Assert.Equal("起雾了", game.LastBubble);

            // He does not walk on without it.
            game.World.Refuse<AppointmentRQ>(null);
            // This tap would normally draw a card. While a present is owed it opens the shop again
            // instead.
            game.Tap("PickCard_BTN");
            game.RunUntil(static () => Scene.Find<DateShopPop>() is { interactive: true });
        }

        game.Tap("BTN_confirm");
        game.RunUntil(static () => Scene.Find<DialoguePop>() is not null);
    }

    /// <summary>
    /// Enter can't be used here, as it waits for a board that is refused. The first tap after the
    /// refusal ends has to fetch the lake, and only then does he appear on it.
    /// </summary>
    [Fact]
    public void Nobody_stands_on_a_lake_that_has_not_come()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        game.World.Refuse<AppointmentRQ>("起雾了");
        game.Tap("GoToDate");
        game.RunUntil(() => game.LastBubble == "起雾了");
        Assert.Null(Scene.Find<DateQRig>());

        game.World.Refuse<AppointmentRQ>(null);
        game.RunUntil(static () => Page.Interactive && !Sheets.IsAsking(Page));
        game.Tap("PickCard_BTN");
        game.RunUntil(static () => Scene.Find<DateQRig>() is not null);
    }

    [Fact]
    public void The_gauge_waits_for_what_a_talk_was_worth()
    {
        using var game = Enter();
        // One known talk replaces all that waited, so Whisper has just this one to open. Its
        // answer is refused, and the gauge must stay at 0 until the notice brings the 12 points.
        game.Player.Knights![0].Dialogues = [new KnightDialogueVO { DialogueCode = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight)[0].Id }];
        game.World.Refuse<DialogueRQ>("起雾了");
        ((IDateStage)Page).Whisper(static () => { });
        ComeToRest(game);
        game.Step(2.5f);
        Assert.Equal("0/100", Page.qmd.heartSlider.TX_HeartPercent.Text);

        GM.facade.Send(Notices.Intimacy, new DialogueRP { KnightCode = Knight, IntimacyExp = 12 });
        game.Step(2.5f);
        Assert.Equal("12/100", Page.qmd.heartSlider.TX_HeartPercent.Text);
    }

    [Fact]
    public void The_lake_is_dragged_but_not_while_he_walks()
    {
        using var game = Enter();
        Assert.NotEqual(0, Drag());
        game.Tap("PickCard_BTN");
        game.RunUntil(static () => !Page.Interactive);
        // The card shows that the move was granted; the two seconds after it take the drag into
        // his walk.
        game.RunUntil(static () => Page.rollCard.Node.Active);
        game.Step(2);
        // It only turns to him.
        Assert.InRange(Drag(), -3, 3);

        // Drags 60 to the left from the middle of the screen, in five moves with a step after
        // each, and returns how far the board went.
        float Drag()
        {
            var (from, start) = (Page.chessBoard.Node.X, new Vector2(Screen.Width, Screen.Height) / 2);
            Hand.Down(start);
            game.Step();
            for (var i = 1; i <= 5; i++)
            {
                Hand.Move(start - new Vector2(i * 12, 0));
                game.Step();
            }

            Hand.Up();
            return Page.chessBoard.Node.X - from;
        }
    }

    [Fact]
    public void Another_knight_goes_on_from_the_same_box()
    {
        using var game = Enter(others: "SKBoy002");
        game.Tap("PickCard_BTN");
        ComeToRest(game);
        // The board is kept as an object, so Same below fails if the change of knight loads the
        // lake again. Only the gauge belongs to the new knight, who starts at 0.
        var (board, box, place) = (Board, Board.CurPosition, Page.qRig.Node.Position);
        GM.facade.Send(Notices.SetIndexKnight, "SKBoy002");
        game.Step(1);
        Assert.Equal((box, place), (Page.qRig.curPosIndex, Page.qRig.Node.Position));
        Assert.Same(board, Board);
        Assert.Equal("0/100", Page.qmd.heartSlider.TX_HeartPercent.Text);
    }

    /// <summary>
    /// The first level takes 100 points and the next 200, so 120 is shown as 120 - 100 = 20 of 200.
    /// Exactly 100 still stands as a full first level, not as 0 of the second.
    /// </summary>
    [Theory]
    [InlineData(0, 30, "30/100")]
    [InlineData(30, 100, "100/100")]
    [InlineData(30, 120, "20/200")]
    [InlineData(0, 0, "0/100")]
    public void The_gauge_runs_through_every_level_it_crosses(int from, int to, string told)
    {
        using var game = Enter();
        Page.qmd.Cache(0, from, isRawData: true);
        GM.facade.Send(Notices.HeartValueChange, new HeartVO(0, to));
        game.Step(2.5f);
        Assert.Equal(told, Page.qmd.heartSlider.TX_HeartPercent.Text);
    }

    [Fact]
    public void The_hearts_tell_how_long_they_still_burst()
    {
        using var game = Enter();
        var hearts = Page.gainEffect;
        Assert.Equal(0, hearts.GetRestTime());
        hearts.TriggerEffect(20);
        var whole = hearts.GetRestTime();
        game.Step(whole / 2);
        Assert.Equal(whole / 2, hearts.GetRestTime(), 0.05f);
        // This runs half a burst past the end; the rest must stop at 0 and not turn negative.
        game.Step(whole);
        Assert.Equal(0, hearts.GetRestTime());
    }

    [Fact]
    public void A_gain_that_comes_late_does_not_follow_her_home()
    {
        using var game = Enter();
        Config.PersistData_firstAddFavor.Set(false);
        PageManager.GoTo(Pages.Main);
        game.Step(2);
        GM.facade.Send(Notices.HeartValueChange, new HeartVO(0, 30));
        game.Step(2);
        // A running lesson turns the back button off, so true means that none has started although
        // the first gain was still untaught.
        Assert.True(TutorManager.AndroidBackBtnInteractive);
    }

    [Fact]
    public void Another_day_hangs_out_another_shops_sign()
    {
        using var game = Enter();
        // Any shop on today's lake will do. Its code is changed in the page's own board, and
        // ShowBoard must then replace the sign, the second time over one already hung.
        var (box, place) = Board.Map!.Select(static (box, place) => (box, place)).First(static one => DateShopPop.Find(one.box.EventCode) is not null);
        foreach (var (code, sign) in new[] { ("SJ301", "甜品店_"), ("SJ302", "书刊店_") })
        {
            box.EventCode = code;
            ((IDateStage)Page).ShowBoard();
            Assert.Equal(sign, Page.chessBoard.Node.Child($"boxes/box{place}")!.Below<DateItemShop>()!.sprite.sprite);
        }
    }

    [Fact]
    public void A_page_of_no_season_is_dressed_like_the_one_before()
    {
        using var game = Enter();
        var shown = new List<DateBubble>();
        // Seasons 0, 1 and 2 have a dress of their own. The others keep the last one, even across
        // Display: -1 after 2 stays with spring, 9 after 1 with that of 1. The first 3 has nothing
        // before it and gets the normal one.
        foreach (var season in new[] { 3, 2, -1, 1, 9, 0, 3 })
        {
            Page.Display();
            ((IDateStage)Page).Tell(new RuleConf_event { Event_desc = "一页", Ui_type = season }, "", "", static () => { });
            shown.Add(Scene.All<DateBubble>().Single(static bubble => bubble.widget.Node.Active));
        }

        Assert.Equal([Page.normalBubble, Page.springFestivalBubble, Page.springFestivalBubble, Page.voluntinesBubble, Page.voluntinesBubble, Page.normalBubble, Page.normalBubble], shown);
    }

    [Fact]
    public void A_lesson_waits_until_the_diary_has_been_read()
    {
        using var game = Enter();
        Config.PersistData_firstAddFavor.Set(false);
        IDateStage stage = Page;
        var isRead = false;
        stage.StartStep();
        stage.Tell(new RuleConf_event { Event_desc = "一页" }, "", "", () =>
        {
            isRead = true;
            stage.EndStep();
        });
        // The gain arrives while the page of the diary is still open. Its lesson may begin only
        // after the tap on BG has closed that page.
        stage.ShowIntimacy(30, 0);
        game.Step(2);
        Assert.True(TutorManager.AndroidBackBtnInteractive);

        game.Tap("BG");
        game.RunUntil(static () => !TutorManager.AndroidBackBtnInteractive);
        Assert.True(isRead);
    }

    /// <summary>Two gains before she has read about the first; fireflies likewise.</summary>
    [Fact]
    public void A_lesson_that_waits_already_is_given_once()
    {
        using var game = Enter();
        foreach (var lesson in new[] { Config.PersistData_firstAddFavor, Config.PersistData_firstGainFireFly }) lesson.Set(false);
        IDateStage stage = Page;
        // Both gains and both fireflies come before any time has passed, so the second of each
        // meets a lesson that waits already.
        for (var exp = 30; exp <= 60; exp += 30)
        {
            stage.ShowIntimacy(exp, 0);
            stage.CatchFirefly(exp / 30, 0.5f, static () => { });
        }

        var told = new List<string>();
        // Ends after three steps without a speech, or two after the last one, since quiet goes
        // from 0 to 1 before the next round. The two lessons make three speeches together; a
        // repeated one would break both asserts.
        for (var quiet = 0; quiet < 3; quiet++)
        {
            game.Step(1);
            if (Scene.Find<TutorDialogue>() is not { } speech) continue;

            told.Add(speech.lable.Text);
            game.Tap("BG");
            quiet = 0;
        }

        Assert.Equal(3, told.Count);
        Assert.Distinct(told);
    }

    [Fact]
    public void Midnight_changes_nothing_under_his_feet()
    {
        using var game = Enter(static player => (player.Money, player.MagicDice) = (1000, 0), date: new DateTime(2026, 5, 4, 23, 59, 50));
        Pay(1);
        var lake = Board;
        // Twenty seconds carry the clock past midnight from 23:59:50. The second payment must
        // still move him on the old lake, from 1 to 3, for page and server alike.
        game.Step(20);
        Pay(2);
        Assert.Same(lake, Board);
        Assert.Equal((3, 3), (Board.CurPosition, game.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move })!.CurPosition));

        void Pay(int steps)
        {
            Walk(game, steps);
            game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
            game.Tap("BTN_confirm");
            ComeToRest(game);
        }
    }

    [Fact]
    public void A_lake_that_came_while_he_walked_is_seen_before_the_next_step()
    {
        using var game = Enter(static player => (player.Money, player.MagicDice) = (1000, 0));
        game.Tap("PickCard_BTN");
        game.RunUntil(static () => Page.rollCard.Node.Active);
        // The line breaks in the middle of his walk, and the board is asked for elsewhere on the
        // next day, so a new lake waits when she is back.
        NetCore.NetCoreClient.End();
        NetManager.Instance.OnStatusEvent(NetCore.NetCoreStatus.DIS_CONNECTED);
        // She plays on another machine meanwhile.
        Clock.SetNow(Clock.Now.AddDays(1));
        game.World.Play("小兰", new AppointmentRQ { Type = AppointmentRQ.Board });
        game.RunUntil(static () => Session.Current.State == SessionState.Playing);
        Assert.False(Page.Interactive);
        ComeToRest(game);
        // Still the old lake: it stays until his walk is over. The next paid step then only brings
        // the new one, where he stands on box 0 and no crystals are taken.
        var lake = Board;

        Walk(game, 2);
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        ComeToRest(game);
        Assert.NotSame(lake, Board);
        Assert.Equal((0, 1000), (Board.CurPosition, game.Player.Money));
    }

    /// <summary>
    /// Counts on round the lake, so from box 30 three steps lead to box 1, and looks at the picture
    /// there rather than at the board's codes.
    /// </summary>
    private static bool IsShop(int steps) => Page.chessBoard.Node.Child($"boxes/box{(Board.CurPosition + steps) % DateEvening.Boxes}")!.Get<Sprite>()!.sprite == "商店";

    /// <summary>
    /// Takes the shortest way of 1 to 6 steps that ends at a shop, or 6 if there is none. It stops
    /// at the open shop, because ComeToRest would otherwise confirm a present itself. After 20
    /// moves it gives up without a shop.
    /// </summary>
    private static void WalkToShop(TestGame game)
    {
        for (var moves = 0; moves < 20 && Scene.Find<DateShopPop>() is null; moves++)
        {
            Walk(game, Enumerable.Range(1, 6).FirstOrDefault(IsShop, 6));
            ComeToRest(game, until: static () => Scene.Find<DateShopPop>() is { interactive: true });
        }
    }

    /// <summary>
    /// Returns right after the choice. Without a ticket the question about crystals follows, and
    /// the caller has to answer it.
    /// </summary>
    private static void Walk(TestGame game, int steps)
    {
        game.Tap("BTN_GoldFinger");
        game.RunUntil(static () => Scene.Find<GoldFingerPop>() is { interactive: true });
        game.Tap($"{steps}");
    }

    private static TestGame Enter(Action<Client>? player = null, int movesBefore = 0, DateTime? date = null, params string[] others)
    {
        var game = new TestGame(date: date, player: player, knights: [Knight, .. others]).EnterMain();
        if (movesBefore > 0) game.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board });
        // Asked past the page, before it is opened; each draw takes one power, so MaxDateEnergy of
        // them leave none.
        for (var i = 0; i < movesBefore; i++) game.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll });
        game.Tap("GoToDate");
        game.RunUntil(static () => Scene.Find<DatePage>() is { Interactive: true, CachedKnightAppointmentRP: not null });
        return game;
    }

    /// <summary>Taps through all that happens, as a player does who wants to go on.</summary>
    private static void ComeToRest(TestGame game, Func<bool>? until = null)
    {
        // Gives the last tap time to take effect; otherwise the page might still look free and the
        // loop would end at once.
        game.Step(0.5f);
        // Two minutes of game time are the limit, so an evening that hangs fails here instead of
        // looping for ever.
        for (var end = Clock.ExactTime + 120; !Page.Interactive || Scene.Find<BasePopWindow>() is not null; game.Step(0.3f))
        {
            // Asked before any tap, so that the window the caller waits for is left untouched.
            if (until?.Invoke() == true) return;

            Assert.True(Clock.ExactTime < end, "The evening stands still.");
            if (Scene.Find<DateShopPop>() is { interactive: true }) game.Tap("BTN_confirm");
            else if (Scene.Find<DialoguePopChoice>() is not null) game.Tap("choice_B");
            else game.Tap("BG");
        }
    }
}
