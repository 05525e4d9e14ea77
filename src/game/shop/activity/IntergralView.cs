/*
 * Draws the collected points as a string that lights up, with seven gifts to claim along it.
 * IntergralView.Draw reads points and taken marks from IntergralProxy, gives each IntergralItem
 * its state, and runs a tween whose steps light the lamps they pass. A tap on a claimable item
 * asks the server for the reward and records the mark in the proxy, whose PointsDot notice comes
 * back through the mediator and draws everything again.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the points.</summary>
public sealed class IntergralCommand() : ModuleCommand<IntergralView, IntergralProxy>(static view => new IntergralMediator(view));

/// <summary>Tells the lamps that there are more points, or fewer gifts.</summary>
public sealed class IntergralMediator : Mediator<IntergralView>
{
    public IntergralMediator(IntergralView view) : base("IntergralMediator", view) => On(Notices.PointsDot, _ => View.Draw());
}

/// <summary>A string of seven lamps over the street. It lights up from the left, and a gift hangs at each mark.</summary>
public sealed class IntergralView : BaseView
{
    public const string NAME = "IntergralView";

    private const string LampSound = "YX100";
    private const float Nearly = 0.001f;
    private const int Top = 240;
    private const int Bottom = -227;

    /// <summary>Where the lamps hang on the string.</summary>
    [SameInEveryRun]
    private static readonly float[] places = [0.065f, 0.2f, 0.355f, 0.5f, 0.655f, 0.8f, 0.93f];

    /// <summary>
    /// Lamps lit so far, counted from the left. It only grows, so a new Draw neither lights a lamp
    /// again nor repeats its sound.
    /// </summary>
    private int lit;

    [Child("processLine")] private Sprite processLineSp = null!;
    [Child("Label")] private Label pointsLabel = null!;

    private static List<RuleTb_activity_conf_newyear_mark> Marks => UUPack.RuleData!.Tb_activity_conf_newyear_marks!;

    /// <summary>How much of the string is lit.</summary>
    public static float FillOf(int points, IReadOnlyList<int> marks)
    {
        // Each stretch between two lamps fills in proportion, however many points it spans. With
        // marks that begin 10, 20, a player with 15 points gets 0.065 + 5 / 10 * 0.135 = 0.1325.
        // Seven marks are needed, rising from above 0; exactly the last one gives 0.93, and more
        // fills the string.
        if (points > marks[places.Length - 1]) return 1;

        var (mark, place) = (0, 0f);
        for (var i = 0; i < places.Length; i++)
        {
            if (points <= marks[i]) return place + ((float)(points - mark) / (marks[i] - mark) * (places[i] - place));

            (mark, place) = (marks[i], places[i]);
        }

        return 1;
    }

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        processLineSp.FillAmount = 0;
        Draw();
    }

    public override void Draw()
    {
        for (var i = 0; i < places.Length; i++)
        {
            var row = Marks[i];
            Node.Child<IntergralItem>($"item{i + 1}")!.setInfo(row, IntergralProxy.curPoint, IntergralProxy.getAwardGrades.Contains(IntergralItem.KeyOf(row)));
        }

        // A running tween would go on writing FillAmount against the new one, which takes over
        // from the fill reached so far.
        Tween.Kill(processLineSp);
        Tween.Value(processLineSp.FillAmount, LightUpTo, FillOf(IntergralProxy.curPoint, Marks.ConvertAll(static row => row.Mark)), 0.9f).With(Ease.OutQuad).Id(processLineSp).Play();
        pointsLabel.Text = IntergralProxy.curPoint.ToString();
    }

    protected override void Created() => Register(NAME);

    private void LightUpTo(float fill)
    {
        processLineSp.FillAmount = fill;
        // One step may pass several lamps: with lit at 0, a fill of 0.36 lights the first three.
        // Nearly absorbs float rounding, so a fill that ends right at a lamp still lights it.
        for (; lit < places.Length && fill >= places[lit] - Nearly; lit++)
        {
            Node.Child<IntergralItem>($"item{lit + 1}")!.LightUp();
            GM.sound.Play(LampSound);
        }
    }

    protected override void Destroyed() => Tween.Kill(processLineSp);

    protected override bool IsBeside(float height) => height is > Top or < Bottom;
}

/// <summary>A lamp with a gift.</summary>
public sealed class IntergralItem : Script
{
    private const int Claimed = 0, Below = 1, Claimable = 2;
    private const float LightTime = 0.25f;

    private static readonly Color dark = new(0.54f, 0.5f, 0.66f);
    private static readonly Color onDark = new(1, 0.97f, 0.91f);
    private static readonly Color onLight = new(0.35f, 0.16f, 0.12f);

    private RuleTb_activity_conf_newyear_mark? info;

    [Child("getIcon")] private Node getIcon = null!;
    [Child("Label")] private Label label = null!;
    [Child("lamp")] private Sprite lamp = null!;
    [Child("glow")] private Node glow = null!;

    public int getAwardState { get; private set; } = Below;

    private NeedVO Reward => info!.Reward!.EXP_DecryptNeed2NeedVOs()[0];

    public void setInfo(RuleTb_activity_conf_newyear_mark info, int curPoint, bool hasGetAward)
    {
        this.info = info;
        // A taken reward counts before the points do. For a mark of 50, 49 points are Below and 50
        // are Claimable.
        getAwardState = hasGetAward ? Claimed : curPoint < info.Mark ? Below : Claimable;
        Get<PictureWidget>()!.Picture = GM.asset.getTexture(Reward.rawName, "actitem");
        label.Text = Reward.Value;
        getIcon.Active = hasGetAward;
        glow.Active = getAwardState == Claimable;
        label.Color = getAwardState == Below ? onDark : onLight;
    }

    /// <summary>The light has reached this lamp.</summary>
    internal void LightUp()
    {
        Tween.Value(() => lamp.Color, color => lamp.Color = color, Color.White, LightTime).Id(this).Play();
        lamp.Node.Scale = new Vector3(1.15f, 1.15f, 1);
        Tween.Scale(lamp.Node, Vector3.One, LightTime).With(Ease.OutQuad).Id(this).Play();
    }

    internal static string KeyOf(RuleTb_activity_conf_newyear_mark row) => row.Mark.ToString();

    protected override void Created()
    {
        lamp.Color = dark;
        ViewUtil.AddClickListener(Node, _ => Tapped(), (_, isDown) => ViewUtil.ShowItemTip(Node, Reward.rawName, isDown));
    }

    private void Tapped()
    {
        if (getAwardState == Claimed) GM.facade.Send(Notices.ShowBubble, "已经领取奖励了");
        // The row is held in a local, so the answer is booked on the mark that was asked for even
        // if setInfo has run meanwhile.
        if (getAwardState != Claimable || info is not { } row) return;

        Sheets.Ask<ActivityRewardRP>(Node.Above<ISheet>()!, new ActivityRQ { Type = ActivityRQ.PointsReward, Args = KeyOf(row) }, award =>
        {
            // The mark has to be in the list before the check, which leaves the points alone at 0
            // but sends PointsDot; the redraw that follows then finds this gift taken. A refusal
            // fetches points and marks from the server instead.
            IntergralProxy.getAwardGrades.Add(KeyOf(row));
            IntergralProxy.checkIntergralAward(0);
            if (award is not null) ViewUtil.dealActivityAward(award);
        }, static () => IntergralProxy.checkIntergralAward(IntergralProxy.Ask));
    }
}
