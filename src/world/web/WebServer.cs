using System.Text.Json;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Orvane.World;

/// <summary>Answers a web request with a text; none when there is nothing at its address.</summary>
internal delegate Task<string?> WebAnswer(HttpRequest request);

/// <summary>All web parties behind one address.</summary>
/// <param name="isForNeighbours">The operator has opened the world to other machines.</param>
internal sealed class WebServer(IReadOnlyDictionary<string, WebAnswer> answers, ResourceServer resources, bool isForNeighbours, Action<Exception> failed)
    : IHttpApplication<HttpContext>
{
    private long open;

    /// <summary>Requests that are being answered.</summary>
    public long Open => Interlocked.Read(ref open);

    public HttpContext CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    public void DisposeContext(HttpContext context, Exception? exception) { }

    public async Task ProcessRequestAsync(HttpContext context)
    {
        Interlocked.Increment(ref open);
        try
        {
            if (!IsWelcome(context.Request)) context.Response.StatusCode = StatusCodes.Status403Forbidden;
            else if (!await Answer(context).ConfigureAwait(false)) context.Response.StatusCode = StatusCodes.Status404NotFound;
        }
        catch (BadHttpRequestException error)
        {
            context.Response.StatusCode = error.StatusCode;
        }
        catch (JsonException)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            failed(error);
            if (!context.Response.HasStarted) context.Response.StatusCode = StatusCodes.Status500InternalServerError;
        }
        finally
        {
            Interlocked.Decrement(ref open);
        }
    }

    // A page in the player's browser can send requests to this machine, too. It gives itself away by its origin, or by the name it was tricked into.
    private bool IsWelcome(HttpRequest request) =>
        !request.Headers.ContainsKey("Origin")
        && (isForNeighbours || request.Host.Host is "127.0.0.1" or "localhost");

    private async Task<bool> Answer(HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        if (path.StartsWith(ResourceServer.Root, StringComparison.Ordinal)) return await resources.Serve(context, path[ResourceServer.Root.Length..]).ConfigureAwait(false);
        if (!answers.TryGetValue(path, out var answer) || await answer(context.Request).ConfigureAwait(false) is not { } text) return false;

        context.Response.ContentType = "text/plain; charset=utf-8";
        await context.Response.WriteAsync(text).ConfigureAwait(false);
        return true;
    }
}
