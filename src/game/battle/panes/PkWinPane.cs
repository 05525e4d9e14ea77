/*
 * Settles a won battle and celebrates it. setInfo resets the pane, reports the result, works out
 * the record and the highest level, and starts Celebrate, which runs Light, updateScore,
 * ShowRecord, ShowAward and ShowWay with pauses between. TellAll stops that routine and runs the
 * same steps without the pauses; lit, preScore, canAward and newRecordGO.Active tell the steps how
 * far things have come. The server's reward comes through Rewarded at a time of its own and is
 * announced when both it and its turn are there, or at once when the pane is closed.
 */
using System.Collections;
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The level is won: one piece of news after the other. The stars burst in while the score runs up, then comes what is new about it, then
/// what it has brought, and last the way on. A tap tells all at once. Meanwhile the server hears of the battle.
/// </summary>
public sealed class PkWinPane : BattlePane
{
    private const float FirstStar = 1;
    private const float StarGap = 0.3f;
    private const float CountTime = 1.6f;
    private const float StampTime = 0.18f;
    private const float RiseTime = 0.3f;

    /// <summary>So long the way on waits for a reward that is late.</summary>
    private const float AwardTime = 3;
    private const float AfterAward = 0.7f;
    private const int ButtonY = -512;
    private const int ButtonBelow = -760;
    private const int GateOpensAt = 6;
    private const string Lit = "中星星亮";
    private const string Dark = "中星星暗";

    /// <summary>
    /// In the order of stars: left, middle, right, since lit indexes both.
    /// </summary>
    private static readonly System.Collections.Immutable.ImmutableArray<(string Effect, int X, int Y)> bursts =
        [("effect/prefab/pk/l_zaxing", -124, 280), ("effect/prefab/pk/m_zaxing", -6, 268), ("effect/prefab/pk/r_zaxing", 106, 280)];

    private readonly Node?[] starEffects = new Node?[3];
    private readonly Vector3[] starSizes = new Vector3[3];
    private Sprite[] stars = [];
    private Node? winEffect;
    private Tween? counting;
    /// <summary>
    /// Null until Rewarded has been called; empty when the battle brought nothing or the report
    /// failed.
    /// </summary>
    private string? award;
    private (int Stars, int Score, bool IsBest) result;
    /// <summary>
    /// Stars lit in this showing, and so the index of the next one; result.Stars must not exceed
    /// the three entries of the arrays.
    /// </summary>
    private int lit;
    private int preScore;
    private bool isTold;
    private bool canAward;
    [Child("level/Label")] private Label pkendLevelTxt = null!;
    [Child("surebtn")] private Button surebtn = null!;
    [Child("surebtn/Label")] private Label sureTxt = null!;
    [Child("toKnightBtn")] private Button toKnightBtn = null!;
    [Child("starLeft")] private Sprite lStarSp = null!;
    [Child("starMiddle")] private Sprite mStarSp = null!;
    [Child("starRight")] private Sprite rStarSp = null!;
    [Child("score")] private Node scoreGO = null!;
    [Child("score/Label")] private Label scoreLabel = null!;
    [Child("newRecord")] private Node newRecordGO = null!;
    [Child("record")] private Node record = null!;
    [Child("record/recordTitlLabel")] private Label recoreTitleLabel = null!;
    [Child("record/recordLabel")] private Label recoreLabel = null!;
    [Child("stage")] private Node stage = null!;

    /// <summary>The way on is there.</summary>
    public bool CanGoOn { get; private set; }

    public void setInfo(string battleId, int starCount, string scoreInfo, int score)
    {
        if (view.battle is not { } battle) return;

        setUI();
        Show();
        // Old routines must stop before the fields are reset, and the reset must precede the
        // report: without a connection ResultPost calls Rewarded at once, and a later reset would
        // lose its answer.
        StopRoutines();
        (award, canAward, isTold, CanGoOn, preScore) = (null, false, false, false, 0);
        // Worked out while MaxLevel is still the old one; it is raised only further down.
        var passed = Passed();
        if (BattleResult.Of(battle, battleId, isWon: true, starCount, scoreInfo, score, passed) is { } report)
            ResultPost.Send(report, reward => Rewarded(reward, battle.IsTower, starCount, score));
        else
            Log.Warning("This battle is not known to the server, so its result is not reported.");

        result = (starCount, score, WriteRecord(battle.IsTower, score));
        if (!battle.IsTower)
        {
            PkProxy.historyBattleLevelDeal(score, starCount);
            // Summed anew over the levels, so that a level won again doesn't count twice.
            if (GameManager.GetPlayerData() is { } player) player.BattleLevelStar = PkProxy.historyBattleLevelDic.Values.Sum(static level => level.MaxStar);
        }

        battle.Statistic.isPass = "1";
        view.sendStatistic();
        // Only a step forward leaves a story to tell, so this compares before MaxLevel is
        // overwritten.
        if (passed > PkProxy.MaxLevel && StoryProxy.getCurStory("1", passed) is not null) StoryView.Untold = passed;
        PkProxy.MaxLevel = passed;
        GM.sound.PlayFanfare("YX001");
        StartRoutine(Celebrate());
    }

