using SDL;

namespace Orvane.Engine;

/// <summary>
/// Knows every visual in play and draws them in order. It looks through the scene only when something was shown, hidden or reordered;
/// what only moves is moved, and a still screen costs nothing.
/// </summary>
internal sealed partial class Canvas
{
    private static readonly PerRun<Canvas> current = new(() => new Canvas());

    private readonly List<DrawItem> order = [];
    private readonly QuadList quads = new();
    private readonly List<CameraView> views = [];
    private readonly HashSet<AtlasPage> seenPages = [];
    private readonly HashSet<(Picture Picture, Look Look)> undrawn = [];
    private int atlasVersion;
    private int lowest;
    private int sweep;
    private int tree;
    private bool needsOrder = true;
    private bool needsWork = true;
    private bool needsPaint = true;

    private readonly record struct Above(Panel? Panel, Cut? Cut, float Alpha);

    public static Canvas Current => current.Value;

    public List<Camera> Cameras { get; } = [];

    /// <summary>Quads of the last picture.</summary>
    public int QuadCount => quads.Count;

    // ---- what has changed

    public void Redraw(Visual visual)
    {
        // Also while it is hidden: it may be back before the next picture is put together.
        if (visual.Item is { } item)
        {
            item.NeedsFill = true;
            // Widgets below have taken this one's alpha.
            if (visual is Widget widget && widget.Alpha != item.GivenAlpha && widget.Node.ChildCount > 0) needsOrder = true;
        }

        needsWork = true;
    }

    public void Move(Visual visual)
    {
        if (visual.Item is { } item) item.NeedsPlace = true;
        needsWork = true;
    }

    public void Reorder(Visual visual)
    {
        if (visual.IsLive) Reorder();
    }

    public void Reorder() => needsOrder = needsWork = true;

    /// <summary>A panel cuts elsewhere.</summary>
    public void Reclip()
    {
        foreach (var item in order)
            if (item.Cut is not null) item.NeedsPlace = true;
        needsWork = true;
    }

    /// <summary>A camera looks elsewhere.</summary>
    public void Replace()
    {
        foreach (var item in order) item.NeedsPlace = true;
        needsWork = true;
    }

    /// <summary>A picture that may be shown anywhere has changed.</summary>
    public void RedrawAll()
    {
        foreach (var item in order) item.NeedsFill = true;
        needsWork = true;
    }

    /// <summary>A camera shows the same things in another way.</summary>
    public void Regroup() => needsPaint = needsWork = true;

    /// <summary>The same picture has to be drawn again.</summary>
    public void Repaint() => needsPaint = true;

    /// <summary>The screen has another size, so everything is drawn for it anew.</summary>
    public void Rescale()
    {
        Atlas.Current.Clear();
        GlyphSheet.Current.Clear();
        needsWork = true;
    }

    // ---- who is seen

    /// <summary>The camera that shows an object. One without a picture is seen with its panel.</summary>
    public Camera? CameraOf(Node node)
    {
        if (node.Get<Visual>() is Renderer renderer) return CameraFor(node.Layer, renderer.SortingOrder);

        var panel = Panel.Of(node);
        return CameraFor(panel?.Node.Layer ?? node.Layer, panel?.Order ?? 0);
    }

    /// <summary>Whether one object is drawn after another. One without a picture lies lowest in its panel.</summary>
    public bool IsAbove(Node node, Node other)
    {
        Work();
        return KeyOf(node).CompareTo(KeyOf(other)) >= 0;
    }

    // ---- drawing

    /// <summary>Brings the list of quads up to date.</summary>
    /// <returns>Whether the picture differs from the last one.</returns>
    public bool Work()
    {
        if (Atlas.Current.IsFull) MakeRoom();
        if (atlasVersion != Atlas.Current.Version)
        {
            atlasVersion = Atlas.Current.Version;
            needsWork = needsOrder = true;
        }

        if (!needsWork) return needsPaint;

        needsWork = false;
        if (needsOrder)
        {
            Sort();
            DrawAhead();
        }

        // What lies below a picture that covers everything is neither drawn nor kept up to date.
        var hasChanged = needsPaint;
        for (lowest = order.Count - 1; lowest >= 0; lowest--)
        {
            var item = order[lowest];
            if (item.NeedsFill) item.Refill();
            if (item.NeedsPlace)
            {
                item.Place();
                hasChanged = true;
            }

            if (HidesAll(item)) break;
        }

        lowest = Math.Max(0, lowest);
        if (hasChanged) Collect();
        return needsPaint = hasChanged;
    }

    public void Draw(DrawingDevice device)
    {
        Work();
        needsPaint = false;
        device.Draw(quads, views);
    }

    // What has just come into sight is drawn side by side. What moves by itself fills anew all the time and is looked at only once.
    private void DrawAhead()
    {
        var from = order.Count - 1;
        while (from > 0 && (order[from].NeedsFill || order[from].NeedsPlace || !HidesAll(order[from]))) from--;
        // From the back to the front: what follows each other on the screen lies together in the atlas, too.
        for (var i = Math.Max(0, from); i < order.Count; i++)
        {
            var item = order[i];
            if (!item.NeedsFill || (item.AtlasVersion == atlasVersion && item.Visual is IStepped)) continue;

            foreach (var picture in item.Visual.Pictures)
            {
                picture?.Settle();
                if (picture is not null && !picture.IsDrawnAs(item.Visual.Form)) undrawn.Add((picture, item.Visual.Form));
            }
        }

        if (undrawn.Count > 1) Picture.Draw(undrawn);
        undrawn.Clear();
    }

