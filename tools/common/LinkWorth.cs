namespace Orvane;

/// <summary>
/// What a person sees in a link before letting go: the blow, what the goals ask for, and what lies in the way of that. One move ahead and
/// no further. Worth is counted in balls.
/// </summary>
internal sealed class LinkWorth(Battle battle)
{
    private const double Wanted = 3;
    private const double InTheWay = 2;
    private const double Clutter = 0.3;
    private const double Loosening = 1;
    private const double Cake = 9;
    private const double StepToCake = 3;
    private const double SkillBall = 2;
    private const double Move = 4;
    private const double Rune = 6;
    private const double NewBall = 0.2;
    private const int Never = 99;

    private readonly List<int> runes = [];
    private readonly bool[] linked = new bool[battle.Board.map.Length];
    private readonly double[] taking = new double[battle.Board.map.Length];
    private readonly double[] digging = new double[battle.Board.map.Length];
    private readonly int[] cakeWay = new int[battle.Board.map.Length];
    private readonly int[] hits = new int[battle.Board.map.Length];
    private readonly Queue<int> reached = new();
    private readonly double[] weeding = new double[battle.Board.map.Length];
    private readonly List<int> flowers = [];
    private int strongest;

    /// <summary>Where the eye goes first.</summary>
    public List<int> Interesting { get; } = [];

    /// <summary>Where 穆穆 stands, while there are cakes to fetch; 0 otherwise.</summary>
    public int Eater { get; private set; }

    /// <summary>Where links begin that may take a poison flower.</summary>
    public List<int> Garden { get; } = [];

    /// <summary>Whether the link that was weighed last takes one, so that none grows.</summary>
    public bool IsWeeding { get; private set; }

    private LevelManager Board => battle.Board;

    /// <summary>Looks at the board once, before any link.</summary>
    public void Look()
    {
        Array.Clear(taking);
        Array.Clear(digging);
        Interesting.Clear();
        Eater = 0;
        strongest = Enumerable.Range(1, 5).Max(battle.Heroes.curHeroAtt);
        foreach (var cell in LevelManager.Cells) LookAt(cell);
        LookAtFlowers();
        if (IsWanted("zuidiceng")) LookAtStatues();
        if (IsWanted("xiangyu")) FindWaysToCakes();
        foreach (var cell in LevelManager.Cells)
            if (taking[cell] > 1 && IsAlone(cell)) LoosenAround(cell);
        LookAtRunes();
        foreach (var cell in LevelManager.Cells)
            if (taking[cell] > 1 || Beside(cell) > 1 || (Board.groundHDic[cell] is not null && digging[cell] > 1)) Interesting.Add(cell);
    }

    /// <summary>How much one would like to go over a cell, next to other ways.</summary>
    public double Pull(int cell) => taking[cell] + weeding[cell];

    /// <summary>Steps from a cell to the next cake.</summary>
    public int ToCake(int cell) => cakeWay[cell];

    public double Of(List<int> path)
    {
        var worth = Blow(path) + Crystals(path) + Lit(path, path.Count);
        if (path.Count >= 8) worth += SkillBall;
        Array.Clear(hits);
        foreach (var cell in path)
        {
            worth += taking[cell];
            if (Board.groundHDic[cell] is not null || Board.maskHDic[cell] is not null) hits[cell]++;
            for (var direction = 0; direction < 4; direction++)
            {
                var side = LevelManager.Step(cell, direction);
                if (Board.IsOpen(cell, direction) && (Board.maskHDic[side] ?? Board.rectHDic[side]) is { info.ClearsBySide: true }) hits[side]++;
            }
        }

        worth += Blast(path);
        foreach (var cell in LevelManager.Cells)
        {
            if (hits[cell] == 0 || digging[cell] == 0) continue;

            var piece = Board.maskHDic[cell] ?? Board.rectHDic[cell] ?? Board.groundHDic[cell];
            if (piece is not null) worth += digging[cell] * Math.Min(hits[cell], Math.Max(1, piece.hp - piece.getAttack));
        }

        IsWeeding = flowers.Exists(cell => hits[cell] > 0);
        return worth + Walked(path) + (IsWeeding ? Wanted : 0);
    }

