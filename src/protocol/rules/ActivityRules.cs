using MessagePack;

/// <summary>A day of the seven-day login.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_continue_login_reward
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Day_num { get; set; }
    [Key(2)] public string? Reward { get; set; }
}

/// <summary>A day of the monthly sign-in.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_month_sign_reward
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Day_num { get; set; }
    [Key(2)] public string? Reward { get; set; }
    [Key(3)] public int Resign_cost { get; set; } // crystals, for signing it later
}

/// <summary>A step of the summed payments. The first row is the first payment.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_first_pay
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Type { get; set; }
    [Key(2)] public int Amount { get; set; } // money
    [Key(3)] public string? Reward { get; set; }
}

/// <summary>A step of the points activity.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_newyear_mark
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Mark { get; set; } // points
    [Key(2)] public string? Reward { get; set; }
}

/// <summary>Stamina given at a time of day.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_power
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public string? Start_time { get; set; }
    [Key(3)] public string? End_time { get; set; }
    [Key(4)] public int Power { get; set; }
}

/// <summary>A reward for a number of friends.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_apply_friend_reward
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Num { get; set; }
    [Key(2)] public string? Reward { get; set; }
}

/// <summary>An item's price in a sale.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_item_sales
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public int Sale_price { get; set; }
}

/// <summary>A reward for a knight who comes back.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_knight_back
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Type { get; set; }
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public string? Reward { get; set; }
}

/// <summary>A time of doubled level rewards.</summary>
[MessagePackObject]
public sealed class RuleTb_activity_conf_level_two_reward
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Start_time { get; set; }
    [Key(2)] public string? End_time { get; set; }
}
