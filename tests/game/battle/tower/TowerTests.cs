/*
 * Plays the tower through the running game as a player would: tests tap nodes by name, let time
 * pass with Step or RunUntil, and read what the scene then shows. Open starts the game with a high
 * enough level and waits until the tower is up; Begin enters a battle, End wins it, and Win is
 * both in a row. The state of the ladder is read by Shown from the pictures and the first level
 * item, so a wrong drawing fails as surely as a wrong rule. The scene, the proxies and the clock
 * are reached statically, which is why helpers such as Tower and Page need no game passed in.
 */
using myspace;
using NetCore;
using Orvane.Engine;

namespace Orvane.Game.Tests.Battles;

/// <summary>The tower: what can be played there, with whom, and what a battle changes.</summary>
public sealed class TowerTests
{
    /// <summary>
    /// Six hours after the ladder changes at six, so no test that starts here runs into the change.
    /// </summary>
    private static readonly DateTime noon = new(2020, 3, 2, 12, 0, 0);

    /// <summary>
    /// Looked up anew at each use, because the view leaves the scene when a battle begins and is
    /// found again only after it. Use it only while the tower is open.
    /// </summary>
    private static PKTaskView Tower => Scene.Find<PKTaskView>()!;

    private static PkView Page => Scene.Find<PkView>()!;

    [Fact]
    public void Below_level_thirty_the_door_is_shut()
    {
        // 29 lies just below the 30 that the bubble names; Open uses 36 to get in.
        using var game = new TestGame(player: static player => player.MaxBattleLevel = 29).EnterMain();
        game.Tap("BTN_PKTask");
        Assert.Equal("梦神之境将于30关之后解锁", game.LastBubble);
        Assert.Null(Scene.Find<PKTaskView>());
    }

    [Fact]
    public void Only_the_next_level_opens_and_its_battle_is_fought_with_the_squad()
    {
        using var game = Open(noon);
        // A fresh ladder: nothing won, the second and third level sealed, all three lamps dark.
        Assert.Equal((0, 2, 3), Shown());
        game.Tap("level2");
        // The seal holds if the tap has not brought up the pane from which a battle is started.
        Assert.Null(Scene.Find<EnterPKTaskPane>());

        Begin(game, 1);
        Assert.Null(Scene.Find<PKTaskView>());
        Assert.Equal(135, Page.battle!.Heroes[1]!.Attack);
        // Range(2, 4) gives the slots 2, 3, 4 and 5: the squad must stand there in its own order,
        // behind the hero in slot 1.
        Assert.Equal(PkProxy.pktaskKnights.Select(static knight => knight.SkinCode), Enumerable.Range(2, 4).Select(static slot => Page.battle.Heroes[slot]!.SkinCode));
    }

    [Fact]
    public void A_victory_leads_up_and_a_defeat_to_the_ground_and_neither_touches_the_road()
    {
        using var game = Open(noon);
        // Taken before the first battle, so that both the victory and the defeat below are covered
        // by the comparison at the end.
        var road = Road(game);
        Win(game, 1);
        // One victory takes one seal away and leaves a single lamp dark.
        Assert.Equal((1, 1, 1), Shown());

        Begin(game, 2);
        game.Tap("stop");
        game.Tap("giveupBtn");
        game.RunUntil(static () => Scene.Find<PkLossPane>() is { IsOpen: true });
        // The same name as the button before, but now it is the one on the loss pane that leads
        // back to the tower.
        game.Tap("giveupBtn");
        game.RunUntil(static () => Scene.Find<PKTaskView>() is not null);
        game.Step(2);
        // The level already won is lost as well: the ladder looks as it did on entering.
        Assert.Equal((0, 2, 3), Shown());

        Assert.Equal(road, Road(game));
        Assert.Equal(36, PkProxy.MaxLevel);
    }

    [Fact]
    public void With_all_three_won_every_level_opens_and_a_defeat_changes_nothing()
    {
        using var game = Open(noon);
        for (var floor = 1; floor <= 3; floor++) Win(game, floor);
        Assert.Equal((3, 0, 0), Shown());
        // Open waits for this node, so it can only enter a ladder that is not yet finished.
        Assert.Null(Scene.Find("butterfly"));

        // The defeat is announced directly instead of being fought; on an unfinished ladder it
        // would lead back to (0, 2, 3).
        GM.facade.Send(Notices.TowerLost);
        game.Step(2);
        Assert.Equal((3, 0, 0), Shown());
        game.Tap("level1");
        Assert.NotNull(Scene.Find<EnterPKTaskPane>());
        game.Step(1);
        // The pane has to go before the award button below it is tapped.
        Hand.Press(Key.Escape);
        game.Step(1);
        game.Tap("awardBtn");
        Assert.True(Scene.Find("awardItem1")!.Child("state")!.Active);
    }

