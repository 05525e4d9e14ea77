namespace Orvane;

/// <summary>
/// Lets the board fall and fill up again: down as far as it goes, else one step aside into gaps that nothing reaches from above.
/// The end of each fall looks at its element again, until nothing moves.
/// </summary>
public sealed class MoveItem(LevelManager lm)
{
    private const int Last = LevelManager.Size - 1;
    private const int Down = 10;
    private const double moveTime = 0.1;
    private const double Pause = 0.3;
    private const double Tick = 0.001;

    private readonly double[] lastNew = [.. Enumerable.Repeat(-moveTime, LevelManager.Size)];
    private BattleClock.Step? check;

    /// <summary>Falls that are under way.</summary>
    public int tweenNum { get; private set; }

    public void move()
    {
        lm.specilNumIndex.Clear();
        setSpecialIndex();
        lm.curNewIndex = 0;
        for (var y = Last; y >= 0; y--)
            for (var x = 0; x <= Last; x++)
                if (lm.map[LevelManager.Key(y, x)] is not null) moveDownOne(x, y, init: true);

        for (var x = Last; x >= 0; x--) moveDownOne(x, -1, init: true);
        checkMoveCom();
    }

    internal void Clear()
    {
        check?.Cancel();
        tweenNum = 0;
    }

    /// <summary>An element leaves in the middle of its fall.</summary>
    internal void Stop(EquItem element)
    {
        if (element.Move is not { IsWaiting: true } running) return;

        running.Cancel();
        tweenNum--;
        if (tweenNum == 0) checkMoveCom();
    }

    /// <returns>The lowest row that is reached from there; the row itself when there is no way down.</returns>
    private int stepDown(int x, int y)
    {
        var start = LevelManager.Key(y, x);
        for (var k = start; ; y++, k += Down)
        {
            if (y >= 0 && !HinderItem.stepMaskDown(lm.maskHDic[k])) return y;
            if (lm.map[k] is { info.IsFixed: true }) return y;

            var next = k + Down;
            if (y >= Last || !HasRoomForMask(start, next) || lm.hinderDic[next] is not null || lm.rectHDic[next] is not null || lm.map[next] is not null) return y;
        }
    }

    /// <summary>Whether a cell's mask lets something in; what brings its own mask needs a cell without.</summary>
    private bool HasRoomForMask(int from, int to) =>
        lm.maskHDic[to] is null || (lm.maskHDic[from] is null && HinderItem.stepMaskDown(lm.maskHDic[to]));

    private void moveDownOne(int posx, int posy, bool init = false)
    {
        var cell = LevelManager.Key(posy, posx);
        if (lm.map[cell] is not { } element)
        {
            newEquGo(posx);
            return;
        }

        var target = stepDown(posx, posy);
        if (target == posy)
        {
            moveSide(posx, posy, init);
            return;
        }

        Take(element, cell, LevelManager.Key(target, posx));
        tweenEqu(element, target - posy, isSide: false);
        if (posy < 0) lm.Clock.After(moveTime, () => moveDownOne(posx, -1));
        if (posy == 0) moveDownOne(posx, -1);
        if (element.posy == Last && element.info.IsCollected)
        {
            setCuSpeciaInfo(element);
            setSpecialIndex();
        }

        movesideExpand(posx, posy);
    }

    private void newEquGo(int posx)
    {
        // One after the other: the next comes as soon as the last has made room, however many cells ask for it.
        if (stepDown(posx, -1) < 0 || lm.Clock.Now - lastNew[posx] < moveTime - Tick) return;

        lastNew[posx] = lm.Clock.Now;
        lm.GetEquGO(-1, posx, EquItem.SuiJi_ID);
        lm.curNewIndex++;
        moveDownOne(posx, -1);
    }

    private bool moveSide(int posx, int posy, bool init)
    {
        var cell = LevelManager.Key(posy, posx);
        if (posy >= Last || posy < 0 || lm.map[cell] is not { } element || element.info.IsFixed || !HinderItem.stepMaskDown(lm.maskHDic[cell])) return false;

        var target = CanSlide(posx, posy, -1) ? cell + Down - 1 : CanSlide(posx, posy, 1) ? cell + Down + 1 : 0;
        if (target == 0)
        {
            if (!init) lm.Show.Wobble(element, sound: true);
            return false;
        }

        Take(element, cell, target);
        tweenEqu(element, 1, isSide: true);
        movesideExpand(posx, posy);
        for (var y = posy - 1; y >= -1; y--) moveDownOne(posx, y);
        if (element.posy == Last && element.info.IsCollected)
        {
            if (lm.map[target] == element) lm.map[target] = null;
            setCuSpeciaInfo(element);
            setSpecialIndex();
        }

        return true;
    }

