/*
 * Runs the chain of events behind a link. linkObjDeal keeps colour and count and passes the balls
 * on, flyComplete settles the goals and starts the fall through move, and moveCom fills
 * extraDealList, which extraDeal works off one step at a time. A step has to end in extraDeal, at
 * once or by the Clock, or else in move or a new resolving; otherwise the chain stops there.
 * Finale joins the same path: it gathers balls in linkItem and ends in ResolveByItself.
 */
namespace Orvane;

/// <summary>
/// What follows from a link, step by step: new skill balls, runes, skills that act again, counts, flowers, jumping monsters, changing colours,
/// and the enemy. A step that empties cells lets the board fall, and everything begins anew.
/// </summary>
public sealed partial class LevelManager
{
    // From one left move that turns into a skill to the next.
    private const double MoveTime = 0.2;

    private readonly Queue<Action> extraDealList = new();

    /// <summary>Resolves what is linked.</summary>
    internal void linkObjDeal(bool isExtra)
    {
        targetEquType = linkItem.targetEquType;
        // Kept apart from linkItem, because flyComplete empties linkEqus before CreateSkillEqu
        // asks how long the link was.
        linkCount = linkItem.linkEqus.Count;
        linkSecDone.linkObjDeal(linkItem.linkEqus, isExtra);
    }

    /// <summary>Everything that was taken off has flown away.</summary>
    internal void flyComplete(bool isExtra)
    {
        if (!isExtra) Battle.killEnemyAnimaEff(linkItem.linkEqus.Count);
        Clock.After(linkSecDone.checkButtomHinder(), () =>
        {
            TellGoals();
            linkItem.linkEqus.Clear();
            move();
        });
    }

    internal void move()
    {
        Show.LinkOver();
        moveItem.move();
    }

    /// <summary>Nothing falls any more.</summary>
    internal void moveCom()
    {
        // A step that ended in move left the later ones queued. When checkHinderSkill melts
        // something, two remain; without this they would run before the fresh nine.
        extraDealList.Clear();
        extraDealList.Enqueue(checkSkillEquDeal);
        extraDealList.Enqueue(checkFuwenDeal);
        extraDealList.Enqueue(checkSkillExploAgain);
        extraDealList.Enqueue(checkTimesEquSkill);
        extraDealList.Enqueue(checkFlowerGrow);
        extraDealList.Enqueue(checkJumpMonsterSkill);
        extraDealList.Enqueue(checkHinderSkill);
        extraDealList.Enqueue(checkEquColorChangeSkillOn);
        extraDealList.Enqueue(checkEnemySkill);
        extraDeal();
    }

    /// <summary>What lies right from the start is collected before the first link, or its rune would seem to want something else.</summary>
    /// <returns>Whether there is any.</returns>
    internal bool CollectFirst()
    {
        if (!Cells.ToArray().Any(linkSecDone.IsLit)) return false;

        fuwenDeal();
        return true;
    }

    internal void fuwenDeal()
    {
        Battle.Hold(Holds.Link);
        // Only the rune step is queued. If it collects, move leads to the full round in moveCom;
        // if not, the empty queue ends the chain.
        extraDealList.Enqueue(checkFuwenDeal);
        extraDeal();
    }

    private void extraDeal()
    {
        if (extraDealList.TryDequeue(out var next))
        {
            next();
            return;
        }

        Battle.LinkIsOver();
        if (!Battle.complete && !Battle.IsHeld(Holds.Link)) checkMap(resetUpdateIndex: true);
    }

    private void TellGoals()
    {
        Battle.updateLevelTarget(deadHinder);
        deadHinder.Clear();
    }

    // ---- the steps

    private void checkSkillEquDeal() => Clock.After(CreateSkillEqu() ? EquItem.SuperEquFlyToPosTime : 0, extraDeal);

    private void checkFuwenDeal()
    {
        if (!linkSecDone.checkFuwen())
        {
            extraDeal();
            return;
        }

        TellGoals();
        move();
    }

    private void checkSkillExploAgain()
    {
        // Comes before speacialDeal, since Arm gives its balls a skill at once, and rules 101 and
        // 103 plant only on elements without one. When it acts, it goes on by its own timer, so
        // calling extraDeal as well would start a second chain.
        var again = extraSkillExploAgainOn();
        speacialDeal();
        if (!again) extraDeal();
    }

    private void checkTimesEquSkill()
    {
        timesEquSkill();
        extraDeal();
    }

    private void checkFlowerGrow()
    {
        setPoisionFlowerGrow();
        TellGoals();
        extraDeal();
    }

