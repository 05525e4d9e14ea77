using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>What a player does, as one step of a test.</summary>
internal static class Deeds
{
    /// <summary>Goes over the map into a battle, up to its first move.</summary>
    public static Battle StartLevel(this TestGame game, int level)
    {
        PageManager.GoTo(Pages.Adventure);
        game.Step(4);
        game.Tap($"level{level}");
        game.RunUntil(static () => Scene.Find("startBtn") is not null);
        game.Step(1);
        game.Tap("startBtn");
        game.RunUntil(static () => Scene.Find<PkView>()?.battle is not null || Scene.Find<StoryView>() is not null);
        if (Scene.Find<StoryView>() is { } story) game.Read(story);
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true }, 20);
        // She has read them at the entry, so they leave by themselves.
        game.RunUntil(static () => Scene.Find<PkTarget>() is null, 20);
        var battle = Scene.Find<PkView>()!.battle!;
        game.RunUntil(() => battle.Board.canClickHandler, 20);
        return battle;
    }

    /// <summary>Opens the battle of any level, however far she has come. The world knows nothing of it.</summary>
    public static Battle OpenLevel(this TestGame game, int level)
    {
        PkProxy.curLevel = level;
        PageManager.GoTo(Pages.Adventure);
        game.Step(1);
        Scene.Find<AdventureView>()!.toPk("1_0123456789abcdef");
        game.Step(7);
        if (Scene.Find<PkTarget>() is { IsOpen: true } goals) goals.closePane();
        game.Step(3);
        return Scene.Find<PkView>()!.battle!;
    }

    /// <summary>Draws a link on the board with the finger.</summary>
    public static void Link(this TestGame game, IReadOnlyList<int> cells)
    {
        Hand.Down(Pixel(cells[0]));
        game.Step();
        foreach (var cell in cells.Skip(1))
        {
            Hand.Move(Pixel(cell));
            game.Step();
        }

        Hand.Up();
        game.Step();
    }

    /// <summary>Taps through a story to its end.</summary>
    public static void Read(this TestGame game, StoryView story)
    {
        for (var taps = 0; story.Alive() && story.Node.ActiveInTree; taps++)
        {
            if (taps > 400) throw new TimeoutException("The story has no end.");

            Hand.Down(new Vector2(Screen.Width / 2f, Screen.Height / 8f));
            game.Step();
            Hand.Up();
            game.Step(0.3f);
        }
    }

    private static Vector2 Pixel(int cell) => Camera.Main!.WorldToScreen(Scene.Find<PkView>()!.Node.ToWorld(BoardPlaces.Of(cell)));
}
