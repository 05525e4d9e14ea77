/*
 * Shows a text and a renderer below it while its node is active; Initial finds the parts whose
 * depth SetDepth changes.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The spinner while the client reconnects or a screen waits.</summary>
public sealed class ReconnectPop : Script, IPopWindow
{
    [Child("words")] private Label words = null!;

    private Panel? panel;
    private Renderer? animationrenderer;

    public void Initial(object? extra)
    {
        // Anything but a string, null included, empties the words.
        words.Text = extra as string ?? "";
        panel = Get<Panel>();
        animationrenderer = Node.Below<Renderer>(hidden: true);
    }

    public void Pop() => Node.Active = true;

    public void Push() => Node.Active = false;

    public void SetDepth(int depth)
    {
        // A depth set before Initial is lost, since both fields are still null.
        if (panel is not null) (panel.Depth, panel.Order) = (depth, depth);
        if (animationrenderer is not null) animationrenderer.SortingOrder = depth;
    }
}
