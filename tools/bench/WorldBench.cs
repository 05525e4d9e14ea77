/*
 * Sets purchases over local connections against plain inserts into a bare database file, and
 * prints both rates and their ratio. Measure starts a world in a temporary folder and logs four
 * buyers on. In each round it first counts commits, then lets all buyers purchase at the same
 * time, with Count timing both. A buyer has one connection and sends its next request only when
 * the last is answered.
 */
using System.Diagnostics;
using System.Net.Sockets;
using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Bench;

/// <summary>Purchases a second of four players at once, against single rows committed to a bare file with the same settings.</summary>
internal static class WorldBench
{
    private const int Players = 4;
    private const int Rounds = 15;
    private const int Hammer = 104;
    private static readonly TimeSpan round = TimeSpan.FromMilliseconds(200);

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("orvane-");
        try
        {
            Measure(folder.FullName);
        }
        finally
        {
            // Deleted even if measuring throws.
            folder.Delete(recursive: true);
        }
    }

    private static void Measure(string folder)
    {
        using var bare = WorldFile.Connect(Path.Combine(folder, "bare.db"));
        using var write = bare.CreateCommand();
        write.CommandText = "create table row (id integer primary key, value blob)";
        write.ExecuteNonQuery();
        write.CommandText = "insert or replace into row (id, value) values ($id, $value)";
        var id = write.Parameters.AddWithValue("$id", 0);
        write.Parameters.AddWithValue("$value", new byte[200]);

        // Port 0 lets the system pick a free one, which is why the buyers read world.GamePort
        // after the start.
        var world = WorldHost.Start(new WorldOptions { Folder = folder, Settings = new WorldSettings { GamePort = 0, WebPort = 0, PasswordRounds = 1, MostFramesASecond = int.MaxValue } }).GetAwaiter().GetResult();
        var buyers = Enumerable.Range(0, Players).Select(i => new Buyer(world, $"player{i}")).ToArray();

        // In turn, so that whatever else the machine does falls on both.
        var (commits, purchases, ratios) = (new double[Rounds], new double[Rounds], new double[Rounds]);
        // Round -1 warms up and is thrown away: 16 rounds run and 15 are kept.
        for (var i = -1; i < Rounds; i++)
        {
            var committed = Count(() =>
            {
                // The id goes from 1 to 100 and then back to 1, so the table stops growing at 100
                // rows and later inserts replace old ones. With no transaction opened, each insert
                // is a commit of its own.
                id.Value = (int)id.Value! % 100 + 1;
                write.ExecuteNonQuery();
            });
            // A buyer blocks while it waits for an answer. LongRunning asks for a thread outside
            // the pool, so four blocked buyers don't take pool threads from the world, which runs
            // in the same process.
            var work = buyers.Select(buyer => Task.Factory.StartNew(() => Count(buyer.Buy), TaskCreationOptions.LongRunning)).ToArray();
            var bought = Task.WhenAll(work).GetAwaiter().GetResult().Sum();
            // Bare commits for one purchase: 3000 commits and 1500 purchases a second give 2, and
            // a lower ratio means a faster world.
            if (i >= 0) (commits[i], purchases[i], ratios[i]) = (committed, bought, committed / bought);
        }

        // The buyers hang up before the world they are connected to is shut down.
        foreach (var buyer in buyers) buyer.Dispose();
        world.DisposeAsync().AsTask().GetAwaiter().GetResult();
        Figures.Print("world.commits-a-second", Middle(commits));
        Figures.Print("world.requests-a-second", Middle(purchases));
        Figures.Print("world.ratio", Middle(ratios));
    }

    /// <summary>
    /// Sorts the caller's array in place, so afterwards its rounds no longer line up with those of
    /// the others. For 15 values it takes index 7, the eighth. The printed ratio is thus the middle
    /// of the rounds' ratios, not the ratio of the two printed rates.
    /// </summary>
    private static double Middle(double[] values)
    {
        Array.Sort(values);
        return values[Rounds / 2];
    }

    /// <summary>How often it can be done in a second.</summary>
    private static double Count(Action work)
    {
        var count = 0;
        var start = Stopwatch.GetTimestamp();
        // The clock is checked before each piece of work, so the last one may run past 200 ms.
        // Dividing by the time really spent makes up for that: 50 in 0.205 s are about 244 a
        // second.
        for (; Stopwatch.GetElapsedTime(start) < round; count++) work();
        return count / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>
    /// Buffer and frame reader are shared by all calls, so only one thread at a time may use a
    /// buyer.
    /// </summary>
    private sealed class Buyer : IDisposable
    {
        private readonly TcpClient line;
        private readonly FrameReader frames = new();
        private readonly byte[] buffer = new byte[16 * 1024];
        private readonly byte[] purchase;

        public Buyer(WorldHost world, string name)
        {
            var (token, userCode) = world.AddPlayer(name, static player => player.Money = int.MaxValue, "SKBoy001", "SKBoy002", "SKBoy003");
            line = new TcpClient("127.0.0.1", world.GamePort) { NoDelay = true };
            Ask(Pack(new LogonRQ(), token, userCode), MsgCode.LOGON_RQ);
            // Packed once and sent again unchanged, so that building the request is not part of
            // the measured time.
            purchase = Pack(new BuyItemRQ { Id = Hammer, Num = 1 }, token, userCode);
        }

        public void Buy() => Ask(purchase, MsgCode.BUYITEM_RQ);

        public void Dispose() => line.Dispose();

        private static byte[] Pack(Request request, string token, string userCode)
        {
            (request.Token, request.UserCode) = (token, userCode);
            return Frame.Pack(request.Code, SerializerExtension.Serialize(request));
        }

        /// <summary>
        /// Sends the request and blocks until a frame with the given code arrives; frames with
        /// other codes are passed over.
        /// </summary>
        private void Ask(byte[] request, short code)
        {
            var stream = line.GetStream();
            stream.Write(request);
            while (true)
            {
                ReadOnlySpan<byte> chunk = buffer.AsSpan(0, stream.Read(buffer));
                // A read of zero bytes means that the other side has closed the connection.
                // Without the exception the loop would spin forever.
                if (chunk.IsEmpty) throw new EndOfStreamException();

                while (frames.TryRead(ref chunk, out var frame))
                    if (frame.Code == code) return;
            }
        }
    }
}
