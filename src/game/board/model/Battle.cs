namespace Orvane;

/// <summary>
/// One battle: the board, who fights, what is asked for and what has been reached. All chance comes from its one seed, all time from its
/// clock, so that the same links always lead to the same end.
/// </summary>
public sealed class Battle
{
    private const double ScoreTime = 0.4;

    private int tempHurtPoint;
    private int blowsUnderWay;

    public Battle(BattleTables tables, int level, IReadOnlyList<Fighter?> fighters, int seed, IBattleShow show, bool isTower = false)
    {
        Tables = tables;
        Show = show;
        IsTower = isTower;
        Dice = new Random(seed);
        Rules = new LevelRules(tables, level, isTower);
        Board = new LevelManager(this);
        Heroes = new HeroManager(this);
        Enemies = new EnemyManager(this);
        Target = new LevelTarget(this);
        Steps = new StepCount(this);
        Score = new CalScore(this);
        Props = new UseProp(this);
        Heroes.Seat(fighters);
    }

    public BattleTables Tables { get; }

    public LevelRules Rules { get; }

    public IBattleShow Show { get; }

    public BattleGuide Guide { get; init; } = new();

    public BattleClock Clock { get; } = new();

    public bool IsTower { get; }

    public LevelManager Board { get; }

    public HeroManager Heroes { get; }

    public EnemyManager Enemies { get; }

    public LevelTarget Target { get; }

    public StepCount Steps { get; }

    public CalScore Score { get; }

    public UseProp Props { get; }

    public Statistic Statistic { get; } = new();

    /// <summary>All reasons why the player can't link; none when she can.</summary>
    public Holds Held { get; private set; }

    /// <summary>All goals are met.</summary>
    public bool complete => IsHeld(Holds.GoalsMet);

    /// <summary>The enemy has had its turn.</summary>
    public bool enemySkillExcute { get; internal set; } = true;

    public bool IsWon { get; private set; }

    internal Random Dice { get; }

    public bool IsHeld(Holds reason) => (Held & reason) != 0;

    /// <summary>Lays out the board. The enemy comes when the player has read the goals.</summary>
    public void Begin()
    {
        Held = Holds.None;
        Target.updateMyTarget();
        Steps.setInfo(Rules.MaxStep);
        Score.Clear();
        Props.Clear();
        Board.initMap();
    }

    public void GiveUp()
    {
        Statistic.giveUp = "1";
        Clock.Clear();
    }

    /// <summary>Moves that were bought.</summary>
    public void addStep(int step) => Steps.addStep(step);

    internal void Hold(Holds reason) => Held |= reason;

    internal void Release(Holds reason) => Held &= ~reason;

    internal void LinkBegins()
    {
        Hold(Holds.Link | Holds.Blow);
        Enemies.LinkBegins();
        enemySkillExcute = false;
    }

    /// <summary>Nothing follows from the last link any more.</summary>
    internal void LinkIsOver()
    {
        Release(Holds.Link);
        checkPkWin();
    }

    internal void updateLevelTarget(Dictionary<string, int> cleared)
    {
        Target.updateEquTarget(cleared);
        CheckGoals();
    }

    internal void EnemyDied(string type)
    {
        Target.updateDisaEnemy(type);
        Statistic.killEnemy++;
        CheckGoals();
    }

    internal void EnemyIsDone()
    {
        // A knight who strikes twice may win the battle with the second blow.
        if (blowsUnderWay > 0) return;

        Release(Holds.Blow);
        Enemies.bloodBack();
        Show.BlowIsOver();
        CheckGoals();
        checkPkWin();
    }

    /// <summary>Works out what the link would do to the enemy. The same comes true when the blow lands.</summary>
    /// <param name="order">The link's colours, as they came.</param>
    internal void flushEnemyTempHurt(IReadOnlyList<int> colors, IReadOnlyList<int> order, int linkNum)
    {
        tempHurtPoint = 0;
        var color = 0;
        foreach (var one in order)
        {
            color = one;
            // Of a link of two colours the last one counts that can hurt.
            if (Enemies.Immune != one) tempHurtPoint = Heroes.attck(colors[one], one, Grades.getHurtEnemyPercent(linkNum));
        }

        // Skill balls alone threaten nobody.
        if (color == 0 && linkNum > 0) return;

        // They stand under 0.
        if (color > 0 && colors[0] > 0) tempHurtPoint += (colors[0] == 9 ? 40 : 8) * Heroes.curHeroAtt(color);
        Show.Threat(tempHurtPoint, color, linkNum);
    }

    /// <summary>The knight strikes.</summary>
    internal void killEnemyAnimaEff(int count)
    {
        var (color, points) = (Board.targetEquType, tempHurtPoint);
        var (attackTime, flight) = Enemies.dead ? (0, 0) : (Heroes.attackAnimation(), HeroManager.HitTime(color, count));
        if (Enemies.dead) Heroes.backToStandBy();
        Hold(Holds.Blow);
        blowsUnderWay++;
        // A great blow follows the strike. A small one bursts with it, so that short links keep nobody waiting.
        var start = Grades.LinkCountGrade2(count) ? attackTime : Math.Max(0, attackTime - flight);
        Clock.After(start, () =>
        {
            if (!Enemies.dead) Show.Blow(color, count);
        });
        Clock.After(start + flight, () =>
        {
            blowsUnderWay--;
            Enemies.getHurt(points, attackTime);
        });
    }

    private void CheckGoals()
    {
        if (Target.isTargetCom()) Hold(Holds.GoalsMet);
        else Release(Holds.GoalsMet);
    }

    /// <summary>Asks how the battle stands, once board and enemy are done.</summary>
    private void checkPkWin()
    {
        if (IsHeld(Holds.Link | Holds.Blow) || IsWon) return;

        Show.Score(ScoreTime);
        if (complete)
        {
            if (Board.Finale()) return;

            // The last points are read before the victory lies over them.
            Hold(Holds.Link);
            Clock.After(ScoreTime + 0.1, () =>
            {
                IsWon = true;
                Show.StopHint();
                Show.Won();
            });
        }
        else if (IsHeld(Holds.NoMoves))
        {
            Show.OutOfMoves();
        }
    }
}
