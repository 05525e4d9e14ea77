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
    }

    public override void Moves() => bar.Moves(battle.Steps.leftStep);

    public override void Goals() => bar.Goals(battle);

    public override void GoalReached(LevelRules.Goal goal)
    {
        effects.commonEff(GoalAt(battle.Rules.Goals.IndexOf(goal)), "collectFlash");
        GoalMet?.Invoke(goal);
    }

    public override void Score() => bar.Score(battle);

    /// <summary>Told once for each goal that is reached, and again at later hits.</summary>
    public Action<LevelRules.Goal>? GoalMet { get; set; }

    private Vector3 GoalAt(int index) => bar.GoalPlace(index);
}
