namespace Orvane.World;

/// <summary>Three tasks a day.</summary>
internal static class DailyTasks
{
    private const int ADay = 3;

    public static void Deal(Turn turn)
    {
        var rows = turn.Tables.All.Conf_tasks!.Where(static row => row.Flag == 1).ToList();
        var tasks = turn.Player.Tasks = [];
        while (tasks.Count < ADay && rows.Count > 0)
        {
            var row = Draw(turn.Dice, rows);
            rows.Remove(row);
            tasks.Add(new TaskProperty { Id = turn.Me.NewId(), TaskCode = row.Task_code, TaskCon = $"{row.Task_con!.Split(':')[0]}:0", CreateTime = turn.Now.Text() });
        }
    }

    /// <summary>Adds to the tasks of a kind, at most up to their goals.</summary>
    public static void Count(Turn turn, string kind, int count)
    {
        if (count <= 0) return;

        foreach (var task in turn.Player.Tasks!)
        {
            var row = turn.Tables.All.Conf_tasks!.Find(row => row.Task_code == task.TaskCode);
            if (task.Finished == 1 || row?.Task_con!.Split(':') is not [var wanted, var goal] || wanted != kind) continue;

            var reached = Math.Min(int.Parse(task.TaskCon!.Split(':')[1]) + (long)count, int.Parse(goal));
            task.TaskCon = $"{kind}:{reached}";
            task.Finished = reached >= int.Parse(goal) ? 1 : 0;
            turn.Push(Commands.TASK_UPDATE, task);
        }
    }

    private static RuleConf_task Draw(Random dice, List<RuleConf_task> rows)
    {
        var drawn = dice.Next(rows.Sum(static row => Math.Max(1, row.Rate)));
        return rows.First(row => (drawn -= Math.Max(1, row.Rate)) < 0);
    }
}
