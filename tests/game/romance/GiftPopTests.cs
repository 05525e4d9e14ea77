using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>Presents, from the button on the home page to his thanks.</summary>
public sealed class GiftPopTests
{
    private const string Knight = "SKBoy001";
    private const string Favourite = "Gift3013";

    private static bool HasNews => Scene.Find("Btn_Gift")!.Child("Tip")!.ActiveInTree;

    [Fact]
    public void A_present_is_chosen_counted_given_and_thanked_for()
    {
        using var game = new TestGame(player: static player => player.Gifts = [new() { Code = "Gift3011", Num = 2 }, new() { Code = "Gift3012" }, new() { Code = Favourite, Num = 1 }], knights: Knight).EnterMain();
        Assert.True(HasNews);
        Open(game);
        var items = Scene.All<GiftItem>();
        Assert.Equal(["x2", "x1"], items.Select(static item => item.TX_Num.Text));
        Assert.False(Scene.Find("BTN_confirm")!.Get<Button>()!.IsEnabled);

        Input.Click(items[0].Node);
        for (var taps = 0; taps < 4; taps++) game.Tap("add");
        Assert.Equal(2, items[0].giveNum);
        game.Tap("sub");
        Assert.Equal(1, items[0].giveNum);
        game.Tap("add");

        var points = game.Player.Knights![0].IntimacyExp;
        game.Tap("BTN_confirm");
        Assert.Equal("Gift", HearThanks(game));
        Assert.Equal(points + 16, game.Player.Knights![0].IntimacyExp);
        Assert.False(HasNews);

        // His favourite has words of its own, and is the last one she has.
        Open(game);
        Input.Click(Scene.All<GiftItem>()[0].Node);
        game.Tap("BTN_confirm");
        Assert.Equal(Favourite, HearThanks(game));
        Assert.Null(Scene.Find("Btn_Gift"));
    }

    private static void Open(TestGame game)
    {
        game.Tap("Btn_Gift");
        game.RunUntil(static () => Scene.Find<GiftPop>() is { interactive: true });
    }

    /// <returns>The present that he thanks for.</returns>
    private static string HearThanks(TestGame game)
    {
        game.RunUntil(static () => Scene.Find<DialogueBubble>() is { Text.Length: > 0 });
        game.Step(2);
        var said = Scene.Find<DialogueBubble>()!.Text;
        for (var end = Clock.ExactTime + 20; Scene.Find<DialogueBubble>() is not null; game.Step(0.5f))
        {
            Assert.True(Clock.ExactTime < end, "He never comes to the end.");
            game.Tap("portrait");
        }

        game.Step(1);
        return UUPack.RuleData!.Conf_daily_dialogues!.Find(line => line.Content == said)!.Id!.Split('_')[1];
    }
}
