using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>
/// The tower of dreams: three battles a day, one above the other, fought with knights that it lends. A butterfly sits at the next one.
/// A defeat leads back to the ground; who has won all three may repeat any of them for its stars.
/// </summary>
public sealed class PKTaskView : BaseView
{
    public const string NAME = "PKTaskView";

    private const string NewDay = "天亮了，塔里换上了新的三关";

    // A touch let go above or below closes the tower.
    private const float Top = 470;
    private const float Bottom = -490;

    private static readonly System.Collections.Immutable.ImmutableArray<Vector3> butterflyPos = [new(70, -178, 0), new(-10, -54, 0), new(27, 66, 0), new(-800, 0, 0)];

    private readonly List<PKTaskLevelItem> levelItems = [];
    private Skeleton[] figures = [];
    private Panel panel = null!;
    private ActivityLevelRP? info;
    private EnterPKTaskPane? enterPKTaskPane;
    private PKTaskRankPane? rankPane;
    private PKTaskAwardPane? awardPane;
    private int levelIndex;
    private int perch = -1;
    private bool isLeaving;
    private bool isGranted;

    [Child("butterfly")] private Node butterflyGO = null!;
    [Child("rankBtn")] private Node rankBtn = null!;
    [Child("awardBtn")] private Node awardBtn = null!;
    [Child("helpBtn")] private Node helpBtn = null!;

    public override bool IsOpen => base.IsOpen && !isLeaving;

