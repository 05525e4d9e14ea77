using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>Levels 61 to 108: the maps and their cards, the first board of each new piece, and the scenes that bring a picture to the album.</summary>
internal static class SecondBookRoad
{
    private const int LevelsOfAPart = 3;
    private const int LevelsOfAPicture = 6;

    /// <summary>Has won the first book. Flowers and runes are still to be explained to her.</summary>
    public static Guest Reader { get; } = new(static player => (player.MaxBattleLevel, player.GuideStep) = (60, 310), "SKBoy001");

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        Maps(traveller);
        Album(traveller);
        Boards(traveller);
        Scenes(traveller);
    }

    /// <summary>Each part shows its title picture while she plays there.</summary>
    private static void Maps(Traveller traveller)
    {
        traveller.Tap("Search_BTN(GoToAdvanture)");
        for (; PkProxy.MaxLevel <= PkProxy.lastLv; PkProxy.MaxLevel += LevelsOfAPart)
        {
            var map = Scene.Find<AdventureView>()!;
            // As after the victory that ends a part.
            (PkProxy.isOnPassLv, PkProxy.curLevel) = (true, PkProxy.MaxLevel);
            if (PkProxy.MaxLevel > 60) map.updateAdventure();
            traveller.Wait(2.5f);
            if (Scene.Find<ChapterUnlock>() is { IsOpen: true } news)
            {
                traveller.Stop($"chapter-{PkProxy.MaxLevel + 1}");
                traveller.TapAt(Hand.MiddleOf(news.Node));
                traveller.Wait(2.5f);
            }

            traveller.Stop($"map-{PkProxy.MaxLevel + 1}");
        }
    }

    /// <summary>Where the pictures lie when all is won.</summary>
    private static void Album(Traveller traveller)
    {
        traveller.Back();
        traveller.Wait(1);
        AlbumRoad.Open(traveller);
        AlbumRoad.Go(traveller, "GoToSecond", "gallery");
        foreach (var (button, name) in new[] { ("GoToJuQing", "pictures"), ("GoToChangJing", "places") })
        {
            AlbumRoad.Go(traveller, button, name);
            traveller.Swipe(new Vector2(Screen.Width * 0.8f, Screen.Height / 2f), new Vector2(Screen.Width * 0.2f, Screen.Height / 2f), 4);
            traveller.Wait(0.6f);
            traveller.Stop($"{name}-next");
            AlbumRoad.Back(traveller);
        }

        AlbumRoad.Back(traveller);
        AlbumRoad.Back(traveller);
    }

    private static void Boards(Traveller traveller)
    {
        foreach (var level in (ReadOnlySpan<int>)[73, 85, 101])
        {
            PkProxy.MaxLevel = level - 1;
            BattleRoad.Begin(traveller, level);
            traveller.Stop($"lesson-{level}");
            traveller.TapAt(StoryRoad.Box);
            traveller.Wait(0.5f);
            traveller.Stop($"board-{level}");
            TutorManager.SendNotification_TutorGo($"{MVCConst.PK}{Config.TutorExtraMsg.Win}{level}");
        }
    }

    private static void Scenes(Traveller traveller)
    {
        for (PkProxy.MaxLevel = 66; PkProxy.MaxLevel <= PkProxy.lastLv; PkProxy.MaxLevel += LevelsOfAPicture)
        {
            PkProxy.isOnPassLv = true;
            StoryRoad.Begin(traveller, PkProxy.MaxLevel, "1", Turns(PkProxy.MaxLevel));
            StoryRoad.Skim(traveller, "the picture", static () => Scene.Find<GetCGPop>() is not null);
            traveller.Wait(2);
            traveller.Stop($"picture-{PkProxy.MaxLevel}");
            traveller.Back();
            traveller.Until("the end of the story", static () => Scene.Find<StoryView>() is null);
        }
    }

    /// <summary>The lines with which the place changes, and the one after each, which has people in it.</summary>
    private static int[] Turns(int level)
    {
        var places = UUPack.RuleData!.Conf_storys!.Where(line => line.Is_after == "1" && line.Level_id == $"{level}").Select(static line => line.Bg_name).ToList();
        return [.. Enumerable.Range(1, places.Count).Where(line => line <= 2 || places[line - 1] != places[line - 2] || places[line - 2] != places[line - 3])];
    }
}