    /// <summary>The connection goes before the result has left.</summary>
    [Fact]
    public void A_victory_that_arrives_late_is_seen_in_the_tower()
    {
        using var game = Open(noon);
        Begin(game, 1);
        // Closed only after Begin, since starting a battle needs the server's answer, and before
        // End, so that the victory is won without a connection.
        NetCoreClient.Close();
        End(game);
        // The bubble tells that the result was delivered after all; only then is the ladder
        // expected to have moved.
        game.RunUntil(() => game.LastBubble == "上一场战斗的结果已送达，奖励也收好了");
        game.Step(3);
        Assert.Equal((1, 1, 1), Shown());
    }

    [Fact]
    public void A_refused_battle_leaves_the_tower_open()
    {
        using var game = Open(noon);
        game.World.Refuse<ActivityBattleRQ>("请再试一次");
        game.Tap("level1");
        game.Step(1);
        game.Tap("startBtn");
        game.Step(1);
        // The pane must survive the refusal, or the player could not try again from where she
        // stands.
        Assert.True(Scene.Find<EnterPKTaskPane>() is { IsOpen: true });

        // Null lifts the refusal, and the same button now has to lead into the battle.
        game.World.Refuse<ActivityBattleRQ>(null);
        game.Tap("startBtn");
        // The page may not exist yet while this is asked, hence the question mark.
        game.RunUntil(static () => Page?.battle is not null);
    }

    [Fact]
    public void At_six_a_new_ladder_stands_there()
    {
        // Ten seconds before the change, so the victory belongs to the old ladder and has to be
        // gone in the new one.
        using var game = Open(new DateTime(2020, 3, 2, 5, 59, 50));
        Win(game, 1);
        Assert.Equal((1, 1, 1), Shown());

        game.RunUntil(static () => Shown() == (0, 2, 3), 70);
        Assert.Equal("天亮了，塔里换上了新的三关", game.LastBubble);
        // Only hours and minutes are compared, because the seconds run on. Just after six the next
        // change is a little less than 24 hours away.
        Assert.Equal("23:59", Scene.Find("countTimeLabel")!.Get<Label>()!.Text[..5]);

        // Measured to the change already planned, three days back would show about 95:59. The
        // label must count to the next six o'clock instead.
        Clock.SetNow(Clock.Now.AddDays(-3));
        game.Step(1);
        Assert.Equal("23:59", Scene.Find("countTimeLabel")!.Get<Label>()!.Text[..5]);
    }

    [Fact]
    public void Without_stamina_no_battle_is_offered()
    {
        using var game = Open(noon, static player => player.Power = 3);
        game.Tap("level1");
        Assert.NotNull(Scene.Find<PowerSupplyPane>());
        Assert.Null(Scene.Find<EnterPKTaskPane>());
    }

    [Fact]
    public void Six_cards_serve_the_whole_ranking()
    {
        using var game = Open(noon);
        game.Tap("rankBtn");
        game.Step(1);
        var ranks = Scene.Find<PKTaskRankScroll>()!;
        Assert.Equal("未上榜", Scene.Find("myRankLabel")!.Get<Label>()!.Text);

        // The own row is known by its number, not by its name.
        ranks.setDatas([.. Enumerable.Range(1, 10).Select(place => new SortRP { PlayerId = place == 4 ? GM.playerId : place, PlayerName = place == 2 ? "我" : $"{place}", LevelMark = 100 - place })]);
        // Place 2 bears the name 我 and place 4 the player's number, so a search by name would
        // answer 2.
        Assert.Equal("我的排名：4", Scene.Find("myRankLabel")!.Get<Label>()!.Text);
        // Ten rows are shown by six cards, each of which takes a new index when it is scrolled out
        // of sight.
        Assert.Equal("0 1 2 3 4 5", Places());
        // Small steps, as a finger would make them; the last position reached is -660.
        for (var x = 0; x > -670; x -= 30) Scroll(x);
        Assert.Equal("4 5 6 7 8 9", Places());
        for (var x = -670; x <= 0; x += 30) Scroll(x);
        // The loop before ends at -10, since -670 is no multiple of 30, so the very beginning is
        // set by hand.
        Scroll(0);
        Assert.Equal("0 1 2 3 4 5", Places());

        void Scroll(int x)
        {
            ranks.Node.X = x;
            // The node is moved without a finger, so the handler of the scroll view is called
            // here.
            ranks.Get<ScrollView>()!.onPosisionMove!();
        }

        // Sorted, because reused cards need not lie in the scene in the order of their indexes.
        string Places() => string.Join(' ', ranks.Node.AllBelow<RankItem>().Select(static card => card.index).Order());
    }