    private static bool HidesAll(DrawItem item) => item.CoversAll && item.Camera is not { Blur: > 0 };

    /// <summary>Lets go of the pictures that nobody sees.</summary>
    internal void MakeRoom()
    {
        seenPages.Clear();
        for (var i = 0; i < quads.Count; i++) seenPages.Add(quads.Regions[i].Page);
        // What is beside the camera now would be drawn anew at once, all together.
        for (var i = lowest; i < order.Count; i++) order[i].AddPages(seenPages);
        Atlas.Current.MakeRoom(seenPages.Contains);
    }

    private void Sort()
    {
        needsOrder = false;
        sweep++;
        tree = 0;
        order.Clear();
        Cameras.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        foreach (var root in Runtime.Current.Roots)
            if (root.ActiveInTree) Visit(root, new Above(null, null, 1));

        order.Sort(static (a, b) => a.Key.CompareTo(b.Key));
        needsPaint = true;
    }

    // Counted loops: lists seen as read-only ones would leave garbage in every frame of a fading page.
    private void Visit(Node node, Above above)
    {
        var (scripts, children) = (node.Scripts, node.Children);
        for (var i = 0; i < scripts.Count; i++)
        {
            if (scripts[i] is not Panel { IsLive: true } panel) continue;

            above = new Above(panel, panel.CutUnder(above.Cut), above.Alpha * panel.Alpha);
            break;
        }

        var alpha = above.Alpha;
        var hasWidget = false;
        for (var i = 0; i < scripts.Count; i++)
        {
            if (scripts[i] is not Visual { IsLive: true } visual) continue;

            Enter(visual, above);
            if (visual is not Widget widget || hasWidget) continue;

            hasWidget = true;
            alpha *= widget.Alpha;
        }

        above = above with { Alpha = alpha };
        for (var i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree) Visit(children[i], above);
    }

    private void Enter(Visual visual, Above above)
    {
        var item = visual.Item ??= new DrawItem(visual);
        var renderer = visual as Renderer;
        var panelOrder = above.Panel?.Order ?? 0;
        var sorting = renderer?.Order ?? panelOrder;
        var isAmongWidgets = renderer is null || (renderer.Depth is not null && sorting == panelOrder);
        var camera = CameraFor(renderer is null ? above.Panel?.Node.Layer ?? visual.Node.Layer : visual.Node.Layer, sorting);
        if (camera is null && Cameras.Count > 0) return;

        var cut = renderer is null || renderer.Masked ? above.Cut : null;
        var alpha = renderer is null ? above.Alpha : 1;
        if (item.AtlasVersion != atlasVersion) item.NeedsFill = true;
        if (item.Cut != cut || item.Camera != camera || item.Alpha != alpha || item.Sweep != sweep - 1) item.NeedsPlace = true;
        (item.Cut, item.Camera, item.Alpha, item.Sweep) = (cut, camera, alpha, sweep);
        if (visual is Widget widget) item.GivenAlpha = widget.Alpha;
        item.Key = DrawKey.Of(
            camera is null ? 0 : Cameras.IndexOf(camera),
            sorting,
            renderer?.Queue ?? Renderer.WidgetQueue,
            !isAmongWidgets,
            isAmongWidgets ? above.Panel?.Depth ?? 0 : 0,
            renderer is null ? ((Widget)visual).Depth : renderer.Depth ?? 0,
            tree++);
        order.Add(item);
    }

    private Camera? CameraFor(int layer, int sorting)
    {
        for (var i = Cameras.Count - 1; i >= 0; i--)
            if (Cameras[i].Sees(layer, sorting)) return Cameras[i];

        return null;
    }

    private DrawKey KeyOf(Node node)
    {
        var top = default(DrawKey);
        var scripts = node.Scripts;
        for (var i = 0; i < scripts.Count; i++)
            if (scripts[i] is Visual { IsLive: true, Item: { } item } && item.Sweep == sweep && item.Key.CompareTo(top) > 0) top = item.Key;

        if (top != default) return top;

        var panel = Panel.Of(node);
        var camera = CameraOf(node);
        return DrawKey.Of(camera is null ? 0 : Math.Max(0, Cameras.IndexOf(camera)), panel?.Order ?? 0, Renderer.WidgetQueue, false, panel?.Depth ?? 0, short.MinValue, 0);
    }

    private void Collect()
    {
        quads.Clear();
        views.Clear();

        for (var i = lowest; i < order.Count;)
        {
            var from = quads.Count;
            var camera = order[i].Camera;
            for (; i < order.Count && order[i].Camera == camera; i++) quads.Add(order[i].Placed, order[i].Opacity);

            var box = ViewBox(camera);
            var clip = new SDL_Rect { x = (int)box.X, y = (int)box.Y, w = (int)(box.Z - box.X), h = (int)(box.W - box.Y) };
            if (quads.Count > from) views.Add(new CameraView(from, quads.Count - from, clip, camera?.Blur ?? 0));
        }
    }
}
