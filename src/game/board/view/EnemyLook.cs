/*
 * Drives the figure, health bars, number and skill points of the enemy. FindParts has to run
 * first, as it fetches the child nodes, and Enter then ties the look to an EnemyManager, whose
 * health and power are read afresh whenever they are shown. Hurt, Heal and Threaten set the front
 * bar at once, while EveryFrame moves the trailing bar, ends the flinch and fades the info panel,
 * using the times that Hurt and Tell leave behind. While isThreatened is set, the front bar and
 * number belong to the forecast, and Heal leaves them alone.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The enemy on stage, its health, and what the link under the player's finger would do to it.</summary>
public sealed class EnemyLook : Script
{
    private const string DefaultMonster = "Monster005";
    private const int Gap = 25;
    private const int Standing = 1;
    private const int Acting = 21;
    private const float BarTime = 1;
    private const float QuietTime = 2;
    private const float FadeTime = 1;
    private const float LightTime = 0.3f;
    private const double BetweenLights = 0.5;
    private const string Pale = "D9CCFF";
    private const string Standby = "standby";
    private const string Flinching = "Hit";

    // What a link would do, by its grade.
    private static readonly System.Collections.Immutable.ImmutableArray<string> inks = ["FFFFFF", "FFE78A", "8FE6FF", "FF9AA8"];

    private static readonly Vector3 below = new(0, -223, 0);
    private static readonly Vector3 up = new(0, -123, 0);

    /// <summary>
    /// Grows as needed and is never cut; ShowPoints switches off those beyond the present enemy's
    /// count.
    /// </summary>
    private readonly List<Node> points = [];
    private Skeleton figure = null!;
    private Sprite health = null!;
    private Sprite trailing = null!;
    private Sprite immune = null!;
    private Label number = null!;
    private Panel info = null!;
    private EnemyManager enemies = null!;
    /// <summary>
    /// Fill of the trailing bar when the last hit began, from which it slides down.
    /// </summary>
    private float before = 1;
    private float hurtSince;
    private double quietSince;
    private bool isThreatened;

    internal void FindParts()
    {
        figure = Node.Child<Skeleton>("window/figure")!;
        info = Node.Child<Panel>("info")!;
        health = Node.Child<Sprite>("info/hp")!;
        trailing = Node.Child<Sprite>("info/rhp")!;
        immune = Node.Child<Sprite>("info/immu")!;
        number = Node.Child<Label>("info/num")!;
    }

    protected override void EveryFrame()
    {
        if (enemies is null || !info.Node.Active) return;

        var arrived = Math.Clamp((Clock.Time - hurtSince) / BarTime, 0, 1);
        // Slides over BarTime from the fill at the hit to the present health: going from 0.8 to
        // 0.4, it stands at 0.6 after half a second. Later it sits on the present health, so
        // healing then moves it at once.
        trailing.FillAmount = float.Lerp(before, Share(enemies.curHp), arrived);
        // The flinch loops, so it has to be ended here; a dead enemy is not put back on its feet.
        if (arrived == 1 && !enemies.dead && figure.AnimationName == Flinching) Stand();
        // As long as a link is held, the player weighs it.
        info.Alpha = isThreatened ? 1 : Math.Clamp((float)(quietSince + QuietTime + FadeTime - Clock.ExactTime) / FadeTime, 0, 1);
    }

    internal void Enter(EnemyManager manager, BattleTables tables)
    {
        (enemies, isThreatened) = (manager, false);
        var row = manager.enemy!;
        figure.Data = GM.asset.Orvane_loadRigAnimation(row.Source_name ?? "");
        figure.InitialSkin = row.Source_name == DefaultMonster || string.IsNullOrEmpty(row.Skin) ? "default" : row.Skin;
        // Builds the skeleton from the data and skin set above, so it comes after them and before
        // Stand plays an animation.
        figure.Initialise(overwrite: true);
        Stand();
        Node.Active = true;
        figure.Node.Position = below;
        figure.Color = Color.White;
        // Starts from the position set above, so the figure climbs 100 units in half a second.
        PositionTween.Begin(figure.Node, 0.5f, up);
        immune.Node.Active = manager.Immune > 0;
        if (manager.Immune > 0 && tables.Kinds.TryGetValue($"{manager.Immune}", out var kind)) immune.sprite = "immu" + kind.Sprites[0];
        (before, hurtSince) = (1, Clock.Time);
        number.Text = $"{Math.Max(manager.curHp, 0)}";
        health.FillAmount = Share(manager.curHp);
        // One point for each ten of the skill's cost: a cost of 30 makes three. ShowPoints puts
        // out all lights, so ShowPower must follow it.
        ShowPoints(PieceKind.Number(manager.skill?.Cost_power, 0) / 10);
        ShowPower();
        Tell();
    }

    internal void Hide()
    {
        (Node.Active, isThreatened) = (false, false);
        // The pulse may be stopped halfway, at whatever scale it had reached, so the plain scale
        // is put back for the next enemy.
        Tween.Kill(number);
        number.Node.Scale = Vector3.One;
    }

    /// <summary>It flinches until the bar behind the bar has arrived.</summary>
    internal void Hurt()
    {
        // Must come before Heal, which would otherwise return without showing the new health.
        isThreatened = false;
        (before, hurtSince) = (trailing.FillAmount, Clock.Time);
        Order(Standing);
        figure.Play(Flinching, loop: true);
        Heal();
    }

    /// <summary>Shows the health that it has now.</summary>
    internal void Heal()
    {
        if (isThreatened) return;

        health.FillAmount = Share(enemies.curHp);
        number.Text = $"{Math.Max(enemies.curHp, 0)}";
        Tell();
    }

    /// <summary>Shows what would be left.</summary>
    internal void Threaten(int hurt, int count, bool isImmune)
    {
        if (enemies is null || enemies.dead) return;

        // Letting go of the link restarts the quiet time, so the panel does not vanish at once.
        if (isThreatened && count == 0) Tell();
        isThreatened = count > 0 && !isImmune;
        if (isImmune) return;

        info.Node.Active = true;
        var before = health.FillAmount;
        // With 120 of 200 health and a hurt of 40 the bar shows 0.4, while the text gives the
        // hurt, 40, and the untouched 120.
        health.FillAmount = Share(enemies.curHp - hurt);
        number.Text = count > 0 ? $"[{inks[Grades.Of(count)]}]{hurt}[-][{Pale}]×{enemies.curHp}[-]" : $"{enemies.curHp}";
        // The number pulses only when the bar got shorter, so not when a link is shortened or the
        // bar was already empty.
        if (!Grades.LinkCountGrade2(count) || health.FillAmount >= before) return;

        var size = count >= 16 ? 1.5f : 1.2f;
        Tween.Kill(number);
        new Sequence().Append(Tween.Scale(number.Node, new Vector3(size, size, 1), 0.15f)).Append(Tween.Scale(number.Node, Vector3.One, 0.2f)).Id(number).Play();
    }

    internal void Die(BattleClock film)
    {
        figure.Play("Death", loop: false);
        var node = Node;
        // Kept so that the delayed step can tell whether another enemy has come in meanwhile; that
        // one must stay visible.
        var died = enemies.enemy;
        film.After(0.55, () =>
        {
            if (enemies.enemy == died) node.Active = false;
        });
    }

    internal void ShowPower()
    {
        var lit = enemies.curPower / 10;
        for (var i = 0; i < points.Count; i++) Light(points[i], i < lit);
    }

    /// <summary>It casts its skill, and its points go out from the last to the first.</summary>
    internal void Act(BattleClock film)
    {
        Tell();
        var actor = enemies.enemy;
        var lit = points.FindAll(static point => point.Child("skillLight")!.Active);
        for (var i = 1; i <= lit.Count; i++)
        {
            // With three lit, the third goes out after 0.5 seconds, the second after 1 and the
            // first after 1.5. The variable is declared inside the loop so that each delayed step
            // keeps its own point.
            var point = lit[^i];
            film.After(i * BetweenLights, () =>
            {
                if (enemies.enemy == actor) Light(point, isOn: false);
            });
        }

        Order(Acting);
        figure.Play("Skill", loop: false).Completed.AddOnce(Stand);
    }

    private static void Light(Node point, bool isOn)
    {
        var light = point.Child("skillLight")!;
        if (light.Active == isOn) return;

        // A fade can be seen only on an active node, so a light that goes out stays active until
        // the tween has finished.
        light.Active = true;
        light.Get<Sprite>()!.Alpha = isOn ? 0 : 1;
        AlphaTween.Begin(light, LightTime, isOn ? 1 : 0).onFinished.Set(() => light.Active = isOn);
    }

    // Its points go out before the dark, too.
    private void Order(int order)
    {
        figure.SortingOrder = order;
        info.Order = order + 2;
    }

    private void Stand()
    {
        Order(Standing);
        figure.Play(Standby, loop: true);
    }

    /// <summary>
    /// The floor of 1 keeps a total of 0 from dividing by zero, and the clamp turns health below 0
    /// into an empty bar.
    /// </summary>
    private float Share(int hp) => Math.Clamp((float)hp / Math.Max(enemies.totalHp, 1), 0, 1);

    private void Tell()
    {
        info.Node.Active = true;
        // EveryFrame counts from here: the panel is full for two seconds and fades for one, so
        // after 2.5 seconds its alpha is 0.5.
        quietSince = Clock.ExactTime;
    }

    private void ShowPoints(int count)
    {
        while (points.Count < count)
        {
            var point = Node.Copy(GM.asset.loadModuleComPrefab("pk", "skillPoint"));
            point.SetParent(info.Node, keepWorld: false);
            points.Add(point);
        }

        for (var i = 0; i < points.Count; i++)
        {
            points[i].Active = i < count;
            points[i].Child("skillLight")!.Active = false;
            // Integer arithmetic centres the row: three points stand at -25, 0 and 25, two at -12
            // and 13, as -25 / 2 is cut to -12.
            points[i].Position = new Vector3(((Gap - (Gap * count)) / 2) + (Gap * i), -27, 0);
        }
    }
}