    private int Stars => info?.Stars?.Take(Limits.TowerFloors).Sum() ?? 0;

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        panel = Get<Panel>()!;
        figures = [.. Enumerable.Range(1, 5).Select(element => Node.Child<Skeleton>($"knight{element}")!)];
        for (var i = 1; i <= Limits.TowerFloors; i++) levelItems.Add(Node.Child<PKTaskLevelItem>($"level{i}")!);
        foreach (var item in levelItems) Sheets.WhenTapped(this, item.Node, item.rqsBattle);
        Sheets.WhenTapped(this, rankBtn, showRank);
        Sheets.WhenTapped(this, awardBtn, showAward);
        Sheets.WhenTapped(this, helpBtn, static () => Questions.TellAtLength("帮助", Config.ReadOnly_PKTaskHelp));
        Begin();
    }

    public override void Open()
    {
        // It may still be on its way out.
        Node.Active = isLeaving = false;
        tweenAlpha!.onFinished.Clear();
        base.Open();
        Begin();
    }

    /// <summary>A battle that was paid for is waited for.</summary>
    public override void Back()
    {
        if (!PkProxy.IsStarting) closePane();
    }

    public void closePane()
    {
        if (!IsOpen) return;

        isLeaving = true;
        PageManager.Instance?.ShowCorners(true);
        tweenAlpha!.Vanish();
    }

    public override void Fetch() => resetData();

    // ---- the ladder

    /// <summary>Asks for the day's ladder.</summary>
    public void resetData()
    {
        // A battle on its way belongs to the ladder that is shown.
        if (!PkProxy.IsStarting && !isGranted) Sheets.Ask<ActivityLevelRP>(this, new ActivityBattleRQ { Type = ActivityBattleRQ.Load }, Take, LeaveEmpty);
    }

    /// <summary>What is shown is no longer so.</summary>
    public void Refresh()
    {
        info = null;
        if (IsOpen) resetData();
    }

    public void setInfo()
    {
        if (info is null) return;

        if (info.AllOk != 0) info.StartLevel = Limits.TowerFloors;
        // News waits until the player is here to see it.
        if (!Node.ActiveInTree) return;

        var flight = Fly(Math.Clamp(info.StartLevel, 0, Limits.TowerFloors));
        var levels = (info.Level ?? "").Split(',');
        for (var i = 0; i < Limits.TowerFloors; i++)
            levelItems[i].setInfo(levels.ElementAtOrDefault(i) ?? "", i + 1, info.StartLevel, info.Stars?.ElementAtOrDefault(i) ?? 0, flight);
    }

    /// <summary>A battle was won.</summary>
    public void updateData(int star, int mark)
    {
        if (info is null) return;

        info.StartLevel++;
        if (levelIndex < info.Stars?.Count) info.Stars[levelIndex] = Math.Max(info.Stars[levelIndex], star);
        if (levelIndex < info.Marks?.Count) info.Marks[levelIndex] = Math.Max(info.Marks[levelIndex], mark);
        if (info.StartLevel >= Limits.TowerFloors) info.AllOk = 1;
        setInfo();
    }

    /// <summary>A battle was lost.</summary>
    public void startAgain()
    {
        if (info is not { AllOk: 0 }) return;

        info.StartLevel = 0;
        setInfo();
    }

    // ---- the way into a battle

    /// <param name="info">Floor from 1, and its stars.</param>
    public void showEnterPKTaskPane(int[] info)
    {
        enterPKTaskPane ??= TowerPane.Create<EnterPKTaskPane>(Node, "enterPKTaskPane");
        levelIndex = info[0] - 1;
        enterPKTaskPane.setInfo(info[0], info[1]);
    }

    /// <summary>The server has granted the battle. Its page takes a moment to come.</summary>
    public void Wait() => isGranted = true;

    /// <summary>The battle is there: nothing of the tower may lie over it.</summary>
    public void Leave()
    {
        if (!Node.Active) return;

        enterPKTaskPane?.Hide();
        Node.Active = false;
        // It would fade away over the board.
        GM.facade.Send(Notices.HideMainPage);
    }

    /// <summary>What was refused may rest on an old ladder.</summary>
    public void NotStarted()
    {
        if (IsOpen) resetData();
    }

    protected override void Created() => Register(NAME);

    protected override void Enabled()
    {
        if (levelItems.Count == 0) return;

        if (info is null) resetData();
        else setInfo();
    }

    protected override void Destroyed() => Tween.Kill(this);

    protected override void EveryFrame()
    {
        base.EveryFrame();
        foreach (var figure in figures) figure.Color = Color.White.Fade(panel.Alpha);
    }

    protected override bool IsBeside(float height) => height is > Top or < Bottom;

    private void Begin()
    {
        isGranted = false;
        PageManager.Instance?.ShowCorners(false);
        ViewUtil.ShowSmall(figures[0], GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.GetGoddessSkinCode());
        foreach (var item in levelItems) item.PutOut();
        if (info is null) resetData();
    }

    private void Take(ActivityLevelRP? ladder)
    {
        if (ladder is null)
        {
            LeaveEmpty();
            return;
        }

        if (info is { } known && known.Level != ladder.Level)
        {
            // What lies open tells of yesterday's levels.
            enterPKTaskPane?.closePane();
            GM.facade.Send(Notices.ShowBubble, NewDay);
        }

        info = ladder;
        PkProxy.pktaskKnights = ladder.Knights ?? [];
        for (var element = 2; element <= 5; element++)
        {
            var knight = Roster.Of(element, PkProxy.pktaskKnights).FirstOrDefault();
            Node.Child($"element{element}")!.Active = figures[element - 1].Node.Active = knight is not null;
            if (knight is not null) ViewUtil.ShowSmall(figures[element - 1], knight.SkinCode ?? "");
        }

        for (var i = 0; i < figures.Length; i++) ViewUtil.StandAmongOthers(figures[i], i);
        setInfo();
    }

    /// <summary>Without a ladder there is nothing to do here.</summary>
    private void LeaveEmpty()
    {
        if (info is null) closePane();
    }

    /// <summary>Sends the butterfly to the next level, or home when there is none.</summary>
    private TowerFlight Fly(int floor)
    {
        var flight = new TowerFlight(perch < 0 ? floor : perch, floor);
        if (perch == floor) return flight;

        Tween.Kill(this);
        butterflyGO.Active = perch >= 0 || floor < Limits.TowerFloors;
        if (perch < 0) butterflyGO.Position = butterflyPos[floor];
        else Tween.Position(butterflyGO, butterflyPos[floor], TowerFlight.Duration).With(Ease.InOutSine).After(TowerFlight.Start).Then(() => butterflyGO.Active = perch < Limits.TowerFloors).Id(this).Play();
        perch = floor;
        return flight;
    }

    private void showRank()
    {
        if (!rankPane.Alive()) rankPane = TowerPane.Create<PKTaskRankPane>(Node, nameof(PKTaskRankPane));
        rankPane.setInfo();
    }

    private void showAward()
    {
        awardPane ??= TowerPane.Create<PKTaskAwardPane>(Node, nameof(PKTaskAwardPane));
        awardPane.setInfo(info?.StartLevel ?? 0, Stars);
    }
}
