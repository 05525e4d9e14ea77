using System.Text.Json.Serialization;
using MessagePack;
using Orvane.Protocol;

/// <summary>
/// What every request begins with: who asks, and what for. The sender's values are those of the moment in which the request is made.
/// </summary>
[MessagePackObject]
public abstract class Request
{
    protected Request(short code)
    {
        var sender = Sender();
        SessionId = sender.SessionId;
        Code = code;
        Token = sender.Token;
        UserCode = sender.UserCode;
        Device = sender.Device;
    }

    /// <summary>Tells who is playing. Whoever signs the player on sets it; before, requests are anonymous.</summary>
    public static Func<RequestSender> Sender { get; set; } = static () => default;

    /// <summary>Called just before a request leaves, whether or not there is a connection.</summary>
    public static Action? SendCallback { get; set; }

    [Key(0), JsonIgnore] public string? SessionId { get; set; } // the keys to the account stay out of every log
    [Key(1)] public short Code { get; set; }
    [Key(2), JsonIgnore] public string? Token { get; set; }
    [Key(3)] public string? UserCode { get; set; }
    [Key(4)] public string? Device { get; set; }

    /// <summary>The server answers it, be it with a refusal.</summary>
    [IgnoreMember] public virtual bool HasReply => true;

    /// <summary>The player doesn't read why it was refused: she has not asked for it, or it is tried in another way.</summary>
    [IgnoreMember, JsonIgnore] public bool IsQuiet { get; init; }

    /// <summary>The request as it goes onto the connection, right now.</summary>
    public byte[] ToFrame()
    {
        var frame = Frame.Pack(Code, SerializerExtension.Serialize(this));
        SendCallback?.Invoke();
        return frame;
    }
}

/// <summary>The player and the device a request comes from.</summary>
public readonly struct RequestSender
{
    public string? SessionId { get; init; }
    public string? Token { get; init; }
    public string? UserCode { get; init; }
    public string? Device { get; init; }
}
