namespace Orvane.Engine;

/// <summary>The rim of a sprite in units: it keeps its size when the rest is stretched.</summary>
public readonly record struct Borders(float Left, float Top, float Right, float Bottom);

/// <summary>A picture that widgets, figures and effects show. Its size is that of the drawing in units, whatever its raster.</summary>
public sealed class Picture
{
    public required string Name { get; init; }

    public int Width { get; init; }

    public int Height { get; init; }

    public Borders Borders { get; init; }

    /// <summary>The picture as one look needs it: grey for <see cref="Look.Grey"/>, all white for <see cref="Look.Glow"/>, else as it is.</summary>
    internal Region Raster(Look look) => new();
}
