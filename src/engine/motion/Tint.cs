namespace Orvane.Engine;

/// <summary>Colour and alpha of an object, whatever shows them.</summary>
internal static class Tint
{
    /// <param name="figure">A figure on another object that stands for this one.</param>
    public static float GetAlpha(Node node, ITinted? figure = null) =>
        node.Get<Widget>()?.Alpha ?? node.Get<Panel>()?.Alpha ?? Faded(node, figure)?.Color.A ?? 1;

    /// <inheritdoc cref="GetAlpha"/>
    public static void SetAlpha(Node node, float alpha, ITinted? figure = null)
    {
        if (node.Get<Widget>() is { } widget) widget.Alpha = alpha;
        else if (node.Get<Panel>() is { } panel) panel.Alpha = alpha;
        else if (Faded(node, figure) is { } tinted) tinted.Color = tinted.Color with { A = alpha };
    }

    /// <inheritdoc cref="GetAlpha"/>
    public static Color GetColor(Node node, ITinted? figure = null) =>
        node.Get<Widget>()?.Color ?? (figure ?? node.Get<Renderer>())?.Color ?? Color.Black;

    /// <inheritdoc cref="GetAlpha"/>
    public static void SetColor(Node node, Color color, ITinted? figure = null)
    {
        if (node.Get<Widget>() is { } widget) widget.Color = color;
        else if ((figure ?? node.Get<Renderer>()) is { } tinted) tinted.Color = color;
    }

    // Its own free picture comes before a figure that was given.
    private static ITinted? Faded(Node node, ITinted? figure) => node.Get<PictureRenderer>() ?? figure ?? node.Get<Renderer>();
}