    /// <summary>Where 穆穆 would rather stop: the length of the link that leaves it best off.</summary>
    public int BestLength(List<int> path)
    {
        var at = path.IndexOf(Eater);
        // Without it one stops where the most runes are lit.
        if (Eater == 0 || at < 0) return runes.Count > 0 ? BestForRunes(path) : path.Count;

        var (best, length, cakes) = (double.MinValue, path.Count, 0);
        for (var i = at + 1; i < path.Count; i++)
        {
            if (Board.map[path[i]]!.isMoveHinderTail) cakes++;
            var worth = (cakes * Cake) - (StepToCake * cakeWay[path[i]]) + (0.1 * i);
            if (i >= 2 && worth > best) (best, length) = (worth, i + 1);
        }

        return length;
    }

    private bool IsWanted(string? kind) => kind is { Length: > 0 } && battle.Target.targetDic.GetValueOrDefault(kind) > 0;

    private void LookAt(int cell)
    {
        var element = Board.map[cell];
        var isWanted = element is not null && IsWanted(element.targetType);
        if (element is { isMoveHinderHead: true } && IsWanted("xiangyu")) Eater = cell;
        if (isWanted && !element!.isFuSu && !element.isMoveHinderTail) taking[cell] += Wanted;
        if (Board.maskHDic[cell] is not null || Board.rectHDic[cell] is not null) digging[cell] = Math.Max(digging[cell], isWanted ? InTheWay : Clutter);
        if (Board.rectHDic[cell] is { info.MovesGiven: > 0 and var moves }) digging[cell] = Move * moves;
        if (element is not { info.IsCollected: true } || !IsWanted(element.info.Target)) return;

        // What is to be brought down comes down when the cells under it are taken.
        for (var below = cell + 10; LevelManager.Row(below) < LevelManager.Size && Board.hinderDic[below] is null; below += 10)
        {
            taking[below] += InTheWay;
            if (Board.rectHDic[below] is { info.IsFixed: true } || Board.maskHDic[below] is not null) digging[below] = InTheWay;
        }
    }

    /// <summary>A flower grows as long as none is taken. One under a mask sleeps.</summary>
    private void LookAtFlowers()
    {
        Array.Clear(weeding);
        flowers.Clear();
        Garden.Clear();
        foreach (var cell in LevelManager.Cells)
        {
            if (Board.rectHDic[cell]?.info.Code != HinderItem.POISIONFLOWER_ID) continue;

            digging[cell] = Wanted;
            if (Board.maskHDic[cell] is not null) continue;

            flowers.Add(cell);
            for (var direction = 0; direction < 4; direction++)
                if (Board.IsOpen(cell, direction) && Board.canLinkMask(LevelManager.Step(cell, direction))) weeding[LevelManager.Step(cell, direction)] = Wanted;
        }

        foreach (var cell in LevelManager.Cells)
        {
            if (weeding[cell] == 0) continue;

            Garden.Add(cell);
            for (var direction = 0; direction < 8; direction++) Garden.Add(LevelManager.Step(cell, direction));
        }
    }

    /// <summary>All grass is worth a look, and more so where a statue already shows.</summary>
    private void LookAtStatues()
    {
        foreach (var cell in LevelManager.Cells)
            if (Board.groundHDic[cell] is not null) digging[cell] = InTheWay;

        foreach (var corner in LevelManager.Cells)
        {
            if (Board.bottomHDic[corner] is not { } statue) continue;

            var cells = Enumerable.Range(0, statue.info.Rows * statue.info.Columns).Select(i => corner + (i / statue.info.Columns * 10) + (i % statue.info.Columns)).ToArray();
            if (cells.Any(cell => Board.groundHDic[cell] is null))
                foreach (var cell in cells) digging[cell] = Wanted;
        }
    }

