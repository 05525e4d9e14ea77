/*
 * Wraps the layer's register and remove calls and keeps a record beside them. Each EXP_Register
 * method calls the facade or view first and then notes the name, and each EXP_Remove method undoes
 * both in the same order. ClearAll walks the record and removes through the same methods, so
 * record and layer shrink together. Commands, proxies and mediators are noted by name, observers
 * by name and context.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Registers the client's commands, proxies, mediators and observers and remembers them, so that the login scene can start
/// from an empty facade. What is registered on the layer directly survives that.
/// </summary>
public static class MvcExpand
{
    public const string COMMAND = "COMMAND";
    public const string PROXY = "PROXY";
    public const string MEDIATOR = "MEDIATOR";
    public const string OBSERVER = "OBSERVER";

    /// <summary>
    /// Observers have no list here, because a name alone does not identify one; asking List for
    /// OBSERVER logs an error and gives null.
    /// </summary>
    private static readonly PerRun<Dictionary<string, List<string>>> names = new(() => new()
    {
        [COMMAND] = [],
        [PROXY] = [],
        [MEDIATOR] = [],
    });

    private static readonly PerRun<List<ObserverVO>> observers = new(() => []);

    /// <summary>The recorded names of a kind, in the order of their first registration.</summary>
    public static IReadOnlyList<string> Recorded(string kind) => names.Value.GetValueOrDefault(kind) ?? [];

    /// <summary>
    /// This is the live list and not a copy, so registering or removing while enumerating it makes
    /// the enumeration throw.
    /// </summary>
    public static IReadOnlyList<ObserverVO> RecordedObservers => observers.Value;

    public static void EXP_RegisterCommand(Facade facade, string notificationName, Func<Command> make)
    {
        facade.RegisterCommand(notificationName, make);
        Record(COMMAND, notificationName);
    }

    public static void EXP_RegisterProxy(Facade facade, Proxy proxy)
    {
        facade.RegisterProxy(proxy);
        Record(PROXY, proxy.Name);
    }

    public static void EXP_RegisterMediator(Facade facade, Mediator mediator)
    {
        facade.RegisterMediator(mediator);
        Record(MEDIATOR, mediator.Name);
    }

    public static void EXP_RegisterObserver(View view, string notificationName, Action<Notification> observer, object? context)
    {
        view.RegisterObserver(notificationName, observer, context);
        var entry = new ObserverVO(notificationName, context);
        // Entries are equal when name and context are, so a second callback for the same pair adds
        // no entry. Removal goes by that pair too.
        if (!observers.Value.Contains(entry)) observers.Value.Add(entry);
    }

    /// <inheritdoc cref="EXP_RegisterObserver(View, string, Action{Notification}, object)"/>
    public static void EXP_RegisterObserver(Notice notice, Action observer, object? context) =>
        EXP_RegisterObserver(GM.facade.View, notice.Name, _ => observer(), context);

    /// <inheritdoc cref="EXP_RegisterObserver(View, string, Action{Notification}, object)"/>
    public static void EXP_RegisterObserver<T>(Notice<T> notice, Action<T> observer, object? context) =>
        EXP_RegisterObserver(GM.facade.View, notice.Name, notification => observer((T)notification.Body!), context);

    public static void EXP_RemoveCommand(Facade facade, string notificationName)
    {
        facade.RemoveCommand(notificationName);
        Cancle(COMMAND, notificationName);
    }

    public static void EXP_RemoveProxy(Facade facade, string proxyName)
    {
        facade.RemoveProxy(proxyName);
        Cancle(PROXY, proxyName);
    }

    public static void EXP_RemoveMediator(Facade facade, string mediatorName)
    {
        facade.RemoveMediator(mediatorName);
        Cancle(MEDIATOR, mediatorName);
    }

    public static void EXP_RemoveObserver(View view, string notificationName, object? context)
    {
        view.RemoveObserver(notificationName, context);
        // A fresh entry is enough to find the recorded one, since ObserverVO compares by value.
        observers.Value.Remove(new ObserverVO(notificationName, context));
    }

    /// <summary>Removes everything recorded: commands, proxies, mediators, then observers.</summary>
    public static void ClearAll()
    {
        var facade = ApplicationFacade.Instance;
        Clear(COMMAND, name => EXP_RemoveCommand(facade, name));
        Clear(PROXY, name => EXP_RemoveProxy(facade, name));
        Clear(MEDIATOR, name => EXP_RemoveMediator(facade, name));

        var listening = observers.Value;
        // Takes the first entry each time because removal shifts the rest forward. The count caps
        // the rounds at the starting length, so entries added meanwhile can't keep the loop going.
        // With three entries, if removing the first also removes the second, two rounds empty the
        // list and the second condition ends it.
        for (var count = listening.Count; count > 0 && listening.Count > 0; count--)
            EXP_RemoveObserver(facade.View, listening[0].NotificationName!, listening[0].NotifyContext);
    }

    internal static void Record(string kind, string name)
    {
        // A name registered again keeps its first place, which is also its place in the order of
        // removal.
        if (List(kind) is { } list && !list.Contains(name)) list.Add(name);
    }

    internal static void Cancle(string kind, string name) => List(kind)?.Remove(name);

    // Removing one part may remove others with it, so the list may be shorter than it was.
    private static void Clear(string kind, Action<string> remove)
    {
        // The indexer throws for an unknown kind, where List would only log.
        var list = names.Value[kind];
        for (var count = list.Count; count > 0 && list.Count > 0; count--) remove(list[0]);
    }

    private static List<string>? List(string kind)
    {
        if (names.Value.TryGetValue(kind, out var list)) return list;

        Log.Error("Wrong core");
        return null;
    }
}
