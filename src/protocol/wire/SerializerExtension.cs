using MessagePack;
using NetCore;
using Orvane.Protocol;

/// <summary>Packs and unpacks everything that travels or lies in files as a record.</summary>
public static class SerializerExtension
{
    // No message is nested deeper than a skill of a knight of a player in a logon's reply.
    private const int DeepestNesting = 16;

    public static MessagePackSerializerOptions Context { get; } = new MessagePackSerializerOptions(RecordResolver.Instance)
        .WithSecurity(MessagePackSecurity.UntrustedData.WithMaximumObjectGraphDepth(DeepestNesting));

    /// <summary>Hears of everything that could not be unpacked.</summary>
    public static DebugDelegate? Debug { get; set; }

    /// <summary>Packs a record or a list of them. A <see cref="Request"/> is packed as what it really is, with its own members.</summary>
    public static byte[] Serialize<T>(T value) => MessagePackSerializer.Serialize(value, Context);

    /// <summary>
    /// Unpacks a record, a list or a text. Nothing comes back for a message without a body, whichever way that is written.
    /// <see cref="Request"/> as the type gives the request that its code says.
    /// </summary>
    /// <exception cref="ProtocolException">The data is not what was asked for.</exception>
    public static T? Deserialize<T>(byte[]? data)
    {
        if (data is null or []) return default;

        try
        {
            return MessagePackSerializer.Deserialize<T?>(data, Context);
        }
        catch (Exception e)
        {
            var failure = $"deserializing {typeof(T)} error";
            Debug?.Invoke(failure);
            throw new ProtocolException(failure, e);
        }
    }
}
