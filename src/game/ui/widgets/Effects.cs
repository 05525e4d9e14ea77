using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Something that is shown for a moment and fades.</summary>
public abstract class Effect : Script
{
    public abstract void Show();

    public abstract void Hide();

    public virtual void Clear() => Node.Active = false;
}

/// <summary>Everything on it fades away together, and is as it was at the next showing.</summary>
public sealed class FadingEffect : Effect
{
    private readonly List<(Renderer Part, float Alpha)> parts = [];
    private Vector3 size;

    /// <summary>Seconds.</summary>
    public float duration { get; set; } = 0.45f;

    /// <summary>How many times its size it has when it is gone.</summary>
    public float growth { get; set; } = 1;

    public override void Show() => Node.Restart();

    public override void Hide()
    {
        if (!Node.ActiveInTree || parts.Count > 0) return;

        size = Node.Scale;
        foreach (var part in Node.AllBelow<Renderer>()) parts.Add((part, part.Color.A));
        Tween.Value(0f, share =>
        {
            foreach (var (part, alpha) in parts) part.Color = part.Color with { A = alpha * (1 - share) };
            Node.Scale = size * (1 + ((growth - 1) * share));
            if (share == 1) Node.Active = false;
        }, 1, duration).With(Ease.Linear).Id(this).Play();
    }

    protected override void Disabled()
    {
        Tween.Kill(this);
        if (parts.Count == 0) return;

        Node.Scale = size;
        foreach (var (part, alpha) in parts) part.Color = part.Color with { A = alpha };
        parts.Clear();
    }
}

/// <summary>Cuts a picture by the alpha of another one.</summary>
public sealed class ClipIMG : Script
{
    public Picture? maskTexture { get; set; }

    /// <summary>The picture with the alpha of a mask that is stretched over it.</summary>
    public static Picture Cut(Picture picture, Picture mask)
    {
        var (width, height) = (picture.Width, picture.Height);
        var pixels = picture.GetPixels();
        var cut = mask.GetPixels();
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
            {
                var at = ((int)((float)row / height * mask.Height) * mask.Width) + (int)((float)column / width * mask.Width);
                pixels[(((row * width) + column) * 4) + 3] = cut[(at * 4) + 3];
            }
        }

        return Picture.FromPixels(picture.Name, width, height, pixels);
    }

    protected override void Started()
    {
        if (maskTexture is { } mask && Get<PictureWidget>() is { Picture: { } picture } widget) widget.Picture = Cut(picture, mask);
    }
}

/// <summary>Lets another slider show the same value.</summary>
public sealed class SetValue : Script
{
    public Slider? targetSlider { get; set; }

    public void Set()
    {
        if (Get<Slider>() is { } own && targetSlider is not null) targetSlider.Value = own.Value;
    }
}
