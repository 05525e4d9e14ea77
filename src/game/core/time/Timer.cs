using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Delayed and repeated callbacks. A script of each scene steps it at every tick, so its schedules outlive a change of scene.
/// A callback is known by its object and method: scheduling it again replaces what was pending.
/// </summary>
public static class Timer
{
    private static readonly PerRun<List<InvokeData>> schedules = new(() => []);
    private static readonly PerRun<List<InvokeData>> turn = new(() => []);

    /// <summary>One schedule.</summary>
    public sealed class InvokeData : IClear
    {
        public float lastInvoke { get; set; }

        public Action? cb { get; set; }

        public float delay { get; private set; }

        public int num { get; set; }

        // Records are reused, so a record alone does not say whose schedule it is.
        internal int Use { get; private set; }

        public InvokeData init(Action cb, float delay, int num)
        {
            this.cb = cb;
            this.delay = delay;
            this.num = num;
            lastInvoke = 0;
            Use++;
            return this;
        }

        public void Clear() => cb = null;
    }

    /// <summary>Runs a callback after a delay, so many times (0: without end). Without a delay it runs at once, one time.</summary>
    public static void invoke(Action cb, float delay, int num = 1)
    {
        if (delay <= 0)
        {
            cb();
            return;
        }

        cancelInvoke(cb);
        schedules.Value.Add(ObjectPool.GetInstance<InvokeData>()!.init(cb, delay, num));
    }

    public static void cancelInvoke(Action cb)
    {
        if (findInvoke(cb) is { } data) End(data);
    }

    public static InvokeData? findInvoke(Action cb) => schedules.Value.Find(data => cb.Equals(data.cb));

    public static void clear()
    {
        foreach (var data in schedules.Value.ToArray()) End(data);
    }

    /// <summary>Runs what is due. A schedule made during a step waits for the next one.</summary>
    public static void step()
    {
        var all = schedules.Value;
        if (all.Count == 0) return;

        var now = turn.Value;
        now.Clear();
        now.AddRange(all);
        Span<int> uses = now.Count <= 256 ? stackalloc int[now.Count] : new int[now.Count];
        for (var i = 0; i < uses.Length; i++) uses[i] = now[i].Use;

        for (var i = 0; i < uses.Length; i++)
            if (now[i].Use == uses[i] && now[i].cb is not null) Step(now[i]);
    }

    private static void Step(InvokeData data)
    {
        var now = Clock.Time;
        // The delay counts from the first step that sees the schedule.
        if (data.lastInvoke == 0) data.lastInvoke = now;
        if (now - data.lastInvoke < data.delay) return;

        var use = data.Use;
        var isOver = data.num == 1 || data.num < 0;
        try
        {
            data.cb!();
        }
        catch (Exception error)
        {
            var owner = data.cb?.Target ?? "Timer";
            if (data.Use == use && data.cb is not null) End(data);
            Runtime.Report(error, owner);
            return;
        }

        // The callback may have ended or renewed its own schedule; that one is left alone.
        if (data.Use != use || data.cb is null) return;

        if (data.num > 0) data.num--;
        data.lastInvoke = now;
        if (isOver) End(data);
    }

    private static void End(InvokeData data)
    {
        schedules.Value.Remove(data);
        ObjectPool.ReturnInstance(data);
    }
}
