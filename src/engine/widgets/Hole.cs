namespace Orvane.Engine;

public enum HoleShape { Rectangle, Circle }

/// <summary>
/// An opening in the dimmer, one unit wide and high: its object's scale gives it its size. Openings that overlap are one.
/// </summary>
public sealed class Hole : Script
{
    private HoleShape shape;

    public HoleShape Shape
    {
        get => shape;
        set
        {
            shape = value;
            Dimmer.HolesHaveChanged();
        }
    }

    protected override void Enabled() => Dimmer.Add(this);

    protected override void Disabled() => Dimmer.Remove(this);

    internal override void Moved() => Dimmer.HolesHaveChanged();
}
