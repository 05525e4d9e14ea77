using MessagePack;

/// <summary>A present for a knight.</summary>
[MessagePackObject]
public sealed class RuleConf_gift
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Gift_code { get; set; }
    [Key(2)] public string? Gift_name { get; set; }
    [Key(3)] public int Intimacy { get; set; }
    [Key(4)] public string? Knight_code { get; set; } // who likes it most, joined by ";"
    [Key(5)] public int Knight_intimacy { get; set; } // points from those
    [Key(6)] public int Flag { get; set; }
}

/// <summary>A talk with a knight. Its lines are joined by "|".</summary>
[MessagePackObject]
public sealed class RuleConf_dialogue
{
    [Key(0)] public int Idx { get; set; }
    [Key(1)] public string? Id { get; set; }
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public int Intimacy_level { get; set; }
    [Key(4)] public int Type { get; set; } // 1 soliloquy, 2 whisper
    [Key(5)] public int Is_day { get; set; }
    [Key(6)] public int Need { get; set; } // total intimacy that opens it in the album
    [Key(7)] public string? Bg { get; set; }
    [Key(8)] public string? Face { get; set; }
    [Key(9)] public string? Content { get; set; }
    [Key(10)] public string? Sound { get; set; } // a daily line by its Id
    [Key(11)] public int Add_intimacy { get; set; }
    [Key(12)] public int Can_select { get; set; } // 1: ends in a choice
    [Key(13)] public string? A_select_name { get; set; }
    [Key(14)] public string? A_select_face { get; set; }
    [Key(15)] public string? A_select_content { get; set; }
    [Key(16)] public int A_select_add_intimacy { get; set; }
    [Key(17)] public string? B_select_name { get; set; }
    [Key(18)] public string? B_select_face { get; set; }
    [Key(19)] public string? B_select_content { get; set; }
    [Key(20)] public int B_select_add_intimacy { get; set; }
    [Key(21)] public int Sort { get; set; }
    [Key(22)] public int Flag { get; set; }
}

/// <summary>A short line of a knight.</summary>
[MessagePackObject]
public sealed class RuleConf_daily_dialogue
{
    [Key(0)] public int Idx { get; set; }
    [Key(1)] public string? Id { get; set; }
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public int Type { get; set; } // 1 daily, 2 battle, 3 thanks, 4 thanks for a favourite, 5 first meeting, 6 met again
    [Key(4)] public string? Face { get; set; }
    [Key(5)] public string? Content { get; set; }
    [Key(6)] public string? Sound { get; set; }
    [Key(7)] public string? Unlock_need { get; set; } // "0", the talk that must have been answered (":A" or ":B" behind it: in this way), or "main_level:n"
    [Key(8)] public int Flag { get; set; }
}

/// <summary>A scene of a knight's theater.</summary>
[MessagePackObject]
public sealed class RuleConf_small_theater
{
    [Key(0)] public int Idx { get; set; }
    [Key(1)] public string? Id { get; set; }
    [Key(2)] public string? Knight_code { get; set; }
    [Key(3)] public string? Theater_name { get; set; }
    [Key(4)] public string? Level { get; set; } // "1" to "4"
    [Key(5)] public string? Bg { get; set; }
    [Key(6)] public string? Face { get; set; }
    [Key(7)] public string? Content { get; set; }
    [Key(8)] public string? Effect_code { get; set; }
    [Key(9)] public string? Bgm { get; set; }
    [Key(10)] public string? Envi_sound { get; set; }
    [Key(11)] public int Flag { get; set; }
}

/// <summary>A picture of the album.</summary>
[MessagePackObject]
public sealed class RuleConf_bright_book_cate
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Cate_code { get; set; } // the skin's code, when a skin brings the picture
    [Key(2)] public string? Cate_name { get; set; }
    [Key(3)] public int Sort { get; set; }
    [Key(4)] public string? Unlock_need { get; set; } // "main_level:n", "SKBoy001_favor_lv:n", or else: owned as a skin
    [Key(5)] public int Type { get; set; } // 1 story, 2 scene
    [Key(6)] public string? Scene_effect { get; set; } // "0" none
    [Key(7)] public int Flag { get; set; }
}

/// <summary>What can lie on a box of the date board.</summary>
[MessagePackObject]
public sealed class RuleConf_event
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public int Event_type { get; set; } // 1 item, 2 intimacy, 3 shop, 4 fetter
    [Key(3)] public int Rate { get; set; }
    [Key(4)] public int Rate_activity { get; set; }
    [Key(5)] public int Quality { get; set; } // 1 to 3
    [Key(6)] public string? Event_desc { get; set; }
    [Key(7)] public string? Reward { get; set; }
    [Key(8)] public string? Remark { get; set; }
    [Key(9)] public int Ui_type { get; set; } // 0 normal, 1 Valentine's, 2 spring festival
}

/// <summary>What a box holds.</summary>
[MessagePackObject]
public sealed class RuleConf_event_box
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Code { get; set; }
    [Key(2)] public string? Goods_code { get; set; }
    [Key(3)] public int Goods_num { get; set; }
    [Key(4)] public int Rate { get; set; }
    [Key(5)] public string? Remark { get; set; }
}

/// <summary>How many boxes of a kind a date board has.</summary>
[MessagePackObject]
public sealed class RuleConf_event_type
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int Event_id { get; set; }
    [Key(2)] public string? Event_name { get; set; }
    [Key(3)] public int Rate { get; set; }
    [Key(4)] public int Min_num { get; set; }
    [Key(5)] public int Max_num { get; set; }
}

/// <summary>A letter of the mailbox that somebody writes when something has happened. These lie apart from the other tables: only the world reads them.</summary>
[MessagePackObject]
public sealed class RuleConf_letter
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public string? Title { get; set; } // players' files remember it
    [Key(2)] public string? Content { get; set; } // with the sender as its last line
    [Key(3)] public string? Cause { get; set; } // "level", "day", "knight", "back", a knight's code, or the title of the letter that it follows
    [Key(4)] public int Number { get; set; } // of the level or day, of days away, of his intimacy level, or of days since that letter
    [Key(5)] public string? Reward { get; set; }
}
