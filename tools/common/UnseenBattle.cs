/*
 * Answers the calls of IBattleShow with empty methods, so a battle can run its rules without
 * drawing or waiting for anything. It keeps no state and asks for no order of calls. As the
 * methods are virtual, a subclass overrides the few it wants to observe and inherits silence for
 * the rest. A member added to the interface without a body of its own needs an empty one here,
 * too.
 */
namespace Orvane;

/// <summary>Shows nothing, for battles that nobody watches. Who watches one thing overrides that.</summary>
public class UnseenBattle : IBattleShow
{
    // ---- the board
    public virtual void Place(EquItem element) { }
    /// <summary>
    /// An overload of its own: whoever overrides Place for EquItem does not hear of obstacles. The
    /// same goes for the two forms of Vanish.
    /// </summary>
    public virtual void Place(HinderItem obstacle) { }
    public virtual void Change(EquItem element) { }
    /// <summary>
    /// The delay is only handed over. Nothing here waits for it, so an override is called at once
    /// and must reckon with the time itself.
    /// </summary>
    public virtual void Shine(EquItem element, double after) { }
    public virtual void Shuffled(EquItem element) { }
    public virtual void Fall(EquItem element, double seconds, bool isSide) { }
    public virtual void Wobble(EquItem element, bool sound) { }
    public virtual void Vanish(EquItem element, double after) { }
    public virtual void Vanish(HinderItem obstacle, double after) { }
    public virtual void Leave(EquItem element, double after, int hero) { }
    public virtual void Collect(EquItem element) { }
    public virtual void Trigger(EquItem element, double after) { }
    public virtual void Hit(HinderItem obstacle, double after) { }
    /// <summary>
    /// riding may be null, so an override has to check it before use.
    /// </summary>
    public virtual void FlyToGoal(HinderItem obstacle, EquItem? riding) { }
    /// <summary>
    /// The list is read-only for the receiver, which does not stop its owner from changing it. An
    /// override that keeps the path for later should copy it.
    /// </summary>
    public virtual void Walk(EquItem eater, IReadOnlyList<int> path, int tail, int color) { }
    public virtual void Jump(HinderItem monster) { }
    public virtual void Grow(HinderItem flower, HinderItem mother, EquItem covered) { }
    public virtual void Drop(HinderItem obstacle, double flight, bool isStone) { }
    public virtual void Planted(EquItem element) { }
    public virtual void Counted(EquItem element) { }
    public virtual void NewSkillBall(EquItem ball) { }
    public virtual void Points(int cell, int points) { }

    // ---- the link
    public virtual void Joined(EquItem element, EquItem? before, int direction) { }
    public virtual void SteppedBack(EquItem last, EquItem end) { }
    public virtual void Unlink(EquItem element) { }
    public virtual void LinkReleased() { }
    public virtual void LinkPlayed() { }
    public virtual void LinkGone() { }
    public virtual void LineDone() { }
    public virtual void LinkOver() { }
    public virtual void Mark(ExplosionIcon icon, int cell) { }
    public virtual void Close(ExplosionIcon icon) { }
    public virtual void Preview(EquItem crystal, int left) { }
    public virtual void Hint(IReadOnlyList<int> cells) { }
    public virtual void StopHint() { }

    // ---- skills and props
    public virtual void Blast(EquItem element, Blast blast, double after) { }
    public virtual void Beams(EquItem element, IReadOnlyList<int> cells, double after) { }
    /// <summary>
    /// Colour and cell are both plain numbers, so the compiler does not notice when an override or
    /// a caller swaps them.
    /// </summary>
    public virtual void HeroToCell(int color, int cell) { }
    public virtual void SkillAgain() { }
    public virtual void MoveToBall(EquItem ball) { }
    public virtual void Hammer(int cell) { }
    public virtual void Wand(int color) { }

    // ---- knights and enemies
    public virtual void Seated() { }
    public virtual void Ready(int color) { }
    public virtual void StandBy() { }
    public virtual void Strike(int slot) { }
    public virtual void Blow(int color, int count) { }
    public virtual void NoKnight(int color) { }
    public virtual void CutIn(Fighter speaker) { }
    public virtual void EnemyEnters() { }
    public virtual void EnemyGone() { }
    public virtual void EnemyHurt() { }
    public virtual void EnemyHeals(HinderItem healer) { }
    public virtual void EnemySettled() { }
    public virtual void BlowIsOver() { }
    public virtual void EnemyDies() { }
    public virtual void EnemyPower() { }
    public virtual void EnemyActs() { }
    public virtual void EnemySkill(bool isOn) { }
    /// <summary>
    /// Three numbers in a row: points, then colour, then count, whereas Blow starts with the
    /// colour.
    /// </summary>
    public virtual void Threat(int points, int color, int count) { }

    // ---- the battle
    public virtual void Moves() { }
    public virtual void MovesFound(HinderItem source, double after) { }
    public virtual void Goals() { }
    public virtual void GoalReached(LevelRules.Goal goal) { }
    public virtual void Score(double seconds) { }
    public virtual void Bubble(string text) { }
    /// <summary>
    /// Nothing is remembered of the outcome; a subclass that wants to know it later must store it
    /// here and in OutOfMoves.
    /// </summary>
    public virtual void Won() { }
    public virtual void OutOfMoves() { }
}
