namespace Orvane.Engine;

/// <summary>Pages on which many small pictures lie together.</summary>
internal sealed class Atlas
{
    private static readonly PerRun<Atlas> current = new(() => new Atlas());

    public static Atlas Current => current.Value;

    /// <summary>Takes a picture: rows from the top, four bytes a pixel.</summary>
    public Region Add(ReadOnlySpan<byte> premultipliedRgba, int width, int height) => new();
}
