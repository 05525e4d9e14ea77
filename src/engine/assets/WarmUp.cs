namespace Orvane.Engine;

internal sealed class WarmUp
{
    private static readonly PerRun<WarmUp> current = new(() => new WarmUp());
    public static WarmUp Current => current.Value;
    public void Add(IEnumerable<string> paths) { _ = paths; }
}
