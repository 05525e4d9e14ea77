/*
 * Presents the level in PkProxy.curLevel with its goals, cost, earned stars and ranking. Create
 * makes the pane once for a map, and Created wires the buttons and adds the ranking list; after
 * that setInfo fills and opens it for each visit, while close hides it and keeps the node. A tap
 * on the start button is passed up as rqsPk, so the battle begins elsewhere. Rankings arrive later
 * through rqsRank, and showRank switches between friends and server without asking again.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>What a level asks for, what was earned on it, who is best at it, and the button that begins the battle.</summary>
public sealed class EnterPkPane : Script, ISheet
{
    private const int GoalPitch = 80;
    private const int GoalY = 109;
    private const int IconWidth = 84;
    private const string ToFriends = "好友排行";
    private const string ToServer = "全服排行";

    private bool isFriendRank = true;
    /// <summary>
    /// The latest ranking request, by which rqsRank knows whether an answer still counts.
    /// </summary>
    private SortRQ? asked;
    private RankScroll rankScroll = null!;

    [Child("blackbg")] private Node blackbg = null!;
    [Child("info")] private BasePopView popView = null!;
    [Child("info/bg")] private PictureWidget bgTex = null!;
    [Child("info/level")] private Label levelTxt = null!;
    [Child("info/startBtn")] private Node startBtn = null!;
    [Child("info/startBtn/Label")] private Label powerLabel = null!;
    [Child("info/rankBtn")] private Node rankBtn = null!;
    [Child("info/rankBtn/Label")] private Label rankLabel = null!;
    [Child("info/rankTitleSp")] private Sprite rankTitleSp = null!;
    [Child("info/rankScroll")] private Node scrollNode = null!;

    public bool IsOpen { get; private set; }

    /// <summary>Makes the pane of a map.</summary>
    public static EnterPkPane Create(Node map)
    {
        var made = Node.Copy(GM.asset.loadModuleComPrefab("adventure", "pkEnterPane"));
        ViewUtil.AddChild(map, made, 0, 0);
        return made.Add<EnterPkPane>();
    }

    /// <summary>Opens the pane for the present level.</summary>
    public void setInfo()
    {
        var rules = new LevelRules(PkProxy.Tables, PkProxy.curLevel);
        powerLabel.Text = rules.Row.Cost_strength ?? "";
        levelTxt.Text = $"第{PkProxy.curLevel}关";
        ShowGoals(rules.Goals);
        setStarIcon();
        ShowSide(friends: true);
        // Emptied before the request goes out, so that the ranking of the level shown before does
        // not stand there while the answer is awaited.
        rankScroll.Clear();
        rqsRank();

        IsOpen = true;
        PkProxy.GoalsRead = PkProxy.curLevel;
        Node.Position = Vector3.Zero;
        popView.Pop();
    }

    public void setStarIcon()
    {
        // A level without history counts as 0 stars; with 2, star1 and star2 are shown and star3
        // is hidden.
        var stars = PkProxy.historyBattleLevelDic.GetValueOrDefault(PkProxy.curLevel.ToString())?.MaxStar ?? 0;
        for (var i = 1; i <= 3; i++) Node.Child($"info/star{i}")!.Active = i <= stars;
    }

    /// <summary>A battle that was paid for is waited for.</summary>
    public void Back()
    {
        // The check is here and not in close, so code that calls close directly shuts the pane
        // even while a battle is starting.
        if (!PkProxy.IsStarting) close();
    }

    public void Fetch() => rqsRank();

    public void close()
    {
        if (!IsOpen) return;

        IsOpen = false;
        ViewUtil.SetHideGO(Node);
    }

    /// <summary>A goal as a picture and in words.</summary>
    internal static void Tell(LevelRules.Goal goal, Sprite icon, Label words)
    {
        icon.sprite = TopInfo.IconOf(PkProxy.Tables, goal.Kind);
        words.Text = PkProxy.getTagetStrByType(goal.Kind, goal.Count.ToString(), "", "");
    }

    protected override void Created()
    {
        bgTex.Picture = GM.asset.getTexture("EnterPkBG", "adventure");
        // setInfo and the ranking answers use this list, so Created has to run before them.
        rankScroll = scrollNode.Add<RankScroll>();
        Sheets.WhenTapped(this, blackbg, Back);
        Sheets.WhenTapped(this, startBtn, () => SendUp("rqsPk"));
        Sheets.WhenTapped(this, rankBtn, showRank);
    }

    private void ShowGoals(List<LevelRules.Goal> goals)
    {
        // There are two rows: one goal hides the second, and a third goal would not be shown.
        var rows = new[] { Node.Child("info/target/target1")!, Node.Child("info/target/target2")! };
        // Measured over the shown rows. With 116 the rows stand at -(84 + 116) / 2 = -100, so icon
        // and longest words, 200 wide together, lie evenly about 0.
        var widest = 0f;
        for (var i = 0; i < rows.Length; i++)
        {
            rows[i].Active = i < goals.Count;
            if (i >= goals.Count) continue;

            var words = rows[i].Child<Label>("Label")!;
            Tell(goals[i], rows[i].Child<Sprite>("icon")!, words);
            widest = Math.Max(widest, Label.Measure(words.Text, words.Size).X);
        }

        // The icons stand in one column, and the longest line in the middle of the pane.
        foreach (var row in rows) row.X = -(IconWidth + widest) / 2;
        ViewUtil.setMiddlePosY(rows, goals.Count, GoalPitch, GoalY);
    }

    // The answer also tells the end of the battle where a new score stands.
    private void rqsRank()
    {
        var request = asked = new SortRQ { Type = SortRQ.OneLevel, LevelCode = PkProxy.curLevel.ToString() };
        NetManager.Send<List<SortRP>>(request, rows =>
        {
            // An answer is dropped when a newer request has gone out, perhaps for another level,
            // or when the pane is gone. A null answer shows as an empty ranking.
            if (asked == request && this.Alive()) rankScroll.setRankDatas(rows ?? []);
        });
    }

    private void showRank()
    {
        // Flips isFriendRank first, since the next call reads it.
        ShowSide(!isFriendRank);
        rankScroll.setRankType(isFriendRank);
    }

    private void ShowSide(bool friends)
    {
        isFriendRank = friends;
        // The button names the list that a tap leads to, the title the one in view.
        rankLabel.Text = friends ? ToServer : ToFriends;
        rankTitleSp.sprite = friends ? "好友排名标题" : "全服排名标题";
    }
}
