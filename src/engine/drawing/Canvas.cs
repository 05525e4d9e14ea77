using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>
/// Knows every visual in play and draws them in order. It looks through the scene only when something was shown, hidden or reordered;
/// what only moves is moved, and a still screen costs nothing.
/// </summary>
internal sealed unsafe class Canvas
{
    private static readonly PerRun<Canvas> current = new(() => new Canvas());

    private readonly List<DrawItem> order = [];
    private readonly List<Batch> batches = [];
    private Vertex[] vertices = [];
    private int vertexCount;
    private int[] indices = [];
    private int atlasVersion;
    private int sweep;
    private int tree;
    private bool needsOrder = true;
    private bool needsWork = true;
    private bool needsPaint = true;

    private struct Batch
    {
        public AtlasPage Page;
        public Blend Blend;
        public Camera? Camera;
        public int From;
        public int Count;
    }

    private readonly record struct Above(Panel? Panel, Cut? Cut, float Alpha);

    public static Canvas Current => current.Value;

    public List<Camera> Cameras { get; } = [];

    /// <summary>Quads of the last picture.</summary>
    public int QuadCount => vertexCount / 4;

    public int BatchCount => batches.Count;

    // ---- what has changed

    public void Redraw(Visual visual)
    {
        if (visual is { IsLive: true, Item: { } item })
        {
            item.NeedsFill = true;
            // Widgets below have taken this one's alpha.
            if (visual is Widget widget && widget.Alpha != item.GivenAlpha && widget.Node.ChildCount > 0) needsOrder = true;
        }

        needsWork = true;
    }

    public void Move(Visual visual)
    {
        if (visual is { IsLive: true, Item: { } item }) item.NeedsPlace = true;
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

    /// <summary>The same picture has to be drawn again.</summary>
    public void Repaint() => needsPaint = true;

    /// <summary>The screen has another size, so everything is drawn for it anew.</summary>
    public void Rescale()
    {
        Atlas.Current.Renew();
        needsWork = true;
    }

    // ---- where things are on the screen

    /// <summary>From an object's space to the picture's pixels, counted from its upper left corner.</summary>
    public static Matrix3x2 ToScreen(Camera? camera, in Matrix4x4 world)
    {
        var view = View(camera);
        return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42) * view;
    }

    public static Vector2 ToTop(Camera? camera, Vector2 world) => Vector2.Transform(world, View(camera));

    public static Vector2 ToPixel(Camera? camera, Vector2 world)
    {
        var top = ToTop(camera, world);
        return top with { Y = Screen.Height - top.Y };
    }

    public static Vector2 FromPixel(Camera? camera, Vector2 pixel) =>
        Matrix3x2.Invert(View(camera), out var back) ? Vector2.Transform(pixel with { Y = Screen.Height - pixel.Y }, back) : Vector2.Zero;

    /// <summary>The part of the picture that a camera fills: left, top, right, bottom.</summary>
    public static Vector4 ViewBox(Camera? camera)
    {
        if (camera is null) return new Vector4(0, 0, Screen.Width, Screen.Height);

        var (left, bottom, width, height) = (camera.Viewport.X, camera.Viewport.Y, camera.Viewport.Z, camera.Viewport.W);
        return new Vector4(left * Screen.Width, (1 - bottom - height) * Screen.Height, (left + width) * Screen.Width, (1 - bottom) * Screen.Height);
    }

    public Camera? CameraOf(Node node)
    {
        var sorting = Panel.Of(node)?.Order ?? 0;
        var layer = Panel.Of(node)?.Node.Layer ?? node.Layer;
        return CameraFor(layer, sorting);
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
        if (atlasVersion != Atlas.Current.Version || Atlas.Current.IsFull) Renew();
        if (!needsWork) return needsPaint;

        needsWork = false;
        if (needsOrder)
        {
            Sort();
            // What has just come into sight is drawn side by side.
            Picture.Draw(order.Where(item => item.NeedsFill).SelectMany(item => item.Visual.Pictures));
        }

        var hasChanged = needsPaint;
        foreach (var item in order)
        {
            if (item.NeedsFill) item.Refill();
            if (!item.NeedsPlace) continue;

            item.Place();
            hasChanged = true;
        }

        // A picture drawn for the first time may have filled the last page.
        if (atlasVersion != Atlas.Current.Version) return Work();
        if (hasChanged) Collect();
        return needsPaint = hasChanged;
    }

    public void Draw(DrawingDevice device)
    {
        Work();
        needsPaint = false;
        device.Begin();
        for (var i = 0; i < batches.Count;)
        {
            var camera = batches[i].Camera;
            var hasSteps = camera is { Steps.Count: > 0 };
            if (hasSteps) device.BeginPicture();
            device.SetView(camera);
            for (; i < batches.Count && batches[i].Camera == camera; i++) Draw(device, batches[i]);
            if (hasSteps) device.EndPicture(camera!.Steps);
        }
    }

