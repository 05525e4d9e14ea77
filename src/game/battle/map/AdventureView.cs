using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>
/// The map of the adventure: one chapter at a time, its parts as cards with a button for each level. From here a tap leads through story
/// and entry pane into a battle, and after the battle back to a map that shows what has changed.
/// </summary>
public sealed partial class AdventureView : BaseView, IPage
{
    public const string NAME = "AdventureView";

    /// <summary>Which way the cards come in: a later chapter was chosen, an earlier one, or the same chapter is drawn anew.</summary>
    public const int Later = 0, Earlier = 1, Refresh = 2;

    private const string Module = "adventure";
    private const float DarkTime = 0.3f;

    private static readonly Color dark = new(0.2f, 0.2f, 0.2f);

    private AdventureProxy proxy = null!;
    private PartScroll partScroll = null!;
    private StarAwardIcon starAwardIcon = null!;
    private ChapterUnlock? chapterUnlock;
    private bool isOpen;
    private bool firstOpen = true;
    private bool isHistoryAsked;
    private bool isAnnounced;
    private bool isInBattle;

    [Child("bg")] private PictureWidget bgTex = null!;
    [Child("partScroll")] private Node scrollNode = null!;
    [Child("way/backBtn")] private Button backBtn = null!;
    [Child("getStarAwardBtn")] private Node starNode = null!;

    /// <summary>The chapter whose parts are shown.</summary>
    public int Shown { get; private set; } = 1;

    public override bool IsOpen => isOpen;

    private Chapter ShownChapter => proxy.chapterDic[Shown];

    /// <summary>The level last opened was the next one to play, it has been won, and it was the last of its chapter.</summary>
    private bool HasJustEndedChapter => PkProxy.isOnPassLv && PkProxy.curLevel == PkProxy.MaxLevel && proxy.EndsChapter(PkProxy.MaxLevel);

    /// <summary>An update has brought a chapter to somebody who had won everything.</summary>
    private bool HasNews => firstOpen && proxy.EndsChapter(PkProxy.MaxLevel) && !PartItem.IsWelcomed(PkProxy.MaxLevel + 1);

    // ---- the page

    void IPage.Open()
    {
        isOpen = Node.Active = true;
        tweenAlpha?.onFinished.Set(HideMainPage);
        tweenAlpha?.PlayForward();
        if (isInBattle) tweenAlpha?.SetToFinal();
        isInBattle = false;
        enterPkPane?.close();
        if (!isHistoryAsked) AskHistory();
        if (firstOpen && StoryView.Untold == PkProxy.MaxLevel && PkProxy.MaxLevel > 0)
        {
            TellRest();
            return;
        }

        updateAdventure();
        GM.facade.Send(Notices.ShowMainUI);
        ShowCorners(false);
        GM.WarpGateBackToAdventure = false;
    }

