/*
 * Takes runes off with their elements, moves monsters and changes colours, each in its own walk
 * over the cells and apart from the others. Monsters and colours wait for a flag that a played
 * link raises, and lower it at once, so they act a single time per link, while runes are looked
 * for at each call. The first two steps tell the caller whether elements went off the board.
 */
namespace Orvane;

/// <summary>Steps after the refill that act on elements: runes, jumping monsters, changing colours.</summary>
public sealed partial class LinkSecDone
{
    /// <summary>An element of its colour lies on a rune.</summary>
    internal bool IsLit(int cell) => lm.groundHDic[cell] is { info.IsRune: true } rune && lm.map[cell] is { } element && element.baseColor == rune.info.Color;

    /// <summary>Collects the runes under elements of their colour, and those elements with them.</summary>
    internal bool checkFuwen()
    {
        var found = false;
        foreach (var cell in LevelManager.Cells)
        {
            if (!IsLit(cell)) continue;

            var (rune, element) = (lm.groundHDic[cell]!, lm.map[cell]!);
            lm.addToDeadHinderDic(rune.info.Target, 1);
            lm.groundHDic[cell] = null;
            lm.Remove(element);
            lm.Show.FlyToGoal(rune, element);
            found = true;
        }

        return found;
    }

    /// <summary>Each jumping monster jumps onto a plain element.</summary>
    internal bool setJumpMonterSkillOn()
    {
        if (!Link.jumpMonsterFlag) return false;

        // Lowered before the search, so a board without monsters uses up the turn too.
        Link.jumpMonsterFlag = false;
        var monsters = new List<HinderItem>();
        var targets = new List<EquItem>();
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.rectHDic[cell] is { isJumpMonster: true } monster && lm.maskHDic[cell] is null) monsters.Add(monster);
            if (lm.map[cell] is { isNormal: true } element && lm.maskHDic[cell] is null && lm.rectHDic[cell] is null) targets.Add(element);
        }

        if (monsters.Count == 0) return false;

        lm.Shuffle(targets);
        // Each target serves once, so no two monsters land on one cell; with 3 monsters and 2
        // targets, one stays where it is.
        for (var i = 0; i < monsters.Count && i < targets.Count; i++)
        {
            var (monster, element) = (monsters[i], targets[i]);
            // Emptied before the position changes, because Cell follows posx and posy and would
            // then name the new place.
            lm.rectHDic[monster.Cell] = null;
            lm.Remove(element);
            lm.Show.Leave(element, EquItem.JumpMonsterMoveSpcae * EquItem.spaceTime, hero: 0);
            (monster.posx, monster.posy) = (element.posx, element.posy);
            lm.rectHDic[monster.Cell] = monster;
            lm.Show.Jump(monster);
        }

        return targets.Count > 0;
    }

    internal void setEquColorChangeSkillOn()
    {
        if (!Link.equColorChangeFlag) return;

        Link.equColorChangeFlag = false;
        foreach (var cell in LevelManager.Cells)
            if (lm.map[cell] is { isColorChangeEqu: true } element) ChangeColor(element, isSeen: true);
    }

    internal void ChangeColor(EquItem element, bool isSeen)
    {
        // Read before setInfo and handed to it, so the new kind goes on with the life that was
        // left.
        var left = element.universalUseTime;
        element.setInfo(lm.Tables.Of(Family.Changing, lm.RandomColorBut(element.baseColor)), left);
        if (isSeen) lm.Show.Shine(element, 0);
        else lm.Show.Change(element);
    }
}
