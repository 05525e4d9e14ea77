namespace Orvane.Engine;

/// <summary>How a radius of blur looks, on every device.</summary>
internal static class Blur
{
    public const int MostWeights = 16;

    /// <summary>Pixels on a screen of 1280 lines over which a point spreads at radius 1.</summary>
    private const float Spread = 5;

    /// <summary>From here on nothing sharp is left.</summary>
    private const float FullRadius = 0.4f;

    /// <summary>How much of the softened picture lies over the sharp one.</summary>
    public static float ShareOf(float radius) => Math.Clamp(radius / FullRadius, 0, 1);

    /// <summary>Weights of a pixel and of its neighbours to both sides, 256 together.</summary>
    /// <returns>How many there are.</returns>
    public static int Weigh(float radius, Span<ushort> weights)
    {
        var spread = MathF.Max(0.3f, radius * Spread);
        var count = Math.Min(weights.Length, (int)MathF.Ceiling(spread * 2.5f) + 1);
        var sum = 0f;
        for (var i = 0; i < count; i++) sum += Weight(i) * (i == 0 ? 1 : 2);

        var left = 256;
        for (var i = count - 1; i > 0; i--)
        {
            weights[i] = (ushort)MathF.Round(Weight(i) / sum * 256);
            left -= 2 * weights[i];
        }

        weights[0] = (ushort)left;
        return count;

        float Weight(int away) => MathF.Exp(-away * away / (2 * spread * spread));
    }
}
