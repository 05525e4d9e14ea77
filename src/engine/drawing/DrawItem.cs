using System.Numerics;
using System.Runtime.InteropServices;
using SDL;

namespace Orvane.Engine;

/// <summary>A corner as the device takes it.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    public Vector2 Place;
    public SDL_FColor Color;
    public Vector2 Point;
}

/// <summary>What decides the drawing order of a visual, low first.</summary>
internal readonly record struct DrawKey(long Group, long Place) : IComparable<DrawKey>
{
    private const int Half = 1 << 15;

    /// <param name="isRenderer">At equal orders panels come before renderers.</param>
    public static DrawKey Of(int camera, int order, int queue, bool isRenderer, int panelDepth, int depth, int tree) => new(
        ((long)camera << 52) | ((long)Clamp(order) << 36) | ((long)Math.Clamp(queue, 0, 0x7FFF) << 20) | ((isRenderer ? 1L : 0L) << 16) | (long)Clamp(panelDepth),
        ((long)Clamp(depth) << 32) | (uint)tree);

    public int CompareTo(DrawKey other) => Group != other.Group ? Group.CompareTo(other.Group) : Place.CompareTo(other.Place);

    private static uint Clamp(int value) => (uint)Math.Clamp(value + Half, 0, 0xFFFF);
}

/// <summary>A cut that a panel makes, together with those of the panels above it.</summary>
internal sealed class Cut(Panel panel, Cut? above)
{
    public Panel Panel { get; } = panel;

    /// <summary>On the screen, in pixels: left, top, right, bottom.</summary>
    public Vector4 Outer { get; private set; }

    /// <summary>Where nothing has faded yet.</summary>
    public Vector4 Inner { get; private set; }

    public void Place(Camera? camera)
    {
        var centre = new Vector2(Panel.ClipRect.X, Panel.ClipRect.Y) + Panel.ClipOffset;
        var half = Panel.ViewSize / 2;
        Outer = Box(camera, centre, half);
        Inner = Box(camera, centre, Vector2.Max(half - Panel.Softness, Vector2.Zero));
        if (above is null) return;

        above.Place(camera);
        Outer = Both(Outer, above.Outer);
        Inner = Both(Inner, above.Inner);
    }

    private Vector4 Box(Camera? camera, Vector2 centre, Vector2 half)
    {
        var a = Canvas.ToTop(camera, Panel.Node.ToWorld(centre - half));
        var b = Canvas.ToTop(camera, Panel.Node.ToWorld(centre + half));
        return new Vector4(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    private static Vector4 Both(Vector4 a, Vector4 b) =>
        new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Min(a.Z, b.Z), MathF.Min(a.W, b.W));
}

/// <summary>
/// A visual as the canvas keeps it: its quads in its own space, and the same ones on the screen.
/// Moving it only does the second half again.
/// </summary>
internal sealed class DrawItem(Visual visual) : QuadWriter
{
    private const float HairsBreadth = 0.01f;
    private const float LargestArea = 240 * 1024;

    private Quad[] quads = [];
    private int quadCount;

    private struct Quad
    {
        public Region Region;
        public Corner A, B, C, D;
        public Color Color;
        public Blend Blend;
    }

    /// <summary>Quads that can be drawn in one call.</summary>
    public struct Run
    {
        public AtlasPage Page;
        public Blend Blend;
        public int Count;
    }

    public Visual Visual { get; } = visual;

    public DrawKey Key { get; set; }

    public Camera? Camera { get; set; }

    public Cut? Cut { get; set; }

    /// <summary>Alpha of the widgets and panels above.</summary>
    public float Alpha { get; set; }

    /// <summary>The visual's own alpha when those below last took it.</summary>
    public float GivenAlpha { get; set; }

    public int Sweep { get; set; }

    /// <summary>The pictures that the quads were written with.</summary>
    public int AtlasVersion { get; private set; }

    public bool NeedsFill { get; set; } = true;

    public bool NeedsPlace { get; set; } = true;

    public Vertex[] Vertices { get; private set; } = [];

    public int VertexCount { get; private set; }

    public List<Run> Runs { get; } = [];

    /// <summary>Hides everything drawn before it.</summary>
    public bool CoversAll { get; private set; }

    public void Refill()
    {
        NeedsFill = false;
        NeedsPlace = true;
        quadCount = 0;
        AtlasVersion = Atlas.Current.Version;
        Blend = Blend.Normal;
        Visual.Fill(this);
    }

    public override void Add(Region region, in Corner a, in Corner b, in Corner c, in Corner d, Color color)
    {
        if (color.A <= 0) return;
        if (quadCount == quads.Length) Array.Resize(ref quads, Math.Max(4, quadCount * 2));

        quads[quadCount++] = new Quad { Region = region, A = a, B = b, C = c, D = d, Color = color, Blend = Blend };
    }

    /// <summary>Moves the quads to the screen.</summary>
    public void Place()
    {
        NeedsPlace = false;
        VertexCount = 0;
        Runs.Clear();
        CoversAll = false;
        if (quadCount == 0 || Alpha <= 0) return;

        var toScreen = Canvas.ToScreen(Camera, Visual.Node.World);
        var isUpright = toScreen.M12 == 0 && toScreen.M21 == 0;
        if (isUpright && Visual is Widget)
        {
            // Whole pixels keep letters and thin lines sharp.
            toScreen.M31 = MathF.Round(toScreen.M31);
            toScreen.M32 = MathF.Round(toScreen.M32);
        }

        Cut?.Place(Camera);
        for (var i = 0; i < quadCount; i++) Place(ref quads[i], toScreen, isUpright);
    }

