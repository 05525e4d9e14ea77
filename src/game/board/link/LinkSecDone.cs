/*
 * Carries out a link, or a skill that acts by itself, in one call of linkObjDeal. ResolveLink goes
 * along the linked elements, then ResolveIcons works off the marks; both use equExplosionRemove
 * for elements and hinderAttackRemark for obstacles, which change the board at once and tell the
 * view when to show it. Meanwhile completeTime and explosionTotalTime gather the latest end of
 * what is seen. flyComplete is put on the clock for that moment, so what follows doesn't start
 * while things still fly.
 */
namespace Orvane;

/// <summary>Resolves a link: takes its elements off, hits what lies beside them, carries out the marked blasts, and counts it all for the goals.</summary>
public sealed partial class LinkSecDone(LevelManager lm)
{
    public const double ddFlyTime = 1.5;
    public const double explosionLineTime = 1;
    public const double explosionXTime = 1;

    /// <summary>
    /// Cell numbers grow by this from one row to the next, so the cell below is cell + 10.
    /// </summary>
    private const int Row = 10;
    private const int PointsOfABall = 200;
    private const double After = 0.2;

    /// <summary>
    /// Seconds until the last element has gone; explosionTotalTime does the same for the skills.
    /// Both start anew in linkObjDeal.
    /// </summary>
    private double completeTime;
    private double explosionTotalTime;

    private LinkItem Link => lm.linkItem;

    private CalScore Score => lm.Battle.Score;

    /// <param name="isExtra">Something acts by itself; the player did nothing.</param>
    public void linkObjDeal(List<EquItem> linkEqus, bool isExtra)
    {
        completeTime = explosionTotalTime = 0;
        // Crystals take the length of the whole link, so they come last.
        var crystals = linkEqus.FindAll(static element => element.isFuSu);
        linkEqus.RemoveAll(static element => element.isFuSu);
        linkEqus.AddRange(crystals);
        ResolveLink(linkEqus);
        // Comes second, so a mark on a linked cell finds the element gone if it left, and its hits
        // fall on what remains there.
        var extraScore = ResolveIcons(isExtra);
        completeTime += After;
        explosionTotalTime = Math.Max(explosionTotalTime, completeTime);
        // A played link shows one sum at its last element, which is a crystal if there is one.
        if (!isExtra && linkEqus.Count > 0) lm.Show.Points(linkEqus[^1].Cell, Score.addedScore);
        else if (!lm.Battle.complete)
            foreach (var (cell, points) in extraScore) lm.Show.Points(cell, points);

        lm.Clock.After(explosionTotalTime, () => lm.flyComplete(isExtra));
    }

    /// <summary>Takes an element off, or only out of the link while it has life left.</summary>
    /// <param name="far">Its place in the order.</param>
    internal void equExplosionRemove(int cell, int far, int hurtNum, bool isLink)
    {
        var element = lm.map[cell]!;
        // The caller has taken the hits off already, so life that is left means that it stays.
        if (element.universalUseTime > 0)
        {
            Link.Unlink(element);
            return;
        }

        lm.addToDeadHinderDic(element.targetType, element.isFruit ? hurtNum : 1);
        // In a link hinderAttack sees to the ground right after, so doing it here too would hit it
        // twice.
        if (!isLink && lm.groundHDic[cell] is not null) hinderAttackRemark(cell, Layer.Ground, far, hurtNum);
        if (element.isFruit)
        {
            // A lamp stays, in another light.
            element.cancelLink();
            element.setInfo(lm.Tables.Of(Family.Lamp, lm.RandomColorBut(element.baseColor)));
            lm.Show.Shine(element, far * EquItem.spaceTime);
            return;
        }

        var start = element.explosionTime * EquItem.spaceTime;
        var hero = isLink ? lm.Battle.Heroes.SlotOf(lm.targetEquType) : 0;
        var gone = start + (element.isFuSu ? EquItem.flyToTargetTime + EquItem.FusuFallTime
            : element.isSpecail || element.isMoveHinderTail ? EquItem.flyToTargetTime + 0.3
            : hero > 0 ? EquItem.flyToHeroTime : 0);
        completeTime = Math.Max(completeTime, gone);
        lm.Remove(element);
        lm.Show.Leave(element, start, hero);
    }

