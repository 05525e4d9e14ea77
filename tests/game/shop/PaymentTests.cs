/*
 * Checks that a payment brings its crystals exactly once, whatever breaks off on the way, and that
 * each store is called and understood in its own manner. The first tests pay through the confirm
 * window of the game, kill or cut off the client and then compare the money. The later ones
 * replace PlatformSDK.Channel, so calls to a store end in the test instead. Payments keeps the
 * order under way, which is why the order of pay, answer and timeout matters.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class PaymentTests
{
    /// <summary>
    /// What one purchase at the price of 6 brings.
    /// </summary>
    private const int Crystals = 60;

    /// <summary>When the client is killed.</summary>
    public enum Moment { Asked, SaidYes, Paid, Told }

    [Theory]
    [InlineData(Moment.Asked, 0)]
    [InlineData(Moment.SaidYes, Crystals)]
    [InlineData(Moment.Paid, Crystals)]
    [InlineData(Moment.Told, Crystals)]
    public void A_killed_payment_is_delivered_once_or_was_never_made(Moment moment, int brought)
    {
        using var game = new TestGame().EnterMain();
        var before = game.Player.Money;
        // Who says yes to a world that can't be reached has paid; the order waits on the disk.
        if (moment == Moment.SaidYes) ServerSettings.Current = ServerSettings.Current with { Account = "http://127.0.0.1:9" };
        Payments.Pay(new Purchase(6, "1", "60 光耀水晶", []));
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        // For Paid the restart follows this call without a step between, so the client dies before
        // it has heard of its crystals.
        if (moment != Moment.Asked) Scene.Find<ConfirmPop>()!.BTN_confirm.onClick.Call();
        if (moment == Moment.Told) game.RunUntil(() => game.Player.Money > before);

        game.Restart();
        game.Step(1);
        Assert.Equal(before + brought, game.Player.Money);
        // The second start shows that a delivered order is not delivered again.
        game.Restart();
        game.Step(1);
        Assert.Equal(before + brought, game.Player.Money);
    }

    [Fact]
    public void What_did_not_get_through_is_reported_again()
    {
        using var game = new TestGame().EnterMain();
        var (before, world) = (game.Player.Money, ServerSettings.Current);
        ServerSettings.Current = world with { Account = "http://127.0.0.1:9" };
        // Two orders, since the later one must not push the earlier off the list of those still to
        // be reported.
        for (var i = 0; i < 2; i++)
        {
            Payments.Pay(new Purchase(6, "1", "60 光耀水晶", []));
            game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
            Scene.Find<ConfirmPop>()!.BTN_confirm.onClick.Call();
            // The second order can't begin before the first has let go of Payments.
            game.RunUntil(static () => !Payments.IsBusy && Scene.Find<ConfirmPop>() is null);
        }

        Assert.Equal((before, "付款已经记下，连上以后就会送到"), (game.Player.Money, game.LastBubble));
        ServerSettings.Current = world;
        // Nobody taps anything: the client tries again by itself, and both orders arrive, 120
        // crystals together.
        game.RunUntil(() => game.Player.Money == before + (2 * Crystals), limit: 40);
    }

    [Fact]
    public void One_payment_goes_on_at_a_time_and_only_its_own_answer_ends_it()
    {
        using var game = new TestGame();
        var ends = new List<string>();
        // A store that takes the call and stays silent, so the payment ends just when the test
        // says so.
        PlatformSDK.Channel = static (_, _) => { };
        Payments.Pay(new Purchase(6, "1", "first", []), isPaid => ends.Add($"first {isPaid}"));
        Payments.Pay(new Purchase(6, "1", "second", []), isPaid => ends.Add($"second {isPaid}"));
        // This order number belongs to neither payment, so even a "paid" must leave the first one
        // waiting.
        Payments.End(isPaid: true, "QV20200101000000000");
        Assert.Empty(ends);

        new Node("bridge").Add<PlatformSDK>().paycallbackcancel("");
        // The second was turned away while the first went on, and its callback is not called.
        Assert.Equal(["first False"], ends);

        // A store that never answers blocks nobody for ever.
        Payments.Pay(new Purchase(6, "1", "third", []));
        Assert.True(Payments.IsBusy);
        game.Step(Payments.Patience + 1);
        Assert.False(Payments.IsBusy);
    }

    /// <summary>
    /// The same payment in six forms. Mostly the method and the order of values differ, but the
    /// price changes too: 30 is sent as 3000 where a store counts in hundredths, and as 30.00 for
    /// one that wants decimals.
    /// </summary>
    [Theory]
    [InlineData("baidu", "pay||3000|月卡|QV|s1|7|vip_month|QV1")]
    [InlineData("360", "pay|QV|3000|月卡|s1,QV,vip_month|QV1|夜园|7|Lumora|vip_month")]
    [InlineData("nubia", "pay|30|月卡|vip_month|QV_s1_7_vip_month_QV1")]
    [InlineData("huawei", "pay|QV|30.00|月卡|QV|s1|7|vip_month|QV1|QV1|夜园|7|")]
    [InlineData("lenovo", "pay|183933|30|QV|s1|7|vip_month|QV1")]
    [InlineData("tavro", "startPayActivityWithoutLogin|7|QV|30|s1|月卡|vip_month")]
    public void Each_store_is_called_in_its_own_way(string store, string call)
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        PlatformSDK.platform = store;
        var calls = new List<string>();
        // Writes a call as one line, the method first, so that order and number of values are
        // compared as well.
        PlatformSDK.Channel = (method, values) => calls.Add(string.Join('|', values.Prepend(method)));
        ViewUtil.setLoginCache(Config.ReadOnly_serverNO, "s1");
        ViewUtil.setLoginCache(Config.ReadOnly_serverName, "夜园");
        UUPack.T_UserCode = "7";

        PlatformSDK.Pay("30", "vip_month", "月卡", "QV1");

        Assert.Equal([call], calls);
    }

    /// <summary>
    /// The whole word decides: "FINISH" is part of a good answer but is not one by itself.
    /// </summary>
    [Theory]
    [InlineData("MSG_ACTION_FINISH", true)]
    [InlineData("pay_finish_0", true)]
    [InlineData("FINISH", false)]
    [InlineData("MSG_ACTION_ERROR", false)]
    public void Stores_have_their_own_words_for_paid(string words, bool isPaid) => Assert.Equal(isPaid, PlatformSDK.IsPaid(words));
}
