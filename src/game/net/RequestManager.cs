using Orvane.Engine;

namespace Orvane;

/// <summary>Sends a request unless one of the same code has just gone out: a nervous finger buys once.</summary>
public sealed class RequestManager
{
    private const float HoldSeconds = 2;

    private static readonly PerRun<RequestManager> instance = new(() => new RequestManager());

    private readonly HashSet<short> requestDic = [];

    private RequestManager() { }

    public static RequestManager GetInstance() => instance.Value;

    /// <returns>Whether it was sent. Only then there is something to wait for.</returns>
    public bool send(Request request)
    {
        var code = request.Code;
        if (!requestDic.Add(code)) return false;

        Timer.invoke(() => requestDic.Remove(code), HoldSeconds);
        request.Send();
        return true;
    }
}
