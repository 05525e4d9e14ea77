using Orvane.Engine;

namespace Orvane;

/// <summary>
/// An evening with the index knight: the lake with its boxes, his figure on the way, the bottle of fireflies, and under the thumb all that the player can do.
/// </summary>
public sealed partial class DatePage : WidgetTweenPage, IPage
{
    private const float FadeTime = 1;

    // Page and home are seen through each other for a third of the way only, whichever way she goes.
    private static readonly PerRun<(Curve In, Curve Out)> fades = new(static () => (
        new Curve(new CurveKey(0, 0, 0, 3), new CurveKey(0.35f, 1, 3, 0), new CurveKey(1, 1, 0, 0)),
        new Curve(new CurveKey(0, 0, 0, 0), new CurveKey(0.65f, 0, 0, 3), new CurveKey(1, 1, 3, 0))));
    private const float Following = 0.1f;

    private bool isFollowing;
    private Action takeBackQuestion = static () => { };

    public Picture? nomralBG { get; set; }

    public Picture? springFestivalBG { get; set; }

    /// <summary>Hearts hang over the town. No day asks for them yet.</summary>
    public Picture? voluntinesBG { get; set; }

    public PictureWidget BG { get; set; } = null!;

    public DateRollCard rollCard { get; set; } = null!;

    public DateBubble normalBubble { get; set; } = null!;

    public DateBubble springFestivalBubble { get; set; } = null!;

    public DateBubble voluntinesBubble { get; set; } = null!;

    public DateDialogueBtn dialogueBtn { get; set; } = null!;

    public QMD_V2 qmd { get; set; } = null!;

    public QMDParticleSystem gainEffect { get; set; } = null!;

    public ChessBoard chessBoard { get; set; } = null!;

    public DateQRig qRig { get; set; } = null!;

    public Label TX_Gold { get; set; } = null!;

    public Label TX_Money { get; set; } = null!;

    public Label TX_Love { get; set; } = null!;

    public Label TX_Energy { get; set; } = null!;

    public Label TX_CountDown { get; set; } = null!;

    public Label TX_CountDownDoneTip { get; set; } = null!;

    public Button BTN_Help { get; set; } = null!;

    public Button BTN_Biography_Theater { get; set; } = null!;

    public Biography_Theater biography_Theater { get; set; } = null!;

    public Button BTN_Back { get; set; } = null!;

    public Button BTN_GoldFinger { get; set; } = null!;

    public Button BTN_Change { get; set; } = null!;

    public Button BTN_Go { get; set; } = null!;

    public Node AddMoney { get; set; } = null!;

    public Node AddGold { get; set; } = null!;

    public static bool isWinter => Clock.Now.Month is 11 or 12 or 1;

    public static bool LocalisSpringFestival => Clock.Now is { Month: 2, Day: 16 };

    /// <summary>Red lanterns hang over the town, but not all year.</summary>
    public static bool isSpringFestival => ActivityProxy.HasNewYearAct && Clock.Now.Month is 1 or 2;

    /// <summary>Fireflies that are in the bottle.</summary>
    public static int HadGainFireFlyNum => (GM.facade.RetrieveMediator(DateMediator.NAME)?.ViewComponent as DatePage)?.evening.HadGainFireFlyNum ?? 0;

    public KnightAppointmentRP? CachedKnightAppointmentRP => evening.Board;

    protected override Action? BackAction => () => AndroidBackBtn.Click(BTN_Back);

    // News of the energy comes before the page was ever opened.
    private DateEvening evening => field ??= new DateEvening(this, static code => Gifts.GetEventByCode(code));

    private static PlayerProxy Players => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;

    private static GiftProxy Gifts => GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!;

    public QMD_V2 GetQMD() => qmd;

    // ---- the page comes and goes

    public override void Open()
    {
        base.Open();
        if (tween_TWEEN is { } tween) tween.curve = fades.Value.In;
        BG.Picture = isSpringFestival ? springFestivalBG : nomralBG;
        GM.sound.PlayTune("YY010");
        qRig.FadeIn(FadeTime);
        chessBoard.WhenDateOpen();
    }

    public override void Close()
    {
        // Every page that is not shown is told to close.
        if (!Node.Active) return;

        base.Close();
        if (tween_TWEEN is { } tween) tween.curve = fades.Value.Out;
        GM.sound.PlayTune(SoundManager.QuietMusic);
        qRig.FadeOut(FadeTime);
        chessBoard.WhenDateClose();
        isFollowing = false;
    }

    /// <summary>Asks how the board stands; the answer is drawn when it comes.</summary>
    public override void Display()
    {
        foreach (var bubble in (ReadOnlySpan<DateBubble>)[normalBubble, springFestivalBubble, voluntinesBubble]) bubble.Clear();
        DisplayKnight();
        evening.Load();
    }

    public override void Fetch() => evening.Load();

    public void DisplayPlayerDate()
    {
        if (GameManager.GetPlayerData() is not { } player) return;

        foreach (var (label, count) in new[] { (TX_Gold, player.Gold), (TX_Money, player.Money), (TX_Love, player.MagicDice) })
        {
            // What a step costs is seen at once, what he finds when he is there.
            if (isFollowing && int.TryParse(label.Text, out var shown) && count > shown) continue;

            label.Text = count.ToString();
        }
    }

    public void DateEnergyChange(PowerRecyleRP energy) => evening.TakeEnergy(energy);

