using MessagePack;

/// <summary>Asks how a knight feels.</summary>
[MessagePackObject]
public sealed class MoodRQ() : Request(MsgCode.MOOD_RQ)
{
    [Key(5)] public string? KnightCode { get; set; }
}

/// <summary>How the knight feels.</summary>
[MessagePackObject]
public sealed class MoodRP
{
    [Key(0)] public int Mood { get; set; }
}

/// <summary>Ends a talk with a knight, with the player's answer.</summary>
[MessagePackObject]
public sealed class DialogueRQ() : Request(MsgCode.DIALOGUE_RQ)
{
    public const int NoChoice = 0;
    public const int AnswerA = 1;
    public const int AnswerB = 2;

    [Key(5)] public string? KnightCode { get; set; }
    [Key(6)] public int DialogueId { get; set; }
    [Key(7)] public int SelectType { get; set; }
}

/// <summary>The knight's intimacy after a talk.</summary>
[MessagePackObject]
public sealed class DialogueRP
{
    [Key(0)] public string? KnightCode { get; set; }
    [Key(1)] public int IntimacyLevel { get; set; }
    [Key(2)] public int IntimacyExp { get; set; }
    [Key(3)] public int SelectType { get; set; }
}

/// <summary>Takes the heart of the main screen.</summary>
[MessagePackObject]
public sealed class GetIntimacyRQ() : Request(MsgCode.GETINTIMACY_RQ);

/// <summary>The main screen's knight after the heart.</summary>
[MessagePackObject]
public sealed class GetIntimacyRP
{
    [Key(0)] public KnightProperty? Knight { get; set; }
    [Key(1)] public string? LastIntimacyTime { get; set; }
    [Key(2)] public int LastIntimacyValue { get; set; }
}

/// <summary>Gives presents to the main screen's knight. The answer is the knight, a <see cref="KnightProperty"/>.</summary>
[MessagePackObject]
public sealed class GiftRQ() : Request(MsgCode.GIFT_RQ)
{
    [Key(5)] public List<GiftProperty>? Gifts { get; set; }
}
