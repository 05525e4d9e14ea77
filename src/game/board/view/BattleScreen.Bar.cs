using System.Numerics;

namespace Orvane;

/// <summary>Moves, goals and points.</summary>
internal sealed partial class BattleScreen
{
    private TopInfo bar = null!;

    private void FindBar()
    {
        bar = Find<TopInfo>("myInfo");
        bar.FindParts();
        bar.StarLit = star => effects.commonEff(root.ToLocal(star.WorldPosition), "starLight");
    }

    public void Moves() => bar.Moves(battle.Steps.leftStep, isWarning: !battle.complete);

    public void Goals()
    {
        foreach (var nearer in bar.Goals(battle)) effects.commonEff(GoalAt(nearer), "collectFlash");
    }

    public void GoalReached(LevelRules.Goal goal)
    {
        bar.Tick(battle.Rules.Goals.IndexOf(goal));
        GoalMet?.Invoke(goal);
    }

    public void Score(double seconds) => bar.Score(battle.Score.score, (float)seconds);

    /// <summary>Told once for each goal that is reached, and again at later hits.</summary>
    public Action<LevelRules.Goal>? GoalMet { get; set; }

    private Vector3 GoalAt(int index) => bar.GoalPlace(index);
}
