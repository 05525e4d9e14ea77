using System.Buffers.Binary;

namespace Orvane.Protocol;

/// <summary>
/// Cuts the stream of one connection into frames, however its chunks are cut:
/// <code>while (reader.TryRead(ref chunk, out var frame)) Handle(frame);</code>
/// A new connection needs a new reader.
/// </summary>
public sealed class FrameReader(int longest = FrameReader.Longest)
{
    /// <summary>The greatest length a frame may state, unless the reader is told another one.</summary>
    public const int Longest = 4 * 1024 * 1024;

    private readonly byte[] header = new byte[Frame.HeaderSize];
    private int headerRead;
    private byte[] body = [];
    private int bodyRead;

    /// <summary>The stream has stated an impossible length. Nothing more can be read from it: close the connection.</summary>
    public bool Broken { get; private set; }

    private int Length => BinaryPrimitives.ReadInt32BigEndian(header);

    /// <summary>Takes the next frame off the front of the chunk. When there is none, the chunk is used up.</summary>
    public bool TryRead(ref ReadOnlySpan<byte> chunk, out Frame frame)
    {
        frame = default;
        if (!ReadHeader(ref chunk) || !ReadBody(ref chunk)) return false;

        frame = new Frame(BinaryPrimitives.ReadInt16BigEndian(header.AsSpan(Frame.LengthSize)), body);
        headerRead = 0;
        body = [];
        bodyRead = 0;
        return true;
    }

    private bool ReadHeader(ref ReadOnlySpan<byte> chunk)
    {
        headerRead += Move(ref chunk, header.AsSpan(headerRead));
        if (headerRead >= Frame.LengthSize && (Length < Frame.CodeSize || Length > longest)) Broken = true;
        if (Broken) chunk = default;

        return !Broken && headerRead == header.Length;
    }

    private bool ReadBody(ref ReadOnlySpan<byte> chunk)
    {
        var size = Length - Frame.CodeSize;

        // Room is made for what has come, not for what was announced.
        var known = bodyRead + Math.Min(chunk.Length, size - bodyRead);
        if (known > body.Length) Array.Resize(ref body, Math.Max(known, Math.Min(size, 2 * body.Length)));

        bodyRead += Move(ref chunk, body.AsSpan(bodyRead));
        return bodyRead == size;
    }

    private static int Move(ref ReadOnlySpan<byte> chunk, Span<byte> target)
    {
        var count = Math.Min(chunk.Length, target.Length);
        chunk[..count].CopyTo(target);
        chunk = chunk[count..];
        return count;
    }
}
