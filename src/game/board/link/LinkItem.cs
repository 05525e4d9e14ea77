/*
 * Holds the link while the player draws it and decides what becomes of it. Press opens it, Drag
 * adds or takes back one element at a time through Join and StepBack, and Release either undoes it
 * or lets LinkStep play it after the knight's cut-in. LinkEnd sums up the link for the rule on
 * what may follow, and is worked out anew from linkEqus, so stepping back has nothing to undo
 * there. A change first empties the plan of hits, then alters the list, then renews targetEquType,
 * and only then lends skills and shows the outcome.
 */
namespace Orvane;

/// <summary>What has been linked so far, as far as it decides what may follow.</summary>
internal readonly record struct LinkEnd(EquItem Last, int Count, int Color, bool HasSuper, bool HasEater)
{
    /// <summary>Whether an element may be the first of a link.</summary>
    public static bool MayStart(EquItem element) =>
        element.equId.Length > 0 && element.baseColor != PieceKind.NoColor && element.equId != EquItem.Universal_ID
        && !element.info.NeverStarts && !element.isMoveHinderTail;

    /// <summary>
    /// MayFollow turns away a head that comes later, so whether the link has an eater is settled by
    /// its first element.
    /// </summary>
    public static LinkEnd Of(EquItem first) => new(first, 1, first.baseColor, first.isSuper, first.isMoveHinderHead);

    /// <summary>Whether a neighbour may follow. Walls and masks are asked elsewhere.</summary>
    public bool MayFollow(EquItem next)
    {
        if (next.baseColor == PieceKind.NoColor) return false;

        var isOwnColor = next.baseColor == Color;
        var isAnyColor = next.baseColor == PieceKind.AnyColor;
        if (!isOwnColor && !isAnyColor && Last.baseColor != PieceKind.AnyColor) return false;

        var hasColor = Color != PieceKind.AnyColor;
        // After a universal one a coloured link can't go on in its own colour: red, universal, red
        // is refused.
        if (hasColor && isOwnColor && Last.equId == EquItem.Universal_ID) return false;
        // A skill ball doesn't lead a coloured link into another colour; while the link has no
        // colour yet, this rule lets any follow.
        if (!isAnyColor && Last.isSuper && hasColor && !isOwnColor) return false;
        if (Last.isMoveHinderTail && !isOwnColor) return false;
        // One skill ball at most, so superEqu and setSkill find the same one.
        if (next.isSuper && HasSuper) return false;
        if (next.isMoveHinderTail && !HasEater) return false;
        return !(Last.isMoveHinderHead && next.isColorEqu && hasColor && !isOwnColor) && !next.isMoveHinderHead;
    }

    /// <summary>
    /// The colour changes only when a coloured element follows a colourless one: red, colourless,
    /// blue makes it blue, while red, colourless, colourless leaves it red.
    /// </summary>
    public LinkEnd With(EquItem next) => new(
        next,
        Count + 1,
        next.baseColor != PieceKind.AnyColor && Last.baseColor == PieceKind.AnyColor ? next.baseColor : Color,
        HasSuper || next.isSuper,
        HasEater || next.isMoveHinderHead);
}

/// <summary>
/// The link that the player draws: pressing begins it, every neighbour that fits joins it, going back takes the last one off, and letting go
/// of three or more plays it.
/// </summary>
public sealed partial class LinkItem(LevelManager lm)
{
    private const int Shortest = 3;
    private const int SuperShare = 30;
    /// <summary>
    /// An upper bound that includes SuperShare: of the draws 0 to 999, 0 to 29 give the one gift,
    /// 30 to 34 the other, and the rest none.
    /// </summary>
    private const int SuperSuperShare = 35;

    /// <summary>
    /// Slot 0 is for colourless elements, 1 to 5 are for the colours.
    /// </summary>
    private readonly int[] colors = new int[6];
    private readonly List<int> order = [];

    public List<EquItem> linkEqus { get; } = [];

    public bool hasStart { get; private set; }

    /// <summary>0 while only colourless elements are linked.</summary>
    public int targetEquType { get; internal set; }

    /// <summary>The link by colours: counts of balls; under 0 the kind of a skill ball.</summary>
    public IReadOnlyList<int> linkColorDic => colors;

    // What only a player's link sets going, each once.
    internal bool dragFlag { get; set; }

    internal bool flowerGrowFlag { get; set; }

