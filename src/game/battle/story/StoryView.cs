using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>
/// Plays the stories: the one before a battle, the one after it, the opening of a new player, and all of a part again.
/// A tap completes the line, the next one goes on.
/// </summary>
public sealed partial class StoryView : BaseView
{
    public const string NAME = "StoryView";

    private const string Before = "0";
    private const string After = "1";
    private const string ToKnight = "2";
    private const string Seen = "true";
    private const string TakesName = "setPlayerName";
    private const string TapSound = "YX099";
    private const float OpeningTime = 0.3f;

    // Touches reach the story while the tutorial holds back everything else.
    private const int TutorLayer = 8;

    private List<RuleConf_story>? curStory;
    private int storyIndex;
    private string isafter = Before;
    private int storyLevel;
    private Part? partInfo;
    private bool isPartStory;
    private bool isPartStoryFirst = true;
    private bool isToKnight;
    private bool startShowWord;
    private bool inCGTime;

    /// <summary>She has her name, but not the rest of the opening. Kept on the device.</summary>
    internal static bool HasOpeningToEnd
    {
        get => ViewUtil.getCacheByStr(OpeningKey) == Seen;
        set => ViewUtil.setCacheByStr(OpeningKey, value ? Seen : "");
    }

    /// <summary>The level that she has won without hearing the story after it to its end; 0 for none. Kept on the device.</summary>
    internal static int Untold
    {
        get => int.TryParse(ViewUtil.getCacheByStr(UntoldKey), out var level) ? level : 0;
        set => ViewUtil.setCacheByStr(UntoldKey, $"{value}");
    }

    private static string OpeningKey => $"{GM.playerId}opening";

    private static string UntoldKey => $"{GM.playerId}untold";

    private string SeenKey => $"{GM.playerId}story{isafter}_{storyLevel}";

    private bool IsSeen => ViewUtil.getCacheByStr(SeenKey).Length > 0;

