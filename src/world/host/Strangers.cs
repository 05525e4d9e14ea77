using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Orvane.World;

/// <summary>
/// Those at the doors whom nobody knows yet. However many lines one of them opens, and however often, others find room:
/// the oldest lines of an address make way for its newest.
/// </summary>
internal sealed class Strangers(int mostOfOne)
{
    private readonly List<ConnectionContext> lines = [];

    /// <summary>Counts whoever comes in, until she is known or gone.</summary>
    public ConnectionDelegate Watch(ConnectionDelegate serve) => async line =>
    {
        lock (lines)
        {
            lines.Add(line);
            foreach (var old in lines.FindAll(other => Equals(AddressOf(other), AddressOf(line))).SkipLast(mostOfOne)) old.Abort();
        }

        try
        {
            await serve(line).ConfigureAwait(false);
        }
        finally
        {
            Forget(line);
        }
    };

    /// <summary>She has signed on, or has gone. Friends may share an address, so they make way for nobody.</summary>
    public void Forget(ConnectionContext line)
    {
        lock (lines) lines.Remove(line);
    }

    private static IPAddress? AddressOf(ConnectionContext line) => (line.RemoteEndPoint as IPEndPoint)?.Address;
}
