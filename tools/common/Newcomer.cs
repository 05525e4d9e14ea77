using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Somebody who has never played: she taps what the hand taps, draws what the hand draws, and where nobody points she does what
/// the screen invites to. She knows no names and no places by heart.
/// </summary>
internal sealed class Newcomer
{
    private readonly Random random = new(5);
    private BoardPlayer? player;
    private Battle? battle;

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    private static Vector2 Beside => new(Screen.Width / 2f, Screen.Height * 0.97f);

    private static TutorManager? Tutorial => TutorManager.Instance;

    /// <summary>Where her finger goes next, in pixels: nowhere, to one point, or on from point to point.</summary>
    public IReadOnlyList<Vector2> Next()
    {
        if (Tutorial is { overlay.ActiveInTree: true } tutorial)
        {
            if (tutorial.arrowFinger.Active) return [Pixel(tutorial.arrowFinger.WorldPosition)];
            if (tutorial.arrow.Active) return [Pixel(tutorial.arrow.WorldPosition)];
            if (tutorial.finger.Node.Active && Page?.battle?.Guide.Way is { } way) return [.. way.Select(Pixel)];
            if (tutorial.tutorDialogue.Node.Active) return [Middle];
            if (!TutorManager.AndroidBackBtnInteractive) return [];
        }

        return OnHerOwn();
    }

    private static PkView? Page => Scene.Find<PkView>();

    private IReadOnlyList<Vector2> OnHerOwn()
    {
        if (Scene.Find<GetCGPop>() is not null) return [Beside];
        if (Scene.Find<PkTarget>() is { IsOpen: true } || Scene.Find<ChapterUnlock>() is { IsOpen: true }) return [Middle];
        if (Scene.Find<StoryView>() is not null) return [new Vector2(Screen.Width / 2f, Screen.Height / 8f)];
        if (Scene.Find<PkWinPane>() is { IsOpen: true } won) return won.CanGoOn ? Tap("surebtn") : [];
        if (Scene.Find<PkLossPane>() is { IsOpen: true }) return Tap("begin");
        if (Scene.Find<StepOverPane>() is { IsOpen: true }) return Tap("closeBtn");
        if (Page is { battle: { } running })
        {
            // She has taken a tool by mistake.
            if (Scene.Find("undo") is not null) return Tap("undo");
            if (!running.Board.canClickHandler) return [];
            if (running != battle) (battle, player) = (running, new BoardPlayer(running, random));
            return [.. (running.Guide.Way ?? player!.Best()).Select(Pixel)];
        }

        if (Scene.Find<EnterPkPane>() is { IsOpen: true }) return Tap("startBtn");
        if (Scene.Find<AdventureView>() is { IsOpen: true }) return Tap($"level{PkProxy.MaxLevel + 1}");
        // A tap on a portrait shows it alone, another one brings everything back.
        if (PageManager.Instance is not { Interactive: true }) return [Middle];
        return Tap(Scene.Find<MainUI>() is { Interactive: true } ? "Search_BTN(GoToAdvanture)" : "GoToMain");
    }

    private static IReadOnlyList<Vector2> Tap(string name) => Scene.Find(name) is { } found ? [Pixel(found.WorldPosition)] : [];

    private static Vector2 Pixel(int cell) => Pixel(Page!.Node.ToWorld(BoardPlaces.Of(cell)));

    private static Vector2 Pixel(Vector3 world) => Camera.Main!.WorldToScreen(world);
}
