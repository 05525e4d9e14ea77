using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// A visual as the canvas keeps it: its quads in its own space, and the same ones on the screen.
/// Moving it only does the second half again.
/// </summary>
internal sealed class DrawItem(Visual visual) : QuadWriter
{
    private Quad[] quads = [];
    private int quadCount;

    private struct Quad
    {
        public Region Region;
        public Corner A, B, C, D;
        public Color Color;
        public Blend Blend;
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

    /// <summary>With which the quads are seen together. A single one has it in its colour, which costs nothing.</summary>
    public float Opacity { get; private set; } = 1;

    /// <summary>The quads on the screen.</summary>
    public QuadList Placed { get; } = new();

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
        Opacity = Visual.Opacity;
        if (quadCount != 1) return;

        quads[0].Color = quads[0].Color.Fade(Opacity);
        Opacity = 1;
    }

    public override void Add(Region region, in Corner a, in Corner b, in Corner c, in Corner d, Color color)
    {
        if (color.A <= 0) return;
        if (quadCount == quads.Length) Array.Resize(ref quads, Math.Max(4, quadCount * 2));

        quads[quadCount++] = new Quad { Region = region, A = a, B = b, C = c, D = d, Color = color, Blend = Blend };
    }

    /// <summary>Names the pages on which its pictures lie.</summary>
    public void AddPages(HashSet<AtlasPage> pages)
    {
        for (var i = 0; i < quadCount; i++) pages.Add(quads[i].Region.Page);
    }

    /// <summary>Moves the quads to the screen.</summary>
    public void Place()
    {
        NeedsPlace = false;
        CoversAll = false;
        Placed.Clear();
        if (quadCount == 0 || Alpha <= 0 || Opacity <= 0) return;

        var toScreen = Canvas.ToScreen(Camera, Visual.Node.World);
        var isUpright = toScreen.M12 == 0 && toScreen.M21 == 0;
        if (isUpright && Visual is Widget)
        {
            // Whole pixels keep letters and thin lines sharp.
            toScreen.M31 = MathF.Round(toScreen.M31);
            toScreen.M32 = MathF.Round(toScreen.M32);
        }

        Cut?.Place(Camera);
        var view = Canvas.ViewBox(Camera);
        for (var i = 0; i < quadCount; i++) Place(ref quads[i], toScreen, isUpright, view);
    }

    private void Place(ref Quad quad, in Matrix3x2 toScreen, bool isUpright, Vector4 view)
    {
        var a = Vector2.Transform(quad.A.Place, toScreen);
        var b = Vector2.Transform(quad.B.Place, toScreen);
        var c = Vector2.Transform(quad.C.Place, toScreen);
        var d = Vector2.Transform(quad.D.Place, toScreen);
        var isBox = isUpright && a.Y == b.Y && c.Y == d.Y && a.X == d.X && b.X == c.X;
        if (isBox && Visual is Widget) Snap(quad, ref a, ref b, ref c, ref d);

        // Written so that a place that is no number is not drawn either.
        var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        if (!(high.X > view.X && high.Y > view.Y && low.X < view.Z && low.Y < view.W)) return;

        var region = quad.Region.HasOneSize ? quad.Region : Atlas.Current.Fit(quad.Region, Share(quad, a, b, d));
        var alpha = quad.Color.A * Alpha;
        var color = new Vector4(quad.Color.R, quad.Color.G, quad.Color.B, 1) * alpha;

        // Light adds to what lies below: nothing of that is taken away.
        if (quad.Blend == Blend.Additive) color.W = 0;

        Vertex va = At(a, quad.A.Point), vb = At(b, quad.B.Point), vc = At(c, quad.C.Point), vd = At(d, quad.D.Point);
        if (Cut is null || (low.X >= Cut.Inner.X && low.Y >= Cut.Inner.Y && high.X <= Cut.Inner.Z && high.Y <= Cut.Inner.W))
        {
            Placed.Add(region, va, vb, vc, vd);
            CoversAll |= Opacity >= 1 && isBox && region.IsOpaque && color.W >= 1 && low.X <= view.X && low.Y <= view.Y && high.X >= view.Z && high.Y >= view.W;
        }
        else
        {
            Cutter.Cut([va, vb, vc, vd], Cut.Outer, Cut.Inner, region, Placed);
        }

        Vertex At(Vector2 place, Vector2 point) => new()
        {
            Place = place,
            Color = color,
            // Pictures count from below, pages from above.
            Point = new Vector2((region.X + (point.X * region.Width)) / region.Page.Width, (region.Y + ((1 - point.Y) * region.Height)) / region.Page.Height),
        };
    }

    /// <summary>How large a picture is shown, as a share of its pixels: the larger one of width and height.</summary>
    private static float Share(in Quad quad, Vector2 a, Vector2 b, Vector2 d)
    {
        var size = new Vector2(quad.Region.Width, quad.Region.Height);
        var wide = ((quad.B.Point - quad.A.Point) * size).Length();
        var high = ((quad.D.Point - quad.A.Point) * size).Length();
        return MathF.Max(Vector2.Distance(a, b) / wide, Vector2.Distance(a, d) / high);
    }

    // A picture that is shown at about the size of its raster is shown at exactly that size: sharp, and fastest to draw. A part of one
    // ends where its neighbour begins.
    private static void Snap(in Quad quad, ref Vector2 a, ref Vector2 b, ref Vector2 c, ref Vector2 d)
    {
        a = Round(a);
        c = Round(c);
        if (quad.A.Point == Vector2.Zero && quad.C.Point == Vector2.One)
        {
            if (MathF.Abs(c.X - a.X - quad.Region.Width) <= 1.01f) c.X = a.X + quad.Region.Width;
            if (MathF.Abs(a.Y - c.Y - quad.Region.Height) <= 1.01f) a.Y = c.Y + quad.Region.Height;
        }

        b = new Vector2(c.X, a.Y);
        d = new Vector2(a.X, c.Y);
    }

    private static Vector2 Round(Vector2 point) => new(MathF.Floor(point.X + 0.5f), MathF.Floor(point.Y + 0.5f));
}
