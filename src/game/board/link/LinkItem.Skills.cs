/*
 * Builds and takes down the plan of hits that a link will make. setSkill picks the element that
 * carries the knight's skill, equExplosionInfoDeal decides whether that one acts alone or its
 * whole colour does, and setExplosionEqu turns a skill into marks through MarkBlast and
 * SinglePoints. Marks are made by Place, which adds up the hits on a cell and sets their time.
 * When the link changes, the plan has to be emptied and lent skills taken back before new ones are
 * lent, or old hits would stay in the sums. ResolveIcons later works off what stands here.
 */
namespace Orvane;

/// <summary>
/// A skill ball in the link lets the knight of its colour lend his skill: here is worked out which cells it will hit, how often and when.
/// Going over to other cells when the link changes is all there is to a preview: what is seen is what will happen.
/// </summary>
public sealed partial class LinkItem
{
    private const int XSpreadSpeedNum = 3;

    // A plus, then a square, then wider.
    private static readonly System.Collections.Immutable.ImmutableArray<(int X, int Y)> spread =
    [
        (-1, 0), (0, 0), (1, 0), (0, -1), (0, 1), (-1, -1), (1, -1), (-1, 1), (1, 1), (0, -2), (2, 0), (0, 2), (-2, 0),
        (1, -2), (2, 1), (-1, 2), (-2, -1), (-1, -2), (2, -1), (1, 2), (-2, 1),
    ];

    /// <summary>
    /// Cells of the balls that the great one lent a skill to. They may lie outside the link, so
    /// linkEqus would not lead back to them.
    /// </summary>
    private readonly List<int> superSkillEquKeys = [];

    /// <summary>By cell; the plan that resolution carries out.</summary>
    public Dictionary<int, ExplosionIcon> explosionIcons { get; } = [];

    internal void MoveIcon(int from, int to)
    {
        if (explosionIcons.Remove(from, out var icon)) explosionIcons[to] = icon;
    }

    /// <summary>
    /// With forgetExtras the skills that wait for the refill are dropped too: right when the link
    /// changes or fails, but not after a played one, whose extras have still to come.
    /// </summary>
    internal void explosionClear(bool forgetExtras)
    {
        foreach (var (cell, icon) in explosionIcons)
        {
            // The cell may be empty by now, since a played link takes its elements off first.
            // MarkBlast and SinglePoints mark the carrier's own cell too, so it loses its lent
            // skill here.
            lm.map[cell]?.setSkillInfo(null);
            lm.Show.Close(icon);
        }

        explosionIcons.Clear();
        if (!forgetExtras) return;

        // Each change of the link adds its extras anew, so without this the same ones would pile
        // up with every cell drawn.
        lm.extra_exploAgain_EquInfo.Clear();
        lm.extra_timesEquInfoDic.Clear();
        if (linkEqus.Count > 0) linkEqus[^1].blast = null;
    }

    /// <summary>Marks the cells that an element's skill hits.</summary>
    /// <param name="isExtra">It acts by itself, not in the player's link.</param>
    internal void setExplosionEqu(EquItem element, Skill? skill, ExtraSkill? extra, bool isExtra)
    {
        // Written even when there is no blast, since showEquEff would otherwise show one left from
        // before.
        element.blast = skill?.Blast;
        if (skill?.Blast is { } blast) MarkBlast(element, blast, isExtra);
        if (skill is { Targets: > 0 }) SinglePoints(element, skill, isExtra);
        if (skill is { HitsItself: true }) Place(element.Cell, element.Cell, element.explosionTime, 1, isHidden: true, ExplosionIcon.Arrow, ExplosionIcon.Target);
        if (extra is not null) RememberExtra(element, extra, targetEquType);
    }

