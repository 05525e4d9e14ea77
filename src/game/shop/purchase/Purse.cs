using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What all purchases have in common.</summary>
internal static class Purse
{
    /// <summary>Something was bought.</summary>
    public const string Sound = "YX096";

    /// <summary>Puts a price beside its currency: crystals stand before the number, yuan after it.</summary>
    public static void Place(Label price, bool isMoney) =>
        (price.Pivot, price.Node.X) = isMoney ? (new Vector2(1, 0.5f), 8) : (new Vector2(0.5f, 0.5f), 20);
}
