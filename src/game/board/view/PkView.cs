using NetCore;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The battle screen: shows the running battle, and hosts its panes.</summary>
public sealed partial class PkView : BaseView
{
    public const string NAME = "PkView";

    private const float LongestFrame = 0.1f;
    private const float Patience = 15;
    private const float CoverTime = 0.3f;
    private const string NoServer = "test";

    private static readonly System.Collections.Immutable.ImmutableArray<string> figures =
        [.. new[] { "jiantou", "GWJN", "6", "9", "mumuQB", "fusu", "Monster001" }.Select(static name => $"animation/{name}/{name}_SkeletonData")];

    private BoardTouch touch = null!;
    private PropButtons props = null!;
    private Node board = null!;
    private float closedFor;
    private Action? unheard;

    /// <summary>The running battle, or the last one.</summary>
    public Battle? battle { get; private set; }

    internal BattleScreen screen { get; private set; } = null!;

    /// <summary>What the server gave this battle: "code_key". Empty until it is known.</summary>
    public string battleId { get; private set; } = "";

    /// <summary>The page has not come out of the dark yet.</summary>
    internal bool IsDark { get; private set; }

    protected override void Created()
    {
        Register(NAME);
        board = Node.Child("equMap")!;
        screen = new BattleScreen(Node) { EndOfBattle = EndOfBattle, GoalMet = ReportGoal, MovePlayed = () => changeHero.End(), Missing = color => changeHero.showNoKnightTip(color) };
        touch = board.Child("touch")!.GetOrAdd<BoardTouch>();
        props = board.GetOrAdd<PropButtons>();
        props.Begin(touch, this);
        EventListener.Of(Node.Child("myInfo/stop")!).onClick = _ => showStopPane();
        changeHero = Node.Child("changeHero")!.GetOrAdd<ChangeHero>();
        changeHero.init(this);
        // While the player reads the goals, so that the first link and blow halt nothing.
        Assets.Warm(
            [.. Enumerable.Range(1, 5).Select(static color => $"atlas/board/ball{color}light"), .. Enumerable.Range(0, 10).Select(static digit => $"atlas/common/n{digit}"),
            .. EffectNames.All, .. figures, "prefabs/module/pk/pkEnd", "prefabs/module/pk/pkEndLossPanel", "prefabs/module/pk/explosionIcon", "prefabs/module/pk/scoreLabel", "prefabs/module/pk/skillPoint"]);
    }

    protected override void EveryFrame()
    {
        if (battle is not { } running) return;

        var seconds = Math.Min(Clock.Delta, LongestFrame);
        // What is seen never runs ahead of what has happened.
        screen.Step(seconds);
        running.Clock.Advance(seconds);
        closedFor = running.Board.canClickHandler || running.Board.linkItem.hasStart || IsCovered ? 0 : closedFor + seconds;
    }

    /// <summary>Begins the battle of the present level.</summary>
    public void startPk()
    {
        var rules = PkProxy.CurLvConf;
        if (rules.Bg is { Length: > 0 } scene) Show(Node.Child<PictureWidget>("bg")!, scene);
        if (rules.Level_bg?.Split(';') is [var terrace, var ground, ..])
        {
            Show(Node.Child<PictureWidget>("barrier")!, terrace);
            Show(Node.Child<PictureWidget>("bg2")!, ground);
        }

        GM.sound.PlayTune(SoundManager.BattleMusic);
        CloseAll();
        props.cancelPropUse();
        battle?.Clock.Clear();
        battleId = "";
        closedFor = 0;
        unheard = null;
        var next = new Battle(PkProxy.Tables, PkProxy.curLevel, Seats(), Dice.Next(0, int.MaxValue), screen, PkProxy.isPKTaskPK)
        {
            Guide = PkProxy.isPKTaskPK ? new BattleGuide() : new TutorStep(PkProxy.curLevel),
        };
        next.Statistic.pid = (GameManager.GetPlayerData()?.PlayerId ?? 0).ToString();
        battle = touch.battle = props.battle = next;
        board.Active = true;
        screen.Begin(next);
        // Nobody needs help while the goals lie over the board.
        screen.StopHint();
        // The loading screen goes first; then the page comes out of the dark.
        IsDark = true;
        var curtain = Node.Child<AlphaTween>("curtain")!;
        curtain.delay = Scene.Find<PureBlackBlocker>() is null ? 0 : CoverTime;
        curtain.onFinished.Set(() => IsDark = false);
        curtain.ResetToOrigin();
        curtain.PlayForward();
        DressEdge(rules.Level_range_id);
        GM.sound.Play("YX009");
        GM.clickSound = false;
        GM.inPkModule = true;
        GM.facade.Send(Notices.Push, new PoshVO(101, PopBlockerType.PureBlackBlocker, ""));
        ShowGoals();
    }