    /// <summary>All news at once, then the way on.</summary>
    public override void Back()
    {
        if (CanGoOn) pkEndSureClick();
        else TellAll();
    }

    protected override void Created()
    {
        stars = [lStarSp, mStarSp, rStarSp];
        for (var i = 0; i < stars.Length; i++) starSizes[i] = stars[i].Node.Scale;
        WhenTapped(surebtn, pkEndSureClick);
        WhenTapped(toKnightBtn, toKnightClick);
        EventListener.Of(Node).onClick = _ => TellAll();
        winEffect = MakeEffect("effect/effect_shengli/tiexiao/wineffect", 0, -36, 10);
    }

    private void setUI()
    {
        // MaxLevel is still the one before this victory: a first win on level 7 compares 6 > 6 and
        // leaves the button hidden, a later win compares 7 > 6.
        var canSummon = !PkProxy.isPKTaskPK && GameManager.GetPlayerData()?.StarKey > 0 && PkProxy.MaxLevel > GateOpensAt;
        toKnightBtn.Node.Active = canSummon;
        surebtn.Node.X = canSummon ? -154 : 0;
        sureTxt.Text = PkProxy.isPKTaskPK ? "回到塔上" : "继续冒险";
        surebtn.Node.Y = toKnightBtn.Node.Y = ButtonBelow - iPhoneX.More;
        pkendLevelTxt.Text = $"第{LevelShown}关";
        scoreGO.Active = newRecordGO.Active = record.Active = stage.Active = false;
        lit = 0;
        for (var i = 0; i < stars.Length; i++)
        {
            (stars[i].sprite, stars[i].Node.Scale) = (Dark, starSizes[i]);
            // Those of the last victory would burst again as soon as the pane is seen.
            if (starEffects[i] is { } burst) burst.Active = false;
        }

        var fade = Get<AlphaTween>()!;
        fade.ResetToOrigin();
        fade.PlayForward();
    }

    /// <summary>The highest passed level, now that this one is.</summary>
    private static int Passed()
    {
        var before = PkProxy.MaxLevel;
        // Only the level right after the highest one moves it on, and not beyond lastLv: with 12
        // passed, winning 13 gives 13 if lastLv is 20, but 12 if lastLv is 12; winning level 5
        // again gives 12.
        return PkProxy.curLevel == before + 1 ? Math.Min(PkProxy.curLevel, Math.Max(before, PkProxy.lastLv)) : before;
    }

    /// <summary>A new best, or else the place among the others. Compares with the records before this battle.</summary>
    /// <returns>Whether it is a new best.</returns>
    private bool WriteRecord(bool isTower, int score)
    {
        // An empty recoreLabel tells ShowRecord that there is nothing to show, as in the tower.
        recoreTitleLabel.Text = recoreLabel.Text = "";
        if (isTower) return false;

        // The first score on a level is a best one; an equal score is not.
        if (!PkProxy.historyBattleLevelDic.TryGetValue(PkProxy.curLevel.ToString(), out var best) || score > best.MaxMark)
        {
            Tell("历史最高分：", score.ToString());
            return true;
        }

        var me = GameManager.GetPlayerData()?.PlayerId ?? 0;
        // The friends' list is asked only when the server's list is longer than 99 rows, holds no
        // lower score and doesn't name the player.
        if (Placing.Of(PkProxy.serverRankDatas, score, me) is { } place) Tell("全服排名:", Place(place));
        else if (Placing.Of(PkProxy.friendRankDatas, score, me) is { } among) Tell("好友排名:", Place(among));
        return false;

        static string Place(int place) => $"第{place}名";

        void Tell(string title, string text)
        {
            (recoreTitleLabel.Text, recoreLabel.Text) = (title, text);
            // Both together stand in the middle.
            recoreTitleLabel.Node.X = recoreLabel.Node.X = (recoreTitleLabel.Width - recoreLabel.Width) / 2f;
        }
    }

