/*
 * Keeps calls with the game time at which they are due. Add enters them, Remove only marks them as
 * over, and Run makes the due calls and then drops the marked ones.
 */
namespace Orvane.Engine;

/// <summary>Delayed and repeated calls by method name. They survive hiding and end with their object.</summary>
internal sealed class Calls
{
    /// <summary>
    /// Lets a call through whose time lies a hair after now because of rounding in repeated sums.
    /// </summary>
    private const double Tolerance = 1e-6;

    private readonly List<Entry> entries = [];
    /// <summary>
    /// Run loops over this list, so a called method may add entries; those wait for the next Run.
    /// </summary>
    private readonly List<Entry> due = [];

    private sealed class Entry
    {
        public required Script Script;
        public required string Method;
        public required double At;
        public required double Every;
        public bool IsOver;
    }

    /// <summary>
    /// A negative delay counts as 0, and a repeat of 0 or less means once.
    /// </summary>
    public void Add(Script script, string method, float after, float every)
    {
        if (script.IsDead) return;
        if (!Methods.Has(script.GetType(), method))
        {
            Log.WarnOnce($"{script} has no method {method} to be called later.");
            return;
        }

        entries.Add(new Entry { Script = script, Method = method, At = Clock.ExactTime + Math.Max(0, after), Every = every });
    }

    public void Remove(Script script, string? method)
    {
        foreach (var entry in entries)
            if (entry.Script == script && (method is null || entry.Method == method)) entry.IsOver = true;
    }

    /// <summary>Runs everything that is due, in the order of its time: a short repeat comes more than once in a long frame.</summary>
    public void Run()
    {
        if (entries.Count == 0) return;

        var now = Clock.ExactTime + Tolerance;
        due.Clear();
        foreach (var entry in entries)
            if (!entry.IsOver && entry.At <= now) due.Add(entry);

        // With At 1.0, Every 0.1 and now 1.25, it runs for 1.0, 1.1 and 1.2, then leaves at 1.3.
        while (due.Count > 0)
        {
            var next = due[0];
            foreach (var entry in due)
                if (entry.At < next.At) next = entry;

            if (next.IsOver || next.At > now)
            {
                due.Remove(next);
                continue;
            }

            // Moved on before the call, so that a Remove from within the method has the last word.
            if (next.Every > 0) next.At += next.Every;
            else next.IsOver = true;
            Methods.Call(next.Script, next.Method, null);
        }

        entries.RemoveAll(entry => entry.IsOver);
    }
}
