using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Lets a list rest only with one of its entries in the middle of the view: the one that is nearest when a drag ends,
/// or that a running list is heading for. It stands on the object whose children are the entries.
/// </summary>
public sealed class CenterOnChild : Script
{
    private ScrollView? view;
    private int index;

    public float Strength { get; set; } = 8;

    /// <summary>Kept for whoever sets it.</summary>
    public int limit { get; set; }

    /// <summary>Told the entry on which it centres: at the start, at each activation and after drags.</summary>
    public Signal<Node?> onCenter { get; } = new();

    /// <summary>The entry centred last. It changes within the call, the list follows.</summary>
    public Node? centeredObject { get; private set; }

    /// <summary>Place of that entry among the active ones.</summary>
    public int GetIndex() => index;

    /// <summary>Centres the entry that is nearest to the middle, or will be when the list has run out.</summary>
    public void Recenter() => CenterOn(Nearest());

    /// <param name="entry">None leaves the list where it is.</param>
    /// <param name="callback">Tells <see cref="onCenter"/>.</param>
    public void CenterOn(Node? entry, bool callback = true)
    {
        centeredObject = entry.Alive() ? entry : null;
        if (centeredObject is not null)
        {
            index = Math.Max(0, Entries().IndexOf(centeredObject));
            if (FindView() is { } found) Bring(found, centeredObject);
        }

        if (callback) onCenter.Call(centeredObject);
    }

    protected override void Started()
    {
        // The entries must stand in their places first, whichever component comes first.
        Get<Grid>()?.Reposition();
        if (FindView() is not null) Recenter();
        else Log.Warning($"{this} needs a {nameof(ScrollView)} on an object above.");
    }

    protected override void Enabled()
    {
        if (FindView() is not { } found) return;

        found.Centring = this;
        if (HasStarted) Recenter();
    }

    protected override void Disabled()
    {
        if (view.Alive() && view.Centring == this) view.Centring = null;
    }

    private ScrollView? FindView()
    {
        if (view.Alive()) return view;

        view = Node.Above<ScrollView>();
        view?.onDragFinished.Add(DragFinished);
        view?.HorizontalBar?.onDragFinished.Add(DragFinished);
        view?.VerticalBar?.onDragFinished.Add(DragFinished);
        return view;
    }

    private void DragFinished()
    {
        if (IsActive) Recenter();
    }

    private List<Node> Entries()
    {
        var entries = new List<Node>();
        foreach (var child in Node.Children)
            if (child.Active) entries.Add(child);

        return entries;
    }

    private Node? Nearest()
    {
        if (FindView() is not { } found) return null;

        var speed = found.currentMomentum;
        var way = ScrollView.Dampen(ref speed, ScrollView.Friction, 2);
        var middle = found.Middle - new Vector2(way.X, way.Y);
        return Entries().MinBy(entry => Vector2.DistanceSquared(found.PlaceOf(entry), middle));
    }

    private void Bring(ScrollView found, Node entry)
    {
        var way = found.Middle - found.PlaceOf(entry);
        var target = found.Node.Position + new Vector3(found.CanMoveHorizontally ? way.X : 0, found.CanMoveVertically ? way.Y : 0, 0);
        if (found.Node.ActiveInTree) PanelSpring.Begin(found.Node, target, Strength);
        else found.Place(target);
    }
}
