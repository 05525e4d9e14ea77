using System.Net;
using System.Net.Sockets;

namespace Orvane.World;

/// <summary>
/// The addresses of a world. They take callers from the first moment, so a game can be sent to a world that is still being built:
/// whoever knocks waits.
/// </summary>
public sealed class WorldDoors : IDisposable
{
    private const int HeldCallers = 64;

    public WorldDoors(WorldSettings settings)
    {
        var address = IPAddress.Parse(settings.Host);
        (Game, Web) = (Open(address, settings.GamePort), Open(address, settings.WebPort));
        (GamePort, WebPort) = (PortOf(Game), PortOf(Web));
        Address = $"http://{(address.Equals(IPAddress.Any) ? IPAddress.Loopback : address)}:{WebPort}";
        IsForNeighbours = !IPAddress.IsLoopback(address);
    }

    public int GamePort { get; }

    public int WebPort { get; }

    /// <summary>Root of the account, notice and resource servers, without a slash at the end.</summary>
    public string Address { get; }

    /// <summary>Other machines can knock, too.</summary>
    public bool IsForNeighbours { get; }

    internal Socket Game { get; }

    internal Socket Web { get; }

    /// <summary>The address of a world elsewhere, as people write it: 192.168.1.5 will do.</summary>
    /// <exception cref="FormatException">It can't be one. The message says what one looks like.</exception>
    public static string AddressOf(string text)
    {
        var name = text.Trim().TrimEnd('/');
        var whole = name.Contains("://") ? name : name.Contains(':') ? $"http://{name}" : $"http://{name}:{new WorldSettings().WebPort}";
        return Uri.TryCreate(whole, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"
            ? whole
            : throw new FormatException($"\"{text}\" is no address of a world. One looks like http://192.168.1.5:{new WorldSettings().WebPort}.");
    }

    public void Dispose()
    {
        Game.Dispose();
        Web.Dispose();
    }

    private static int PortOf(Socket door) => ((IPEndPoint)door.LocalEndPoint!).Port;

    private static Socket Open(IPAddress address, int port)
    {
        try
        {
            return Listen(address, port);
        }
        catch (SocketException)
        {
            // Somebody else has it. Any free one does: the client is told.
            return Listen(address, 0);
        }
    }

    private static Socket Listen(IPAddress address, int port)
    {
        var door = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            door.Bind(new IPEndPoint(address, port));
            door.Listen(HeldCallers);
            return door;
        }
        catch
        {
            door.Dispose();
            throw;
        }
    }
}
