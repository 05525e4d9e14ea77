/*
 * Works out whether a free wish can be made, shows that to the player, and plays the gate's
 * effects. The static properties of WarpGateUI derive everything from the client's count and the
 * time of the last free wish, and keep no state. FreeWishes reads them again at each repeated
 * Draw, so its text follows the clock. WarpGateEffectManager is independent of both: it turns enum
 * values into places in its arrays and runs each step through a delay.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Wishes that cost nothing: ten a day, with a pause between them. Her world grants none of these yet.</summary>
public sealed partial class WarpGateUI
{
    internal const int MostFirstGains = 10;

    public static bool isFirstGainMax => Players.Client.TodaySkFreeTimes >= MostFirstGains;

    public static bool isFirstCouldGain => !isFirstGainMax && FirstGainCountDone;

    /// <summary>
    /// Compares with exactly zero, so it relies on GameManager.Left giving zero, and not a negative
    /// span, once the pause is over.
    /// </summary>
    public static bool FirstGainCountDone => UntilFirstGain == TimeSpan.Zero;

    internal static TimeSpan UntilFirstGain => GameManager.Left(Players.Client.TodaySkFreeLastTime, Config.Readonly.FirstGainGap);
}

/// <summary>Tells how many of the day's free wishes are left, and when the next one comes.</summary>
public sealed class FreeWishes : Script
{
    [Child("TX_FreeTimes")] private Label TX_FreeTimes = null!;
    [Child("FirstCountDownTX")] private Label FirstCountDownTX = null!;
    [Child("FirstDoneIMG")] private Node FirstDoneIMG = null!;

    protected override void Enabled() => StartRoutine(Config.Coroutine.RepeatCoroutine(Draw, 1));

    private void Draw()
    {
        TX_FreeTimes.Text = $"今日免费祈愿 {GameManager.GetPlayerData()?.TodaySkFreeTimes}/{WarpGateUI.MostFirstGains}";
        FirstDoneIMG.Active = WarpGateUI.isFirstGainMax;
        // The full count is asked first, because isFirstCouldGain is false then as well and a
        // countdown would appear. At 10 of 10 the text is empty and only the image shows.
        FirstCountDownTX.Text = WarpGateUI.isFirstGainMax ? "" : WarpGateUI.isFirstCouldGain ? "现在可以祈愿" : $"{WarpGateUI.UntilFirstGain.ToMinutes()} 后可以祈愿";
    }
}

/// <summary>Switches the gate's effects by their places in two lists.</summary>
public sealed class WarpGateEffectManager : Script
{
    private List<Animator>? _UIanimators;

    /// <summary>In the order of the template.</summary>
    public enum DisposableType { GainBloom, PolarLight, SR }

    /// <inheritdoc cref="DisposableType"/>
    public enum DurativeType { GainLight }

    public Node[] disposableGainEffects { get; set; } = [];

    public Animator[] durativeGainEffects { get; set; } = [];

    public void UIFadeOut() => FireAll("FadeOut");

    public void UIFadeIn() => FireAll("FadeIn");

    /// <summary>
    /// The effect is picked from the array at the call, and only its restart waits; HideDisposable
    /// looks it up when the delay is over.
    /// </summary>
    public void ShowDisposable(DisposableType type, float delay = 0) => After(delay, disposableGainEffects[(int)type].Restart);

    public void HideDisposable(DisposableType type, float delay = 0) => After(delay, () => disposableGainEffects[(int)type].Active = false);

    public void ShowDurative(DurativeType type, float delay = 0) => After(delay, durativeGainEffects[(int)type].Node.Restart);

    /// <summary>
    /// A lasting effect leaves by its trigger and its node stays active; ClearAllGainEffect is what
    /// switches the nodes off.
    /// </summary>
    public void HideDurative(DurativeType type, float delay = 0) => After(delay, () => durativeGainEffects[(int)type].Fire("FadeOut"));

    public void ClearAllGainEffect()
    {
        foreach (var effect in disposableGainEffects.Concat(durativeGainEffects.Select(static animator => animator.Node))) effect.Active = false;
    }

    private void FireAll(string trigger)
    {
        // Gathered once, hidden ones included, so animators that are added after the first call
        // aren't reached.
        foreach (var animator in _UIanimators ??= Node.AllBelow<Animator>(hidden: true)) animator.Fire(trigger);
    }

    private void After(float delay, Action action) => StartRoutine(Config.Coroutine.DelayCoroutine(action, delay));
}
