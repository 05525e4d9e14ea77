using System.Numerics;

namespace Orvane;

/// <summary>Moves, goals and points.</summary>
internal sealed partial class BattleScreen
{
    // From one found move to the next.
    private const double MoveApart = 0.15;

    // The light of earth.
    private const int Gold = 3;

    private TopInfo bar = null!;
    private int movesUnderWay;

    private void FindBar()
    {
        bar = Find<TopInfo>("myInfo");
        bar.FindParts();
        bar.StarLit = star => effects.commonEff(root.ToLocal(star.WorldPosition), "starLight");
    }

    public void Moves() => ShowMoves(isFound: false);

    public void MovesFound(HinderItem source, double after)
    {
        var place = BoardPlaces.Of(source.Cell);
        for (var i = 0; i < source.info.MovesGiven; i++)
        {
            movesUnderWay++;
            film.After(after + HinderLook.TurnTime + (i * MoveApart), () =>
            {
                effects.equFlyPotEff(place, bar.StepGOPpos, Gold);
                GM.sound.Play("YX102", repeat: true);
                film.After(EquItem.flyToHeroTime, () =>
                {
                    movesUnderWay--;
                    ShowMoves(isFound: true);
                });
            });
        }
    }

    /// <summary>The hourglass turns over, and what was in it flies to the moves.</summary>
    private void RunOut(HinderLook hourglass)
    {
        hourglass.TurnOver();
        film.After(HinderLook.TurnTime, () =>
        {
            effects.commonEff(hourglass.Node.Position, "equToSkillPot");
            PutAway(hourglass);
        });
    }

    // Moves that are on their way aren't counted yet.
    private void ShowMoves(bool isFound)
    {
        var left = battle.Steps.leftStep;
        bar.Moves(left < 0 ? left : Math.Max(left - movesUnderWay, 0), isWarning: !battle.complete, isFound);
    }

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
