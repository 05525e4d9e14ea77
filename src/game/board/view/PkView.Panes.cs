using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>What lies over the battle: its goals, the pause, and its end.</summary>
public sealed partial class PkView
{
    private const string Click = "YX018";
    private const int AwardGap = 200;
    private const int MostAwards = 4;

    private readonly List<PkEndAward> pkendAwards = [];
    private PkTarget? pkTarget;
    private ChangeHero? changeHero;
    private PkStopPane? stopPane;
    private StepOverPane? stepOverPane;
    private PkWinPane? pkWinPane;
    private PkLossPane? pkLossPane;

    private bool inEnd => pkTarget is { inShow: true } || pkWinPane is { canExit: true } || pkLossPane is { canExit: true } || stepOverPane is { Node.Active: true };

    public void showStopPane()
    {
        var isStuck = closedFor >= Patience;
        if (inEnd || props.inChooseProp || battle is not { } running || (!running.Board.canClickHandler && !isStuck)) return;

        stopPane ??= Make<PkStopPane>("stopPanel");
        stopPane.setInfo();
        GM.sound.Play(Click);
    }

    public void showPkLoss()
    {
        if (battle is not { } lost) return;

        if (stepOverPane is not null) stepOverPane.Node.Active = false;
        lost.Show.StopHint();
        pkLossPane ??= Make<PkLossPane>("pkEndLossPanel");
        TakeBoardAway();
        pkLossPane.Node.Active = true;
        pkLossPane.setInfo(battleId, lost.Score.starCount, lost.Score.scoreInfo, lost.Score.score);
    }

    /// <summary>Shows what the battle has brought, "code:count;code:count".</summary>
    public void showPkAward(string award)
    {
        var parent = pkWinPane is { Node.Active: true, canExit: true } ? pkWinPane.Node : pkLossPane?.Node;
        foreach (var cell in pkendAwards) cell.Node.Active = false;
        if (parent is null) return;

        var goods = award.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static pair => pair.Split(':')).Where(static pair => pair.Length == 2).Take(MostAwards).ToArray();
        for (var i = 0; i < goods.Length; i++)
        {
            if (i == pkendAwards.Count) pkendAwards.Add(Node.Copy(GM.asset.loadModuleComPrefab("pk", "pkaward")).GetOrAdd<PkEndAward>());
            ViewUtil.AddChild(parent, pkendAwards[i].Node, 0, -336, ViewUtil.Keep);
            pkendAwards[i].Node.Active = true;
            pkendAwards[i].setInfo(goods[i][0], goods[i][1]);
        }

        ViewUtil.setMiddlePosX([.. pkendAwards.Select(static cell => cell.Node)], goods.Length, AwardGap, 0);
    }

    public void updateMoney() => stepOverPane?.updateMoney();

    private void MakePanes()
    {
        changeHero = Node.Child("changeHero")?.GetOrAdd<ChangeHero>();
        changeHero?.init(this);
    }

    private void ShowGoals()
    {
        changeHero?.setVisible(true);
        changeHero?.setInfo("");
        pkTarget ??= Make<PkTarget>("levelTarget");
        pkTarget.Node.Active = true;
        pkTarget.setInfo(battle!.Target.targetDic);
    }

    private void CloseAll()
    {
        if (stepOverPane is not null) stepOverPane.Node.Active = false;
    }

    private void EndOfBattle(bool isWon)
    {
        if (battle is not { } over) return;

        if (!isWon)
        {
            if (stepOverPane is { Node.Active: true }) return;

            stepOverPane ??= Make<StepOverPane>("stepOverPanel");
            stepOverPane.Node.Active = true;
            stepOverPane.setInfo(over.Target.targetDic);
            return;
        }

        if (pkWinPane is { canExit: true }) return;

        pkWinPane ??= Make<PkWinPane>("pkEnd");
        TakeBoardAway();
        pkWinPane.Node.Active = true;
        pkWinPane.setInfo(battleId, over.Score.starCount, over.Score.scoreInfo, over.Score.score);
        TutorManager.SendNotification_TutorGo($"PkWin{PkProxy.curLevel}");
    }

    private void TakeBoardAway()
    {
        changeHero?.setVisible(false);
        board.Active = false;
        foreach (var cell in pkendAwards) cell.Node.Active = false;
    }

    private T Make<T>(string template) where T : BattlePane, new()
    {
        var pane = Node.Copy(GM.asset.loadModuleComPrefab("pk", template));
        ViewUtil.AddChild(Node, pane, 0, 0);
        pane.Active = true;
        var script = pane.GetOrAdd<T>();
        script.init(this);
        return script;
    }

    // The first that can go back does.
    public override void Back()
    {
        if (pkTarget is { inShow: true } goals)
        {
            if (goals.canExit) goals.closePane();
        }
        else if (changeHero is { canPhoneBack: true }) changeHero.close();
        else if (stopPane is { canExit: true }) stopPane.closePane();
        else if (pkLossPane is { canExit: true }) pkLossPane.closePane();
        else showStopPane();
    }
}
