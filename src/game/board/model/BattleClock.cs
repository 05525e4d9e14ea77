namespace Orvane;

/// <summary>
/// The time of a battle. In a window it goes with the frames; without one it jumps from step to step. Both ways everything happens in
/// the same order, so the same links give the same board.
/// </summary>
public sealed class BattleClock
{
    private readonly PriorityQueue<Step, (double At, long Number)> steps = new();
    private long number;
    private int waiting;

    public double Now { get; private set; }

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
        steps.Enqueue(step, (Now + seconds, number++));
        return step;
    }

    /// <summary>Goes on by so many seconds, and does what falls into them.</summary>
    public void Advance(double seconds)
    {
        var until = Now + seconds;
        while (steps.TryPeek(out _, out var place) && place.At <= until) Next();
        Now = until;
    }

    /// <summary>Jumps to the next step and does it.</summary>
    /// <returns>False when nothing is planned.</returns>
    public bool Next()
    {
        while (steps.TryDequeue(out var step, out var place))
        {
            if (step.Action is not { } action) continue;

            Now = Math.Max(Now, place.At);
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
}
