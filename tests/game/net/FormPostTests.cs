/*
 * Posts a form through WWWPost to a bare TCP listener, so that the request can be checked as the
 * text that went over the line. The test then writes the HTTP answer by hand and steps the runtime
 * until the callback has it.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Orvane.Engine;

namespace Orvane.Game.Tests.Net;

public sealed class FormPostTests
{
    [Fact]
    public async Task A_form_is_posted_as_it_is()
    {
        using var run = new Runtime(new RunOptions { Stepped = true, Strict = true });
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var answer = "";
        WWWPost.PostImageHttp($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/faces", "月+1", text => answer = text);

        using var caller = await listener.AcceptTcpClientAsync();
        var heard = "";
        var piece = new byte[4096];
        while (!heard.Contains("data=", StringComparison.Ordinal)) heard += Encoding.UTF8.GetString(piece, 0, await caller.GetStream().ReadAsync(piece));
        Assert.StartsWith("POST /faces ", heard, StringComparison.Ordinal);
        Assert.Contains("Content-Type: application/x-www-form-urlencoded", heard, StringComparison.Ordinal);
        // The plus sign and the Chinese character must go out unescaped: with form encoding the
        // plus would arrive as %2B.
        Assert.EndsWith("\r\n\r\ndata=月+1", heard, StringComparison.Ordinal);

        await caller.GetStream().WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nkept"u8.ToArray());
        // After twenty seconds the loop gives up, and the empty answer fails the comparison below.
        for (var clock = Stopwatch.StartNew(); answer.Length == 0 && clock.Elapsed < TimeSpan.FromSeconds(20); await Task.Delay(1)) run.Step();
        Assert.Equal("kept", answer);
    }
}
