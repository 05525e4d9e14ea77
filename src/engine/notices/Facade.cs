namespace Orvane.Engine;

/// <summary>
/// The one place where the parts of the game find each other: proxies and mediators by name, commands and observers by notification.
/// </summary>
public class Facade
{
    private static readonly PerRun<Holder> holder = new(() => new Holder());

    private readonly Dictionary<string, Proxy> proxies = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (Mediator Mediator, string[] Interests)> mediators = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Func<Command>> commands = new(StringComparer.Ordinal);

    private sealed class Holder
    {
        public readonly Lock Gate = new();
        public volatile Facade? Facade;
    }

    /// <summary>The game's facade, made at first use. A subclass installs itself with <see cref="Install"/> before that.</summary>
    public static Facade Instance => Install(static () => new Facade());

    public View View { get; } = new();

    /// <summary>Makes the global facade unless there is one, whichever thread comes first.</summary>
    public static Facade Install(Func<Facade> make)
    {
        var now = holder.Value;
        if (now.Facade is { } known) return known;

        lock (now.Gate) return now.Facade ??= make();
    }

    /// <summary>Every handler has returned when this returns.</summary>
    public void Send(string name, object? body = null, string? type = null) => View.Notify(new Notification(name, body, type));

    public void Send(Notice notice) => View.Notify(new Notification(notice.Name));

    public void Send<T>(Notice<T> notice, T body, string? type = null) => View.Notify(new Notification(notice.Name, body, type));

    // ---- commands

    /// <summary>One command a name; a new one replaces it.</summary>
    public void RegisterCommand(string name, Func<Command> make)
    {
        if (!commands.ContainsKey(name)) View.RegisterObserver(name, Execute, this);
        commands[name] = make;
    }

    public void RemoveCommand(string name)
    {
        if (commands.Remove(name)) View.RemoveObserver(name, this);
    }

    // ---- proxies

    /// <summary>A second proxy of the same name replaces the first.</summary>
    public void RegisterProxy(Proxy proxy)
    {
        proxies[proxy.Name] = proxy;
        proxy.OnRegister();
    }

    public Proxy? RetrieveProxy(string name) => proxies.GetValueOrDefault(name);

    public T? RetrieveProxy<T>(string name) where T : Proxy => RetrieveProxy(name) as T;

    public bool HasProxy(string name) => proxies.ContainsKey(name);

    public Proxy? RemoveProxy(string name)
    {
        if (!proxies.Remove(name, out var proxy)) return null;

        proxy.OnRemove();
        return proxy;
    }

    // ---- mediators

    /// <summary>A second mediator of the same name is ignored, the first stays.</summary>
    public void RegisterMediator(Mediator mediator)
    {
        if (mediators.ContainsKey(mediator.Name)) return;

        string[] interests = [.. mediator.ListNotificationInterests()];
        mediators[mediator.Name] = (mediator, interests);
        foreach (var interest in interests) View.RegisterObserver(interest, mediator.HandleNotification, mediator);
        mediator.OnRegister();
    }

    public Mediator? RetrieveMediator(string name) => mediators.TryGetValue(name, out var entry) ? entry.Mediator : null;

    public T? RetrieveMediator<T>(string name) where T : Mediator => RetrieveMediator(name) as T;

    public bool HasMediator(string name) => mediators.ContainsKey(name);

    public Mediator? RemoveMediator(string name)
    {
        if (!mediators.Remove(name, out var entry)) return null;

        foreach (var interest in entry.Interests) View.RemoveObserver(interest, entry.Mediator);
        entry.Mediator.OnRemove();
        return entry.Mediator;
    }

    private void Execute(Notification notification)
    {
        if (commands.TryGetValue(notification.Name, out var make)) make().Execute(notification);
    }
}