    private IEnumerator Celebrate()
    {
        Replay(winEffect);
        yield return Yielders.GetWaitForSeconds(FirstStar);

        updateScore(CountTime);
        for (var i = 0; i < result.Stars; i++)
        {
            Light();
            yield return Yielders.GetWaitForSeconds(StarGap);
        }

        // The stars have used part of the counting time: with three it waits 1.6 - 0.9 = 0.7
        // seconds, so the record comes about 2.6 seconds after the start, however many stars there
        // are.
        yield return Yielders.GetWaitForSeconds(CountTime - (result.Stars * StarGap));

        ShowRecord();
        yield return Yielders.GetWaitForSeconds(StampTime * 2);

        ShowAward();
        // Rewarded ends the wait by setting award, even to empty. A reply that can't be read never
        // reaches Rewarded, and then AwardTime ends it.
        for (var waited = 0f; award is null && waited < AwardTime; waited += Clock.Delta) yield return null;

        yield return Yielders.GetWaitForSeconds(AfterAward);

        ShowWay();
    }

    private void TellAll()
    {
        if (isTold) return;

        StopRoutines();
        while (lit < result.Stars) Light();
        updateScore(0.2f);
        ShowRecord();
        ShowAward();
        ShowWay();
    }

    private void Light()
    {
        var (effect, x, y) = bursts[lit];
        starEffects[lit] ??= MakeEffect(effect, x, y, 150);
        Replay(starEffects[lit]);
        var star = stars[lit];
        star.sprite = Lit;
        star.Node.Scale = starSizes[lit] * 1.8f;
        ScaleTween.Begin(star.Node, 0.25f, starSizes[lit]);
        GM.sound.Play("YX100", repeat: true);
        // Last, as the lines above use lit as their index.
        lit++;
    }

    /// <summary>Counts on from the score shown before.</summary>
    private void updateScore(float seconds)
    {
        scoreGO.Active = true;
        // Two tweens would write to the label in turn. The new one starts at preScore: a tap at
        // 4000 of 9000 runs on from 4000 in 0.2 seconds.
        counting?.Kill();
        counting = Tween.Value(preScore, shown => scoreLabel.Text = (preScore = shown).ToString(), result.Score, seconds).Play();
    }

    private void ShowRecord()
    {
        record.Active = recoreLabel.Text.Length > 0;
        // After a tap ShowRecord may run a second time; the stamp falls only once.
        if (!result.IsBest || newRecordGO.Active) return;

        newRecordGO.Active = true;
        newRecordGO.Scale = new Vector3(1.6f, 1.6f, 1);
        ScaleTween.Begin(newRecordGO, StampTime, Vector3.One);
        scoreGO.Scale = new Vector3(1.12f, 1.12f, 1);
        ScaleTween.Begin(scoreGO, StampTime, Vector3.One);
        GM.sound.Play("YX101", repeat: true);
    }

    private void ShowWay()
    {
        // Set before the buttons have risen, so a tap meanwhile can't start the rise again;
        // CanGoOn follows when a button has arrived.
        isTold = true;
        foreach (var button in (ReadOnlySpan<Button>)[toKnightBtn, surebtn])
        {
            // One that is hidden would rise at a later victory, before its news.
            if (button.Node.Active) PositionTween.Begin(button.Node, RiseTime, button.Node.Position with { Y = ButtonY }).onFinished.Set(() => CanGoOn = true);
        }
    }

    private void Rewarded(string? reward, bool isTower, int starCount, int score)
    {
        if (reward is not null && !isTower) Log.Info("胜利回调");
        award = reward ?? "";
        if (canAward || !IsOpen) ResultPost.Tell(award);
        // The tower hears of it only when the server has taken the result.
        if (isTower && reward is not null) GM.facade.Send(Notices.TowerWon, new[] { starCount, score });
    }

    /// <summary>Its turn has come. What is still on its way is shown when it arrives.</summary>
    private void ShowAward()
    {
        if (canAward) return;

        canAward = true;
        // Sends nothing while award is null; Rewarded then finds canAward set and tells it on
        // arrival.
        ResultPost.Tell(award);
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

        GM.sound.PlayTune(SoundManager.QuietMusic);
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
        Hide();
        view.Hide();
    }
}
