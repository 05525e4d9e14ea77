namespace Orvane.Engine;

/// <summary>Stands on the main camera and says which layers take touches: 1 the game, 256 the tutorial, −1 all.</summary>
public sealed class TouchInput : Script
{
    private const int Game = 1;

    private int mask = Game;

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

    // What one scene has closed must not stay closed in the next.
    protected override void Disabled() => Picker.Current.Mask = Game;
}
