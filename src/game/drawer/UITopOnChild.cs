using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Lets a list rest with one of its entries near the top of the view, or near its left edge. It stands on the object whose children are
/// the entries.
/// </summary>
public sealed class UITopOnChild : Script
{
    private ScrollView? mScrollView;
    private float threshold;
    private int index;

    public float springStrength { get; set; } = 8;

    /// <summary>A drag longer than this leads to the next entry; 0: never.</summary>
    public float nextPageThreshold { get => threshold; set => threshold = Math.Abs(value); }

    public Action? onFinished { get; set; }

    public Action<Node?>? onCenter { get; set; }

    public Node? centeredObject { get; private set; }

    /// <summary>Place of the entry that the last search found.</summary>
    public int GetIndex() => index;

    public void Recenter(bool callback)
    {
        if (FindView() is not { } view) return;

        var entries = Node.Get<Grid>()?.Children(hidden: true) ?? [.. Enumerable.Range(0, Node.ChildCount).Select(i => Node.ChildAt(i)!)];
        if (entries.Count == 0) return;

        // A list that still runs rests with the entry that it is heading for.
        var point = Point(view);
        var speed = view.currentMomentum * view.momentumAmount;
        var way = ScrollView.Dampen(ref speed, ScrollView.Friction, 2) * 0.01f;
        var target = point - new Vector2(way.X, way.Y);
        var nearest = entries.Where(static entry => entry.ActiveInTree).MinBy(entry => Vector2.DistanceSquared(view.PlaceOf(entry), target));
        index = nearest is null ? 0 : entries.IndexOf(nearest);
        if (threshold > 0 && Input.IsDown && nearest is not null && nearest == centeredObject) nearest = Paged(view, entries, nearest);
        CenterOn(nearest, callback);
    }

    public void CenterOn(Node? entry, bool callback)
    {
        centeredObject = FindView() is null ? null : entry;
        if (centeredObject is not null && mScrollView is { } view)
        {
            var way = Point(view) - view.PlaceOf(centeredObject);
            var target = view.Node.Position + new Vector3(view.CanMoveHorizontally ? way.X : 0, view.CanMoveVertically ? way.Y : 0, 0);
            PanelSpring.Begin(view.Node, target, springStrength).onFinished = onFinished;
        }

        if (callback) onCenter?.Invoke(centeredObject);
    }

    protected override void Started() => Recenter(true);

    protected override void Enabled()
    {
        if (mScrollView.Alive()) Recenter(true);
    }

    protected override void Disabled()
    {
        if (mScrollView.Alive()) mScrollView.Centring = null;
    }

    /// <summary>A quarter of the view below its top, or right of its left edge.</summary>
    private static Vector2 Point(ScrollView view)
    {
        var size = view.Get<Panel>()?.ViewSize ?? Vector2.Zero;
        return view.Middle + (view.Movement == ScrollMovement.Vertical ? new Vector2(0, size.Y / 4) : new Vector2(size.X / -4, 0));
    }

    private Node Paged(ScrollView view, List<Node> entries, Node entry)
    {
        var drag = Input.TotalDrag;
        var way = view.Movement switch
        {
            ScrollMovement.Horizontal => drag.X,
            ScrollMovement.Vertical => drag.Y,
            _ => drag.Length(),
        };
        var place = entries.Where(static one => one.ActiveInTree).ToList().IndexOf(entry);
        var isRound = Get<WrapContent>() is not null;
        if (way > threshold) return place > 0 ? entries[place - 1] : entries[isRound ? ^1 : 0];
        if (way < -threshold) return place < entries.Count - 1 ? entries[place + 1] : entries[isRound ? 0 : ^1];
        return entry;
    }

    private ScrollView? FindView()
    {
        if (mScrollView.Alive()) return mScrollView;

        mScrollView = Node.Above<ScrollView>();
        if (mScrollView is null)
        {
            Log.Warning($"{nameof(UITopOnChild)} requires {nameof(ScrollView)} on a parent object in order to work");
            On = false;
            return null;
        }

        mScrollView.onDragFinished.Add(OnDragFinished);
        mScrollView.HorizontalBar?.onDragFinished.Add(OnDragFinished);
        mScrollView.VerticalBar?.onDragFinished.Add(OnDragFinished);
        return mScrollView;
    }

    private void OnDragFinished()
    {
        if (IsActive) Recenter(true);
    }
}

/// <summary>Brings the tapped entry of a list to the place where chosen entries rest. The last one stays where it is.</summary>
public sealed class UITopOnClick : Script, IClickable
{
    private const float Strength = 6;

    private Grid? parentGrid;

    void IClickable.Clicked()
    {
        if (parentGrid?.Children(hidden: true) is [.., var last] && last == Node) return;

        if (Node.Above<UITopOnChild>() is { } snapping)
        {
            if (snapping.On) snapping.CenterOn(Node, callback: true);
            return;
        }

        if (Node.Above<Panel>() is not { IsClipping: true } panel || panel.Get<ScrollView>() is not { } view) return;

        var place = -view.PlaceOf(Node);
        PanelSpring.Begin(panel.Node, new Vector3(view.CanMoveHorizontally ? place.X : panel.Node.X, view.CanMoveVertically ? place.Y : panel.Node.Y, 0), Strength);
    }

    protected override void Started() => parentGrid = Node.Parent?.Get<Grid>();
}
