namespace Orvane;

/// <summary>A value found at its first reading and kept while there is one.</summary>
public sealed class LazyProperty<T>(Func<T?> getDelegate)
    where T : class
{
    private T? kept;

    public T? property => kept ??= getDelegate();
}

/// <summary>A value that is asked for anew at every reading.</summary>
public sealed class RefStruct<T>(RefStruct<T>.GetAction getAction)
{
    public delegate T GetAction();

    public T StructData => getAction();
}

/// <summary>Compares by several orders, the most important first.</summary>
public sealed class MultilevelComparer<T>(params Comparison<T>[] comparisons) : IComparer<T>
{
    public int Compare(T? x, T? y)
    {
        foreach (var comparison in comparisons)
            if (comparison(x!, y!) is var order and not 0) return order;

        return 0;
    }
}
