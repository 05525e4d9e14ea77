/*
 * Raises the person's level or awakening and plays the lights for it. LevelUp checks the top level
 * and the price, remembers him in awaited and asks for the rise; a later Display calls
 * CelebrateRise, which starts Celebrate once his level is higher than the remembered one. While
 * isRising is set, Display leaves level and attack to that routine. An awakening goes through a
 * window instead, which is given a RiseOffer with LightStar in it.
 */
using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Levels and awakenings, and how they are celebrated.</summary>
public abstract partial class SkinPage
{
    private const string LevelUpSound = "YX003";
    private const string TooPoor = "金币不足，无法升级";
    private const float TimeToLevel = 0.3f;
    private const float TimeToAttack = 0.2f;
    private const float TimeToStar = 0.4f;
    /// <summary>
    /// About 1.43 times the normal size. The f keeps the division from being a whole one, which
    /// would give 1.
    /// </summary>
    private const float LargeNumber = 60 / 42f;

    // The new price stands there at once, level and attack follow one after the other.
    private bool isRising;
    private Routine? celebration;

    /// <summary>Who was to rise, as he was then. The answer may come before his new level, or not at all.</summary>
    private Person? awaited;

    // ---- a level more

    protected virtual void LevelUp()
    {
        // A tap during a celebration cuts it short and writes the final numbers, so that two never
        // run at once.
        if (isRising) Settle();
        var before = Shown;
        if (before.Level >= Config.Readonly.maxKnightLevel) GM.facade.Send(Notices.ShowBubble, TopLevelTip);
        else if (Check.Missing(KnightTables.Levels.GetLevelRule(before.Skin, before.Level)?.Need) is { } missing)
        {
            GM.facade.Send(Notices.ShowBubble, missing == Config.Map.item_code_gold ? TooPoor : $"{missing.EXP_DecryptNeed2ItemName()}不足，无法升级");
        }
        else
        {
            // Set before asking, because Display, which Ask is given, reads it through
            // CelebrateRise.
            awaited = before;
            Ask(Raise(), Display, () => awaited = null);
        }
    }

    private void CelebrateRise(Person who)
    {
        // Redraws that still carry the old level are waited out: asked at 7, a Display at 7 leaves
        // awaited alone, and one at 8 celebrates.
        if (awaited is not { } before || before.Code != who.Code || before.Level >= who.Level) return;

        awaited = null;
        if (!interactive_self) return;

        isRising = true;
        celebration = StartRoutine(Celebrate());
    }

    private void Settle()
    {
        celebration?.Stop();
        isRising = false;
        SetNumbers(Shown, knightSkins[Index]);
    }

    private IEnumerator Celebrate()
    {
        GM.sound.Play(LevelUpSound);
        Particle.Restart();
        Halo.Restart();
        ledgeParticle.Restart();
        yield return Yielders.GetWaitForSeconds(TimeToLevel);

        LV_TX.Text = Text(Shown.Level);
        Shrink(LV_TX);
        yield return Yielders.GetWaitForSeconds(TimeToAttack);

        // Half a second after the start, 0.3 and then 0.2, this writes the attack and hands the
        // numbers back to Display.
        Settle();
        Shrink(ATK_TX);
    }

    private void Shrink(Label number)
    {
        number.Node.Scale = new Vector3(LargeNumber, LargeNumber, 1);
        Tween.Scale(number.Node, Vector3.One, TimeToLevel).Play();
    }

    // ---- an awakening

    private void Awaken()
    {
        if (Shown.Awakening >= Config.Readonly.maxKnightAwakeLevel) GM.facade.Send(Notices.ShowBubble, TopAwakeningTip);
        else OpenAwakening(new RiseOffer(NextAwakening, AwakenRequest, LightStar));
    }

    /// <summary>The next level, as a window would ask for it.</summary>
    internal RiseOffer NextLevel => new(() =>
    {
        var who = Shown;
        var needs = KnightTables.Levels.GetLevelRule(who.Skin, who.Level)?.Need;
        var next = Math.Min(who.Level + 1, Config.Readonly.maxKnightLevel);
        return new RiseVO(who.Level, Utils.GetKnightAtk(who.Skin, who.Awakening, who.Level), Utils.GetKnightAtk(who.Skin, who.Awakening, next), needs) { CanPay = CanPay(needs) };
    }, Raise);

    private RiseVO NextAwakening()
    {
        var who = Shown;
        // The price goes by AwakensAs, but the attack below by the skin he wears.
        var needs = KnightTables.Awakenings.GetAwakeRule(AwakensAs, who.Awakening)?.Need;
        var next = Math.Min(who.Awakening + 1, Config.Readonly.maxKnightAwakeLevel);
        var (favor, meet) = Conditions(needs);
        return new RiseVO(who.Awakening, Utils.GetKnightAtk(who.Skin, who.Awakening, who.Level), Utils.GetKnightAtk(who.Skin, next, who.Level), needs)
        {
            CanPay = CanPay(needs),
            Favor = favor,
            Meet = meet,
        };
    }

    private ConfirmCheckVO Check => new(Players.Client, Knight);

    private bool CanPay(string? needs) => Check.Meets(needs);

    private void LightStar(int level)
    {
        if (interactive_self) StartRoutine(Light());

        IEnumerator Light()
        {
            Halo.Restart();
            // Level 1 has index 0. A level outside the array gets the halo alone.
            if (level > 0 && level <= ParticleStarts.Length) ParticleStarts[level - 1].Restart();
            yield return Yielders.GetWaitForSeconds(TimeToStar);

            // Display holds the star back while an AwakeConfirmPop is in the scene, so it is lit
            // here.
            SetAwakeLevel(Shown.Awakening);
        }
    }
}
