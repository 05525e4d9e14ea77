namespace Orvane;

/// <summary>Why the player can't link just now. Whoever holds the board says so, and lets go of it again.</summary>
[Flags]
public enum Holds
{
    None = 0,

    /// <summary>A link is drawn, or something still follows from the last one.</summary>
    Link = 1,

    /// <summary>The knights strike, and the enemy has not taken it yet.</summary>
    Blow = 2,
    EnemySkill = 4,
    Shuffle = 8,

    /// <summary>A prop is asked for, or at work.</summary>
    Prop = 16,
    NoMoves = 32,
    GoalsMet = 64,
}
