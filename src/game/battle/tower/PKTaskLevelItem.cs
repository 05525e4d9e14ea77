using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The butterfly's way between two landings, by which lamps and seals know when it is their turn.</summary>
/// <param name="From">Landing from 0.</param>
internal readonly record struct TowerFlight(int From, int To)
{
    public const float Start = 0.5f;
    public const float Duration = 0.9f;

    // The lamps that are lit already glow up from below.
    private const float Glow = 0.36f;

    public bool IsOver => From == To;

    /// <summary>Seconds until she passes a height, counted in landings.</summary>
    public float Passes(float height) => height < From && From <= To ? Glow * height : Start + (IsOver ? 0 : Duration * Math.Abs(height - From) / Math.Abs(To - From));
}

/// <summary>A landing of the tower: the seal of its level, the stars won there, and the lamps on the stairs to the next one.</summary>
public sealed class PKTaskLevelItem : Script
{
    private const int StarCount = 3;
    private const float StarGap = 0.2f;
    private const string Lit = "potLight";
    private const string Dark = "potGray";
    private const string Next = "当前关卡";
    private const string Won = "关卡";
    private const string Locked = "未激活关卡";

    private static readonly Color open = Color.Parse("FFF8E8");
    private static readonly Color locked = Color.Parse("A79BD0");

    private Node[] starsGO = [];
    private Sprite[] pots = [];

    [Child("bg")] private Sprite levelBG = null!;
    [Child("bg")] private RotationTween tweenRotation = null!;
    [Child("num")] private Label number = null!;

    public string levelID { get; private set; } = "";

    /// <summary>From 1.</summary>
    public int index { get; private set; }

    /// <summary>How many levels are won; all of them: any can be played.</summary>
    public int startLevel { get; private set; }

    public int starNum { get; private set; }

    private bool CanPlay => startLevel == Limits.TowerFloors || startLevel == index - 1;

    internal void setInfo(string levelID, int index, int startLevel, int starNum, TowerFlight flight)
    {
        (this.levelID, this.index, this.startLevel, this.starNum) = (levelID, index, startLevel, starNum);
        Get<PressScale>()!.On = CanPlay;
        StopRoutines();
        for (var i = 0; i < StarCount; i++)
        {
            var star = starsGO[i];
            var isWon = i < starNum && startLevel >= index;
            if (isWon && !star.Active && !flight.IsOver) After(TowerFlight.Start + (StarGap * i), () => PopIn(star));
            else star.Active = isWon;
        }

        for (var i = 0; i < pots.Length; i++)
        {
            var (pot, state) = (pots[i], startLevel >= index ? Lit : Dark);
            if (pot.sprite != state) After(flight.Passes(index - 1 + ((i + 1f) / (pots.Length + 1))), () => pot.sprite = state);
        }

        var seal = CanPlay ? Next : startLevel >= index ? Won : Locked;
        if (levelBG.sprite == seal) return;

        if (seal == Next && !flight.IsOver) After(TowerFlight.Start + TowerFlight.Duration, () => Awake(seal));
        else Seal(seal);
    }

    /// <summary>The lamps wait for the player to come.</summary>
    internal void PutOut()
    {
        foreach (var pot in pots) pot.sprite = Dark;
    }

    public void rqsBattle()
    {
        if (!CanPlay || PkProxy.IsStarting || !int.TryParse(levelID, out var level)) return;

        if ((GameManager.GetPlayerData()?.Power ?? 0) < Costs.TowerBattleInStamina)
        {
            Sheets.Open<PowerSupplyPane>();
            return;
        }

        (PkProxy.curLevel, PkProxy.PKTastLevel) = (level, index);
        // The road has nothing to celebrate afterwards.
        PkProxy.isOnPassLv = false;
        SendUp("showEnterPKTaskPane", new[] { index, starNum });
    }

    protected override void Created()
    {
        starsGO = [.. Enumerable.Range(1, StarCount).Select(i => Node.Child($"star{i}")!)];
        pots = [.. Enumerable.Range(1, 2).Select(i => Node.Child<Sprite>($"pot{i}")).OfType<Sprite>()];
    }

    private void Seal(string seal)
    {
        levelBG.sprite = seal;
        levelBG.MakePixelPerfect();
        number.Color = seal == Locked ? locked : open;
        if (seal == Next)
        {
            tweenRotation.PlayForward();
            return;
        }

        tweenRotation.On = false;
        levelBG.Node.Euler = Vector3.Zero;
    }

    private void Awake(string seal)
    {
        Seal(seal);
        GM.sound.Play("YX098");
        levelBG.Node.Scale = new Vector3(1.25f, 1.25f, 1);
        ScaleTween.Begin(levelBG.Node, 0.3f, Vector3.One);
    }

    private static void PopIn(Node star)
    {
        star.Active = true;
        star.Scale = Vector3.Zero;
        Tween.Scale(star, Vector3.One, 0.5f).With(Ease.OutElastic).Play();
        GM.sound.Play("YX101", repeat: true);
    }

    private void After(float seconds, Action change) => StartRoutine(Config.Coroutine.DelayCoroutine(change, seconds));
}
