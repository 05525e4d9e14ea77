namespace Orvane.Engine;

/// <summary>A picture's place on an atlas page.</summary>
public sealed class Region
{
    internal Region(AtlasPage page, int x, int y, int width, int height, bool isOpaque)
    {
        Page = page;
        X = x;
        Y = y;
        Width = width;
        Height = height;
        IsOpaque = isOpaque;
    }

    /// <summary>Pixels.</summary>
    public int Width { get; }

    public int Height { get; }

    internal AtlasPage Page { get; }

    internal int X { get; }

    internal int Y { get; }

    /// <summary>Nothing can be seen through it.</summary>
    internal bool IsOpaque { get; }
}
