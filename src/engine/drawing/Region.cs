namespace Orvane.Engine;

/// <summary>A picture's place on an atlas page.</summary>
public sealed class Region
{
    private bool isRemoved;

    internal Region(AtlasPage page, int x, int y, int width, int height)
    {
        Page = page;
        X = x;
        Y = y;
        Width = width;
        Height = height;
    }

    /// <summary>Pixels.</summary>
    public int Width { get; }

    public int Height { get; }

    /// <summary>The atlas has given its room to others: the picture has to be added again.</summary>
    public bool IsGone => isRemoved || Page.IsReleased;

    internal AtlasPage Page { get; }

    internal int X { get; }

    internal int Y { get; }

    /// <summary>Nothing can be seen through it.</summary>
    internal bool IsOpaque { get; set; }

    /// <summary>It has one colour all over.</summary>
    internal bool IsPlain { get; set; }

    /// <summary>Differs from that of every other picture, and after every change.</summary>
    internal int Stamp { get; set; }

    /// <summary>What it hides, once that was asked.</summary>
    internal Solid? Solid { get; set; }

    /// <summary>The same picture at half the size, once it has been needed.</summary>
    internal Region? Half { get; set; }

    /// <summary>Letters are drawn for the size in which they are seen; other pictures have smaller forms.</summary>
    internal bool HasOneSize { get; init; }

    internal void Remove() => isRemoved = true;
}
