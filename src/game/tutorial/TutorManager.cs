using System.Collections;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Leads new players through their first battles and pages. Screens tell it what happens, it shows what can be done next.
/// The script lies beside it, and so does what it shows.
/// </summary>
public sealed partial class TutorManager : BaseGO
{
    public const string TuTorName_Date = "TuTorName_Date";
    public const string Key_FirstTimeGainFirefly = "KEY_FIRSTTIMEGAINFIREFLY";
    public const string Key_FirstTimeAddFavor = "KEY_FIRSTTIMEADDFAVOR";

    private static readonly Only<TutorManager> only = new();

    private SealedTutorVO course = null!;
    private SealedTutorVO date = null!;
    private PageGoToBTN[] pageGotoBTNs = [];
    private PkView? page;
    private Battle? lesson;
    private int lessonBeganWith;
    private int passed;

    /// <summary>None before the main scene is complete, and none while the game is cut off from its world.</summary>
    public static TutorManager? Instance => only.Now;

    /// <summary>The back key works while nothing of the tutorial is on the screen.</summary>
    public static bool AndroidBackBtnInteractive => Instance is not { IsInCharge: true };

    /// <summary>What runs now: stage and step of the first days, from 1.</summary>
    public (int Stage, int Step) Place => IsRunning ? (passed + course.StageIndex + 1, course.StepIndex + 1) : (stageDone.Length, 0);

    /// <summary>The first days have something to show or wait for something.</summary>
    public bool IsRunning => course.isRunning;

    public static void SendNotification_TutorGo(string msg) => GM.facade.Send(Notices.TutorGo, msg);

    /// <summary>Something happens for which there is a lesson beside the first days'. Each is given once on a device.</summary>
    public static void Offer(string tutorial, string stage)
    {
        if (Instance is not { } manager || tutorial != TuTorName_Date || manager.DateStage(stage) is not { } lesson) return;

        manager.date.EnqueueStage(lesson);
        manager.date.StartTutorMode();
    }

    public void StartTutorMode()
    {
        course.StartTutorMode();
        StartRoutine(Run());
    }

    /// <summary>Remembers how far she is, here and in her world.</summary>
    public static void SetGuideStep(int step)
    {
        Log.Info($"SetGuideStep {step}");
        TutorStep.guideStep = step;
        if (GameManager.GetPlayerData() is { } player) player.GuideStep = step;
        NetManager.Send(new GuideRQ { Step = step });
    }

    protected override void InitialAction()
    {
        only.Now = this;
        course = new SealedTutorVO("First days", this);
        date = new SealedTutorVO(TuTorName_Date, this);
        way = new NodeStock(linePanel);
        lightenCamera.Follows = Camera.Main;
        if (PageManager.Instance is { } bars)
            pageGotoBTNs = [.. new[] { bars.GoToMain, bars.GoToGoddess, bars.GoToKnight, bars.GoToGate, bars.GoToShop, bars.GoToDate }.Select(static button => button.Get<PageGoToBTN>()!)];
        foreach (var page in (ReadOnlySpan<int>)[Goddess, Knights, Gate, Date]) pageGotoBTNs[page].Lock();
        MvcExpand.EXP_RegisterObserver(Notices.TutorGo, Hear, this);
        InitialStepMap();
    }

    // She is on her own: nothing may stay dark or closed.
    protected override void Disabled()
    {
        if (!hasInitial) return;

        Clear();
        GiveFree();
    }

    private void Hear(string text)
    {
        if (!this.Alive()) return;

        if (PieceStage(text) is { } met)
        {
            quietUntil = Clock.Time + AfterGoals;
            date.EnqueueStage(met);
            date.StartTutorMode();
        }

        course.Hear(text);
        date.Hear(text);
    }

