using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Since when an object has lain where it is, open to touches. Its middle tells, or one of two corners where a list or a window hides that.
/// </summary>
internal sealed class Presence(Collider collider)
{
    /// <summary>What moved less (in units) lies where it lay.</summary>
    private const float SamePlace = 40;

    /// <summary>What became clearer by this much was not to be seen before.</summary>
    private const float SameLook = 0.5f;

    private readonly Spot[] spots = new Spot[3];

    private record struct Spot(bool IsOpen, Vector2 Place, float Alpha, double Since);

    public void Look()
    {
        var (node, area) = (collider.Node, collider.Area);
        for (var i = 0; i < spots.Length; i++)
        {
            // Where the middle can be touched, nobody asks for the corners.
            var share = i switch { 0 => 0, 1 => 0.45f, _ => -0.45f };
            spots[i] = i > 0 && spots[0].IsOpen ? default : LookAt(spots[i], Sight.Pixel(node, node.ToWorld(area.Middle + (share * area.Size))));
        }
    }

    /// <summary>Seconds for which that part of the object has lain there.</summary>
    public double SecondsAt(Vector2 pixel)
    {
        Look();
        var nearest = default(Spot);
        foreach (var spot in spots)
            if (spot.IsOpen && (!nearest.IsOpen || Vector2.DistanceSquared(spot.Place, pixel) < Vector2.DistanceSquared(nearest.Place, pixel))) nearest = spot;

        return nearest.IsOpen ? Clock.ExactTime - nearest.Since : 0;
    }

    private Spot LookAt(in Spot before, Vector2 place)
    {
        if (place.X < 0 || place.Y < 0 || place.X > Screen.Width || place.Y > Screen.Height) return default;

        // A lesson that holds the touches hides nothing, so all layers are asked.
        if (Sight.Point(collider.Node, place) is null || Picker.Current.At(place, Picker.AllLayers) != collider.Node) return default;

        var alpha = Alpha(collider.Node);
        var isSame = before.IsOpen && Vector2.Distance(place, before.Place) * Sight.UnitsPerPixel <= SamePlace && alpha - before.Alpha <= SameLook;
        return isSame ? before : new Spot(true, place, alpha, Clock.ExactTime);
    }

    private static float Alpha(Node node)
    {
        var alpha = 1f;
        for (var at = node; at is not null; at = at.Parent) alpha *= (at.Get<Widget>()?.Alpha ?? 1) * (at.Get<Panel>()?.Alpha ?? 1);
        return alpha;
    }
}