    /// <summary>Hits everything beside a cell once.</summary>
    internal void hinderAttack(int cell, int time)
    {
        // A mask of this kind takes the hit alone: neither the ground nor anything beside it feels
        // it.
        if (lm.maskHDic[cell] is { info.ClearsBySelf: true })
        {
            hinderAttackRemark(cell, Layer.Mask, time, 1);
            return;
        }

        var (row, column) = (LevelManager.Row(cell), LevelManager.Column(cell));
        if (lm.groundHDic[cell] is not null) hinderAttackRemark(cell, Layer.Ground, time, 1);
        // A row wall is kept under the cell below it, a column wall under the cell to its left. So
        // a cell's own number finds the walls above it and to its right, while cell + 10 and cell
        // - 1 find the other two.
        if (column > 0) WallOrSide(cell - 1, Layer.ColumnWall, cell - 1, time);
        if (row < LevelManager.Size - 1) WallOrSide(cell + Row, Layer.RowWall, cell + Row, time);
        if (column < LevelManager.Size - 1 && lm.hinderColDic[cell] is null) SideHit(cell + 1, time);
        if (row > 0 && lm.hinderDic[cell] is null) SideHit(cell - Row, time);
        // The cell's own walls come last: if one broke earlier, the two tests above would miss it
        // and let the same hit through to the neighbour.
        if (lm.hinderDic[cell] is not null) hinderAttackRemark(cell, Layer.RowWall, time, 1);
        if (lm.hinderColDic[cell] is not null) hinderAttackRemark(cell, Layer.ColumnWall, time, 1);
    }

    /// <summary>Hits an obstacle, and takes it off the board when that was its last.</summary>
    internal void hinderAttackRemark(int cell, Layer layer, int time, int attakNum)
    {
        // Callers must have found an obstacle here; an empty cell would fail.
        var table = lm.TableOf(layer)!;
        var obstacle = table[cell]!;
        lm.curHurtHinders.Add(obstacle.info.Code);
        var isSeen = obstacle.setAttck(attakNum);
        // This may bring it back as its next kind, so dead is asked again below before it counts
        // for a goal and leaves the table.
        if (obstacle.dead && lm.Tables.Kinds.TryGetValue(obstacle.info.Relive, out var next)) Relive(obstacle, next);
        if (isSeen) lm.Show.Hit(obstacle, time * EquItem.spaceTime);
        if (!obstacle.dead) return;

        if (isSeen && obstacle.info.MovesGiven > 0) lm.Battle.Steps.Find(obstacle, time * EquItem.spaceTime);
        lm.addToDeadHinderDic(obstacle.info.Target, 1);
        table[cell] = null;
        if (lm.Rules.curSpecialTargetTypeDic.Contains(obstacle.info.Target)) lm.curSpecailNum--;
        // What it rode on goes with it.
        if (obstacle.info.Rides && lm.map[cell] is { state: EquState.Carrier } carrier)
        {
            lm.Remove(carrier);
            lm.Show.Vanish(carrier, time * EquItem.spaceTime);
        }
    }

    private void Relive(HinderItem obstacle, PieceKind next)
    {
        // A frame lends its ball as many lives as it takes hits.
        if (next.Layer == Layer.Mask && !next.IsClosed && lm.map[obstacle.Cell] is { } framed) framed.universalUseTime += next.Blood - obstacle.hp;
        // Only after the sum above, which needs the hp as the hits left it.
        obstacle.setRelive(next);
        if (next.Rides && lm.map[obstacle.Cell] is { state: EquState.Carrier } carrier) carrier.Carry(next);
    }

    /// <summary>Collects the pictures that lie bare.</summary>
    /// <returns>Seconds that it takes.</returns>
    internal double checkButtomHinder()
    {
        var time = 0.0;
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.bottomHDic[cell] is not { } picture || !IsBare(picture)) continue;

