/*
 * Handles what covers the battle board: the goals, the pause, the question at a defeat, and the
 * win and loss panes with their awards. Panes are made on demand by Pane and stay in one list,
 * which the checks for an open pane search. EndOfBattle shows the win pane at once, but a defeat
 * first brings StepOverPane; the loss pane comes with showPkLoss. Awards arrive by a separate call
 * and hang under whichever end pane is open.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>What lies over the battle: its goals, the pause, and its end.</summary>
public sealed partial class PkView
{
    private const int AwardGap = 200;
    private const int AwardGapOfFour = 160;
    private const int MostAwards = 4;
    private const float BetweenAwards = 0.12f;

    private readonly List<PkEndAward> pkendAwards = [];
    private readonly List<BattlePane> panes = [];
    private ChangeHero changeHero = null!;

    /// <summary>Something lies over the board.</summary>
    private bool IsCovered => changeHero.IsOpen || panes.Exists(static pane => pane.IsOpen);

    /// <summary>The pause. A board that has been closed for long can be left, too.</summary>
    public void showStopPane()
    {
        // While the board takes no clicks, the pause is refused until closedFor reaches 15
        // seconds. The frame loop sets that time back to 0 when the board opens, a link starts or
        // something covers it.
        if (IsCovered || props.inChooseProp || battle is not { } running || (!running.Board.canClickHandler && closedFor < Patience)) return;

        Pane<PkStopPane>("stopPanel").setInfo();
        GM.sound.PlayTap();
    }

    public override void Back()
    {
        if (props.inChooseProp) props.cancelPropUse();
        else showStopPane();
    }

    public void showPkLoss()
    {
        if (battle is not { } lost) return;

        screen.StopHint();
        // Must come before the loss pane is opened: it hides each pane in the list, so the new one
        // would vanish again.
        TakeBoardAway();
        Pane<PkLossPane>("pkEndLossPanel").setInfo(battleId, lost.Score.starCount, lost.Score.scoreInfo, lost.Score.score);
    }

    /// <summary>Shows what the battle has brought, "code:count;code:count".</summary>
    public void showPkAward(string award)
    {
        foreach (var cell in pkendAwards) cell.Node.Active = false;
        if (panes.Find(static pane => pane is PkWinPane or PkLossPane && pane.IsOpen) is not { } parent)
        {
            // She has gone on already.
            if (award.Length > 0) Sheets.Open<AlertItemsPane>(award);
            return;
        }

        var goods = award.EXP_DecryptNeed2NeedVOs().Take(MostAwards).ToArray();
        for (var i = 0; i < goods.Length; i++)
        {
            // Cells are reused, and a copy is made only when the list is one short, so it never
            // grows past four. Old cells are attached again too, as the last award may have hung
            // under the other end pane.
            if (i == pkendAwards.Count) pkendAwards.Add(Node.Copy(GM.asset.loadModuleComPrefab("pk", "pkaward")).GetOrAdd<PkEndAward>());
            ViewUtil.AddChild(parent.Node, pkendAwards[i].Node, 0, -336, ViewUtil.Keep);
            pkendAwards[i].Node.Active = true;
            pkendAwards[i].setInfo(goods[i].rawName, goods[i].Value, i * BetweenAwards);
        }

        if (parent.Node.Child("stage") is { } stage) stage.Active = goods.Length > 0;
        // Four of them stand closer, or the outer ones would leave their stage.
        ViewUtil.setMiddlePosX([.. pkendAwards.Select(static cell => cell.Node)], goods.Length, goods.Length < MostAwards ? AwardGap : AwardGapOfFour, 0);
    }

    /// <summary>Crystals were bought.</summary>
    public void updateMoney() => panes.Find(static pane => pane is StepOverPane)?.Draw();

    private void ShowGoals()
    {
        changeHero.setVisible(true);
        changeHero.setInfo("");
        Pane<PkTarget>("levelTarget").setInfo(battle!.Target.targetDic);
    }

    private void CloseAll()
    {
        foreach (var pane in panes) pane.Hide();
    }

    private void EndOfBattle(bool isWon)
    {
        // A second report changes nothing while one of these panes is open.
        if (battle is not { } over || panes.Exists(static pane => pane is PkWinPane or PkLossPane or StepOverPane && pane.IsOpen)) return;

        if (!isWon)
        {
            // The board is not taken away here, because addStep can hide this pane and the battle
            // then goes on.
            Pane<StepOverPane>("stepOverPanel").setInfo(over.Target.targetDic);
            return;
        }

        TakeBoardAway();
        Pane<PkWinPane>("pkEnd").setInfo(battleId, over.Score.starCount, over.Score.scoreInfo, over.Score.score);
        TutorManager.SendNotification_TutorGo($"PkWin{PkProxy.curLevel}");
    }

    private void TakeBoardAway()
    {
        CloseAll();
        changeHero.setVisible(false);
        board.Active = false;
        foreach (var cell in pkendAwards) cell.Node.Active = false;
    }

    /// <summary>The one pane of its kind; made when it is first needed.</summary>
    private T Pane<T>(string template) where T : BattlePane, new()
    {
        // The template matters only on the first call; later ones find the pane by its type.
        if (panes.Find(static pane => pane is T) is T known) return known;

        var node = Node.Copy(GM.asset.loadModuleComPrefab("pk", template));
        ViewUtil.AddChild(Node, node, 0, 0);
        node.Active = true;
        var made = node.GetOrAdd<T>();
        made.init(this);
        panes.Add(made);
        return made;
    }
}
