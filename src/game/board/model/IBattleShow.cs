namespace Orvane;

/// <summary>
/// What a battle lets be seen. The rules tell it what happens and when; it decides nothing, and nothing that it is told may get lost.
/// </summary>
public interface IBattleShow
{
    // ---- the board
    void Place(EquItem element);
    void Place(HinderItem obstacle);

    /// <summary>It is something else now.</summary>
    void Change(EquItem element);

    /// <summary>It changes its colour for all to see.</summary>
    void Shine(EquItem element, double after);
    void Shuffled(EquItem element);
    void Fall(EquItem element, double seconds, bool isSide);

    /// <summary>It can't fall any further.</summary>
    void Wobble(EquItem element, bool sound);
    void Vanish(EquItem element, double after);
    void Vanish(HinderItem obstacle, double after);

    /// <param name="hero">Slot that it flies to; 0: it bursts where it is.</param>
    void Leave(EquItem element, double after, int hero);

    /// <summary>It has reached the bottom.</summary>
    void Collect(EquItem element);

    /// <summary>A crystal stays.</summary>
    void Trigger(EquItem element, double after);
    void Hit(HinderItem obstacle, double after);
    void FlyToGoal(HinderItem obstacle, EquItem? riding);
    void Walk(EquItem eater, IReadOnlyList<int> path, int tail, int color);
    void Jump(HinderItem monster);

    /// <param name="mother">The flower that it comes from.</param>
    /// <param name="covered">It has to make room.</param>
    void Grow(HinderItem flower, HinderItem mother, EquItem covered);
    void Drop(HinderItem obstacle, double flight, bool isStone);
    void Planted(EquItem element);
    void Counted(EquItem element);
    void NewSkillBall(EquItem ball);
    void Points(int cell, int points);

    // ---- the link
    void Joined(EquItem element, EquItem? before, int direction);
    void SteppedBack(EquItem last, EquItem end);
    void Unlink(EquItem element);
    void LinkReleased();

    /// <summary>It counts: the move is made.</summary>
    void LinkPlayed();
    void LinkGone();

    /// <summary>What was linked is taken off, and the move is used up.</summary>
    void LineDone();

    /// <summary>Everything that a link did is over; the board falls.</summary>
    void LinkOver();
    void Mark(ExplosionIcon icon, int cell);
    void Close(ExplosionIcon icon);
    void Preview(EquItem crystal, int left);
    void Hint(IReadOnlyList<int> cells);
    void StopHint();

    // ---- skills and props
    void Blast(EquItem element, Blast blast, double after);
    void Beams(EquItem element, IReadOnlyList<int> cells, double after);
    void HeroToCell(int color, int cell);
    void SkillAgain();
    void MoveToBall(EquItem ball);
    void Hammer(int cell);
    void Wand(int color);

    // ---- knights and enemies
    void Seated();
    void Ready(int color);
    void StandBy();
    void Strike(int slot);

    /// <summary>The blow sets out; it hits when the enemy is told to be hurt.</summary>
    void Blow(int color, int count);
    void NoKnight(int color);
    void CutIn(Fighter speaker);
    void EnemyEnters();
    void EnemyGone();
    void EnemyHurt();
    void EnemyHeals(HinderItem healer);

    /// <summary>It has taken the blow, or come in, and stands.</summary>
    void EnemySettled();

    /// <summary>The blow is over, whether or not it met anybody.</summary>
    void BlowIsOver();
    void EnemyDies();
    void EnemyPower();
    void EnemyActs();
    void EnemySkill(bool isOn);

    /// <param name="points">What the link would do.</param>
    void Threat(int points, int color, int count);

    // ---- the battle
    void Moves();

    /// <summary>An obstacle held some, and lets them go.</summary>
    void MovesFound(HinderItem source, double after);
    void Goals();
    void GoalReached(LevelRules.Goal goal);
    /// <param name="seconds">So long the points run up.</param>
    void Score(double seconds);
    void Bubble(string text);
    void Won();
    void OutOfMoves();
}
