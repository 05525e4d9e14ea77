using System.Globalization;
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class CardTests
{
    [Theory]
    [InlineData("vipMonthPane", 5, false)]
    [InlineData("vipMonthPane", 7, true)]
    [InlineData("vipWeekPane", 2, false)]
    [InlineData("vipWeekPane", 3, true)]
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
        using var game = Begin("vipMonthPane", daysLeft: 10);
        var (before, lowered) = (game.Player.Money, "");
        var pane = Scene.Find<VipMonthPane>()!;
        (pane.btnKey, pane.flushRedPot) = ("vip_month", key => lowered = key);
        game.Tap("getAwardBtn");
        game.RunUntil(static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        Assert.Equal((true, "vip_month"), (game.Player.Money > before, lowered));

        var after = game.Player.Money;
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
        ActivityProxy.hasMoonAward = false;
        game.RunUntil(static () => ActivityProxy.hasMoonAward, limit: 60);
        Assert.Equal(5, GameManager.ServerTime.Day);
    }

    /// <summary>The pane alone, on a page.</summary>
    private static TestGame Begin(string pane, int daysLeft)
    {
        var game = new TestGame(player: player =>
            player.MonthCardExpiredTime = player.WeekCardExpiredTime = new RunOptions().Date.AddDays(daysLeft).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)).EnterMain();
        ShopUI.GoTo();
        game.Step(1);
        var board = new Node("board");
        board.SetParent(Scene.Find<ShopUI>()!.Node, keepWorld: false);
        (board.Add<Panel>().Depth, board.Get<Panel>()!.Order) = (60, 60);
        ViewUtil.AddChild(board, GM.asset.loadModuleComPrefab("activity", pane)!.Copy(), 0, 0);
        game.Step(0.5f);
        return game;
    }
}