    // After the events of a frame: the tap that ends a step must not touch what the next one lights up.
    private IEnumerator Run()
    {
        while (true)
        {
            yield return null;

            LookAround();
            if (isAside) continue;

            LookAfterBattle();
            course.Step();
            date.Step();
        }
    }

    /// <summary>The lessons of a battle begin.</summary>
    private void BattleBegins()
    {
        page = Scene.Find<PkView>();
        lesson = page?.battle;
        // Some begin this level in the middle of its lessons.
        if (lesson?.Rules.Level == CakeLevel) TutorStep.guideStep = CakeLesson;
        lessonBeganWith = TutorStep.guideStep;
        quietUntil = Clock.Time + AfterGoals;
        // A link that is drawn before it is shown would never be shown.
        SetInteractive(onlyTutor: true);
    }

    /// <summary>A battle that ends without a victory is begun again with all its lessons, from the map or at once.</summary>
    private void LookAfterBattle()
    {
        if (lesson is not { IsWon: false } || lesson == page?.battle) return;

        lesson = null;
        TutorStep.guideStep = lessonBeganWith;
        HideBlackBoard(onlyTutor: false);
        course.GoTo(course.curStage!.BattleStep);
    }

    /// <summary>A part of the lessons is over: the screen is hers again.</summary>
    private void Learnt(int step)
    {
        GiveFree();
        SetGuideStep(step);
    }

    /// <summary>She plays this battle to its end without help. It has to be won before that counts.</summary>
    private void GoOnAlone(int step)
    {
        GiveFree();
        TutorStep.guideStep = step;
    }

    private void UnLock(int page) => pageGotoBTNs[page].UnLock(true);

    private static bool IsMainScreenShown() => GM.facade.RetrieveMediator(Pages.Main)?.ViewComponent is MainUI { showHideToggle: true };

    private static bool AreRewardsOut() => Scene.Find<PkEndAward>() is not null;

    private static bool HasLeftVictory() => Scene.Find<PkWinPane>() is not { IsOpen: true };

    /// <summary>He has come, and the gate has shown him; or nobody saw it, because the line was broken.</summary>
    private static bool HasFirstKnight() => GameManager.GetPlayerData()?.Knights is { Count: > 0 } && Scene.Find<WarpGateUI>() is not { Enable: false };

    /// <summary>The line broke at her wish. It is back, she still has her key, and the gate can be asked again.</summary>
    private static bool IsWishUnheard() =>
        Session.Current.State == SessionState.Playing && GameManager.GetPlayerData() is { Knights: null or [], StarKey: >= Config.Readonly.starKeyNumPerGainKnight } && Scene.Find<WarpGateUI>() is { Enable: true };

    /// <summary>With him dates, gifts and talks begin.</summary>
    private static void ChooseFirstKnight()
    {
        if (GameManager.GetPlayerData()?.Knights is not [{ Code: { } code }, ..]) return;

        GM.facade.Send(Notices.SetIndexKnight, code);
        KnightUI.SetIsMain(code);
    }

    /// <summary>Leaves out the stages that are behind her, and does what they would have left behind.</summary>
    private void Resume(IReadOnlyList<TutorStageVO> stages)
    {
        var player = GameManager.GetPlayerData();
        TutorStep.guideStep = player?.GuideStep ?? 0;
        // Whoever has won a level needs none of its lessons, even if the step was lost on its way.
        var first = stages.Count;
        while (first > 0 && TutorStep.guideStep < stageDone[first] && !stages[first - 1].IsBehind(player?.MaxBattleLevel ?? 0)) first--;
        passed = first;
        foreach (var stage in stages.Take(first)) stage.DoneAction?.Invoke();
        // He may have come before there were lessons.
        if (player?.Knights is { Count: > 0 }) UnLock(Knights);
        if (first == stages.Count)
        {
            Log.Info("引导已过");
            return;
        }

        SetGuideStep(stageDone[first]);
        foreach (var stage in stages.Skip(first)) course.EnqueueStage(stage);
    }
}
