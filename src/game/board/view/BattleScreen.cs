/*
 * Turns the calls of the battle's rules into what is seen and heard. Place takes a look from the
 * node stock and binds it to an element or obstacle; later calls reach that look through the
 * piece's Look and queue their steps on film. Looks are reused, so a delayed step mostly asks
 * first whether its look still shows the same piece, which is what Later does for its callers.
 * PutAway unbinds a look and gives its node back. Begin must come before the other calls, since
 * they read the running battle and its board.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Shows a battle: each thing that the rules tell becomes motion, light and sound here. It has its own time, so that nothing it does
/// can change what happens.
/// </summary>
internal sealed partial class BattleScreen : IBattleShow
{
    private const string Element = "prefabs/comm/equ";
    private const string Obstacle = "prefabs/comm/hinder";
    private const float ComesIn = 0.1f;
    private const float GrowTime = 0.2f;
    /// <summary>
    /// Seconds on film from Hint to the first wobble; further ones follow HintEvery apart, so at 6,
    /// 7, 8 and so on.
    /// </summary>
    private const double HintAfter = 6;
    private const double HintEvery = 1;

    // Less than a step of a fall.
    private const double Soon = 0.05;

    private readonly Node root;
    private readonly Node board;
    private readonly Node masks;
    private readonly Node top;
    private readonly Node effectLayer;
    private readonly NodeStock pieces;
    /// <summary>
    /// Looks that show an element now. Place adds and PutAway removes, and being listed here is
    /// what allows a look to be put away.
    /// </summary>
    private readonly List<EquLook> elements = [];
    private readonly List<HinderLook> obstacles = [];
    private readonly List<int> hinted = [];
    /// <summary>
    /// The next step of the hint, kept so that StopHint can cancel it.
    /// </summary>
    private BattleClock.Step? hint;
    private Battle battle = null!;

    public BattleScreen(Node root)
    {
        this.root = root;
        board = Find("equMap");
        masks = Find("equMap/maskPane");
        top = Find("equMap/numTopPane");
        pieces = new NodeStock(board);
        // The film already exists here, because property initialisers run before the constructor's
        // body.
        effects = new EffectManager(effectLayer = Find("effect"), film);
        FindLinkParts();
        FindFighters();
        FindBar();
    }

    /// <summary>Time of what is seen.</summary>
    public BattleClock film { get; } = new();

    public EffectManager effects { get; }

    /// <summary>
    /// Read through battle each time, so it follows the battle last given to Begin.
    /// </summary>
    private LevelManager lm => battle.Board;

    /// <summary>Effects and pieces of the battle that are seen now.</summary>
    public int Count => effects.Count + pieces.Taken.Count;

    /// <summary>Begins a battle on an empty page: nothing of another one is left.</summary>
    public void Begin(Battle next)
    {
        // The old battle is cleared before battle changes, and next.Begin comes last, so that
        // whatever it shows finds battle, bar and seats ready.
        PutAway();
        battle = next;
        bar.Begin(next);
        Seated();
        next.Begin();
    }

    /// <summary>Takes everything off the page, and whatever was still to be shown.</summary>
    public void PutAway()
    {
        // The film goes first, so that no queued step acts on a cleared page. The steps that would
        // have given nodes back are lost with it, which is why effects.PutAway and pieces.BackAll
        // must collect them below.
        film.Clear();
        // Copied, because PutAway removes from the list that is being walked.
        foreach (var look in elements.ToArray()) PutAway(look);
        foreach (var look in obstacles.ToArray()) PutAway(look);
        StopHint();
        ClearLink();
        effects.PutAway();
        pieces.BackAll();
        EnemyGone();
        cutIn.Stop();
        StandBy();
        blackPane.setEnemySkillState(false);
        dark.Node.Active = false;
        bar.resetStepGO();
        missing = movesUnderWay = 0;
    }

    /// <summary>
    /// A missing node throws here with its path, so a wrong page fails when the screen is built and
    /// not in the middle of a battle.
    /// </summary>
    private Node Find(string path) => root.Child(path) ?? throw new InvalidOperationException($"The battle page has no {path}.");

    private T Find<T>(string path) where T : class => Find(path).Get<T>() ?? throw new InvalidOperationException($"{path} has no {typeof(T).Name}.");

    // ---- pieces

    public void Place(EquItem element)
    {
        var look = pieces.Take(Element).Get<EquLook>()!;
        elements.Add(look);
        look.Take(element, effects, top);
        // Row 0 is the top row, so a negative posy lies above the board: row −1 is at Y 35 + 85 =
        // 120. Only such newcomers fade in; the others are seen at once.
        if (element.posy >= 0) return;

        // It comes in over the frame of the board.
        look.picture.Alpha = 0;
        AlphaTween.Begin(look.Node, ComesIn, 1);
    }

    public void Place(HinderItem obstacle)
    {
        // Masks hang under their own pane, all other obstacles directly under the board.
        var look = pieces.Take(Obstacle, obstacle.info.Layer == Layer.Mask ? masks : board).Get<HinderLook>()!;
        obstacles.Add(look);
        look.Take(obstacle, top);
        // It rides on an element that may still be falling.
        if (obstacle.info.Layer is Layer.Block or Layer.Mask && lm.map[obstacle.Cell]?.Look is EquLook { } carrier) look.Node.Position = carrier.Node.Position;
    }

    public void Change(EquItem element) => LookOf(element)?.Dress(effects);

    /// <summary>
    /// The look fades out in 0.3 seconds, is dressed anew while unseen, and fades in again. The
    /// element is looked up only when the delay is over, and once more after the fade, since the
    /// look may have been put away in between.
    /// </summary>
    public void Shine(EquItem element, double after) => film.After(after, () =>
    {
        if (LookOf(element) is not { } look) return;

        AlphaTween.Begin(look.Node, 0.3f, 0).onFinished.AddOnce(() =>
        {
            if (LookOf(element) != look) return;

            look.Dress(effects);
            AlphaTween.Begin(look.Node, 0.3f, 1);
        });
        // Starts together with the fade-out, not after it, and so covers the change of dress. A
        // fruit of colour 3 shows fruit3, another element colorChangeEqu3.
        effects.commonEff(look.Node.Position, (element.isFruit ? "fruit" : "colorChangeEqu") + element.baseColor);
    });

    public void Shuffled(EquItem element)
    {
        if (LookOf(element) is not { } look) return;

        look.Dress(effects);
        // Set at once without a tween, as the element's cell is already the new one.
        look.Node.Position = BoardPlaces.Of(element.Cell);
        look.Wobble();
    }

    public void Fall(EquItem element, double seconds, bool isSide)
    {
        if (LookOf(element) is not { } look) return;

        // A slide may cut a fall short. Both are seen whole, or the ball would shoot across the board.
        var place = BoardPlaces.Of(element.Cell);
        // What is left of the motion under way; less than Soon, or a landing already past, counts
        // as nothing.
        var wait = look.Lands - film.Now;
        if (wait < Soon) wait = 0;
        // Motions queue up behind each other. If a fall lands at 10.3 and a slide of 0.2 seconds
        // is called at 10.1, wait is 0.2 and Lands becomes 10.5.
        look.Lands = film.Now + wait + seconds;
        film.After(wait, () =>
        {
            // A Lands of 0 calls the waiting motion off, as does a look that shows another element
            // or an element that is gone.
            if (look.element != element || look.Lands == 0 || element.state == EquState.Gone) return;

            // The goal is the cell held at the call, so queued motions pass through each place in
            // turn. The obstacles riding on the element are looked up only now and take the same
            // time, which keeps them on it.
            PositionTween.Begin(look.Node, (float)seconds, place);
            foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[lm.rectHDic, lm.maskHDic])
                if (layer[element.Cell]?.Look is HinderLook riding) PositionTween.Begin(riding.Node, (float)seconds, place);
        });
    }

    public void Wobble(EquItem element, bool sound)
    {
        LookOf(element)?.Wobble();
        if (sound) GM.sound.Play("YX037", repeat: true);
    }

    public void Vanish(EquItem element, double after) => Later(element, after, PutAway);

    public void Vanish(HinderItem obstacle, double after) => Later(obstacle, after, PutAway);

    public void Leave(EquItem element, double after, int hero)
    {
        // Elements without one of the five colours take the target colour, so that the light and
        // the linkEqu effect have a valid one.
        var color = element.baseColor is >= 1 and <= 5 ? element.baseColor : lm.targetEquType;
        // These fly to the goals themselves; for them hero is not used.
        if (element.isFuSu || element.isSpecail || element.isMoveHinderTail)
        {
            Later(element, after, look => ToGoal(look, element));
            return;
        }

        Later(element, after, look =>
        {
            // A hero of 0 means that no light flies, but the burst is still shown.
            if (hero > 0) effects.equFlyPotEff(look.Node.Position, BoardPlaces.Hero(hero) + overHead, color);
            effects.commonEff(look.Node.Position, $"linkEqu_{color}");
            PutAway(look);
        });
    }

    public void Collect(EquItem element) => Later(element, 0, look => ToGoal(look, element));

    public void Trigger(EquItem element, double after) => film.After(after, () =>
    {
        if (LookOf(element) is not { } look) return;

        // The count is read when the film gets here, so it is the one the element has then, not
        // the one at the call.
        var stage = element.FusuStage(element.universalUseTime);
        look.ShowCount(element.universalUseTime);
        // Colour 0 has no skin of its own here and uses fusu1. The animation plays once, and after
        // 0.6 seconds Dress restores the usual look.
        look.Play("fusu", $"Chufa{stage}", $"fusu{Math.Max(element.baseColor, 1)}", loop: false);
        film.After(0.6, () =>
        {
            if (LookOf(element) == look) look.Dress(effects);
        });
    });

    public void Hit(HinderItem obstacle, double after)
    {
        if (obstacle.Look is not HinderLook look) return;

        // Copied now, because the obstacle may be hit again before the film reaches this hit; each
        // hit then shows its own result.
        var (isOver, kind) = (obstacle.dead, obstacle.info);
        film.After(after, () =>
        {
            if (look.obstacle != obstacle) return;

            // The look still has the kind from before this hit, so the effect belongs to what
            // breaks and not to what appears under it.
            var effect = look.Kind.Row.Effect ?? "";
            if (EffectNames.IsKnock(effect)) effects.hinderEff(look.Node.Position, effect);
            else effects.commonEff(look.Node.Position, effect);
            // The order matters: an obstacle that gives moves runs out instead of just vanishing,
            // and only one that survives is either bound anew to its changed kind or shown
            // damaged.
            if (isOver && kind.MovesGiven > 0) RunOut(look);
            else if (isOver) PutAway(look);
            else if (look.Kind != kind) look.Take(obstacle, top);
            else look.Damage();
        });
    }

    public void FlyToGoal(HinderItem obstacle, EquItem? riding)
    {
        if (obstacle.Look is not HinderLook look) return;

        if (obstacle.info.Target == "zuidiceng") effects.commonEff(look.Node.Position, "collectNS");
        if (obstacle.info.IsCollected) effects.hinderEff(look.Node.Position, "qipaoEff");
        GM.sound.Play("YX060");
        // Rise tells how long the lift takes; the flight, the ball's fading and both endings are
        // counted from there.
        var wait = look.Rise();
        var goal = GoalPlace(obstacle.info.Target);
        film.After(wait, () => PositionTween.Begin(look.Node, (float)EquItem.flyToTargetTime, goal));
        if (riding is not null && LookOf(riding) is { } ball)
        {
            // The ball shines on its rune, and on the way it becomes the word that stands there.
            ball.Dress(effects, isBright: true);
            // As a child at the middle of the rune, the ball is carried along and needs no flight
            // of its own. It has faded when half the way is done.
            ball.Node.SetParent(look.Node, keepWorld: false);
            ball.Node.Position = Vector3.Zero;
            effects.commonEff(look.Node.Position, $"fruit{riding.baseColor}");
            film.After(wait, () => AlphaTween.Begin(ball.Node, (float)EquItem.flyToTargetTime / 2, 0));
            film.After(wait + EquItem.flyToTargetTime, () => PutAway(ball));
        }

        film.After(wait + EquItem.flyToTargetTime, () => PutAway(look));
    }

    public void Walk(EquItem eater, IReadOnlyList<int> path, int tail, int color)
    {
        if (LookOf(eater) is not { } look) return;

        look.Float(isUp: true);
        look.Play("mumuQB", "moving");
        for (var i = 0; i < path.Count; i++)
        {
            var place = BoardPlaces.Of(path[i]);
            film.After(i * EquItem.spaceTime, () =>
            {
                // Measured from where the look is when the step begins. Cells are 85 apart, so a
                // step up or down stays under 10 and keeps the old facing.
                var way = place.X - look.Node.X;
                if (MathF.Abs(way) > 10) look.Face(way < 0);
                look.MoveTo(place, EquItem.spaceTime);
                GM.sound.Play("YX062");
            });
        }

        // The standby pose waits twice as long as the steps are spaced. With a tail of 3, eating
        // begins at 6 × spaceTime, wancheng follows 1 second later, and standby after another half
        // second.
        var over = path.Count * EquItem.spaceTime * 2;
        if (tail > 0)
        {
            film.After(tail * EquItem.spaceTime * 2, () =>
            {
                look.Play("mumuQB", "eating", EquLook.SkinOf(color), loop: false);
                GM.sound.Play("YX063");
            });
            film.After((tail * EquItem.spaceTime * 2) + 1, () => look.Play("mumuQB", "wancheng", loop: false));
            over = (tail * EquItem.spaceTime * 2) + 1.5;
        }

        Later(eater, over, static fed =>
        {
            fed.Float(isUp: false);
            fed.Play("mumuQB", "standby");
        });
    }

    /// <summary>
    /// The move animation starts at once, but the look travels only after 0.3 seconds and for that
    /// much less, so it arrives just when the landing step runs at JumpMosterMoveTime.
    /// </summary>
    public void Jump(HinderItem monster)
    {
        if (monster.Look is not HinderLook look) return;

        look.Play("mst001", "move", loop: false);
        look.Raise(isUp: true);
        // It may have been hit before it left the ground.
        Later(monster, 0.3, static jumping => PositionTween.Begin(jumping.Node, (float)EquItem.JumpMosterMoveTime - 0.3f, jumping.Place));
        Later(monster, EquItem.JumpMosterMoveTime, landed =>
        {
            effects.hinderEff(landed.Place, "yanwuEff");
            landed.Raise(isUp: false);
            landed.Play("mst001", "idle");
        });
    }

    public void Grow(HinderItem flower, HinderItem mother, EquItem covered)
    {
        if (flower.Look is not HinderLook look) return;

        // It springs out of its mother, and pushes the ball away.
        GM.sound.Play("YX053");
        // Noted before the node is moved to the mother, since this is where it has to arrive.
        var place = look.Place;
        look.Raise(isUp: true);
        look.Node.Position = BoardPlaces.Of(mother.Cell);
        look.Node.Scale = new Vector3(0, 0, 1);
        // The first part lasts as long as the slide, so the flower is full-sized on arrival; the
        // bounces after it take another 0.55 seconds.
        look.Stretch((GrowTime, 1, 1), (0.05f, 1.1f, 0.8f), (0.2f, 1, 1), (0.1f, 1.1f, 0.8f), (0.2f, 1, 1));
        PositionTween.Begin(look.Node, GrowTime, place);
        // All that are awake laugh at her.
        foreach (var other in obstacles)
        {
            // Left out are the new flower, looks without an obstacle, other kinds and those under
            // a mask.
            if (other == look || other.obstacle is not { } awake || awake.info != flower.info || lm.maskHDic[awake.Cell] is not null) continue;

            // The mother stretches to 1.2 by 0.7, the others only to 1.08 by 0.88.
            var joy = awake == mother ? 1 : 0.4f;
            other.Stretch((0.1f, 1 + (0.2f * joy), 1 - (0.3f * joy)), (0.1f, 1 - (0.1f * joy), 1 + (0.2f * joy)), (0.2f, 1, 1));
        }

        // The covered ball stays until the flower has reached its full size, so the cell is not
        // seen empty.
        Later(covered, GrowTime, PutAway);
        Later(flower, GrowTime, grown =>
        {
            grown.Raise(isUp: false);
            effects.commonEff(place, "flowerGrows");
        });
    }

    public void Drop(HinderItem obstacle, double flight, bool isStone)
    {
        if (obstacle.Look is not HinderLook look) return;

        var place = look.Place;
        GM.sound.Play("YX085", repeat: true);
        look.Raise(isUp: true);
        if (isStone)
        {
            // It grows over the ball.
            effects.commonEff(place, "shihua1");
            look.Node.Scale = new Vector3(0, 0, 1);
            look.Stretch(((float)flight, 1, 1));
            Later(obstacle, flight, static grown => grown.Raise(isUp: false));
            return;
        }

        // Anything but stone is thrown from the enemy. The height difference is negative, as row 0
        // gives 35 − 460 = −425, and a random bend makes the throws differ.
        look.Node.Position = BoardPlaces.Enemy;
        PositionTween.Begin(look.Node, (float)flight, place, place.Y - BoardPlaces.Enemy.Y, Dice.Next(-80, 80), 2);
        film.After(flight, () =>
        {
            // The obstacle may have been put away in flight, and its look may show another one by
            // now.
            if (look.obstacle != obstacle) return;

            look.Raise(isUp: false);
            look.Stretch((0.08f, 1.2f, 1.2f), (0.12f, 1, 1));
        });
    }

    public void Planted(EquItem element)
    {
        Change(element);
        LookOf(element)?.Wobble();
        GM.sound.Play("YX058");
    }

    /// <summary>Where an element is shown; none where no element is.</summary>
    internal Node? ElementAt(int cell) => (lm.map.ElementAtOrDefault(cell)?.Look as EquLook)?.Node;

    /// <summary>The cell of the element that got the last higher count.</summary>
    internal int LastCounted { get; private set; }

    public void Counted(EquItem element)
    {
        // Set before the notification, so that whoever answers it can already read the new cell,
        // and set even if the element has no look.
        LastCounted = element.Cell;
        TutorManager.SendNotification_TutorGo(MVCConst.TUTOR_CREATED_TIMESEQU);
        if (LookOf(element) is not { } look) return;

        var place = look.Node.Position;
        effects.equFlyPotEff(BoardPlaces.Hero(Math.Max(battle.Heroes.SlotOf(lm.targetEquType), 1)), place, lm.targetEquType);
        GM.sound.Play("YX107");
        // The new count is dressed only when the light has had its time to arrive.
        film.After(EquItem.flyToHeroTime, () =>
        {
            effects.commonEff(place, "extra_times", 0.8);
            Change(element);
        });
    }

    public void NewSkillBall(EquItem ball)
    {
        if (LookOf(ball) is not { } look) return;

        look.Dress(effects);
        GM.sound.Play("YX097");
        var place = BoardPlaces.Of(ball.Cell);
        // It leaves the gauge that has shown it.
        look.Node.Position = bar.effPos;
        look.Float(isUp: true);
        // This effect has no end of its own: the step below gives it back, or effects.PutAway does
        // if the film is cleared before.
        var shine = effects.getEffGO("superEqu8", look.Node);
        look.MoveTo(place, EquItem.SuperEquFlyToPosTime);
        look.Stretch((0.25f, 1.3f, 1.3f), (0.25f, 1, 1));
        film.After(EquItem.SuperEquFlyToPosTime, () =>
        {
            effects.backEffGO(shine);
            look.Float(isUp: false);
            effects.commonEff(place, "superEquAppear");
        });
    }

    // ---- the hint

    public void Hint(IReadOnlyList<int> cells)
    {
        StopHint();
        // A lesson shows the link that it asks for.
        if (battle.Guide.Way is not null) return;

        // Copied, so the hint doesn't depend on the caller's list staying as it is.
        foreach (var cell in cells) hinted.Add(cell);
        hint = film.After(HintAfter, ShowHint);
    }

    public void StopHint()
    {
        // Cancelling this one step ends the whole hint, because each wobble queues the next only
        // when it runs.
        hint?.Cancel();
        hinted.Clear();
    }

    private void ShowHint()
    {
        // The cells are looked up anew each time, and one that holds no element by then is passed
        // over.
        foreach (var cell in hinted)
            if (lm.map[cell]?.Look is EquLook look) look.Wobble();
        hint = film.After(HintEvery, ShowHint);
    }

    // ---- comings and goings

    private static EquLook? LookOf(EquItem element) => element.Look as EquLook;

    /// <summary>What nobody has asked for flies below the goals.</summary>
    private Vector3 GoalPlace(string kind) => GoalAt(battle.Rules.Goals.FindIndex(goal => goal.Kind == kind) is >= 0 and var index ? index : battle.Rules.Goals.Count);

    private void ToGoal(EquLook look, EquItem element)
    {
        var isRevived = element.isFuSu;
        if (isRevived) look.Wake("down");
        var wait = isRevived ? EquItem.FusuFallTime : 0.3;
        GM.sound.Play("YX060");
        look.Float(isUp: true);
        // It swells to double size while it waits, and shrinks back during the first half second
        // after that. A revived one falls for FusuFallTime instead and then turns into its icon.
        if (!isRevived) look.Stretch((0.3f, 2, 2), (0.5f, 1, 1));
        film.After(wait, () =>
        {
            if (isRevived) look.Wake("icon");
            look.MoveTo(GoalPlace(element.info.Target), EquItem.flyToTargetTime);
        });
        film.After(wait + EquItem.flyToTargetTime, () => PutAway(look));
    }

    // What shows a piece may have been put away by then, and show another one.
    private void Later(EquItem element, double after, Action<EquLook> act)
    {
        // The look is fixed at the call; a piece without one queues nothing.
        if (LookOf(element) is not { } look) return;

        film.After(after, () =>
        {
            if (look.element == element) act(look);
        });
    }

    private void Later(HinderItem obstacle, double after, Action<HinderLook> act)
    {
        if (obstacle.Look is not HinderLook look) return;

        film.After(after, () =>
        {
            if (look.obstacle == obstacle) act(look);
        });
    }

    private void PutAway(EquLook look)
    {
        // A look that is no longer listed has already been put away, so several queued endings for
        // one look give its node back only once.
        if (!elements.Remove(look)) return;

        // Unbound before the node returns to the stock, from where the next Place may take it.
        look.Leave(effects);
        pieces.Back(look.Node);
    }

    private void PutAway(HinderLook look)
    {
        if (!obstacles.Remove(look)) return;

        look.Leave();
        pieces.Back(look.Node);
    }
}
