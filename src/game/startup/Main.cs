using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Root script of the first scene: logo and notice at the first entry, then the update, the objects that live as long as the program,
/// and a screen that waits for the player's tap.
/// </summary>
public sealed partial class Main : Script
{
    private const string FirstMovie = "logo";
    private const string SecondMovie = "finalopen";
    private const float NoticeTime = 2;
    private const float TimeAtFullBar = 1;

    private static readonly PerRun<State> state = new(() => new State());

    private string? curMovieStr;
    private bool hasTapped;
    private double noticeEnd;

    private sealed class State
    {
        public bool LogoHasBeenPlayed;
        public System.Text.Json.JsonElement? Version;
        public string? News;
    }

    /// <summary>The notice screen.</summary>
    public Node? fcm { get; set; }

    /// <summary>Logo and notice have been seen since the program started.</summary>
    public static bool logoHasBeenPlayed { get => state.Value.LogoHasBeenPlayed; set => state.Value.LogoHasBeenPlayed = value; }

    /// <summary>Why the player has been led to the title. The question for a download says it, and the title itself once it is ready.</summary>
    internal static string? News { get => state.Value.News; set => state.Value.News = value; }

    /// <summary>Called by name when a movie is over.</summary>
    public void VideoComplete()
    {
        switch (curMovieStr)
        {
            case FirstMovie when !hasTapped:
                PlayMovie(SecondMovie);
                break;
            case FirstMovie or SecondMovie:
                // Two taps lead through films and notice, whenever they come; after the first film, one.
                var goesOn = hasTapped && curMovieStr == SecondMovie;
                curMovieStr = "end";
                if (goesOn) Begin();
                else FinalVideoDoneCallback();
                break;
        }
    }

    /// <summary>The update is done, or there was none.</summary>
    public void UpdateDone()
    {
        updateVO.doneSize = updateVO.totalSize;
        UpdatePercent();
        if (ServerSettings.Current.IsFriends && state.Value.Version is not null && VersionText("rules").Length == 0) News = Session.NamesNoRules;
        StartRoutine(Config.Coroutine.DelayCoroutine(Enter, TimeAtFullBar));
    }

    protected override void Started()
    {
        if (logoHasBeenPlayed) FinalVideoDoneCallback();
        else
        {
            PlayMovie(FirstMovie);
            Movie.MakeReady(SecondMovie);
        }
    }

    protected override void EveryFrame()
    {
        hasTapped |= Input.WentDown || Input.BackWentDown;
        if (noticeEnd == 0 || (Clock.Uptime < noticeEnd && !Input.WentDown)) return;

        noticeEnd = 0;
        Begin();
    }

    private void PlayMovie(string name)
    {
        curMovieStr = name;
        Movie.Play(name, Node.Name);
    }

    private void FinalVideoDoneCallback()
    {
        if (logoHasBeenPlayed || fcm is null)
        {
            Begin();
            return;
        }

        fcm.Active = true;
        noticeEnd = Clock.Uptime + NoticeTime;
    }

    private void Begin()
    {
        if (fcm is not null) fcm.Active = false;
        logoHasBeenPlayed = true;
        GM.clickSound = true;
        Initial();
        checkUpdate();
        GM.sound.PlayMusic("YY001", Config.PersistData_soundVolume.Get(), "preLoad/Sound");
    }

    private static void Initial()
    {
        // Nothing of an earlier session may lie over the title, or be tapped when its player is gone.
        Scene.Find<PopManager>()?.HideAll();
        LoadingManager.Instance?.EndAll();
        MvcExpand.ClearAll();
        GM.Init();
        CreateBG();
    }

    private static void CreateBG()
    {
        var background = Node.Copy(GM.asset.loadPreLoadPrefab("Background"));
        ViewUtil.ResetPos(background, Scene.Find("UI")!);
        var screen = background.Get<LoginBackground>()!;
        MvcExpand.EXP_RegisterObserver(Notices.Update, screen.GameUpdate, screen);
        MvcExpand.EXP_RegisterObserver(Notices.ShowVersion, screen.ShowVersion, screen);
    }

    private static void Enter()
    {
        InitialManager<PopManager>("login");
        InitialManager<NetManager>("login");
        InitialManager<ThirdPlatformManager>("login");
        InitialManager<BubbleManager>("login");
        InitialManager<LoadingManager>("login");
        InitialManager<ClickEffectManager>("main");
        GM.facade.Send(Notices.Update, Config.Notification.StateType.End);
        GameManager.Instance.GetASPNotice();
        GM.facade.Send(Notices.ShowVersion);
        if (News is { } news) GM.facade.Send(Notices.ShowBubble, news);
        News = null;
    }

    /// <summary>Makes an object that lives as long as the program, unless it is there.</summary>
    private static void InitialManager<T>(string module) where T : Script
    {
        if (Scene.Find<T>() is not null) return;

        var made = Node.Copy(GM.asset.loadModuleComPrefab(module, typeof(T).Name));
        (made.Get<T>() as BaseGO)?.Initial();
        made.KeepAcrossScenes();
    }
}

/// <summary>The notice screen of the first scene.</summary>
public sealed class FCM : Script
{
    public Picture? iOS { get; set; }

    public Picture? android { get; set; }

    protected override void Started()
    {
        if (Get<PictureWidget>() is { } widget && android is not null) widget.Picture = android;
    }
}
