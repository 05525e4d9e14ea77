/*
 * Lists the daily tasks, one TaskItem for each, and keeps the rows in step with the player's data.
 * taskItems runs from top to bottom, with spare rows behind those in use. setItems lays everything
 * out afresh; Draw does so only if the ids differ, and otherwise refills the rows where they are.
 * A claimed row calls updateItemsPos, which moves it to the end as a spare.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the daily tasks.</summary>
public sealed class TaskCommand() : ModuleCommand<TaskView, TaskProxy>(static view => new Mediator("TaskMediator", view))
{
    protected override void Prepare(TaskProxy proxy) => proxy.init();
}

/// <summary>Tonight's page: what is to be done today, how far it has come, and what it brings.</summary>
public sealed class TaskView : BaseView
{
    public const string NAME = "TaskView";

    private const int FirstRow = 51;
    private const int Pitch = 167;
    private const int Aside = -880;
    private const int Top = 410;
    private const int Bottom = -420;
    private const float SlideTime = 0.5f;

    private readonly List<TaskItem> taskItems = [];

    [Child("item")] private TaskItem template = null!;

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        // The template is itself the first row, so it is added before setItems counts how many
        // copies are needed.
        taskItems.Add(template);
        setItems();
    }

    public override void Open()
    {
        base.Open();
        setItems();
    }

    public override void Draw()
    {
        // Rows that close up after a reward are not disturbed.
        if (!Tasks.Select(static task => task.Id).SequenceEqual(taskItems.Where(static item => item.info is not null).Select(static item => item.info!.Id))) setItems();
        else for (var i = 0; i < Tasks.Count; i++) taskItems[i].setInfo(Tasks[i], i);
    }

    public void setItems()
    {
        Log.Info($"{Tasks.Count} tasks");
        while (taskItems.Count < Tasks.Count) AddItem();
        for (var i = 0; i < taskItems.Count; i++)
        {
            if (i < Tasks.Count) taskItems[i].setInfo(Tasks[i], i);
            else taskItems[i].Clear();
            taskItems[i].Node.Position = i < Tasks.Count ? PlaceOf(i) : new Vector3(Aside, 0, 0);
            // A claimed row has shrunk to no height and needs its full size to be used again.
            taskItems[i].Node.Scale = Vector3.One;
        }
    }

    /// <summary>The row at this place is done with: those below it move up.</summary>
    public void updateItemsPos(int place)
    {
        var done = taskItems[place];
        done.Clear();
        taskItems.RemoveAt(place);
        taskItems.Add(done);
        // The last row is the one just done and is left out. With place 1 of four, the order
        // becomes 0, 2, 3, 1, and the middle two get the indexes 1 and 2, which their own claims
        // will use.
        for (var i = place; i < taskItems.Count - 1; i++)
        {
            taskItems[i].index = i;
            Tween.Position(taskItems[i].Node, PlaceOf(i), SlideTime).With(Ease.OutQuad).Play();
        }
    }

    public void closePane() => Close();

    protected override void Created() => Register(NAME);

    protected override bool IsBeside(float height) => height is > Top or < Bottom;

    /// <summary>
    /// Read anew at each use; without player data it is an empty list.
    /// </summary>
    private static List<TaskProperty> Tasks => GameManager.GetPlayerData()?.Tasks ?? [];

    /// <summary>
    /// The rows stand at y = 51, -116, -283 and so on downwards.
    /// </summary>
    private static Vector3 PlaceOf(int place) => new(0, FirstRow - (Pitch * place), 0);

    private void AddItem()
    {
        var copy = template.Node.Copy();
        ViewUtil.AddChild(Node, copy, Aside, 0, 0);
        taskItems.Add(copy.Get<TaskItem>()!);
    }
}
