/*
 * Checks how web requests end, either with text or as failed, against an in-memory table, a
 * loopback server and addresses that must not be called. The nested script makes the requests and
 * waits for them inside a routine, noting one outcome per address, so a test has to step the
 * runtime before it compares the list. Serve plays the other end for a single connection. The
 * network runs in real time while the runtime stands still between steps, which is why the tests
 * poll with a time limit.
 */
using System.Collections;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvane.Engine.Tests.Data;

public sealed class WebRequestTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });

    public void Dispose() => run.Dispose();

    private sealed class Reader : Script
    {
        public List<string> Read { get; } = [];

        public IEnumerator Ask(params string[] addresses)
        {
            // ToArray makes all the requests before the first is waited for. Without it, Select
            // would make each one as the loop reached it.
            var requests = addresses.Select(WebRequest.Get).ToArray();
            foreach (var request in requests)
            {
                yield return request;
                Read.Add(request.HasFailed ? "failed" : request.Text);
            }
        }
    }

    [Fact]
    public void Answers_come_from_a_table()
    {
        // An empty body and a missing entry both have to end as "failed"; neither may hold up the
        // routine.
        WebRequest.Table = address => address == "http://a/one" ? "one"u8.ToArray() : address == "http://a/empty" ? [] : null;
        var reader = new Node("reader").Add<Reader>();
        reader.StartRoutine(reader.Ask("http://a/one", "http://a/empty", "http://a/none"));
        run.RunUntil(() => reader.Read.Count == 3, 1);
        Assert.Equal(["one", "failed", "failed"], reader.Read);
        Assert.Null(WebRequest.Get("http://a/one").Picture);
    }

    // A server that answers, refuses, promises more than it sends, and an address that is none: whoever waits goes on.
    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\none", "one")]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 3\r\n\r\none", "failed")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\none", "failed")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", "failed")]
    [InlineData("nonsense\r\n\r\n", "failed")]
    [InlineData(null, "failed")]
    public void Every_request_ends(string? answer, string read)
    {
        // Port 0 lets the system choose a free port, which is then read from the listener.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        if (answer is not null) _ = Serve(listener, answer);

        var reader = new Node("reader").Add<Reader>();
        reader.StartRoutine(reader.Ask(answer is null ? "wrong://a b" : $"http://{listener.LocalEndpoint}/"));
        // The routine can't go on by itself, so this waits until no request is open, for a minute
        // at most. One step then resumes it.
        for (var clock = Stopwatch.StartNew(); WebRequest.OpenCount > 0 && clock.Elapsed.TotalMinutes < 1;) Thread.Yield();
        run.Step();
        Assert.Equal([read], reader.Read);
    }

    [Theory]
    [InlineData("93.184.216.34", true)]
    [InlineData("172.32.0.1", true)]
    [InlineData("2606:2800:220:1::1", true)]
    [InlineData("127.0.0.1", false)]
    [InlineData("0.0.0.0", false)]
    [InlineData("10.1.2.3", false)]
    [InlineData("172.16.0.1", false)]
    [InlineData("192.168.1.1", false)]
    [InlineData("169.254.169.254", false)]
    [InlineData("::1", false)]
    [InlineData("::ffff:127.0.0.1", false)]
    [InlineData("fe80::1", false)]
    [InlineData("fd00::1", false)]
    public void A_stranger_may_point_at_the_world_outside_only(string address, bool isOutside) => Assert.Equal(isOutside, WebRequest.IsOutside(IPAddress.Parse(address)));

    [Fact]
    public void What_a_stranger_points_at_is_not_called_here()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();

        // The name resolves to a loopback address. Besides the failure, the listener must see no
        // waiting connection, which shows that nothing was sent first and rejected later.
        var request = WebRequest.GetOutside(100, $"http://localhost:{((IPEndPoint)listener.LocalEndpoint).Port}/");
        for (var clock = Stopwatch.StartNew(); !request.IsDone && clock.Elapsed.TotalMinutes < 1;) Thread.Yield();

        Assert.True(request.HasFailed);
        Assert.False(listener.Pending());
    }

    private static async Task Serve(TcpListener listener, string answer)
    {
        using var client = await listener.AcceptTcpClientAsync();
        var stream = client.GetStream();
        _ = await stream.ReadAsync(new byte[4096]);
        await stream.WriteAsync(Encoding.ASCII.GetBytes(answer));
        // Ending the sending half tells the client that no more will come, so a promise of 9 bytes
        // with 3 sent is found out. The read after it keeps the connection open until the client
        // closes its side or sends more.
        client.Client.Shutdown(SocketShutdown.Send);
        _ = await stream.ReadAsync(new byte[4096]);
    }
}
