/*
 * Feeds FrameReader with whole, cut and impossible streams and compares the frames that come out.
 * Frames is the expected result and Stream the same frames packed one after another. The tests go
 * through the helper Read, which empties a chunk into one reader; that reader keeps an unfinished
 * frame until the next chunk.
 */
namespace Orvane.Protocol.Tests;

public class FrameReaderTests
{
    private static readonly Frame[] Frames = [new(100, [1]), new(101, []), new(-2, [1, 2, 3, 4, 5]), new(143, new byte[300])];

    private static readonly byte[] Stream = [.. Frames.SelectMany(frame => Frame.Pack(frame.Code, frame.Body))];

    /// <summary>
    /// The length 3 counts two bytes of code and one of body, but not its own four bytes.
    /// </summary>
    [Fact]
    public void A_frame_is_length_code_and_body() => Assert.Equal([0, 0, 0, 3, 0, 100, 1], Frame.Pack(Frame.Heartbeat, [1]));

    [Fact]
    public void Chunks_may_be_cut_anywhere()
    {
        // Each round tries one cut in two and equal pieces of cut + 1 bytes. The first round thus
        // covers an empty chunk and a stream that arrives byte by byte.
        for (var cut = 0; cut <= Stream.Length; cut++)
        {
            AssertFrames([Stream[..cut], Stream[cut..]]);
            AssertFrames(Stream.Chunk(cut + 1));
        }
    }

    [Theory]
    [InlineData("00 00 00 01", 8)]
    [InlineData("00 00 00 00", 8)]
    [InlineData("FF FF FF FF", 8)]
    [InlineData("80 00 00 00", 8)]
    [InlineData("00 00 00 09", 8)]
    [InlineData("00 40 00 01", FrameReader.Longest)]
    public void An_impossible_length_breaks_the_stream_for_good(string length, int longest)
    {
        var reader = new FrameReader(longest);

        // Two bytes of code and six of body make 8, just within the smaller limit, so the reader
        // still works before the bad length comes.
        Assert.Single(Read(reader, Frame.Pack(101, [1, 2, 3, 4, 5, 6])));
        Assert.Empty(Read(reader, Convert.FromHexString(length.Replace(" ", ""))));
        Assert.True(reader.Broken);
        Assert.Empty(Read(reader, Stream));
    }

    [Fact]
    public void An_announcement_alone_takes_no_memory()
    {
        // Announces 4,194,304 bytes and brings five of them: the code and three bytes of body.
        byte[] announced = [0, 0x40, 0, 0, 0, 101, 1, 2, 3];
        // The first pass takes the one-time costs, such as compiling the methods, out of the
        // measurement.
        Read(new FrameReader(), announced);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Read(new FrameReader(), announced);

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }

    private static void AssertFrames(IEnumerable<byte[]> chunks)
    {
        var reader = new FrameReader();
        var frames = chunks.SelectMany(chunk => Read(reader, chunk)).ToList();

        Assert.Equal(Frames.Select(frame => frame.Code), frames.Select(frame => frame.Code));
        Assert.Equal(Frames.Select(frame => frame.Body), frames.Select(frame => frame.Body));
    }

    private static List<Frame> Read(FrameReader reader, ReadOnlySpan<byte> chunk)
    {
        var frames = new List<Frame>();
        while (reader.TryRead(ref chunk, out var frame)) frames.Add(frame);

        // Bytes of an unfinished frame must have gone into the reader, or they would be lost with
        // the chunk.
        Assert.True(chunk.IsEmpty);
        return frames;
    }
}
