using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>Changes the finished picture of the camera on the same object.</summary>
public abstract class ImageStep : Script
{
    private readonly Dictionary<string, float> values = [];

    /// <summary>A setting of the step by its name.</summary>
    public void SetFloat(string name, float value)
    {
        if (GetFloat(name) == value) return;

        values[name] = value;
        Canvas.Current.Repaint();
    }

    public float GetFloat(string name) => values.GetValueOrDefault(name);

    internal abstract unsafe void Apply(DrawingDevice device, SDL_Texture* from, SDL_Texture* to);

    protected override void Enabled()
    {
        Get<Camera>()?.Steps.Add(this);
        Canvas.Current.Reorder();
    }

    protected override void Disabled()
    {
        Get<Camera>()?.Steps.Remove(this);
        Canvas.Current.Reorder();
    }
}

/// <summary>Blurs by "_BlurRadius", from 0 (sharp) to 1.6: the picture is drawn small, and shifted copies of it are mixed.</summary>
public sealed unsafe class BlurStep : ImageStep
{
    public const string Radius = "_BlurRadius";

    private const int Shrink = 4;
    private const float PixelsAtRadiusOne = 5;

    internal override void Apply(DrawingDevice device, SDL_Texture* from, SDL_Texture* to)
    {
        var radius = GetFloat(Radius);
        if (radius <= 0.01f)
        {
            device.Copy(from, to);
            return;
        }

        var small = device.Small(0, Shrink);
        var mixed = device.Small(1, Shrink);
        device.Copy(from, small);

        // Each copy takes its equal part of what has been mixed so far.
        var reach = radius * PixelsAtRadiusOne / 2;
        var copies = 0;
        for (var ring = 0; ring < 2; ring++)
        {
            for (var side = 0; side < 8; side++)
            {
                var (sin, cos) = MathF.SinCos((side + (ring * 0.5f)) * MathF.PI / 4);
                device.CopyShifted(small, mixed, cos * reach * (ring + 1) / 2, sin * reach * (ring + 1) / 2, 1f / ++copies);
            }
        }

        device.Copy(mixed, to);
        SDL_SetTextureAlphaModFloat(small, 1);
    }
}
