namespace Orvane;

/// <summary>The layers of the board. An element has none of them.</summary>
public enum Layer { Element = 0, RowWall = 1, ColumnWall = 2, Block = 4, Mask = 5, Ground = 6, Bottom = 7 }

/// <summary>Kinds that exist once in each colour.</summary>
public enum Family { None, Ball, Special, Lamp, Changing, Cake, Stone }

/// <summary>A row of the table of elements and obstacles, read once.</summary>
public sealed class PieceKind
{
    /// <summary>An element that never links by its colour.</summary>
    public const int NoColor = -1;

    /// <summary>An element that goes with any colour.</summary>
    public const int AnyColor = 0;

    private const string AddsMoves = "3001";
    private const string ChangesColor = "3004";
    private const string Water = "3122";
    private const string BreaksLikeStone = "shihua2";

    public PieceKind(RuleConf_hinder row)
    {
        Row = row;
        Code = row.Code ?? "";
        Target = row.Target_type ?? "";
        Sprites = (row.Sprite_name ?? "").Split(';');
        Layer = Code == Water ? Layer.Block : (Layer)Number(row.Type, 0);
        Color = int.TryParse(row.Color, out var color) && color is >= 0 and <= 5 ? color : NoColor;
        Blood = Number(row.Blood, 0);
        Id = Number(row.Code, 0);
        MovesGiven = row.Skill_id == AddsMoves ? Number(row.Effect, 0) : 0;
        Relive = row.Relive_id ?? "";
        Melts = row.Skill_id == HinderItem.REDUCE_BLOOD_SKILLID;
        HealsEnemy = row.Skill_id == HinderItem.ADD_ENEMYBLOOD_SKILLID;
        IsFixed = row.Can_fall == "0";
        Rides = row.Can_fall == "1";
        IsCollected = row.Can_collect == "1";
        IsClosed = row.Can_link != "1";
        NeverStarts = row.Can_link == "0";
        IsColorChange = row.Skill_id == ChangesColor;
        IsFruit = Target == "guoshi";
        IsRevive = Target == "huifu";
        IsEater = row.Clear_type == "6";
        IsTail = row.Clear_type == "7";
        IsRune = Layer == Layer.Ground && row.Clear_type == "8";
        ClearsBySelf = row.Clear_type == "1";
        ClearsBySide = row.Clear_type == "2";
        Family = row.Effect == BreaksLikeStone ? Family.Stone
            : Color is < 1 or > 5 ? Family.None
            : Id is >= 1 and <= 5 ? Family.Ball
            : Target == "teshu" ? Family.Special
            : IsFruit ? Family.Lamp
            : IsColorChange ? Family.Changing
            : IsTail ? Family.Cake
            : Family.None;
        if (Layer != Layer.Bottom || (row.Sprite_name ?? "").Split('x') is not [var columns, var rows]) return;

        Columns = Number(columns, 1);
        Rows = Number(rows, 1);
    }

    public RuleConf_hinder Row { get; }

    public string Code { get; }

    /// <summary>The code as a number.</summary>
    public int Id { get; }

    public Family Family { get; }

    /// <summary>The goal that it counts for.</summary>
    public string Target { get; }

    /// <summary>Stages of damage, or variants of the look.</summary>
    public string[] Sprites { get; }

    public Layer Layer { get; }

    public int Color { get; }

    /// <summary>Hits until it is gone; 0: never.</summary>
    public int Blood { get; }

    /// <summary>Given when it is cleared.</summary>
    public int MovesGiven { get; }

    /// <summary>Code of the obstacle that it becomes instead of leaving; "0": none. That one's hits include those that this one has taken.</summary>
    public string Relive { get; }

    /// <summary>It loses a hit with every link.</summary>
    public bool Melts { get; }

    public bool HealsEnemy { get; }

    /// <summary>It never falls; a mask: it holds what lies under it.</summary>
    public bool IsFixed { get; }

    /// <summary>An obstacle that rides on an element and falls with it.</summary>
    public bool Rides { get; }

    /// <summary>It leaves the board on the bottom row.</summary>
    public bool IsCollected { get; }

    /// <summary>A mask: what lies under it can't be linked.</summary>
    public bool IsClosed { get; }

    public bool NeverStarts { get; }

    public bool IsColorChange { get; }

    /// <summary>A lamp: it changes its colour instead of leaving.</summary>
    public bool IsFruit { get; }

    /// <summary>A crystal that takes many hits.</summary>
    public bool IsRevive { get; }

    public bool IsEater { get; }

    /// <summary>What the eater is after.</summary>
    public bool IsTail { get; }

    public bool IsRune { get; }

    public bool ClearsBySelf { get; }

    public bool ClearsBySide { get; }

    /// <summary>Cells that a bottom picture covers, to the right and down.</summary>
    public int Columns { get; } = 1;

    public int Rows { get; } = 1;

    internal static int Number(string? text, int otherwise) => int.TryParse(text, out var number) ? number : otherwise;
}
