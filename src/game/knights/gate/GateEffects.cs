using Orvane.Engine;

namespace Orvane;

/// <summary>The effects of a reveal: those that pass, and those that stay as long as he stands there.</summary>
public sealed class WarpGateGainEffectManager : Script
{
    private List<Effect>? disposable;
    private List<Effect>? durative;

    /// <summary>In the order of the template.</summary>
    public enum DisposableType { RushLine, GainBloom, SR, PolarLight, R, Twist }

    /// <inheritdoc cref="DisposableType"/>
    public enum DurativeType { NBG, GainItem, RBG, SSRBG }

    private List<Effect> disposableGainEffects => disposable ??= Below("Disposable");

    private List<Effect> durativeGainEffects => durative ??= Below("Durative");

    public void ShowDisposable(DisposableType type, float delay = 0) => After(delay, disposableGainEffects[(int)type].Show);

    public void HideDisposable(DisposableType type, float delay = 0) => After(delay, disposableGainEffects[(int)type].Hide);

    public void ShowDurative(DurativeType type) => durativeGainEffects[(int)type].Show();

    public void HideDurative(DurativeType type) => durativeGainEffects[(int)type].Hide();

    /// <summary>Has effects drawn before they are shown.</summary>
    public void MakeReady(params IEnumerable<DisposableType> types)
    {
        foreach (var type in types) Assets.Warm(disposableGainEffects[(int)type].Node);
    }

    /// <inheritdoc cref="MakeReady(IEnumerable{DisposableType})"/>
    public void MakeReady(DurativeType type) => Assets.Warm(durativeGainEffects[(int)type].Node);

    /// <summary>The flashes stay on the marks, which stand at the edge of the screen.</summary>
    public void Fit(float more)
    {
        foreach (var type in new[] { DisposableType.R, DisposableType.SR }) disposableGainEffects[(int)type].Node.X -= more;
    }

    /// <summary>Takes everything away at once, also what was still to come.</summary>
    public void ClearAllGainEffect()
    {
        StopRoutines();
        foreach (var effect in disposableGainEffects) effect.Clear();
        foreach (var effect in durativeGainEffects) effect.Clear();
    }

    private List<Effect> Below(string name) => Node.Child(name)?.AllBelow<Effect>(hidden: true) ?? [];

    private void After(float delay, Action action)
    {
        if (delay > 0) StartRoutine(Config.Coroutine.DelayCoroutine(action, delay));
        else action();
    }
}

/// <summary>The gate's own light.</summary>
public sealed class WarpGateSceneEffectManager : Script
{
    public void SceneFadeIn() => Node.AllBelow<Effect>(hidden: true).ForEach(static effect => effect.Show());

    public void SceneFadeOut() => Node.AllBelow<Effect>().ForEach(static effect => effect.Hide());
}