    /// <summary>A story is skipped by its own button, never by the way.</summary>
    public override void Back() { }

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        FindStage((StoryProxy)proxy);
        ViewUtil.AddClickListener(bgTex.Node, storyClickHandler);
        ViewUtil.AddClickListener(tempbgTex.Node, storyClickHandler);
        ViewUtil.AddClickListener(wordbg, storyClickHandler);
        goBtn.onClick.Set(() => sayComplete(goBtn.Node));
        showBaclTexGO();
    }

    /// <summary>Plays the story of the present level; without one, what comes after it follows at once.</summary>
    /// <param name="phase">"0" before the battle, "1" after it, "2" after it and then on to the star gate.</param>
    public void checkStory(string phase)
    {
        (storyLevel, isPartStory, startShowWord, isToKnight) = (PkProxy.curLevel, false, false, phase == ToKnight);
        showBaclTexGO();
        showCurStory(isToKnight ? After : phase, isFirst: true);
    }

    /// <summary>Plays all stories of a part one after the other.</summary>
    public void showPartStory(Part part)
    {
        (partInfo, storyLevel) = (part, part.levelMin);
        (startShowWord, isPartStory, isPartStoryFirst) = (false, true, true);
        showCurStory(Before, isFirst: true);
    }

    /// <param name="isFirst">The stage opens; else the story goes on from what is there.</param>
    public void showCurStory(string isafter, bool isFirst)
    {
        (this.isafter, storyIndex) = (isafter, 0);
        if (isFirst) EmptyStage();
        contentShow.reset();
        curStory = StoryProxy.getCurStory(isafter, storyLevel);
        if (curStory is null)
        {
            startShowWord = isPartStory;
            if (isPartStory) NextOfPart();
            // What a level brings does not depend on a story.
            else if (storyLevel > 0 && isafter == After) cgShow.showGetCG(() => GoOn(wasPlayed: false));
            else GoOn(wasPlayed: false);
            return;
        }

        if (storyLevel == 0 && !isPartStory && GameManager.HasCharacter) storyIndex = curStory.FindIndex(static line => line.Effect_id2 == TakesName) + 1;
        Prepare(curStory);
        showStoryView("0");
        if (isFirst)
        {
            tweenAlpha!.ResetToOrigin();
            AlphaTween.Begin(tweenAlpha, OpeningTime, 1);
            // The battle has gone, and the home page must not flash up between it and the story.
            if (isafter == After && !isPartStory) DropCurtain(BackCurtain, 1);
        }

        isPartStoryFirst = false;
        setNoStoryHandler();
        showCurInfo(isFirst);
        if (!isPartStory && isafter == Before) GM.facade.Send(Notices.HideMainUI);
    }

    /// <param name="needGoNext">"1": the story goes on with its next line.</param>
    public void showStoryView(string needGoNext)
    {
        Node.Active = true;
        if (needGoNext == "1")
        {
            startShowWord = true;
            storyClickHandler(null);
        }

        if (Node.Active) GM.clickSound = false;
    }

    public void hideStoryView()
    {
        Node.Active = false;
        GM.clickSound = true;
    }

    public void showBaclTexGO() => BlackTexGO.Active = true;

    /// <summary>A tap; without an object the story goes on by itself.</summary>
    public void storyClickHandler(Node? go)
    {
        if (go is not null) GM.sound.Play(TapSound);
        if (!startShowWord || inCGTime) return;

        if (contentShow.wordShowComplete()) contentShow.setWordTime();
        else if (storyIndex < (curStory?.Count ?? 0)) showNextWord();
        else if (isPartStory) NextOfPart();
        else EndStory();
    }

    public void showNextWord()
    {
        if (!startShowWord) return;

        contentShow.reset();
        showCurInfo(isFirst: false);
    }

    /// <summary>The skip button.</summary>
    public void sayComplete(Node? go)
    {
        if (storyLevel < 1)
        {
            EndStory();
            return;
        }

        if (isPartStory) GM.facade.Send(Notices.ShowMainUI);
        else if (isafter == Before) GM.facade.Send(Notices.ShowPkTarget);
        else GoTo(Pages.Adventure);
        TutorManager.SendNotification_TutorGo(MVCConst.TUTOR_STORY_COMPLETE);
        Leave();
        Clear();
    }

    /// <summary>A story can be skipped by those who know it. The opening never: it asks for the player's name.</summary>
    public void setNoStoryHandler() => goBtn.Node.Active = GM.test || (storyLevel != 0 && (isPartStory || IsSeen));

    public void Clear()
    {
        startShowWord = false;
        ClearStage();
        GM.sound.PlayTune(SoundManager.QuietMusic);
    }

    protected override void Created()
    {
        Node.SetLayerBelow(TutorLayer);
        Register(NAME);
    }

    private static void GoTo(string page) => PageManager.GoTo(page);

    private void NextOfPart()
    {
        while (isafter == Before || storyLevel < partInfo!.levelMax)
        {
            if (isafter == After) storyLevel++;
            isafter = isafter == After ? Before : After;
            if (StoryProxy.getCurStory(isafter, storyLevel) is null) continue;

            showCurStory(isafter, isPartStoryFirst);
            return;
        }

        Leave();
        GM.facade.Send(Notices.ShowMainUI);
        Clear();
    }

    private void EndStory()
    {
        // Another tap must not end it twice.
        startShowWord = false;
        if (storyLevel > 0) ViewUtil.setCacheByStr(SeenKey, Seen);
        if (storyLevel > 0 && isafter == After) cgShow.showGetCG(() => GoOn(wasPlayed: true));
        else GoOn(wasPlayed: true);
        Clear();
    }

    /// <summary>What comes after a story, or in place of one that is not there.</summary>
    private void GoOn(bool wasPlayed)
    {
        // Behind a battle the home page must not flash up either.
        if (wasPlayed || isafter == After) Leave();
        else hideStoryView();
        if (storyLevel < 1)
        {
            // However the opening ends, its player gets a name and a game.
            if (GameManager.HasCharacter) PageManager.CreateDone();
            else PageManager.StartCreate();
        }
        else if (isafter == Before)
        {
            GM.facade.Send(Notices.ShowPkTarget);
            if (wasPlayed) TutorManager.SendNotification_TutorGo(MVCConst.TUTOR_STORY_COMPLETE);
        }
        else if (isToKnight)
        {
            GoTo(Pages.Gate);
            GM.facade.Send(Notices.CloseBars);
            GM.WarpGateBackToAdventure = true;
        }
        else
        {
            GoTo(Pages.Adventure);
            TutorManager.SendNotification_TutorGo(MVCConst.TUTOR_STORY_COMPLETE);
        }
    }
}
