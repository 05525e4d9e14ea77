/*
 * Leafs through the album as a player would, by tapping nodes and pressing Escape, and checks
 * which sheet is in front afterwards. Open builds a game with the wanted knights, enters the main
 * screen and opens the album; the Tap and Back helpers then act and let game time pass, so that
 * movements are over before the next check. Tests about taps that come too early call game.Tap or
 * Hand directly, without that pause. What a picture or knight has been through is read from
 * BOL_SecondPage and the player's data.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>The album, leafed through.</summary>
public sealed class AlbumTests
{
    /// <summary>
    /// Open puts him first among the knights it asks for, so tests that change Knights![0] mean
    /// him.
    /// </summary>
    private const string Ferryman = "SKBoy001";

    [Fact]
    public void Every_page_is_reached_and_left_again()
    {
        using var game = Open();
        foreach (var (way, last) in new (string[], Type)[]
        {
            (["GoToSecond", "GoToJuQing"], typeof(BOL_SecondPage)),
            (["GoToThird"], typeof(BOL_ThirdPage)),
            (["GoToMyItem"], typeof(BOL_MyData)),
            (["GoToFirst"], typeof(BOL_FirstPart1Page)),
        })
        {
            foreach (var step in way) Tap(game, step);
            Assert.IsType(last, Sheets.Front);
            // Goes back once for each tap on the way in. GoToSecond and GoToJuQing take two steps
            // back, and the main page must then be in front, with no page skipped or left over.
            foreach (var _ in way) Back(game);
            Assert.IsType<BOL_MainPage>(Sheets.Front);
        }

        Back(game);
        Assert.IsType<MainUI>(Sheets.Front);

        // Who came for one page goes back from there to where she was.
        Biography_Theater.OpenBiography(Ferryman);
        game.Step(1);
        Assert.IsType<BOL_FirstPart2Page>(Sheets.Front);
        Back(game);
        Assert.IsType<MainUI>(Sheets.Front);
    }

    [Fact]
    public void A_picture_is_new_until_it_was_looked_at_and_can_stand_behind_the_home_page()
    {
        using var game = Open();
        BOL_SecondPage.IsNew("SMap002").Set(true);
        Tap(game, "GoToSecond");
        Tap(game, "GoToChangJing");
        var page = (BOL_SecondPage)Sheets.Front!;
        var slot = Array.FindIndex(page.CGS, static picture => picture.Picture?.Name == "SMap002");
        // NewS runs parallel to CGS, so the same slot gives the mark that belongs to the picture.
        Assert.True(page.NewS[slot].Node.ActiveInTree);

        Tap(game, page.CGS[slot].Node);
        Assert.IsType<CGInteractive>(Sheets.Front);
        game.Tap("picture");
        // They are still on their way.
        game.Tap("Btn_Flip");
        Assert.False(BOL_SecondPage.IsFlipped("SMap002").Get());
        game.Step(1);
        Tap(game, "Btn_Flip");
        Tap(game, "Btn_Set");
        Assert.Equal("设置主界面背景成功", game.LastBubble);
        // A scale of -1 is the mirrored picture: the flip made in the viewer has to be carried
        // over to the home page.
        Assert.Equal(("SMap002", -1), (Background.Instance!.CGCode, Background.Instance.IMG_Background.Node.Scale.X));
        Back(game);
        Assert.Same(page, Sheets.Front);
        Assert.False(page.NewS[slot].Node.ActiveInTree);
        Assert.False(BOL_SecondPage.IsNew("SMap002").Get());

        Tap(game, page.CGS[slot].Node);
        // Hidden viewers are counted too, so opening a picture a second time must not leave
        // another one behind in the tree.
        Assert.Single(Scene.Find("UI")!.AllBelow<CGInteractive>(hidden: true));
    }

    // The second tap comes while the picture still grows.
    [Theory]
    [InlineData("CG1")]
    [InlineData("CG3")]
    [InlineData("closeBtn")]
    [InlineData("GoToMain")]
    public void While_a_picture_is_in_view_nothing_else_can_be_tapped(string other)
    {
        using var game = Open();
        Tap(game, "GoToSecond");
        Tap(game, "GoToChangJing");
        var page = (BOL_SecondPage)Sheets.Front!;
        // The place is worked out before the picture is opened, since the finger is to come down
        // where the button stood, whatever covers it by then.
        var target = Hand.MiddleOf(other == "closeBtn" ? Scene.Find<BOLPage>()!.closeBtn.Node : page.Node.Child(other)!);
        game.Tap("CG0");
        Hand.Down(target);
        game.Step();
        Hand.Up();
        game.Step(1);
        Assert.IsType<CGInteractive>(Sheets.Front);
        // A single step back must lead to the same page. If the second tap had got through,
        // another sheet would be in front or the album would be closing.
        Back(game);
        Assert.Same(page, Sheets.Front);
    }

    [Fact]
    public void A_page_takes_no_taps_while_the_album_comes_or_goes()
    {
        using var game = Open();
        Tap(game, "GoToFirst");
        Tap(game, Scene.All<BOL_KnightItem>()[0].Btn.Node);
        var page = Scene.Find<BOL_FirstPart2Page>()!;
        PageManager.Instance!.CloseBOL();
        // No time has passed since CloseBOL, so the album is still leaving. The same tap is tried
        // again one step after reopening, and only after a full pause may it switch the whispers
        // off, which shows that the button itself works.
        game.Tap("BTN_DuBai");
        Assert.True(page.MiYuGO.Active);
        game.Step(1);

        Biography_Theater.OpenBiography(Ferryman);
        game.Step();
        game.Tap("BTN_DuBai");
        Assert.True(page.MiYuGO.Active);
        game.Step(1);
        game.Tap("BTN_DuBai");
        Assert.False(page.MiYuGO.Active);
    }

    [Fact]
    public void Whom_to_show_a_picture_is_asked_until_something_else_is_done_with_it()
    {
        using var game = Open();
        Tap(game, "GoToSecond");
        Tap(game, "GoToChangJing");
        Tap(game, "CG0");
        var viewer = (CGInteractive)Sheets.Front!;
        Tap(game, "picture");
        Assert.Null(Scene.Find("Btn_Share"));
        // The share button is not to be found in the scene by itself, so the test switches it on
        // to reach the part behind it.
        viewer.Btn_Share.Node.Active = true;
        var isAsked = new List<bool>();
        // Share opens the choice, the two buttons within it leave it open, and Flip closes it. The
        // last two taps on Share open it and close it again, which gives the six values below.
        foreach (var button in new[] { viewer.Btn_Share, viewer.Btn_WeiBoShare, viewer.Btn_WeiXinShare, viewer.Btn_Flip, viewer.Btn_Share, viewer.Btn_Share })
        {
            Tap(game, button.Node);
            isAsked.Add(viewer.SharePart.Active);
        }

        Assert.Equal([true, true, true, false, true, false], isAsked);
    }

    [Fact]
    public void A_picture_in_view_leaves_with_its_album()
    {
        using var game = Open();
        Tap(game, "GoToSecond");
        Tap(game, "GoToChangJing");
        Tap(game, ((BOL_SecondPage)Sheets.Front!).CGS[0].Node);
        PageManager.Instance!.CloseBOL();
        game.Step(1);
        Assert.IsType<MainUI>(Sheets.Front);
    }

    [Fact]
    public void Who_reads_about_a_knight_keeps_her_place_when_her_data_change()
    {
        // Reversing the knights puts SKBoy002 in front, and the cards have to follow the order of
        // the data.
        using var game = Open(static player => player.Knights!.Reverse(), "SKBoy002");
        Tap(game, "GoToFirst");
        var cards = Scene.All<BOL_KnightItem>();
        Assert.Equal(["SKBoy002", Ferryman], cards.Take(2).Select(static card => card.Knight.sprite));

        var list = Scene.Find<BOL_FirstPart1Page>()!.ScrollView;
        list.MoveRelative(new Vector3(0, 100, 0));
        var place = list.Node.Y;
        GM.facade.Send(Notices.UpdateUI, [Notices.UpdateUI.Name]);
        // The notice makes the page take in its data anew, and that must not send the list back to
        // its top.
        Assert.Equal(place, list.Node.Y);
    }

    // The words that are open come first, then what the rows from there on need.
    [Theory]
    [InlineData(0, "a", "亲密度 50 可解锁!", "亲密度 20 可解锁!")]
    [InlineData(30, "a", "c", "亲密度 20 可解锁!")]
    [InlineData(50, "a", "b", "c")]
    public void Whispers_open_with_intimacy(int points, params string[] texts)
    {
        // With 30 points "a" and "c" are open and move up to the first two rows. The third row
        // then shows 20, the need of the third entry, and not the 50 of the whisper that is still
        // closed. The bars in the contents are dropped.
        List<RuleConf_dialogue> all = [new() { Content = "|a", Need = 0 }, new() { Content = "b|", Need = 50 }, new() { Content = "c", Need = 20 }];
        Assert.Equal(texts, MiYuGridManager.Texts(all, points));
    }

    [Fact]
    public void A_knight_tells_again_what_he_has_told()
    {
        using var game = Open(static player => player.Knights![0].IntimacyExp = 700);
        var all = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(Ferryman);
        // Only one dialogue counts as told, the third in the proxy's list. The first cell
        // nevertheless opens the talk, while the second only shows its tip.
        game.Player.Knights![0].Dialogues = [new KnightDialogueVO { DialogueCode = all[2].Id }];
        Tap(game, "GoToFirst");
        Tap(game, Scene.All<BOL_KnightItem>()[0].Btn.Node);
        Tap(game, "BTN_DuBai");
        var cells = Scene.All<BOL_DialogueItem>();
        Assert.Equal(1, cells.Count(static cell => cell.IMG_Item.sprite is "独白1" or "独白2"));
        Tap(game, cells[1].Btn.Node);
        Assert.Equal(1, cells[1].tipsGO.Alpha);
        Tap(game, cells[0].Btn.Node);
        Assert.IsType<DialoguePop>(Sheets.Front);
    }

    [Fact]
    public void A_picture_that_was_won_goes_into_the_book()
    {
        using var game = new TestGame().EnterMain();
        var isClosed = false;
        GetCGPop.ShowCGEffect("CG101", () => isClosed = true);
        // Escape comes in the very moment the picture appears and must not close it, not even
        // later. Afterwards a tap opens one sheet more, so it takes two steps back until the
        // callback runs.
        Hand.Press(Key.Escape);
        game.Step(2);
        Assert.False(isClosed);
        Tap(game, "CG");
        Back(game);
        Assert.False(isClosed);
        Back(game);
        Assert.True(isClosed);
        Assert.IsType<MainUI>(Sheets.Front);
        Assert.True(BOL_SecondPage.IsNew("CG101").Get());
    }

    /// <summary>She taps on through the talk that has brought it.</summary>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.35f)]
    [InlineData(0.8f)]
    [InlineData(1.5f)]
    [InlineData(3)]
    public void A_finger_that_taps_on_comes_out_of_a_picture_again(float every)
    {
        using var game = new TestGame().EnterMain();
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        var isClosed = false;
        TapOn();
        GetCGPop.ShowCGEffect("CG101", () => isClosed = true);
        // Slow taps may open the viewer, but tapping on must lead out of it again. Fifteen taps
        // are the limit, so a picture that holds her fails the test instead of running for ever.
        for (var taps = 0; !isClosed; taps++)
        {
            Assert.True(taps < 15, $"{Sheets.Front} keeps her.");
            TapOn();
            // Who taps so quickly has not asked for more of it.
            if (every < 1) Assert.IsNotType<CGInteractive>(Sheets.Front);
        }

        void TapOn()
        {
            Hand.Down(middle);
            game.Step(0.1f);
            Hand.Up();
            // The finger is down for 0.1 of the interval, and the rest follows here: with 0.35
            // that leaves 0.25, so taps begin exactly one interval apart.
            game.Step(every - 0.1f);
        }
    }

    private static TestGame Open(Action<Client>? prepare = null, params string[] others)
    {
        var game = new TestGame(player: player =>
        {
            player.MaxBattleLevel = 30;
            // Runs after the battle level is set, so a test can change that value too.
            prepare?.Invoke(player);
        }, knights: [Ferryman, .. others]).EnterMain();
        Tap(game, "BookOfLight");
        game.RunUntil(static () => Sheets.Front is BOL_MainPage);
        return game;
    }

    private static void Tap(TestGame game, string name)
    {
        game.Tap(name);
        game.Step(1);
    }

    private static void Tap(TestGame game, Node node)
    {
        game.Tap(node);
        game.Step(1);
    }

    private static void Back(TestGame game)
    {
        Hand.Press(Key.Escape);
        game.Step(1);
    }
}
