using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Whole;

namespace Orvane.Game.Tests.Adventure;

/// <summary>A game with the map open.</summary>
internal static class Map
{
    public static TestGame Open(int passed = 0, int power = 60)
    {
        var game = new TestGame(player: player => (player.MaxBattleLevel, player.Power, player.Money) = (passed, power, 1000)).EnterMain();
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(4);
        return game;
    }

    public static AdventureView View => Scene.Find<AdventureView>()!;

    /// <summary>The cards from top to bottom.</summary>
    public static List<PartItem> Cards => [.. Scene.Find<PartScroll>()!.Node.AllBelow<PartItem>().OrderByDescending(static card => card.Node.Y)];

    /// <summary>Plays a level as a battle would leave it, and comes back to the map.</summary>
    /// <param name="watch">Seconds that the map is looked at.</param>
    public static void Play(this TestGame game, int level, int stars, float watch = 4)
    {
        game.Tap($"level{level}");
        game.Step();
        if (Scene.Find<StoryView>() is { } story) game.Read(story);
        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
        PageManager.GoTo(null);
        game.Step(1);
        if (stars > 0)
        {
            PkProxy.MaxLevel = Math.Max(PkProxy.MaxLevel, level);
            PkProxy.historyBattleLevelDeal(stars * 1000, stars);
        }

        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(watch);
    }
}
