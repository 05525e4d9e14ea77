using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane.Game.Tests.Net;

/// <summary>A game server that says what a test wants, on a real connection, and a client that is stepped by hand.</summary>
internal sealed class Peer : IDisposable
{
    private static readonly TimeSpan Limit = TimeSpan.FromMinutes(1);

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly AutoResetEvent moment = new(false);
    private readonly Socket deaf = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private TcpClient? client;
    private FrameReader written = new();
    private long framesWritten;

    public Peer()
    {
        Run = new Runtime(new RunOptions { Stepped = true });
        Log.Sink = (level, text) => Lines.Add($"{level}: {text}");
        listener.Start();
        Manager = new Node("NetManager").Add<NetManager>();
        Manager.Node.KeepAcrossScenes();
        GM.facade.View.RegisterObserver(Notices.ShowBubble.Name, notice => Bubbles.Add((string)notice.Body!), this);
    }

    public Runtime Run { get; }

    public NetManager Manager { get; }

    public List<string> Bubbles { get; } = [];

    public List<string> Lines { get; } = [];

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public bool HasCaller => listener.Pending();

    /// <summary>Connects the client and answers its logon.</summary>
    public void Connect(LogonRP? answer = null)
    {
        LoginMediator.lastAddr = "127.0.0.1";
        LoginMediator.lastPort = Port;
        Session.Current.Reconnect();
        Accept();
        Reply(MsgCode.LOGON_RQ, answer ?? new LogonRP { Result = LogonRP.NoCharacter });
        Until(static () => Session.Current.State != SessionState.Reconnecting);
    }

    /// <summary>Lets the next caller in and reads its logon.</summary>
    public void Accept()
    {
        Greet();
        Assert.Equal(MsgCode.LOGON_RQ, Read().Code);
    }

    /// <summary>Lets the next caller in, and no more.</summary>
    public void Greet()
    {
        Until(() => HasCaller);
        client = listener.AcceptTcpClient();
        (written, framesWritten) = (new FrameReader(), 0);
        client.ReceiveTimeout = (int)Limit.TotalMilliseconds;
    }

    /// <summary>The client's next request. A heartbeat comes whenever the test is slow, so it counts only where it is asked for.</summary>
    public Frame Read()
    {
        while (true)
            if (ReadAny() is { Code: not Frame.Heartbeat } frame) return frame;
    }

    /// <summary>The next frame from the client.</summary>
    public Frame ReadAny()
    {
        Until(() => client!.Available > 0);
        var reader = new FrameReader();
        var one = new byte[1];
        while (client!.GetStream().Read(one) == 1)
        {
            ReadOnlySpan<byte> chunk = one;
            if (reader.TryRead(ref chunk, out var frame)) return frame;
        }

        throw new InvalidOperationException("The client has closed the connection.");
    }

    /// <summary>Sends it, and waits until the client has it: its clock doesn't run on meanwhile.</summary>
    public void Send(params ReadOnlySpan<byte> bytes)
    {
        client!.GetStream().Write(bytes);
        while (written.TryRead(ref bytes, out _)) framesWritten++;
        SpinWait.SpinUntil(() => !NetCore.NetCoreClient.Connected || (!written.Broken && Traffic.FramesReceived >= framesWritten), Limit);
    }

    public void Reply(short code, object? body = null, bool success = true, string? error = null, int errorCode = 0) => Send(Pack(new Response
    {
        ActionCode = code,
        Success = success,
        ErrorMsg = error,
        ErrorCode = errorCode,
        Body = body switch { null => null, string text => SerializerExtension.Serialize(text), LogonRP logon => SerializerExtension.Serialize(logon), BattleRP battle => SerializerExtension.Serialize(battle), _ => throw new NotSupportedException() },
    }));

    public static byte[] Pack(Response response) => Frame.Pack(1, SerializerExtension.Serialize(response));

    /// <inheritdoc cref="Send"/>
    public void HangUp()
    {
        client!.Dispose();
        SpinWait.SpinUntil(static () => !NetCore.NetCoreClient.Connected && Traffic.OpenCalls == 0, Limit);
    }

    /// <summary>Takes no more callers. It keeps its door: else another test's world might move in and answer.</summary>
    public void Close()
    {
        var door = listener.LocalEndpoint;
        listener.Stop();
        deaf.Bind(door);
    }

    /// <summary>Steps the client slowly enough for a real connection.</summary>
    public void Until(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition();)
        {
            if (clock.Elapsed > Limit) throw new TimeoutException("What was waited for did not come. " + string.Join('\n', Lines.TakeLast(12)));

            // Its patience is game time, and connecting takes real time.
            if (Traffic.OpenCalls == 0 && Engine.WebRequest.OpenCount == 0) Run.Step();
            moment.WaitOne(1);
        }
    }

    public void Dispose()
    {
        Run.Dispose();
        client?.Dispose();
        listener.Dispose();
        deaf.Dispose();
        moment.Dispose();
    }
}
