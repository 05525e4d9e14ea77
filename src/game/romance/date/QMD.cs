using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The index knight's intimacy has changed.</summary>
/// <param name="exp">All points, as the server counts them.</param>
/// <param name="position">Where in the world it happened; none: where the last one did.</param>
public sealed record HeartVO(int lv, int exp, Vector3? position = null);

/// <summary>The intimacy gauge of the date page.</summary>
public sealed class QMD_V2 : BaseGO
{
    private const float Glow = 3;

    private static readonly Only<QMD_V2> only = new();

    public HeartSlider_V2 heartSlider { get; set; } = null!;

    public Node frameEffect { get; set; } = null!;

    public static QMD_V2? Instance => only.Now;

    public void HeartValueChange(HeartVO heart)
    {
        // She may have left before the server has answered. Whoever comes back sees the gauge as it is then.
        if (!IsActive) return;

        GM.sound.Play("YX105");
        TutorManager.Offer(TutorManager.TuTorName_Date, TutorManager.Key_FirstTimeAddFavor);
        NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(() => EnableFrameEffect(false), Glow));
        if (heart.position is { } place && GM.facade.RetrieveMediator(QMDParticleSystemMediator.NAME)?.ViewComponent is QMDParticleSystem effect)
            effect.Node.SyncWorldPositionInLocalPositionWith(place);

        heartSlider.SetHeartValue(heart);
    }

    public void Cache(int LV, int exp, bool isRawData) => heartSlider.Cache(LV, exp, isRawData);

    public void EnableFrameEffect(bool enable)
    {
        if (frameEffect.Alive()) frameEffect.Active = enable;
    }

    protected override void InitialAction()
    {
        MvcExpand.EXP_RegisterObserver(Notices.HeartValueChange, HeartValueChange, this);
        only.Now = this;
    }

    protected override void Disabled() => EnableFrameEffect(false);
}

/// <summary>A gauge that shows itself only while it changes. No page carries it.</summary>
public sealed class QMD : BaseGO
{
    public AlphaTween Tween_QMD { get; set; } = null!;

    public HeartSlider heartSlider { get; set; } = null!;

    public void Show() => Tween_QMD.PlayForward();

    public void Hide() => Tween_QMD.PlayReverse();

    public void Cache(int LV, int exp, bool isRawData) => heartSlider.Cache(LV, exp, isRawData);

    protected override void InitialAction() =>
        MvcExpand.EXP_RegisterObserver(Notices.HeartValueChange, heart => heartSlider.SetHeartValue(heart), this);
}