    /// <summary>The eye goes to the runes and to what lies under them. Those that no ball can reach are dug out first.</summary>
    private void LookAtRunes()
    {
        runes.Clear();
        if (!IsWanted("fuwen")) return;

        foreach (var rune in LevelManager.Cells)
        {
            if (Board.groundHDic[rune] is not { info.IsRune: true }) continue;

            if (IsAlone(rune)) LoosenAround(rune);
            if (Board.rectHDic[rune] is not null)
            {
                digging[rune] = Math.Max(digging[rune], Wanted);
                continue;
            }

            runes.Add(rune);
            for (var cell = rune; LevelManager.Row(cell) < LevelManager.Size && (cell == rune || Board.hinderDic[cell] is null); cell += 10) Interesting.Add(cell);
        }
    }

    private int BestForRunes(List<int> path)
    {
        var (best, length) = (double.MinValue, path.Count);
        for (var i = 3; i <= path.Count; i++)
        {
            var worth = Lit(path, i) + i;
            if (worth > best) (best, length) = (worth, i);
        }

        return length;
    }

    /// <summary>Runes onto which the link lets a ball of their colour fall. What comes from above the board may be one, too.</summary>
    private double Lit(List<int> path, int length)
    {
        if (runes.Count == 0) return 0;

        for (var i = 0; i < length; i++) linked[path[i]] = true;
        var worth = 0.0;
        foreach (var rune in runes)
        {
            var coming = Coming(rune);
            if (coming == 0) worth += Rune * NewBall;
            else if (Board.map[coming]!.baseColor == Board.groundHDic[rune]!.info.Color) worth += Rune;
        }

        for (var i = 0; i < length; i++) linked[path[i]] = false;
        return worth;
    }

    /// <summary>The cell of the ball that will lie in another one after the fall; 0 for a new ball.</summary>
    private int Coming(int target)
    {
        var room = 0;
        for (var cell = target + 10; LevelManager.Row(cell) < LevelManager.Size && Board.hinderDic[cell] is null && Falls(cell); cell += 10)
            if (linked[cell]) room++;
        for (var cell = target; LevelManager.Row(cell) >= 0 && Falls(cell); cell -= 10)
        {
            if (!linked[cell] && room-- == 0) return cell;
            if (Board.hinderDic[cell] is not null) break;
        }

        return 0;
    }

    private bool Falls(int cell) => Board.map[cell] is { info.IsFixed: false } && HinderItem.stepMaskDown(Board.maskHDic[cell]);

    private void FindWaysToCakes()
    {
        Array.Fill(cakeWay, Never);
        foreach (var cell in LevelManager.Cells)
        {
            if (Board.map[cell] is not { isMoveHinderTail: true }) continue;

            if (IsAlone(cell)) LoosenAround(cell);
            cakeWay[cell] = 0;
            reached.Enqueue(cell);
        }

        while (reached.TryDequeue(out var cell))
        {
            for (var direction = 0; direction < 8; direction++)
            {
                var next = LevelManager.Step(cell, direction);
                if (!LevelManager.IsOnBoard(LevelManager.Row(next), LevelManager.Column(next)) || cakeWay[next] < Never || !Board.IsOpen(cell, direction)) continue;

                cakeWay[next] = cakeWay[cell] + 1;
                reached.Enqueue(next);
            }
        }
    }

    /// <summary>No neighbour goes with it, so no link can take it.</summary>
    private bool IsAlone(int cell)
    {
        if (!Board.canLinkMask(cell) || Board.map[cell] is not { baseColor: > 0 } element) return false;

        for (var direction = 0; direction < 8; direction++)
        {
            var next = LevelManager.Step(cell, direction);
            if (Board.canLinkMask(next) && Board.IsOpen(cell, direction) && (Board.map[next]!.baseColor == element.baseColor || Board.map[next]!.isSuper)) return false;
        }

        return true;
    }

    /// <summary>Others come beside it when the columns beside it move.</summary>
    private void LoosenAround(int cell)
    {
        for (var side = -1; side <= 1; side += 2)
            for (var next = cell + side - 10; LevelManager.Row(next) < LevelManager.Size; next += 10)
                if (taking[next] < Loosening) taking[next] = Loosening;
    }

