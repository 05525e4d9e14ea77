namespace Orvane;

/// <summary>An obstacle: a piece of one of the layers around the elements.</summary>
public sealed class HinderItem(PieceKind kind)
{
    public const string POISIONFLOWER_ID = "3121";
    public const string JUMP_MONSTER_ID = "3205";

    /// <summary>Skill of an obstacle that loses a hit with every link.</summary>
    public const string REDUCE_BLOOD_SKILLID = "3006";

    /// <summary>Skill of an obstacle that heals the enemy with every link.</summary>
    public const string ADD_ENEMYBLOOD_SKILLID = "3007";

    private const string Nothing = "9999";

    public PieceKind info { get; private set; } = kind;

    public int posx { get; set; }

    public int posy { get; set; }

    public int Cell => LevelManager.Key(posy, posx);

    /// <summary>Hits that it takes.</summary>
    public int hp => info.Blood;

    public int getAttack { get; private set; }

    public bool dead { get; private set; }

    public bool isJumpMonster => info.Code == JUMP_MONSTER_ID;

    /// <summary>What shows it.</summary>
    public object? Look { get; set; }

    /// <summary>What lies under a mask may be linked; so may what lies under none.</summary>
    public static bool canMaskLink(HinderItem? mask) => mask is null || !mask.info.IsClosed;

    /// <summary>What lies under a mask may fall; so may what lies under none.</summary>
    public static bool stepMaskDown(HinderItem? mask) => mask is null || !mask.info.IsFixed;

    public static bool IsNothing(string code) => code.Length == 0 || code is "0" or Nothing;

    /// <returns>Whether the hits can be seen.</returns>
    public bool setAttck(int attakNum)
    {
        getAttack += attakNum;
        if (hp == 0) return false;

        dead |= getAttack >= hp;
        return true;
    }

    /// <summary>It becomes another obstacle. The hits that it has taken stay counted, and may be enough for both.</summary>
    internal void setRelive(PieceKind next) => (info, dead) = (next, next.Blood > 0 && getAttack >= next.Blood);

    /// <summary>It is whole again.</summary>
    internal void springReset() => getAttack = 0;
}
