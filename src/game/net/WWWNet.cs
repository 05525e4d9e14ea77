using System.Net.Http.Headers;
using System.Text;
using NetCore;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>
/// Web calls that answer with a text. Whatever happens, exactly one of the two callbacks runs, on the main thread.
/// An error status counts as a failure. Nothing is tried twice.
/// </summary>
public static class WWWNet
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    [SameInEveryRun] private static readonly HttpClient client = new(new SocketsHttpHandler
    {
        MaxConnectionsPerServer = 1000,
        AllowAutoRedirect = false,
        UseProxy = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
        // A friend's world takes a game without a name for one that doesn't know its last levels.
        DefaultRequestHeaders = { UserAgent = { new ProductInfoHeaderValue("Orvane", "2") } },
    };

    private static readonly PerRun<Sink> sink = new(() => new Sink());

    private sealed class Sink
    {
        public DebugDelegate? Debug;
    }

    /// <summary>Hears that answers came and why calls failed, never what an answer says.</summary>
    public static DebugDelegate? Debug { get => sink.Value.Debug; set => sink.Value.Debug = value; }

    /// <summary>Asks an address with a query.</summary>
    public static void Send(string url, string data, Action<string>? callback, Action? failed = null, TimeSpan? patience = null) =>
        Ask(() => Get($"{url}?{data}"), callback, failed, patience ?? Patience);

    public static string MD5(string input) => Digest.MD5(input);

    /// <summary>Servers may choose the form of their answer by the type that is named.</summary>
    internal static HttpRequestMessage Get(string url) =>
        new(HttpMethod.Get, url) { Content = new ByteArrayContent([]) { Headers = { ContentType = new MediaTypeHeaderValue("application/json") } } };

    internal static void Ask(Func<HttpRequestMessage> make, Action<string>? callback, Action? failed, TimeSpan patience)
    {
        if (WebRequest.Table is { } table)
        {
            using var asked = make();
            var answer = table(asked.RequestUri!.OriginalString);
            Runtime.Post(() =>
            {
                if (answer is null) failed?.Invoke();
                else callback?.Invoke(Encoding.UTF8.GetString(answer));
            });
            return;
        }

        var end = Traffic.Call();
        _ = Task.Run(async () =>
        {
            try
            {
                using var request = make();
                using var limit = new CancellationTokenSource(Clock.Patience(patience));
                using var reply = await client.SendAsync(request, limit.Token).ConfigureAwait(false);
                reply.EnsureSuccessStatusCode();
                var text = await reply.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false);
                Runtime.Post(() =>
                {
                    Debug?.Invoke("HTTP消息到达:");
                    callback?.Invoke(text);
                });
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException or IOException or UriFormatException or InvalidOperationException)
            {
                // Addresses can hold digests in their query, so only the kind of failure is told.
                var reason = error is HttpRequestException { StatusCode: { } status } ? $"{(int)status}" : error.GetType().Name;
                Runtime.Post(() =>
                {
                    Debug?.Invoke($"HTTP: {reason}");
                    failed?.Invoke();
                });
            }
            finally
            {
                end();
            }
        });
    }
}

/// <summary>Posts a JSON text, or gets what stands at an address.</summary>
public static class WWWPost
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    public static void Send(string url, string? data, Action<string>? callback, Action? failed = null) => WWWNet.Ask(
        () => new HttpRequestMessage(HttpMethod.Post, url) { Content = new StringContent(data ?? "", Encoding.UTF8, "application/json") },
        callback, failed, Patience);

    /// <summary>Posts a text as the field "data" of a form. It is sent as it is.</summary>
    public static void PostImageHttp(string url, string? data, Action<string>? callback, Action? failed = null) => WWWNet.Ask(
        () => new HttpRequestMessage(HttpMethod.Post, url) { Content = new StringContent("data=" + data, Encoding.UTF8, "application/x-www-form-urlencoded") },
        callback, failed, Patience);

    public static void GETSend(string url, Action<string>? callback, Action? failed = null) =>
        WWWNet.Ask(() => WWWNet.Get(url), callback, failed, Patience);
}
