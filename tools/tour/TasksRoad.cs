/*
 * Shows the task page in its states, with the Busy guest's three tasks. Walk tries an unfinished
 * task, claims the finished one, follows the way button of a row to the map, then empties the list
 * and opens the page again. Open, Row and Claim find things by place, so the order of the rows
 * matters.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>Tonight's tasks: open, done, taken, and the way to where one is done.</summary>
internal static class TasksRoad
{
    /// <summary>She has done one thing today, and half of two others.</summary>
    public static Guest Busy { get; } = new(static player => (player.MaxBattleLevel, player.Tasks) = (8, [Today(1, "Task001", 200), Today(2, "Task004", 1), Today(3, "Task006", 14)]), "SKBoy001");

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Wait(1);
        traveller.Stop("home");
        Open(traveller);
        traveller.Stop("open");
        Claim(traveller, 1);
        traveller.Wait(0.5f);
        traveller.Stop("not-yet");
        traveller.Wait(2);
        Claim(traveller, 0);
        traveller.Film("claimed", 3, 0.15f);
        traveller.Until("the reward", static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        traveller.Stop("reward");
        traveller.Back();
        traveller.Wait(0.6f);
        traveller.Stop("taken");
        // The row is looked up again, so this is whichever task stands at place 0 after the claim.
        traveller.TapAt(Hand.MiddleOf(Row(0).Node.Child("way")!));
        traveller.Wait(0.25f);
        traveller.Stop("on-the-way");
        traveller.Until("the map", static () => Scene.Find<AdventureView>() is { IsOpen: true });
        traveller.Wait(1.5f);
        traveller.Stop("there");
        traveller.Back();
        traveller.Wait(1.5f);

        // Empties the game's own list in place, before the page is opened, without finishing the
        // tasks.
        GameManager.GetPlayerData()!.Tasks!.Clear();
        Open(traveller);
        traveller.Stop("all-done");
        traveller.Back();
        traveller.Wait(1);
        traveller.Stop("home-again");
    }

    /// <summary>
    /// Progress is written as a colon and the count, so 200 gives :200. Only Task001 is marked
    /// finished.
    /// </summary>
    private static TaskProperty Today(int id, string code, int reached) =>
        new() { Id = id, TaskCode = code, TaskCon = $":{reached}", Finished = code == "Task001" ? 1 : 0, CreateTime = $"{Clock.Now:yyyy-MM-dd HH:mm:ss}" };

    private static void Open(Traveller traveller)
    {
        traveller.Tap("BTN_Task");
        traveller.Until("the tasks", static () => Scene.Find<TaskView>() is { IsOpen: true });
        traveller.Wait(0.6f);
    }

    /// <summary>
    /// Rows without info are passed over; Single throws unless exactly one row has that place.
    /// </summary>
    private static TaskItem Row(int place) => Scene.All<TaskItem>().Single(row => row.index == place && row.info is not null);

    private static void Claim(Traveller traveller, int place) => traveller.TapAt(Hand.MiddleOf(Row(place).Node.Child("getAwardBtn")!));
}
