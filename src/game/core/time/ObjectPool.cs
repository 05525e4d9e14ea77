using Orvane.Engine;

namespace Orvane;

/// <summary>Drops what it refers to when it goes back to the pool.</summary>
public interface IClear
{
    void Clear();
}

/// <summary>Plain objects waiting to be used again, by their type.</summary>
public static class ObjectPool
{
    private static readonly PerRun<Dictionary<Type, List<IClear>>> pool = new(() => []);

    /// <summary>The object that has waited longest, or a new one; none when the type can't be made.</summary>
    public static T? GetInstance<T>(Type? type = null) where T : class, IClear
    {
        type ??= typeof(T);
        var free = AddType(type);
        if (free.Count == 0) return GetClassInstance(type) as T;

        var oldest = free[0];
        free.RemoveAt(0);
        return oldest as T;
    }

    public static T? GetInstance<T>(string className) where T : class, IClear =>
        Types.Find(className) is { } type ? GetInstance<T>(type) : null;

    /// <summary>Gives an object back; twice is once.</summary>
    public static void ReturnInstance(IClear? o)
    {
        if (o is null) return;

        o.Clear();
        var free = AddType(o.GetType());
        if (!free.Contains(o)) free.Add(o);
    }

    public static List<IClear> AddType(Type type)
    {
        if (!pool.Value.TryGetValue(type, out var free)) pool.Value[type] = free = [];
        return free;
    }

    public static object? GetClassInstance(Type? type)
    {
        try
        {
            return type is null ? null : Activator.CreateInstance(type);
        }
        catch (MissingMethodException)
        {
            return null;
        }
    }

    public static void Clear(Type type) => pool.Value.Remove(type);

    public static void Clear() => pool.Value.Clear();
}