    [Fact]
    public void A_pane_on_its_way_out_holds_nobody_up()
    {
        using var game = Open(noon);
        for (var i = 0; i < 2; i++)
        {
            game.Tap("rankBtn");
            game.Step(0.5f);
            Hand.Press(Key.Escape);
            // Too short for the pane to be gone, so the next tap meets it while it is still
            // leaving.
            game.Step(0.1f);
        }

        game.Tap("rankBtn");
        game.Step(2);
        Assert.True(Scene.Find<PKTaskRankPane>() is { IsOpen: true });
    }

    /// <summary>Beside what is drawn the tower closes; a window of the bar over it leaves it open.</summary>
    [Fact]
    public void The_bars_lead_out_of_the_tower_but_for_stamina()
    {
        using var game = Open(noon, static player => player.Power = 30);
        game.Tap("AddEnergy");
        game.Step(1);
        Assert.NotNull(Scene.Find<PowerSupplyPane>());
        Hand.Press(Key.Escape);
        game.Step(1);
        Assert.True(Tower.IsOpen);

        game.Tap("GoToKnight");
        game.Step(1);
        Assert.Null(Scene.Find<PKTaskView>());
        game.Tap("GoToMain");
        game.Step(1);
        game.Tap("BTN_PKTask");
        game.Step(1);
        Assert.Equal((0, 2, 3), Shown());
    }

    private static TestGame Open(DateTime date, Action<Client>? player = null)
    {
        var game = new TestGame(date: date, player: client =>
        {
            // Set before the test's own changes, which can therefore override it.
            client.MaxBattleLevel = 36;
            player?.Invoke(client);
        }).EnterMain();
        game.Tap("BTN_PKTask");
        // The butterfly is the sign that the ladder has been drawn, not merely that the view
        // exists.
        game.RunUntil(static () => Scene.Find("butterfly") is not null);
        game.Step(1);
        return game;
    }

    /// <summary>All records, here and on the server.</summary>
    private static string Road(TestGame game) => string.Join(' ', PkProxy.historyBattleLevelDic.Values.Concat(game.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!)
        .Select(static level => $"{level.LevelCode}:{level.BattleNum}:{level.MaxMark}:{level.MaxStar}"));

    /// <summary>Levels won, locked seals, and dark lamps.</summary>
    private static (int Won, int Locked, int Dark) Shown()
    {
        var pictures = Tower.Node.AllBelow<Sprite>();
        // Seals and lamps are counted by the name of their picture, wherever they hang below the
        // tower.
        return (Scene.Find("level1")!.Get<PKTaskLevelItem>()!.startLevel, pictures.Count(static one => one.sprite == "未激活关卡"), pictures.Count(static one => one.sprite == "potGray"));
    }

    private static void Begin(TestGame game, int floor)
    {
        game.Tap($"level{floor}");
        game.Step(1);
        game.Tap("startBtn");
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        // The goals lie over the board at the start and have to be closed before the battle goes
        // on.
        Scene.Find<PkTarget>()!.closePane();
        game.Step(1);
    }

    private static void Win(TestGame game, int floor)
    {
        Begin(game, floor);
        End(game);
    }

    private static void End(TestGame game)
    {
        // Every goal is set to zero so that the battle counts as won. The keys are copied first,
        // because the dictionary is written to within the loop.
        foreach (var goal in Page.battle!.Target.targetDic.Keys.ToArray()) Page.battle.Target.targetDic[goal] = 0;
        Page.Node.CallByName("EndOfBattle", true);
        // The pane can be open before it accepts the button, so the wait is for CanGoOn.
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        game.Tap("surebtn");
        game.RunUntil(static () => Scene.Find<PKTaskView>() is not null);
        game.Step(2);
    }
}
