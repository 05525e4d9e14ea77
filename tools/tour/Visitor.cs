using System.Diagnostics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>Goes from room to room as a player does: taps a button, sees what opens, and comes back from wherever it led.</summary>
public sealed class Visitor(Traveller traveller)
{
    private const int MostTries = 400;

    /// <summary>Taps a button that may not be there today.</summary>
    /// <returns>Whether it is there, and has led to the page or window.</returns>
    public bool Open<T>(string button) where T : class, ISheet
    {
        if (Scene.Find(button) is not { } node) return false;

        // Bars that are still on their way in may miss a tap.
        for (var taps = 0; taps < 2 && !WayBack.IsAt<T>(); taps++)
        {
            Tap(node);
            for (var tries = 0; tries < 10 && !WayBack.IsAt<T>(); tries++) traveller.Wait(0.3f);
        }

        return WayBack.IsAt<T>() ? true : throw new StopNotReachedException($"{Clock.Now}: {button} leads to {Sheets.Front?.GetType().Name ?? "nothing"}, not to {typeof(T).Name}");
    }

    public void Tap(Node? node)
    {
        if (node is null || !node.ActiveInTree) return;

        traveller.TapAt(Hand.MiddleOf(node));
        traveller.Wait(0.6f);
    }

    /// <summary>Takes what lies over the page, reads on and goes back.</summary>
    public void ComeTo<T>() where T : class
    {
        for (var tries = 0; !WayBack.IsAt<T>(); tries++)
        {
            if (tries > MostTries) throw new StopNotReachedException($"{Clock.Now}: {Sheets.Front?.GetType().Name ?? "nothing"} does not lead to {typeof(T).Name}");

            if (WayBack.Next() is { } pixel) traveller.TapAt(pixel);
            else traveller.Back();
            traveller.Wait(0.4f);
        }
    }

    /// <summary>
    /// What the process needs when everything has been swept, in megabytes. Pictures that nobody sees are left out: they stay as long as
    /// there is room for them, which says nothing about later.
    /// </summary>
    public static double Memory()
    {
        Canvas.Current.MakeRoom();
        for (var i = 0; i < 2; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }

        using var me = Process.GetCurrentProcess();
        return me.WorkingSet64 / (double)(1 << 20);
    }
}
