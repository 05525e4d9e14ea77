namespace Orvane;

/// <summary>A skill that acts again once the board is full.</summary>
/// <param name="Cell">Where it acts; or on any ball, or on any cells.</param>
/// <param name="Skill">None: the knight strikes again.</param>
public sealed record ExploAgain(int Cell, int Color, Skill? Skill)
{
    public const int AnyBall = -1;
    public const int AnyCell = -2;
}

/// <summary>Skill balls, skills that act again, special items, and balls that count more than once.</summary>
public sealed partial class LevelManager
{
    // Places that have had their special.
    private int planted;

    internal List<ExploAgain> extra_exploAgain_EquInfo { get; } = [];

    /// <summary>How many balls get a count of so much more.</summary>
    internal SortedDictionary<int, int> extra_timesEquInfoDic { get; } = [];

    /// <summary>Which of the new elements are to be specials.</summary>
    internal List<int> specilNumIndex { get; } = [];

    /// <summary>New elements of this refill.</summary>
    internal int curNewIndex { get; set; }

    /// <summary>A link of eight leaves a skill ball, one of fifteen a greater one.</summary>
    private bool CreateSkillEqu()
    {
        var guide = Battle.Guide;
        if (!linkItem.dragFlag || guide.ForbidsSkillBalls) return false;

        linkItem.dragFlag = false;
        if (!Grades.LinkCountGrade2(linkCount)) return false;

        var candidates = Elements(element => element.skillEquCondition && maskHDic[element.Cell] is null && (guide.SkillBallCell == 0 || guide.SkillBallCell == element.Cell));
        if (candidates.Count == 0) return false;

        var ball = candidates[Battle.Dice.Next(candidates.Count)];
        var isGreat = Grades.LinkCountGrade3(linkCount);
        ball.setInfo(Tables.Kinds[isGreat ? EquItem.SuperSuper_ID : EquItem.Super_ID]);
        if (isGreat) Battle.Statistic.superSkillBall++;
        else Battle.Statistic.skillBall++;
        Show.NewSkillBall(ball);
        return true;
    }

    private bool extraSkillExploAgainOn()
    {
        if (extra_exploAgain_EquInfo.Count == 0) return false;

        var works = extra_exploAgain_EquInfo.ToArray();
        extra_exploAgain_EquInfo.Clear();
        linkItem.linkEqus.Clear();
        linkItem.targetEquType = targetEquType = works[0].Color;
        Show.SkillAgain();
        switch (works[0].Cell)
        {
            case ExploAgain.AnyCell: HitAnyCells(works[0].Skill!); break;
            case ExploAgain.AnyBall: SkillsOnBalls(works); break;
            default: SkillOnCell(works[0]); break;
        }

        return true;
    }

    private void HitAnyCells(Skill skill)
    {
        var cells = new List<int>();
        foreach (var cell in Cells)
        {
            if (map[cell] is { } element && (element.isNormal || element.isSpecail || element.isFuSu)) cells.Add(cell);
            if (rectHDic[cell] is { hp: > 0 }) cells.Add(cell);
            if (maskHDic[cell] is not null) cells.Add(cell);
        }

        Shuffle(cells, skill.Targets);
        for (var i = 0; i < cells.Count; i++)
        {
            linkItem.Place(cells[i], cells[i], i + 1, skill.Hits, isHidden: false, ExplosionIcon.Arrow, ExplosionIcon.Target);
            Show.HeroToCell(targetEquType, cells[i]);
        }

        Clock.After(EquItem.flyToHeroTime, ResolveByItself);
    }

    private void SkillsOnBalls(ExploAgain[] works)
    {
        var elements = Elements(static _ => true);
        Shuffle(elements, works.Length);
        var armed = 0;
        for (var i = 0; i < elements.Count; i++)
        {
            // A draw that meets no plain ball is lost.
            if (!elements[i].isNormal) continue;

            Arm(elements[i], works[i].Skill);
            armed++;
        }

        Clock.After(armed > 0 ? 1 : 2, ResolveByItself);
    }