    void IPage.Close()
    {
        if (isOpen || isInBattle)
        {
            isInBattle = GM.inPkModule;
            ShowCorners(!isInBattle);
        }

        isOpen = false;
        // The battle is there already: nothing of the map may lie over it.
        if (!Node.ActiveInTree || tweenAlpha is null || isInBattle)
        {
            Hide();
            return;
        }

        tweenAlpha.onFinished.Set(Hide);
        tweenAlpha.PlayReverse();
    }

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        this.proxy = (AdventureProxy)proxy;
        this.proxy.init();
        PkProxy.init();
        Shown = this.proxy.Reached;
        bgTex.Picture = Background;
        CreateTitles();
        partScroll = scrollNode.Add<PartScroll>();
        starAwardIcon = starNode.Add<StarAwardIcon>();
        Sheets.WhenTapped(this, backBtn.Node, Back);
        GM.facade.Send(Notices.ShowMainUI);
        AskHistory();
    }

    /// <summary>Draws the map as the player's progress has it now, and celebrates a chapter that has just opened.</summary>
    public void updateAdventure()
    {
        // The module is made with the scene, before anybody looks at the map.
        if (!isOpen)
        {
            Node.Active = false;
            return;
        }

        GM.sound.PlayTune(SoundManager.QuietMusic);
        TutorManager.SendNotification_TutorGo("Adventure" + Config.TutorExtraMsg.Open);
        if (HasNews || (!firstOpen && HasJustEndedChapter))
        {
            AnnounceNextChapter();
            return;
        }

        showPartList(firstOpen ? Earlier : Refresh);
        firstOpen = false;
    }

    /// <summary>Shows the parts of the chosen chapter. After a new one was announced, that is the new one.</summary>
    public void showPartList(int dir)
    {
        // A victory that the server does not take locks its chapter again, and no arrow leads out of there.
        if (dir == Refresh && (isAnnounced || Shown > proxy.Reached)) TurnTo(proxy.Reached);
        isAnnounced = false;
        DressTitles();
        ChangeBackground();
        partScroll.setChaper(ShownChapter, dir);
        starAwardIcon.setInfo(Shown, ShownChapter);
    }

    public void setHistorylevelDatas(List<HistoryBattleLevelRP> list)
    {
        // What the server does not know did not happen.
        PkProxy.historyBattleLevelDic.Clear();
        foreach (var level in list)
        {
            if (level.LevelCode is not { } code) continue;

            PkProxy.historyBattleLevelDic[code] = level;
            PkProxy.preBattleLevelDeal(code);
        }

        if (!isOpen || firstOpen) return;

        partScroll.RefreshStars();
        starAwardIcon.setInfo(Shown, ShownChapter);
    }

    public override void Fetch()
    {
        AskHistory();
        starAwardIcon.AskClaimed();
    }

    public static void shakeCamera() => Camera.Main?.Node.GetOrAdd<SC_shakeCamera>().shakeCamera();

    protected override void Created() => Register(NAME);

    protected override void EveryFrame() => DragTitles();

    // ---- chapters

    private Picture? Background => GM.asset.getTexture($"Wmap{Shown}", Module);

    private void AnnounceNextChapter()
    {
        // Once, wherever the player looks or goes from here.
        PkProxy.isOnPassLv = firstOpen = false;
        isAnnounced = true;
        chapterUnlock ??= ChapterUnlock.Create(Node);
        chapterUnlock.setInfo(proxy.Reached, proxy.chapterDic[proxy.Reached].chapterTitle);
    }

    // The next picture is put up in the dark.
    private void ChangeBackground()
    {
        if (bgTex.Picture == Background) return;

        ColorTween.Begin(bgTex.Node, DarkTime, dark);
        Timer.invoke(LightBackground, DarkTime);
    }

    private void LightBackground()
    {
        if (!this.Alive()) return;

        bgTex.Picture = Background;
        ColorTween.Begin(bgTex.Node, DarkTime, Color.White);
    }

    // ---- odds and ends

    private void AskHistory()
    {
        isHistoryAsked = true;
        NetManager.Send<List<HistoryBattleLevelRP>>(
            new BattleRQ { Type = BattleRQ.History },
            static levels => GM.facade.Send(Notices.HistoryLevels, levels ?? []),
            // Without it all stars are dark. The next opening tries again.
            () => isHistoryAsked = false);
    }

    private void Hide()
    {
        Node.Active = false;
        enterPkPane?.close();
        starAwardIcon.closeStarAwardPane();
    }

    /// <summary>Whoever quit at her last victory hears what came after it. The story leads back here.</summary>
    private static void TellRest()
    {
        (PkProxy.curLevel, PkProxy.isOnPassLv) = (PkProxy.MaxLevel, true);
        PageManager.GoTo(null);
        GM.facade.Send(Notices.HideMainUI);
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        GM.facade.Send(Notices.CheckStory, "1");
    }

    private static void HideMainPage() => (GM.facade.RetrieveMediator(Pages.Main)?.ViewComponent as MainUI)?.HideMainPage();

    // The two round buttons above the lower bar would lie on the cards, and one of them leads here.
    private static void ShowCorners(bool show) => PageManager.Instance?.ShowCorners(show);

    public override void Back()
    {
        // A battle that was paid for is waited for.
        if (!PkProxy.IsStarting) PageManager.GoTo(Pages.Main);
    }
}
