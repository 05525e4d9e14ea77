using Orvane.Engine;

namespace Orvane;

/// <summary>The login page's mediator. It knows the game server that was chosen last.</summary>
public static class LoginMediator
{
    private static readonly PerRun<Server> server = new(() => new Server());

    private sealed class Server
    {
        public string? Address;
        public int Port;
    }

    public static string? lastAddr { get => server.Value.Address; set => server.Value.Address = value; }

    public static int lastPort { get => server.Value.Port; set => server.Value.Port = value; }
}