    internal bool jumpMonsterFlag { get; set; }

    internal bool equColorChangeFlag { get; set; }

    internal bool hinderSkillFlag { get; set; }

    internal bool pkTaskSuperEquFlag { get; set; }

    internal bool pkTaskSuperSuperEquFlag { get; set; }

    private Battle Battle => lm.Battle;

    private EquItem? superEqu => linkEqus.Find(static element => element.isSuper);

    /// <summary>Length with counted balls.</summary>
    private int linkUseNum => linkEqus.Sum(static element => element.isNormal ? element.equNum : 1);

    // ---- drawing it

    /// <returns>Whether a link has begun.</returns>
    public bool Press(int cell)
    {
        if (hasStart || !lm.canClickHandler || !lm.canLinkMask(cell)) return false;
        if (lm.map[cell] is not { } first || !LinkEnd.MayStart(first) || !Battle.Guide.MayJoin(cell, 0)) return false;

        hasStart = true;
        Battle.LinkBegins();
        lm.curHurtHinders.Clear();
        // Set before Join, which calls readyToAttack only when the colour differs from this one.
        targetEquType = first.baseColor;
        linkEqus.Clear();
        lm.cancelCheckMoveEqu();
        if (targetEquType != PieceKind.AnyColor) Battle.Heroes.readyToAttack(targetEquType);
        Join(first);
        return true;
    }

    /// <summary>The pointer has come to another cell.</summary>
    /// <returns>Whether the link is another one now.</returns>
    public bool Drag(int cell)
    {
        // A stroke that came down on an unfit cell can still begin a link further on.
        if (!hasStart) return Press(cell);
        if (lm.map[cell] is not { } element || linkEqus.Count == 0) return false;

        var last = linkEqus[^1];
        // Has to come before the tests below, which would refuse this element because it is linked
        // already.
        if (linkEqus.Count > 1 && linkEqus[^2] == element)
        {
            StepBack(last);
            return true;
        }

        if (element.state == EquState.Linked || !lm.canLinkMask(cell) || !End().MayFollow(element) || DirectionTo(last.Cell, cell) < 0) return false;
        if (!Battle.Guide.MayJoin(cell, linkEqus.Count)) return false;

        Join(element);
        return true;
    }

    /// <summary>The pointer was let go.</summary>
    /// <returns>Whether the link is played.</returns>
    public bool Release()
    {
        if (!hasStart) return false;

        hasStart = false;
        var count = linkEqus.Count;
        lm.Show.LinkReleased();
        if (count < Shortest || !Battle.Guide.IsWhole(count))
        {
            dragFlag = false;
            // This needs the skill ball still in linkEqus, and explosionClear needs the last
            // element, so both run before linkEndFail empties the list.
            clearAllEquSkill();
            // What the knight would have added must not come with the next prop.
            explosionClear(forgetExtras: true);
            linkEndFail();
            // The list is empty now, so this passes on zeros in place of the counts of the dropped
            // link.
            flushTemp();
            lm.checkMapFlush.Hint();
            linkEndClear();
            return false;
        }

        lm.Show.LinkPlayed();
        // setJumpMonterSkillOn and setEquColorChangeSkillOn lower their flags when they run, so
        // they act once for a link however often they are called.
        dragFlag = flowerGrowFlag = jumpMonsterFlag = equColorChangeFlag = hinderSkillFlag = true;
        if (Battle.IsTower) DrawTowerGift();
        Battle.Statistic.addLinkEquCount(colors);
        lm.Clock.After(Battle.Heroes.CutIn(count), () => LinkStep(count));
        return true;
    }

    /// <summary>Takes the link back without a move.</summary>
    public void Cancel()
    {
        if (!hasStart) return;

        while (linkEqus.Count > Shortest - 1) StepBack(linkEqus[^1]);
        // At most two are left, so this takes the failing way out and no step is spent.
        Release();
    }

    internal void Reset()
    {
        hasStart = dragFlag = flowerGrowFlag = jumpMonsterFlag = equColorChangeFlag = hinderSkillFlag = false;
        pkTaskSuperEquFlag = pkTaskSuperSuperEquFlag = false;
        linkEqus.Clear();
        Array.Clear(colors);
        explosionClear(forgetExtras: true);
    }

