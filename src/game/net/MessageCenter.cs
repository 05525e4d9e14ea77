using Orvane;
using Orvane.Engine;

namespace NetCore;

/// <summary>Takes an event's bytes.</summary>
public delegate void MessageDelegate(byte[]? data);

/// <summary>Brings what happens on the connection's threads to the main thread, one event a frame.</summary>
public static class MessageCenter
{
    public const short CONNECT_CLOSED = 993;
    public const short HEART_SUCCESS = 994;
    public const short CONNECT_SUCCESS = 995;
    public const short CONNECT_FAILED = 996;
    public const short SEND_FAILED = 997;
    public const short REV_FAILED = 998;
    public const short REV_SUCCESS = 999;

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public readonly Queue<(short Code, byte[]? Data, TcpLink? From)> Queue = new();
        public readonly Dictionary<short, MessageDelegate> Handlers = [];
    }

    /// <summary>Events that wait for their frame.</summary>
    public static int Waiting
    {
        get
        {
            var queue = state.Value.Queue;
            lock (queue) return queue.Count;
        }
    }

    /// <summary>One handler a code; a second one is an error.</summary>
    public static void RegisterHandler(short msgcode, MessageDelegate action) => state.Value.Handlers.Add(msgcode, action);

    /// <summary>From any thread. What a connection tells is passed over when another has taken its place by then.</summary>
    internal static void Notify(short code, byte[]? data, TcpLink? from = null)
    {
        var queue = state.Value.Queue;
        lock (queue) queue.Enqueue((code, data, from));
    }

    public static void HandleMessages()
    {
        var now = state.Value;
        (short Code, byte[]? Data, TcpLink? From) message;
        lock (now.Queue)
            if (!now.Queue.TryDequeue(out message)) return;

        if (message.From is not { IsForgotten: true } && now.Handlers.TryGetValue(message.Code, out var handler)) handler(message.Data);
    }
}
