/// <summary>What things cost and bring where no rule table says it. The game shows it, and the server goes by it.</summary>
public static class Costs
{
    // ---- in crystals

    public const int Rename = 50;
    public const int FiveMoves = 50;
    public const int TenStamina = 50;
    public const int PointOfStamina = 5;
    public const int DateStep = 65;
    public const int DateEnergy = 150;
    public const int Draw = 300;

    // ---- in yuan, and for how many days

    public const int MonthCard = 30;
    public const int MonthCardDays = 30;
    public const int WeekCard = 12;
    public const int WeekCardDays = 7;

    // ---- in something else

    public const int DrawInFriendCoins = 150;
    public const int TowerBattleInStamina = 4;

    // ---- what comes in

    public const string CardDay = "money:100;brand:10";
    public const string CardDayInFestival = "money:200;brand:20";
    public const int BrandForTower = 10;
    public const int CrystalsForTowerStars = 100;
    public const int CoinsForSending = 10;
    public const int CoinsForTaking = 5;
    public const int StaminaForTaking = 1;
}

/// <summary>How far things go, and how often they can be had.</summary>
public static class Limits
{
    /// <summary>Of the goddess and of knights, both counted from the same table.</summary>
    public const int TopLevel = 30;
    public const int TopAwakening = 3;
    public const int TopIntimacy = 4;

    public const int DateEnergy = 10;
    public const int RedPacketsADay = 3;

    /// <summary>Goods of one kind in a purchase.</summary>
    public const int BoughtAtOnce = 99;

    /// <summary>Who has passed this level may climb the tower.</summary>
    public const int LevelBeforeTower = 30;
    public const int TowerFloors = 3;
    public const int TowerStars = 3 * TowerFloors;

    /// <summary>The hour at which the tower gets new floors.</summary>
    public const int TowerHour = 6;
}

/// <summary>How long things take to come again.</summary>
public static class Waits
{
    public static readonly TimeSpan Stamina = TimeSpan.FromMinutes(8);
    public static readonly TimeSpan DateEnergy = TimeSpan.FromMinutes(45);
    public static readonly TimeSpan FreeDraw = TimeSpan.FromHours(48);
    public static readonly TimeSpan Heart = TimeSpan.FromHours(12);
    public static readonly TimeSpan RedPacket = TimeSpan.FromHours(4);
}