    /// <summary>What lies beside a cell and would be hit from there.</summary>
    private double Beside(int cell)
    {
        var most = 0.0;
        for (var direction = 0; direction < 4; direction++)
        {
            var side = LevelManager.Step(cell, direction);
            if ((Board.maskHDic[side] ?? Board.rectHDic[side]) is { info.ClearsBySide: true }) most = Math.Max(most, digging[side]);
        }

        return most;
    }

    private int ColorOf(List<int> path)
    {
        foreach (var cell in path)
            if (Board.map[cell]!.baseColor > 0) return Board.map[cell]!.baseColor;

        return 0;
    }

    /// <summary>The blow in balls of the strongest knight; without an enemy a long link is only a little better than a short one.</summary>
    private double Blow(List<int> path)
    {
        if (battle.Enemies.dead) return path.Count * 0.25;

        var color = ColorOf(path);
        if (color == 0 || battle.Enemies.Immune == color) return 0;

        var balls = path.Sum(cell => Board.map[cell]!.equNum) * Grades.getHurtEnemyPercent(path.Count) / 100.0;
        if (path.Find(cell => Board.map[cell]!.isSuper) is > 0 and var ball) balls += Board.map[ball]!.isSuperSpecial ? 40 : 8;
        return balls * battle.Heroes.curHeroAtt(color) / strongest;
    }

    private double Crystals(List<int> path)
    {
        var worth = 0.0;
        foreach (var cell in path)
            if (Board.map[cell] is { isFuSu: true } crystal && IsWanted("huifu")) worth += Math.Min(path.Count, crystal.universalUseTime) + (path.Count >= crystal.universalUseTime ? Wanted : 0);

        return worth;
    }

    /// <summary>What the knight's skill adds, as the marks on the board show it.</summary>
    private double Blast(List<int> path)
    {
        var at = path.FindIndex(cell => Board.map[cell]!.isSuper);
        if (at < 0) return 0;

        var color = ColorOf(path);
        if (color == 0 || battle.Heroes.getHeroSkillByAttr(color).Skill is not { } skill) return 0;

        var worth = SkillBall;
        var centre = path[^1];
        foreach (var cell in LevelManager.Cells)
        {
            var isLent = Board.map[path[at]]!.isSuperSpecial && Board.map[cell]?.baseColor == color;
            if (path.Contains(cell) || !(isLent || Reaches(skill, LevelManager.Column(cell) - LevelManager.Column(centre), LevelManager.Row(cell) - LevelManager.Row(centre)))) continue;

            hits[cell]++;
            worth += taking[cell];
            if (Board.map[cell] is { isFuSu: true } && IsWanted("huifu")) worth += Wanted;
        }

        return worth;
    }

    private static bool Reaches(Skill skill, int x, int y)
    {
        if (skill.Blast is not { } blast) return false;

        (x, y) = (Math.Abs(x), Math.Abs(y));
        return (blast.HasRow && y == 0 && x <= blast.Reach) || (blast.HasColumn && x == 0 && y <= blast.Reach) || blast.Shape switch
        {
            BlastShape.Diagonal => x == y && x <= blast.Reach,
            // A plus, then a square, then wider.
            BlastShape.Spread => (x * x) + (y * y) <= blast.Reach + (blast.Reach > 2 ? 1 : 0),
            _ => false,
        };
    }

    /// <summary>Cakes that 穆穆 eats on its way, and how much nearer the next one is.</summary>
    private double Walked(List<int> path)
    {
        var at = path.IndexOf(Eater);
        if (Eater == 0 || at < 0 || at == path.Count - 1) return 0;

        var cakes = path.Skip(at).Count(cell => Board.map[cell]!.isMoveHinderTail);
        return (cakes * Cake) + (cakes > 0 ? 0 : StepToCake * (cakeWay[Eater] - cakeWay[path[^1]]));
    }
}
