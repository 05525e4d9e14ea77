using MessagePack;

/// <summary>A section of a chapter of the map.</summary>
[MessagePackObject]
public sealed class RuleConf_world_map_category
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public string? Cate_code { get; set; }
    [Key(2)] public int Cate_id { get; set; } // chapter
    [Key(3)] public string? Cate_name { get; set; }
    [Key(4)] public string? Sub_id { get; set; } // title and picture
    [Key(5)] public string? Sub_name { get; set; }
    [Key(6)] public int Start_level { get; set; }
    [Key(7)] public int End_level { get; set; } // inclusive
}

/// <summary>A reward for the stars of a chapter.</summary>
[MessagePackObject]
public sealed class RuleConf_world_map_category_reward
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public int Cate_id { get; set; }
    [Key(2)] public int Star { get; set; }
    [Key(3)] public string? Reward { get; set; }
}

/// <summary>A line of the adventure's story. A scene is an unbroken run of rows with the same level and side.</summary>
[MessagePackObject]
public sealed class RuleConf_story
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Level_id { get; set; }
    [Key(2)] public string? Is_after { get; set; } // "0" before the battle, "1" after
    [Key(3)] public string? Bg_name { get; set; } // "0" keeps the last
    [Key(4)] public string? Man_id1 { get; set; }
    [Key(5)] public string? Man_face_id1 { get; set; }
    [Key(6)] public string? Man_look_id1 { get; set; }
    [Key(7)] public string? Is_light1 { get; set; }
    [Key(8)] public string? Man_id2 { get; set; }
    [Key(9)] public string? Man_face_id2 { get; set; }
    [Key(10)] public string? Man_look_id2 { get; set; }
    [Key(11)] public string? Is_light2 { get; set; }
    [Key(12)] public string? Talk_name { get; set; } // "0" narration
    [Key(13)] public string? Content { get; set; }
    [Key(14)] public string? Effect_id1 { get; set; }
    [Key(15)] public string? Effect_id2 { get; set; }
    [Key(16)] public string? Bgm { get; set; }
    [Key(17)] public string? Envir_audio { get; set; }
    [Key(18)] public string? Remark { get; set; }
}

/// <summary>A daily task.</summary>
[MessagePackObject]
public sealed class RuleConf_task
{
    [Key(0)] public int ID { get; set; }
    [Key(1)] public string? Task_code { get; set; }
    [Key(2)] public string? Task_desc { get; set; }
    [Key(3)] public string? Task_con { get; set; } // "kind:target"
    [Key(4)] public string? Task_reward { get; set; }
    [Key(5)] public int Rate { get; set; }
    [Key(6)] public int Flag { get; set; }
}

/// <summary>A time of day.</summary>
[MessagePackObject]
public sealed class RuleConf_everyday
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Time { get; set; }
    [Key(2)] public int Flag { get; set; }
}
