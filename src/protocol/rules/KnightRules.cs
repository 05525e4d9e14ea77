using MessagePack;

/// <summary>A knight; the goddess is one of them, as GG001.</summary>
[MessagePackObject]
public sealed class RuleConf_knight
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Knight_code { get; set; } // eight characters
    [Key(2)] public string? Knight_name { get; set; }
    [Key(3)] public int Diagrams_type { get; set; } // element: 1 light, 2 fire, 3 earth, 4 water, 5 wind
    [Key(4)] public int Constellation_type { get; set; } // 0 Aries to 11 Pisces
    [Key(5)] public string? Skill_code { get; set; }
    [Key(6)] public string? Knight_desc { get; set; }
    [Key(7)] public string? Source_name { get; set; }
    [Key(8)] public string? Cutin_source { get; set; }
    [Key(9)] public int Quality { get; set; } // 0 to 2, for a knight without a skin row
}

/// <summary>What a knight or the goddess can wear.</summary>
[MessagePackObject]
public sealed class RuleConf_knight_skin
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Skin_code { get; set; } // begins with the owner's code; the default skin's code is the owner's
    [Key(2)] public string? Role_code { get; set; } // owner
    [Key(3)] public string? Skin_name { get; set; }
    [Key(4)] public int Quality { get; set; } // 0 to 2
    [Key(5)] public string? Effect { get; set; } // attack, as decimal text
    [Key(6)] public string? Need { get; set; } // how it is obtained, in words
    [Key(7)] public string? Exchange_need { get; set; } // "brand:n", or nothing
    [Key(8)] public int Sort { get; set; }
    [Key(9)] public int Flag { get; set; }
}

/// <summary>What a level costs and gives, for one skin.</summary>
[MessagePackObject]
public sealed class RuleConf_knight_level
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Key_id { get; set; } // "skin_level"
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public int Level { get; set; }
    [Key(4)] public string? Need { get; set; } // to the next level: "gold:n;fire_stone:n"
    [Key(5)] public int Attack { get; set; }
}

/// <summary>What an awakening costs and gives, for one skin.</summary>
[MessagePackObject]
public sealed class RuleConf_knight_awaken
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Key_id { get; set; } // "skin_awakening"
    [Key(2)] public string? Knight_code { get; set; } // code of the skin
    [Key(3)] public int Level { get; set; }
    [Key(4)] public string? Need { get; set; } // to the next awakening: "gold:n;dawn_stone:n"
    [Key(5)] public int Attack { get; set; }
    [Key(6)] public string? Skill_code { get; set; }
    [Key(7)] public string? Skill_desc { get; set; }
    [Key(8)] public string? Att_skill_desc { get; set; }
    [Key(9)] public int Skill_need_power { get; set; }
}

/// <summary>What a knight's skill does on the board.</summary>
[MessagePackObject]
public sealed class RuleConf_knight_skill
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Skill_code { get; set; }
    [Key(2)] public string? Skill_name { get; set; }
    [Key(3)] public string? Effect { get; set; } // of the skill ball
    [Key(4)] public string? Att_effect { get; set; } // after the refill
    [Key(5)] public string? Remark { get; set; }
    [Key(6)] public string? Remark2 { get; set; }
}

/// <summary>The points that complete an intimacy level.</summary>
[MessagePackObject]
public sealed class RuleConf_knight_intimacy
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Key_id { get; set; }
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public int Level { get; set; }
    [Key(4)] public int Need { get; set; } // counted from the very first point on
}

/// <summary>A range of a knight's mood, both ends inclusive.</summary>
[MessagePackObject]
public sealed class RuleConf_mood
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Mood_level { get; set; }
    [Key(2)] public int Min_value { get; set; }
    [Key(3)] public int Max_value { get; set; }
    [Key(4)] public int Reduce_value { get; set; }
    [Key(5)] public int Rate { get; set; }
}
