using MessagePack;

/// <summary>The date board. Each type has an answer of its own.</summary>
[MessagePackObject]
public sealed class AppointmentRQ() : Request(MsgCode.APPOINTMENT_RQ)
{
    public const int Board = 1;
    public const int Move = 2;
    public const int Refill = 3;
    public const int GiveGift = 4;

    public const int Stay = 0; // free, and changes nothing: tells how he stands, and what a shop offers that he has not left yet
    public const int ByRoll = 1;
    public const int ByMagicDice = 2;
    public const int ByCrystals = 3;

    [Key(5)] public int Type { get; set; }
    [Key(6)] public int MoveType { get; set; }
    [Key(7)] public int To { get; set; } // steps, where the player chooses them
    [Key(8)] public string? Gift { get; set; }
}

/// <summary>The whole board.</summary>
[MessagePackObject]
public sealed class KnightAppointmentRP
{
    public const int Boxes = 32;

    /// <summary>Where he has something to say, counted from 0. What lies there is a <see cref="Fetter"/>.</summary>
    public const int FirstFetter = 6;
    public const int SecondFetter = 23;
    public const string Fetter = "Fetter";

    [Key(0)] public int CurPosition { get; set; }
    [Key(1)] public int Power { get; set; } // date energy
    [Key(2)] public string? LastPowerTime { get; set; }
    [Key(3)] public List<KnightAppointmentMapVO>? Map { get; set; }
    [Key(4)] public List<int>? Specials { get; set; } // boxes whose firefly is caught
}

/// <summary>A box of the board.</summary>
[MessagePackObject]
public sealed class KnightAppointmentMapVO
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? EventCode { get; set; }
    [Key(2)] public int IsSpecial { get; set; } // 1: a firefly
}

/// <summary>Where a move ended, and what lay there.</summary>
[MessagePackObject]
public sealed class KnightAppointmentMoveRP
{
    [Key(0)] public int CurPosition { get; set; }
    [Key(1)] public int Power { get; set; }
    [Key(2)] public string? EventCode { get; set; }
    [Key(3)] public int IntimacyLevel { get; set; }
    [Key(4)] public int IntimacyExp { get; set; }
    [Key(5)] public string? Reward { get; set; }
    [Key(6)] public int Special { get; set; } // from 1 on: intimacy has changed, too
}

/// <summary>The knight's intimacy after a present.</summary>
[MessagePackObject]
public sealed class KnightAppointmentGiftRP
{
    [Key(0)] public int IntimacyLevel { get; set; }
    [Key(1)] public int IntimacyExp { get; set; }
}
