/*
 * Closes a lost battle: setInfo reports the result through ResultPost, stores the score, sends the
 * statistic and shows the pane with its effect. From there the begin button asks for a new battle
 * if there is stamina enough, and Back leaves for the map or, after a tower battle, for the
 * tower's module on the main page. PkProxy.isPKTaskPK decides between the two, both for the layout
 * and for the way out.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The level is lost: comfort, and the way on. It stays until the next battle has really been granted.</summary>
public sealed class PkLossPane : BattlePane
{
    private Node? lossEff;
    [Child("level")] private Label levelTxt = null!;
    [Child("begin")] private Button beginBtn = null!;
    [Child("begin/Label")] private Label powerLabel = null!;
    [Child("giveupBtn")] private Button giveupBtn = null!;
    [Child("giveupBtn/Label")] private Label giveupTxt = null!;

    public void setInfo(string battleId, int starCount, string scoreInfo, int score)
    {
        if (view.battle is not { } battle) return;

        setUI();
        if (BattleResult.Of(battle, battleId, isWon: false, starCount, scoreInfo, score, PkProxy.MaxLevel) is { } result)
            ResultPost.Send(result, ResultPost.Tell);
        // A loss counts with no stars; tower battles stay out of the level history.
        if (!battle.IsTower) PkProxy.historyBattleLevelDeal(score, 0);
        battle.Statistic.isPass = "0";
        GM.sound.PlayFanfare("YX002");
        view.sendStatistic();
        Show();
        // Made at the first loss and replayed at later ones.
        lossEff ??= MakeEffect("effect/prefab/pk/shibai", -385, -52, 20);
        Replay(lossEff);
    }

    /// <summary>Leaves the battle.</summary>
    public override void Back()
    {
        Hide();
        var isTower = PkProxy.isPKTaskPK;
        GM.sound.PlayTune(SoundManager.QuietMusic);
        view.Hide();
        if (!isTower)
        {
            PageManager.GoTo(Pages.Adventure);
            return;
        }

        PageManager.GoTo(Pages.Main);
        GM.facade.Send(Notices.ShowMainUI);
        GM.facade.Send(Notices.OpenModule, MVCConst.PKTASK);
        GM.facade.Send(Notices.TowerLost);
    }

    protected override void Created()
    {
        WhenTapped(beginBtn, pkLossBeginDeal);
        WhenTapped(giveupBtn, Back);
    }

    private void setUI()
    {
        var isTower = PkProxy.isPKTaskPK;
        beginBtn.Node.Active = !isTower;
        // Without the begin button beside it, this one moves to the middle.
        giveupBtn.Node.X = isTower ? 0 : 157;
        giveupTxt.Text = isTower ? "回到塔下" : "回到地图";
        levelTxt.Text = $"第 {LevelShown} 关";
        powerLabel.Text = Price.ToString();
    }

    private void pkLossBeginDeal()
    {
        if (HasStamina()) PkProxy.RqsStartPk();
    }
}
