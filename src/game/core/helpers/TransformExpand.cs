using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Places, layers and look-ups of scene objects.</summary>
public static class TransformExpand
{
    /// <summary>Off and on again: everything on the object plays from its beginning.</summary>
    public static void Restart(this Node node)
    {
        node.Active = false;
        node.Active = true;
    }

    public static void EXP_SetLayerIncludingChild(this Node node, int layer) => node.SetLayerBelow(layer);

    public static void SyncLayerWithParent(this Node node)
    {
        if (node.Parent is { } parent) node.Layer = parent.Layer;
    }

    public static void EXP_SetLocalPositionX(this Node node, float x) => node.X = x;

    public static void EXP_SetLocalPositionY(this Node node, float y) => node.Y = y;

    /// <summary>Where a point of the world lies beside this object, in the space of its parent.</summary>
    public static Vector3 GetSyncWorldPositionInLocalPositionWith(this Node node, Vector3 point) => node.Parent?.ToLocal(point) ?? point;

    public static void SyncWorldPositionInLocalPositionWith(this Node node, Vector3 point) =>
        node.Position = node.GetSyncWorldPositionInLocalPositionWith(point);

    public static void SyncWorldPositionInLocalPositionWith(this Node node, Node other) =>
        node.SyncWorldPositionInLocalPositionWith(other.WorldPosition);

    /// <summary>
    /// The first component of that kind on each child, never the object's own. With grandchildren the direct children come first,
    /// then all that lies below each of them.
    /// </summary>
    public static T[] EXP_GetComponentsInChildren<T>(this Node node, bool includeInactive, bool includeGrandchilden) where T : class
    {
        var found = new List<T>();
        Collect(node, found, includeInactive, includeGrandchilden);
        return [.. found];
    }

    /// <summary>The components on the direct children. Only a child's own switch counts.</summary>
    public static List<T> GetComponentsOnlyInChildren<T>(this Script script, bool includeInactive) where T : class
    {
        var found = new List<T>();
        for (var i = 0; script.Node.ChildAt(i) is { } child; i++)
            if ((includeInactive || child.Active) && child.Get<T>() is { } one) found.Add(one);

        return found;
    }

    private static void Collect<T>(Node node, List<T> found, bool includeInactive, bool includeGrandchildren) where T : class
    {
        for (var i = 0; node.ChildAt(i) is { } child; i++)
            if ((includeInactive || child.ActiveInTree) && child.Get<T>() is { } one) found.Add(one);

        if (!includeGrandchildren) return;

        for (var i = 0; node.ChildAt(i) is { } child; i++) Collect(child, found, includeInactive, includeGrandchildren);
    }
}
