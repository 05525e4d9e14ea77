namespace Orvane.Rules;

/// <summary>Finds what would break the game, or leave a player stuck, before anybody plays it.</summary>
internal static class Checks
{
    public static void Run(RuleSources sources, MapInfoVO maps, AssetNames assets, Report report)
    {
        TextCheck.Run(sources, report);
        AmountCheck.Run(sources, report);
        KnightCheck.Run(sources, report);
        AlbumCheck.Run(sources, report);
        ShopCheck.Run(sources, report);
        EnemyCheck.Run(sources, report);
        LetterCheck.Run(sources, report);
        LevelCheck.Run(sources, maps, report);
        new PictureCheck(sources, assets, report).Run();
    }
}
