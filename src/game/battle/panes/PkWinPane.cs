using System.Collections;
using System.Globalization;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The level is won: the stars burst in one after the other, the score runs up, then come the rewards. Meanwhile the server hears of it.
/// </summary>
public sealed class PkWinPane : BattlePane
{
    private const int CountSteps = 20;
    private const float CountTime = 0.1f;
    private const float StarGap = 0.3f;
    private const int GateOpensAt = 6;
    private const string Lit = "中星星亮";
    private const string Dark = "中星星暗";

    private static readonly System.Collections.Immutable.ImmutableArray<(string Effect, int X, int Y)> bursts =
        [("effect/prefab/pk/l_zaxing", -124, 280), ("effect/prefab/pk/m_zaxing", -6, 268), ("effect/prefab/pk/r_zaxing", 106, 280)];

    private readonly Node?[] starEffects = new Node?[3];
    private Sprite[] stars = [];
    private Node? winEffect;
    private string? award;
    private bool canAward;
    [Child("level/Label")] private Label pkendLevelTxt = null!;
    [Child("surebtn")] private Button surebtn = null!;
    [Child("toKnightBtn")] private Button toKnightBtn = null!;
    [Child("starLeft")] private Sprite lStarSp = null!;
    [Child("starMiddle")] private Sprite mStarSp = null!;
    [Child("starRight")] private Sprite rStarSp = null!;
    [Child("score")] private Node scoreGO = null!;
    [Child("score/Label")] private Label scoreLabel = null!;
    [Child("newRecord")] private Node newRecordGO = null!;
    [Child("recordTitlLabel")] private Label recoreTitleLabel = null!;
    [Child("recordLabel")] private Label recoreLabel = null!;

    public void setInfo(string battleId, int starCount, string scoreInfo, int score)
    {
        if (view.battle is not { } battle) return;

        setUI();
        Show();
        StopRoutines();
        (award, canAward) = (null, false);
        var passed = Passed();
        if (BattleResult.Of(battle, battleId, isWon: true, starCount, scoreInfo, score, passed) is { } result)
            ResultPost.Send(result, reward => Rewarded(reward, battle.IsTower, starCount, score));
        else
            Log.Warning("This battle is not known to the server, so its result is not reported.");

        ShowRecord(battle.IsTower, score);
        if (!battle.IsTower)
        {
            PkProxy.historyBattleLevelDeal(score, starCount);
            if (GameManager.GetPlayerData() is { } player) player.BattleLevelStar = PkProxy.historyBattleLevelDic.Values.Sum(static level => level.MaxStar);
        }

        battle.Statistic.isPass = "1";
        view.sendStatistic();
        PkProxy.MaxLevel = passed;
        GM.sound.pauseMusic();
        GM.sound.Play("YX001");
        StartRoutine(Celebrate(starCount, score));
    }

    protected override void Created()
    {
        stars = [lStarSp, mStarSp, rStarSp];
        Bind(surebtn, pkEndSureClick);
        Bind(toKnightBtn, toKnightClick);
        winEffect = MakeEffect("effect/effect_shengli/tiexiao/wineffect", 0, -36, 10);
    }

    private void setUI()
    {
        var canSummon = !PkProxy.isPKTaskPK && GameManager.GetPlayerData()?.StarKey > 0 && PkProxy.MaxLevel > GateOpensAt;
        toKnightBtn.Node.Active = canSummon;
        surebtn.Node.X = canSummon ? -154 : 0;
        pkendLevelTxt.Text = string.Create(CultureInfo.InvariantCulture, $"第{LevelShown}关");
        var fade = Get<AlphaTween>()!;
        fade.ResetToOrigin();
        fade.PlayForward();
    }

    /// <summary>The highest passed level, now that this one is.</summary>
    private static int Passed()
    {
        var before = PkProxy.MaxLevel;
        return PkProxy.curLevel == before + 1 ? Math.Min(PkProxy.curLevel, Math.Max(before, PkProxy.lastLv)) : before;
    }

    /// <summary>A new best, or else the place among the others. Compares with the records before this battle.</summary>
    private void ShowRecord(bool isTower, int score)
    {
        recoreTitleLabel.Text = recoreLabel.Text = "";
        newRecordGO.Active = false;
        if (isTower) return;

        if (!PkProxy.historyBattleLevelDic.TryGetValue(PkProxy.curLevel.ToString(CultureInfo.InvariantCulture), out var best) || score > best.MaxMark)
        {
            newRecordGO.Active = true;
            Tell("历史最高分：", score.ToString(CultureInfo.InvariantCulture));
            return;
        }

        var me = GameManager.GetPlayerData()?.PlayerId ?? 0;
        if (Placing.Of(PkProxy.serverRankDatas, score, me) is { } place) Tell("全服排名:", Place(place));
        else if (Placing.Of(PkProxy.friendRankDatas, score, me) is { } among) Tell("好友排名:", Place(among));

        static string Place(int place) => string.Create(CultureInfo.InvariantCulture, $"第{place}名");

        void Tell(string title, string text) => (recoreTitleLabel.Text, recoreLabel.Text) = (title, text);
    }

    private IEnumerator Celebrate(int starCount, int score)
    {
        Replay(winEffect);
        scoreGO.Active = false;
        foreach (var star in stars) star.sprite = Dark;
        yield return Yielders.GetWaitForSeconds(1);

        scoreGO.Active = true;
        StartRoutine(CountUp(score));
        for (var i = 0; i < stars.Length; i++)
        {
            if (i < starCount) Light(i);
            yield return Yielders.GetWaitForSeconds(StarGap);
        }

        canAward = true;
        ShowAward();
    }

    private void Light(int index)
    {
        var (effect, x, y) = bursts[index];
        starEffects[index] ??= MakeEffect(effect, x, y, 150);
        Replay(starEffects[index]);
        var star = stars[index];
        star.sprite = Lit;
        var size = star.Node.Scale;
        star.Node.Scale = size * 1.8f;
        ScaleTween.Begin(star.Node, 0.25f, size);
        GM.sound.Play("YX100", repeat: true);
    }

    private IEnumerator CountUp(int score)
    {
        var increment = (score / CountSteps) + 1;
        for (var shown = increment; shown < score; shown += increment)
        {
            scoreLabel.Text = shown.ToString(CultureInfo.InvariantCulture);
            yield return Yielders.GetWaitForSeconds(CountTime);
        }

        scoreLabel.Text = score.ToString(CultureInfo.InvariantCulture);
    }

    private void Rewarded(string reward, bool isTower, int starCount, int score)
    {
        award = reward;
        ShowAward();
        if (isTower) GM.facade.Send(Notices.TowerWon, new[] { starCount, score });
    }

    // The stars come first: a quick answer waits for them.
    private void ShowAward()
    {
        if (award is null || !canAward) return;

        GM.facade.Send(Notices.PkAward, award);
        award = null;
    }

    private void pkEndSureClick()
    {
        var isTower = PkProxy.isPKTaskPK;
        closePane();
        if (!isTower)
        {
            GM.facade.Send(Notices.CheckStory, "1");
            return;
        }

        GM.facade.Send(Notices.OpenModule, MVCConst.PKTASK);
        GM.facade.Send(Notices.ShowMainUI);
        PageManager.GoTo(Pages.Main);
    }

    private void toKnightClick()
    {
        closePane();
        GM.facade.Send(Notices.CheckStory, "2");
    }

    private void closePane()
    {
        Click();
        Hide();
        view.Hide();
    }
}
