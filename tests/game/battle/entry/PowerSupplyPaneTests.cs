/*
 * Checks the pane that sells stamina: the price of a refill, and the way from a level without
 * stamina through a refused and a granted purchase into that level.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Adventure;

public sealed class PowerSupplyPaneTests
{
    [Theory]
    [InlineData(60, "0", "体力充沛，不需要补充体力")]
    [InlineData(75, "0", "体力充沛，不需要补充体力")]
    [InlineData(37, "115", null)]
    public void A_refill_costs_what_is_missing(int power, string price, string? answer)
    {
        using var game = Map.Open(power: power);
        Open(game);
        Assert.Equal(price, Scene.Find("moneyTxt")!.Get<Label>()!.Text);

        game.Tap("fullBtn");
        game.Step(1);
        Assert.Equal(answer, game.LastBubble);
        // Full means 60. At 37 there are 23 missing, which cost 5 each: 115 of the 1000 crystals.
        // At 75 nothing is paid, and the surplus stays.
        Assert.Equal((Math.Max(power, 60), 1000 - int.Parse(price)), (game.Player.Power, game.Player.Money));
        Assert.Equal(answer is not null, PkProxy.hasPowerSupply);
    }

    [Fact]
    public void Without_stamina_a_level_offers_some_and_opens_afterwards()
    {
        using var game = Map.Open(power: 0);
        game.Tap("level1");
        game.Step(1);
        // The refusal must leave the pane open, since the same button is tapped again.
        game.World.Refuse<BuyPowerRQ>("卖完了");
        game.Tap("tenBtn");
        game.Step(2);
        Assert.Equal("卖完了", game.LastBubble);

        game.World.Refuse<BuyPowerRQ>(null);
        game.Tap("tenBtn");
        game.RunUntil(static () => Scene.Find<PowerSupplyPane>() is null);
        Assert.Equal(10, game.Player.Power);

        // The purchase closes the pane but the level is tapped anew.
        game.Tap("level1");
        game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
    }

    private static void Open(TestGame game)
    {
        GM.facade.Send(Notices.Pop, new PoshVO(101, PopBlockerType.BlackBlocker, nameof(PowerSupplyPane)));
        game.Step(1);
    }
}
