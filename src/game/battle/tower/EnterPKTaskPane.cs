using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>What a level of the tower asks for, the stars won on it, and the button that begins its battle.</summary>
public sealed class EnterPKTaskPane : TowerPane
{
    private const int GoalPitch = 80;
    private const int GoalY = -69;

    private Node[] star = [];
    private Node[] goals = [];

    [Child("info/levelNum")] private Label titleTxt = null!;
    [Child("info/startBtn")] private Node startBtn = null!;
    [Child("info/startBtn/Label")] private Label powerLabel = null!;

    /// <param name="index">The floor, from 1.</param>
    public void setInfo(int index, int starNum)
    {
        for (var i = 0; i < star.Length; i++) star[i].Active = i < starNum;
        titleTxt.Text = $"第{index}关";
        powerLabel.Text = Costs.TowerBattleInStamina.ToString();
        var rules = new LevelRules(PkProxy.Tables, PkProxy.curLevel, isTower: true);
        for (var i = 0; i < goals.Length; i++)
        {
            goals[i].Active = i < rules.Goals.Count;
            if (i < rules.Goals.Count) EnterPkPane.Tell(rules.Goals[i], goals[i].Get<Sprite>()!, goals[i].Child<Label>("Label")!);
        }

        ViewUtil.setMiddlePosY(goals, rules.Goals.Count, GoalPitch, GoalY);
        PkProxy.GoalsRead = PkProxy.curLevel;
        Show();
    }

    /// <summary>A battle that was paid for is waited for.</summary>
    public override void Back()
    {
        if (!PkProxy.IsStarting) base.Back();
    }

    protected override void Created()
    {
        base.Created();
        star = [.. Enumerable.Range(1, 3).Select(i => Node.Child($"info/star{i}")!)];
        goals = [Node.Child("info/targetItem1")!, Node.Child("info/targetItem2")!];
        Sheets.WhenTapped(this, startBtn, PkProxy.RqsStartActivityPk);
    }
}
