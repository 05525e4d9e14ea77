using System.Net.Sockets;
using Orvane.Protocol;

namespace Orvane.World.Tests;

/// <summary>A client without a window: an account, a connection, and what comes back on it.</summary>
internal sealed class Caller : IDisposable
{
    public const string Password = "一把钥匙";

    private static readonly HttpClient web = new();

    private readonly TestWorld world;
    private TcpClient line = new();
    private FrameReader frames = new();
    private byte[] rest = [];

    public Caller(TestWorld world, string account = "wanderer")
    {
        (this.world, Account) = (world, account);
        Register();
        SignOn();
        Connect();
    }

    public string Account { get; }

    public string Token { get; set; } = "";

    public string UserCode { get; set; } = "";

    /// <summary>The player as of the last logon, with all counters pushed since.</summary>
    public Client Player { get; private set; } = new();

    /// <summary>What came before the last reply.</summary>
    public List<Response> Pushes { get; } = [];

    public static string Get(WorldHost world, string address) => web.GetStringAsync(world.Address + address).GetAwaiter().GetResult();

    public string Register()
    {
        var password = Digest.MD5(Password).ToLowerInvariant();
        return Get(world.Host, $"/Register.aspx?username={Account}&pwd={password}&email=&sign={Digest.MD5(Account + password + world.Keys.AccountSalt)}");
    }

    public string SignOn(string typed = Password)
    {
        var password = Digest.MD5(typed).ToLowerInvariant();
        var answer = Get(world.Host, $"/Login.aspx?username={Account}&pwd={password}&sign={Digest.MD5(Account + password + world.Keys.AccountSalt)}&opendev=qv");
        if (answer.Split(',') is [_, var token, var code]) (Token, UserCode) = (token, code);
        return answer;
    }

    public void Connect()
    {
        line.Dispose();
        line = new TcpClient { ReceiveTimeout = 5000, NoDelay = true };
        line.Connect("127.0.0.1", world.Host.GamePort);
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

    /// <summary>Sends a request and waits for its reply.</summary>
    public Response Ask(Request request)
    {
        Send(request);
        Pushes.Clear();
        while (true)
        {
            var response = SerializerExtension.Deserialize<Response>(Read().Body)!;
            if (response.ActionCode > 0)
            {
                Assert.Equal(request.Code, response.ActionCode);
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
