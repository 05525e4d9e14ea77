using System.Globalization;

namespace Orvane;

/// <summary>
/// A skill ball in the link lets the knight of its colour lend his skill: here is worked out which cells it will hit, how often and when.
/// Going over to other cells when the link changes is all there is to a preview: what is seen is what will happen.
/// </summary>
public sealed partial class LinkItem
{
    private const int Far = LevelManager.Size - 1;
    private const int XSpreadSpeedNum = 3;

    // A plus, then a square, then wider.
    private static readonly System.Collections.Immutable.ImmutableArray<(int X, int Y)> spread =
    [
        (-1, 0), (0, 0), (1, 0), (0, -1), (0, 1), (-1, -1), (1, -1), (-1, 1), (1, 1), (0, -2), (2, 0), (0, 2), (-2, 0),
        (1, -2), (2, 1), (-1, 2), (-2, -1), (-1, -2), (2, -1), (1, 2), (-2, 1),
    ];

    private readonly List<int> superSkillEquKeys = [];

    /// <summary>By cell; the plan that resolution carries out.</summary>
    public Dictionary<int, ExplosionIcon> explosionIcons { get; } = [];

    internal void MoveIcon(int from, int to)
    {
        if (explosionIcons.Remove(from, out var icon)) explosionIcons[to] = icon;
    }

    internal void explosionClear(bool forgetExtras)
    {
        foreach (var (cell, icon) in explosionIcons)
        {
            lm.map[cell]?.setSkillInfo("", "");
            lm.Show.Close(icon);
        }

        explosionIcons.Clear();
        if (!forgetExtras) return;

        lm.extra_exploAgain_EquInfo.Clear();
        lm.extra_timesEquInfoDic.Clear();
        if (linkEqus.Count > 0) linkEqus[^1].ClearBlast();
    }

    /// <summary>Marks the cells that an element's skill hits.</summary>
    /// <param name="isExtra">It acts by itself, not in the player's link.</param>
    internal void setExplosionEqu(EquItem element, string skill, string extra, bool isExtra)
    {
        var color = targetEquType;
        var (x, y) = (element.posx, element.posy);
        element.ClearBlast();
        if (Has(skill, EquItem.Row_Skill)) Line(element, skill, isRow: true, withCentre: true, isExtra);
        else if (Has(skill, EquItem.Col_Skill)) Line(element, skill, isRow: false, withCentre: true, isExtra);
        else if (Has(skill, EquItem.Cross_Skill))
        {
            Line(element, skill, isRow: true, withCentre: false, isExtra: false);
            Line(element, skill, isRow: false, withCentre: false, isExtra: false);
            Mark(element, x, y, ExplosionIcon.Extra, "Cboom1", "Skine" + color);
        }
        else if (Has(skill, EquItem.Expand_Skill))
        {
            var reach = Number(skill, 4);
            (element.isExplosionFF, element.explosionDis) = (true, reach);
            foreach (var (dx, dy) in spread.AsSpan()[..Math.Min((4 * reach) + 1, spread.Length)])
            {
                var isCentre = dx == 0 && dy == 0;
                if (isCentre && isExtra) Mark(element, x, y, ExplosionIcon.Extra, "Bboom1", "Skine" + color);
                else Mark(element, x + dx, y + dy, ExplosionIcon.Arrow, isCentre ? "baozha" : ExplosionIcon.Target);
            }
        }
        else if (Has(skill, EquItem.X_SKill))
        {
            var reach = Number(skill, 4);
            (element.isExplosionX, element.explosionDis) = (true, reach);
            for (var ring = 1; ring <= reach; ring++)
                foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(-ring, -ring), (ring, -ring), (-ring, ring), (ring, ring)])
                    Mark(element, x + dx, y + dy, ExplosionIcon.Arrow, ExplosionIcon.Target, time: element.explosionTime + (XSpreadSpeedNum * ring) + 2);