    private void linkEndFail()
    {
        foreach (var element in linkEqus) Unlink(element);
        linkEqus.Clear();
        lm.deadHinder.Clear();
        Battle.Heroes.backToStandBy();
        Battle.Release(Holds.Link | Holds.Blow);
        Battle.enemySkillExcute = true;
    }

    internal void linkEndClear()
    {
        lm.Show.LinkGone();
        // The extras of a played link must outlive this; those of a failed one were dropped in
        // Release.
        explosionClear(forgetExtras: false);
        flushFusuTempNum();
    }

    internal void Unlink(EquItem element)
    {
        element.cancelLink();
        lm.Show.Unlink(element);
    }

    internal LinkEnd End()
    {
        var end = LinkEnd.Of(linkEqus[0]);
        for (var i = 1; i < linkEqus.Count; i++) end = end.With(linkEqus[i]);
        return end;
    }

    /// <summary>
    /// Answers -1 both for a cell that is none of the eight neighbours and for one that IsOpen
    /// bars, so Drag refuses either.
    /// </summary>
    private int DirectionTo(int from, int to)
    {
        for (var direction = 0; direction < 8; direction++)
            if (LevelManager.Step(from, direction) == to && lm.IsOpen(from, direction)) return direction;

        return -1;
    }

    private void Join(EquItem element)
    {
        explosionClear(forgetExtras: true);
        var before = linkEqus.Count > 0 ? linkEqus[^1] : null;
        linkEqus.Add(element);
        element.state = EquState.Linked;
        element.parentCell = before?.Cell ?? -1;
        // The place in the link, counted from 1. The times of leaving and of the marks are
        // reckoned from it.
        element.explosionTime = linkEqus.Count;
        var color = End().Color;
        if (color != targetEquType)
        {
            targetEquType = color;
            Battle.Heroes.readyToAttack(color);
        }

        // Only after targetEquType is right, since setSkill asks for the knight of that colour and
        // MarkKnight names its skin by it.
        Changed();
        lm.Show.Joined(element, before, before is null ? -1 : DirectionTo(before.Cell, element.Cell));
    }

    /// <summary>
    /// Needs the end of a link of two or more, because End and the last call here want an element
    /// to be left.
    /// </summary>
    private void StepBack(EquItem last)
    {
        explosionClear(forgetExtras: true);
        linkEqus.RemoveAt(linkEqus.Count - 1);
        Unlink(last);
        var color = End().Color;
        if (color != targetEquType)
        {
            targetEquType = color;
            if (color == PieceKind.AnyColor) Battle.Heroes.backToStandBy();
            else Battle.Heroes.readyToAttack(color);
        }

        Changed();
        lm.Show.SteppedBack(last, linkEqus[^1]);
    }

    private void Changed()
    {
        // Old loans go back first, then the new plan is made, then the crystals are shown, which
        // read it.
        clearAllEquSkill();
        setSkill();
        flushFusuTempNum();
        flushTemp();
    }

    /// <summary>Counts the link's colours, and shows what it would do.</summary>
    private void flushTemp()
    {
        Array.Clear(colors);
        order.Clear();
        foreach (var element in linkEqus)
        {
            // Colours below the colourless one share its slot, so the index stays within the
            // array.
            var color = Math.Max(element.baseColor, PieceKind.AnyColor);
            if (color > 0 && !order.Contains(color)) order.Add(color);
            // Assigned, not added: the slot then holds a kind, 9 for the great one and 6 for the
            // other, where balls would add up their equNum.
            if (element.isSuper) colors[color] = element.isSuperSpecial ? 9 : 6;
            else if (element.isNormal || element.isSpecail || element.isColorEqu || element.isFruit) colors[color] += element.equNum;
        }

        Battle.flushEnemyTempHurt(colors, order, linkEqus.Count);
    }

    private void DrawTowerGift()
    {
        var drawn = Battle.Dice.Next(1000);
        if (drawn < SuperShare) pkTaskSuperEquFlag = true;
        else if (drawn < SuperSuperShare) (pkTaskSuperEquFlag, pkTaskSuperSuperEquFlag) = (false, true);
    }

    private void LinkStep(int count)
    {
        // The score is reckoned while the link is still whole, and the plan is cleared only after
        // linkObjDeal has carried it out.
        Battle.Score.addLinkScore(linkEqus);
        Battle.Statistic.AddLink(count);
        lm.linkObjDeal(isExtra: false);
        Battle.Steps.reduceStep();
        lm.Show.LineDone();
        linkEndClear();
    }
}
