namespace Orvane.Engine;

/// <summary>Stands on the main camera and says which layers take touches: 1 the game, 256 the tutorial, −1 all.</summary>
public sealed class TouchInput : Script
{
    private int mask = 1;

    public int Mask
    {
        get => mask;
        set
        {
            mask = value;
            if (IsActive) Picker.Current.Mask = mask;
        }
    }

    protected override void Enabled() => Picker.Current.Mask = mask;
}