            lm.bottomHDic[cell] = null;
            lm.addToDeadHinderDic(picture.info.Target, 1);
            lm.Show.FlyToGoal(picture, null);
            time = EquItem.CollectZuiDiCengTime;
        }

        return time;
    }

    private bool IsBare(HinderItem picture)
    {
        // Looks at the cells of the picture from its top left one: 2 by 2 at cell 34 covers 34,
        // 35, 44 and 45.
        for (var y = 0; y < picture.info.Rows; y++)
        {
            for (var x = 0; x < picture.info.Columns; x++)
            {
                var cell = picture.Cell + (y * Row) + x;
                if (lm.groundHDic[cell] is not null || lm.rectHDic[cell] is { info.Rides: false } || lm.maskHDic[cell] is not null) return false;
            }
        }

        return true;
    }

    private void ResolveLink(List<EquItem> linkEqus)
    {
        var eater = linkEqus.Find(static element => element.isMoveHinderHead);
        // lastEaten starts at -2 so that no index comes next after it until the eater has been
        // met; -1 would fit the element at 0.
        var (lastEaten, end, tail, color) = (-2, -1, 0, 1);
        var path = new List<int>();
        var extraCount = 0;
        for (var i = 0; i < linkEqus.Count; i++)
        {
            var element = linkEqus[i];
            var cell = element.Cell;
            if (element == eater)
            {
                lastEaten = i;
                hinderAttack(cell, i);
                continue;
            }

            // A crystal feels the whole link, anything else one hit.
            var hits = element.isFuSu ? extraCount + element.equNum - 1 + linkEqus.Count : 1;
            // If a link of five has one ball with equNum 3 and the rest have 1, its crystal takes
            // 2 + 0 + 5 = 7 hits: it stays with a life of 10, but not with one of 7.
            var stays = element.universalUseTime > hits;
            // It eats on until something covered, something that stays, or a lamp.
            var isEaten = eater is not null && i == lastEaten + 1 && lm.maskHDic[cell] is null && !element.isFruit && !stays;
            // Once one isn't eaten, lastEaten falls behind and the eater takes nothing more.
            if (isEaten)
            {
                path.Add(cell);
                (lastEaten, end) = (i, cell);
            }

            showEquEff(element);
            if (element.isSuper) Score.addSkillEquScore(element.isSuperSpecial ? 1 : 0);
            if (element.isMoveHinderTail)
            {
                // A tail that the eater didn't reach stays on the board and hits nothing beside
                // it.
                if (!isEaten)
                {
                    Link.Unlink(element);
                    continue;
                }

                (color, tail) = (element.baseColor, i);
            }

            extraCount += element.equNum - 1;
            element.universalUseTime = Math.Max(0, element.universalUseTime - hits);
            if (stays && element.isFuSu) lm.Show.Trigger(element, i * EquItem.spaceTime);
            equExplosionRemove(cell, i, 1, isLink: true);
            // A crystal that stays doesn't hit its neighbours; another element does, even if it
            // stays.
            if (!stays || !element.isFuSu) hinderAttack(cell, i);
        }

        if (eater is null) return;

        Link.Unlink(eater);
        // The eater moves only if it ate something and the last cell it ate is free.
        if (end < 0 || lm.map[end] is not null) return;

        // The old cell is emptied first, because the next line overwrites the position that names
        // it.
        lm.map[eater.Cell] = null;
        (eater.posy, eater.posx) = (LevelManager.Row(end), LevelManager.Column(end));
        lm.map[end] = eater;
        lm.Show.Walk(eater, path, tail, color);
    }

    /// <summary>Carries out the marked hits.</summary>
    /// <returns>Points by the cell of the element whose skill made them.</returns>
    private Dictionary<int, int> ResolveIcons(bool isExtra)
    {
        var points = new Dictionary<int, int>();
        // Goes over a copy, so the plan may change meanwhile.
        foreach (var icon in Link.explosionIcons.Values.ToArray())
        {
            var (cell, time, hits) = (icon.key, icon.explosionTime, icon.hurtNum);
            if (hits < 1) continue;

            // The walls on the four sides each take the full number of hits and use none of it up.
            if (lm.hinderDic[cell] is not null) hinderAttackRemark(cell, Layer.RowWall, time, hits);
            if (lm.hinderColDic[cell] is not null) hinderAttackRemark(cell, Layer.ColumnWall, time, hits);
            if (lm.hinderColDic[cell - 1] is not null) hinderAttackRemark(cell - 1, Layer.ColumnWall, time, hits);
            if (lm.hinderDic[cell + Row] is not null) hinderAttackRemark(cell + Row, Layer.RowWall, time, hits);
            if (lm.maskHDic[cell] is { } mask)
            {
                hinderAttackRemark(cell, Layer.Mask, time, hits);
                // By now it may be another one, which takes more.
                var strength = mask.hp;
                if (lm.map[cell] is { } covered) covered.universalUseTime = Math.Max(1, covered.universalUseTime - Math.Min(hits, strength));
                hits -= strength;
            }

            if (hits >= 1 && lm.rectHDic[cell] is { } block)
            {
                hinderAttackRemark(cell, Layer.Block, time, hits);
                hits -= block.hp;
            }

            if (hits >= 1 && lm.map[cell] is { isSuper: false, isMoveHinderHead: false, isMoveHinderTail: false, equId.Length: > 0 } element)
            {
                // From here the element's own time counts, which may differ from the mark's when
                // the great one has numbered the balls.
                time = element.explosionTime;
                if (!isExtra) showEquEff(element);
                element.useTimeDeal(hits, isexplosion: true);
                // Points come only when its life is used up. equExplosionRemove runs in both cases
                // and merely unlinks one with life left.
                if (element.universalUseTime <= 0)
                {
                    Score.addNormalScore(element.equNum);
                    if (isExtra) Pay(icon, cell, element.equNum * PointsOfABall, points);
                }

                equExplosionRemove(cell, time, hits, isLink: false);
                hits--;
            }

            if (hits >= 1 && lm.groundHDic[cell] is not null) hinderAttackRemark(cell, Layer.Ground, time, hits);
        }

        return points;
    }

    private void Pay(ExplosionIcon icon, int cell, int score, Dictionary<int, int> points)
    {
        // Three balls of equNum 1 that one skill clears become a single 600 at the cell of its
        // element; without a parent each shows its own 200.
        if (icon.exploParentKey < 0) lm.Show.Points(cell, score);
        else points[icon.exploParentKey] = points.GetValueOrDefault(icon.exploParentKey) + score;
    }

    /// <summary>Plans what is seen of an element's skill, and waits for it.</summary>
    private void showEquEff(EquItem element)
    {
        var start = element.explosionTime * EquItem.spaceTime;
        // Keeps the later end: beams of an element with time 3 end 1.5 seconds after 3 times
        // spaceTime.
        void Wait(double seconds) => explosionTotalTime = Math.Max(explosionTotalTime, start + seconds);

        if (element.effPos.Count > 0)
        {
            // Copied, because SinglePoints empties and refills the list.
            lm.Show.Beams(element, [.. element.effPos], start);
            Wait(ddFlyTime);
        }

        if (element.blast is not { } blast) return;

        lm.Show.Blast(element, blast, start);
        Wait(blast.Shape == BlastShape.Diagonal ? explosionXTime : explosionLineTime);
    }

    private void WallOrSide(int wall, Layer layer, int neighbour, int time)
    {
        // A wall takes the hit in place of what lies behind it, even if it breaks.
        if (lm.TableOf(layer)![wall] is not null) hinderAttackRemark(wall, layer, time, 1);
        else SideHit(neighbour, time);
    }

    private void SideHit(int cell, int time)
    {
        // A mask shields the block under it even when it takes no side hits itself.
        if (lm.maskHDic[cell] is { } mask)
        {
            if (mask.info.ClearsBySide) hinderAttackRemark(cell, Layer.Mask, time, 1);
        }
        else if (lm.rectHDic[cell] is { info.ClearsBySide: true })
        {
            hinderAttackRemark(cell, Layer.Block, time, 1);
        }
    }
}
