using System.Numerics;

namespace Orvane.Engine;

/// <summary>Makes its object touchable. It turns and scales with the object; switched off, touches go to what lies behind.</summary>
public abstract class Collider : Script
{
    private Presence? presence;
    private double since;

    public Vector2 Center { get; set; }

    /// <summary>
    /// A tap on it pays, gives away or deletes something. It counts only when the object has lain there long enough to be meant,
    /// or was tapped there just before.
    /// </summary>
    public bool Costs { get; set; }

    /// <summary>
    /// A tap on it leaves what she has come for: it puts something away, or leads to another room or into a film. It counts at once, but not
    /// when the object has come under a finger that may simply tap on.
    /// </summary>
    public bool LeadsAway { get; set; }

    /// <summary>Somebody asks since when it lies where it is.</summary>
    internal bool IsWatched => Costs || LeadsAway;

    /// <summary>Of one that is watched.</summary>
    internal Presence Presence => presence ??= new Presence(this);

    /// <summary>In the object's own space.</summary>
    internal abstract Box Area { get; }

    /// <summary>The object stands for something else now, which nobody has seen yet.</summary>
    public void Renew() => (presence, since) = (null, Clock.ExactTime);

    /// <summary>Whether the object was there at that time, and stood for what it stands for now.</summary>
    internal bool WasThere(double time) => time > since;

    /// <summary>Whether a point lies inside, as the object is seen.</summary>
    internal bool Holds(Vector2 worldPoint)
    {
        // The picture drops z, so the point is taken back in the plane: mirrored and turned objects are touched where they are seen.
        var world = Node.World;
        var area = (world.M11 * world.M22) - (world.M12 * world.M21);
        if (MathF.Abs(area) < 1e-9f) return false;

        var (x, y) = (worldPoint.X - world.M41, worldPoint.Y - world.M42);
        return HoldsLocal(new Vector2(((x * world.M22) - (y * world.M21)) / area, ((y * world.M11) - (x * world.M12)) / area));
    }

    private protected virtual bool HoldsLocal(Vector2 point) => Area.Holds(point);

    protected override void Enabled()
    {
        Picker.Current.Add(this);
        Renew();
    }

    protected override void Disabled() => Picker.Current.Remove(this);
}

public sealed class BoxCollider : Collider
{
    public float Width { get; set; }

    public float Height { get; set; }

    /// <summary>As large as the object's widget, whatever size that has at the moment.</summary>
    public bool Follow { get; set; }

    internal override Box Area
    {
        get
        {
            if (!Follow || Get<Widget>() is not { } widget) return Box.Around(Center, new Vector2(Width, Height));

            var size = new Vector2(widget.Width, widget.Height);
            return Box.Around((new Vector2(0.5f) - widget.Pivot) * size, size);
        }
    }
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; }

    // The square in the circle.
    internal override Box Area => Box.Around(Center, new Vector2(Radius * MathF.Sqrt(2)));

    private protected override bool HoldsLocal(Vector2 point) => Vector2.DistanceSquared(point, Center) <= Radius * Radius;
}
