namespace Orvane.Engine;

/// <summary>The points of a frame at which active scripts are called, in this order.</summary>
internal enum Phase
{
    Tick,
    Frame,
    Tween,
    Late,
    Scroll,
    Skeleton,
    Animator,
    Particle,
    Trail,
}

/// <summary>A component of the layer that moves by itself: called at one point of each frame while it is active.</summary>
internal interface IStepped
{
    Phase Phase { get; }

    void Step(float seconds);
}

/// <summary>
/// The active scripts of one phase, oldest first. Whoever is switched on during a pass waits for the next one;
/// whoever is switched off is not called any more.
/// </summary>
internal sealed class PhaseList
{
    private readonly List<Script?> scripts = [];
    private readonly List<Script> arriving = [];
    private bool walking;
    private bool holes;

    public int Count => scripts.Count;

    public void Add(Script script)
    {
        if (walking) arriving.Add(script);
        else Insert(script);
    }

    public void Remove(Script script)
    {
        var at = Find(script);
        if (at >= 0)
        {
            if (walking)
            {
                scripts[at] = null;
                holes = true;
            }
            else
            {
                scripts.RemoveAt(at);
            }

            return;
        }

        arriving.Remove(script);
    }

    public void Run(Action<Script> call)
    {
        if (scripts.Count == 0) return;

        walking = true;
        try
        {
            for (var i = 0; i < scripts.Count; i++)
                if (scripts[i] is { } script) Runtime.Guard(call, script);
        }
        finally
        {
            walking = false;
            if (holes) scripts.RemoveAll(script => script is null);
            holes = false;
            foreach (var script in arriving) Insert(script);
            arriving.Clear();
        }
    }

    private void Insert(Script script)
    {
        var at = scripts.Count;
        while (at > 0 && scripts[at - 1]!.Age > script.Age) at--;
        scripts.Insert(at, script);
    }

    // Holes keep no age, so the search goes by halves only while there are none.
    private int Find(Script script)
    {
        if (holes) return scripts.IndexOf(script);

        int low = 0, high = scripts.Count - 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var age = scripts[middle]!.Age;
            if (age == script.Age) return ReferenceEquals(scripts[middle], script) ? middle : scripts.IndexOf(script);
            if (age < script.Age) low = middle + 1;
            else high = middle - 1;
        }

        return -1;
    }
}