    /// <summary>Hands the quads of the last picture over once more: what drawing costs without the layer.</summary>
    public void DrawBare(DrawingDevice device)
    {
        device.Begin();
        device.SetView(null);
        foreach (var batch in batches) Draw(device, batch);
    }

    private void Draw(DrawingDevice device, in Batch batch)
    {
        var texture = batch.Page.On(device);
        SDL_SetTextureBlendMode(texture, batch.Blend == Blend.Additive ? SDL_BlendMode.SDL_BLENDMODE_ADD : SDL_BlendMode.SDL_BLENDMODE_BLEND);
        fixed (Vertex* first = &vertices[batch.From])
        fixed (int* index = indices)
        {
            SDL_RenderGeometryRaw(device.Renderer, texture,
                (float*)&first->Place, sizeof(Vertex), &first->Color, sizeof(Vertex), (float*)&first->Point, sizeof(Vertex),
                batch.Count, (nint)index, batch.Count / 4 * 6, sizeof(int));
        }
    }

    private void Renew()
    {
        if (Atlas.Current.IsFull) Atlas.Current.Renew();
        atlasVersion = Atlas.Current.Version;
        GlyphSheet.Current.Clear();
        needsWork = needsOrder = true;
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

    private void Visit(Node node, Above above)
    {
        foreach (var script in node.Scripts)
        {
            if (script is not Panel { IsLive: true } panel) continue;

            above = new Above(panel, panel.IsClipping ? new Cut(panel, above.Cut) : above.Cut, above.Alpha * panel.Alpha);
            break;
        }

        var alpha = above.Alpha;
        var hasWidget = false;
        foreach (var script in node.Scripts)
        {
            if (script is not Visual { IsLive: true } visual) continue;

            Enter(visual, above);
            if (visual is not Widget widget || hasWidget) continue;

            hasWidget = true;
            alpha *= widget.Alpha;
        }

        above = above with { Alpha = alpha };
        foreach (var child in node.Children)
            if (child.ActiveInTree) Visit(child, above);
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
        if (item.Cut is not null || cut is not null || item.Camera != camera || item.Alpha != alpha || item.Sweep != sweep - 1) item.NeedsPlace = true;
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
        foreach (var script in node.Scripts)
            if (script is Visual { IsLive: true, Item: { } item } && item.Sweep == sweep && item.Key.CompareTo(top) > 0) top = item.Key;

        if (top != default) return top;

        var panel = Panel.Of(node);
        var camera = CameraOf(node);
        return DrawKey.Of(camera is null ? 0 : Math.Max(0, Cameras.IndexOf(camera)), panel?.Order ?? 0, Renderer.WidgetQueue, false, panel?.Depth ?? 0, short.MinValue, 0);
    }

    private void Collect()
    {
        vertexCount = 0;
        batches.Clear();

        // What lies below a picture that covers everything needs no drawing.
        var first = 0;
        for (var i = order.Count - 1; i > 0; i--)
        {
            if (!order[i].CoversAll || order[i].Camera is { Steps.Count: > 0 }) continue;

            first = i;
            break;
        }

        for (var i = first; i < order.Count; i++)
        {
            var item = order[i];
            if (item.VertexCount == 0) continue;

            Reserve(vertexCount + item.VertexCount);
            item.Vertices.AsSpan(0, item.VertexCount).CopyTo(vertices.AsSpan(vertexCount));
            foreach (var run in item.Runs)
            {
                if (batches.Count > 0 && batches[^1] is var last && last.Page == run.Page && last.Blend == run.Blend && last.Camera == item.Camera)
                    batches[^1] = last with { Count = last.Count + run.Count };
                else
                    batches.Add(new Batch { Page = run.Page, Blend = run.Blend, Camera = item.Camera, From = vertexCount, Count = run.Count });
                vertexCount += run.Count;
            }
        }
    }

    private void Reserve(int count)
    {
        if (count <= vertices.Length) return;

        Array.Resize(ref vertices, Math.Max(4096, count * 2));
        indices = new int[vertices.Length / 4 * 6];
        for (int quad = 0, at = 0; at < indices.Length; quad += 4)
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3]) indices[at++] = quad + corner;
    }

    private static Matrix3x2 View(Camera? camera)
    {
        var scale = Screen.Scale;
        if (camera is null) return new Matrix3x2(scale, 0, 0, -scale, Screen.Width / 2f, Screen.Height / 2f);

        var box = ViewBox(camera);
        scale *= camera.Viewport.W / camera.Size;
        var at = camera.Node.WorldPosition;
        return new Matrix3x2(scale, 0, 0, -scale, ((box.X + box.Z) / 2) - (at.X * scale), ((box.Y + box.W) / 2) + (at.Y * scale));
    }
}
