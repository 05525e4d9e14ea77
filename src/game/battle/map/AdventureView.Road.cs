using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The road from a tap on a level into its battle. Wherever it ends early, the player is back on the map.</summary>
public sealed partial class AdventureView
{
    private const int CoverDepth = 101;
    private const float CoverTime = 1;

    private EnterPkPane? enterPkPane;
    private string battleId = "";
    private bool firstLoadPk = true;

    private static PoshVO Cover => new(CoverDepth, PopBlockerType.PureBlackBlocker);

    /// <summary>A level was tapped.</summary>
    public void openLevel(int level)
    {
        // The battle on its way belongs to the present level.
        if (PkProxy.IsStarting) return;

        PkProxy.curLevel = partScroll.Opened = level;
        var cost = int.Parse(PkProxy.CurLvConf.Cost_strength ?? "0");
        if ((GameManager.GetPlayerData()?.Power ?? 0) < cost)
        {
            Sheets.Open<PowerSupplyPane>();
            return;
        }

        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        GM.facade.Send(Notices.CheckStory, "0");
    }

    /// <summary>The story before the level is over, or there was none.</summary>
    public void showPkTarget()
    {
        // A newcomer goes straight to the board: the tutorial tells her what counts there.
        if (TutorStep.guideStep < TutorStep.KnowsLevels)
        {
            GM.facade.Send(Notices.ShowMainUI);
            rqsPk();
            return;
        }

        enterPkPane ??= EnterPkPane.Create(Node);
        enterPkPane.setInfo();
        // The story has taken the bars away.
        GM.facade.Send(Notices.ShowMainUI);
    }

    /// <summary>The player wants the battle. While the map leaves, its pane can still be tapped, but she has decided to go then.</summary>
    public void rqsPk()
    {
        if (IsOpen) PkProxy.RqsStartPk();
    }

    /// <summary>The server has granted the battle.</summary>
    public void toPk(string battleId)
    {
        this.battleId = battleId;
        if (!firstLoadPk)
        {
            OpenBattle();
            return;
        }

        // The battle screen takes a moment to be made. The wait belongs to the network's object: this page may be hidden by then.
        firstLoadPk = false;
        GM.facade.Send(Notices.Pop, Cover);
        GM.facade.Send(Notices.HideMainUI);
        NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(OpenBattle, CoverTime));
    }

    private void OpenBattle()
    {
        if (!this.Alive()) return;

        if (!TryOpenScreen())
        {
            GM.facade.Send(Notices.Push, Cover);
            GM.facade.Send(Notices.ShowMainUI);
            GM.facade.Send(Notices.ShowBubble, PkProxy.NotStarted);
            return;
        }

        GM.facade.Send(Notices.HideMainUI);
        GM.facade.Send(Notices.StartPk);
        GM.facade.Send(Notices.PkBattleId, battleId);
        PageManager.GoTo(null);
    }

    private bool TryOpenScreen()
    {
        if (!AssetManager.HasModule(MVCConst.PK)) return false;

        GM.facade.Send(Notices.OpenModule, MVCConst.PK, MVCConst.PK);
        return Node.Parent?.Child(MVCConst.PK) is not null;
    }
}
