using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Hearts burst round the knight, the points float up, and some sparks fly to the gauge.</summary>
public sealed class QMDParticleSystem : BaseGO
{
    private const int Least = 3;
    private const int Most = 100;

    /// <summary>Units from the middle of the gauge to its lower edge.</summary>
    private const int GaugeDepth = 52;

    private readonly Pool<QMDParticle> particles = new("main", "t_02");
    private readonly Pool<QMDExplodeParticle> explodeParticles = new("main", "t_03");
    private Particles m_System = null!;

    /// <summary>How much a gain is.</summary>
    public enum Degree { D_1, D_2, D_3, D_4 }

    /// <summary>Share of the hearts that fly on.</summary>
    public float percent { get; set; } = 0.3f;

    /// <summary>Seconds until the first one flies.</summary>
    public float startTime { get; set; } = 1;

    public float DelayGap { get; set; } = 0.1f;

    public float duration { get; set; } = 1;

    /// <summary>Where they fly.</summary>
    public Node target { get; set; } = null!;

    public QMDTXT qmdTXT { get; set; } = null!;

    public static Degree GetDegreePercent(int num) => Math.Clamp(num, 0, Most) switch
    {
        <= 2 => Degree.D_1,
        <= 5 => Degree.D_2,
        <= 10 => Degree.D_3,
        _ => Degree.D_4,
    };

    /// <summary>Seconds for which hearts are still born.</summary>
    public float GetRestTime() => m_System.IsPlaying ? MathF.Max(0, m_System.Duration - m_System.Elapsed) : 0;

    public void TriggerEffect(int num)
    {
        var degree = GetDegreePercent(num);
        m_System.Rate = degree switch
        {
            Degree.D_1 => 5,
            Degree.D_4 => 30,
            _ => 15,
        };
        if (degree != Degree.D_1)
        {
            QMD_V2.Instance?.EnableFrameEffect(false);
            QMD_V2.Instance?.EnableFrameEffect(true);
        }

        m_System.Play();
        qmdTXT.Show(num, target.WorldPosition.Y - GaugeDepth);
        After(startTime, () =>
        {
            var alive = m_System.GetParticles();
            var flying = alive.Count <= Least ? alive.Count : Math.Max(Least, alive.Count * percent);
            for (var i = 0; i < flying; i++)
            {
                var from = alive[i].WorldPosition;
                After((i + 1) * DelayGap, () => Fly(new Vector3(from, 0)));
            }
        });
    }

    protected override void InitialAction()
    {
        m_System = Get<Particles>() ?? throw new InvalidOperationException($"{this} has nothing that bursts.");
        MvcExpand.EXP_RegisterMediator(GM.facade, new QMDParticleSystemMediator { ViewComponent = this });
    }

    // Who comes back to the page finds it at rest.
    protected override void Disabled() => m_System.Rate = 0;

    private void Fly(Vector3 from)
    {
        var spark = particles.GetItem();
        spark.SetParent(Node);
        spark.Node.WorldPosition = from;
        spark.Show();
        spark.MoveTo(target.WorldPosition, duration);
        After(duration, () =>
        {
            var burst = explodeParticles.GetItem();
            burst.SetParent(Node);
            burst.Node.WorldPosition = target.WorldPosition;
            burst.Show();
        });
    }

    private void After(float seconds, Action action) => StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));
}

/// <summary>Lets the gauge find the effect by name.</summary>
public sealed class QMDParticleSystemMediator() : Mediator(NAME)
{
    public const string NAME = "MainMediator_QMDParticleSystemMediator";
}

/// <summary>A spark on its way to the gauge.</summary>
public sealed class QMDParticle : BasePoolItem
{
    private const float Height = 100;

    public void MoveTo(Vector3 position, float duration) =>
        Tween.Jump(Node, Node.GetSyncWorldPositionInLocalPositionWith(position), Height, 1, duration).Then(Hide).Play();

    protected override void InitialAction() { }
}

/// <summary>A spark that has arrived.</summary>
public sealed class QMDExplodeParticle : BasePoolItem
{
    private const float Seconds = 1;

    public override void Show()
    {
        base.Show();
        StartRoutine(Config.Coroutine.DelayCoroutine(Hide, Seconds));
    }

    protected override void InitialAction() { }
}

/// <summary>The points that were won.</summary>
public sealed class QMDTXT : Script
{
    private const int Margin = 16;

    private (Vector3 From, Vector3 To)? way;

    public AlphaTween Tween_Alpha { get; set; } = null!;

    public PositionTween Tween_Position { get; set; } = null!;

    public Label lable { get; set; } = null!;

    /// <param name="ceiling">It floats no higher: there the gauge is read.</param>
    public void Show(int num, float ceiling)
    {
        lable.Text = "+" + num.ToString();
        Node.Active = true;
        StayInSight(ceiling);
        foreach (var tween in (ReadOnlySpan<TweenerBase>)[Tween_Alpha, Tween_Position])
        {
            tween.ResetToOrigin();
            tween.PlayForward();
        }
    }

    // He may stand at the edge of the screen.
    private void StayInSight(float ceiling)
    {
        var (from, to) = way ??= (Tween_Position.from, Tween_Position.to);
        var middle = Node.Parent!.WorldPosition;
        var side = (iPhoneX.Width / 2) - (lable.Width / 2f) - Margin;
        var shift = new Vector3(Math.Clamp(middle.X, -side, side) - middle.X, Math.Min(0, ceiling - (lable.Height / 2f) - middle.Y - to.Y), 0);
        (Tween_Position.from, Tween_Position.to) = (from + shift, to + shift);
    }
}
