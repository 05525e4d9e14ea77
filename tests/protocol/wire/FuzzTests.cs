/*
 * Sends damaged messages of every record type through FrameReader and Deserialize, the way that
 * received bytes take. For each type one message is made and packed once; each round then damages
 * a fresh copy, and Read may end in ProtocolException but in nothing else. The index of the type
 * seeds both Filler and dice, so a failing round comes back.
 */
using MessagePack;

namespace Orvane.Protocol.Tests;

public class FuzzTests
{
    private const int Rounds = 3000;

    /// <summary>Damaged messages are either understood or refused, and never take much more memory than they have bytes.</summary>
    [Fact]
    public void Damaged_frames_do_no_harm()
    {
        Parallel.For(0, Filler.Records.Length, seed =>
        {
            var type = Filler.Records[seed];
            var dice = new Random(seed);
            var packed = MessagePackSerializer.Serialize(type, new Filler(seed).Make(type), SerializerExtension.Context);
            // A delegate hands on the exception as it was thrown, whereas Invoke would wrap it and
            // the catch in Read would miss it.
            var unpack = typeof(SerializerExtension).GetMethod(nameof(SerializerExtension.Deserialize))!
                .MakeGenericMethod(type).CreateDelegate<Func<byte[], object?>>();

            for (var round = 0; round < Rounds; round++)
            {
                var stream = Damage(packed, dice);
                // The counter belongs to the thread, so the other types running in parallel do not
                // disturb it. Damage has already run and is not counted.
                var before = GC.GetAllocatedBytesForCurrentThread();
                Read(stream, unpack);
                var taken = GC.GetAllocatedBytesForCurrentThread() - before;

                Assert.True(taken < 100_000 + 100 * stream.Length, $"{type}, round {round}: {taken} bytes for {Convert.ToHexString(stream)}");
            }
        });
    }

    private static byte[] Damage(byte[] packed, Random dice)
    {
        // One message in four is cut short. The frame is packed afterwards, so its length first
        // agrees with what is left.
        var cut = dice.Next(4) == 0 ? dice.Next(packed.Length) : packed.Length;
        var stream = Frame.Pack(101, packed.AsSpan(0, cut));
        // Overwrites one to three bytes anywhere, the header included. A damaged length can leave
        // no frame to read at all, and the round then ends quietly.
        for (var i = dice.Next(1, 4); i > 0; i--) stream[dice.Next(stream.Length)] = (byte)dice.Next(256);
        return stream;
    }

    private static void Read(ReadOnlySpan<byte> chunk, Func<byte[], object?> unpack)
    {
        var reader = new FrameReader();
        while (reader.TryRead(ref chunk, out var frame))
        {
            try
            {
                unpack(frame.Body);
            }
            catch (ProtocolException)
            {
            }
        }
    }
}
