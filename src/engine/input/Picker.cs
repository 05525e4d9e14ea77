using System.Numerics;

namespace Orvane.Engine;

/// <summary>Finds the object under a point of the screen: of all that could be touched there, the one drawn last.</summary>
internal sealed class Picker
{
    private static readonly PerRun<Picker> current = new(() => new Picker());

    private readonly List<Collider> colliders = [];

    public static Picker Current => current.Value;

    /// <summary>The layers that take touches, one bit for each.</summary>
    public int Mask { get; set; } = 1;

    public void Add(Collider collider) => colliders.Add(collider);

    public void Remove(Collider collider) => colliders.Remove(collider);

    public Node? At(Vector2 pixel)
    {
        Collider? top = null;
        foreach (var collider in colliders)
        {
            if (!Sees(collider.Node.Layer) || Sight.Point(collider.Node, pixel) is not { } point) continue;
            if (collider.Holds(point) && (top is null || Sight.IsAbove(collider.Node, top.Node))) top = collider;
        }

        return top?.Node;
    }

    private bool Sees(int layer) => (Mask & (1 << layer)) != 0;
}
