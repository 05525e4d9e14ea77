/*
 * Deals, counts and pays the daily tasks kept in turn.Player.Tasks. Deal drops tasks of other days
 * and fills the list, other rules report progress through Count, and ClaimTask pays a finished
 * task and removes it. Progress is stored as "kind:number" in TaskCon, while the goal stays in the
 * table row.
 */
namespace Orvane.World;

/// <summary>Three tasks a day.</summary>
internal static class DailyTasks
{
    private const int ADay = 3;

    /// <summary>Whoever has passed this level can go on dates.</summary>
    private const int LevelBeforeDates = 10;

    public static void Deal(Turn turn)
    {
        var known = turn.Player.Tasks ?? [];
        var tasks = turn.Player.Tasks = known.FindAll(task => Times.Read(task.CreateTime).Date == turn.Now.Date);
        // Finished tasks that were never claimed are paid by mail, as they have just left the
        // list.
        var earned = Amount.Sum(known.Except(tasks).Where(static task => task.Finished == 1).SelectMany(task => Amount.List(RewardOf(turn, task))));
        if (earned.Length > 0) Mail.Send(turn, "忘在桌上的", "你把事情做完就走了，谢礼还搁在桌上。\n给你包好了，一样没少。\n　　灯婆婆", earned);

        var rows = turn.Tables.All.Conf_tasks!.Where(row => row.Flag == 1 && CanBeDone(row) && !tasks.Exists(task => task.TaskCode == row.Task_code)).ToList();
        while (tasks.Count < ADay && rows.Count > 0)
        {
            var row = turn.Dice.Pick(rows, static row => row.Rate);
            // A row leaves the choice once picked, so no task is dealt twice; with too few rows
            // the day has fewer tasks.
            rows.Remove(row);
            tasks.Add(new TaskProperty { Id = turn.Me.NewId(), TaskCode = row.Task_code, TaskCon = $"{row.Task_con!.Split(':')[0]}:0", CreateTime = turn.Now.Text() });
        }

        bool CanBeDone(RuleConf_task row) => turn.Player.MaxBattleLevel >= LevelBeforeDates || row.Task_con!.Split(':')[0] is not ("appointment_move" or "knight_intimacy_up");
    }

    public static string RewardOf(Turn turn, TaskProperty task) => turn.Tables.All.Conf_tasks!.Find(row => row.Task_code == task.TaskCode)?.Task_reward ?? "";

    /// <summary>Adds to the tasks of a kind, at most up to their goals.</summary>
    public static void Count(Turn turn, string kind, int count)
    {
        if (count <= 0) return;

        foreach (var task in turn.Player.Tasks!)
        {
            var row = turn.Tables.All.Conf_tasks!.Find(row => row.Task_code == task.TaskCode);
            // A task whose row is gone, or whose condition is not exactly "kind:goal", is passed
            // over.
            if (task.Finished == 1 || row?.Task_con!.Split(':') is not [var wanted, var goal] || wanted != kind) continue;

            // Added as long so that a huge count cannot overflow. With 3 reached, 5 added and a
            // goal of 6, the result is 6 and the task is finished.
            var reached = Math.Min(int.Parse(task.TaskCon!.Split(':')[1]) + (long)count, int.Parse(goal));
            task.TaskCon = $"{kind}:{reached}";
            task.Finished = reached >= int.Parse(goal) ? 1 : 0;
            turn.Push(Commands.TASK_UPDATE, task);
        }
    }
}

/// <summary>Takes the reward of a finished task.</summary>
internal sealed class ClaimTask : Rule<TaskRQ>
{
    protected override Answer Play(TaskRQ request, Turn turn)
    {
        Turn.Require(request.Type == TaskRQ.Claim, Refused.WrongData);
        // Claimed tasks leave the list, so an unknown Id is answered as already taken.
        var task = turn.Player.Tasks!.Find(task => task.Id == request.Id) ?? throw new Refusal(Refused.AlreadyTaken);
        Turn.Require(task.Finished == 1, Refused.NotReached);
        turn.Player.Tasks.Remove(task);
        var reward = DailyTasks.RewardOf(turn, task);
        turn.Give(reward);
        return Answer.Of(reward);
    }
}