    /// <summary>Adds hits to a cell.</summary>
    /// <param name="from">The cell that they come from: the farther, the later.</param>
    internal ExplosionIcon? Place(int cell, int from, int time, int hurtNum, bool isHidden, string skeleton, string animation, string skin = "default")
    {
        var (row, column) = (LevelManager.Row(cell), LevelManager.Column(cell));
        if (!LevelManager.IsOnBoard(row, column)) return null;

        // A cell hit again keeps the time and the hiding of its first mark, adds up the hits and
        // takes the newest picture: one hit from a row and one from a spread make hurtNum 2.
        if (explosionIcons.TryGetValue(cell, out var icon))
        {
            icon.setInfo(skeleton, animation, skin);
            icon.hurtNum += hurtNum;
            lm.Show.Mark(icon, cell);
            return icon;
        }

        // A diagonal step counts as one: from row 2, column 2 to row 4, column 3 the distance is
        // 2, so a mark given time 5 goes off at 7.
        var distance = Math.Max(Math.Abs(LevelManager.Row(from) - row), Math.Abs(LevelManager.Column(from) - column));
        icon = explosionIcons[cell] = new ExplosionIcon { key = cell, hurtNum = hurtNum, explosionTime = time + distance, IsHidden = isHidden };
        icon.setInfo(skeleton, animation, skin);
        // Linked elements keep the time that their place in the link gave them; others go when the
        // hit reaches them.
        if (lm.map[cell] is { state: not EquState.Linked } element) element.explosionTime = time + distance;
        lm.Show.Mark(icon, cell);
        return icon;
    }

    /// <summary>Marks what a skill ball of the finale, or of the link, hits.</summary>
    internal void equExplosionInfoDeal(EquItem element, bool ignoreLinkCount)
    {
        var ball = superEqu;
        // The whole colour is lit by a link of three or more with the great one in it, or by the
        // great one alone when ignoreLinkCount is set. Otherwise, as in a link of two, only the
        // element's own skill is marked.
        if ((linkEqus.Count < Shortest || ball is not { isSuperSpecial: true }) && !(ignoreLinkCount && element.isSuperSpecial))
        {
            if (element.skill is not null) setExplosionEqu(element, element.skill, element.extraSkill, isExtra: false);
            return;
        }

        // The great one lends the skill to every ball of the colour.
        var (skill, _) = Battle.Heroes.getHeroSkillByAttr(targetEquType);
        superSkillEquKeys.Clear();
        var number = 0;
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.map[cell] is not { } other || other.baseColor != targetEquType || !(other.isNormal || other.isSpecail || other.isColorChangeEqu) || !lm.canLinkMask(cell)) continue;

