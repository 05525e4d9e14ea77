using System.Net.Sockets;
using System.Threading.Channels;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>
/// One connection to a game server. It works on the pool's threads and tells what happens through its events, in order:
/// connected or failed, then frames, then closed.
/// </summary>
internal sealed class TcpLink(Action connected, Action failed, Action<Frame> received, Action closed) : IDisposable
{
    private static readonly TimeSpan LongestConnect = TimeSpan.FromSeconds(10);

    private readonly TcpClient client = new() { NoDelay = true };
    private readonly CancellationTokenSource over = new();
    private readonly Channel<(byte[] Frame, Action IsSent)> sending = Channel.CreateUnbounded<(byte[], Action)>(new UnboundedChannelOptions { SingleReader = true });
    private volatile bool isOpen;
    private volatile bool isForgotten;
    private Task running = Task.CompletedTask;

    public bool Connected => isOpen;

    /// <summary>It has been open once, so a closed event has come or is still to come.</summary>
    public bool WasConnected { get; private set; }

    /// <summary>Nobody is to hear of it any more, not even what is already on its way to the main thread.</summary>
    public bool IsForgotten => isForgotten;

    public void Open(string address, int port)
    {
        var end = Traffic.Call();
        running = Task.Run(() => Run(address, port, end));
    }

    public void Send(byte[] frame)
    {
        var isSent = Traffic.Call();
        if (isOpen && sending.Writer.TryWrite((frame, isSent))) return;

        isSent();
        throw new IOException("There is no connection to the game server.");
    }

    /// <summary>Closes the connection; the closed event follows.</summary>
    public void Close()
    {
        var isTold = Traffic.Call();
        over.Cancel();
        running.ContinueWith(_ => isTold(), TaskScheduler.Default);
    }

    /// <summary>Closes the connection without telling anybody: another one has taken its place.</summary>
    public void Dispose()
    {
        isForgotten = true;
        over.Cancel();
    }

    private async Task Run(string address, int port, Action isDecided)
    {
        if (!await Connect(address, port).ConfigureAwait(false))
        {
            Tell(failed);
            isDecided();
            return;
        }

        WasConnected = true;
        isOpen = true;
        Tell(connected);
        isDecided();
        var writing = Write();
        await Read().ConfigureAwait(false);
        var isTold = Traffic.Call();
        isOpen = false;
        sending.Writer.TryComplete();
        await over.CancelAsync().ConfigureAwait(false);
        client.Dispose();
        await writing.ConfigureAwait(false);
        while (sending.Reader.TryRead(out var unsent)) unsent.IsSent();
        Tell(closed);
        isTold();
    }

    private async Task<bool> Connect(string address, int port)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(over.Token);
        patience.CancelAfter(LongestConnect);
        try
        {
            // All addresses of the name, one after the other.
            await client.ConnectAsync(address, port, patience.Token).ConfigureAwait(false);
            return true;
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException or ArgumentException)
        {
            client.Dispose();
            return false;
        }
    }

    private async Task Read()
    {
        var reader = new FrameReader();
        var buffer = new byte[16 * 1024];
        try
        {
            var stream = client.GetStream();
            while (!reader.Broken)
            {
                var count = await stream.ReadAsync(buffer, over.Token).ConfigureAwait(false);
                if (count == 0) return;

                Take(reader, buffer.AsSpan(0, count));
            }

            Log.Warning("The game server sent what is no message, so the connection is closed.");
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
        {
            // The connection is gone; the closed event says so.
        }
    }

    private void Take(FrameReader reader, ReadOnlySpan<byte> chunk)
    {
        while (reader.TryRead(ref chunk, out var frame))
            if (!isForgotten) received(frame);
    }

    private async Task Write()
    {
        try
        {
            var stream = client.GetStream();
            await foreach (var (frame, isSent) in sending.Reader.ReadAllAsync(over.Token).ConfigureAwait(false))
            {
                try
                {
                    await stream.WriteAsync(frame, over.Token).ConfigureAwait(false);
                }
                finally
                {
                    isSent();
                }
            }
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
        {
            Close();
        }
    }

    private void Tell(Action what)
    {
        if (!isForgotten) what();
    }
}
