/*
 * Checks web calls as raw text, by way of a TCP listener that reads the request and writes the
 * answer itself. Each test gives Hear the call to make and the start, content type and end it
 * expects; Hear also sees to it that the answer reaches the callback.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Orvane.Engine;

namespace Orvane.Game.Tests.Net;

/// <summary>Web calls as they go over the line.</summary>
public sealed class WebCallTests
{
    [Fact]
    public Task A_form_is_posted_as_it_is() => Hear(static (address, answered) => WWWPost.PostImageHttp(address + "/faces", "月+1", answered),
        "POST /faces ", "Content-Type: application/x-www-form-urlencoded", "\r\n\r\ndata=月+1");

    /// <summary>
    /// The question travels in the address, so the request ends with the blank line after its
    /// headers and has no body, though it still names a content type.
    /// </summary>
    [Fact]
    public Task A_question_names_its_type() => Hear(static (address, answered) => WWWNet.Send(address + "/VersionNew.aspx", "gamecode=qv", answered),
        "GET /VersionNew.aspx?gamecode=qv ", "Content-Type: application/json\r\n", "\r\n\r\n");

    /// <summary>
    /// The expected end is checked by the reading loop: reading goes on until the text received so
    /// far ends that way, and only then are start and type compared.
    /// </summary>
    private static async Task Hear(Action<string, Action<string>> call, string start, string type, string end)
    {
        using var run = new Runtime(new RunOptions { Stepped = true, Strict = true });
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var answer = "";
        call($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}", text => answer = text);

        using var caller = await listener.AcceptTcpClientAsync();
        var heard = "";
        var piece = new byte[4096];
        while (!heard.EndsWith(end, StringComparison.Ordinal)) heard += Encoding.UTF8.GetString(piece, 0, await caller.GetStream().ReadAsync(piece));
        Assert.StartsWith(start, heard, StringComparison.Ordinal);
        Assert.Contains(type, heard, StringComparison.Ordinal);

        await caller.GetStream().WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nkept"u8.ToArray());
        for (var clock = Stopwatch.StartNew(); answer.Length == 0 && clock.Elapsed < TimeSpan.FromMinutes(1); await Task.Delay(1)) run.Step();
        Assert.Equal("kept", answer);
    }
}
