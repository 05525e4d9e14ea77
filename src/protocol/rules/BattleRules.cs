using MessagePack;

/// <summary>A level of the adventure. Row n, counted from 0, is level n + 1, whatever its columns say.</summary>
[MessagePackObject]
public sealed class RuleConf_road_level
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Level { get; set; }
    [Key(2)] public string? Level_name { get; set; }
    [Key(3)] public string? Bg { get; set; }
    [Key(4)] public string? Finish_condition { get; set; } // "kind:count;kind:count"
    [Key(5)] public string? Max_step { get; set; } // "-1" without limit
    [Key(6)] public string? Cost_strength { get; set; }
    [Key(7)] public string? Power_ball { get; set; } // weights of the five colours
    [Key(8)] public string? Special_item { get; set; } // ids joined by ";"
    [Key(9)] public string? Special_item_rule { get; set; } // "rule=n;n"
    [Key(10)] public string? Monster { get; set; } // waves joined by ";"
    [Key(11)] public string? Level_out { get; set; }
    [Key(12)] public string? Level_bg { get; set; } // the second name is the board
    [Key(13)] public string? Level_range_id { get; set; }
    [Key(14)] public string? Flag { get; set; }
    [Key(15)] public string? Star_mark { get; set; } // scores of one, two and three stars
}

/// <summary>Whatever can lie on the board: elements, obstacles, walls. Numbers are decimal text.</summary>
[MessagePackObject]
public sealed class RuleConf_hinder
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public string? Name { get; set; }
    [Key(3)] public string? Sprite_name { get; set; } // joined by ";"
    [Key(4)] public string? Color { get; set; } // of a random element: the ids it may become
    [Key(5)] public string? Target_type { get; set; } // goal that it counts for
    [Key(6)] public string? Sort { get; set; }
    [Key(7)] public string? Effect { get; set; } // moves granted, or the effect of a hit
    [Key(8)] public string? Blood { get; set; } // hits until it is gone, "0" never
    [Key(9)] public string? Type { get; set; } // "1" row wall, "2" column wall, "4" block, "5" mask, "6" ground, "7" bottom
    [Key(10)] public string? Skill_id { get; set; }
    [Key(11)] public string? Clear_type { get; set; }
    [Key(12)] public string? Relive_id { get; set; }
    [Key(13)] public string? Can_fall { get; set; }
    [Key(14)] public string? Can_attack { get; set; }
    [Key(15)] public string? Can_link { get; set; }
    [Key(16)] public string? Can_collect { get; set; }
    [Key(17)] public string? Skill_type { get; set; }
}

/// <summary>An enemy of the board. Numbers are decimal text.</summary>
[MessagePackObject]
public sealed class RuleConf_enemy
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public string? Enemy_id { get; set; }
    [Key(2)] public string? Hp { get; set; }
    [Key(3)] public string? Immuneattr { get; set; } // element that does not hurt it
    [Key(4)] public string? Skill_id { get; set; }
    [Key(5)] public string? Enemy_type { get; set; }
    [Key(6)] public string? Round_add_power { get; set; }
    [Key(7)] public string? Source_name { get; set; } // figure
    [Key(8)] public string? Skin { get; set; }
}

/// <summary>What an enemy throws onto the board.</summary>
[MessagePackObject]
public sealed class RuleConf_enemy_skill
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public string? Skill_id { get; set; }
    [Key(2)] public string? Skill_name { get; set; }
    [Key(3)] public string? Hinder_id { get; set; }
    [Key(4)] public string? Hinder_num { get; set; }
    [Key(5)] public string? Cost_power { get; set; } // the enemy must have gathered it
}

/// <summary>The enemies of a level of the tower.</summary>
[MessagePackObject]
public sealed class RuleConf_activity_level
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public int Cate_id { get; set; }
    [Key(2)] public int Level_code { get; set; }
    [Key(3)] public string? Enemy { get; set; } // as in a road level
}

/// <summary>A knight the tower may lend.</summary>
[MessagePackObject]
public sealed class RuleConf_activity_knight
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public string? Knight_code { get; set; }
    [Key(2)] public int Diagrams_type { get; set; }
    [Key(3)] public int Rate { get; set; }
}

/// <summary>What a level gives, for the server.</summary>
[MessagePackObject]
public sealed class RuleConf_drop
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Level_code { get; set; }
    [Key(2)] public string? Fail_drop { get; set; }
    [Key(3)] public string? Repeat_success_drop { get; set; }
    [Key(4)] public string? Success_drop { get; set; }
    [Key(5)] public int Gold1 { get; set; }
    [Key(6)] public int Gold2 { get; set; }
    [Key(7)] public int Gold3 { get; set; }
    [Key(8)] public int Stone1 { get; set; }
    [Key(9)] public int Stone2 { get; set; }
    [Key(10)] public int Stone3 { get; set; }
}

/// <summary>Values of the fight, for the server.</summary>
[MessagePackObject]
public sealed class RuleConf_sys_config
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Attack { get; set; }
    [Key(2)] public int Level_attack { get; set; }
    [Key(3)] public int Break_attack { get; set; }
    [Key(4)] public int Energy { get; set; }
}