    private void SkillOnCell(ExploAgain work)
    {
        if (map[work.Cell] is { } element)
        {
            if (work.Skill is null)
            {
                // Whatever the player is to save or collect stays, and so does what carries an obstacle.
                if (element.isNormal || element.isColorChangeEqu)
                {
                    Remove(element);
                    Show.Leave(element, 0, Battle.Heroes.SlotOf(element.baseColor));
                }

                Battle.Heroes.readyToAttack(work.Color);
                Clock.After(EquItem.flyToHeroTime, () =>
                {
                    Battle.killEnemyAnimaEff(linkCount);
                    move();
                });
                return;
            }

            Arm(element, work.Skill);
        }

        Clock.After(1, ResolveByItself);
    }

    private void Arm(EquItem element, Skill? skill)
    {
        element.skill = skill;
        element.explosionTime = 0;
        Show.HeroToCell(targetEquType, element.Cell);
        Clock.After(EquItem.flyToHeroTime, () => linkItem.setExplosionEqu(element, skill, null, isExtra: true));
    }

    /// <summary>Plants the level's special items where the refill doesn't bring them.</summary>
    private void speacialDeal()
    {
        if (Rules.curSpecialIds.Length == 0) return;

        switch (Rules.curSpecialRule)
        {
            case "101" or "103":
                var number = Rules.minNewSpecialNum >= 1 ? Rules.minNewSpecialNum : Rules.curNeedSpecailNum - curSpecailNum;
                if (number < 1) return;

                var places = Elements(element => element.equId.Length > 0 && element.skill is null && maskHDic[element.Cell] is null);
                Shuffle(places, number);
                foreach (var place in places) Plant(place, Rules.curSpecialIds[Battle.Dice.Next(Rules.curSpecialIds.Length)]);
                break;
            case "104" when Rules.specifyKeys.Count > 0 && curSpecailNum == 0:
                PlantAtNextPlace();
                break;
        }
    }

    private void PlantAtNextPlace()
    {
        var (ids, names) = (Rules.curSpecialIds, Rules.specifyKeys);
        // A place under a block waits until that is gone.
        var next = names.FindIndex(name => rectHDic[PlaceOf(name)] is null);
        if (next < 0) return;

        var cell = PlaceOf(names[next]);
        // In their order, so that the last place gets the last id; round again when there are more places than ids.
        var first = Math.Max(0, ids.Length - names.Count - planted);
        var index = (first + planted++) % ids.Length;
        names.RemoveAt(next);
        if (map[cell] is { } element) Plant(element, ids[index]);
        else GetEquGO(Row(cell), Column(cell), ids[0]);
    }

    private static int PlaceOf(string name) => Key(name[0] - '0', name[1] - '0');

    private void Plant(EquItem element, string id)
    {
        if (Tables.Kinds[id].Layer != Layer.Element)
        {
            GetHinderGO(element.posy, element.posx, id, 0);
            return;
        }

        if (!Rules.curSpecialTargetTypeDic.Contains(element.targetType)) curSpecailNum++;
        element.setInfo(Tables.Kinds[id]);
        Show.Planted(element);
    }

    /// <summary>Hands out higher counts: to balls of the link's colour first, then others take that colour.</summary>
    private void timesEquSkill()
    {
        if (extra_timesEquInfoDic.Count == 0) return;

        var amounts = new Queue<int>(extra_timesEquInfoDic.SelectMany(static entry => Enumerable.Repeat(entry.Key, entry.Value)));
        extra_timesEquInfoDic.Clear();
        var balls = Elements(element => element.isNormal && maskHDic[element.Cell] is null);
        Shuffle(balls);
        foreach (var ball in balls.OrderBy(ball => ball.baseColor == targetEquType ? 0 : 1).ToArray())
        {
            if (!amounts.TryDequeue(out var amount)) return;

            if (ball.baseColor != targetEquType && targetEquType is >= 1 and <= 5)
                ball.setInfo(Tables.Of(Family.Ball, targetEquType));
            ball.addEquNum(amount);
            Show.Counted(ball);
        }
    }
}