    private bool CanSlide(int posx, int posy, int way)
    {
        var x = posx + way;
        if (x is < 0 or > Last) return false;

        var cell = LevelManager.Key(posy, posx);
        var target = cell + Down + way;
        // Down and aside, or aside and down: one of the two must be free.
        if (!lm.IsOpen(cell, way < 0 ? 7 : 4)) return false;
        if (lm.map[target] is not null || lm.rectHDic[target] is not null || !HasRoomForMask(cell, target)) return false;

        for (var y = posy; y >= -1; y--)
            if (stepDown(x, y) > posy && (y == -1 || lm.map[LevelManager.Key(y, x)] is not null)) return false;

        return true;
    }

    /// <summary>A cell has become empty: when nothing comes from above, a neighbour above may slide in.</summary>
    private void movesideExpand(int posx, int posy)
    {
        if (posy < 0) return;

        for (var y = posy - 1; y >= -1; y--)
            if (stepDown(posx, y) >= posy && (y == -1 || lm.map[LevelManager.Key(y, posx)] is not null)) return;

        if (lm.map[LevelManager.Key(posy - 1, posx - 1)] is not null && moveSide(posx - 1, posy - 1, init: false)) return;
        if (lm.map[LevelManager.Key(posy - 1, posx + 1)] is not null) moveSide(posx + 1, posy - 1, init: false);
    }

    /// <summary>Everything in a cell that goes with its element moves to another cell.</summary>
    private void Take(EquItem element, int from, int to)
    {
        lm.map[from] = null;
        lm.map[to] = element;
        (element.posy, element.posx) = (LevelManager.Row(to), LevelManager.Column(to));
        Take(lm.rectHDic, from, to);
        Take(lm.maskHDic, from, to);
        lm.linkItem.MoveIcon(from, to);
    }

    private static void Take(HinderItem?[] layer, int from, int to)
    {
        if (layer[from] is not { } obstacle) return;

        layer[from] = null;
        layer[to] = obstacle;
        (obstacle.posy, obstacle.posx) = (LevelManager.Row(to), LevelManager.Column(to));
    }

    private void tweenEqu(EquItem element, int step, bool isSide)
    {
        if (element.Move is { IsWaiting: true } running)
        {
            running.Cancel();
            tweenNum--;
        }

        tweenNum++;
        lm.Show.Fall(element, step * moveTime, isSide);
        element.Move = lm.Clock.After(step * moveTime, () => Landed(element));
    }

    private void Landed(EquItem element)
    {
        tweenNum--;
        if (element.posy != Last || !element.info.IsCollected)
        {
            moveDownOne(element.posx, element.posy);
            checkMoveCom();
            return;
        }

        var cell = element.Cell;
        lm.Remove(element);
        if (lm.rectHDic[cell] is { } bottle && bottle.info == element.info)
        {
            // Who carried it was never seen.
            lm.rectHDic[cell] = null;
            lm.Show.Vanish(element, 0);
            lm.Show.FlyToGoal(bottle, null);
        }
        else
        {
            lm.Show.Collect(element);
        }

        foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[lm.maskHDic, lm.rectHDic])
        {
            if (layer[cell] is not { } riding) continue;

            layer[cell] = null;
            lm.Show.Vanish(riding, 0);
        }

        lm.addToDeadHinderDic(element.info.Target, 1);
        lm.Clock.After(moveTime, () =>
        {
            for (var y = Last - 1; y >= -1; y--) moveDownOne(element.posx, y);
            checkMoveCom();
        });
    }

    private void checkMoveCom()
    {
        if (tweenNum > 0) return;

        check?.Cancel();
        check = lm.Clock.After(Pause, () =>
        {
            if (tweenNum == 0) lm.moveCom();
        });
    }

    // ---- specials among the new elements

    private void setSpecialIndex()
    {
        var rules = lm.Rules;
        if (rules.curNeedSpecailNum < 1) return;

        var num = rules.minNewSpecialNum >= 1 ? rules.minNewSpecialNum : rules.curNeedSpecailNum - lm.curSpecailNum - lm.specilNumIndex.Count;
        var (from, to) = (lm.linkCount - lm.curNewIndex, lm.linkCount);
        if (from < 0 || from >= to) from = 0;
        for (var i = 0; i < num; i++) lm.specilNumIndex.Add(lm.Battle.Dice.Next(from, Math.Max(to, from + 1)));
    }

    // Taken off the count as its last fall begins, and not again when it leaves.
    private void setCuSpeciaInfo(EquItem element)
    {
        if (element.IsBooked || !lm.Rules.curSpecialTargetTypeDic.Contains(element.info.Target)) return;

        element.IsBooked = true;
        lm.curSpecailNum--;
    }
}
