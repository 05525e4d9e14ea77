using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// A widget with letters. They are drawn for exactly the size in which they are seen: when the object or a camera has another
/// scale than before and rests, they are drawn anew.
/// </summary>
public abstract class TextWidget : Widget
{
    private const float Smallest = 0.25f;
    private const float Largest = 4;

    private float screenScale;
    private float drawnFor;
    private float seen;

    /// <summary>Pixels to a unit, as the letters are to be drawn.</summary>
    private protected float PixelsPerUnit
    {
        get
        {
            // Texts change while they pop up, too. Their letters are not drawn for each size on the way.
            if (screenScale != Screen.Scale) drawnFor = (screenScale = Screen.Scale) * (Item?.Camera?.Eye is { Size: > 0 } camera ? camera.Viewport.W / camera.Size : 1);
            return drawnFor;
        }
    }

    protected override void Enabled()
    {
        base.Enabled();
        Sharpener.Current.Add(this);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Sharpener.Current.Remove(this);
    }

    /// <summary>Looks whether the letters still fit the size in which they are seen.</summary>
    internal void Check()
    {
        if (Item is null || screenScale == 0) return;

        var toScreen = Canvas.ToScreen(Item.Camera, Node.World);
        var now = Math.Clamp(new Vector2(toScreen.M21, toScreen.M22).Length(), Smallest, Largest);
        var rests = MathF.Abs(now - seen) < 0.001f;
        seen = now;
        if (!rests || MathF.Abs((now / drawnFor) - 1) < 0.01f) return;

        drawnFor = now;
        Redraw();
    }
}

/// <summary>Looks after all texts that are shown, a few times a second.</summary>
internal sealed class Sharpener
{
    private const int FramesBetweenLooks = 5;

    private static readonly PerRun<Sharpener> current = new(() => new Sharpener());

    private readonly List<TextWidget> texts = [];

    private Sharpener() => Runtime.Current.At(Stage.Layout, Look);

    public static Sharpener Current => current.Value;

    public void Add(TextWidget text) => texts.Add(text);

    public void Remove(TextWidget text) => texts.Remove(text);

    private void Look()
    {
        if (Runtime.Current.FrameNumber % FramesBetweenLooks != 0) return;

        foreach (var text in texts) text.Check();
    }
}
