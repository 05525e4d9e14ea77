using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Since when an object has lain where it is, open to touches. It is looked for in its middle and near its corners:
/// a list or a window may hide a part of it.
/// </summary>
internal sealed class Presence(Collider collider)
{
    /// <summary>What moved less (in units) lies where it lay.</summary>
    private const float SamePlace = 40;

    /// <summary>What became clearer by this much was not to be seen before.</summary>
    private const float SameLook = 0.5f;

    private readonly Spot[] spots = new Spot[5];

    private record struct Spot(bool IsOpen, Vector2 Place, float Alpha, double Since);

    /// <summary>When the object was switched on.</summary>
    public double Begin { get; } = Clock.ExactTime;

    public void Look()
    {
        var (node, alpha, area) = (collider.Node, Alpha(collider.Node), collider.Area);
        for (var i = 0; i < spots.Length; i++)
        {
            var share = i == 0 ? Vector2.Zero : new Vector2(i % 2 == 0 ? 0.45f : -0.45f, i > 2 ? 0.45f : -0.45f);
            var place = Sight.Pixel(node, node.ToWorld(area.Middle + (share * area.Size)));
            var spot = spots[i];
            if (!IsOpen(node, place)) spots[i] = default;
            else if (!spot.IsOpen || Vector2.Distance(place, spot.Place) * Sight.UnitsPerPixel > SamePlace || alpha - spot.Alpha > SameLook) spots[i] = new Spot(true, place, alpha, Clock.ExactTime);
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

    // A lesson that holds the touches hides nothing, so all layers are asked.
    private static bool IsOpen(Node node, Vector2 pixel) => Sight.Point(node, pixel) is not null && Picker.Current.At(pixel, Picker.AllLayers) == node;

    private static float Alpha(Node node)
    {
        var alpha = 1f;
        for (var at = node; at is not null; at = at.Parent) alpha *= (at.Get<Widget>()?.Alpha ?? 1) * (at.Get<Panel>()?.Alpha ?? 1);
        return alpha;
    }
}
