namespace Orvane;

public enum EquState
{
    /// <summary>Carries an obstacle that falls with it.</summary>
    Carrier = -1,
    Free = 0,
    Linked = 1,
    Gone = 2,
}

/// <summary>An element of the board: a ball, or whatever else lies in a cell and moves.</summary>
public sealed class EquItem
{
    public const string Row_Skill = "510";
    public const string Col_Skill = "511";
    public const string Expand_Skill = "512";
    public const string Cross_Skill = "513";
    public const string DanDian_Skill = "514";
    public const string AddHurt_SKill = "515";
    public const string X_SKill = "517";
    public const string Extra_DanDian_Skill = "520";
    public const string Extra_AddHurt_Skill = "521";
    public const string Extra_ExploAgainRow_Skill = "522";
    public const string Extra_ExploAgainCol_Skill = "523";
    public const string Extra_TimesEqu_Skill = "525";
    public const string Extra_ExploAgainFF_Skill = "526";
    public const string Extra_AttAgain_SKill = "528";
    public const string Extra_SuiJi_ExploAgain_ColRow_Skill = "529";
    public const string Extra_ExploAgain_Cross_Skill = "530";
    public const string Extra_SuiJi_ExploAgain_Cross_Skill = "531";

    public const string Super_ID = "6";
    public const string Universal_ID = "7";
    public const string SuiJi_ID = "8";
    public const string SuperSuper_ID = "9";
    public const string Special_SuiJi_ID = "16";
    public const string XiangYu_SuiJi_ID = "3124";
    public const string FUT_ID = "3103";

    public const double spaceTime = 0.1;
    public const double FutOnTime = 0.7;
    public const double CutInTime = 2.5;
    public const double CollectZuiDiCengTime = 1;
    public const double SuperEquFlyToPosTime = 0.7;
    public const double JumpMosterMoveTime = 0.8;
    public const double flyToHeroTime = 0.5;
    public const double flyToTargetTime = 0.5;
    public const int JumpMonsterMoveSpcae = 8;

    /// <summary>Seconds that a crystal takes to break.</summary>
    public const double FusuFallTime = 0.8;

    /// <summary>What one blast counts on a crystal.</summary>
    public const int HitsOfABlast = 5;

    private const int Stages = 4;

    /// <summary>Column.</summary>
    public int posx { get; set; }

    /// <summary>Row; −1 is the one above the board.</summary>
    public int posy { get; set; }

    public int Cell => LevelManager.Key(posy, posx);

    public EquState state { get; set; }

    /// <summary>Empty for a carrier.</summary>
    public string equId { get; private set; } = "";

    /// <summary>A carrier: the kind of what it carries.</summary>
    public PieceKind info { get; private set; } = null!;

    public int baseColor { get; private set; } = PieceKind.NoColor;

    public string targetType { get; private set; } = "";

    /// <summary>What a knight has lent it.</summary>
    public Skill? skill { get; set; }

    public ExtraSkill? extraSkill { get; private set; }

    /// <summary>Hits that it still takes.</summary>
    public int universalUseTime { get; set; }

    /// <summary>How many balls it counts as.</summary>
    public int equNum { get; private set; } = 1;

    /// <summary>Its place in the order of removal.</summary>
    public int explosionTime { get; set; }

    /// <summary>Cell of the element before it in the link.</summary>
    public int parentCell { get; set; } = -1;

    public bool isNormal { get; private set; }

    public bool isSpecail { get; private set; }

    public bool isSuper { get; private set; }

    public bool isSuperSpecial { get; private set; }

    /// <summary>It goes into a link of any colour.</summary>
    public bool autoLinkAny { get; private set; }

    public bool isColorChangeEqu => equId.Length > 0 && info.IsColorChange;

    public bool isFruit => equId.Length > 0 && info.IsFruit;

    public bool isFuSu => equId.Length > 0 && info.IsRevive;

    public bool isMoveHinderHead => equId.Length > 0 && info.IsEater;

    public bool isMoveHinderTail => equId.Length > 0 && info.IsTail;

    public bool isColorEqu => baseColor != PieceKind.AnyColor;

    /// <summary>The one that it will go off in.</summary>
    public Blast? blast { get; set; }

    /// <summary>Cells that its single hits go to.</summary>
    public List<int> effPos { get; } = [];

    /// <summary>The fall that it is in.</summary>
    internal BattleClock.Step? Move { get; set; }

    /// <summary>It has been taken off the count of specials.</summary>
    internal bool IsBooked { get; set; }

    /// <summary>What shows it.</summary>
    public object? Look { get; set; }

    public bool enemySkillCondition => (isNormal || isColorChangeEqu) && equNum == 1;

    public bool skillEquCondition => isNormal && equNum == 1;

    public bool flowerGrowCondition => isNormal || isColorChangeEqu;

    public bool sortMapCondition => isNormal || isSpecail || isColorChangeEqu || isSuper || isSuperSpecial;

    /// <summary>Which of its four looks a crystal shows after so many hits.</summary>
    public int FusuStage(int left)
    {
        if (left <= 0) return Stages;

        var step = Math.Max(1, info.Blood / Stages);
        return Math.Clamp((info.Blood - left) / step, 1, Stages);
    }

    /// <summary>Makes the element something else.</summary>
    /// <param name="useTime">Hits that it takes.</param>
    public void setInfo(PieceKind kind, int useTime = 1)
    {
        info = kind;
        equId = kind.Code;
        baseColor = kind.Color;
        targetType = kind.Target;
        isNormal = kind.Id is >= 1 and <= 5;
        isSpecail = kind.Id is >= 10 and <= 15;
        isSuperSpecial = equId == SuperSuper_ID;
        isSuper = isSuperSpecial || equId == Super_ID;
        autoLinkAny = isSuper || kind.IsEater || equId == Universal_ID;
        universalUseTime = kind.IsRevive ? Math.Max(kind.Blood, 1) : useTime;
        (skill, extraSkill) = (null, null);
    }

    /// <summary>Makes the element the carrier of an obstacle.</summary>
    public void Carry(PieceKind obstacle)
    {
        info = obstacle;
        equId = targetType = "";
        (skill, extraSkill) = (null, null);
        baseColor = PieceKind.NoColor;
        isNormal = isSpecail = isSuper = isSuperSpecial = autoLinkAny = false;
        universalUseTime = 1;
        equNum = 1;
        state = EquState.Carrier;
    }

    public void addEquNum(int num)
    {
        if (!isFuSu) equNum += num;
    }

    /// <summary>Takes hits. A blast counts five times on a crystal.</summary>
    public void useTimeDeal(int hurtNum, bool isexplosion)
    {
        universalUseTime -= isexplosion ? hurtNum * (isFuSu ? HitsOfABlast : 1) : isFuSu ? hurtNum : 1;
        if (isFuSu) universalUseTime = Math.Max(0, universalUseTime);
    }

    public void setSkillInfo(Skill? lent, ExtraSkill? extra = null)
    {
        (skill, extraSkill) = (lent, extra);
        if (lent is null) effPos.Clear();
    }

    /// <summary>Leaves the link.</summary>
    public void cancelLink()
    {
        if (state == EquState.Linked) state = EquState.Free;
        explosionTime = 0;
        setSkillInfo(null);
        blast = null;
    }

    public override string ToString() => $"{equId}@{posy}{posx}";
}
