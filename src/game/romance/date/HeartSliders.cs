using Orvane.Engine;

namespace Orvane;

/// <summary>How close the index knight is: a heart for the level, a bar for the way through it. A gain runs through every level it crosses.</summary>
public abstract class BaseHeartSlider : Script
{
    private const int Top = Config.Readonly.maxFavorLevel;

    public Sprite IMG_heart { get; set; } = null!;

    public Label TX_HeartPercent { get; set; } = null!;

    public ProgressBar Slider_heart { get; set; } = null!;

    /// <summary>Seconds for a whole gain.</summary>
    public float duration { get; set; } = 2;

    public int cacheLV { get; private set; }

    /// <summary>Points within the level.</summary>
    public int cacheEXP { get; private set; }

    private static string Knight => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.GetIndexKnight()?.Code ?? "";

    private static KnightFavorProxy Rules => GM.facade.RetrieveProxy<KnightFavorProxy>(KnightFavorProxy.NAME)!;

    /// <param name="isRawData">The points are those of all levels together, as the server counts them.</param>
    public void Cache(int LV, int exp, bool isRawData)
    {
        Tween.Kill(this);
        Keep(LV, exp, isRawData);
    }

    public void Display()
    {
        var isTop = cacheLV == Top;
        Slider_heart.Value = isTop ? 1 : (float)cacheEXP / Need(cacheLV);
        TX_HeartPercent.Text = isTop ? Full : Progress(cacheEXP, Need(cacheLV), Slider_heart.Value);
        SetHeartIMG(cacheLV.ToString());
    }

    public void SetHeartIMG(string spriteName) => IMG_heart.EXP_SetSprite(spriteName);

    public void SetHeartValue(HeartVO heart)
    {
        Rules.GetLVAndEXPByFavor(Knight, heart.exp, out var level, out var exp);
        SetHeartValue(level, exp);
    }

    /// <summary>Goes from what is seen to another value.</summary>
    public void SetHeartValue(int targetLV, int targetEXP)
    {
        // A full level and the next one without a point are the same.
        var gain = Favor(targetLV, targetEXP) - Favor(cacheLV, cacheEXP);
        if (gain == 0) return;

        (GM.facade.RetrieveMediator(QMDParticleSystemMediator.NAME)?.ViewComponent as QMDParticleSystem)?
            .TriggerEffect(gain);

        // A level that has just been reached shows as the one before it, full.
        if (targetLV != 0 && targetEXP == 0) (targetLV, targetEXP) = (targetLV - 1, Need(targetLV - 1));

        Tween.Kill(this);
        if (cacheLV < Top) cacheEXP = (int)(Need(cacheLV) * Slider_heart.Value);
        else cacheEXP = targetEXP;

        var run = new Sequence();
        var (start, final) = (Favor(cacheLV, cacheEXP), Favor(targetLV, targetEXP));
        var isFirst = true;
        for (int level = cacheLV, at = start; ; level++, isFirst = false)
        {
            var filled = level < Top ? Favor(level + 1, 0) : int.MaxValue;
            var isLast = final <= filled;
            var to = isLast ? final : filled;
            run.Append(Step(level, isLast ? targetEXP : Need(level), isFirst, final == start ? duration : duration * (to - at) / (final - start), () =>
            {
                // The last step stays as it is: split anew, a full level would be an empty one.
                if (isLast) Keep(targetLV, targetEXP, isRawData: false);
                else Keep(0, to, isRawData: true);
            }));
            if (isLast) break;

            at = to;
        }

        Begin(run);
        run.Id(this).Play();
    }

    protected abstract string Full { get; }

    protected abstract string Progress(int exp, float need, float share);

    /// <summary>More that happens around a gain.</summary>
    protected virtual void Begin(Sequence run) { }

    protected static string Text(float value) => value.ToString();

    private static int Need(int level) => Rules.GetEXPNeedByKnightCodeAndLevel(Knight, level);

    private static int Favor(int level, int exp) => Rules.GetFavorValue(Knight, level, exp);

    private void Keep(int level, int exp, bool isRawData)
    {
        if (isRawData) Rules.GetLVAndEXPByFavor(Knight, exp, out level, out exp);
        (cacheLV, cacheEXP) = (level, exp);
        Log.Info($"Cached lv{level} exp{exp}");
        Display();
    }

    private Tween Step(int level, int exp, bool isFirst, float seconds, Action done)
    {
        var need = (float)Need(level);
        var share = level == Top ? 1 : exp / need;
        return Tween.Value(() => isFirst ? Slider_heart.Value : 0, value =>
        {
            Slider_heart.Value = value;
            TX_HeartPercent.Text = level == Top ? Full : Progress(value == share ? exp : (int)MathF.Ceiling(value * need), need, value);
        }, share, seconds).Then(done);
    }
}

/// <summary>Counts the points.</summary>
public sealed class HeartSlider_V2 : BaseHeartSlider
{
    protected override string Full => KnightFavorProxy.MAXTXT;

    protected override string Progress(int exp, float need, float share) => $"{Text(exp)}/{Text(need)}";
}

/// <summary>Tells the share of the level, and shows itself only while that changes.</summary>
public sealed class HeartSlider : BaseHeartSlider
{
    public Widget RootWidget { get; set; } = null!;

    public QMDHeart heart { get; set; } = null!;

    protected override string Full => "100%";

    protected override string Progress(int exp, float need, float share) => $"{Text(MathF.Ceiling(share * 100))}%";

    protected override void Begin(Sequence run)
    {
        Tween.Value(() => RootWidget.Alpha, Show, 1, (1 - RootWidget.Alpha) * duration).Id(this).Play();
        run.Append(Tween.Value(1f, Show, 0, duration));
    }

    private void Show(float alpha)
    {
        RootWidget.Alpha = alpha;
        heart.SetAlpha(1 - alpha);
    }
}

/// <summary>The heart that stands for the gauge while that is hidden.</summary>
public sealed class QMDHeart : Script
{
    public AlphaTween Tween_BG { get; set; } = null!;

    public Widget widget { get; set; } = null!;

    public void ShowBG() => Tween_BG.PlayForward();

    public void HideBG() => Tween_BG.PlayReverse();

    public void SetAlpha(float alpha) => widget.Alpha = alpha;
}
