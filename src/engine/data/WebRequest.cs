using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvane.Engine;

/// <summary>Gets what stands at an address, for routines to wait for. It always ends: with an answer, an error or a time-out.</summary>
public sealed class WebRequest : IWaitable
{
    private const int MostBytes = 256 << 20;
    private const int PieceSize = 64 << 10;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    // A large file may take its time, as long as something keeps coming. Many systems name a proxy for the web. It can't be
    // asked for the player's own world, and the line to a world elsewhere goes straight, too.
    [SameInEveryRun] private static readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = Timeout.InfiniteTimeSpan };
    [SameInEveryRun] private static readonly HttpClient outside = new(new SocketsHttpHandler { ConnectCallback = ConnectOutside, UseProxy = false }) { Timeout = Timeout.InfiniteTimeSpan };

    private static readonly PerRun<State> state = new(() => new State());

    private readonly int mostBytes;
    private readonly HttpClient way;
    private readonly Func<byte[], byte[]?>? take;
    private byte[] bytes = [];
    private volatile bool isDone;

    private sealed class State
    {
        public Func<string, byte[]?>? Table;
        public int Open;
    }

    private WebRequest(string address, int mostBytes, HttpClient way, Func<byte[], byte[]?>? take) =>
        (Address, this.mostBytes, this.way, this.take) = (address, mostBytes, way, take);

    /// <summary>Answers in place of the outside world; tests set it.</summary>
    public static Func<string, byte[]?>? Table { get => state.Value.Table; set => state.Value.Table = value; }

    /// <summary>Requests on their way. A stepped run waits for them before its next frame.</summary>
    public static int OpenCount => Volatile.Read(ref state.Value.Open);

    public string Address { get; }

    public bool IsDone => isDone;

    /// <summary>No answer, an error status, or nothing in the answer.</summary>
    public bool HasFailed => isDone && bytes.Length == 0;

    public byte[] Bytes => isDone ? bytes : [];

    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    /// <summary>The answer as a picture; none when it is none.</summary>
    public Picture? Picture => Drawing.Is(Bytes) || Engine.Picture.CanRead(Bytes) ? Engine.Picture.FromFile(Path.GetFileNameWithoutExtension(Address), Bytes) : null;

    public static WebRequest Get(string address) => GetAtMost(MostBytes, address);

    /// <summary>A longer answer counts as none.</summary>
    /// <param name="take">What to make of the answer, or none to refuse it. It may take long: it has a thread of its own.</param>
    public static WebRequest GetAtMost(int mostBytes, string address, Func<byte[], byte[]?>? take = null) => Get(mostBytes, address, client, take);

    /// <summary>For addresses that strangers give: they can't make the program call this machine or its neighbours.</summary>
    public static WebRequest GetOutside(int mostBytes, string address) => Get(mostBytes, address, outside);

    private static WebRequest Get(int mostBytes, string address, HttpClient way, Func<byte[], byte[]?>? take = null)
    {
        var request = new WebRequest(address, mostBytes, way, take);
        if (Table is { } table) request.End(table(address) is { } answer && answer.Length <= mostBytes ? request.Take(answer) : null);
        else _ = request.Ask(state.Value);
        return request;
    }

    // Asked of the address that is called in the end, so neither a name nor a redirection leads around it.
    private static async ValueTask<Stream> ConnectOutside(SocketsHttpConnectionContext context, CancellationToken end)
    {
        var addresses = Array.FindAll(await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, end).ConfigureAwait(false), IsOutside);
        if (addresses.Length == 0) throw new IOException("The address lies in this machine or its network.");

        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(addresses, context.DnsEndPoint.Port, end).ConfigureAwait(false);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    internal static bool IsOutside(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) address = address.MapToIPv4();
        return address.GetAddressBytes() is [var first, var second, _, _]
            ? (first, second) is not ((0 or 10 or 127 or >= 224, _) or (100, >= 64 and < 128) or (169, 254) or (172, >= 16 and < 32) or (192, 168))
            : !(IPAddress.IsLoopback(address) || address.Equals(IPAddress.IPv6Any) || address.IsIPv6LinkLocal || address.IsIPv6SiteLocal || address.IsIPv6UniqueLocal || address.IsIPv6Multicast);
    }

    private async Task Ask(State run)
    {
        Interlocked.Increment(ref run.Open);
        byte[]? answer = null;
        try
        {
            answer = Take(await Download().ConfigureAwait(false));
        }
        catch (Exception error)
        {
            // Whatever it is, from a wrong address to a server that falls silent: who waits goes on.
            Log.Info($"No answer from {(Uri.TryCreate(Address, UriKind.Absolute, out var uri) ? uri.Host : "a wrong address")}: {error.GetType().Name}");
        }

        End(answer);
        Interlocked.Decrement(ref run.Open);
    }

    private async Task<byte[]> Download()
    {
        using var silence = new CancellationTokenSource(Clock.Patience(patience));
        using var response = await way.GetAsync(Address, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        await using var stream = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        using var whole = new MemoryStream();
        var piece = new byte[PieceSize];
        for (int read; (read = await stream.ReadAsync(piece, silence.Token).ConfigureAwait(false)) > 0; silence.CancelAfter(Clock.Patience(patience)))
        {
            if (whole.Length + read > mostBytes) throw new InvalidDataException("The answer is too large.");

            whole.Write(piece, 0, read);
        }

        return whole.ToArray();
    }

    private byte[]? Take(byte[] answer) => take is null ? answer : take(answer);

    private void End(byte[]? answer)
    {
        bytes = answer ?? [];
        isDone = true;
    }
}