            Mark(element, x, y, ExplosionIcon.Arrow, "xiejiao");
        }

        if (Has(skill, EquItem.DanDian_Skill)) SinglePoints(element, skill);
        if (Has(skill, EquItem.AddHurt_SKill)) Place(element.Cell, element.Cell, element.explosionTime, 1, isHidden: true, ExplosionIcon.Arrow, ExplosionIcon.Target);
        if (extra.Length > 0) RememberExtra(element, extra, color);
    }

    /// <summary>Adds hits to a cell.</summary>
    /// <param name="from">The cell that they come from: the farther, the later.</param>
    internal ExplosionIcon? Place(int cell, int from, int time, int hurtNum, bool isHidden, string skeleton, string animation, string skin = "default")
    {
        var (row, column) = (LevelManager.Row(cell), LevelManager.Column(cell));
        if (!LevelManager.IsOnBoard(row, column)) return null;

        if (explosionIcons.TryGetValue(cell, out var icon))
        {
            icon.setInfo(skeleton, animation, skin);
            icon.hurtNum += hurtNum;
            lm.Show.Mark(icon, cell);
            return icon;
        }

        var distance = Math.Max(Math.Abs(LevelManager.Row(from) - row), Math.Abs(LevelManager.Column(from) - column));
        icon = explosionIcons[cell] = new ExplosionIcon { key = cell, hurtNum = hurtNum, explosionTime = time + distance, IsHidden = isHidden };
        icon.setInfo(skeleton, animation, skin);
        if (lm.map[cell] is { state: not EquState.Linked } element) element.explosionTime = time + distance;
        lm.Show.Mark(icon, cell);
        return icon;
    }

    /// <summary>Marks what a skill ball of the finale, or of the link, hits.</summary>
    internal void equExplosionInfoDeal(EquItem element, bool ignoreLinkCount)
    {
        var ball = superEqu;
        if ((linkEqus.Count < Shortest || ball is not { isSuperSpecial: true }) && !(ignoreLinkCount && element.isSuperSpecial))
        {
            if (element.skillId.Length > 0) setExplosionEqu(element, element.skillId, element.extraSkillId, isExtra: false);
            return;
        }

        // The great one lends the skill to every ball of the colour.
        var (skill, _) = Battle.Heroes.getHeroSkillByAttr(targetEquType);
        superSkillEquKeys.Clear();
        var number = 0;
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.map[cell] is not { } other || other.baseColor != targetEquType || !(other.isNormal || other.isSpecail || other.isColorChangeEqu) || !lm.canLinkMask(cell)) continue;

            if (other.skillId.Length == 0) other.setSkillInfo(skill, "");
            number++;
            if (Has(skill, EquItem.DanDian_Skill)) Place(cell, cell, 1, number, isHidden: false, ExplosionIcon.Arrow, "dingdian");
            other.explosionTime = number;
            setExplosionEqu(other, other.skillId, "", isExtra: false);
            superSkillEquKeys.Add(cell);
        }

        var bearer = ignoreLinkCount ? element : ball ?? element;
        bearer.setSkillInfo(skill, "");
        setExplosionEqu(bearer, skill, element.extraSkillId, isExtra: false);
    }

    private static bool Has(string skill, string code) => skill.Contains(code, StringComparison.Ordinal);

    private static int Number(string text, int from) =>
        text.Length > from && int.TryParse(text.AsSpan(from), CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Lends the knight's skill to an element of the link.</summary>
    private void setSkill()
    {
        if (targetEquType == PieceKind.AnyColor) return;

        var at = linkEqus.FindLastIndex(static element => element.isSuper);
        if (at < 0) return;

        // Crystals and lamps take hits, so they don't deal them.
        var next = linkEqus.FindIndex(at, static element => element.isFuSu || element.isFruit);
        var carrier = next > at ? linkEqus[next - 1] : linkEqus[^1];
        var (skill, extra) = Battle.Heroes.getHeroSkillByAttr(targetEquType);
        carrier.setSkillInfo(skill, extra);
        equExplosionInfoDeal(carrier, ignoreLinkCount: false);
    }

    private void clearAllEquSkill()
    {
        foreach (var cell in superSkillEquKeys)
        {
            if (lm.map[cell] is not { } element) continue;

            element.setSkillInfo("", "");
            element.ClearBlast();
        }

        superSkillEquKeys.Clear();
        superEqu?.setSkillInfo("", "");
    }

    private void Line(EquItem element, string skill, bool isRow, bool withCentre, bool isExtra)
    {
        var reach = skill.Length > 3 ? Number(skill, 3) : Far;
        element.ClearBlast();
        (element.isExplosionRow, element.isExplosionCol, element.explosionDis) = (isRow, !isRow, reach);
        var middle = isRow ? element.posx : element.posy;
        for (var i = Math.Max(middle - reach, 0); i <= Math.Min(middle + reach, Far); i++)
        {
            var (x, y) = isRow ? (i, element.posy) : (element.posx, i);
            if (i != middle) Mark(element, x, y, ExplosionIcon.Arrow, ExplosionIcon.Target);
            else if (withCentre && isExtra) Mark(element, x, y, ExplosionIcon.Extra, isRow ? "Hboom1" : "Sboom1", "Skine" + targetEquType);
            else if (withCentre) Mark(element, x, y, ExplosionIcon.Arrow, isRow ? "zuoyou" : "shangxia");
        }
    }

    private void Mark(EquItem element, int column, int row, string skeleton, string animation, string skin = "default", int? time = null)
    {
        if (!LevelManager.IsOnBoard(row, column)) return;
        if (Place(LevelManager.Key(row, column), element.Cell, time ?? element.explosionTime, 1, isHidden: false, skeleton, animation, skin) is { } icon)
            icon.exploParentKey = element.Cell;
    }

    /// <summary>Some hits on some cells, wherever there is something to hit.</summary>
    private void SinglePoints(EquItem element, string skill)
    {
        var numbers = skill.Split('=', ';');
        var (targets, hits) = (PieceKind.Number(numbers.ElementAtOrDefault(1), 1), PieceKind.Number(numbers.ElementAtOrDefault(2), 1));
        var cells = new List<int>();
        foreach (var cell in LevelManager.Cells)
        {
            var (other, mask) = (lm.map[cell], lm.maskHDic[cell]);
            if (mask is null && other is not null && (other.isNormal || other.isSpecail || other.isFuSu) && other.baseColor != 5) cells.Add(cell);
            if (other is { isSpecail: true, baseColor: 5 }) cells.Add(cell);
            if (other is { isFruit: true }) cells.Add(cell);
            if (lm.rectHDic[cell] is { hp: > 0 }) cells.Add(cell);
            if (mask is not null) cells.Add(cell);
        }

        Place(element.Cell, element.Cell, element.explosionTime, 0, isHidden: false, ExplosionIcon.Arrow, "dingdian");
        lm.Shuffle(cells, targets);
        element.effPos.Clear();
        foreach (var cell in cells)
        {
            element.effPos.Add(cell);
            Place(cell, element.Cell, element.explosionTime + 1, hits, isHidden: true, ExplosionIcon.Arrow, ExplosionIcon.Target);
        }
    }

    /// <summary>What acts after the refill.</summary>
    private void RememberExtra(EquItem element, string extra, int color)
    {
        var rest = extra.Length > 4 ? extra[4..] : "";
        var again = lm.extra_exploAgain_EquInfo;
        void Again(string skill) => again.Add(new ExploAgain(element.Cell, color, skill));

        if (Has(extra, EquItem.Extra_AddHurt_Skill)) Again(extra.Replace(EquItem.Extra_AddHurt_Skill, EquItem.AddHurt_SKill, StringComparison.Ordinal));
        if (Has(extra, EquItem.Extra_ExploAgainRow_Skill)) Again(EquItem.Row_Skill + rest);
        if (Has(extra, EquItem.Extra_ExploAgainCol_Skill)) Again(EquItem.Col_Skill + rest);
        if (Has(extra, EquItem.Extra_ExploAgainFF_Skill)) Again($"{EquItem.Expand_Skill}={rest}");
        if (Has(extra, EquItem.Extra_SuiJi_ExploAgain_ColRow_Skill))
        {
            for (var i = Number(extra.Length > 5 ? extra[..5] : extra, 4); i > 0; i--)
                again.Add(new ExploAgain(ExploAgain.AnyBall, color, (Battle.Dice.Next(2) == 0 ? EquItem.Row_Skill : EquItem.Col_Skill) + (extra.Length > 6 ? extra[6..] : "")));
        }

        if (Has(extra, EquItem.Extra_ExploAgain_Cross_Skill)) Again(EquItem.Cross_Skill + rest);
        if (Has(extra, EquItem.Extra_SuiJi_ExploAgain_Cross_Skill))
        {
            var number = Number(extra.Length > 5 ? extra[..5] : extra, 4);
            for (var i = 0; i < number; i++) again.Add(new ExploAgain(ExploAgain.AnyBall, color, EquItem.Cross_Skill + number));
        }

        if (Has(extra, EquItem.Extra_DanDian_Skill)) again.Add(new ExploAgain(ExploAgain.AnyCell, color, rest));
        if (Has(extra, EquItem.Extra_TimesEqu_Skill) && extra.Split('=', ';') is [_, var count, var amount, ..])
        {
            var times = PieceKind.Number(amount, 0);
            lm.extra_timesEquInfoDic[times] = lm.extra_timesEquInfoDic.GetValueOrDefault(times) + PieceKind.Number(count, 0);
        }

        if (Has(extra, EquItem.Extra_AttAgain_SKill)) Again(extra);
    }

    /// <summary>Crystals show what would be left of them.</summary>
    private void flushFusuTempNum()
    {
        foreach (var cell in LevelManager.Cells)
        {
            if (lm.map[cell] is not { isFuSu: true } crystal) continue;

            var blasts = explosionIcons.TryGetValue(cell, out var icon) ? icon.hurtNum : 0;
            var left = crystal.universalUseTime - (crystal.state == EquState.Linked ? linkUseNum : 0) - (EquItem.HitsOfABlast * blasts);
            lm.Show.Preview(crystal, Math.Max(left, 0));
        }
    }
}
