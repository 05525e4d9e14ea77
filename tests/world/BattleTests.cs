/*
 * Fights battles over a Caller and checks what the world pays, keeps and refuses. PlayedBattle
 * carries one battle: Start begins it, ReachGoal tells of the goal, and End sends the result and
 * returns the reward, or "!" with a message when it is refused. What the player owns is read from
 * caller.Player, which a logon replaces and pushed changes update. Later tests climb the tower,
 * whose floors come from ActivityBattleRQ.Load and which begins anew at a fixed hour.
 */
namespace Orvane.World.Tests;

public sealed class BattleTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_same_victory_pays_once_and_a_later_one_less()
    {
        var caller = world.Player();
        // The goal is told twice here and the end twice below, yet the gold rises only once, from
        // 1000 to 1230.
        var battle = new PlayedBattle(caller, world, 1).Start().ReachGoal().ReachGoal();

        var reward = battle.End();
        // The stones may be of fire or of soil; the replacement makes both outcomes read alike.
        Assert.Equal("gold:230;fire_stone:3", reward.Replace("soil", "fire", StringComparison.Ordinal));
        Assert.Equal((1230, 1), (caller.Player.Gold, caller.Player.MaxBattleLevel));

        // A repeated report gets the same answer as the first, so a client that missed it can ask
        // again, but it moves no gold.
        Assert.Equal(reward, battle.End());
        Assert.Equal(1230, caller.Player.Gold);
        Assert.StartsWith("gold:80", PlayedBattle.Win(caller, world, 1));
        // Two victories in one level share one row: BattleNum counts them, while mark and stars
        // keep the best.
        var level = Assert.Single(caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!);
        Assert.Equal(("1", 2, 6000, 3), (level.LevelCode, level.BattleNum, level.MaxMark, level.MaxStar));
    }

    [Fact]
    public void A_battle_whose_start_was_not_heard_is_paid_for_once()
    {
        var caller = world.Player();
        var stamina = caller.Player.Power;
        var battle = new PlayedBattle(caller, world, 1).Start();
        var (code, left) = (battle.Code, caller.Player.Power);
        Assert.True(left < stamina);

        // A new line stands for a client that never heard the reply to its start.
        caller.Connect();
        caller.Enter();
        // Start runs before Power is read, since a tuple is filled from left to right. The same
        // code comes back and no more stamina is gone.
        Assert.Equal((code, left), (battle.Start().Code, caller.Player.Power));

    }

    /// <summary>
    /// A game that does not name itself may play up to level 60. Level 61 opens for one that says
    /// "Orvane/2" at its login.
    /// </summary>
    [Theory]
    [InlineData("", 60, true)]
    [InlineData("", 61, false)]
    [InlineData("Orvane/2", 61, true)]
    public void A_game_from_before_level_61_is_told_so_before_it_pays(string game, int level, bool begins)
    {
        // A world of its own, built on the full assets instead of the field's default ones.
        using var whole = new TestWorld(assets: Content.FindAssets());
        using var caller = whole.Player("小兰", static player => player.MaxBattleLevel = 60);
        var (account, key) = whole.Host.KeyOf("小兰");
        // The name of the game is told only in this header. Later requests carry just the token,
        // the second field of the answer, so the caller must take the new token before it enters.
        using var login = new HttpRequestMessage(HttpMethod.Get, $"/Login.aspx?username={account}&pwd={key}&sign=&opendev=apple");
        if (game.Length > 0) login.Headers.Add("User-Agent", game);
        caller.Token = whole.Send(login).Text.Split(',')[1];
        caller.Enter();
        var stamina = caller.Player.Power;

        // Tried twice, because the letter counted below must come once and not with each refusal.
        for (var tries = 0; tries < 2; tries++) Assert.Equal(begins, caller.Ask(new BattleRQ { Type = BattleRQ.Start, BattleCode = $"{level}" }).Success);
        // A fresh logon, so that the stamina compared next is what the world has stored.
        caller.Enter();
        Assert.Equal(begins, caller.Player.Power < stamina);
        Assert.Equal(begins ? 0 : 1, caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Count(static mail => mail.Title == "更新游戏再往前走"));
    }

    /// <summary>
    /// Signs that the client knows of its battle. After any of them a new start is a new battle,
    /// whereas a start that may not have been heard only repeats the old one.
    /// </summary>
    public static TheoryData<string, bool, Action<PlayedBattle>> Begun => new()
    {
        { "it is known", true, static _ => { } },
        { "a goal was reached", false, static battle => battle.ReachGoal() },
        { "a prop was used", false, static battle => battle.Use(LevelItems.Hammer) },
        { "moves were bought", false, static battle => battle.BuyMoves() },
    };

    [Theory]
    [MemberData(nameof(Begun))]
    public void Beginning_again_costs_as_much_as_beginning(string what, bool isKnown, Action<PlayedBattle> play)
    {
        var caller = world.Player("小兰", static player => player.MaxBattleLevel = 30);
        // A floor of today's tower, because the loop plays the same level on the road and in the
        // tower.
        var level = int.Parse(caller.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load })!.Level!.Split(',')[0]);
        foreach (var inTower in new[] { false, true })
        {
            // Read anew in each round, so the price paid on the road does not count in the tower.
            var stamina = caller.Player.Power;
            var battle = new PlayedBattle(caller, world, level, inTower).Start();
            var (code, price) = (battle.Code, stamina - caller.Player.Power);
            play(battle);

            // The label stands on both sides only so that a failure names its case.
            Assert.NotEqual((what, code), (what, battle.Start(isKnown).Code));
            // With a price of 5, say, 10 must be gone after both starts.
            Assert.Equal((what, 2 * price), (what, stamina - caller.Player.Power));
        }
    }

    [Fact]
    public void A_report_does_only_what_can_be_done_on_a_board()
    {
        var kinds = new[] { "level_clear", "power_cost", "item_hammer_cost" };
        var caller = world.Player("小兰", player => player.Tasks = Tasks(kinds));
        var battle = new PlayedBattle(caller, world, 1).Start();
        // Asked after the start, so whatever beginning a battle adds to a task is already in it.
        var before = Told();

        // The goal has no answer to wait for, so it goes over the same line as the report.
        battle.ReachGoal().End(deeds: "level_clear:10;power_cost:64;item_hammer_cost:1;level_clear:10");

        // Of the four deeds only level_clear counts, and only once although it is listed twice.
        // Stamina and hammers claimed in the report leave their tasks as they were.
        Assert.Equal(["level_clear:10", .. before[1..]], Told());

        // One task of each kind with nothing done yet. Its code is that of the first row in the
        // rules whose condition begins with the kind, so Find must hit for each name.
        List<TaskProperty> Tasks(string[] kinds) => [.. kinds.Select((kind, i) => new TaskProperty
        {
            Id = i + 1,
            TaskCode = SmallContent.Rules().Conf_tasks!.Find(row => row.Task_con!.StartsWith(kind, StringComparison.Ordinal))!.Task_code,
            TaskCon = $"{kind}:0",
            CreateTime = world.Now.ToString("yyyy-MM-dd HH:mm:ss"),
        })];

        // Signs on again, since the tasks are taken from the player that a logon brings.
        string[] Told()
        {
            caller.Connect();
            return [.. caller.Enter().Player.Tasks!.Select(static task => task.TaskCon!)];
        }
    }

    [Fact]
    public void A_defeat_keeps_the_best_score_but_neither_stars_nor_level()
    {
        var caller = world.Player();

        Assert.Equal("gold:20", new PlayedBattle(caller, world, 1).Start().End(score: 4000, stars: 0, passed: false));

        var level = Assert.Single(caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!);
        // The lost battle is in the history with its 4000 points, but the player is still before
        // level 1.
        Assert.Equal((4000, 0, 0), (level.MaxMark, level.MaxStar, caller.Player.MaxBattleLevel));
    }

    /// <summary>
    /// Results that are wrong in one respect each, such as 21 moves where the level has 20. There
    /// are two bounds on the score: 20,000,000 is too much for one move, and 4,000,000 is too much
    /// even over 20 moves, at 200,000 each.
    /// </summary>
    public static TheoryData<string, Func<PlayedBattle, string>> Forgeries => new()
    {
        { "more moves than there are", static battle => battle.ReachGoal().End(moves: 21) },
        { "stars that the score does not give", static battle => battle.ReachGoal().End(score: 1000, stars: 3) },
        { "stars of a lost battle", static battle => battle.End(score: 6000, stars: 3, passed: false) },
        { "a score that no move can bring", static battle => battle.ReachGoal().End(score: 20_000_000, moves: 1) },
        { "a score that no battle can bring", static battle => battle.ReachGoal().End(score: 4_000_000, moves: 20) },
        { "a negative score", static battle => battle.ReachGoal().End(score: -5, stars: 0) },
        { "a goal that was not reached", static battle => battle.End() },
        { "another goal than the level's", static battle => battle.ReachGoal("m6:1").End() },
        { "the result of another battle", static battle => battle.ReachGoal().Report("ABCDEFGHIJKL,1,10,5,6000,3,level_clear:1,1,") },
        { "half a result", static battle => battle.ReachGoal().Report($"{battle.Code},1,10") },
        { "deeds that are none", static battle => battle.ReachGoal().End(deeds: "level_clear") },
    };

    [Theory]
    [MemberData(nameof(Forgeries))]
    public void What_cannot_have_happened_is_refused(string what, Func<PlayedBattle, string> play)
    {
        var caller = world.Player();

        // The client takes back by itself what it has shown in advance.
        Assert.Equal((what, "!没有听清，请再试一次"), (what, play(new PlayedBattle(caller, world, 1).Start())));
        // A refusal leaves the player as she began, with 1000 gold and no level, and writes no
        // history.
        Assert.Equal((0, 1000), (caller.Player.MaxBattleLevel, caller.Player.Gold));
        Assert.Empty(caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!);
    }

    [Fact]
    public void Five_more_moves_count_and_props_are_used_up()
    {
        var caller = world.Player();
        var battle = new PlayedBattle(caller, world, 1).Start().ReachGoal();
        caller.Do(new BuyMoveTimesRQ()).Do(new LevelItemUseRQ { Type = LevelItems.Hammer, BattleCode = battle.Code });

        // Pushes are cleared for each request, so this is what came before the reply to the hammer
        // and not to the moves.
        Assert.Equal("102", caller.PushCodes);
        Assert.Equal((50, 2), (caller.Player.Money, caller.Player.ItemHammer));
        // The level's own 20 moves and the five bought.
        Assert.NotEqual("", battle.End(moves: 25));
        // Two hammers are left, so it is the finished battle that forbids this one.
        Assert.False(caller.Ask(new LevelItemUseRQ { Type = LevelItems.Hammer, BattleCode = battle.Code }).Success);
    }

    [Fact]
    public void A_battle_outlives_the_world_that_it_began_in()
    {
        var caller = world.Player();
        var battle = new PlayedBattle(caller, world, 1).Start().ReachGoal();
        // The goal gets no answer. Waiting for the reply to this later request on the same line
        // makes sure that the world has dealt with the goal before it stops.
        caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History });

        world.Restart();
        // The old line ended with the old world. Connect asks for the port again, as it may have
        // changed.
        caller.Connect();
        caller.Enter();

        Assert.NotEqual("", battle.End());
    }

    [Fact]
    public void The_tower_is_climbed_in_order_once_a_day()
    {
        var caller = world.Player("小兰", static player => player.MaxBattleLevel = 30);
        var ladder = Load();
        Assert.Equal([2, 3, 4, 5], ladder.Knights!.Select(knight => SmallContent.Rules().Conf_knights!.Find(row => row.Knight_code == knight.Code)!.Diagrams_type));
        var levels = ladder.Level!.Split(',').Select(int.Parse).ToArray();
        // The second floor is closed until the first is won.
        Assert.False(caller.Ask(new ActivityBattleRQ { Type = ActivityBattleRQ.Start, BattleCode = $"{levels[1]}" }).Success);

        // Plays one floor, counted from 0, to a victory or to a defeat without points.
        string Climb(int floor, bool wins = true)
        {
            var battle = new PlayedBattle(caller, world, levels[floor], inTower: true).Start();
            return wins ? battle.ReachGoal().End() : battle.End(score: 0, stars: 0, passed: false);
        }

        Climb(0);
        Climb(1, wins: false);
        // The defeat on the second floor also took away the first, so the climb below begins at
        // floor 0 again.
        Assert.Equal((0, 0), (Load().StartLevel, Load().AllOk));

        Climb(0);
        Climb(1);
        // The third victory in a row completes the tower and adds its award to the level's own.
        Assert.EndsWith("brand:10;money:100", Climb(2));
        Assert.Equal((3, 1, "3 3 3"), (Load().StartLevel, Load().AllOk, string.Join(' ', Load().Stars!)));
        // A floor may be played again after that, but the award is not given twice.
        Assert.DoesNotContain("brand", Climb(1), StringComparison.Ordinal);
        Assert.Equal("小兰", caller.Ask<List<SortRP>>(new ActivityBattleRQ { Type = ActivityBattleRQ.Ranks })!.Find(row => row.PlayerId == caller.Player.PlayerId)!.PlayerName);

        // One minute short of eighteen hours after the start the tower is still done; at eighteen
        // it begins anew.
        world.Pass(new TimeSpan(17, 59, 0));
        Assert.Equal(1, Load().AllOk);
        world.Pass(new TimeSpan(0, 1, 0));
        Assert.Equal(0, Load().AllOk);

        ActivityLevelRP Load() => caller.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load })!;
    }

    /// <summary>Begun before six, lost and heard of again after six.</summary>
    [Fact]
    public void A_tower_battle_counts_for_the_day_it_was_begun_in()
    {
        var caller = world.Player("小兰", static player => player.MaxBattleLevel = 30);
        // Five minutes before the tower's day turns. The levels read next belong to the old day.
        world.Pass(new TimeSpan(17, 55, 0));
        var levels = Load().Level!.Split(',').Select(int.Parse).ToArray();
        foreach (var level in levels[..2]) Win(level);
        // Begun and its goal told before the turn; only the end is still to come.
        var last = new PlayedBattle(caller, world, levels[2], inTower: true).Start().ReachGoal();

        // Now five minutes past the turn, so Load already shows an empty ladder.
        world.Pass(TimeSpan.FromMinutes(10));
        Assert.Equal((0, "0 0 0"), (Load().StartLevel, string.Join(' ', Load().Stars!)));
        // The end is reckoned to the old ladder, where it is the third victory, and so brings that
        // day's award.
        Assert.EndsWith("brand:10;money:100", last.End());
        // Today's ladder must show no trace of it, neither stars nor marks.
        Assert.Equal((0, "0 0 0", "0 0 0"), (Load().StartLevel, string.Join(' ', Load().Stars!), string.Join(' ', Load().Marks!)));

        // Today has its own awards.
        Assert.EndsWith("brand:10;money:100", Array.ConvertAll(Load().Level!.Split(','), level => Win(int.Parse(level)))[^1]);

        string Win(int level) => new PlayedBattle(caller, world, level, inTower: true).Start().ReachGoal().End();

        ActivityLevelRP Load() => caller.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load })!;
    }
}
