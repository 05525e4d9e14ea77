/*
 * Plays stories inside a stepped game: the opening with its naming page, stories before and after
 * a battle, replays, broken rows and sounds. Tests of a level's story start with Reader, which
 * logs in a player and records chosen notices. Tell may then put its own rows into
 * StoryProxy.storyDic, and Play sets the level and sends CheckStory. Next and Read turn the lines,
 * after which the recorded notices show where the game was led. StoryProxy, PkProxy and GM hold
 * static state, which the tests change only once a game or Runtime exists. Grouping of rows and
 * picture downloads need just a bare Runtime.
 */
using System.IO.Compression;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Stories;

public sealed class StoryTests
{
    /// <summary>
    /// Below the 20 levels that Reader's player has passed. Play uses it by default, Tell always
    /// writes to it, and the replayed part ends with it.
    /// </summary>
    private const int Level = 7;
    /// <summary>
    /// Reader records this notice too. Tests that ask only where the game goes next filter it out,
    /// while the replay test counts it.
    /// </summary>
    private const string Bars = "S_MainUI_ShowMainUI";

    [Fact]
    public void A_new_player_is_named_in_the_middle_of_the_opening_and_arrives_at_home()
    {
        using var game = new TestGame(name: "").EnterMain();
        Read(game);
        game.RunUntil(static () => Scene.Find<CreatePlayerUI>() is { Interactive: true });
        var page = Scene.Find<CreatePlayerUI>()!;
        // Made only of signs that story text would act on: "[-]" ends a colour, "|" breaks a line
        // and "$" stands for the player's name.
        page.PlayerName = "[-]|$";
        game.Tap("BTN_Confirm");
        // The page must take input again as well as show the refusal, or the second name could not
        // be entered.
        game.RunUntil(() => game.LastBubble == "这个名字用不了，换一个吧" && page.Interactive);
        TakeName(game);
        game.RunUntil(static () => IsOpen);

        // The second half ends with ChapterUnlock, so the loop watches for that and not for the
        // story to close, as Read does.
        for (var taps = 0; Scene.Find<ChapterUnlock>() is null; taps++)
        {
            Assert.True(taps < 100, "The opening does not end.");
            Next(game);
        }

        game.Step(2);
        Scene.Find<ChapterUnlock>()!.close(null);
        game.RunUntil(static () => !IsOpen && Scene.Find<MainUI>() is { Interactive: true });
    }

    /// <summary>The pages are there before her.</summary>
    [Fact]
    public void Who_has_just_been_made_reads_what_she_has_and_not_what_she_had()
    {
        using var game = new TestGame(name: "").EnterMain();
        Read(game);
        TakeName(game);
        // The notice goes out without the page being opened. Its view is fetched through the
        // mediator, so this fails if the page still shows the data from before the player was
        // made.
        GM.facade.Send(Notices.PlayerData, new PlayerChangedRP { MagicDice = 7 });
        Assert.Equal("7", ((DatePage)GM.facade.RetrieveMediator(DateMediator.NAME)!.ViewComponent!).TX_Love.Text);
    }

