namespace Orvane;

/// <summary>
/// Asks after every move whether three elements can still be linked, by the rules of the link itself. If so, the player gets a hint when she
/// waits; if not, the board is shuffled, a few times at most.
/// </summary>
public sealed class CheckMapFlush(LevelManager lm)
{
    private const int MostShuffles = 5;
    private const double ShuffleDelay = 2;

    private readonly List<int> linkKeys = [];
    private BattleClock.Step? shuffle;
    private int updateMapIndex;

    /// <summary>The link that was found last.</summary>
    public IReadOnlyList<int> Found => linkKeys;

    public bool checkMap(bool resetUpdateIndex)
    {
        if (lm.Battle.complete) return false;

        var found = autoCheckCanLink();
        if (found)
        {
            Hint();
        }
        else
        {
            lm.Battle.Hold(Holds.Shuffle);
            // Who asks twice gets one shuffle.
            shuffle?.Cancel();
            shuffle = lm.Clock.After(ShuffleDelay, updateMap);
        }

        if (resetUpdateIndex) updateMapIndex = 0;
        return found;
    }

    /// <summary>Looks for three elements that the player could link.</summary>
    public bool autoCheckCanLink()
    {
        linkKeys.Clear();
        foreach (var cell in LevelManager.Cells)
        {
            if (!lm.canLinkMask(cell) || !LinkEnd.MayStart(lm.map[cell]!)) continue;

            linkKeys.Add(cell);
            if (Grow(LinkEnd.Of(lm.map[cell]!))) return true;

            linkKeys.Clear();
        }

        return false;
    }

    internal void Hint()
    {
        if (linkKeys.Count > 0) lm.Show.Hint(linkKeys);
    }

    /// <summary>Lays the elements out anew. Those under masks, and all that don't link by colour, keep their cells.</summary>
    internal void sortMap()
    {
        var cells = new List<int>();
        foreach (var cell in LevelManager.Cells)
            if (lm.maskHDic[cell] is null && lm.map[cell] is { sortMapCondition: true }) cells.Add(cell);

        for (var i = 0; i < cells.Count; i++)
        {
            var j = lm.Battle.Dice.Next(cells.Count);
            (lm.map[cells[i]], lm.map[cells[j]]) = (lm.map[cells[j]], lm.map[cells[i]]);
        }

        foreach (var cell in cells)
        {
            var element = lm.map[cell]!;
            (element.posy, element.posx) = (LevelManager.Row(cell), LevelManager.Column(cell));
            if (element.isNormal) element.setInfo(lm.Tables.Of(Family.Ball, lm.RandomColor()));
            if (element.isColorChangeEqu) lm.linkSecDone.ChangeColor(element, isSeen: false);
            lm.Show.Shuffled(element);
        }
    }

    private bool Grow(LinkEnd end)
    {
        if (end.Count >= 3) return true;

        var cell = end.Last.Cell;
        for (var direction = 0; direction < 8; direction++)
        {
            var next = LevelManager.Step(cell, direction);
            if (linkKeys.Contains(next) || !lm.canLinkMask(next) || !lm.IsOpen(cell, direction) || !end.MayFollow(lm.map[next]!)) continue;

            linkKeys.Add(next);
            if (Grow(end.With(lm.map[next]!))) return true;

            linkKeys.RemoveAt(linkKeys.Count - 1);
        }

        return false;
    }

    private void updateMap()
    {
        updateMapIndex++;
        // Another board has been laid out meanwhile.
        if (!lm.Battle.IsHeld(Holds.Shuffle)) return;

        // Something falls: when it rests, the board is asked again. A battle that is won needs no more links.
        if (lm.Battle.IsHeld(Holds.Link | Holds.GoalsMet))
        {
            lm.Battle.Release(Holds.Shuffle);
            return;
        }

        sortMap();
        lm.Battle.Release(Holds.Shuffle);
        if (updateMapIndex < MostShuffles && checkMap(resetUpdateIndex: false)) lm.fuwenDeal();
        lm.Show.Bubble("无可连元素，自动刷新");
    }
}
