using Orvane.Engine;

namespace Orvane;

/// <summary>Lets the parts of a button darken and brighten with it.</summary>
public abstract class ColorFollower : Script
{
    private List<Widget> parts = [];
    private Widget? source;

    protected override void Created()
    {
        source = Get<Widget>();
        parts = Node.AllBelow<Widget>();
    }

    protected override void EveryFrame()
    {
        if (source is null) return;

        foreach (var part in parts) Follow(part, source.Color);
    }

    protected abstract void Follow(Widget part, Color color);
}

/// <summary>Outlines pale with their letters.</summary>
public sealed class CommonWidgetSyncOnClickedColor : ColorFollower
{
    protected override void Follow(Widget part, Color color)
    {
        part.Color = color;
        if (part is not Label label) return;

        var least = Math.Min(Math.Min(color.R, color.G), Math.Min(color.B, color.A));
        label.EffectColor = label.EffectColor with { A = least * least };
    }
}

/// <summary>Leaves texts alone.</summary>
public sealed class CommonWidgetSyncOnClickedColor_ExceptLable : ColorFollower
{
    protected override void Follow(Widget part, Color color)
    {
        if (part is not Label) part.Color = color;
    }
}

/// <summary>Leaves the outlines of texts alone.</summary>
public sealed class CommonWidgetSyncOnClickedColor_ExceptOutLine : ColorFollower
{
    protected override void Follow(Widget part, Color color) => part.Color = color;
}

/// <summary>Colours the sprites that its template lists.</summary>
public sealed class SyncOnClickedColor : Script
{
    public List<Sprite> childs { get; set; } = [];

    protected override void EveryFrame()
    {
        if (Get<Sprite>() is not { } source) return;

        foreach (var child in childs) child.Color = source.Color;
    }
}

/// <summary>The words of a button. On a grey one dark letters would be lost.</summary>
public sealed class ButtonWords : Script
{
    private const string Off = "-off";

    private Color own;
    private bool isPale;

    /// <summary>While the button is off, or looks so.</summary>
    public Color Pale { get; set; } = new(0.85f, 0.8f, 0.95f);

    private bool IsOff => Node.Parent is { } button && (button.Get<Button>() is { IsEnabled: false } || button.Get<Sprite>()?.sprite?.EndsWith(Off, StringComparison.Ordinal) == true);

    protected override void EveryFrame()
    {
        if (IsOff == isPale || Get<Label>() is not { } label) return;

        isPale = !isPale;
        if (isPale) own = label.Color;
        label.Color = (isPale ? Pale : own) with { A = label.Alpha };
    }
}