    private void Place(ref Quad quad, in Matrix3x2 toScreen, bool isUpright)
    {
        var a = Vector2.Transform(quad.A.Place, toScreen);
        var b = Vector2.Transform(quad.B.Place, toScreen);
        var c = Vector2.Transform(quad.C.Place, toScreen);
        var d = Vector2.Transform(quad.D.Place, toScreen);

        var region = quad.Region;
        var page = region.Page;
        var color = new SDL_FColor { r = quad.Color.R, g = quad.Color.G, b = quad.Color.B, a = quad.Color.A * Alpha };
        var isBox = isUpright && a.Y == b.Y && c.Y == d.Y && a.X == d.X && b.X == c.X;
        if (isBox) Snap(region, quad, ref a, ref b, ref c, ref d);

        // Drawing without a graphics card shows a picture upright when its turned edges lie exactly on the axes.
        if (a.X == b.X && a.Y != b.Y) b.X += HairsBreadth;

        var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        var view = Canvas.ViewBox(Camera);
        if (high.X <= view.X || high.Y <= view.Y || low.X >= view.Z || low.Y >= view.W) return;

        var from = VertexCount;
        Vertex va = At(a, quad.A.Point), vb = At(b, quad.B.Point), vc = At(c, quad.C.Point), vd = At(d, quad.D.Point);
        if (Cut is null || (low.X >= Cut.Inner.X && low.Y >= Cut.Inner.Y && high.X <= Cut.Inner.Z && high.Y <= Cut.Inner.W))
        {
            Write(va, vb, vc, vd);
            CoversAll |= isBox && region.IsOpaque && color.a >= 1 && quad.Blend == Blend.Normal
                && low.X <= view.X && low.Y <= view.Y && high.X >= view.Z && high.Y >= view.W;
        }
        else
        {
            Span<Vertex> polygon = [va, vb, vc, vd];
            Cutter.Cut(polygon, Cut.Outer, Cut.Inner, this);
        }

        var count = VertexCount - from;
        if (count == 0) return;

        if (Runs.Count > 0 && Runs[^1] is var last && last.Page == page && last.Blend == quad.Blend) Runs[^1] = last with { Count = last.Count + count };
        else Runs.Add(new Run { Page = page, Blend = quad.Blend, Count = count });

        Vertex At(Vector2 place, Vector2 point) => new()
        {
            Place = place,
            Color = color,
            // Pictures count from below, pages from above.
            Point = new Vector2((region.X + (point.X * region.Width)) / page.Width, (region.Y + ((1 - point.Y) * region.Height)) / page.Height),
        };
    }

    // A picture that is shown at about the size of its raster is shown at exactly that size: sharp, and fastest to draw.
    private static void Snap(Region region, in Quad quad, ref Vector2 a, ref Vector2 b, ref Vector2 c, ref Vector2 d)
    {
        a = Round(a);
        c = Round(c);
        var wide = region.Width * (quad.C.Point.X - quad.A.Point.X);
        var high = region.Height * (quad.C.Point.Y - quad.A.Point.Y);
        if (MathF.Abs(c.X - a.X - wide) is > 0 and <= 1.01f && wide == MathF.Round(wide)) c.X = a.X + wide;
        if (MathF.Abs(a.Y - c.Y - high) is > 0 and <= 1.01f && high == MathF.Round(high)) a.Y = c.Y + high;
        b = new Vector2(c.X, a.Y);
        d = new Vector2(a.X, c.Y);
    }

    private static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));

    internal void Write(in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        if (IsTooLarge(a, b, c))
        {
            Vertex ab = Middle(a, b), bc = Middle(b, c), cd = Middle(c, d), da = Middle(d, a), centre = Middle(ab, cd);
            Write(a, ab, centre, da);
            Write(ab, b, bc, centre);
            Write(centre, bc, c, cd);
            Write(da, centre, cd, d);
            return;
        }

        if (VertexCount + 4 > Vertices.Length)
        {
            var larger = new Vertex[Math.Max(16, Vertices.Length * 2)];
            Vertices.AsSpan(0, VertexCount).CopyTo(larger);
            Vertices = larger;
        }

        Vertices[VertexCount++] = a;
        Vertices[VertexCount++] = b;
        Vertices[VertexCount++] = c;
        Vertices[VertexCount++] = d;
    }

    // Drawing without a graphics card loses half of a large quad: its sums run over.
    private static bool IsTooLarge(in Vertex a, in Vertex b, in Vertex c)
    {
        var (side, next) = (b.Place - a.Place, c.Place - b.Place);
        return MathF.Abs((side.X * next.Y) - (side.Y * next.X)) >= LargestArea;
    }

    private static Vertex Middle(in Vertex a, in Vertex b) => new()
    {
        Place = (a.Place + b.Place) / 2,
        Point = (a.Point + b.Point) / 2,
        Color = new SDL_FColor { r = (a.Color.r + b.Color.r) / 2, g = (a.Color.g + b.Color.g) / 2, b = (a.Color.b + b.Color.b) / 2, a = (a.Color.a + b.Color.a) / 2 },
    };
}
