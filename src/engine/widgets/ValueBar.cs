namespace Orvane.Engine;

/// <summary>Something that shows a value from 0 to 1.</summary>
public abstract class ValueBar : Script
{
    private float value;

    public float Value
    {
        get => value;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (this.value == value) return;

            this.value = value;
            if (!HasCreated) return;

            Redraw();
            onChange.Call(value);
        }
    }

    /// <summary>The value has really changed, by hand or by code. What it is made with is no change.</summary>
    public Signal<float> onChange { get; } = new();

    /// <summary>Brings the picture in line with the value now.</summary>
    public abstract void Redraw();

    protected override void Created() => Redraw();
}
