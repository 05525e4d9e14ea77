namespace Orvane.Engine;

/// <summary>What a template writes as "@path:Method": a method of a script, called by name.</summary>
public sealed record Binding(Node Target, string Method);

/// <summary>
/// A list of handlers. Code adds, replaces and removes its own; a template's bindings are entries like the others.
/// A call runs over a copy, so handlers may change the list.
/// </summary>
public abstract class SignalBase
{
    private readonly List<Entry> entries = [];
    private Entry[]? copy;

    private protected readonly record struct Entry(Delegate? Handler, Binding? Binding, bool Once);

    public int Count => entries.Count;

    public void Clear()
    {
        entries.Clear();
        copy = null;
    }

    internal IEnumerable<Binding> Bindings => entries.Where(entry => entry.Binding is not null).Select(entry => entry.Binding!);

    internal void Bind(Binding binding) => Enter(new Entry(null, binding, false));

    /// <summary>The same handler is not entered twice.</summary>
    private protected void Enter(Entry entry)
    {
        if (entries.Contains(entry)) return;

        entries.Add(entry);
        copy = null;
    }

    private protected void Leave(Delegate handler)
    {
        entries.RemoveAll(entry => handler.Equals(entry.Handler));
        copy = null;
    }

    private protected Entry[] Copy() => copy ??= [.. entries];

    /// <summary>A one-time entry leaves before it runs, so that it can be entered again from inside.</summary>
    private protected void Spend(Entry entry)
    {
        if (!entry.Once) return;

        entries.Remove(entry);
        copy = null;
    }
}

/// <summary>A list of handlers without a value.</summary>
public sealed class Signal : SignalBase
{
    public void Add(Action handler) => Enter(new Entry(handler, null, false));

    /// <summary>Adds a handler for the next call only.</summary>
    public void AddOnce(Action handler) => Enter(new Entry(handler, null, true));

    /// <summary>Replaces everything, template bindings included.</summary>
    public void Set(Action handler)
    {
        Clear();
        Add(handler);
    }

    public void Remove(Action handler) => Leave(handler);

    public void Call()
    {
        if (Count == 0) return;

        foreach (var entry in Copy())
        {
            Spend(entry);
            if (entry.Binding is { } binding) binding.Target.CallByName(binding.Method);
            else Runtime.Guard((Action)entry.Handler!);
        }
    }
}

/// <summary>A list of handlers that are told a value.</summary>
public sealed class Signal<T> : SignalBase
{
    public void Add(Action<T> handler) => Enter(new Entry(handler, null, false));

    /// <summary>Adds a handler for the next call only.</summary>
    public void AddOnce(Action<T> handler) => Enter(new Entry(handler, null, true));

    /// <summary>Replaces everything, template bindings included.</summary>
    public void Set(Action<T> handler)
    {
        Clear();
        Add(handler);
    }

    public void Remove(Action<T> handler) => Leave(handler);

    public void Call(T value)
    {
        if (Count == 0) return;

        foreach (var entry in Copy())
        {
            Spend(entry);
            if (entry.Binding is { } binding) binding.Target.CallByName(binding.Method, value);
            else Runtime.Guard((Action<T>)entry.Handler!, value);
        }
    }
}
