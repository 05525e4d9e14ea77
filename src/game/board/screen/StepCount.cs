namespace Orvane;

/// <summary>The moves that are left.</summary>
public sealed class StepCount(Battle battle)
{
    public const int Few = 5;

    /// <summary>−1: no limit.</summary>
    public int leftStep { get; set; } = -1;

    /// <summary>The last one is used up.</summary>
    public bool fail => battle.IsHeld(Holds.NoMoves);

    internal void setInfo(int step)
    {
        leftStep = step;
        battle.Release(Holds.NoMoves);
        battle.Show.Moves();
    }

    internal void reduceStep()
    {
        if (leftStep == -1) return;

        leftStep--;
        if (leftStep <= 0) battle.Hold(Holds.NoMoves);
        battle.Show.Moves();
    }

    internal void skillReduceStep()
    {
        leftStep = Math.Max(0, leftStep - 1);
        battle.Show.Moves();
    }

    /// <summary>Moves help only when there are none left; no limit stays no limit.</summary>
    internal void addStep(int step)
    {
        if (leftStep != 0) return;

        leftStep = step;
        battle.Release(Holds.NoMoves);
        battle.Statistic.isCost = "1";
        battle.Show.Moves();
    }

    /// <summary>Moves that lay on the board come on top of those that are left. Once the goals are met, nobody needs them.</summary>
    /// <param name="after">Seconds until it is seen that their obstacle breaks.</param>
    internal void Find(HinderItem source, double after)
    {
        if (leftStep == -1 || battle.complete) return;

        leftStep += source.info.MovesGiven;
        battle.Release(Holds.NoMoves);
        battle.Show.MovesFound(source, after);
    }
}
