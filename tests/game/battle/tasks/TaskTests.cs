/*
 * Runs the page of today's tasks against a simulated world that counts progress and pays rewards.
 * Open and OpenTasks start a game with chosen tasks and wait until the page is ready; Today builds
 * a task, Row finds its line on the page and Claim taps its button. Claims are answered over later
 * steps, so a test has to run the game on before it looks at gold, tasks or panes. One test leaves
 * the page out and compares the progress of twelve tasks with what was really done.
 */
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Whole;
using Orvane.World;

namespace Orvane.Game.Tests.Today;

/// <summary>Today's tasks with the real world behind them.</summary>
public sealed class TaskTests
{
    [Fact]
    public void A_reward_is_taken_once_and_the_next_row_moves_up()
    {
        using var game = Open(Today(1, "Task001", isDone: true), Today(2, "Task004"), Today(3, "Task003", isDone: true));
        var gold = game.Player.Gold;
        Claim(game, "Task004");
        Assert.Equal("任务尚未完成哦", game.LastBubble);

        // The world now turns down task requests with this text until null lifts it. A refused
        // claim must leave the row claimable, which the next one proves.
        game.World.Refuse<TaskRQ>("等一下");
        Claim(game, "Task001");
        game.RunUntil(() => game.LastBubble == "等一下");
        game.World.Refuse<TaskRQ>(null);
        Claim(game, "Task001");
        // Tapped twice before any answer: gold may rise by 300 only once.
        Claim(game, "Task001");
        game.RunUntil(static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        Assert.Equal(gold + 300, game.Player.Gold);
        game.Step(0.5f);

        // The tap that closes the reward lies outside the page and leaves it open.
        Hand.Down(new System.Numerics.Vector2(Screen.Width / 2f, Screen.Height - 20));
        game.Step();
        Hand.Up();
        game.Step(1);
        Assert.True(Scene.Find<TaskView>() is { IsOpen: true });
        Assert.Null(Scene.Find<AlertItemsPane>());
        // With Task001 gone, the unfinished task takes the top place and Task003 the one 167 below
        // it.
        Assert.Equal([("Task004", 51f), ("Task003", -116f)], game.Player.Tasks!.ConvertAll(static task => (task.TaskCode!, Row(task.TaskCode!).Node.Y)));

        Claim(game, "Task003");
        game.RunUntil(static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        Hand.Press(Key.Escape);
        game.Step(1);
        // Both rewards together: 300 for Task001 and 250 for Task003.
        Assert.Equal(gold + 550, game.Player.Gold);
        // Task004 is still there but unfinished, so nothing is left to claim and the mark on the
        // button goes out.
        Assert.False(Scene.Find<MainUI>()!.BTN_Task.Node.Child("Tip")!.Active);
    }

    /// <summary>What only gives may be tapped in any rhythm: each reward is taken and put away.</summary>
    [Fact]
    public void Rewards_are_taken_one_after_the_other_by_a_finger_that_taps_on()
    {
        using var game = Open(Today(1, "Task001", isDone: true), Today(2, "Task003", isDone: true), Today(3, "Task004", isDone: true), Today(4, "Task005", isDone: true));
        // Taken once, from the first row. The finger never moves, because each next row slides up
        // under it.
        var place = Hand.MiddleOf(Row("Task001").Node.Child("getAwardBtn")!);
        // Four rewards need a tap to take and a tap to put away, eight in all, which leaves four
        // that may have no effect.
        for (var tap = 0; tap < 12; tap++)
        {
            Hand.Down(place);
            game.Step();
            Hand.Up();
            game.Step(0.45f);
        }

        Assert.Empty(game.Player.Tasks!);
    }

    [Fact]
    public void What_she_does_all_day_counts()
    {
        using var game = new TestGame(player: static player =>
        {
            player.MaxBattleLevel = 2;
            player.Tasks = [.. Enumerable.Range(1, 12).Select(static i => Today(i, $"Task{i:000}"))];
        }, knights: "SKBoy001").EnterMain();
        var battle = game.StartLevel(3);
        // The fixed seed keeps the choice of moves the same from run to run.
        var player = new BoardPlayer(battle, new Random(5));
        while (!battle.IsWon)
        {
            game.Link(player.Best());
            game.RunUntil(() => battle.Board.canClickHandler || battle.IsWon, 60);
        }

        game.RunUntil(static () => Scene.Find<PkWinPane>() is not null, 60);
        game.Step(3);
        // The battle reports its deeds as "kind:count" pairs joined by ";". They become the
        // expected progress, to which the deeds outside the battle are added below.
        var expected = battle.Statistic.getTaskInfoStr().Split(';').Select(static deed => deed.Split(':')).ToDictionary(static deed => deed[0], static deed => int.Parse(deed[1]));
        // A count of 0 would also match a task that was never advanced, so the battle must really
        // have brought some of each.
        Assert.All(new[] { "level_clear", "level_light_clear", "gen_skill_ball", "kill_enemy" }, kind => Assert.True(expected[kind] > 0, kind));

        game.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board });
        // Read after the board has been asked for and before the first move, as the base for the
        // gain in closeness.
        var closeness = game.Player.Knights![0].IntimacyExp;
        // Each answer carries the total closeness, so every round overwrites the value and the
        // last holds the gain of all eight moves.
        for (var i = 0; i < 8; i++)
            expected["knight_intimacy_up"] = game.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll })!.IntimacyExp - closeness;
        expected["appointment_move"] = 8;
        // The list counts from 0, so index 2 is the level 3 played above.
        expected["power_cost"] = int.Parse(UUPack.RuleData!.Conf_road_levels![2].Cost_strength!);

        Assert.All(game.Player.Tasks!, task =>
        {
            var goal = UUPack.RuleData.Conf_tasks!.Find(row => row.Task_code == task.TaskCode)!.Task_con!.Split(':');
            // Progress stops at the goal: after 8 moves a goal of 5 reads 5 and one of 10 reads 8.
            // A task of a kind that has no entry in the expected counts fails at the lookup.
            Assert.Equal((goal[0], Math.Min(expected[goal[0]], int.Parse(goal[1]))), (goal[0], int.Parse(task.TaskCon!.Split(':')[1])));
        });
    }

    [Theory]
    [InlineData(280, false)]
    [InlineData(WorldSettings.LastGuideStep, true)]
    public void A_task_leads_to_no_page_that_is_still_locked(int guideStep, bool isOpen)
    {
        // Both cases have passed 8 levels, so only the guide step decides whether the page is
        // locked.
        using var game = OpenTasks(new TestGame(guideStep: guideStep, player: static player => (player.MaxBattleLevel, player.Tasks) = (8, [Today(1, "Task002")]), knights: "SKBoy001"));
        Row("Task002").Node.Child<Button>("way")!.Click();
        game.Step(2);

        Assert.Equal(isOpen, Scene.Find<DatePage>() is not null);
        // An open way replaces the task page; a locked one leaves it standing and only explains
        // itself in a bubble.
        Assert.Equal(isOpen, Scene.Find<TaskView>() is null);
        if (!isOpen) Assert.Equal("通过第10关后解锁", game.LastBubble);
    }

    private static TestGame Open(params List<TaskProperty> tasks) => OpenTasks(new TestGame(player: player => player.Tasks = tasks));

    /// <summary>
    /// Hands back the game it was given, which the caller has to dispose. The extra half second
    /// lets the page settle before it is tapped.
    /// </summary>
    private static TestGame OpenTasks(TestGame game)
    {
        game.EnterMain();
        GM.facade.Send(Notices.OpenModule, MVCConst.TASK);
        game.RunUntil(static () => Scene.Find<TaskView>() is { IsOpen: true });
        game.Step(0.5f);
        return game;
    }

    /// <summary>
    /// Progress starts at 0. The creation time comes from the date in RunOptions, so that the task
    /// belongs to the day of the run.
    /// </summary>
    private static TaskProperty Today(int id, string code, bool isDone = false) =>
        new() { Id = id, TaskCode = code, TaskCon = ":0", Finished = isDone ? 1 : 0, CreateTime = $"{new RunOptions().Date:yyyy-MM-dd HH:mm:ss}" };

    /// <summary>
    /// Throws unless exactly one row shows the code, so the codes within a test must differ.
    /// </summary>
    private static TaskItem Row(string code) => Scene.All<TaskItem>().Single(row => row.info?.TaskCode == code);

    private static void Claim(TestGame game, string code) => game.Tap(Row(code).Node.Child("getAwardBtn")!);
}
