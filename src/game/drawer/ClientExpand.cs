namespace Orvane;

/// <summary>An answer together with whether it was one.</summary>
public sealed class ResponseVO<T>
{
    public bool Success { get; set; }

    public T? Response { get; set; }
}

public static class ClientExpand
{
    /// <summary>A property of the player by its name; none when there is no such property.</summary>
    public static object? EXP_GetPropertyByReflection(this Client client, string propertyName) =>
        typeof(Client).GetProperty(propertyName)?.GetValue(client);
}

public static class RequestExpand
{
    /// <summary>Sends a request whose answer reaches all whom it concerns, and nobody in particular.</summary>
    public static void Send(this Request request) => NetManager.Send(request);
}