    [Fact]
    public void Who_quits_behind_her_name_hears_the_rest_of_the_opening_at_the_next_start()
    {
        using var game = new TestGame(name: "").EnterMain();
        Read(game);
        TakeName(game);
        game.RunUntil(static () => IsOpen);
        // The first line after the naming holds the new name, which makes it a recognisable place
        // to find again after the restart.
        var line = Line(game);
        Assert.Contains("小兰", line, StringComparison.Ordinal);

        game.Restart();
        game.EnterMain();
        // An equal first line means that the opening resumes behind the naming page, neither from
        // its start nor from a later line.
        Assert.Equal(line, Line(game));
        for (var taps = 0; Scene.Find<ChapterUnlock>() is null; taps++)
        {
            Assert.True(taps < 100, "The opening does not end.");
            Next(game);
        }

        game.Step(2);
        Scene.Find<ChapterUnlock>()!.close(null);
        game.RunUntil(static () => !IsOpen && Scene.Find<MainUI>() is { Interactive: true });
        game.Restart();
        game.EnterMain();
        // Once heard to its end, the opening must not come back at a further start.
        Assert.False(IsOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_opening_that_is_skipped_or_never_asks_still_leads_into_the_game(bool isSkipped)
    {
        using var game = new TestGame(name: "").EnterMain();
        // Keys are the level followed by the phase, so "01" is phase 1 of level 0. The list is
        // edited in place while the story is already open.
        var lines = StoryProxy.storyDic["01"];
        // Without its "0" rows the story never asks for a name, yet the naming page must still
        // follow when it ends.
        if (isSkipped) Scene.Find<StoryView>()!.sayComplete(null);
        else lines.RemoveAll(static line => line.Content == "0");

        Read(game);
        TakeName(game);
        game.Step(0.5f);
        // Half a second after the naming the story has to be open again, otherwise there is no
        // view to skip and the test fails here.
        if (isSkipped) Scene.Find<StoryView>()!.sayComplete(null);
        game.RunUntil(static () => !IsOpen && Scene.Find<MainUI>() is { Interactive: true });
    }

    [Fact]
    public void A_story_is_read_by_taps_and_can_be_skipped_when_it_comes_again()
    {
        using var game = Reader(out var sent);
        Play("0");
        game.Step(0.2f);
        // Against its name, wordShowComplete is true while the words are still appearing and false
        // once the line stands in full. The helpers below rely on this sense.
        Assert.True(Box.wordShowComplete());

        // The first tap completes the line, the second goes on.
        game.Tap("wordbg");
        game.Step(0.1f);
        Assert.False(Box.wordShowComplete());
        Assert.Equal("汀舟", Speaker);
        // At a first reading there is no button to skip with. It is expected only when the same
        // story is played again.
        Assert.Null(Scene.Find("goBtn"));
        game.Tap("wordbg");
        Assert.Equal("穆穆", Speaker);

        Read(game);
        Assert.Equal(["showPkTarget", "tutorStoryComplete"], sent.Where(static one => one != Bars));

        // Who tries the level again is kept no longer than she likes.
        sent.Clear();
        Play("0");
        game.Step();
        game.Tap("goBtn");
        Assert.False(IsOpen);
        // Skipping has to send the same notices as reading to the end, or the battle would not
        // follow.
        Assert.Equal(["showPkTarget", "tutorStoryComplete"], sent.Where(static one => one != Bars));
    }

    [Theory]
    [InlineData("1", "S_PageManager_GoTo AdventureMediator", "tutorStoryComplete")]
    [InlineData("2", "S_PageManager_GoTo WarpGateMediator")]
    public void After_a_battle_the_way_goes_on_with_a_story_and_without_one(string phase, params string[] expected)
    {
        using var game = Reader(out var sent);
        Play(phase, 10);
        Read(game);
        Assert.Equal(expected, sent.Where(static one => one != Bars));

        sent.Clear();
        // Level 11 has no story for these phases, so the view stays closed and the notices must
        // come straight from the check.
        Play(phase, 11);
        Assert.False(IsOpen);
        Assert.Equal(expected, sent.Where(static one => one != Bars));
        // Only the way of phase "2", which leads to the warp gate, marks that the player returns
        // to the adventure map from there.
        Assert.Equal(phase == "2", GM.WarpGateBackToAdventure);
    }

    [Fact]
    public void The_picture_of_a_level_comes_without_a_story_too_but_not_at_the_next_level()
    {
        using var game = Reader(out _);
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        StoryProxy.storyDic.Remove("101");
        // The calls run from left to right. Level 10 has lost its story and still shows its
        // picture, while level 11 shows none.
        Assert.Equal((true, false), (Wins(10), Wins(11)));

        bool Wins(int level)
        {
            (PkProxy.isOnPassLv, PkProxy.MaxLevel) = (true, level);
            Play("1", level);
            game.Step(3);
            // Looked up before Escape, which closes the picture so that the next call starts
            // without it.
            var hasPicture = Sheets.Front is GetCGPop;
            Hand.Press(Key.Escape);
            game.Step(1);
            return hasPicture;
        }
    }

    [Fact]
    public void A_part_can_be_read_again_and_left_at_any_line()
    {
        using var game = Reader(out var sent);
        // The part covers levels 4 to 7, each with the stories of phases "0" and "1". A level
        // without a story adds 0.
        var lines = Enumerable.Range(4, 4).Sum(static level => Lines("0", level) + Lines("1", level));
        // Each round turns "read" lines and leaves at the one after them. The count stops before
        // the total, since then no line would be left to leave from.
        for (var read = 0; read < lines; read++)
        {
            Replay();
            for (var i = 0; i < read; i++) Next(game);
            game.Tap("goBtn");
            game.Step(0.5f);
            Assert.Equal([Bars, "tutorStoryComplete"], sent);
            Assert.False(IsOpen);
            Assert.True(GM.clickSound);
            sent.Clear();
        }

        Replay();
        Read(game);
        // Read to its end, a replay brings back the bars but does not report the story to the
        // tutorial, unlike leaving by the button.
        Assert.Equal([Bars], sent);
        Assert.Equal("", ViewUtil.getCacheByStr($"{GM.playerId}story0_{Level}"));

        static void Replay()
        {
            GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
            GM.facade.Send(Notices.StoryShowPart, new Part("", "", 4, Level));
        }
    }

    // What a line names may be missing, broken or somewhere it must not be.
    [Theory]
    [InlineData("movie=nowhere")]
    [InlineData("movie=../../main")]
    [InlineData("leave=nobody")]
    [InlineData("eff=black")]
    [InlineData("SHOCK")]
    [InlineData("=")]
    public void A_story_goes_on_whatever_is_missing(string effect)
    {
        using var game = Reader(out var sent);
        // Missing pictures, sounds and people may be logged, but not as errors.
        Log.Sink = (level, text) => Assert.NotEqual(LogLevel.Error, level);
        Tell(
            new RuleConf_story { Effect_id2 = effect, Bg_name = "../../../secret", Bgm = "nothing", Envir_audio = "nothing,1,0;YX001;,,;YX002,1,soon", Man_id1 = "NOBODY00", Man_face_id1 = "Face9", Talk_name = "谁", Content = "在" },
            new RuleConf_story { Bg_name = "/etc/passwd", Man_id2 = "GG001", Content = "完" },
            new RuleConf_story());
        Play("0");
        Read(game);

        Assert.Contains("showPkTarget", sent);
    }

    [Fact]
    public void A_tap_on_a_movie_turns_no_line()
    {
        using var game = Reader(out _);
        Tell(new RuleConf_story { Effect_id2 = "movie=nowhere" }, new RuleConf_story { Talk_name = "一", Content = "一" }, new RuleConf_story { Talk_name = "二", Content = "二" });
        Play("0");
        // The only tap falls on the movie line. The speaker must then be "一", from the second row;
        // "二" would mean that the tap had turned a line.
        Scene.Find<StoryView>()!.storyClickHandler(null);
        game.Step(0.5f);

        Assert.Equal("一", Speaker);
    }

    [Fact]
    public void Sounds_of_a_place_last_until_a_line_ends_them()
    {
        using var game = Reader(out _);
        // Row one starts both sounds and "1" leaves them running. Row three names only YX001, so
        // YX002 stops, and "0" ends what is left.
        Tell(
            new RuleConf_story { Envir_audio = "YX001,1,0;YX002,0,0.5", Content = "一" },
            new RuleConf_story { Envir_audio = "1", Content = "二" },
            new RuleConf_story { Envir_audio = "YX001,1,0", Content = "三" },
            new RuleConf_story { Envir_audio = "0", Content = "四" });
        Play("0");
        var heard = new List<(bool, bool)>();
        for (var i = 0; i < 4; i++)
        {
            game.Step(0.6f);
            heard.Add((GM.sound.hasEffect("YX001"), GM.sound.hasEffect("YX002")));
            Next(game);
        }

        Assert.Equal([(true, true), (true, true), (true, false), (false, false)], heard);
    }

    [Fact]
    public void Rows_that_come_back_later_belong_to_the_same_story()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        new StoryProxy().init([Row("7", "一"), Row("8", "二"), Row("7", "三")]);

        // Rows are gathered by level and phase, not by neighbourhood: the row of level 8 in
        // between neither splits the story nor cuts it short.
        Assert.Equal(["一", "三"], StoryProxy.getCurStory("1", 7)!.Select(static row => row.Content));

        static RuleConf_story Row(string level, string content) => new() { Level_id = level, Is_after = "1", Content = content };
    }

    [Theory]
    [InlineData("Night", 1, true)]
    [InlineData("empty", 3, false)]
    [InlineData("../../../night", 0, false)]
    [InlineData("/night", 0, false)]
    public void A_downloaded_picture_stays_in_its_folder(string name, int asked, bool isKept)
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        var addresses = new List<string>();
        WebRequest.Table = address =>
        {
            addresses.Add(address);
            return address.EndsWith("/downres/storymap/night.zip", StringComparison.Ordinal) ? Packed() : [];
        };
        var isOver = false;
        var picture = new Node("bg").Add<BGTexShow>();
        // The callback must come for failed and refused names as well, because the run below waits
        // for it in each case.
        picture.setTexAlpha("", "storymap", () => isOver = true);
        picture.StartRoutine(picture.DownLoadTex(name, "storymap"));
        run.RunUntil(() => isOver, 5);

        // "empty" is answered without bytes and asked for three times before it is given up. Names
        // that climb out of the folder or begin at the root lead to no request.
        Assert.Equal(asked, addresses.Count);
        var files = Directory.GetFiles(Folders.Persistent, "*", SearchOption.AllDirectories).Select(static file => Path.GetRelativePath(Folders.Persistent, file).Replace('\\', '/'));
        Assert.Equal(isKept ? [$"{GM.sysPlatform}/downres/storymap/night.assetbundle"] : [], files);

        static byte[] Packed()
        {
            using var bytes = new MemoryStream();
            // The inner using closes the zip stream before the bytes are taken, as the end of the
            // data is written only then. ToArray still works on the closed MemoryStream.
            using (var zip = new GZipStream(bytes, CompressionLevel.Fastest)) zip.Write("picture"u8);
            return bytes.ToArray();
        }
    }

