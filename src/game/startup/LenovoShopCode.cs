namespace Orvane;

/// <summary>The numbers under which the store "lenovo" sells the shop's goods.</summary>
public static class LenovoShopCode
{
    private const string Crystals = "光耀水晶";
    private const string Doubled = "双倍";

    /// <returns>None for what the store does not know: nobody may pay for something else.</returns>
    public static string? GetShopCode(string name) => name switch
    {
        "60" + Crystals => "159991",
        "300" + Crystals => "159992",
        "600" + Crystals => "159993",
        "1280" + Crystals => "159994",
        "2580" + Crystals => "159995",
        "6480" + Crystals => "159996",
        "月卡" => "183933",
        "周卡" => "183934",
        _ when !name.Contains(Doubled, StringComparison.Ordinal) => null,
        _ when name.Contains("60" + Crystals, StringComparison.Ordinal) => "183927",
        _ when name.Contains("300" + Crystals, StringComparison.Ordinal) => "183928",
        _ when name.Contains("600" + Crystals, StringComparison.Ordinal) => "183929",
        _ when name.Contains("1280" + Crystals, StringComparison.Ordinal) => "183930",
        _ when name.Contains("2580" + Crystals, StringComparison.Ordinal) => "183931",
        _ when name.Contains("6480" + Crystals, StringComparison.Ordinal) => "183932",
        _ => null,
    };
}
