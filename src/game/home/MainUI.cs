/*
 * Draws the home screen and slides its side panels. Started fills it through Display and brings
 * the panels in with Tween; InitialAction starts the music, wires dots and taps, and sets where
 * the panels come to rest. Two states are kept apart: hasPlayed for the side panels,
 * showHideToggle for the screen as a whole. Buttons wired through Bind react only while
 * interactive_self is true.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The home screen: the chosen knight in the middle, the ways to everything else at the edges.</summary>
public sealed partial class MainUI : FadingPage
{
    private const float _BGDuration = 1;

    /// <summary>Share of the music that stays while somebody speaks.</summary>
    private const float _finalVolume = 0.2f;

    /// <summary>
    /// True while the side panels are in or sliding in. Tween reads it as the state before the call
    /// and flips it last.
    /// </summary>
    private bool hasPlayed;

    public DialogueBtn dialogueBtn { get; set; } = null!;

    public Button BTN_Search { get; set; } = null!;

    public Button BTN_Message { get; set; } = null!;

    public Button BTN_Heart { get; set; } = null!;

    public Button BTN_Rank { get; set; } = null!;

    public Button BTN_Activity { get; set; } = null!;

    public Button BTN_PKTask { get; set; } = null!;

    public Button BTN_Task { get; set; } = null!;

    public Button BTN_Intergral { get; set; } = null!;

    public Button BTN_Packet { get; set; } = null!;

    public Button Btn_Gift { get; set; } = null!;

    public MainPortrait portrait { get; set; } = null!;

    /// <summary>Stands in the middle while no knight does.</summary>
    public Garden garden { get; set; } = null!;

    public DialogueAgain again { get; set; } = null!;

    public Choice choice_A { get; set; } = null!;

    public Choice choice_B { get; set; } = null!;

    public DialogueBubble newDialogueBubble { get; set; } = null!;

    public PositionTween LeftPartTween { get; set; } = null!;

    public PositionTween RightPartTween { get; set; } = null!;

    public Label TX_knightName { get; set; } = null!;

    /// <summary>The main screen is shown, not the map or a story.</summary>
    public bool showHideToggle { get; private set; }

    // Nobody is left in the middle of a talk.
    protected override Action? BackAction => isTalking ? static () => { } : Exit;

    // ---- the page comes and goes

    public override void Open()
    {
        base.Open();
        TutorManager.SendNotification_TutorGo(Node.Name + Config.TutorExtraMsg.Open);
    }

    public override void Display()
    {
        DisplayPortrait();
        dialogueBtn.Display();
        // One task with a Finished other than 0 is enough for the mark; no task list means no
        // mark.
        ShowTip(BTN_Task, Players.Client.Tasks?.Exists(static task => task.Finished != 0) ?? false);
        DisplayPresents();
    }

    public void ShowMainUI()
    {
        showHideToggle = true;
        GM.facade.Send(Notices.OpenBars);
        TellTutorial();
        if (PageManager.Instance is { } frame)
        {
            frame.Node.Active = true;
            frame.OpenEffect();
        }

        Log.Info("ShowMainUI");
    }

    public void HideMainUI()
    {
        showHideToggle = false;
        PageManager.Instance?.CloseEffect();
        GM.facade.Send(Notices.CloseBars);
        Log.Info("HideMainUI");
    }

    public void HideMainPage() => Node.Active = false;

    public MainPortrait GetPortrait() => portrait;

    /// <summary>Slides the side panels in or out.</summary>
    /// <param name="callback">Runs when they have arrived.</param>
    public void Tween(Action? callback = null)
    {
        // Only the left panel carries the callback, so it is not run once for each panel. Without
        // a callback an empty one takes its place, which keeps that of an earlier slide from
        // running again.
        LeftPartTween.onFinished.Set(callback ?? (static () => { }));
        if (callback is null) RightPartTween.onFinished.Clear();
        // hasPlayed still holds the old state here. On the first call it is false: the search
        // button appears, the panels slide in, and it turns true. The next call hides the button
        // at once and slides them out.
        BTN_Search.Node.Active = !hasPlayed;
        if (hasPlayed)
        {
            GM.facade.Send(Notices.CloseBars);
            LeftPartTween.PlayReverse();
            RightPartTween.PlayReverse();
        }
        else
        {
            GM.facade.Send(Notices.OpenBars);
            TellTutorial();
            LeftPartTween.PlayForward();
            RightPartTween.PlayForward();
        }

        hasPlayed = !hasPlayed;
    }

    // ---- who stands here

    /// <summary>Chooses the knight who collects hearts, talks and goes on dates.</summary>
    public void SetIndexKnight(string code)
    {
        // The place is given before Display runs, since the gift button depends on GetIndexKnight.
        // The portrait need not change: DisplayPortrait shows the visitor or the main knight.
        Places.Give(code, KnightIndexShowRQ.OnMainScreen);
        Display();
        GM.facade.Send(Notices.SetIndexKnightDone);
    }

    // ---- marks and buttons that activities switch

    public void setActivityRedPot(bool show) => ShowTip(BTN_Activity, show);

    public void setIntergralRedPot(bool show) => ShowTip(BTN_Intergral, show);

    /// <summary>
    /// Takes the button's name, whether it is shown and whether it has a dot, in this order:
    /// packet_btn, true, false shows the packet button without a dot. Only the exact text "true"
    /// counts. An unknown name changes nothing; a known one needs all three entries, or the
    /// indexing throws.
    /// </summary>
    public void SetBtnState(string[] info)
    {
        var button = info[0] switch
        {
            "packet_btn" => BTN_Packet,
            "intergral_btn" => BTN_Intergral,
            _ => null,
        };
        if (button is null) return;

        button.Node.Active = info[1] == "true";
        ShowTip(button, info[2] == "true");
    }

    // ---- the music steps back while somebody speaks

    public void BGFadeIn()
    {
        Log.Info("BGFadeIn");
        FadeMusic(1);
    }

    public void BGFadeOut()
    {
        Log.Info("BGFadeOut");
        FadeMusic(_finalVolume);
    }

    protected override void Started()
    {
        base.Started();
        Display();
        // Tween is a toggle; it slides the panels in here because hasPlayed starts as false.
        Tween();
        AddEffect(BTN_Search.Node, "effect/prefab/adventure/tansuo", 0);
        AddEffect(Node, "effect/prefab/adventure/yinghuochun", 470);
        KnightOverviewUI_V2.Prepare();
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        GM.sound.PlayTune(SoundManager.QuietMusic);
        BindDot(BTN_Rank, DotNotificationManager.Rank);
        BindDot(BTN_Message, DotNotificationManager.Message);
        BindButtons();
        portrait.Initial();
        dialogueBtn.Initial();
        AddChild(portrait);
        AddChild(dialogueBtn);

        // On wide screens the panels stand at the edges all the same, on narrow ones not beyond them.
        var aside = MathF.Min(iPhoneX.Width - (Screen.UnitHeight * Config.MyAspect), Config.Self_DeltaWidth) / 2;
        // Half the smaller of spare width and Self_DeltaWidth. With a spare width of 200 and a
        // limit of 150, aside is 75 and the panels rest at -75 and 75. With a spare width of -100
        // it is -50, and they move inwards to 50 and -50.
        LeftPartTween.to = new Vector3(-aside, LeftPartTween.to.Y, 0);
        RightPartTween.to = new Vector3(aside, RightPartTween.to.Y, 0);
        BTN_Heart.Node.Active = false;
        StartHeartCount();
    }

    private static void BindDot(Button button, string path)
    {
        if (button.Get<DotNotificationer>() is { } dot) DotNotificationManager.Instance?.InitialIDotNotification(dot, [path]);
    }

    private static void AddEffect(Node parent, string path, int y)
    {
        if (GM.asset.loadEffPrefab(path) is { } effect) ViewUtil.AddChild(parent, effect.Copy(), 0, y);
    }

    private static void ShowTip(Button button, bool show)
    {
        if (button.Node.Child("Tip") is { } tip) tip.Active = show;
    }

    private void TellTutorial()
    {
        TutorManager.SendNotification_TutorGo("PageManager(Clone)" + Config.TutorExtraMsg.Open);
        TutorManager.SendNotification_TutorGo("MainPage(Clone)" + Config.TutorExtraMsg.Open);
    }

    /// <summary>
    /// Kills the running fade first, since two at once would pull the volume in different
    /// directions. The new one ends at the player's setting times the share: with a setting of 0.5,
    /// BGFadeOut ends at 0.1 and BGFadeIn at 0.5.
    /// </summary>
    private void FadeMusic(float share)
    {
        Engine.Tween.Kill(this);
        Engine.Tween.Value(GM.sound.GetMusicVolume, GM.sound.SetMusicVolume, Config.PersistData_soundVolume.Get() * share, _BGDuration).Id(this).Play();
    }

    private void DisplayPortrait()
    {
        // A visitor who is not among the player's knights is not found, and the main knight stands
        // in. With neither, the garden takes the place, so exactly one of portrait and garden is
        // active.
        var knight = Players.GetPlayerKnightByCode(visitor) ?? Players.GetMainKnight();
        portrait.Node.Active = knight is not null;
        garden.Node.Active = knight is null;
        if (knight is null) garden.Dress(Players.GetGoddessSkinCode());
        if (BTN_Heart.Node.Parent is { } heartArea) heartArea.Active = knight is not null;
        if (knight?.Code is not { } code) return;

        portrait.SetPortrait(Players.GetKnightSkinCodeByCode(code), Config.SkinName_Face0);
        portrait.awakened.Show(knight.AwakenLevel);
        // While he talks, it stands on his speech.
        TX_knightName.Node.Parent!.Active = !isTalking;
        TX_knightName.Text = GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)?.GetKnightByCode(code)?.Knight_name ?? "";
    }

    private void BindButtons()
    {
        Bind(BTN_Search, () =>
        {
            PageManager.GoTo(Pages.Adventure);
            GM.sound.Play("YX089");
        });
        Bind(BTN_Heart, ClickHeart);
        Bind(BTN_Message, () => Sheets.Open<MessagePop>());
        Bind(Btn_Gift, ChoosePresent);
        Bind(BTN_Rank, () => Sheets.Open<RankPop>());
        ActivityProxy.checkHasActivityAward();
        Bind(BTN_Activity, () => OpenModule(MVCConst.ACTIVITY));
        Bind(BTN_PKTask, () =>
        {
            // Reaching the limit is enough: if it were 20, level 19 would get the bubble and level
            // 20 would open the module.
            if (PkProxy.MaxLevel < Limits.LevelBeforeTower) GM.facade.Send(Notices.ShowBubble, $"梦神之境将于{Limits.LevelBeforeTower}关之后解锁");
            else OpenModule(MVCConst.PKTASK);
        });
        Bind(BTN_Intergral, () => OpenModule(MVCConst.Intergral));
        Bind(BTN_Packet, () => OpenModule(MVCConst.Packet));
        BTN_Task.Node.Active = Main.VersionText("module_task") == "true";
        Bind(BTN_Task, () => OpenModule(MVCConst.TASK));
    }

    /// <summary>
    /// interactive_self is read at each tap, not when the button is bound, so one binding serves
    /// while the screen is locked and after.
    /// </summary>
    private void Bind(Button button, Action action) => button.onClick.Add(() =>
    {
        if (interactive_self) action();
    });

    private static void OpenModule(string name) => GM.facade.Send(Notices.OpenModule, name);

    private static void Exit()
    {
        if (PlatformName.UseSDKExit) PlatformSDK.Exit();
        else Questions.AskExit();
    }
}
