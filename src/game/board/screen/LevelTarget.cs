/*
 * Keeps the open count of each goal, filled from the level's rules by updateMyTarget and lowered
 * as pieces are cleared or enemies fall. Counts stop at 0, and each change goes through Tell,
 * which refreshes the screen and reports a reached goal.
 */
namespace Orvane;

/// <summary>What the level asks for, and how much of it is still open.</summary>
public sealed class LevelTarget(Battle battle)
{
    /// <summary>By goal kind, in the order of the level's row.</summary>
    public Dictionary<string, int> targetDic { get; } = [];

    /// <summary>
    /// True as well while the dictionary is empty, so updateMyTarget has to run before this is
    /// asked.
    /// </summary>
    public bool isTargetCom() => targetDic.Values.All(static left => left <= 0);

    internal void updateMyTarget()
    {
        targetDic.Clear();
        foreach (var goal in battle.Rules.Goals) targetDic[goal.Kind] = goal.Count;
        // The record takes the last goal whose kind has no 'm' in it, or 0 if there is none.
        battle.Statistic.maxTarget = battle.Rules.Goals.FindLast(static goal => !goal.Kind.Contains('m'))?.Count ?? 0;
        battle.Show.Goals();
    }

    internal void updateEquTarget(Dictionary<string, int> cleared)
    {
        foreach (var (kind, count) in cleared)
        {
            if (!targetDic.TryGetValue(kind, out var before)) continue;

            // Clearing 5 with 3 open leaves 0, not −2.
            var left = targetDic[kind] = Math.Max(0, before - count);
            if (battle.Rules.curSpecialTargetTypeDic.Contains(kind)) battle.Rules.curNeedSpecailNum = Math.Min(battle.Rules.curNeedSpecailNum, left);
            battle.Statistic.curTarget = left;
            Tell(kind, left);
        }
    }

    internal void updateDisaEnemy(string enemyType)
    {
        if (!targetDic.TryGetValue(enemyType, out var before)) return;

        targetDic[enemyType] = Math.Max(0, before - 1);
        Tell(enemyType, targetDic[enemyType]);
    }

    private void Tell(string kind, int left)
    {
        battle.Show.Goals();
        // A goal already at 0 is reported again when more of its kind is cleared.
        if (left == 0 && battle.Rules.Goals.Find(goal => goal.Kind == kind) is { } goal) battle.Show.GoalReached(goal);
    }
}
