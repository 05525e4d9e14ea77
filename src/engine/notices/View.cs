namespace Orvane.Engine;

/// <summary>
/// Who listens to which notification. Delivery is synchronous and in order of registration: observers added meanwhile
/// do not get this notification, observers removed meanwhile are skipped, and one that fails does not silence the others.
/// </summary>
public sealed class View
{
    private readonly Dictionary<string, Observer[]> observers = new(StringComparer.Ordinal);

    private sealed record Observer(Action<Notification> Handler, object? Context)
    {
        public bool IsRemoved { get; set; }
    }

    public void RegisterObserver(string name, Action<Notification> handler, object? context) =>
        observers[name] = [.. observers.GetValueOrDefault(name, []), new Observer(handler, context)];

    public void RegisterObserver(Notice notice, Action handler, object? context) => RegisterObserver(notice.Name, _ => handler(), context);

    public void RegisterObserver<T>(Notice<T> notice, Action<T> handler, object? context) =>
        RegisterObserver(notice.Name, notification => handler((T)notification.Body!), context);

    /// <summary>Removes the first observer of that context. Nothing happens when there is none.</summary>
    public void RemoveObserver(string name, object? context)
    {
        if (!observers.TryGetValue(name, out var list)) return;

        var at = Array.FindIndex(list, observer => Equals(observer.Context, context));
        if (at < 0) return;

        list[at].IsRemoved = true;
        observers[name] = [.. list.Where((_, index) => index != at)];
    }

    public void Notify(Notification notification)
    {
        if (!observers.TryGetValue(notification.Name, out var list)) return;

        foreach (var observer in list)
            if (!observer.IsRemoved) Runtime.Guard(observer.Handler, notification);
    }
}
