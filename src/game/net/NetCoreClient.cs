using Orvane;
using Orvane.Engine;
using Orvane.Protocol;

namespace NetCore;

/// <summary>What the network manager is told of the connection.</summary>
public enum NetCoreStatus
{
    CONNECT_SUCCESS,
    CONNECT_FAILED,
    SEND_FAILED,
    REV_FAILED,
    SENDING,
    DIS_CONNECTED,
}

/// <summary>The one connection to the game server, with its heartbeat and the server's clock.</summary>
public static class NetCoreClient
{
    private const double SecondsBetweenHearts = 10;

    /// <summary>A line that has answered before and now stays silent so often is dead.</summary>
    private const int MostUnanswered = 3;

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public volatile DebugDelegate? Debug;
        public TcpLink? Link;
        public double LastHeart;
        public volatile string? ServerTime;
        public volatile int Unanswered;
        public volatile bool HasAnswered;
    }

    /// <summary>Hears of each frame, each heartbeat and each address, on whichever thread they come. Nobody listens unless a build says so.</summary>
    public static DebugDelegate? DebugInfo { get => state.Value.Debug; set => state.Value.Debug = value; }

    public static bool Connected => state.Value.Link is { Connected: true };

    /// <summary>The server's clock as it last said; none before the first heartbeat's answer.</summary>
    public static string? ServerTime => state.Value.ServerTime;

    /// <summary>Begins to connect. Whether it worked comes as an event; a look-up that fails is a failed connection too.</summary>
    public static void Connect(string addr, int port)
    {
        var now = state.Value;
        now.Link?.Dispose();
        Traffic.BeginConnection();
        now.LastHeart = Clock.Uptime;
        now.Unanswered = 0;
        now.HasAnswered = false;
        TcpLink? link = null;
        link = new TcpLink(
            connected: () => MessageCenter.Notify(MessageCenter.CONNECT_SUCCESS, null, link),
            failed: () => MessageCenter.Notify(MessageCenter.CONNECT_FAILED, null, link),
            received: frame => Receive(frame, link),
            closed: () => MessageCenter.Notify(MessageCenter.CONNECT_CLOSED, null, link));
        now.Link = link;
        link.Open(addr, port);
        if (DebugInfo is { } debug) _ = TellAddresses(addr, debug);
    }

    /// <exception cref="IOException">There is no connection.</exception>
    public static void Send(byte[] data)
    {
        if (state.Value.Link is not { } link) throw new IOException("There is no connection to the game server.");

        link.Send(data);
        Traffic.Sent();
    }

    /// <summary>Asked in every frame; sends a heartbeat when one is due.</summary>
    public static void SendHeart()
    {
        var now = state.Value;
        if (!Connected || Clock.Uptime - now.LastHeart < SecondsBetweenHearts) return;

        now.LastHeart = Clock.Uptime;
        if (now.HasAnswered && now.Unanswered >= MostUnanswered)
        {
            Log.Warning("The game server has stopped answering, so the connection is closed.");
            Close();
            return;
        }

        now.Unanswered++;
        DebugInfo?.Invoke($"send heart:{Clock.Now}");
        Send(Frame.Pack(Frame.Heartbeat, [1]));
    }

    /// <summary>Whether there was something to close.</summary>
    public static bool Close()
    {
        if (state.Value.Link is not { } link) return false;

        // A line that has just broken still has its closed event to come; one that was never open has none.
        if (!link.WasConnected)
        {
            // One that is still being made must not come to life later.
            End();
            return false;
        }

        link.Close();
        return true;
    }

    /// <summary>Nobody is told any more of the connection there was.</summary>
    public static void End()
    {
        state.Value.Link?.Dispose();
        state.Value.Link = null;
    }

    private static async Task TellAddresses(string name, DebugDelegate debug)
    {
        foreach (var address in await System.Net.Dns.GetHostAddressesAsync(name).ConfigureAwait(false)) debug($"get ipaddress:{address}");
    }

    private static void Receive(Frame frame, TcpLink? link)
    {
        if (DebugInfo is { } debug)
        {
            debug($"received message,size:{frame.Body.Length}");
            debug($"code:{frame.Code}");
        }

        if (frame.Code == Frame.Heartbeat)
        {
            TakeTime(frame.Body);
        }
        else
        {
            MessageCenter.Notify(MessageCenter.REV_SUCCESS, frame.Body, link);
        }

        Traffic.Received();
    }

    private static void TakeTime(byte[] body)
    {
        var now = state.Value;
        now.Unanswered = 0;
        now.HasAnswered = true;
        try
        {
            if (SerializerExtension.Deserialize<string>(body) is not { } text
                || !DateTime.TryParse(text, out var time)) return;

            GameManager.SetDeviation(time - Clock.Now);
            now.ServerTime = text;
            DebugInfo?.Invoke($"rec heart:{Clock.Now},{text}");
        }
        catch (ProtocolException)
        {
            // The clock keeps what it had.
        }
    }
}
