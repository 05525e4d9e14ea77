using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;

namespace Orvane.World;

/// <summary>
/// A client's connection to the game server: cuts its stream into requests, hands them to the world's loop, and writes what comes back.
/// Whoever sends what no client sends is cut off; what the player has reached stays.
/// </summary>
internal sealed class GameConnection(ConnectionContext line, WorkLoop loop, GameServer game, Strangers strangers, Journal journal, WorldSettings settings, WorldClock clock)
{
    private const int LongestFrame = (64 * 1024) + sizeof(short);
    private const int MostUnsent = 10_000;

    private readonly Channel<byte[]> sending = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MostUnsent) { SingleReader = true, AllowSynchronousContinuations = true });
    private long received;
    private long answered;
    private double second;
    private int framesThisSecond;

    /// <summary>Frames that have come from the client, and frames on their way to it. A stepped run waits until both sides agree.</summary>
    public (long FromClient, long ToClient) Frames => (Interlocked.Read(ref received), Interlocked.Read(ref answered));

    public async Task Serve()
    {
        var session = new Session(Send, line.Abort, () => strangers.Forget(line), clock.Uptime);
        loop.Post(() => game.Enter(session));
        var writing = Write();
        try
        {
            await Read(session).ConfigureAwait(false);
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ConnectionAbortedException or ConnectionResetException)
        {
            // The client is gone.
        }
        catch (Exception error)
        {
            journal.Write($"A caller is cut off: {error}");
        }

        sending.Writer.TryComplete();
        await writing.ConfigureAwait(false);
        // Not before: whoever takes nothing of what she has asked for is cut off like all who are silent.
        loop.Post(() => game.Leave(session));
    }

    public void Close() => line.Abort();

    private void Send(byte[] frame)
    {
        Interlocked.Increment(ref answered);
        if (!sending.Writer.TryWrite(frame)) line.Abort();
    }

    private async Task Read(Session session)
    {
        var frames = new FrameReader(LongestFrame);
        while (!frames.Broken)
        {
            var read = await line.Transport.Input.ReadAsync(line.ConnectionClosed).ConfigureAwait(false);
            var isWelcome = true;
            foreach (var chunk in read.Buffer) isWelcome = isWelcome && Take(session, frames, chunk.Span);
            line.Transport.Input.AdvanceTo(read.Buffer.End);
            if (!isWelcome || read.IsCompleted) return;
        }
    }

    private bool Take(Session session, FrameReader frames, ReadOnlySpan<byte> chunk)
    {
        while (frames.TryRead(ref chunk, out var frame))
        {
            if (IsFlood() || !TryRead(frame, out var request)) return false;

            loop.Post(() =>
            {
                session.LastHeard = clock.Uptime;
                if (frame.Code == Frame.Heartbeat) loop.Afterwards(_ => Send(Frame.Pack(Frame.Heartbeat, SerializerExtension.Serialize(clock.Now.Text()))));
                else if (request is null) game.Refuse(session, frame.Code, new Refusal(Refused.WrongData));
                else game.Take(session, request);
            });
            // Counted last: whoever sees the count finds the loop at work.
            Interlocked.Increment(ref received);
        }

        return !frames.Broken;
    }

    /// <returns>Whether it is something a client could send. A request that does not exist is none, but gets its refusal.</returns>
    private static bool TryRead(Frame frame, out Request? request)
    {
        request = null;
        if (frame.Code == Frame.Heartbeat) return true;
        if (!Sizes.AreFair(frame.Body)) return false;

        try
        {
            request = SerializerExtension.Deserialize<Request>(frame.Body);
        }
        catch (ProtocolException)
        {
            // The refusal says so.
        }

        return true;
    }

    private bool IsFlood()
    {
        var now = clock.Uptime;
        if (now >= second + 1) (second, framesThisSecond) = (now, 0);
        return ++framesThisSecond > settings.MostFramesASecond;
    }

    private async Task Write()
    {
        try
        {
            await foreach (var frame in sending.Reader.ReadAllAsync().ConfigureAwait(false)) await line.Transport.Output.WriteAsync(frame).ConfigureAwait(false);
        }
        catch (Exception)
        {
            line.Abort();
        }
    }
}
