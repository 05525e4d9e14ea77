namespace Orvane.Engine;

/// <summary>Marks a static that stays the same in every run of the process: a cache of facts about types, a constant table.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SameInEveryRunAttribute : Attribute;

/// <summary>
/// A static value that belongs to one run of the game. A process may play many runs, one after the other;
/// the value is made anew at its first use in each.
/// </summary>
public sealed class PerRun<T>(Func<T> make)
{
    private readonly Lock gate = new();
    private int run = -1;
    private T value = default!;

    public T Value
    {
        get
        {
            if (run == Runtime.RunNumber) return value;

            lock (gate)
            {
                if (run == Runtime.RunNumber) return value;

                value = make();
                run = Runtime.RunNumber;
                return value;
            }
        }
        set
        {
            lock (gate)
            {
                this.value = value;
                run = Runtime.RunNumber;
            }
        }
    }
}
