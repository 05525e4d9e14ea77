using System.Numerics;
using System.Runtime.InteropServices;
using SDL;

namespace Orvane.Engine;

/// <summary>A corner as the device takes it: pixels from the upper left, colour multiplied by alpha, point of the atlas page from 0 to 1.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    public Vector2 Place;
    public Vector4 Color;
    public Vector2 Point;

    public static Vertex Mix(in Vertex a, in Vertex b, float share) => new()
    {
        Place = Vector2.Lerp(a.Place, b.Place, share),
        Color = Vector4.Lerp(a.Color, b.Color, share),
        Point = Vector2.Lerp(a.Point, b.Point, share),
    };
}

/// <summary>Quads on the screen, in drawing order. Each has four corners and the picture that it shows.</summary>
internal sealed class QuadList
{
    public Vertex[] Vertices { get; private set; } = [];

    public Region[] Regions { get; private set; } = [];

    public int Count { get; private set; }

    /// <summary>Those that fade together, in drawing order.</summary>
    public List<Fading> Fadings { get; } = [];

    public void Clear()
    {
        // A released atlas page must not be held by a list that has grown shorter.
        Array.Clear(Regions, 0, Count);
        Count = 0;
        Fadings.Clear();
    }

    public void Add(Region region, in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        Reserve(1);
        Regions[Count] = region;
        var at = Vertices.AsSpan(Count++ * 4, 4);
        (at[0], at[1], at[2], at[3]) = (a, b, c, d);
    }

    /// <param name="opacity">With which they are seen as one picture.</param>
    public void Add(QuadList other, float opacity)
    {
        if (opacity < 1 && other.Count > 0) Fadings.Add(new Fading(Count, Count + other.Count, opacity));
        Reserve(other.Count);
        other.Vertices.AsSpan(0, other.Count * 4).CopyTo(Vertices.AsSpan(Count * 4));
        other.Regions.AsSpan(0, other.Count).CopyTo(Regions.AsSpan(Count));
        Count += other.Count;
    }

    private void Reserve(int more)
    {
        if (Count + more <= Regions.Length) return;

        var length = Math.Max(4, Math.Max(Count + more, Regions.Length * 2));
        var (vertices, regions) = (new Vertex[length * 4], new Region[length]);
        Vertices.AsSpan(0, Count * 4).CopyTo(vertices);
        Regions.AsSpan(0, Count).CopyTo(regions);
        (Vertices, Regions) = (vertices, regions);
    }
}

/// <summary>Quads that are put together first and laid on the picture afterwards, with that opacity.</summary>
internal readonly record struct Fading(int From, int End, float Opacity);

/// <summary>The quads that one camera draws.</summary>
/// <param name="Clip">The part of the picture that the camera fills.</param>
/// <param name="Blur">Radius of the blur; 0 is sharp.</param>
internal readonly record struct CameraView(int From, int Count, SDL_Rect Clip, float Blur);
