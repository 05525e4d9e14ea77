/*
 * Tries widgets, tips, stories, lights, moods and portraits by placing their templates into the
 * running game or by calling their methods directly. Put copies a template under the UI node,
 * after which a test works on the copy's script, steps the game through the fade or wait, and
 * reads colours, texts, alphas or active flags. Some tests go on into the player's data, to show
 * that looking at a thing changes nothing there or that a notice is sent.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Drawer;

/// <summary>What no button of the game opens.</summary>
public sealed class PartsTests
{
    [Fact]
    public void A_page_switches_itself_and_its_widgets_work()
    {
        using var game = new TestGame().EnterMain();
        var page = Put("prefabs/comm/TestPage").Get<TestPage>()!;
        page.Open();
        page.Display();
        Assert.False(page.TestBtn.IsEnabled);
        // The label's colour is read after a step, here and after the click, so that both colours
        // belong to a settled state.
        game.Step();
        var words = page.TestBtn.Node.Child<Label>("Label")!;
        var pale = words.Color;
        page.ToggleBtn.Click();
        Assert.True(page.TestBtn.IsEnabled);
        game.Step();
        Assert.True(words.Color.G < pale.G, "Dark letters on gold, pale ones on grey.");
        page.ToggleBtn.Click();
        Assert.False(page.TestBtn.IsEnabled);

        var chosen = 0;
        var number = page.Node.Child<myspace.NumInputBtn>("number")!;
        // The number is held between 1 and 3: five taps to the right end at 3 and five to the left
        // at 1. The callback copies the value, so chosen shows that it was told of the change.
        number.setInfo("plus", 1, 3, () => chosen = number.value);
        for (var taps = 0; taps < 5; taps++) game.Tap("rightBtn");
        Assert.Equal((3, "3"), (chosen, number.text));
        for (var taps = 0; taps < 5; taps++) game.Tap("leftBtn");
        Assert.Equal(1, chosen);

        page.Node.Child<Slider>("slider")!.Value = 0.75f;
        Assert.Equal(0.75f, page.Node.Child<Slider>("mirror")!.Value);
        foreach (var cell in page.Node.Child("cells")!.AllBelow<BaseCell>()) cell.SetContent("夜");
        Assert.Equal(["夜", "夜"], page.Node.Child("cells")!.AllBelow<Label>().Select(static label => label.Text));

        // The cut picture has the corners of its mask.
        Assert.Equal(0, page.Node.Child<PictureWidget>("cut")!.Picture!.GetPixels()[3]);

        var button = page.Node.Child<Sprite>("listed")!;
        // The grey is set from outside and lasts no longer than a step; the button then has the
        // colour of the star again.
        button.Color = new Color(0.5f, 0.5f, 0.5f, 1);
        game.Step();
        Assert.Equal(page.Node.Child<Sprite>("star")!.Color, button.Color);
    }

    [Fact]
    public void A_held_reward_is_explained()
    {
        using var game = new TestGame().EnterMain();
        var held = Put("prefabs/comm/TestPage");
        ViewUtil.ShowItemTip(held, "dawn_stone", true);
        // The tip needs the finger to rest for a while, and after the release it needs time to go,
        // hence the steps before both checks.
        game.Step(0.5f);
        Assert.Contains("可用于觉醒骑士", Scene.Find<TipItem>()!.Node.Below<Label>()!.Text, StringComparison.Ordinal);
        ViewUtil.ShowItemTip(held, "dawn_stone", false);
        game.Step(1);
        Assert.Null(Scene.Find<TipItem>());

        // A list that is being dragged explains nothing.
        ViewUtil.CanTipShow = false;
        ViewUtil.ShowItemTip(held, "dawn_stone", true);
        Assert.Null(Scene.Find<TipItem>());
    }

    [Fact]
    public void A_locked_story_opens_nothing()
    {
        using var game = new TestGame().EnterMain();
        var opened = 0;
        // Opening a story is seen by its Pop notice, so the count tells a locked story from an
        // open one without any window being searched.
        GM.facade.View.RegisterObserver(Notices.Pop.Name, _ => opened++, this);
        var story = Put("prefabs/comm/StoryItem").Get<StoryItem>()!;
        story.SetEnalbe(false, 1);
        Assert.Equal("敬请期待", story.Node.Child<Label>("TX_Title")!.Text);
        story.ShowStory();
        Assert.Equal(0, opened);
        // Unlocking takes the state picture away, and the same call of ShowStory now sends one
        // notice.
        story.SetEnalbe(true, 1);
        Assert.False(story.Node.Child("IMG_State")!.Active);
        story.ShowStory();
        Assert.Equal(1, opened);
    }

    [Fact]
    public void The_lights_of_the_gate_go_out_one_by_one()
    {
        using var game = new TestGame().EnterMain();
        game.Tap("GoToGate");
        game.Step(1);
        var film = Scene.Find<WarpGateGainEffectManager>()!;
        film.ShowDisposable(WarpGateGainEffectManager.DisposableType.RushLine);
        // With a delay of 0.5 the line is still lit at 0.4 and out at 0.6.
        film.HideDisposable(WarpGateGainEffectManager.DisposableType.RushLine, delay: 0.5f);
        game.Step(0.4f);
        Assert.True(film.Node.Child("Disposable/RushLine")!.Active);
        game.Step(0.2f);
        Assert.False(film.Node.Child("Disposable/RushLine")!.Active);

        var lights = Put("prefabs/module/warpgate/GateLights").Get<WarpGateEffectManager>()!;
        lights.ShowDisposable(WarpGateEffectManager.DisposableType.SR);
        lights.ShowDisposable(WarpGateEffectManager.DisposableType.PolarLight);
        lights.ShowDurative(WarpGateEffectManager.DurativeType.GainLight);
        game.Step(0.1f);
        lights.HideDisposable(WarpGateEffectManager.DisposableType.SR);
        lights.HideDurative(WarpGateEffectManager.DurativeType.GainLight);
        game.Step(1);
        // The two ways of hiding differ: SR is switched off, while GainLight stays active and its
        // glow fades to alpha 0. Checking the active flags alone would miss that the glow is out.
        Assert.Equal([false, true, false, true], lights.Node.Children.Select(static light => light.Active));
        Assert.Equal(0, Glow());
        lights.UIFadeIn();
        game.Step(1);
        Assert.Equal(1, Glow());
        lights.UIFadeOut();
        game.Step(1);
        Assert.Equal(0, Glow());
        // Unlike the fades before it, clearing switches all the children off.
        lights.ClearAllGainEffect();
        Assert.DoesNotContain(lights.Node.Children, static light => light.Active);

        float Glow() => lights.Node.Child<Renderer>("GainLight/glow")!.Color.A;
    }

    /// <summary>
    /// Angles up to 180 stay as they are and larger ones lose a full turn: 181 becomes -179 and 360
    /// becomes 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(180, 180)]
    [InlineData(181, -179)]
    [InlineData(360, 0)]
    public void An_angle_is_told_by_its_shorter_way(float angle, float shorter) => Assert.Equal(shorter, Background.HandleAngle(angle));

    /// <summary>
    /// Values outside 0 to 100 are shown as the nearer bound, so 130 reads 100% and -5 reads 0%.
    /// The slider is fully visible 3 seconds after SetMood and gone 4 seconds later.
    /// </summary>
    [Theory]
    [InlineData(130, "100%")]
    [InlineData(33, "33%")]
    [InlineData(7, "7%")]
    [InlineData(-5, "0%")]
    public void A_mood_shows_itself_and_goes(int value, string percent)
    {
        using var game = new TestGame().EnterMain();
        var mood = Put("prefabs/module/main/Mood").Get<Mood>()!;
        game.Step();
        mood.SetMood(value);
        game.Step(3);
        Assert.Equal((1, percent), (mood.Widget_Slider.Alpha, mood.Node.Child<Label>("TX_moodPercent")!.Text));
        game.Step(4);
        Assert.Equal(0, mood.Widget_Slider.Alpha);
    }

    [Fact]
    public void A_pressed_knight_grows_and_is_himself_again()
    {
        using var game = new TestGame(knights: "SKBoy001").EnterMain();
        var he = Scene.Find<MainPortrait>()!;
        he.PressEffect();
        game.Step(0.1f);
        // The second press comes while the first is still growing. Were the half-grown size taken
        // as the size to return to, the scale would not end at exactly 1.
        he.PressEffect();
        game.RunUntil(() => he.Node.Scale.X > 1.039f, limit: 1);
        game.Step(0.4f);
        Assert.Equal(1, he.Node.Scale.X);
    }

    [Fact]
    public void An_old_talk_is_heard_to_its_end_without_a_question()
    {
        const string Knight = "SKBoy001";
        using var game = new TestGame(knights: Knight).EnterMain();
        // The row gets texts of its own, with the same answer for A and B, so the expected lines
        // do not depend on the tables.
        var row = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Knight)[0];
        (row.Content, row.A_select_content, row.B_select_content) = ("等了四刻。", "好。", "好。");
        // Remembered to show that hearing an old talk again takes nothing from the dialogues still
        // waiting.
        var waiting = game.Player.Knights![0].Dialogues!.Count;
        Scene.Find<MainUI>()!.ShowOldDialogue(row);
        game.Step(1);
        var bubble = Scene.Find<DialogueBubble>()!;
        // A tap anywhere on the page leads on. The answer is spoken as the second line, where a
        // new talk could ask for a choice.
        foreach (var line in new[] { "等了四刻。", "好。" })
        {
            Assert.Equal(line, bubble.Text);
            game.Tap("MainPage(Clone)");
            game.Step(1);
        }

        Assert.False(bubble.Node.ActiveInTree);
        Assert.Null(Scene.Find<Choice>());
        Assert.Equal(waiting, game.Player.Knights[0].Dialogues!.Count);
        // The main page must still let go after the talk: it disappears or stops being
        // interactive.
        game.Tap("GoToKnight");
        game.RunUntil(static () => Scene.Find<MainUI>() is null or { Interactive: false });

        var players = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;
        // The flag is 1 when both answers have been given; a single answer and an unknown code
        // both give 0.
        players.GetPlayerKnightByCode(Knight)!.HistoryDialogues = [new KnightDialogueVO { DialogueCode = "one", DialogueStateA = 1 }, new KnightDialogueVO { DialogueCode = "both", DialogueStateA = 1, DialogueStateB = 1 }];
        Assert.Equal([0, 1, 0], new[] { "one", "both", "none" }.Select(code => players.GetHistoryDialogueFlag(code, Knight)));
    }

    /// <summary>
    /// The copy keeps the template's local position under UI, because keepWorld is false.
    /// </summary>
    private static Node Put(string template)
    {
        var copy = Node.Copy(Assets.Template(template));
        copy.SetParent(Scene.Find("UI"), keepWorld: false);
        return copy;
    }
}
