/*
 * Plays purchases in the shop, from the shelf through the window to the money, and checks the
 * texts that count days and seconds. Begin enters the game with 1000 coins and waits until the
 * shelf is filled; Cell and Confirm then call the buttons' handlers directly. Tests about taps use
 * the hand instead, because their subject is the time between two touches. Page looks the shop up
 * anew at each use, so it must be open by then.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class ShopTests
{
    private static ShopUI Page => Scene.Find<ShopUI>()!;

    [Fact]
    public void A_pack_is_sold_out_when_the_server_says_so()
    {
        using var game = Begin(ShopUI.PageName.Discount);
        Cell(0).onClick.Call();
        game.RunUntil(static () => Scene.Find<SalePop>() is { interactive: true });
        Confirm<SalePop>();
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        Scene.Find<ConfirmPop>()!.BTN_confirm.onClick.Call();
        // The cell closes when the server's answer has come, so the bubble below is the one for
        // this purchase.
        game.RunUntil(static () => !Cell(0).IsEnabled);
        Assert.Equal("获得道具：光耀水晶*20，奥林币*300", game.LastBubble);

        // A client that has forgotten it is told.
        GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.salesRecord = [];
        // Drawn again from the emptied record, the window offers the pack once more. Now the
        // server has to refuse it, before a payment is asked for.
        Scene.Find<SalePop>()!.Draw();
        Confirm<SalePop>();
        game.Step(0.5f);
        Assert.Equal("该特惠已下架", game.LastBubble);
        Assert.Null(Scene.Find<ConfirmPop>());
    }

    [Theory]
    [InlineData(ShopUI.PageName.Discount, 5, typeof(SalePop))]
    [InlineData(ShopUI.PageName.Item, 4, typeof(ShopItemPop))]
    public void It_is_paid_once_by_a_slow_double_tap(ShopUI.PageName page, int place, Type window)
    {
        using var game = Begin(page);
        var money = game.Player.Money;
        Cell(place).onClick.Call();
        // The exact type is compared, so another window that happens to open does not pass for
        // this one.
        game.RunUntil(() => Sheets.Front is BasePopWindow { interactive: true } pop && pop.GetType() == window);
        var paid = new List<int>();
        // The taps come at about 0, 0.1, 1.0 and 1.6 seconds. The second and third are ignored and
        // the fourth pays again. Ignored taps don't prolong the wait, or the fourth, 0.6 seconds
        // after the third, would be lost too.
        foreach (var pause in new[] { 0.1f, 0.9f, 0.6f, 0.5f })
        {
            game.Tap("BTN_confirm");
            game.Step(pause);
            paid.Add(money - game.Player.Money);
        }

        // Without this, a purchase that never happened would satisfy the comparison below with
        // zeros.
        Assert.True(paid[0] > 0);
        Assert.Equal([paid[0], paid[0], paid[0], 2 * paid[0]], paid);
    }

    /// <summary>
    /// Like the board of activities, the window ignores a touch beside it 0.6 seconds after the
    /// first, and closes on one after 1.2.
    /// </summary>
    [Theory]
    [InlineData(0.6f, true)]
    [InlineData(1.2f, false)]
    public void A_slow_second_tap_leaves_the_window_open(float pause, bool isOpen)
    {
        using var game = Begin(ShopUI.PageName.Discount);
        game.Step(1);
        for (var i = 0; i < 2; i++)
        {
            // The foot of the shelf is seen beside the window.
            Hand.Down(new Vector2(Screen.Width * 0.2f, Screen.Height * 0.065f));
            game.Step();
            Hand.Up();
            game.Step(i == 0 ? pause : 0.5f);
            if (i == 0) Assert.IsType<SalePop>(Sheets.Front);
        }

        Assert.Equal(isOpen, Sheets.Front is SalePop);
    }

    [Fact]
    public void A_refused_purchase_is_not_announced_whatever_else_the_server_sends()
    {
        using var game = Begin(ShopUI.PageName.Item);
        Cell(4).onClick.Call();
        game.RunUntil(static () => Scene.Find<ShopItemPop>() is { interactive: true });
        game.World.Refuse<BuyItemRQ>("今天不卖");
        Confirm<ShopItemPop>();
        game.Step(0.3f);
        // Other news from the server arrives right after the refusal. If the window took it for
        // the answer to its purchase, a success would replace the bubble.
        GM.facade.Send(Notices.PlayerData, new PlayerChangedRP());
        game.Step(0.3f);
        Assert.Equal("今天不卖", game.LastBubble);
    }

    [Fact]
    public void From_a_battle_the_shop_leads_back_into_it()
    {
        using var game = new TestGame(knights: "SKBoy001").EnterMain();
        PkProxy.curLevel = 1;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        Scene.Find<PkTarget>()!.closePane();
        game.RunUntil(static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        // Ends the battle at once by the name of its method, with false as the result, instead of
        // playing it out.
        Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", false);
        game.Step(1);
        game.Tap("MoneyAdd_BTN");
        game.Step(1);
        Assert.IsType<ShopUI>(Sheets.Front);

        // Changed while the shop is in front, so the label of the pane behind shows whether it is
        // drawn anew on the way back.
        game.Player.Money = 4321;
        game.Tap("BTN_Back");
        game.Step(1);
        Assert.IsType<StepOverPane>(Sheets.Front);
        Assert.Equal("4321", Scene.Find("Money_TX")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// Leading units that are zero are left out, but a zero after a larger unit stays: one day and
    /// five minutes still says 0 hours.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5, 3, "5分3秒下架")]
    [InlineData(1, 0, 5, 3, "1天0时5分3秒下架")]
    [InlineData(0, 0, 0, 40, "40秒下架")]
    public void The_end_of_a_sale_is_counted_down(int days, int hours, int minutes, int seconds, string text)
    {
        using var game = new TestGame();
        var label = new Node("label").Add<Label>();
        // One MoveNext runs the countdown to its first pause, by which time the text has been
        // written.
        ShopItem.Count(label, GameManager.ServerTime + new TimeSpan(days, hours, minutes, seconds), null).MoveNext();
        Assert.Equal(text, label.Text);
    }

    /// <summary>
    /// Rounded up to whole days: 36 hours are one and a half days and count as 2, while 24 are
    /// exactly 1. A card that has ended, or was never bought, has 0.
    /// </summary>
    [Theory]
    [InlineData(36, 2)]
    [InlineData(24, 1)]
    [InlineData(-1, 0)]
    [InlineData(null, 0)]
    public void A_begun_day_of_a_card_counts(int? hours, int days)
    {
        using var game = new TestGame();
        Assert.Equal(days, MonthCard.DaysUntil(hours is { } left ? GameManager.ServerTime.AddHours(left).ToString() : null));
    }

    private static TestGame Begin(ShopUI.PageName page)
    {
        var game = new TestGame(player: static player => player.Money = 1000).EnterMain();
        ShopUI.GoTo(page);
        // The shelf is filled after the page has opened, and Cell would find no button before
        // that.
        game.RunUntil(static () => Page.Node.Child("edge/shop/sv_Item/Grid_Item")!.ChildCount > 0);
        game.Step(0.5f);
        return game;
    }

    private static Button Cell(int index) => Page.Node.Child("edge/shop/sv_Item/Grid_Item")!.ChildAt(index)!.Child<Button>("buyButton/Btn_buy")!;

    private static void Confirm<T>() where T : Script => Scene.Find<T>()!.Node.Child<Button>("BTN_confirm")!.onClick.Call();
}
