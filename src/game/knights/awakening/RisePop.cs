using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A step up that the player may confirm: what it changes and what it costs.</summary>
/// <param name="LV">Before it.</param>
public sealed record RiseVO(int LV, int CurATK, int NextATK, string? Needs)
{
    /// <summary>Of all kinds that are needed.</summary>
    public required bool CanPay { get; init; }

    /// <summary>Closeness that is asked for; none when none is.</summary>
    public string? Favor { get; init; }

    /// <summary>Meetings that are asked for; none when none are.</summary>
    public string? Meet { get; init; }

    public string? CostOf(string item) => (Needs ?? "").EXP_DecryptNeed2NeedVOs().Find(need => need.rawName == item)?.Value;
}

/// <summary>What a window for a step up is opened with.</summary>
/// <param name="Read">The next step, by the player's data as they are then.</param>
/// <param name="Ask">A new request for it.</param>
/// <param name="Left">Runs when the window has gone, with the level that was reached; none when she changed her mind.</param>
public sealed record RiseOffer(Func<RiseVO> Read, Func<Request> Ask, Action<int>? Left = null);

/// <summary>Asks whether to take a step up, and celebrates it.</summary>
public abstract class RisePop : BasePopWindow
{
    private const float HalfPulse = 0.2f;
    private const float Pulse = 1.2f;
    private const float TimeOfSparks = 0.3f;
    private const float BesideMiddle = 84;
    private const float FromMiddle = 168;

    private int offeredFrom;
    private int? reached;
    private bool isCelebrating;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_cancle")] private Button BTN_cancle = null!;
    [Child("TX_PreATK")] private Label TX_PreATK = null!;
    [Child("TX_NextATK")] private Label TX_NextATK = null!;
    [Child("TX_Title")] private Node TX_Title = null!;
    [Child("Particle")] private Node Particle = null!;
    [Child("gold")] private Node gold = null!;
    [Child("gold/text")] private Label TX_GoldCost = null!;
    [Child("stone")] private Node stone = null!;
    [Child("stone/text")] private Label TX_StoneCost = null!;

    protected RiseOffer Offer { get; private set; } = null!;

    protected abstract string Sound { get; }

    protected override bool ClosesBeside => true;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        Offer = (RiseOffer)extra!;
        reached = null;
        Particle.Active = isCelebrating = false;
        offeredFrom = Offer.Read().LV;
    }

    public override void Draw()
    {
        // The answer to her step is on its way, or its sparks are.
        if (isCelebrating || Sheets.IsAsking(this)) return;

        // The answer may have come before the step, or got lost.
        if (Offer.Read().LV > offeredFrom) StartRoutine(Celebrate());
        else Show(Offer.Read());
    }

    protected override void Created()
    {
        WhenTapped(BTN_cancle, Close);
        WhenTapped(BTN_confirm, () =>
        {
            if (interactive && MayRise()) Ask(Offer.Ask(), Draw);
        });
    }

    protected override void Disabled()
    {
        Particle.Active = false;
        if (reached is { } level) Offer.Left?.Invoke(level);
        reached = null;
    }

    protected virtual void Show(RiseVO step)
    {
        TX_PreATK.Text = step.CurATK.ToString();
        TX_NextATK.Text = step.NextATK.ToString();
        BTN_confirm.IsEnabled = step.CanPay;
    }

    /// <summary>What is not asked for takes no room.</summary>
    protected void SetCost(string? goldCost, string? stoneCost, bool hasMore = false)
    {
        TX_GoldCost.Text = goldCost ?? "0";
        TX_StoneCost.Text = stoneCost ?? "";
        stone.Active = stoneCost is not null;
        (gold.X, stone.X) = hasMore ? (-FromMiddle, 0) : stone.Active ? (-BesideMiddle, BesideMiddle) : (0, 0);
    }

    /// <summary>What speaks against it beyond the price is told here.</summary>
    protected virtual bool MayRise() => true;

    /// <summary>The step has been taken and celebrated.</summary>
    protected abstract void Risen(RiseVO next);

    private IEnumerator Celebrate()
    {
        SetInteractive(false);
        isCelebrating = true;
        // The step is taken, also for a player who doesn't wait for the sparks.
        offeredFrom = Offer.Read().LV;
        reached = offeredFrom;
        GM.sound.Play(Sound);
        Tween.Kill(this);
        yield return Tween.Scale(TX_Title, new Vector3(Pulse, Pulse, 1), HalfPulse).Loop(LoopKind.Yoyo, 2).Id(this).Play();

        Particle.Restart();
        yield return Yielders.GetWaitForSeconds(TimeOfSparks);

        if (!IsOpen) yield break;

        isCelebrating = false;
        var next = Offer.Read();
        Show(next);
        SetInteractive(true);
        Risen(next);
    }
}
