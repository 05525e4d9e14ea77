/*
 * Lets poison flowers spread, makes obstacles melt or heal the enemy, and carries out the enemy's
 * drops. The first two are steps of the queue that runs once the board is at rest, and each uses
 * up a flag of linkItem, so it acts once per setting of that flag. A drop runs on the Clock: it
 * holds EnemySkill, lays its obstacles after DropAfter and releases the hold when they have
 * landed. In enemySkillTime it leaves the queue the time to wait.
 */
namespace Orvane;

/// <summary>What grows on the board by itself, and what the enemy drops.</summary>
public sealed partial class LevelManager
{
    private const string Petrify = "shihua";
    private const double DropAfter = 1;

    private double enemySkillTime;

    /// <summary>Codes of the obstacles that were hit since the link began.</summary>
    internal HashSet<string> curHurtHinders { get; } = [];

    /// <summary>A poison flower spreads unless one was hit.</summary>
    private void setPoisionFlowerGrow()
    {
        if (!linkItem.flowerGrowFlag) return;

        linkItem.flowerGrowFlag = false;
        if (curHurtHinders.Contains(HinderItem.POISIONFLOWER_ID)) return;

        // A cell beside two flowers is listed twice, so it is drawn twice as often as a cell
        // beside one.
        var places = new List<(HinderItem Mother, int Cell)>();
        foreach (var cell in Cells)
        {
            if (rectHDic[cell] is not { info.Code: HinderItem.POISIONFLOWER_ID } mother || maskHDic[cell] is not null) continue;

            for (var direction = 0; direction < 4; direction++)
            {
                var next = Step(cell, direction);
                if (IsOpen(cell, direction) && map[next] is { flowerGrowCondition: true } && maskHDic[next] is null) places.Add((mother, next));
            }
        }

        if (places.Count == 0) return;

        var (parent, place) = places[Battle.Dice.Next(places.Count)];
        var covered = map[place]!;
        // With the cell emptied first, GetHinderGO finds nothing to cover and sets off no Vanish
        // of its own; Show.Grow gets the covered piece instead.
        Remove(covered);
        var flower = GetHinderGO(Row(place), Column(place), HinderItem.POISIONFLOWER_ID, 0);
        // Growth counts as a negative clearing: with no entry yet, 0 - 1 gives the goals -1.
        deadHinder[flower.info.Target] = deadHinder.GetValueOrDefault(flower.info.Target) - 1;
        Show.Grow(flower, parent, covered);
    }

    /// <summary>Some obstacles act with every link: they melt, or heal the enemy.</summary>
    /// <returns>Whether one has melted away.</returns>
    private bool setHinderSkillOn()
    {
        if (!linkItem.hinderSkillFlag) return false;

        linkItem.hinderSkillFlag = false;
        var isGone = false;
        foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[hinderDic, hinderColDic, rectHDic, maskHDic, groundHDic])
        {
            foreach (var cell in Cells)
            {
                if (layer[cell] is not { } obstacle) continue;

                backEnemyBlood(obstacle);
                // The |= doesn't short-circuit, so setReduceBlood still runs for the other
                // obstacles after one has melted.
                isGone |= setReduceBlood(obstacle);
            }
        }

        Battle.Enemies.bloodBack();
        return isGone;
    }

    private void backEnemyBlood(HinderItem obstacle)
    {
        if (obstacle.info.HealsEnemy) Battle.Enemies.healers.Add(obstacle);
    }

    /// <returns>Whether it has melted away.</returns>
    private bool setReduceBlood(HinderItem obstacle)
    {
        if (!obstacle.info.Melts) return false;

        linkSecDone.hinderAttackRemark(obstacle.Cell, obstacle.info.Layer, 0, 1);
        // GetHinderGO added an open mask's Blood to the ball's use count, so melting takes one
        // back: 3 becomes 2, but 1 stays 1.
        if (obstacle.info is { Layer: Layer.Mask, IsClosed: false } && map[obstacle.Cell] is { universalUseTime: > 1 } framed) framed.universalUseTime--;
        return obstacle.dead;
    }

    /// <summary>The enemy drops obstacles onto the board, or turns balls to stone.</summary>
    internal void setRangeEnemyEqu(string id, int number)
    {
        Battle.Hold(Holds.EnemySkill);
        if (HinderItem.IsNothing(id))
        {
            enemySkillTime = 0;
            EnemySkillOver();
            return;
        }

        var flight = id == EquItem.FUT_ID ? EquItem.FutOnTime : 1;
        enemySkillTime = DropAfter + flight;
        Show.EnemySkill(true);
        Clock.After(DropAfter, () => doEnemySkill(id, number, flight));
    }

    private void doEnemySkill(string id, int number, double flight)
    {
        var targets = Elements(element => element is { enemySkillCondition: true, state: EquState.Free } && maskHDic[element.Cell] is null && rectHDic[element.Cell] is null);
        Shuffle(targets);
        // The cut is made here and not in Shuffle, where a number of 0 would keep the whole list.
        foreach (var target in targets.Take(number))
        {
            var code = id == Petrify ? Tables.Of(Family.Stone, Math.Max(target.baseColor, 1)).Code : id;
            Show.Drop(GetHinderGO(target.posy, target.posx, code, flight), flight, isStone: id == Petrify);
        }

        // The extra 0.1 lets blocks remove the elements under them before checkMap looks at the
        // board.
        Clock.After(flight + 0.1, EnemySkillOver);
    }

    private void EnemySkillOver()
    {
        Battle.Release(Holds.EnemySkill);
        checkMap(resetUpdateIndex: true);
        Show.EnemySkill(false);
    }
}
