using System.Numerics;

namespace Orvane.Engine;

/// <summary>Finds the object under a point of the screen: of all that could be touched there, the one drawn last.</summary>
internal sealed class Picker
{
    public const int AllLayers = -1;

    /// <summary>Seconds between two looks at what is watched.</summary>
    private const double LookPause = 0.1;

    private static readonly PerRun<Picker> current = new(() => new Picker());

    private readonly List<Collider> colliders = [];
    private readonly List<Vector2> points = [];
    private double nextLook;

    private Picker() => Runtime.Current.At(Stage.Draw, Look);

    public static Picker Current => current.Value;

    /// <summary>The layers that take touches, one bit for each.</summary>
    public int Mask { get; set; } = 1;

    public void Add(Collider collider) => colliders.Add(collider);

    public void Remove(Collider collider) => colliders.Remove(collider);

    public Node? At(Vector2 pixel) => At(pixel, Mask);

    public Node? At(Vector2 pixel, int layers)
    {
        Collider? top = null;
        Sight.Find(pixel, points);
        foreach (var collider in colliders)
        {
            // Which camera shows an object and what cuts it is only asked where the pointer may be over it.
            if ((layers & (1 << collider.Node.Layer)) == 0 || !MayHold(collider)) continue;
            if (Sight.Point(collider.Node, pixel) is not { } point || !collider.Holds(point)) continue;
            if (top is null || Sight.IsAbove(collider.Node, top.Node)) top = collider;
        }

        return top?.Node;
    }

    private bool MayHold(Collider collider)
    {
        foreach (var point in points)
            if (collider.Holds(point)) return true;

        return false;
    }

    private void Look()
    {
        if (Clock.ExactTime < nextLook) return;

        nextLook = Clock.ExactTime + LookPause;
        foreach (var collider in colliders)
            if (collider.IsWatched) collider.Presence.Look();
    }
}
