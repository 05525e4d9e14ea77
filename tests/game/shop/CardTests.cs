/*
 * Checks the month and week cards: when one can be bought again, and that a day's reward is given
 * once and comes back with the next day. Begin enters the game with both cards running for the
 * same number of days and opens the pane of one of them. The midnight test sets up its own game
 * just before the day ends.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class CardTests
{
    /// <summary>
    /// The limit differs by card: with 5 days left the month card is sold and with 7 refused, while
    /// the week card is refused from 3.
    /// </summary>
    [Theory]
    [InlineData("vip_month", 5, false)]
    [InlineData("vip_month", 7, true)]
    [InlineData("vip_week", 2, false)]
    [InlineData("vip_week", 3, true)]
    public void A_card_can_be_had_again_shortly_before_its_end(string pane, int daysLeft, bool isRefused)
    {
        using var game = Begin(pane, daysLeft);
        game.Tap("buyBtn");
        game.Step(0.5f);
        Assert.Equal(isRefused, game.LastBubble?.Contains("剩余天数过多", StringComparison.Ordinal) ?? false);
        Assert.Equal(isRefused, Scene.Find<ConfirmPop>() is null);
    }

    [Fact]
    public void The_reward_of_a_day_is_taken_once()
    {
        using var game = Begin("vip_month", daysLeft: 10);
        var (before, pane) = (game.Player.Money, Scene.Find<VipMonthPane>()!);
        Assert.True(Scene.Find("vip_month")!.Get<ListBtn>()!.redPot);
        game.Tap("getAwardBtn");
        game.RunUntil(static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        Assert.Equal((true, false), (game.Player.Money > before, Scene.Find("vip_month")!.Get<ListBtn>()!.redPot));

        var after = game.Player.Money;
        // Calls the handler itself, so the reward stays single even if the button no longer takes
        // taps.
        pane.Node.Child<Button>("getAwardBtn")!.onClick.Call();
        game.Step(0.5f);
        Assert.Equal(after, game.Player.Money);
    }

    [Fact]
    public void Who_plays_past_midnight_finds_the_new_days_rewards()
    {
        using var game = new TestGame(date: new DateTime(2026, 5, 4, 23, 59, 10), player: static player => player.MonthCardExpiredTime = "2026-05-20 00:00:00").EnterMain();
        new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.MonthCard }.Send();
        game.Step(0.5f);
        // Put out by hand, so that the new day alone can light it again.
        ActivityProxy.hasMoonAward = false;
        game.RunUntil(static () => ActivityProxy.hasMoonAward, limit: 60);
        Assert.Equal(5, GameManager.ServerTime.Day);
    }

    private static TestGame Begin(string card, int daysLeft)
    {
        var game = new TestGame(player: player =>
            player.MonthCardExpiredTime = player.WeekCardExpiredTime = new RunOptions().Date.AddDays(daysLeft).ToString("yyyy-MM-dd HH:mm:ss")).EnterMain();
        game.Tap("BTN_Activity");
        game.Step(0.5f);
        Input.Click(Scene.Find(card)!);
        game.Step(0.5f);
        return game;
    }
}
