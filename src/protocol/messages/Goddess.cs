using MessagePack;

/// <summary>Raises the goddess by a level. Her new values come as a push.</summary>
[MessagePackObject]
public sealed class LevelUpRQ() : Request(MsgCode.LEVELUP_RQ);

/// <summary>Awakens the goddess. Her new values come as a push.</summary>
[MessagePackObject]
public sealed class BreakRQ() : Request(MsgCode.BREAK_RQ);

/// <summary>Chooses the goddess's skills.</summary>
[MessagePackObject]
public sealed class SetPlayerSkillRQ() : Request(MsgCode.SETPLAYERSKILL_RQ)
{
    [Key(5)] public List<string>? Skills { get; set; }
}

/// <summary>Dresses the goddess. The answer is one text, "skin,attack".</summary>
[MessagePackObject]
public sealed class SetPlayerSkinRQ() : Request(MsgCode.SETPLAYERSKIN_RQ)
{
    [Key(5)] public string? SkinCode { get; set; }
}
