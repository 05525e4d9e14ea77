namespace Orvane;

public sealed partial class EnemyManager
{
    private const int Share = 10;

    /// <summary>Obstacles that give it strength as soon as it has taken the blow.</summary>
    internal List<HinderItem> healers { get; } = [];

    /// <summary>Each of them gives it back a tenth of the health that it has left.</summary>
    internal void bloodBack()
    {
        if (healers.Count == 0 || battle.IsHeld(Holds.Blow)) return;

        if (!dead)
        {
            curHp = Math.Min(totalHp, curHp + (healers.Count * (curHp / Share)));
            healers.ForEach(battle.Show.EnemyHeals);
        }

        healers.Clear();
    }
}
