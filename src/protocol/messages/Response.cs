using MessagePack;

/// <summary>What every reply and every push comes in. Its body is a document of its own, whose type follows from the code.</summary>
[MessagePackObject]
public sealed class Response
{
    /// <summary>The game server doesn't know who asks: she has to sign on again.</summary>
    public const int LogonIsOver = 1;
    public const string LogonIsOverText = "登录已失效，请重新登录";

    /// <summary>The game server could not keep the change. It may be able to later.</summary>
    public const int NotKept = 4;
    public const string NotKeptText = "世界没能保存这一步，请检查磁盘空间后再试";

    /// <summary>The game server is closed for the time being.</summary>
    public const int ServerClosed = 998;

    [Key(0)] public int ErrorCode { get; set; } // of a refusal
    [Key(1)] public string? ErrorMsg { get; set; } // for the player; none: nothing is said
    [Key(2)] public bool Success { get; set; }
    [Key(3)] public int InfoCode { get; set; } // a number some pushes carry instead of a body
    [Key(4)] public int ActionCode { get; set; } // the request that is answered; below 1: a push
    [Key(5)] public short CommandName { get; set; } // of a push
    [Key(6)] public byte[]? Body { get; set; }

    private object? read;

    /// <summary>It stands for an answer that never came.</summary>
    [IgnoreMember] public bool IsLost { get; init; }

    /// <summary>
    /// Whether a refusal means more than it says. On another server its number may stand for anything, so it counts with the words only
    /// that our own world has always used.
    /// </summary>
    /// <param name="code"><see cref="LogonIsOver"/> or <see cref="NotKept"/>.</param>
    public bool Means(int code) => ErrorCode == code && ErrorMsg == (code == LogonIsOver ? LogonIsOverText : NotKeptText);

    /// <summary>The body, unpacked once for all who want it as this.</summary>
    public T? Read<T>() => read is T known ? known : (T?)(read = SerializerExtension.Deserialize<T>(Body));
}
