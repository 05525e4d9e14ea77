using Orvane.Engine;

namespace Orvane;

/// <summary>What all purchases have in common.</summary>
internal static class Purse
{
    /// <summary>Something was bought.</summary>
    public const string Sound = "YX096";

    /// <summary>Writes a price in the middle of its button. The picture of a crystal stands before the number.</summary>
    public static void Write(Label label, int price, bool isMoney) =>
        (label.Text, label.Node.X) = isMoney ? ($"{price} 元", 0) : ($"{price}", 20);
}
