using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The round bottle on the islet. It fills with the light of the fireflies that were caught.</summary>
public sealed class DateBottle : BaseGO
{
    private const string componentName_BG = "BG";
    private const string componentName_Level = "LEVEL";
    private const float Nothing = 1e-4f;

    /// <summary>Seconds in which the light rises or sinks.</summary>
    public float gainDuration { get; set; } = 1;

    /// <summary>The surface of the light, as wide as the bottle is there.</summary>
    public Sprite level { get; set; } = null!;

    /// <summary>The light, filled from below.</summary>
    public Sprite BG { get; set; } = null!;

    /// <summary>Carries the near lip of the surface.</summary>
    public Node blocker { get; set; } = null!;

    /// <summary>What glows in the light.</summary>
    public Node particle { get; set; } = null!;

    public Node gainEffect { get; set; } = null!;

    public Node AllGainEffect_0 { get; set; } = null!;

    public Node AllGainEffect_1 { get; set; } = null!;

    public Node AllGainEffect_2 { get; set; } = null!;

    /// <summary>What the light leaves behind.</summary>
    public WarpGateItem GainItem { get; set; } = null!;

    /// <summary>From 0 to 1, as it is seen.</summary>
    public float curPercent { get; private set; }

    private static Script Host => NetManager.Instance;

    private bool IsEmpty => curPercent < Nothing;

    /// <param name="callback">Runs when it is seen.</param>
    public void SetPercent(float percent, bool imediately, Action? callback = null)
    {
        percent = Math.Clamp(percent, 0, 1);
        SetBGPercent(percent, imediately);
        SetLevelPercent(percent, imediately);
        if (imediately) callback?.Invoke();
        else if (callback is not null) After(gainDuration, callback);
    }

    public void SetBGPercent(float percent, bool imediately)
    {
        Tween.Kill((this, componentName_BG));
        if (imediately) BG.FillAmount = percent;
        else Tween.Value(curPercent, value => BG.FillAmount = value, percent, gainDuration).Id((this, componentName_BG)).Play();
    }

    public void SetLevelPercent(float percent, bool imediately)
    {
        Tween.Kill((this, componentName_Level));
        if (imediately) ShowLevel(percent);
        else Tween.Value(curPercent, ShowLevel, percent, gainDuration).Id((this, componentName_Level)).Play();
    }

    public void ShowGainEffect() => gainEffect.Restart();

    /// <summary>The full bottle lets its light go and leaves a stone.</summary>
    public void ShowAllGainEffect(Action? callback)
    {
        AllGainEffect_0.Restart();
        After(0.5f, () =>
        {
            AllGainEffect_1.Restart();
            AllGainEffect_2.Restart();
            SetPercent(0, imediately: false);
            After(1.5f, () => ShowReward(callback));
        });
    }

    public void WhenDateOpen() => particle.Active = !IsEmpty;

    public void WhenDateClose()
    {
        foreach (var effect in (ReadOnlySpan<Node>)[gainEffect, particle, AllGainEffect_0, AllGainEffect_1, AllGainEffect_2]) effect.Active = false;
    }

    protected override void InitialAction() { }

    // The page may be left meanwhile.
    private static void After(float seconds, Action action) => Host.StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));

    private void ShowReward(Action? callback)
    {
        GainItem.SetItem(Config.Map.item_code_dawn_stone, 1);
        GainItem.Show(skip: false, finalLength: 0, Vector3.One, () => After(1, () => GainItem.Hide(callback)));
    }

    private void ShowLevel(float percent)
    {
        curPercent = percent;
        var radius = BG.Width / 2f;
        var fromMiddle = 2 * radius * Math.Abs(percent - 0.5f);
        var halfChord = MathF.Sqrt(Math.Max(0, (radius * radius) - (fromMiddle * fromMiddle)));
        level.Node.Y = BG.Node.Y + (BG.Height * (percent - 0.5f));
        level.Node.Scale = new Vector3(2 * halfChord / level.Width, 2 * halfChord / level.Width, 1);
        DisplayBlocker();
    }

    /// <summary>The circle through both ends of the surface and its lowest point.</summary>
    private void DisplayBlocker()
    {
        var width = level.Width * level.Node.Scale.X;
        var height = level.Height * level.Node.Scale.Y;
        particle.Active = !IsEmpty;
        var radius = IsEmpty || height < Nothing || curPercent > 1 - Nothing ? 0 : (height + (width * width / height)) / 4;
        blocker.Scale = new Vector3(2 * radius, 2 * radius, 1);
        blocker.Position = level.Node.Position + new Vector3(0, radius - (height / 2), 0);
    }
}

/// <summary>Counts the fireflies in the bottle: one lamp for each.</summary>
public sealed class DateBottleTip : Script
{
    /// <summary>Seconds that it stays up by itself.</summary>
    public float gap { get; set; } = 1;

    /// <summary>Seconds to come and go.</summary>
    public float duration { get; set; } = 1.5f;

    public Widget widget { get; set; } = null!;

    public Sprite[] fireFlys { get; set; } = [];

    public void SetFireFlyNum(int num)
    {
        for (var i = 0; i < fireFlys.Length; i++) fireFlys[i].EXP_SetSprite(i < num ? "萤火虫亮" : "萤火虫暗");
    }

    public void Show(Action? callback = null)
    {
        StopCalls();
        Node.Active = true;
        Fade(1, callback);
    }

    public void Hide() => Fade(0, null);

    public void ShowAndHide() => Show(() => CallLater(nameof(Hide), gap));

    private void Fade(float to, Action? callback)
    {
        Tween.Kill(this);
        var tween = Tween.Value(() => widget.Alpha, alpha => widget.Alpha = alpha, to, Math.Abs(to - widget.Alpha) * duration / 2).Id(this);
        if (callback is not null) tween.Then(callback);
        tween.Play();
    }
}
