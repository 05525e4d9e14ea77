using MessagePack;

/// <summary>Signs the player on, on every new connection.</summary>
[MessagePackObject]
public sealed class LogonRQ() : Request(MsgCode.LOGON_RQ)
{
    [Key(5)] public string? PlayerFace { get; set; }
    [Key(6)] public short Platform { get; set; }
}

/// <summary>Makes the account's character. The answer is that of a logon.</summary>
[MessagePackObject]
public sealed class CreatePlayerRQ() : Request(MsgCode.CREATEPLAYER_RQ)
{
    [Key(5)] public string? PlayerName { get; set; }
    [Key(6)] public string? Partner { get; set; } // channel
    [Key(7)] public string? PlayerFace { get; set; }
    [Key(8)] public short Platform { get; set; }
}

/// <summary>The player, or the news that there is no character yet.</summary>
[MessagePackObject]
public sealed class LogonRP
{
    public const int LoggedOn = 1;
    public const int NoCharacter = -1;

    [Key(0)] public int Result { get; set; }
    [Key(1)] public Client? Client { get; set; }
}

/// <summary>Gives the player another name. Only the reply's success counts.</summary>
[MessagePackObject]
public sealed class ChangeNameRQ() : Request(MsgCode.CHANGENAME_RQ)
{
    [Key(5)] public string? Name { get; set; }
}

/// <summary>Keeps the step the tutorial has reached.</summary>
[MessagePackObject]
public sealed class GuideRQ() : Request(MsgCode.GUIDE_RQ)
{
    [Key(5)] public int Step { get; set; }
}

/// <summary>Asks for the server's notice.</summary>
[MessagePackObject]
public sealed class NoticeRQ() : Request(MsgCode.NOTICE_RQ);

/// <summary>The server's notice.</summary>
[MessagePackObject]
public sealed class NoticeRP
{
    [Key(0)] public string? Content { get; set; }
    [Key(1)] public string? PubTime { get; set; }
}
