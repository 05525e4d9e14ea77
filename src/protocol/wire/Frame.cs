using System.Buffers.Binary;

namespace Orvane.Protocol;

/// <summary>
/// A message on the connection: the length of what follows (4 bytes), a code (2 bytes) and the body.
/// </summary>
public readonly record struct Frame(short Code, byte[] Body)
{
    /// <summary>The code that keeps a connection alive. All others carry requests, replies and pushes.</summary>
    public const short Heartbeat = 100;

    internal const int LengthSize = sizeof(int);
    internal const int CodeSize = sizeof(short);
    internal const int HeaderSize = LengthSize + CodeSize;

    public static byte[] Pack(short code, ReadOnlySpan<byte> body)
    {
        var frame = new byte[HeaderSize + body.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, CodeSize + body.Length);
        BinaryPrimitives.WriteInt16BigEndian(frame.AsSpan(LengthSize), code);
        body.CopyTo(frame.AsSpan(HeaderSize));
        return frame;
    }
}
