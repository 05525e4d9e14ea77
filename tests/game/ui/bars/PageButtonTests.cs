using Orvane.Engine;

namespace Orvane.Game.Tests.Ui;

/// <summary>Pages that are still locked.</summary>
public sealed class PageButtonTests
{
    [Fact]
    public void A_tap_on_a_locked_page_tells_how_it_opens()
    {
        using var game = new TestGame(guideStep: 225, player: static player => player.MaxBattleLevel = 5, knights: "SKBoy001").EnterMain();
        game.Tap("GoToDate");

        Assert.Equal("通过第10关后解锁", Scene.Find<TipItem>()!.TX_Content.Text);
        Assert.True(Scene.Find<MainUI>()!.Interactive);
        game.RunUntil(static () => Scene.Find<TipItem>() is null);
    }

    // After a reconnection the lessons begin anew, and lock what is locked already.
    [Fact]
    public void A_page_that_was_locked_twice_opens_with_its_own_look()
    {
        using var game = new TestGame().EnterMain();
        var button = Scene.Find("GoToDate")!.Get<PageGoToBTN>()!;
        var look = button.Get<PictureWidget>()!.Picture;
        button.Lock();
        button.Lock();
        Assert.NotEqual(look, button.Get<PictureWidget>()!.Picture);
        button.UnLock(true);

        Assert.Equal(look, button.Get<PictureWidget>()!.Picture);
        game.Tap("GoToDate");
        game.RunUntil(static () => Scene.Find<DatePage>() is not null);
    }
}
