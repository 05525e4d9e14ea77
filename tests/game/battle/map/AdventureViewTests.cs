/*
 * Walks the adventure map on a hand-stepped TestGame: where it opens, when it announces a chapter
 * or part, how arrows, drags and scrolling move it, and what a refused or lost battle leaves
 * behind. Map.Open starts with a number of levels won, and Play adds a battle with its stars. Many
 * tests then leave with PageManager.GoTo and come back, because the map must not announce the same
 * thing twice. Chapters hold twelve levels here, so 12, 24 and so on are the ends at which a new
 * one opens.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Startup;
using Orvane.Game.Tests.Whole;

namespace Orvane.Game.Tests.Adventure;

public sealed class AdventureViewTests
{
    [Fact]
    public void A_chapter_opens_once_when_its_last_level_is_won_for_the_first_time()
    {
        using var game = Map.Open(passed: 11);
        // Without stars the level is not won, so its chapter stays the last one open.
        game.Play(12, stars: 0);
        Assert.Null(Scene.Find<ChapterUnlock>());

        game.Play(12, stars: 2);
        game.Tap("bg");
        game.Step(3);
        Assert.Equal(2, Map.View.Shown);
        Assert.NotNull(Scene.Find("level13"));

        // Looking back, or winning it again, is no reason to celebrate.
        game.Tap("arrowLeft");
        game.Step(2);
        game.Play(12, stars: 3);
        Assert.Null(Scene.Find<ChapterUnlock>());
        Assert.Equal(1, Map.View.Shown);
    }

    [Fact]
    public void A_level_that_an_update_brings_is_there_when_the_game_is_entered_again()
    {
        // A guest's world has a folder and hands out its rules; without them the player and the
        // changed rules would not reach the game after the restart.
        using var game = new TestGame(isGuest: true, player: static player =>
        {
            // The player is made before the client signs on, so the rules have to be loaded here
            // before LevelCount can be read.
            UUPack.LoadRule(JsonProxy.GetJson());
            player.MaxBattleLevel = PkProxy.Tables.LevelCount;
        }).EnterMain();
        var (last, level) = (PkProxy.Tables.LevelCount, PkProxy.Tables.LevelCount + 1);
        game.RestartWorld((rules, boards) =>
        {
            // The new level borrows the row and the board of the last one, while the last part is
            // stretched to hold it. Its story is new, and the test reads it on the way in.
            rules.Conf_road_levels!.Add(rules.Conf_road_levels[^1]);
            rules.Conf_world_map_categorys!.Find(part => part.End_level == last)!.End_level = level;
            rules.Conf_storys!.Add(new RuleConf_story { Level_id = $"{level}", Is_after = "0", Talk_name = "穆穆", Content = "还有一关！" });
            boards.EquMap![level] = boards.EquMap[last];
        });
        Title.Follow(game);
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(4);
        game.Tap($"level{level}");
        game.Step();
        game.Read(Scene.Find<StoryView>()!);
        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
    }

    [Fact]
    public void Whoever_had_won_everything_is_told_once_that_the_story_goes_on()
    {
        // 60 levels fill five chapters, so level 61 is the first of the sixth.
        using var game = Map.Open(passed: 60);
        Assert.True(Scene.Find<ChapterUnlock>() is { IsOpen: true });

        game.Tap("bg");
        game.Step(3);
        Assert.Equal(6, Map.View.Shown);
        Assert.NotNull(Scene.Find("level61"));

        PageManager.GoTo(Pages.Main);
        game.Step(1);
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(2);
        Assert.Null(Scene.Find<ChapterUnlock>());
    }

    [Fact]
    public void Turning_back_and_forth_between_wins_never_locks_a_level()
    {
        using var game = Map.Open(passed: 10);
        // A fixed seed, so that the same walk is taken at each run.
        var random = new Random(2);
        foreach (var level in (int[])[11, 12, 13, 24, 25])
        {
            // Stories lie between the map and a level: here she comes straight from its battle.
            PkProxy.MaxLevel = level - 1;
            // The map is left before the state changes, so that it meets the victory on its
            // return.
            PageManager.GoTo(null);
            game.Step(1);
            (PkProxy.curLevel, PkProxy.isOnPassLv, PkProxy.MaxLevel) = (level, true, level);
            PageManager.GoTo(AdventureMediator.NAME);
            game.Step(2);
            // Of the levels in the list, 12 and 24 end a chapter.
            Assert.Equal(level % 12 == 0, Scene.Find<ChapterUnlock>() is not null);
            Scene.Find<ChapterUnlock>()?.close(null);
            game.Step(2);
            for (var turn = 0; turn < 4; turn++)
            {
                if (Scene.Find(random.Next(2) == 0 ? "arrowLeft" : "arrowright") is { } arrow) game.Tap(arrow.Name);
                game.Step(1);
                // About one turn in three goes on to leave the map and return, which must not
                // announce the chapter again.
                if (random.Next(3) > 0) continue;

                PageManager.GoTo("MainMediator_Orvane");
                game.Step(1);
                PageManager.GoTo(AdventureMediator.NAME);
                game.Step(1);
                Assert.Null(Scene.Find<ChapterUnlock>());
            }

            Reach(level + 1);
        }

        // As far to the right as the arrows lead.
        void Reach(int level)
        {
            // The title in the middle, at X 0, tells whether there is a way to the right. Five
            // turns are more than the chapters up to level 26 need, and they keep the loop from
            // running on.
            for (var turn = 0; turn < 5; turn++)
            {
                if (Scene.Find<AdventureView>()!.Node.AllBelow<ChapterTitleItem>().Find(static tab => tab.Node.X == 0) is not { canRight: true }) break;

                Map.View.rightClick();
                game.Step(1);
            }

            Assert.True(Scene.Find($"level{level}") is not null, $"level {level}, shown {Map.View.Shown}, cards {string.Join(" ", Map.Cards.Select(static card => $"{card.partInfo!.levelMin}-{card.partInfo.levelMax}"))}, page {Map.View.IsOpen}");
        }
    }

    // Two quick taps: the first one counts, and nobody is fetched from home into a battle.
    [Theory]
    [InlineData("startBtn", "GoToMain", false)]
    [InlineData("GoToMain", "startBtn", true)]
    public void Whoever_wants_a_battle_is_not_at_home_when_it_begins(string first, string second, bool isHome)
    {
        using var game = Map.Open(passed: 6);
        game.Tap("level6");
        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        game.Step(1);
        // The answer is held back so that the second tap falls while the first is still waiting
        // for it.
        game.World.Delay(2);
        game.Tap(first);
        game.Step(0.1f);
        game.Tap(second);
        game.Step(1.5f);
        Assert.Equal(isHome, Sheets.Front is MainUI);

        // By now the late answer is in: a battle begins for whoever chose it first, and none for
        // whoever went home.
        game.Step(5);
        Assert.Equal(isHome, Scene.Find<PkTarget>() is null);
    }

    [Fact]
    public void A_victory_that_the_server_does_not_take_closes_its_chapter_again()
    {
        using var game = Map.Open(passed: 11);
        game.Play(12, stars: 2);
        game.Tap("bg");
        game.Step(3);
        Assert.Equal(2, Map.View.Shown);

        // The server knows no battle of this id and refuses the result, so the client falls back
        // to LevelBefore, 11, and chapter 2 has to close.
        ResultPost.Send(new BattleResult(IsTower: false, "unknown", [], "", LevelBefore: 11, LevelAfter: 12), static _ => { });
        game.RunUntil(static () => PkProxy.MaxLevel == 11);
        game.Step(2);
        Assert.Equal(1, Map.View.Shown);
        Assert.NotNull(Scene.Find("level12"));
    }

    [Fact]
    public void After_the_last_level_nothing_is_announced()
    {
        // The last level is 108, the end of the ninth chapter, and the map has to stay there.
        using var game = Map.Open(passed: 107);
        game.Play(108, stars: 3);

        Assert.Null(Scene.Find<ChapterUnlock>());
        Assert.Equal(9, Map.View.Shown);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void No_drag_leads_to_a_chapter_not_yet_reached(int way)
    {
        using var game = Map.Open(passed: 25);
        // With 25 levels won the map opens at chapter 3. A drag to the left leads to later
        // chapters, so for that case the test first goes back to chapter 1.
        for (var i = 0; i < (way < 0 ? 2 : 0); i++)
        {
            game.Tap("arrowLeft");
            game.Step(1);
        }

        var title = new Vector2(Screen.Width / 2f, (Screen.Height / 2f) + 118);
        Hand.Down(title);
        // 60 steps of 80 add up to 4800, six times the distance of 800 between two titles and far
        // more than the chapters on offer.
        for (var i = 1; i <= 60; i++)
        {
            game.Step();
            Hand.Move(title + new Vector2(i * 80 * way, 0));
        }

        Hand.Up();
        game.Step(2);
        Assert.Equal(way < 0 ? 3 : 1, Map.View.Shown);
        // However far the drag went, the three titles have to come to rest in their places.
        Assert.Equal([-800, 0, 800], Map.View.Node.AllBelow<ChapterTitleItem>().Select(static tab => tab.Node.X).Order());
    }

    [Fact]
    public void A_long_chapter_scrolls_to_its_end_and_back_with_five_cards()
    {
        using var game = Map.Open();
        var chapter = new Chapter(1, "", 1);
        // Twelve parts of three levels each, for a strip that shows five cards: scrolling has to
        // hand the same cards on to other parts.
        for (var i = 0; i < 12; i++) chapter.parts.Add(new Part($"{i}", "", (i * 3) + 100, (i * 3) + 102));
        var strip = Scene.Find<PartScroll>()!;
        strip.setChaper(chapter, AdventureView.Refresh);
        game.Step(1);
        Assert.Equal(["0", "1", "2", "3", "4"], Shown());

        Scroll(20);
        Assert.Equal(["7", "8", "9", "10", "11"], Shown());

        Scroll(-20);
        Assert.Equal(["0", "1", "2", "3", "4"], Shown());

        static IEnumerable<string> Shown() => Map.Cards.Select(static card => card.partInfo!.partTitle);

        void Scroll(int step)
        {
            // 60 moves of 20 go beyond the end, so the strip must also stop there and not run out
            // of parts.
            for (var i = 0; i < 60; i++) strip.Get<ScrollView>()!.MoveRelative(new Vector3(0, step, 0));
        }
    }

    /// <param name="passed">Levels won before.</param>
    /// <param name="played">The last battle, won.</param>
    /// <param name="seen">The level to which the map leads then, also when she comes back later.</param>
    [Theory]
    [InlineData(8, 9, 10)]
    [InlineData(20, 21, 22)]
    [InlineData(32, 33, 34)]
    [InlineData(44, 45, 46)]
    [InlineData(56, 57, 58)]
    [InlineData(107, 108, 108)]
    [InlineData(9, 2, 2)] // an old one once more
    [InlineData(12, 12, 12)] // the next one lies in another chapter
    public void The_map_leads_on_from_the_last_battle(int passed, int played, int seen)
    {
        using var game = Map.Open(passed);
        // Some starting points, such as 12 levels won, may greet her with a new chapter, which
        // would cover the map.
        Scene.Find<ChapterUnlock>()?.close(null);
        game.Step(2);
        // The level played can lie one chapter back: with 12 won, the map opens at chapter 2.
        if (Scene.Find($"level{played}") is null)
        {
            game.Tap("arrowLeft");
            game.Step(2);
        }

        // An old level such as 2 may have been scrolled out of sight, and has to be brought back
        // before it can be played.
        if (!IsSeen(played)) Scene.Find<PartScroll>()!.Get<ScrollView>()!.MoveRelative(new Vector3(0, -200, 0));
        game.Play(played, stars: 3);
        // The first round looks right after the battle, the other two after a visit to the main
        // page.
        for (var time = 0; time < 3; time++)
        {
            Assert.True(IsSeen(seen), $"time {time}");
            PageManager.GoTo(Pages.Main);
            game.Step(1);
            PageManager.GoTo(AdventureMediator.NAME);
            game.Step(2);
        }

        // It is not enough that the level exists: its middle must lie within the visible part of
        // the panel.
        static bool IsSeen(int level) => Scene.Find($"level{level}") is { } node && Panel.Of(node)!.Shows(node.ToWorld(Vector2.Zero));
    }

    [Fact]
    public void The_next_level_is_in_sight_after_a_floor_of_the_tower()
    {
        using var game = Map.Open(passed: 46);
        var place = Scene.Find<PartScroll>()!.Node.Y;
        // The strip must have been scrolled at all, or the same place later would prove nothing.
        Assert.True(place > 0);

        // Floors borrow levels of the map.
        PkProxy.curLevel = 40;
        PageManager.GoTo("MainMediator_Orvane");
        game.Step(1);
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(2);
        Assert.Equal(place, Scene.Find<PartScroll>()!.Node.Y);
    }

    [Fact]
    public void A_star_on_its_way_does_not_light_up_for_another_level()
    {
        using var game = Map.Open(passed: 2);
        var node = Scene.Find("level1")!.Get<LevelItem>()!;
        // Without the earlier result, the stars of level 1 count as new and are sent on their way.
        PkProxy.preBattleLevelDic.Remove("1");
        node.setStarIcon();
        // The item is given another level before a frame has passed. That level has no stars, so
        // three seconds later all three must still be dark.
        node.lv = 500;
        node.setStarIcon();
        game.Step(3);

        Assert.Equal(["星星暗1", "星星暗1", "星星暗1"], Enumerable.Range(0, 3).Select(i => node.Node.Child<Sprite>($"star{i}")!.sprite));
    }

    [Fact]
    public void A_part_is_welcomed_once_even_if_the_player_does_not_wait_for_the_end()
    {
        using var game = Map.Open(passed: 5);
        // Watches for a moment only, so that she leaves while the welcome is still on the screen.
        game.Play(6, stars: 3, watch: 1);
        Assert.NotNull(Scene.Find("banbiankuang(Clone)"));

        PageManager.GoTo(Pages.Main);
        game.Step(1);
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(1);
        Assert.Null(Scene.Find("banbiankuang(Clone)"));
    }

    [Fact]
    public void After_the_story_before_a_level_the_way_back_is_open()
    {
        using var game = Map.Open(passed: 6);
        game.Tap("level7");
        // Escape must not skip the story, which is checked a second later.
        Hand.Press(Key.Escape);
        game.Step(1);
        Assert.NotNull(Scene.Find<StoryView>());
        // The limit ends the loop should the story never close; the wait after it then fails.
        for (var taps = 0; taps < 100 && Scene.Find<StoryView>() is { } story; taps++)
        {
            story.storyClickHandler(null);
            game.Step(0.5f);
        }

        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        // This time Escape closes the pane before the battle, and the button that leads home must
        // answer again.
        Hand.Press(Key.Escape);
        game.Step(1);
        game.Tap("GoToMain");
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_battle_that_is_not_granted_leaves_the_player_free_to_try_again(bool isLost)
    {
        using var game = Map.Open();
        string? granted = null;
        // Hears of a granted battle directly, whatever is on the screen.
        GM.facade.View.RegisterObserver(MVCConst.PK_BATTLEID, notice => granted = (string)notice.Body!, this);
        game.Tap("level1");
        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        game.Step(1);

        if (!isLost) game.World.Refuse<BattleRQ>("今晚不打架");
        if (isLost) NetCore.NetCoreClient.Close();
        // Clicked without the frames that Tap may wait, so that the request meets the line just
        // cut.
        Input.Click(Scene.Find("startBtn")!);
        game.Step();

        // The connection comes back in real time, however fast the game is stepped.
        game.RunUntil(static () => !PkProxy.IsStarting && !LoadingManager.Instance!.IsWaiting && NetCore.NetCoreClient.Connected, limit: 600);
        game.Step(3);
        Assert.Null(granted);
        if (!isLost) Assert.Equal("今晚不打架", game.LastBubble);

        game.World.Refuse<BattleRQ>(null);
        game.Tap("startBtn");
        game.RunUntil(() => granted is not null);

        // Whether or not a battle screen comes up, the cover before the first one goes.
        game.RunUntil(static () => Scene.Find<PureBlackBlocker>() is null);
    }
}
