using Orvane.Engine;

namespace Orvane;

/// <summary>The shop page.</summary>
public sealed class ShopUI : Script
{
    private static readonly PerRun<string?[]> goods = new(() => new string?[1]);

    /// <summary>What the last purchase brings, until the player has been told.</summary>
    public static string? thisisabullshit { get => goods.Value[0]; set => goods.Value[0] = value; }

    public void Display() { }
}
