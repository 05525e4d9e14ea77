namespace Orvane.Engine;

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
