using System.Numerics;

namespace Orvane.Engine;

/// <summary>Makes its object touchable. It turns and scales with the object; switched off, touches go to what lies behind.</summary>
public abstract class Collider : Script
{
    public Vector2 Center { get; set; }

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

    protected abstract bool HoldsLocal(Vector2 point);

    protected override void Enabled() => Picker.Current.Add(this);

    protected override void Disabled() => Picker.Current.Remove(this);
}

public sealed class BoxCollider : Collider
{
    public float Width { get; set; }

    public float Height { get; set; }

    /// <summary>As large as the object's widget, whatever size that has at the moment.</summary>
    public bool Follow { get; set; }

    protected override bool HoldsLocal(Vector2 point)
    {
        if (Follow && Get<Widget>() is { } widget)
        {
            var (width, height) = (widget.Width, widget.Height);
            var corner = point + (widget.Pivot * new Vector2(width, height));
            return corner.X >= 0 && corner.Y >= 0 && corner.X <= width && corner.Y <= height;
        }

        var away = Vector2.Abs(point - Center);
        return away.X <= Width / 2 && away.Y <= Height / 2;
    }
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; }

    protected override bool HoldsLocal(Vector2 point) => Vector2.DistanceSquared(point, Center) <= Radius * Radius;
}
