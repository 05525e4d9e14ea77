using Orvane.Engine;

namespace Orvane;

/// <summary>Knows which level is played.</summary>
public sealed partial class PkProxy() : Proxy(NAME)
{
    public const string NAME = "PkProxy";

    // All that must not outlive an account, in one object: nothing can be forgotten at logout.
    private static readonly PerRun<Battle> battle = new(() => new Battle());

    public static int curLevel { get => battle.Value.Level; set => battle.Value.Level = value; }

    public static int lastLv { get => battle.Value.LastLevel; set => battle.Value.LastLevel = value; }

    public static bool isOnPassLv { get => battle.Value.IsPassed; set => battle.Value.IsPassed = value; }

    /// <summary>The highest level that the player has won.</summary>
    public static int MaxLevel => GameManager.GetPlayerData()?.MaxBattleLevel ?? 0;

    public static void Clear() => battle.Value = new Battle();

    private sealed class Battle
    {
        public int Level;
        public int LastLevel;
        public bool IsPassed;
    }
}
