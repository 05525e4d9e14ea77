namespace Orvane.Rules;

/// <summary>Finds what would break the game, or leave a player stuck, before anybody plays it.</summary>
internal static class Checks
{
    public static void Run(RuleSources sources, MapInfoVO maps, Report report)
    {
        LevelCheck.Run(sources, maps, report);
    }
}
