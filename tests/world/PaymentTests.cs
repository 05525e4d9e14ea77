/*
 * Checks payments that arrive by HTTP while the player is on the game line. Pay posts an order for
 * the caller and returns the answer's text; Paid asks the game for the total the world has
 * recorded. The tests compare the answer, the goods received and that total, so an order that is
 * refused must leave the total alone and one sent twice must count once.
 */
using System.Net;

namespace Orvane.World.Tests;

public sealed class PaymentTests : IDisposable
{
    private readonly TestWorld world = new();
    /// <summary>
    /// Number of the last order that Pay made up itself, so that two payments in a test are not
    /// taken for one.
    /// </summary>
    private int orders;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The result is the name of a Client member and its value after the payment, or null where the
    /// order must be refused. Crystals start at 100 and gold at 1000, so 160 and 2000 mean gains of
    /// 60 and 1000. The cards run 30 and 7 days from 2020-03-02 12:00:00.
    /// </summary>
    [Theory]
    [InlineData("1", "6", "Money 160")]
    [InlineData("107", "6", "MagicDice 6")]
    [InlineData("106", "30", "MonthCardExpiredTime 2020-04-01 12:00:00")]
    [InlineData("vip_week", "12", "WeekCardExpiredTime 2020-03-09 12:00:00")]
    [InlineData("TH_TH0007", "6", "Gold 2000")]
    [InlineData("1", "1", null)] // the price is the table's, not the client's
    [InlineData("1", "6.0", null)]
    [InlineData("104", "20", null)] // sold for crystals only
    [InlineData("TH_TH0010", "50", null)]
    [InlineData("4711", "6", null)]
    public void A_payment_brings_what_it_says(string goods, string amount, string? result)
    {
        var caller = world.Player();

        Assert.Equal(result is null ? "MSG_ACTION_ERROR" : "MSG_ACTION_FINISH", Pay(caller, goods, amount));

        caller.Connect();
        caller.Enter();
        // Splitting into two parts at most keeps the space inside a date. A null result does not
        // match the pattern, and then no member is compared.
        if (result?.Split(' ', 2) is [var member, var value]) Assert.Equal(value, $"{typeof(Client).GetProperty(member)!.GetValue(caller.Player)}");
        Assert.Equal(result is null ? 0 : int.Parse(amount), Paid(caller));
    }

    [Fact]
    public void An_order_pays_once_and_limits_hold()
    {
        var caller = world.Player();
        Pay(caller, "1", "6", "QV1");
        // The same order number is answered as finished again, but 160 crystals and a total of 6
        // show that it was credited once.
        Assert.Equal("MSG_ACTION_FINISH", Pay(caller, "1", "6", "QV1"));
        Assert.Equal((160, 6), (caller.Do(new GuideRQ()).Player.Money, Paid(caller)));

        Assert.Equal("MSG_ACTION_FINISH", Pay(caller, "TH_TH0007", "6"));
        // This is a new order, refused because the pack may be bought once. The total below is
        // therefore 12: 6 for the crystals and 6 for the first pack.
        Assert.Equal("MSG_ACTION_ERROR", Pay(caller, "TH_TH0007", "6"));
        Assert.Equal(("TH0007", "1"), Assert.Single(caller.Ask<List<GetSalesRP>>(new GetSalesRQ())!) is var pack ? (pack.SalesCode, pack.BuyTime) : default);
        Assert.False(caller.Ask(new CheckSalesRQ { SalesCode = "TH0007" }).Success);

        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.FirstPayment });
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.PaymentStep, Args = "6" });
        Assert.Equal(21, caller.Ask(new ActivityRQ { Type = ActivityRQ.PaymentStep, Args = "30" }).ErrorCode);
        // The total comes first, then the step whose reward was taken. The refused step of 30 must
        // not appear.
        Assert.Equal([12, 6], caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.SumPays!);
    }

    [Fact]
    public void Nobody_pays_for_somebody_else()
    {
        var caller = world.Player();
        // Her user code stays right and the token is not hers, so the code alone must not be
        // enough to pay.
        caller.Token = new string('0', 64);

        Assert.Equal("MSG_ACTION_ERROR", Pay(caller, "1", "6"));
        Assert.Equal(HttpStatusCode.BadRequest, world.Send(new HttpRequestMessage(HttpMethod.Post, "/pay/order") { Content = new StringContent("{") }).Status);
    }

    [Fact]
    public void A_card_brings_its_reward_every_day_it_runs()
    {
        var caller = world.Player();
        Pay(caller, "vip_week", "12");
        Assert.Equal([1], caller.Ask<List<int>>(new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.State })!);

        var rewards = 0;
        // A day counts if its first claim succeeds and its second is refused. Seven claims
        // succeed, from 2 to 8 March; the eighth try falls on the very second of expiry and gets
        // nothing. That makes 100 + 7 * 200 = 1500 crystals.
        for (var day = 0; day < 9; day++, world.Now += TimeSpan.FromDays(1))
            if (caller.Ask(new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.WeekCard }).Success && !caller.Ask(new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.WeekCard }).Success) rewards++;

        Assert.Equal((7, 100 + (7 * 200)), (rewards, caller.Player.Money));
        Assert.EndsWith(",2020-03-09 12:00:00", caller.Ask<string>(new UpdateMonthCardRQ()), StringComparison.Ordinal);
    }

    private static int Paid(Caller caller) => caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.SumPays![0];

    /// <summary>
    /// The counter moves only when no order number is given. Double braces insert values and single
    /// ones are JSON. Values go in unescaped, so they must be fit to stand inside a JSON text.
    /// </summary>
    private string Pay(Caller caller, string goods, string amount, string? order = null) => world.Send(new HttpRequestMessage(HttpMethod.Post, "/pay/order")
    {
        Content = new StringContent($$"""{"token":"{{caller.Token}}","userCode":"{{caller.UserCode}}","serverNo":"s1","goodsId":"{{goods}}","order":"{{order ?? $"QV{++orders:00000}"}}","amount":"{{amount}}"}"""),
    }).Text;
}
