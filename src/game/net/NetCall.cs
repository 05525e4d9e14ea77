using Orvane.Engine;

namespace Orvane;

/// <summary>A request on its way. Replies of one code answer the requests of that code in their order.</summary>
public sealed class NetCall(Request request, Action<Response>? secCall, Action<Response>? errorCall)
{
    public Request Request { get; } = request;

    public Action<Response>? secCall { get; private set; } = secCall;

    public Action<Response>? errorCall { get; private set; } = errorCall;

    public double SentAt { get; } = Clock.Uptime;

    /// <summary>Nobody waits for the answer any more, but it will come and must find its own place.</summary>
    public void Abandon()
    {
        secCall = null;
        errorCall = null;
    }
}

/// <summary>How a request ended.</summary>
public enum NetOutcome { Answered, Refused, Lost, TimedOut }