    public void setBattleInfo(string text) => battleId = text;

    /// <summary>The player has read the goals: the first enemy comes.</summary>
    public void resetEnemy()
    {
        if (battle is not { } begun) return;

        begun.Enemies.resetEnemy();
        if (!begun.Board.CollectFirst()) begun.Board.checkMapFlush.Hint();
    }

    /// <summary>Another knight was chosen.</summary>
    public void setHeros() => battle?.Heroes.setHeros(Seats());

    /// <summary>Asks for something that costs. If the line breaks before the answer, her purse tells afterwards whether it was paid; then she gets it.</summary>
    /// <param name="owned">What it is paid with.</param>
    internal void Pay(ISheet sheet, Request request, Func<int> owned, Action got, Action? refused = null)
    {
        var before = owned();
        Sheets.Ask(sheet, request, got, () =>
        {
            refused?.Invoke();
            if (!NetCoreClient.Connected) unheard = () =>
            {
                if (owned() < before) got();
            };
        });
    }

    public override void Fetch()
    {
        unheard?.Invoke();
        unheard = null;
    }

    /// <summary>More moves were bought.</summary>
    public void addStep(int step)
    {
        battle?.addStep(step);
        // However late they come, they end the question for them.
        panes.Find(static pane => pane is StepOverPane)?.Hide();
    }

    /// <summary>"0": all elements go pale but those of the link that a lesson asks for.</summary>
    public void setTutorEquAlpha(string value) => screen.Dim(value == "0" ? battle?.Guide.Way : null);

    /// <summary>The battle is left for the map.</summary>
    public void Hide()
    {
        battle?.Clock.Clear();
        screen.PutAway();
        battle = touch.battle = props.battle = null;
        Leave();
        Node.Active = false;
    }

    /// <summary>Posts the record of the battle.</summary>
    public void sendStatistic()
    {
        if (battle is not { } over) return;

        var record = over.Statistic;
        record.gid = PkProxy.curLevel.ToString();
        record.level = (GameManager.GetPlayerData()?.PlayerLevel ?? 0).ToString();
        record.logTime = new DateTimeOffset(Clock.Now).ToUnixTimeSeconds().ToString();
        record.isIncubus = over.IsTower;
        record.serverCode = GM.isEvaluating ? ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverNO) : NoServer;
        record.starLevel = over.Score.starCount;
        record.score = over.Score.score;
        WWWPost.Send(GM.PkLogRUL, record.getData(ServerSettings.Keys), null);
    }

    /// <summary>A session that ends takes its battle along.</summary>
    protected override void Destroyed() => Leave();

    private static void Leave() => (GM.clickSound, GM.inPkModule) = (true, false);

    private static void Show(PictureWidget widget, string name)
    {
        if (GM.asset.getTexture(name, "pkmap") is { } picture) widget.Picture = picture;
    }

    private static Fighter?[] Seats()
    {
        if (PkProxy.isPKTaskPK) return Roster.Lent(PkProxy.Tables, GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.GetGoddessSkinCode(), PkProxy.pktaskKnights);

        var knights = GameManager.GetPlayerData()?.Knights ?? [];
        return [.. Enumerable.Range(1, 5).Select(slot => Roster.Seat(slot, knights))];
    }

    private void ReportGoal(LevelRules.Goal goal)
    {
        if (!goal.IsReported || BattleKey.Read(battleId) is not { } key) return;

        NetManager.Send(PkProxy.isPKTaskPK
            ? new ActivityBattleRQ { Type = ActivityBattleRQ.GoalReached, BattleCode = key.Code, BattleData = key.Encipher(goal.Entry) }
            : new BattleRQ { Type = BattleRQ.GoalReached, BattleCode = key.Code, BattleData = key.Encipher(goal.Entry) });
    }

    /// <summary>Hedges, clouds or books round the board.</summary>
    private void DressEdge(string? code)
    {
        if (string.IsNullOrEmpty(code) || !PkProxy.Tables.Kinds.TryGetValue(code, out var kind)) return;

        for (var i = 1; i <= 26; i++)
            if (board.Child<Sprite>($"wall ({i})") is { } wall) wall.sprite = kind.Sprites[0];
    }
}

public sealed class PkCommand : Command
{
    public override void Execute(Notification notification)
    {
        var view = (PkView)notification.Body!;
        var proxy = new PkProxy();
        GM.facade.RegisterProxy(proxy);
        MvcExpand.EXP_RegisterMediator(GM.facade, new PkMediator(view));
        view.initView(proxy);
    }
}
