using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A small framed text beside an icon, on the side towards the middle of the screen.</summary>
public sealed class TipItem : Script
{
    private const float UpShare = 0.75f;
    private const int Rim = 44;

    private Panel? _panel;
    private Vector2 largest;

    public Sprite IMG_BG { get; set; } = null!;

    public Label TX_Content { get; set; } = null!;

    /// <summary>What it explains, if it hangs elsewhere. It goes with it.</summary>
    internal Node? Thing { get; set; }

    /// <summary>Beside the icon that it hangs on. A mirrored icon turns its own axis round.</summary>
    public void Show()
    {
        var parent = Node.Parent!;
        Node.Position = Offset(parent.WorldPosition, isMirrored: parent.Scale.X <= 0);
        Node.Active = true;
    }

    /// <summary>Beside a point of the world.</summary>
    public void ShowByPos(Vector3 world)
    {
        Node.Active = true;
        Node.WorldPosition = world;
        Node.Position += Offset(world, isMirrored: false);
    }

    public void Hide() => Node.Active = false;

    /// <summary>The frame goes as close round a short text as its rim allows.</summary>
    public void SetContent(string text)
    {
        TX_Content.Text = text;
        if (largest == default) largest = new Vector2(IMG_BG.Width, IMG_BG.Height);
        var line = Label.Measure(text, TX_Content.Size);
        var lines = MathF.Ceiling(line.X / TX_Content.Width);
        (IMG_BG.Width, IMG_BG.Height) = ((int)MathF.Min(largest.X, line.X + Rim), (int)MathF.Min(largest.Y, (lines * line.Y) + Rim));
    }

    public void SetDepth(int depth)
    {
        _panel ??= Get<Panel>();
        if (_panel is not null) (_panel.Depth, _panel.Order) = (depth, depth);
    }

    public void SetLayer(int layer) => Node.SetLayerBelow(layer);

    protected override void EveryFrame()
    {
        if (Thing is not null && !(Thing.Alive() && Thing.ActiveInTree)) Hide();
    }

    private Vector3 Offset(Vector3 world, bool isMirrored)
    {
        var point = Camera.Main?.WorldToScreen(world) ?? new Vector2(world.X, world.Y);
        var up = point.Y > Screen.Height / 2f ? -UpShare : UpShare;
        var right = (point.X > Screen.Width / 2f) != isMirrored ? -1 : 1;
        return new Vector3(right, up, 0) * largest.Y;
    }
}
