using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>The window of presents, which no button opens yet.</summary>
public sealed class GiftPopTests
{
    private const string Knight = "SKBoy001";

    [Fact]
    public void A_present_is_chosen_counted_given_and_thanked_for()
    {
        using var game = new TestGame(player: static player => player.Gifts = [new() { Code = "Gift3011", Num = 3 }, new() { Code = "Gift3012" }, new() { Code = "Gift3013", Num = 1 }], knights: Knight).EnterMain();
        var isThanked = false;
        Sheets.Open<GiftPop>(new GiftPopVO(null, static () => GM.facade.Send(Notices.HideAllPops), () => isThanked = true));
        game.RunUntil(static () => Scene.Find<GiftPop>() is { interactive: true });
        var items = Scene.All<GiftItem>();
        Assert.Equal(["x3", "x1"], items.Select(static item => item.TX_Num.Text));
        Assert.False(Scene.Find("BTN_confirm")!.Get<Button>()!.IsEnabled);

        Input.Click(items[0].Node);
        for (var taps = 0; taps < 4; taps++) game.Tap("add");
        game.Tap("sub");
        Assert.Equal(2, items[0].giveNum);

        var points = game.Player.Knights![0].IntimacyExp;
        game.Tap("BTN_confirm");
        game.RunUntil(() => game.Player.Knights![0].IntimacyExp == points + 16);
        for (var end = Clock.ExactTime + 20; !isThanked; game.Step(0.5f))
        {
            Assert.True(Clock.ExactTime < end, "He never says his thanks.");
            if (Scene.Find<DialogueBubble>() is not null) game.Tap("portrait");
        }

        Assert.Equal(1, game.Player.Gifts!.Find(static gift => gift.Code == "Gift3011")!.Num);
    }
}
