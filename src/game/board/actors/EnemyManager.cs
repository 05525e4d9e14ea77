namespace Orvane;

/// <summary>
/// The enemy above the board, and those who come after it. Hurt, it gathers power turn by turn; with enough of it, it acts on the board.
/// </summary>
public sealed partial class EnemyManager(Battle battle)
{
    private const double Soon = 0.02;
    private const double BarTime = 1;
    private const double NextAfter = 0.6;

    private readonly Queue<string> curEnemys = new();
    private Action<bool>? skillComplete;
    private BattleClock.Step? settling;
    private bool hasGetHurt;
    private bool extraComplete;

    /// <summary>None before the first and after the last.</summary>
    public RuleConf_enemy? enemy { get; private set; }

    public int totalHp { get; private set; }

    /// <summary>Below 0: what the next one begins with less.</summary>
    public int curHp { get; private set; }

    public int curPower { get; private set; }

    public RuleConf_enemy_skill? skill { get; private set; }

    public bool dead { get; private set; } = true;

    /// <summary>The colour that does nothing to it; 0: none.</summary>
    public int Immune => dead ? 0 : PieceKind.Number(enemy?.Immuneattr, 0);

    private string enemyType => enemy?.Enemy_type ?? "";

    private int usePower => PieceKind.Number(skill?.Cost_power, 0);

    public void resetEnemy()
    {
        Clear();
        foreach (var id in battle.Rules.Waves) curEnemys.Enqueue(id);
        setEnemy(carried: 0);
    }

    internal void Clear()
    {
        curEnemys.Clear();
        settling?.Cancel();
        (enemy, skill, dead) = (null, null, true);
        hasGetHurt = extraComplete = false;
        skillComplete = null;
        battle.Show.EnemyGone();
    }

    /// <summary>It waits for the blow of this link, and for the board after it. What the last one did doesn't count any more.</summary>
    internal void LinkBegins() => hasGetHurt = extraComplete = false;

    /// <summary>The knights' blow.</summary>
    internal void getHurt(int hurtPoint, double delay)
    {
        hasGetHurt = true;
        if (dead)
        {
            // While one falls, the next is on the way and ends the turn.
            if (enemy is null) battle.Clock.After(delay + 0.1, battle.EnemyIsDone);
            return;
        }

        curHp -= hurtPoint;
        dead = curHp < 1;
        battle.Show.EnemyHurt();
        // It falls when its bar has run empty. Otherwise nobody waits for the bar.
        Settle(dead ? BarTime : Soon);
    }

    /// <summary>The board has reached the enemy's step.</summary>
    internal void dealSkill(Action<bool> done)
    {
        skillComplete = done;
        extraComplete = true;
        if (!dead && !battle.enemySkillExcute) dealSkillOn();
        else Answer(false);
    }

    private void setEnemy(int carried)
    {
        if (!curEnemys.TryDequeue(out var id) || !battle.Tables.Enemies.TryGetValue(id, out var row))
        {
            (enemy, dead) = (null, true);
            battle.EnemyIsDone();
            return;
        }

        enemy = row;
        totalHp = Math.Max(1, PieceKind.Number(row.Hp, 1));
        curHp = totalHp + carried;
        dead = curHp < 1;
        curPower = 0;
        skill = battle.Tables.EnemySkills.GetValueOrDefault(row.Skill_id ?? "");
        battle.Show.EnemyEnters();
        // What the last one's end has cost it is seen first.
        Settle(carried < 0 ? BarTime : Soon);
    }

    private void Settle(double seconds)
    {
        settling?.Cancel();
        settling = battle.Clock.After(seconds, Settled);
    }

    private void Settled()
    {
        if (curHp < 1)
        {
            Die();
            return;
        }

        dealSkillOn();
        battle.Show.EnemySettled();
        battle.EnemyIsDone();
    }

    private void Die()
    {
        dead = true;
        var (type, carried) = (enemyType, curHp);
        battle.Show.EnemyDies();
        battle.EnemyDied(type);
        dealSkillOn();
        battle.Clock.After(NextAfter, () => setEnemy(carried));
    }

    // Both must have happened, in either order: the enemy was hurt, and the board has come to its step. Whoever follows one that has fallen
    // takes them over, so that a blow always brings power.
    private void dealSkillOn()
    {
        if (!hasGetHurt || !extraComplete) return;

        if (dead || skill is null)
        {
            battle.enemySkillExcute = true;
            Answer(false);
            return;
        }

        hasGetHurt = extraComplete = false;
        curPower += PieceKind.Number(enemy!.Round_add_power, 0);
        battle.Show.EnemyPower();
        var acts = curPower / 10 == usePower / 10;
        battle.enemySkillExcute = true;
        if (acts)
        {
            curPower -= usePower;
            battle.Show.EnemyActs();
            battle.Board.setRangeEnemyEqu(skill.Hinder_id ?? "", PieceKind.Number(skill.Hinder_num, 1));
        }

        Answer(acts);
    }

    private void Answer(bool hasActed)
    {
        var waiting = skillComplete;
        skillComplete = null;
        waiting?.Invoke(hasActed);
    }
}