    private void checkJumpMonsterSkill()
    {
        if (linkSecDone.setJumpMonterSkillOn()) Clock.After(EquItem.JumpMosterMoveTime + 0.1, move);
        else extraDeal();
    }

    private void checkHinderSkill()
    {
        if (!setHinderSkillOn())
        {
            extraDeal();
            return;
        }

        TellGoals();
        move();
    }

    private void checkEquColorChangeSkillOn()
    {
        linkSecDone.setEquColorChangeSkillOn();
        extraDeal();
    }

    private void checkEnemySkill() => Battle.Enemies.dealSkill(hasActed =>
    {
        // A drop with a flight of 1 is over after 1 + 1 + 0.1 = 2.1 seconds; the wait here is 2 +
        // 0.2 = 2.2.
        if (hasActed) Clock.After(enemySkillTime + 0.2, extraDeal);
        else extraDeal();
    });

    // ---- the goals are met: what is left on the board goes off, and moves turn into skills

    /// <returns>Whether something went off; the end of that comes back here.</returns>
    internal bool Finale() => AutoExplode(EquItem.SuperSuper_ID) || AutoExplode(EquItem.Super_ID) || setStepToSkill();

    private bool AutoExplode(string id)
    {
        var balls = Elements(element => element.equId == id);
        if (balls.Count == 0) return false;

        Battle.Hold(Holds.Link);
        linkItem.linkEqus.Clear();
        var colors = Battle.Heroes.curHeroAttrs;
        for (var i = 0; i < balls.Count; i++)
        {
            // Each ball draws its own colour from the heroes', or by the level's weights when
            // there are none; linkObjDeal later takes over the last one drawn.
            linkItem.targetEquType = targetEquType = colors.Count > 0 ? colors[Battle.Dice.Next(colors.Count)] : RandomColor();
            balls[i].setSkillInfo(Battle.Heroes.getHeroSkillByAttr(targetEquType).Skill);
            balls[i].explosionTime = i;
            linkItem.linkEqus.Add(balls[i]);
            linkItem.equExplosionInfoDeal(balls[i], ignoreLinkCount: id == EquItem.SuperSuper_ID);
        }

        Clock.After(0.5, ResolveByItself);
        return true;
    }

    private bool setStepToSkill()
    {
        var moves = Battle.Steps.leftStep;
        if (moves < 1) return false;

        Battle.Hold(Holds.Link);
        Battle.Score.addStepToSkillScore(moves);
        Show.Score((MoveTime * moves) + EquItem.flyToHeroTime);
        var balls = Elements(static element => element.isNormal);
        // Also cuts the list to the number of moves; with 5 moves and 3 balls, 3 stay. A count of
        // 0 would keep all, which the return above rules out.
        Shuffle(balls, moves);
        linkItem.linkEqus.Clear();
        for (var i = 0; i < balls.Count && i < moves; i++)
        {
            var ball = balls[i];
            ball.explosionTime = 0;
            ball.skill = Battle.Dice.Next(2) == 0 ? Skill.Row : Skill.Column;
            Clock.After(MoveTime * (i + 1), () => stepSkillEquDeal(ball));
        }

        // With 5 moves the last ball is sent at 1 second and reached one flight later; this runs
        // another flight and 0.2 seconds after that.
        Clock.After((MoveTime * moves) + (2 * EquItem.flyToHeroTime) + 0.2, () =>
        {
            // Fewer balls than moves leave steps over; zero keeps setStepToSkill from starting
            // again when Finale is next asked.
            Battle.Steps.leftStep = 0;
            ResolveByItself();
        });
        return true;
    }

    private void stepSkillEquDeal(EquItem ball)
    {
        Battle.Steps.skillReduceStep();
        Show.MoveToBall(ball);
        Clock.After(EquItem.flyToHeroTime, () =>
        {
            Show.Points(ball.Cell, CalScore.StepToSkillScore);
            linkItem.targetEquType = targetEquType = ball.baseColor;
            linkItem.setExplosionEqu(ball, ball.skill, null, isExtra: true);
        });
    }

    private void ResolveByItself()
    {
        // Reads colour and balls from linkItem, so it has to come before linkEndClear.
        linkObjDeal(isExtra: true);
        linkItem.linkEndClear();
    }

    private List<EquItem> Elements(Func<EquItem, bool> isWanted)
    {
        // A new list in row order, so callers may shuffle and cut it without touching the board;
        // row -1 is left out.
        var found = new List<EquItem>();
        foreach (var cell in Cells)
            if (map[cell] is { } element && isWanted(element)) found.Add(element);

        return found;
    }
}
