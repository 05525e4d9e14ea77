/*
 * Covers a widget with one colour and leaves gaps where holes are registered. Holes and enabled
 * sheets stand in shared lists, beside a count that rises with every change to a hole. Fill
 * compares that count and the scale with those of the last drawing; if either differs, Draw finds
 * the box around the holes and cuts their shapes out of a bitmap kept in the atlas. Fill then lays
 * plain quads around the box and the bitmap into it.
 */
using System.Numerics;
using SkiaSharp;

namespace Orvane.Engine;

/// <summary>A sheet of its own colour that is open wherever an active <see cref="Hole"/> stands. It swallows no touches.</summary>
public sealed class Dimmer : Widget
{
    // Holes are small and move often: only their surroundings are drawn anew, always into the same piece of the atlas.
    private const int PieceSize = 512;

    private static readonly PerRun<Openings> openings = new(() => new Openings());

    private Region? piece;
    /// <summary>
    /// Matches no count in Changes, which starts at 0 and rises, so the next Fill has to draw.
    /// </summary>
    private int drawn = -1;
    private float drawnFor;
    private Vector4 box;
    private Vector2 used;

    private sealed class Openings
    {
        public readonly List<Hole> Holes = [];
        public readonly List<Dimmer> Sheets = [];
        public int Changes;
    }

    internal static void Add(Hole hole)
    {
        openings.Value.Holes.Add(hole);
        HolesHaveChanged();
    }

    internal static void Remove(Hole hole)
    {
        openings.Value.Holes.Remove(hole);
        HolesHaveChanged();
    }

    /// <summary>
    /// A hole that changes without entering or leaving the list has to be reported here: Fill
    /// compares only the count, not the holes.
    /// </summary>
    internal static void HolesHaveChanged()
    {
        var now = openings.Value;
        now.Changes++;
        foreach (var dimmer in now.Sheets) dimmer.Redraw();
    }

    protected override void Enabled()
    {
        base.Enabled();
        openings.Value.Sheets.Add(this);
    }

    protected override void Disabled()
    {
        base.Disabled();
        openings.Value.Sheets.Remove(this);
    }

    internal override void Moved()
    {
        base.Moved();
        // The piece is drawn relative to this sheet, so the sheet's own move outdates it though no
        // hole has changed.
        drawn = -1;
        Redraw();
    }

    internal override void Fill(QuadWriter quads)
    {
        var low = -Pivot * LocalSize;
        var high = low + LocalSize;
        var scale = Canvas.ToScreen(Item?.Camera, Node.World).M11;
        if (drawn != openings.Value.Changes || drawnFor != scale || piece is { IsGone: true }) Draw(low, high, scale);

        // Around the piece with the holes lie four plain ones; without holes the first is all.
        Plain(quads, low.X, low.Y, high.X, box.Y);
        Plain(quads, low.X, box.W, high.X, high.Y);
        Plain(quads, low.X, box.Y, box.X, box.W);
        Plain(quads, box.Z, box.Y, high.X, box.W);
        if (box.X < box.Z && box.Y < box.W) quads.Add(piece!, new Vector2(0, 1 - used.Y), new Vector2(used.X, 1), box.X, box.Y, box.Z, box.W, Color);
    }

    private void Plain(QuadWriter quads, float left, float bottom, float right, float top)
    {
        if (left < right && bottom < top) quads.Add(GlyphSheet.Current.Solid, new Vector2(0.4f), new Vector2(0.6f), left, bottom, right, top, Color);
    }

    private void Draw(Vector2 low, Vector2 high, float scale)
    {
        (drawn, drawnFor) = (openings.Value.Changes, scale);
        Matrix3x2.Invert(Flat(Node), out var toWidget);
        if (!Surround(toWidget, low, high, scale))
        {
            // An empty box at the top left corner: the first plain quad in Fill then covers all,
            // and the piece, which may still be null, is left out.
            box = new Vector4(low.X, high.Y, low.X, high.Y);
            return;
        }

        // At the size of the screen's own pixels as long as there is room.
        var size = new Vector2(box.Z - box.X, box.W - box.Y) * scale;
        // A box of 1024 by 256 pixels is halved to fit, and used becomes (1, 0.25), the share of
        // the piece that Fill shows.
        var shrink = MathF.Min(1, PieceSize / MathF.Max(size.X, size.Y));
        used = size * shrink / PieceSize;

        using var bitmap = new SKBitmap(new SKImageInfo(PieceSize, PieceSize, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true };
        canvas.Clear(SKColors.White);
        // The bitmap's rows run downward, so y is turned over and the box's top edge becomes row
        // 0.
        var toPiece = Matrix3x2.CreateTranslation(-box.X, -box.W) * Matrix3x2.CreateScale(scale * shrink, -scale * shrink);
        foreach (var hole in openings.Value.Holes)
        {
            var place = Flat(hole.Node) * toWidget * toPiece;
            // Skia writes its matrix by rows for column vectors, Matrix3x2 is for row vectors: M21
            // and M12 change places.
            canvas.SetMatrix(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
            if (hole.Shape == HoleShape.Circle) canvas.DrawCircle(0, 0, 0.5f, paint);
            else canvas.DrawRect(-0.5f, -0.5f, 1, 1, paint);
        }

        canvas.Flush();
        if (piece is not { IsGone: false }) piece = Atlas.Current.Add(bitmap.GetPixelSpan(), PieceSize, PieceSize);
        else Atlas.Current.Update(piece, bitmap.GetPixelSpan());
    }

    /// <summary>Finds the smallest box of whole pixels around all holes.</summary>
    private bool Surround(Matrix3x2 toWidget, Vector2 low, Vector2 high, float scale)
    {
        // Starts inside out, so that each hole can only widen it.
        var (from, to) = (high, low);
        foreach (var hole in openings.Value.Holes)
        {
            var place = Flat(hole.Node) * toWidget;
            // Half the upright extent of a turned unit square: a side of 100 turned by 45° reaches
            // 70.7 each way.
            var half = new Vector2(MathF.Abs(place.M11) + MathF.Abs(place.M21), MathF.Abs(place.M12) + MathF.Abs(place.M22)) / 2;
            from = Vector2.Min(from, place.Translation - half);
            to = Vector2.Max(to, place.Translation + half);
        }

        // Rounded outward, then kept within the sheet: at scale 2, 3.3 goes down to 3 and 7.1 up
        // to 7.5.
        box = new Vector4(
            MathF.Max(low.X, MathF.Floor(from.X * scale) / scale),
            MathF.Max(low.Y, MathF.Floor(from.Y * scale) / scale),
            MathF.Min(high.X, MathF.Ceiling(to.X * scale) / scale),
            MathF.Min(high.Y, MathF.Ceiling(to.Y * scale) / scale));
        return box.X < box.Z && box.Y < box.W;
    }

    private static Matrix3x2 Flat(Node node)
    {
        var world = node.World;
        return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
    }
}
