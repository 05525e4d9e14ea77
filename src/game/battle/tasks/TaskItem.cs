/*
 * Shows one daily task as a row with its progress and rewards, and acts on its two buttons.
 * setInfo fills the row and may be called again with another task, but needs TaskProxy's table to
 * be filled. Claim asks for the reward and changes the list only when the answer comes; the
 * TaskView above then closes the gap at this row's index. GoThere leaves for the page that setInfo
 * chose. While info is null the row is spare.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>One task of the day, with its way to where it is done.</summary>
public sealed class TaskItem : Script
{
    private const int FirstCell = -230;
    private const int Pitch = 215;
    private const int CellY = -13;
    private const int Aside = -800;
    private const float ShrinkTime = 0.5f;

    [Child("kind")] private PictureWidget kindPicture = null!;
    [Child("Label")] private Label titleLabel = null!;
    [Child("numLabel")] private Label numLabel = null!;
    [Child("process/processLine")] private Sprite processSp = null!;
    [Child("icon")] private AwardItem firstIcon = null!;
    [Child("getAwardBtn")] private Button getAwardBtn = null!;
    [Child("way")] private Button way = null!;

    private string page = Pages.Adventure;

    [NotCopied]
    public TaskProperty? info { get; private set; }

    /// <summary>Its place among the rows.</summary>
    public int index { get; set; }

    public bool Finished { get; private set; }

    /// <summary>
    /// Searched anew at each call and with hidden ones included, so an icon just added in
    /// ShowRewards is counted at once.
    /// </summary>
    public List<AwardItem> icons => Node.AllBelow<AwardItem>(hidden: true);

    private TaskView View => Node.Above<TaskView>()!;

    public void setInfo(TaskProperty info, int index)
    {
        (this.info, this.index) = (info, index);
        Finished = info.Finished == 1;
        var row = TaskProxy.TaskInfoDic[info.TaskCode!];
        // The goal comes from the table, the count from the player's task: "power_cost:30" and
        // "power_cost:12" show as "12/30".
        var ((kind, goal), (_, count)) = (Read(row.Task_con), Read(info.TaskCon));
        titleLabel.Text = row.Task_desc ?? "";
        kindPicture.Picture = GM.asset.getTexture(kind, "task");
        numLabel.Text = $"{count}/{goal}";
        // A goal of zero, which an unreadable text gives too, fills the bar instead of dividing by
        // it.
        processSp.FillAmount = goal > 0 ? (float)count / goal : 1;
        page = TaskProxy.PageFor(kind);
        way.Node.Active = !Finished;
        getAwardBtn.Get<Sprite>()!.sprite = Finished ? "small-gold" : "small-off";
        ShowRewards((row.Task_reward ?? "").EXP_DecryptNeed2NeedVOs());
    }

    /// <summary>It shows no task any more.</summary>
    public void Clear() => info = null;

    protected override void Created()
    {
        getAwardBtn.onClick.Set(Claim);
        way.onClick.Set(GoThere);
    }

    /// <summary>
    /// Exactly one colon and a whole number are needed. Null, "a" or "a:1:2" give an empty kind and
    /// 0, and PageFor then answers Adventure.
    /// </summary>
    private static (string Kind, int Count) Read(string? text) =>
        (text ?? "").Split(':') is [var kind, var count] && int.TryParse(count, out var number) ? (kind, number) : ("", 0);

    private void ShowRewards(List<NeedVO> rewards)
    {
        // All icons are parked first, so those left from a longer list stay out of sight. The used
        // ones then stand at x = -230, -15, 200 and so on.
        foreach (var icon in icons) icon.Node.Position = new Vector3(Aside, 0, 0);
        for (var i = 0; i < rewards.Count; i++)
        {
            if (i == icons.Count) ViewUtil.AddChild(Node, firstIcon.Node.Copy(), Aside, 0, 0);
            icons[i].setInfo(rewards[i].rawName, rewards[i].Value, 0, "");
            icons[i].Node.Position = new Vector3(FirstCell + (Pitch * i), CellY, 0);
        }
    }

    private void Claim()
    {
        if (info is not { } task || !View.IsOpen) return;

        if (task.Finished == 0)
        {
            GM.facade.Send(Notices.ShowBubble, "任务尚未完成哦");
            return;
        }

        Sheets.Ask<string>(View, new TaskRQ { Type = TaskRQ.Claim, Id = task.Id }, reward =>
        {
            if (reward is { Length: > 0 }) Sheets.Open<AlertItemsPane>(reward);
            // The task leaves the list and updateItemsPos clears the row before Redraw.
            // TaskView.Draw then finds the same ids on both sides and does not lay the rows out
            // again, which would break off the shrinking and sliding.
            GameManager.GetPlayerData()?.Tasks?.RemoveAll(one => one.Id == task.Id);
            GM.sound.Play("YX101");
            Tween.Scale(Node, new Vector3(1, 0, 0), ShrinkTime).With(Ease.OutQuad).Play();
            View.updateItemsPos(index);
            Sheets.Redraw();
        });
    }

    private void GoThere()
    {
        if (!View.IsOpen || Sheets.IsAsking(View)) return;

        if (PageManager.Instance?.WayToOpen(page) is { } lesson)
        {
            GM.facade.Send(Notices.ShowBubble, lesson);
            return;
        }

        View.closePane();
        View.Node.Active = false;
        PageManager.GoTo(page);
    }
}