    /// <summary>Another knight stands on the same box of the same evening.</summary>
    public void DisplayActionWhenChangeKnight()
    {
        if (!Node.ActiveInTree || evening.Board is null) return;

        ShowKnight();
        FocusRig(1);
    }

    public void DisplayEnergy()
    {
        if (evening.Board is not { } board) return;

        TX_Energy.Text = board.Power.ToString();
        string[] dot = [DotNotificationManager.Date, DotNotificationManager.DateEnergy];
        if (board.Power < Config.Readonly.MaxDateEnergy) DotNotificationManager.Instance?.RemoveLeafNode(dot);
        else DotNotificationManager.Instance?.AddLeafNode(dot);
        DisplayCountdown();
    }

    /// <summary>Time to the next point. The server brings the point itself.</summary>
    public void DisplayCountdown()
    {
        if (evening.Board is not { } board) return;

        if (board.Power >= Config.Readonly.MaxDateEnergy)
        {
            SetCountDownTXT(null);
            return;
        }

        SetCountDownTXT(GameManager.Left(board.LastPowerTime, Config.Readonly.DateRecycleGap).ToMinutes());
    }

    public void SetCountDownTXT(string? text)
    {
        TX_CountDown.Node.Active = text is not null;
        TX_CountDownDoneTip.Node.Active = text is null;
        if (text is not null) TX_CountDown.Text = text;
    }

    /// <summary>Turns the lake so that he is in the middle.</summary>
    public void FocusRig(float lerp) => chessBoard.Focus(qRig.Node.X, lerp);

    protected override void InitialAction()
    {
        base.InitialAction();
        AddSubpage(chessBoard);
        foreach (var part in (ReadOnlySpan<BaseGO>)[chessBoard, dialogueBtn, biography_Theater, rollCard, qRig, qmd, gainEffect]) part.Initial();
        CallRepeatedly(nameof(DisplayCountdown), 0, 1);
        BindButtons();
    }

    protected override void EveryFrame()
    {
        base.EveryFrame();
        if (isFollowing) FocusRig(Following);
    }

    private void ShowKnight()
    {
        DisplayKnight();
        qRig.Move(evening.Board!.CurPosition, imediately: true, HidesHim(evening.Board.CurPosition));
        DisplayEnergy();
    }

    private void DisplayKnight()
    {
        DisplayPlayerDate();
        biography_Theater.Display();
        dialogueBtn.Display();
        qRig.Node.Active = qRig.shadow.Active = evening.Board is not null;
        if (Players.GetIndexKnight() is not { Code: { } code } knight) return;

        qRig.SetPortrait(Players.GetKnightSkinCodeByCode(code));
        qmd.Cache(knight.IntimacyLevel, knight.IntimacyExp, isRawData: true);
    }

    // ---- what the player can do

    private void BindButtons()
    {
        Bind(AddMoney, static () => ShopUI.GoTo(ShopUI.PageName.Pay));
        Bind(AddGold, static () => ShopUI.GoTo(ShopUI.PageName.Item));
        Bind(BTN_Help.Node, static () => Questions.TellAtLength("帮助", Config.ReadOnly_DateHelp));
        Bind(dialogueBtn.Node, dialogueBtn.Onclick);
        Bind(BTN_Biography_Theater.Node, () => biography_Theater.Onclick());
        Bind(BTN_Back.Node, static () =>
        {
            GM.facade.Send(Notices.GoTo, Pages.Main);
            GM.facade.Send(Notices.OpenBars);
        });
        Bind(BTN_Change.Node, WithBoard(static () => Sheets.Open<KnightChangePop>(blocker: PopBlockerType.TransparentBlocker)));
        Bind(BTN_GoldFinger.Node, WithBoard(() => Sheets.Open<GoldFingerPop>(
            new GoldFingerPopVO(
                steps => evening.Move(AppointmentRQ.ByMagicDice, steps),
                steps => evening.Move(AppointmentRQ.ByCrystals, steps)))));
        Bind(BTN_Go.Node, WithBoard(() =>
        {
            if (evening.Board!.Power > 0) evening.Move(AppointmentRQ.ByRoll);
            else AskForEnergy();
        }));

        void Bind(Node button, Action action) => Sheets.WhenTapped(this, button, action);
    }

    /// <summary>Without a board, the tap asks for it once more.</summary>
    private Action WithBoard(Action action) => () =>
    {
        if (evening.Board is null) evening.Load();
        else action();
    };

    // The new energy comes as news of its own, before the answer.
    private void AskForEnergy()
    {
        const int Price = Config.Readonly.fillDateEnergyCostRMB;
        takeBackQuestion = Questions.AskToPay($"次数不足，是否使用 {Price} {Config.Map.Item[Config.Map.item_code_money]}补满体力？", Price, () => Sheets.Ask(this, new AppointmentRQ { Type = AppointmentRQ.Refill }));
    }
}

public sealed class DateMediator : Mediator
{
    public const string NAME = Pages.Date;

    public DateMediator() : base(NAME)
    {
        On(Notices.PlayerData, _ => Page.DisplayPlayerDate());
        On(Notices.DateEnergy, energy => Page.DateEnergyChange(energy));
        On(Notices.SetIndexKnightDone, () => Page.DisplayActionWhenChangeKnight());
        On(Notices.StartStep, () => Page.Interactive = false);
        On(Notices.EndStep, () => Page.Interactive = true);
    }

    private DatePage Page => (DatePage)ViewComponent!;
}
