using MessagePack;

/// <summary>Everything the activity centre asks for.</summary>
[MessagePackObject]
public sealed class ActivityRQ() : Request(MsgCode.ACTIVITY_RQ)
{
    public const int Running = 1; // a list of texts
    public const int State = 2; // ActivityInfoRP
    public const int FirstPayment = 3; // this and the other rewards: ActivityRewardRP
    public const int PaymentStep = 4; // Args: its amount
    public const int LoginDay = 5;
    public const int SignIn = 6; // Args: the day
    public const int GiftCode = 7; // Args: the code
    public const int UpdateState = 8; // one text
    public const int UpdateReward = 9;
    public const int Points = 10; // a list of texts
    public const int PointsReward = 11; // Args: its mark
    public const int RedPacketState = 12; // one text
    public const int OpenRedPacket = 13; // one text

    [Key(5)] public int Type { get; set; }
    [Key(6)] public string? Args { get; set; }
}

/// <summary>How far the player has come in payments, logins and sign-ins.</summary>
[MessagePackObject]
public sealed class ActivityInfoRP
{
    [Key(0)] public int FirstPayStatus { get; set; } // 1: taken
    [Key(1)] public List<int>? SumPays { get; set; } // the sum paid, then the steps taken
    [Key(2)] public ActivityContinueLoginVO? ContinueLoginGets { get; set; }
    [Key(3)] public ActivityMonthSignInfoVO? MonthSigns { get; set; }
}

/// <summary>The seven-day login.</summary>
[MessagePackObject]
public sealed class ActivityContinueLoginVO
{
    [Key(0)] public List<int>? List { get; set; } // days taken
    [Key(1)] public int TodayGetReward { get; set; } // 0: today's is waiting
}

/// <summary>The monthly sign-in. Days count from 1.</summary>
[MessagePackObject]
public sealed class ActivityMonthSignInfoVO
{
    [Key(0)] public int TotalDay { get; set; }
    [Key(1)] public int FreeDay { get; set; }
    [Key(2)] public List<int>? SignedDays { get; set; }
    [Key(3)] public List<int>? CanSignDays { get; set; } // missed
}

/// <summary>What an activity gave, to be shown: the goods themselves come as a push.</summary>
[MessagePackObject]
public sealed class ActivityRewardRP
{
    [Key(0)] public List<AddSkinVO>? Skin { get; set; }
    [Key(1)] public string? Reward { get; set; }
    [Key(2)] public ActivityMonthSignInfoVO? MonthSignInfo { get; set; }
}

/// <summary>A knight or a skin, new or met again.</summary>
[MessagePackObject]
public sealed class AddSkinVO
{
    [Key(0)] public KnightProperty? Knight { get; set; }
    [Key(1)] public int MeetKnightId { get; set; }
    [Key(2)] public int MeetTimes { get; set; }
    [Key(3)] public string? ItemCode { get; set; } // joined by ","
    [Key(4)] public string? ItemCount { get; set; } // joined by ","
    [Key(5)] public SkinProperty? Skin { get; set; }
    [Key(6)] public string? MeetSkinCode { get; set; }
    [Key(7)] public int MeetSkinTimes { get; set; }
}
