namespace Orvane.Engine;

/// <summary>Knows every visual in play and draws them in order.</summary>
internal sealed class Canvas
{
    private static readonly PerRun<Canvas> current = new(() => new Canvas());

    public static Canvas Current => current.Value;

    public void Redraw(Visual visual) => _ = visual;

    public void Reorder(Visual visual) => _ = visual;

    public void Move(Visual visual) => _ = visual;
}