    // ---- a reader

    private static ContentShow Box => Scene.Find<StoryView>()!.Node.Child<ContentShow>("storyCon")!;

    private static bool IsOpen => Scene.Find<StoryView>() is not null;

    private static string Speaker => Box.Node.Child<Label>("manName/Label")!.Text;

    /// <summary>What stands in the box when it is complete.</summary>
    private static string Line(TestGame game)
    {
        game.RunUntil(static () => !Box.wordShowComplete());
        return string.Concat(Box.Node.AllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>
    /// The observers are registered after the adventure page has been reached, so the way there is
    /// not in the list. The caller disposes the game and may clear the list between two stories.
    /// </summary>
    private static TestGame Reader(out List<string> sent)
    {
        var game = new TestGame(player: static player => player.MaxBattleLevel = 20, knights: ["SKBoy001"]).EnterMain();
        PageManager.GoTo(Pages.Adventure);
        game.Step(1);
        // A lambda cannot capture an out parameter, so the observers write to a local that refers
        // to the same list.
        var heard = sent = [];
        foreach (var name in new[] { MVCConst.SHOW_PK_TARGET, "S_PageManager_GoTo", MVCConst.TUTOR_GO, Bars })
        {
            GM.facade.View.RegisterObserver(name, notice =>
            {
                // A notice without a body leaves just its name, as in "showPkTarget"; with one it
                // reads "S_PageManager_GoTo WarpGateMediator". Of the tutorial's notices only the
                // end of a story is kept.
                if (name != MVCConst.TUTOR_GO) heard.Add($"{name} {notice.Body}".Trim());
                else if (notice.Body is MVCConst.TUTOR_STORY_COMPLETE) heard.Add(MVCConst.TUTOR_STORY_COMPLETE);
            }, heard);
        }

        return game;
    }

    private static void TakeName(TestGame game)
    {
        game.RunUntil(static () => Scene.Find<CreatePlayerUI>() is { Interactive: true });
        Scene.Find<CreatePlayerUI>()!.PlayerName = "小兰";
        game.Tap("BTN_Confirm");
        // Waits for the name in the player data, not just for the tap, so that callers go on with
        // a named player.
        game.RunUntil(() => GameManager.GetPlayerData()?.PlayerName == "小兰");
    }

    private static int Lines(string phase, int level) => StoryProxy.getCurStory(phase, level)?.Count ?? 0;

    private static void Tell(params List<RuleConf_story> lines)
    {
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        // Level and phase form the key "70", hence only Play("0") finds these rows. Play opens the
        // module once more, which has to leave them in place.
        StoryProxy.storyDic[$"{Level}0"] = lines;
    }

    private static void Play(string phase, int level = Level)
    {
        // The notice carries only the phase, so the level has to be set beforehand.
        PkProxy.curLevel = level;
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        GM.facade.Send(Notices.CheckStory, phase);
    }

    /// <summary>Completes the line and goes on.</summary>
    private static void Next(TestGame game)
    {
        var view = Scene.Find<StoryView>()!;
        // A click on an unfinished line only completes it, so two are needed then and one
        // otherwise.
        if (Box.wordShowComplete())
        {
            view.storyClickHandler(null);
            game.RunUntil(static () => !Box.wordShowComplete());
        }

        view.storyClickHandler(null);
    }

    private static void Read(TestGame game)
    {
        // Returns at once if no story is open. The limit turns a story that never closes into a
        // failure instead of an endless loop.
        for (var taps = 0; IsOpen; taps++)
        {
            Assert.True(taps < 500, "The story does not end.");
            Next(game);
            game.Step();
        }
    }
}
