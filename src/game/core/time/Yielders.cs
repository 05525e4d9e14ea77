/*
 * Saves allocations by lending the same wait object to many routines. The public getters go
 * through Hand, which counts the request and says whether sharing is on; if it is off, they make a
 * new object. Waits in seconds are created on first use and kept by their length until
 * ClearWaitForSeconds.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Wait objects for routines, shared by all that wait equally long.</summary>
public static class Yielders
{
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        /// <summary>
        /// The 100 is a starting capacity, not a limit. Keys match only when the floats are exactly
        /// equal.
        /// </summary>
        public readonly Dictionary<float, WaitForSeconds> Seconds = new(100);
        public readonly WaitForEndOfFrame EndOfFrame = new();
        public readonly WaitForTick Tick = new();
        public bool Enabled = true;
        public int Count;
    }

    /// <summary>Off: every call gets a new object.</summary>
    public static bool Enabled { get => state.Value.Enabled; set => state.Value.Enabled = value; }

    /// <summary>How many wait objects have been handed out.</summary>
    public static int Count => state.Value.Count;

    public static WaitForEndOfFrame EndOfFrame => Hand(out var now) ? now.EndOfFrame : new WaitForEndOfFrame();

    public static WaitForTick FixedUpdate => Hand(out var now) ? now.Tick : new WaitForTick();

    public static WaitForSeconds GetWaitForSeconds(float seconds)
    {
        if (!Hand(out var now)) return new WaitForSeconds(seconds);

        if (!now.Seconds.TryGetValue(seconds, out var wait)) now.Seconds[seconds] = wait = new WaitForSeconds(seconds);
        return wait;
    }

    public static void ClearWaitForSeconds() => state.Value.Seconds.Clear();

    /// <summary>
    /// Counts before it looks at Enabled, so Count includes unshared objects too.
    /// </summary>
    private static bool Hand(out State now)
    {
        now = state.Value;
        now.Count++;
        return now.Enabled;
    }
}