            if (other.skill is null) other.setSkillInfo(skill);
            number++;
            if (skill is { Targets: > 0 }) Place(cell, cell, 1, number, isHidden: false, ExplosionIcon.Arrow, "dingdian");
            // Has to follow Place, which may have written another time here, and precede
            // setExplosionEqu, which times its marks by it.
            other.explosionTime = number;
            // No extra is passed, because the bearer hands it over once below; here it would count
            // again for each ball.
            setExplosionEqu(other, other.skill, null, isExtra: false);
            superSkillEquKeys.Add(cell);
        }

        var bearer = ignoreLinkCount ? element : ball ?? element;
        bearer.setSkillInfo(skill);
        // At the end of the link she has given the knight's second skill away with the first.
        setExplosionEqu(bearer, skill, element.extraSkill, isExtra: false);
    }

    /// <summary>Lends the knight's skill to an element of the link.</summary>
    private void setSkill()
    {
        if (targetEquType == PieceKind.AnyColor) return;

        var at = linkEqus.FindLastIndex(static element => element.isSuper);
        if (at < 0) return;

        // Crystals and lamps take hits, so they don't deal them.
        var next = linkEqus.FindIndex(at, static element => element.isFuSu || element.isFruit);
        // The last element before the first crystal or lamp after the skill ball, else the end of
        // the link. In ball, skill ball, ball, crystal, ball the two are at 1 and 3, so the ball
        // at 2 carries the skill.
        var carrier = next > at ? linkEqus[next - 1] : linkEqus[^1];
        var (skill, extra) = Battle.Heroes.getHeroSkillByAttr(targetEquType);
        carrier.setSkillInfo(skill, extra);
        equExplosionInfoDeal(carrier, ignoreLinkCount: false);
    }

    /// <summary>
    /// Takes back what equExplosionInfoDeal lent. It finds the skill ball through linkEqus, so it
    /// has to run before that list is emptied.
    /// </summary>
    private void clearAllEquSkill()
    {
        foreach (var cell in superSkillEquKeys)
        {
            if (lm.map[cell] is not { } element) continue;

            element.setSkillInfo(null);
            element.blast = null;
        }

        superSkillEquKeys.Clear();
        superEqu?.setSkillInfo(null);
    }

    private void MarkBlast(EquItem element, Blast blast, bool isExtra)
    {
        var (x, y, reach) = (element.posx, element.posy, blast.Reach);
        switch (blast.Shape)
        {
            case BlastShape.Row or BlastShape.Column:
                Line(element, reach, blast.HasRow);
                if (isExtra) MarkKnight(element, blast.HasRow ? "Hboom1" : "Sboom1");
                else Mark(element, x, y, ExplosionIcon.Arrow, blast.HasRow ? "zuoyou" : "shangxia");
                break;
            case BlastShape.Cross:
                Line(element, reach, isRow: true);
                Line(element, reach, isRow: false);
                // Both lines leave out the middle, so the cross gives it just this one hit.
                MarkKnight(element, "Cboom1");
                break;
            case BlastShape.Spread:
                // The table is ordered so that its beginning makes the shape: reach 1 takes 5
                // cells, the plus; 2 takes 9, the square; 3 takes 13; from 5 on it is all 21.
                foreach (var (dx, dy) in spread.AsSpan()[..Math.Min((4 * reach) + 1, spread.Length)])
                {
                    var isCentre = dx == 0 && dy == 0;
                    if (isCentre && isExtra) MarkKnight(element, "Bboom1");
                    else Mark(element, x + dx, y + dy, ExplosionIcon.Arrow, isCentre ? "baozha" : ExplosionIcon.Target);
                }

                break;
            case BlastShape.Diagonal:
                // Only the four corners of each ring are hit. With the distance that Place adds,
                // ring 1 goes off 3 + 2 + 1 = 6 steps after the element and ring 2 goes off 6 + 2
                // + 2 = 10 after it.
                for (var ring = 1; ring <= reach; ring++)
                    foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(-ring, -ring), (ring, -ring), (-ring, ring), (ring, ring)])
                        Mark(element, x + dx, y + dy, ExplosionIcon.Arrow, ExplosionIcon.Target, time: element.explosionTime + (XSpreadSpeedNum * ring) + 2);

                Mark(element, x, y, ExplosionIcon.Arrow, "xiejiao");
                break;
        }
    }

    /// <summary>The cells of a line but its middle.</summary>
    private void Line(EquItem element, int reach, bool isRow)
    {
        // Mark drops what is off the board: reach 2 around column 1 tries -1 to 3 and marks 0, 2
        // and 3.
        var middle = isRow ? element.posx : element.posy;
        for (var i = middle - reach; i <= middle + reach; i++)
            if (i != middle) Mark(element, isRow ? i : element.posx, isRow ? element.posy : i, ExplosionIcon.Arrow, ExplosionIcon.Target);
    }

    private void MarkKnight(EquItem element, string animation) => Mark(element, element.posx, element.posy, ExplosionIcon.Extra, animation, "Skine" + targetEquType);

    private void Mark(EquItem element, int column, int row, string skeleton, string animation, string skin = "default", int? time = null)
    {
        if (!LevelManager.IsOnBoard(row, column)) return;
        // Pay books points under this parent cell. Where two skills mark one cell, the later one
        // gets them.
        if (Place(LevelManager.Key(row, column), element.Cell, time ?? element.explosionTime, 1, isHidden: false, skeleton, animation, skin) is { } icon)
            icon.exploParentKey = element.Cell;
    }

    /// <summary>Some hits on some cells, wherever there is something to hit. A surprise in the player's link; what acts by itself shows where.</summary>
    private void SinglePoints(EquItem element, Skill skill, bool isExtra)
    {
        var cells = new List<int>();
        // A cell goes in once for each thing in it that can be hit, so a mask over a block with hp
        // left is in twice; if both come up, Place adds their hits.
        foreach (var cell in LevelManager.Cells)
        {
            var (other, mask) = (lm.map[cell], lm.maskHDic[cell]);
            if (mask is null && other is not null && (other.isNormal || other.isSpecail || other.isFuSu) && other.baseColor != 5) cells.Add(cell);
            if (other is { isSpecail: true, baseColor: 5 }) cells.Add(cell);
            if (other is { isFruit: true }) cells.Add(cell);
            if (lm.rectHDic[cell] is { hp: > 0 }) cells.Add(cell);
            if (mask is not null) cells.Add(cell);
        }

        // Shows the source with no hits, which ResolveIcons passes over. If this cell is also
        // drawn below, the hits are added to this mark, which stays visible.
        Place(element.Cell, element.Cell, element.explosionTime, 0, isHidden: false, ExplosionIcon.Arrow, "dingdian");
        lm.Shuffle(cells, skill.Targets);
        // showEquEff sends beams to these cells, so those of the last preview must go.
        element.effPos.Clear();
        foreach (var cell in cells)
        {
            element.effPos.Add(cell);
            Place(cell, element.Cell, element.explosionTime + 1, skill.Hits, isHidden: !isExtra, ExplosionIcon.Arrow, ExplosionIcon.Target);
        }
    }

    /// <summary>What acts after the refill.</summary>
    private void RememberExtra(EquItem element, ExtraSkill extra, int color)
    {
        var again = lm.extra_exploAgain_EquInfo;
        switch (extra.What)
        {
            case ExtraSkill.Kind.Again or ExtraSkill.Kind.Strike:
                again.Add(new ExploAgain(element.Cell, color, extra.Skill));
                break;
            case ExtraSkill.Kind.OnBalls or ExtraSkill.Kind.LinesOnBalls:
                for (var i = 0; i < extra.Count; i++)
                {
                    var isColumn = extra.What == ExtraSkill.Kind.LinesOnBalls && Battle.Dice.Next(2) != 0;
                    again.Add(new ExploAgain(ExploAgain.AnyBall, color, isColumn ? new Skill(extra.Skill!.Blast! with { Shape = BlastShape.Column }) : extra.Skill));
                }

                break;
            case ExtraSkill.Kind.OnCells:
                again.Add(new ExploAgain(ExploAgain.AnyCell, color, new Skill(Targets: extra.Count, Hits: extra.Amount)));
                break;
            default:
                // Counts for the same Amount add up: 3 and then 1 for Amount 2 make 4.
                lm.extra_timesEquInfoDic[extra.Amount] = lm.extra_timesEquInfoDic.GetValueOrDefault(extra.Amount) + extra.Count;
                break;
        }
    }

    /// <summary>Crystals show what would be left of them.</summary>
    private void flushFusuTempNum()
    {
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.map[cell] is not { isFuSu: true } crystal) continue;

            // Reads the plan, so it has to run after the marking. A linked crystal loses
            // linkUseNum as well as HitsOfABlast for each marked hit.
            var blasts = explosionIcons.TryGetValue(cell, out var icon) ? icon.hurtNum : 0;
            var left = crystal.universalUseTime - (crystal.state == EquState.Linked ? linkUseNum : 0) - (EquItem.HitsOfABlast * blasts);
            lm.Show.Preview(crystal, Math.Max(left, 0));
        }
    }
}
