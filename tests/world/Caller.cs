using System.Net.Sockets;

namespace Orvane.World.Tests;

/// <summary>A client without a window: a connection, and what comes back on it.</summary>
public sealed class Caller : IDisposable
{
    // Only a world that stands still takes as long, however busy the machine is.
    private const int Patience = 60_000;

    private readonly Func<int> port;
    private TcpClient line = new();
    private FrameReader frames = new();
    private byte[] rest = [];

    public Caller(Func<int> port, string token = "", string userCode = "")
    {
        (this.port, Token, UserCode) = (port, token, userCode);
        Connect();
    }

    public string Token { get; set; }

    public string UserCode { get; set; }

    /// <summary>The player as of the last logon, with all counters pushed since.</summary>
    public Client Player { get; private set; } = new();

    /// <summary>What came before the last reply.</summary>
    public List<Response> Pushes { get; } = [];

    /// <summary>Codes of what came before the last reply, in order.</summary>
    public string PushCodes => string.Join(' ', Pushes.Select(push => push.CommandName));

    public void Connect()
    {
        line.Dispose();
        line = new TcpClient { ReceiveTimeout = Patience, NoDelay = true };
        line.Connect("127.0.0.1", port());
        (frames, rest) = (new FrameReader(), []);
    }

    /// <summary>Signs on to the game, and makes a character if there is none.</summary>
    public Caller Enter(string name = "小兰")
    {
        var logon = Ask<LogonRP>(new LogonRQ { PlayerFace = "DEFAULTPLAYERFACE", Platform = 1 })!;
        if (logon.Result == LogonRP.NoCharacter) logon = Ask<LogonRP>(new CreatePlayerRQ { PlayerName = name })!;
        Player = logon.Client!;
        return this;
    }

    public T? Ask<T>(Request request)
    {
        var reply = Ask(request);
        Assert.True(reply.Success, $"{request.GetType().Name}: {reply.ErrorMsg}");
        return SerializerExtension.Deserialize<T>(reply.Body);
    }

    /// <summary>Sends a request whose reply has nothing to say but that it is done.</summary>
    public Caller Do(Request request)
    {
        Assert.Null(Ask<string>(request));
        return this;
    }

    /// <summary>Sends a request and waits for its reply.</summary>
    public Response Ask(Request request)
    {
        Send(request);
        return Next(request.Code);
    }

    public Response Next(short code)
    {
        Pushes.Clear();
        while (true)
        {
            var response = SerializerExtension.Deserialize<Response>(Read().Body)!;
            if (response.ActionCode > 0)
            {
                Assert.Equal(code, response.ActionCode);
                return response;
            }

            Pushes.Add(response);
            if (response.CommandName == Commands.PLAYERINFO_CHANGED) Take(SerializerExtension.Deserialize<PlayerChangedRP>(response.Body)!);
        }
    }

    public void Send(Request request)
    {
        (request.Token, request.UserCode) = (Token, UserCode);
        Send(Frame.Pack(request.Code, SerializerExtension.Serialize(request)));
    }

    public void Send(byte[] bytes) => line.GetStream().Write(bytes);

    public Frame Read()
    {
        var buffer = new byte[64 * 1024];
        while (true)
        {
            ReadOnlySpan<byte> chunk = rest;
            if (frames.TryRead(ref chunk, out var frame))
            {
                rest = chunk.ToArray();
                return frame;
            }

            var count = line.GetStream().Read(buffer);
            if (count == 0) throw new EndOfStreamException("The world has closed the connection.");

            rest = buffer[..count];
        }
    }

    public void Dispose() => line.Dispose();

    // As the client does it: every member overwrites its namesake.
    private void Take(PlayerChangedRP change)
    {
        foreach (var member in typeof(PlayerChangedRP).GetProperties())
            typeof(Client).GetProperty(member.Name)!.SetValue(Player, member.GetValue(change));
    }
}
