using MessagePack;

/// <summary>A knight the player owns, or one lent by the tower.</summary>
[MessagePackObject]
public sealed class KnightProperty
{
    [Key(0)] public int Id { get; set; }
    [Key(1)] public int PlayerId { get; set; }
    [Key(2)] public string? Code { get; set; }
    [Key(3)] public int KnightLevel { get; set; }
    [Key(4)] public int AwakenLevel { get; set; }
    [Key(5)] public int Attack { get; set; }
    [Key(6)] public SkillProperty? Skill { get; set; }
    [Key(7)] public int SkillEnergy { get; set; }
    [Key(8)] public int Energy { get; set; }
    [Key(9)] public int IntimacyLevel { get; set; }
    [Key(10)] public int IntimacyExp { get; set; } // counted over all levels
    [Key(11)] public string? SkinCode { get; set; } // worn
    [Key(12)] public List<KnightStoryVO>? Stories { get; set; }
    [Key(13)] public int Mood { get; set; }
    [Key(14)] public int MoodReduce { get; set; }
    [Key(15)] public List<KnightDialogueVO>? HistoryDialogues { get; set; }
    [Key(16)] public List<KnightDialogueVO>? Dialogues { get; set; } // still to be played, the oldest first
    [Key(17)] public int IndexShow { get; set; } // 1: stands on the main screen
    [Key(18)] public int MeetTimes { get; set; }
    [Key(19)] public int IsMain { get; set; } // 1: stands on the home page
    [Key(20)] public List<SkinProperty>? Skins { get; set; }
}

/// <summary>A talk with a knight, played or still to be played.</summary>
[MessagePackObject]
public sealed class KnightDialogueVO
{
    [Key(0)] public int Id { get; set; } // of this talk, not of its text
    [Key(1)] public int KnightId { get; set; }
    [Key(2)] public string? DialogueCode { get; set; }
    [Key(3)] public int DialogueStateA { get; set; }
    [Key(4)] public int DialogueStateB { get; set; }
}

public static class KnightDialogues
{
    /// <summary>He has heard the lesser answer and still hopes. Whatever is new comes first.</summary>
    public static bool IsAskedAgain(this KnightDialogueVO talk) => talk.DialogueStateA + talk.DialogueStateB > 0;
}

/// <summary>A chapter of a knight's own story.</summary>
[MessagePackObject]
public sealed class KnightStoryVO
{
    [Key(0)] public string? StoryId { get; set; }
    [Key(1)] public int StoryState { get; set; }
}
