namespace Orvane;

/// <summary>
/// The time of a battle. In a window it goes with the frames; without one it jumps from step to step. Both ways everything happens in
/// the same order, so the same links give the same board.
/// </summary>
public sealed class BattleClock
{
    // Whole parts of a second: sums of them are exact, so that what falls together at one time of day does so at any other.
    private const double Parts = 1_000_000;

    private readonly PriorityQueue<Step, (long At, long Number)> steps = new();
    private long now;
    private long number;
    private int waiting;

    /// <summary>Seconds since the beginning.</summary>
    public double Now => now / Parts;

    /// <summary>Nothing is planned any more.</summary>
    public bool IsIdle => waiting == 0;

    /// <summary>Something that will happen.</summary>
    public sealed class Step
    {
        internal Action? Action;
        internal BattleClock? Clock;

        public bool IsWaiting => Action is not null;

        public void Cancel()
        {
            if (Action is null) return;

            Action = null;
            Clock!.waiting--;
        }
    }

    /// <param name="seconds">0 or less: at once, within this call.</param>
    public Step After(double seconds, Action action)
    {
        if (seconds <= 0)
        {
            action();
            return new Step();
        }

        var step = new Step { Action = action, Clock = this };
        waiting++;
        steps.Enqueue(step, (now + ToParts(seconds), number++));
        return step;
    }

    /// <summary>Goes on by so many seconds, and does what falls into them.</summary>
    public void Advance(double seconds)
    {
        var until = now + ToParts(seconds);
        while (Next(until)) { }
        now = until;
    }

    /// <summary>Jumps to the next step and does it.</summary>
    /// <returns>False when nothing is planned.</returns>
    public bool Next() => Next(long.MaxValue);

    private bool Next(long until)
    {
        // Cancelled steps lie there until their turn.
        while (steps.TryPeek(out var step, out var place) && (step.Action is null || place.At <= until))
        {
            steps.Dequeue();
            if (step.Action is not { } action) continue;

            now = Math.Max(now, place.At);
            step.Action = null;
            waiting--;
            action();
            return true;
        }

        return false;
    }

    public void Clear()
    {
        while (steps.TryDequeue(out var step, out _)) step.Cancel();
    }

    private static long ToParts(double seconds) => (long)Math.Round(seconds * Parts);
}
