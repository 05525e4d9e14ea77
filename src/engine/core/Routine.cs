using System.Collections;

namespace Orvane.Engine;

/// <summary>Something a routine can wait for.</summary>
public interface IWaitable
{
    bool IsDone { get; }
}

/// <summary>Waits so many seconds of game time; 0 or less is the next frame. It keeps no state, so that routines can share it.</summary>
public sealed class WaitForSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Waits until the frame has been drawn.</summary>
public sealed class WaitForEndOfFrame;

/// <summary>Waits for the next fixed-rate tick.</summary>
public sealed class WaitForTick;

/// <summary>
/// A sequence of steps over several frames, hosted by a script: it ends when the script's object is hidden or destroyed.
/// "yield return null" waits for a later frame.
/// </summary>
public sealed class Routine : IWaitable
{
    private readonly IEnumerator steps;
    private bool isRunning;

    internal Routine(Script host, IEnumerator steps)
    {
        Host = host;
        this.steps = steps;
    }

    public bool IsDone { get; private set; }

    internal Script Host { get; }

    internal object? WaitsFor { get; private set; }

    internal double DueAt { get; private set; }

    internal long FrameBegun { get; private set; }

    /// <summary>Ends it where it is. Harmless when it is over.</summary>
    public void Stop()
    {
        if (IsDone) return;

        IsDone = true;
        Host.Routines?.Remove(this);
        if (!isRunning) (steps as IDisposable)?.Dispose();
    }

    internal void Resume()
    {
        if (IsDone || isRunning) return;

        isRunning = true;
        var more = false;
        try
        {
            more = steps.MoveNext();
        }
        catch (Exception error)
        {
            Runtime.Report(error, Host);
        }

        isRunning = false;
        if (!more || IsDone)
        {
            IsDone = false;
            Stop();
            return;
        }

        FrameBegun = Runtime.Current.FrameNumber;
        WaitsFor = steps.Current is IEnumerator inner ? Host.StartRoutine(inner) : steps.Current;
        DueAt = WaitsFor is WaitForSeconds { Seconds: > 0 } time ? Clock.ExactTime + time.Seconds : 0;
    }
}

/// <summary>All waiting routines.</summary>
internal sealed class Routines
{
    private const double Tolerance = 1e-6;

    private readonly List<Routine> all = [];
    private readonly List<Routine> turn = [];

    public Routine Start(Script host, IEnumerator steps)
    {
        var routine = new Routine(host, steps);
        if (host is not { IsDead: false, node.ActiveInTree: true })
        {
            Log.Warning($"{host} is not active, so its routine does not start.");
            routine.Stop();
            return routine;
        }

        (host.Routines ??= []).Add(routine);
        routine.Resume();
        if (!routine.IsDone) all.Add(routine);
        return routine;
    }

    /// <summary>Those whose wait ended, in the frame's routine step.</summary>
    public void Run() => Run(static routine => routine.WaitsFor switch
    {
        null or WaitForSeconds { Seconds: <= 0 } => routine.FrameBegun < Runtime.Current.FrameNumber,
        WaitForSeconds => routine.DueAt <= Clock.ExactTime + Tolerance,
        WaitForEndOfFrame or WaitForTick => false,
        IWaitable other => other.IsDone,
        _ => routine.FrameBegun < Runtime.Current.FrameNumber,
    });

    public void RunEndOfFrame() => Run(static routine => routine.WaitsFor is WaitForEndOfFrame);

    public void RunTick() => Run(static routine => routine.WaitsFor is WaitForTick);

    private void Run(Func<Routine, bool> isDue)
    {
        if (all.Count == 0) return;

        turn.Clear();
        foreach (var routine in all)
            if (!routine.IsDone && isDue(routine)) turn.Add(routine);

        // One that was stopped by another in this turn does not run any more.
        for (var i = 0; i < turn.Count; i++) turn[i].Resume();

        all.RemoveAll(routine => routine.IsDone);
    }
}
