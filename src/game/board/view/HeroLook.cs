/*
 * Shows a knight in one seat, from standing by through being chosen and striking to cheering.
 * FindParts must run first, since it finds the figure and remembers the home position that Seat
 * restores. Ready starts the Ready1 pose, and Power changes the aura only while that pose plays;
 * StandBy is the common way back, restoring animation, drawing order and aura. The name of the
 * playing animation thus serves as state.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>One of the five who stand above the board.</summary>
public sealed class HeroLook : Script
{
    private const int Idle = 2;
    private const int Striking = 3;
    private const int Winning = 30;
    private const float Shadow = 0.64f;
    private const float BetweenCheers = 0.08f;
    private const string Standby = "standby";
    private const string Ready1 = "Attack1";

    // By slot: path of the aura, then its height at small and at great links.
    private static readonly System.Collections.Immutable.ImmutableArray<(string Path, int X, int Small, int Great)> auras =
    [
        default,
        ("effect/effect_guang/guangguang/effect_guangD", 0, 112, 69),
        ("effect/effect_huo/huohuohuo/HH)_0", -8, 85, 105),
        ("effect/effect_tu/tututu/effect_tutu", -8, 120, 120),
        ("effect/effect_Water/shuishui/effect_Water0", 0, 90, 90),
        ("effect/effect_wind_daiji/fengfengfeng/F3)_01_", -8, 90, 90),
    ];

    /// <summary>
    /// Indexed by grade and filled at first need. Power asks only for 0, 1 and 3, and 0 means no
    /// aura, so its place stays empty.
    /// </summary>
    private readonly Node?[] lights = new Node?[4];
    private Skeleton figure = null!;
    private Vector3 place;
    private int slot;
    private int grade;

    public bool IsSeated { get; private set; }

    internal void FindParts()
    {
        figure = Node.Below<Skeleton>(hidden: true)!;
        place = Node.Position;
    }

    internal void Seat(int number, Fighter? fighter)
    {
        slot = number;
        IsSeated = fighter is not null;
        Node.Active = IsSeated;
        // A walk begun by Win may still be under way and would carry the knight off again.
        if (Get<PositionTween>() is { } way) way.On = false;
        Node.Position = place;
        if (fighter is null) return;

        // An unchanged rig is kept as it is, which saves building the skeleton anew.
        if (GM.asset.Orvane_loadRigQAnimation(fighter.SkinCode) is { } data && figure.Data != data)
        {
            figure.Data = data;
            Assets.Warm(data);
            figure.Initialise(overwrite: true);
        }

        StandBy();
        ViewUtil.StandAmongOthers(figure, slot);
    }

    internal void Ready(bool isChosen)
    {
        if (!IsSeated) return;

        figure.Color = isChosen ? Color.White : new Color(Shadow, Shadow, Shadow);
        // A pose that already plays is not restarted. The others stand by with isLit false, as
        // StandBy would otherwise turn the shadow set above back to white.
        if (isChosen && figure.AnimationName != Ready1) figure.Play(Ready1, loop: true);
        else if (!isChosen && figure.AnimationName != Standby) StandBy(isLit: false);
    }

    /// <summary>The longer the link, the brighter the knight who is ready.</summary>
    internal void Power(int count)
    {
        if (!IsSeated || figure.AnimationName != Ready1) return;

        // The higher grade is tested first, so a link that passes both tests gets light 3.
        Light(Grades.LinkCountGrade3(count) ? 3 : Grades.LinkCountGrade2(count) ? 1 : 0);
    }

    internal void Strike()
    {
        figure.SortingOrder = Striking;
        // Once the blow is over, StandBy lowers the drawing order again and puts out the aura,
        // which is left alone during the strike.
        figure.Play("Attack2", loop: false).Completed.AddOnce(() => StandBy());
    }

    internal void StandBy(bool isLit = true)
    {
        if (!IsSeated) return;

        if (isLit) figure.Color = Color.White;
        if (figure.AnimationName != Standby) figure.Play(Standby, loop: true);
        figure.SortingOrder = Idle;
        Light(0);
    }

    internal void Brighten()
    {
        if (IsSeated) figure.Color = Color.White;
    }

    internal void Win(Vector3 winPlace)
    {
        StandBy();
        PositionTween.Begin(Node, 0.5f, winPlace).onFinished.AddOnce(() =>
        {
            figure.SortingOrder = Winning;
            // Each knight starts a little further into the cheer, slot 3 at 0.24 seconds, so that
            // they do not move in step.
            figure.Play("Win2", loop: true).Time = BetweenCheers * slot;
        });
    }

    /// <summary>Above the list in which another knight is chosen.</summary>
    internal void Raise(bool isUp) => figure.SortingOrder = isUp ? Winning : Idle;

    private void Light(int wanted)
    {
        if (grade == wanted) return;

        if (lights[grade] is { } old) old.Active = false;
        // Noted even when no template is found, so repeated calls with the same grade do not look
        // for it again.
        grade = wanted;
        if (wanted == 0) return;

        if (lights[wanted] is null && GM.asset.loadEffPrefab(auras[slot].Path + wanted) is { } template)
        {
            // Slot 2 at grade 3 loads effect/effect_huo/huohuohuo/HH)_03 and places it at -8, 105.
            // The copy is kept and from then on only switched on and off.
            var light = lights[wanted] = template.Copy();
            light.SetParent(Node, keepWorld: false);
            light.Position = new Vector3(auras[slot].X, wanted == 1 ? auras[slot].Small : auras[slot].Great, 0);
        }

        if (lights[wanted] is { } shown) shown.Active = true;
    }
}
