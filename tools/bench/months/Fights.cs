namespace Orvane.Bench;

/// <summary>How the first battle on a level went, and how strong the goddess and her average knight were.</summary>
internal sealed record FirstTry(bool IsWon, double Goddess, double Knights);

/// <summary>Her battles, fought on the real board by the simulated battle player, and reported as the client does it.</summary>
internal sealed class Fights(Life life, BattleTables tables, Random dice)
{
    private const int TriesADay = 5;
    private const int TowerPrice = 4;
    private const int GoddessInTower = 135;

    // Once all levels are won she repeats one a visit for what it brings. It is fought once, and ends alike as long as stamina lasts.
    private Outcome? repeated;

    /// <summary>By level.</summary>
    public Dictionary<int, FirstTry> FirstTries { get; } = [];

    public bool HasWonAll => life.Player.MaxBattleLevel >= tables.LevelCount;

    /// <summary>Who strikes: the goddess, and of each other element the strongest.</summary>
    public IEnumerable<KnightProperty> Party => life.Knights.Where(one => Element(one) > 1).GroupBy(Element).Select(static group => group.MaxBy(static one => one.Attack)!);

    public void Begin() => repeated = null;

    /// <returns>Whether there was stamina for it.</returns>
    public bool Next()
    {
        var level = !HasWonAll ? life.Player.MaxBattleLevel + 1 : repeated?.Level ?? LeastStars();
        if (life.Player.Power < int.Parse(tables.Level(level).Cost_strength!)) return false;

        var key = life.Open(life.Ask<BattleRP>(new BattleRQ { Type = BattleRQ.Start, BattleCode = $"{level}" })!.Result);
        var outcome = repeated ?? Play(level, Seats(life.Player.Attack, Party), isTower: false);
        if (HasWonAll) repeated = outcome;
        if (!FirstTries.ContainsKey(level)) FirstTries[level] = new FirstTry(outcome.IsWon, life.Player.Attack, Party.Select(static one => one.Attack).DefaultIfEmpty().Average());
        foreach (var goal in outcome.Goals) life.Do(new BattleRQ { Type = BattleRQ.GoalReached, BattleCode = key.Code, BattleData = key.Encipher(goal) });
        life.Do(new BattleRQ { Type = BattleRQ.Result, BattleCode = key.Code, BattleData = key.Encipher(outcome.Report(key.Code)) });
        return true;
    }

    public void ClimbTower()
    {
        for (var tries = 0; tries < TriesADay && life.Player.Power >= TowerPrice; tries++)
        {
            var tower = life.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load })!;
            if (tower.AllOk == 1) return;

            var level = int.Parse(tower.Level!.Split(',')[tower.StartLevel]);
            var key = life.Open(life.Ask<ActivityLevelBattleRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Start, BattleCode = $"{level}" })!.Result);
            var outcome = Play(level, Seats(GoddessInTower, tower.Knights!), isTower: true);
            foreach (var goal in outcome.Goals) life.Do(new ActivityBattleRQ { Type = ActivityBattleRQ.GoalReached, BattleCode = key.Code, BattleData = key.Encipher(goal) });
            life.Do(new ActivityBattleRQ { Type = ActivityBattleRQ.Result, BattleCode = key.Code, BattleData = key.Encipher(outcome.Report(key.Code)) });
        }
    }

    /// <summary>The stars of a chapter bring rewards.</summary>
    private int LeastStars() => life.Adventure.Levels.OrderBy(static level => level.Value.Star).ThenBy(_ => dice.Next()).First().Key;

    private int Element(KnightProperty knight) => life.Tables.Knight(knight.Code).Diagrams_type;

    private Fighter?[] Seats(int goddess, IEnumerable<KnightProperty> knights)
    {
        var seats = new Fighter?[5];
        seats[0] = Fighter.Of(tables, life.Player.SkinCode!, life.Player.BreakCount, goddess);
        foreach (var knight in knights) seats[Element(knight) - 1] = Fighter.Of(tables, knight.SkinCode!, knight.AwakenLevel, knight.Attack);
        return seats;
    }

    private Outcome Play(int level, Fighter?[] seats, bool isTower)
    {
        var battle = new Battle(tables, level, seats, dice.Next(), new UnseenBattle(), isTower);
        var isWon = new BoardPlayer(battle, dice).Play(isGood: true);
        return new Outcome(battle, level, isWon);
    }

    private sealed record Outcome(Battle Battle, int Level, bool IsWon)
    {
        public IEnumerable<string> Goals => Battle.Rules.Goals.Where(goal => goal.IsReported && Battle.Target.targetDic.GetValueOrDefault(goal.Kind) <= 0).Select(static goal => goal.Entry);

        public string Report(string code) => BattleResult.Write(code, IsWon, Battle.Statistic, 0, Battle.Score.starCount, "", Battle.Score.score);
    }
}
