/*
 * Checks when the knight's heart falls due, how marks are cut out of his lines, and how talks on
 * the main page run, end and are remembered. Most tests put talks into the player's data or change
 * a row of the dialogue table, then tap through the talk with HearOut until a given condition
 * holds. While a talk or a heart is under way a blocker lies over the page, so several tests end
 * with ExpectFreedom, which shows that it is gone and that the pages can be changed again.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Home;

/// <summary>What the knight on the home page says, and the heart he gives.</summary>
public sealed class TalkTests
{
    private const string Knight = "SKBoy001";
    private const int TalkId = 77;

    /// <summary>
    /// Now is noon on 2 March. With a value of 1, a last heart from the day before needs 24 hours,
    /// so one from 23:00 is due at 23:00; one from the same day needs 12, so 01:00 leads to 13:00.
    /// With a value of 0 it is 12 hours here.
    /// </summary>
    [Theory]
    [InlineData("2020-03-02 00:00:00", 0, 12)]
    [InlineData("2020-03-01 23:00:00", 1, 24)]
    [InlineData("2020-03-02 01:00:00", 1, 12)]
    public void A_heart_comes_after_its_hours(string last, int value, int hours)
    {
        var player = new Client { LastIntimacyTime = last, LastIntimacyValue = value };
        var now = new DateTime(2020, 3, 2, 12, 0, 0);
        Assert.Equal(DateTime.Parse(last).AddHours(hours), MainUI.NextHeart(player, now));
    }

    /// <summary>
    /// A mark is a word with digits behind it. A repeated one is cut out everywhere but returned
    /// once, and a Face without digits stays in the text as ordinary words.
    /// </summary>
    [Theory]
    [InlineData("等了四刻。", "等了四刻。", null, null)]
    [InlineData("^Face2等了Face2四刻。", "^等了四刻。", "Face2", null)]
    [InlineData("Face12好SMap003", "好", "Face12", "SMap003")]
    [InlineData("好Face", "好Face", null, null)]
    public void Marks_are_not_spoken(string line, string text, string? face, string? background) =>
        Assert.Equal((text, face, background), DialogueMarks.Take(line));

    /// <summary>
    /// The refused tap comes first: the heart must return to the page afterwards, or she could
    /// never collect it.
    /// </summary>
    [Fact]
    public void A_heart_is_collected_once_and_thanked_for()
    {
        using var game = new TestGame(player: static me => me.LastIntimacyTime = "2020-03-01 00:00:00", knights: Knight).EnterMain();
        var heart = Scene.Find<MainUI>()!.BTN_Heart;
        game.RunUntil(() => heart.Node.ActiveInTree);

        game.World.Refuse<GetIntimacyRQ>("再等等");
        game.Tap("BTN_Heart");
        game.RunUntil(() => heart.Node.ActiveInTree);
        Assert.Equal("再等等", game.LastBubble);

        game.World.Refuse<GetIntimacyRQ>(null);
        // Read after the refusal, so that the gain measured below belongs to the second tap alone.
        var exp = game.Player.Knights![0].IntimacyExp;
        game.Tap("BTN_Heart");
        game.RunUntil(static () => Scene.Find<DialogueBubble>() is not null);
        Assert.True(game.Player.Knights![0].IntimacyExp > exp);
        HearOut(game, static () => Scene.Find<DialogueBubble>() is null);
        ExpectFreedom(game);
        Assert.False(heart.Node.ActiveInTree);

        // Moving the clock is enough to bring the heart back; nothing is tapped or opened anew.
        Clock.SetNow(Clock.Now.AddHours(13));
        game.RunUntil(() => heart.Node.ActiveInTree, 15);
    }

    [Fact]
    public void Who_leaves_before_the_heart_arrives_is_not_held()
    {
        using var game = new TestGame(player: static me => me.LastIntimacyTime = "2020-03-01 00:00:00", knights: Knight).EnterMain();
        game.RunUntil(static () => Scene.Find<MainUI>()!.BTN_Heart.Node.ActiveInTree);
        Hand.Down("BTN_Heart");
        game.Step();
        Hand.Up();
        // Runs a single frame, so the tap has been noticed but the page is left before its effects
        // have played out.
        game.Run.Frame(Runtime.FrameLength);
        PageManager.GoTo(Pages.KnightOverview);
        game.Step(2);
        // The blocker must go with the page that put it up, since nobody is left there to take it
        // away.
        Assert.Null(Scene.Find("TransparentBlocker(Clone)"));
        game.Tap("GoToMain");
        game.Step(1);
        ExpectFreedom(game);
    }

    [Fact]
    public void A_line_ends_when_its_page_is_left()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        game.Step(2);
        game.Tap(Scene.Find<MainPortrait>()!.Node.Name);
        Assert.NotNull(Scene.Find<DailyDialogueBubble>());
        game.Tap("GoToKnight");
        game.Step(1);
        game.Tap("GoToMain");
        game.Step(1);
        // Checked after coming back, because a bubble that was merely hidden with its page would
        // show again now.
        Assert.Null(Scene.Find<DailyDialogueBubble>());
    }

    // Nobody has been on a date: all its steps wait.
    [Fact]
    public void The_way_to_the_dates_has_a_dot_while_steps_wait()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        game.RunUntil(static () => Scene.Find("GoToDate")!.Child("Interactive/Tip")!.ActiveInTree);
    }

    /// <summary>
    /// With equal gains either answer is the best and the talk goes into the history. With 5 more
    /// for B, answer A leaves it open, and he asks again.
    /// </summary>
    [Theory]
    [InlineData("choice_A", 0, false)]
    [InlineData("choice_B", 0, false)]
    [InlineData("choice_A", 5, true)]
    public void He_asks_until_he_has_heard_the_answer_he_likes_best(string answer, int moreForB, bool asksAgain)
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var row = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight)[0];
        // Set relative to A, so the case holds whatever the table gives for A.
        row.B_select_add_intimacy = row.A_select_add_intimacy + moreForB;
        var (code, knight) = (row.Id, game.Player.Knights![0]);
        knight.Dialogues = [new KnightDialogueVO { Id = TalkId, KnightId = knight.Id, DialogueCode = code }];
        // The talks were changed behind the page's back, so it has to be told to draw itself anew.
        GM.facade.Send(Notices.UpdateUI, [MainMediator.NAME]);
        game.Step(0.5f);

        game.Tap("dialogueBtn");
        HearOut(game, static () => Scene.Find<Choice>() is not null);
        game.Step(1);
        game.Tap(answer);
        HearOut(game, static () => Scene.Find<DialogueAgain>() is { interactive: true });
        Assert.Equal(!asksAgain, knight.HistoryDialogues!.Exists(one => one.DialogueCode == code));

        // Declining the repeat must close the question, yet keep the button for as long as the
        // talk is still open.
        Scene.Find<DialogueAgain>()!.CancleBTN.Click();
        game.Step(2);
        Assert.Null(Scene.Find<DialogueAgain>());
        Assert.Equal(asksAgain, Scene.Find<DialogueBtn>() is not null);
        ExpectFreedom(game);
    }

    /// <summary>
    /// The content is split at the upright strokes into three lines, and each tap, 0.35 seconds
    /// after the last, must lead on by exactly one.
    /// </summary>
    [Fact]
    public void A_tap_leads_on_as_soon_as_his_words_are_there()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var row = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight)[0];
        (row.Content, row.Sound, row.Can_select) = ("船来了。|风停了。|河还在。", "", 0);
        game.Player.Knights![0].Dialogues = [new KnightDialogueVO { Id = TalkId, DialogueCode = row.Id }];
        game.Tap("dialogueBtn");
        game.RunUntil(static () => Scene.Find<DialogueBubble>() is not null);
        for (var line = 0; line < 3; line++)
        {
            // Compares first letters only, as the line may still be appearing; the three lines
            // begin with different ones.
            Assert.Equal(row.Content.Split('|')[line][..1], Scene.Find<DialogueBubble>()!.Text[..1]);
            game.Step(0.35f);
            game.Tap("MainPage(Clone)");
        }

        game.Step(0.5f);
        Assert.Null(Scene.Find<DialogueBubble>());
    }

    [Fact]
    public void A_slow_second_tap_on_the_way_to_a_talk_skips_none_of_it()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var row = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight)[0];
        (row.Content, row.Sound, row.Can_select) = ("船来了。", "", 0);
        game.Player.Knights![0].Dialogues = [new KnightDialogueVO { Id = TalkId, DialogueCode = row.Id }];
        // The place is kept because the talk that opens covers the button, and the later taps land
        // on the talk instead.
        var button = Hand.MiddleOf(Scene.Find("dialogueBtn")!);
        // The first tap opens the talk, the second comes 0.8 seconds later and must not count, and
        // the third ends the only line.
        foreach (var isHeard in new[] { true, true, false })
        {
            Hand.Down(button);
            game.Step();
            Hand.Up();
            game.Step(0.8f);
            Assert.Equal(isHeard, Scene.Find<DialogueBubble>() is not null);
        }
    }

    /// <summary>
    /// The answer fails in two ways, by a refusal or by a closed connection, and both must leave
    /// the talk as if it had not been answered.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_answer_that_does_not_count_was_not_given(bool isLineCut)
    {
        const string Question = "SKBoy001F1";
        using var game = new TestGame(player: static me => me.Knights![0].Dialogues = [new KnightDialogueVO { Id = TalkId, DialogueCode = Question }], knights: Knight).EnterMain();
        var row = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetDialogueByCode(Question)!;
        // Takes the better answer, which would have finished the talk for good. If it is still
        // open afterwards, the answer was really not counted.
        var answer = row.A_select_add_intimacy > row.B_select_add_intimacy ? "choice_A" : "choice_B";
        game.Tap("dialogueBtn");
        HearOut(game, static () => Scene.Find<Choice>() is not null);
        game.Step(1);
        game.World.Refuse<DialogueRQ>("等等");
        // The delay keeps the world's answer on its way until the connection is closed below; it
        // is taken back right after the tap so that later requests are not slowed.
        game.World.Delay(isLineCut ? 5 : 0);
        game.Tap(answer);
        game.World.Delay(0);
        if (isLineCut) NetCore.NetCoreClient.Close();
        HearOut(game, static () => Scene.Find<DialogueAgain>() is { interactive: true });
        Scene.Find<DialogueAgain>()!.CancleBTN.Click();
        game.Step(2);
        // Both states still at 0 and an empty history show that nothing was noted on the player's
        // side.
        Assert.Contains(game.Player.Knights![0].Dialogues!, static talk => talk is { DialogueCode: Question, DialogueStateA: 0, DialogueStateB: 0 });
        Assert.Empty(game.Player.Knights[0].HistoryDialogues!);
        Assert.NotNull(Scene.Find<DialogueBtn>());
    }

    // The one who lives on the home page isn't the only one with something to say.
    [Fact]
    public void Who_talks_stands_there_until_he_is_done()
    {
        const string Guest = "SKBoy002";
        using var game = new TestGame(knights: [Knight, Guest]).EnterMain();
        Assert.All(game.Player.Knights!, static knight => Assert.NotEmpty(knight.Dialogues!));
        var home = Scene.Find<MainUI>()!;
        var own = home.portrait.Rig_Portrait.Data;

        // Leaves the guest as the only one with a talk, so the button has to bring him onto the
        // page.
        game.Player.Knights![0].Dialogues = [];
        // Noted now, because a finished talk moves from this list into the history.
        var talk = game.Player.Knights[1].Dialogues![0].DialogueCode!;
        game.Tap("dialogueBtn");
        game.Step(1);
        Assert.NotEqual(own, home.portrait.Rig_Portrait.Data);
        Assert.Equal("椒生", home.TX_knightName.Text);
        // The blocker goes last, so waiting for it covers the change back to the resident knight
        // as well.
        HearOut(game, static () => Scene.Find("TransparentBlocker(Clone)") is null);
        Assert.Equal(own, home.portrait.Rig_Portrait.Data);
        Assert.Contains(game.Player.Knights[1].HistoryDialogues!, one => one.DialogueCode == talk);
    }

    [Fact]
    public void What_somebody_asks_again_keeps_nobody_waiting()
    {
        using var game = new TestGame(knights: [Knight, "SKBoy002"]).EnterMain();
        // Marks the resident's talks as answered once already. The guest's, which nobody has
        // heard, then come first.
        foreach (var talk in game.Player.Knights![0].Dialogues!) talk.DialogueStateB = 1;
        game.Tap("dialogueBtn");
        game.Step(1);
        Assert.Equal("椒生", Scene.Find<MainUI>()!.TX_knightName.Text);
    }

    [Fact]
    public void A_tap_on_a_window_over_a_talk_turns_no_page()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        game.Tap("dialogueBtn");
        game.RunUntil(static () => Scene.Find<DialogueBubble>() is not null);
        // Gives the line time to stand there in full, so that the comparison at the end isn't
        // upset by letters still appearing.
        game.Step(3);
        var said = Scene.Find<DialogueBubble>()!.Text;
        // During a talk the back key must not bring up the question about leaving; below it is
        // asked directly instead.
        Hand.Press(Key.Escape);
        game.Step();
        Assert.Null(Scene.Find<ConfirmPop>());

        Questions.AskExit();
        game.Step(1);
        // The window's dark cover has to lie above the bubble, or taps meant for the window would
        // reach the talk.
        Assert.True(Sight.IsAbove(Scene.Find<BlackBlocker>()!.Node, Scene.Find<DialogueBubble>()!.Node));
        game.Tap("BTN_cancle");
        game.Step(1);
        Assert.Equal(said, Scene.Find<DialogueBubble>()!.Text);
    }

    [Fact]
    public void A_tapped_knight_says_a_line()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var portrait = Scene.Find<MainPortrait>()!;
        game.Tap(portrait.Node.Name);
        // While a line is spoken the bubble takes no taps, and it must be usable again once it is
        // gone. By then Scene.Find no longer finds it, so it is read through the portrait.
        Assert.True(Scene.Find<DailyDialogueBubble>() is { interactive: false });
        game.RunUntil(static () => Scene.Find<DailyDialogueBubble>() is null, 30);
        Assert.True(portrait.dailyBubble.interactive);
        ExpectFreedom(game);
    }

    /// <summary>Taps from line to line.</summary>
    private static void HearOut(TestGame game, Func<bool> isOver)
    {
        // The condition is looked at before each tap, so no tap is wasted on a talk that is
        // already over. The limit turns an endless talk into a failure instead of a hanging run.
        for (var taps = 0; !isOver(); taps++)
        {
            Assert.True(taps < 100, "The talk does not end.");
            game.Tap("MainPage(Clone)");
            game.Step(0.5f);
        }
    }

    private static void ExpectFreedom(TestGame game)
    {
        game.Step(1);
        Assert.Null(Scene.Find("TransparentBlocker(Clone)"));
        game.Tap("GoToKnight");
        // Waits until the main page has really let go. Otherwise the wait at the end could be met
        // by the page she is only just leaving.
        game.RunUntil(static () => Scene.Find<MainUI>() is null or { Interactive: false });
        game.Tap("GoToMain");
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
    }
}
