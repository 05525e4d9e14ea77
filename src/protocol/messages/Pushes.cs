using MessagePack;

/// <summary>
/// The player's counters, all of them: each overwrites its namesake in <see cref="Client"/>, a zero too. A missing list leaves the old one.
/// </summary>
[MessagePackObject]
public sealed class PlayerChangedRP
{
    [Key(0)] public int Gold { get; set; }
    [Key(1)] public int FireStone { get; set; }
    [Key(2)] public int SoilStone { get; set; }
    [Key(3)] public int WindStone { get; set; }
    [Key(4)] public int WaterStone { get; set; }
    [Key(5)] public int Money { get; set; }
    [Key(6)] public int PlayerLevel { get; set; }
    [Key(7)] public int Attack { get; set; }
    [Key(8)] public int BreakCount { get; set; }
    [Key(9)] public int StarKey { get; set; }
    [Key(10)] public int MaxBattleLevel { get; set; }
    [Key(11)] public int Power { get; set; }
    [Key(12)] public int MaxPower { get; set; }
    [Key(13)] public int Brand { get; set; }
    [Key(14)] public int ItemReset { get; set; }
    [Key(15)] public int ItemHammer { get; set; }
    [Key(16)] public int ItemWand { get; set; }
    [Key(17)] public int DawnStone { get; set; }
    [Key(18)] public int FriendCoin { get; set; }
    [Key(19)] public int MagicDice { get; set; }
    [Key(20)] public List<GiftProperty>? Gifts { get; set; }
}

/// <summary>Stamina or date energy has grown back.</summary>
[MessagePackObject]
public sealed class PowerRecyleRP
{
    [Key(0)] public string? LastRecyleTime { get; set; }
    [Key(1)] public int Power { get; set; }
    [Key(2)] public int MaxPower { get; set; }
}
