namespace Orvane.Engine;

/// <summary>Blurs all that the camera on the same object draws, by "_BlurRadius": from 0 (sharp) to 1.6.</summary>
public sealed class BlurStep : Script
{
    public const string Radius = "_BlurRadius";

    private float radius;

    /// <summary>A setting of the step by its name.</summary>
    public void SetFloat(string name, float value)
    {
        if (name != Radius) return;

        radius = value;
        Apply(IsLive);
    }

    public float GetFloat(string name) => name == Radius ? radius : 0;

    protected override void Enabled() => Apply(true);

    protected override void Disabled() => Apply(false);

    private void Apply(bool isOn)
    {
        if (Get<Camera>() is { } camera) camera.Blur = isOn ? MathF.Max(0, radius) : 0;
    }
}
