namespace Orvane.Engine;

/// <summary>Something the game does when a notification comes. A fresh one is made each time.</summary>
public abstract class Command
{
    public abstract void Execute(Notification notification);
}

/// <summary>Holds data and is found by its name.</summary>
public class Proxy(string name, object? data = null)
{
    public string Name { get; } = name;

    public object? Data { get; set; } = data;

    public virtual void OnRegister() { }

    public virtual void OnRemove() { }
}

/// <summary>Ties a screen to the notifications it answers.</summary>
public class Mediator(string name, object? viewComponent = null)
{
    private readonly Dictionary<string, Action<Notification>> answers = new(StringComparer.Ordinal);

    public string Name { get; } = name;

    public object? ViewComponent { get; set; } = viewComponent;

    /// <summary>Asked once, at registration.</summary>
    public virtual IReadOnlyCollection<string> ListNotificationInterests() => answers.Keys;

    public virtual void HandleNotification(Notification notification)
    {
        if (answers.TryGetValue(notification.Name, out var answer)) answer(notification);
    }

    public virtual void OnRegister() { }

    public virtual void OnRemove() { }

    protected void On(Notice notice, Action answer) => answers[notice.Name] = _ => answer();

    protected void On<T>(Notice<T> notice, Action<T> answer) => answers[notice.Name] = notification => answer((T)notification.Body!);
}

/// <summary>A mediator that knows the kind of its screen.</summary>
public class Mediator<TView>(string name, TView view) : Mediator(name, view)
    where TView : class
{
    public TView View => (TView)ViewComponent!;
}
