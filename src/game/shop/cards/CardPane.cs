/*
 * Draws the month and week cards of the activity centre and leads their buttons to the reward
 * request and the payment. The base class does the work; a subclass supplies the card's type,
 * purchase, length, renewal limit and expiry. Created fills in what stays the same and hooks up
 * the buttons, while Draw goes through setInfo for whatever depends on the expiry and on today's
 * award. The days left are not stored: each read works them out anew from the expiry and the
 * server's time.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A card in the activity centre: the days it still runs, today's reward, and another one to buy.</summary>
public abstract class CardPane : ActivityPane
{
    [SameInEveryRun] private static readonly Color running = new(0.48f, 1, 0.15f);
    [SameInEveryRun] private static readonly Color over = new(1, 0.15f, 0.15f);

    [Child("leftDayLabel")] private Label leftDayLabel = null!;
    [Child("getAwardBtn")] private Button getAwardBtn = null!;
    [Child("buyBtn")] private Button buyBtn = null!;
    [Child("buyBtn/Label")] private Label buyText = null!;
    [Child("itemMoney100")] private Node itemMoney100 = null!;
    [Child("itemMoney100/Label")] private Label moneyText = null!;
    [Child("itemConvert/Label")] private Label brandText = null!;
    /// <summary>
    /// Names and nodes cross here: the node sumText holds the caption with the nights, the node sum
    /// holds the number.
    /// </summary>
    [Child("sumText")] private Label nightsText = null!;
    [Child("sum")] private Label sumText = null!;
    [Child("itemMoney120")] private Node itemMoney120 = null!;
    [Child("itemConvert")] private Node itemConvert = null!;

    protected abstract int Type { get; }

    protected abstract Purchase Card { get; }

    protected abstract int Days { get; }

    /// <summary>Days before the end from which on another card can be had.</summary>
    protected abstract int BuyFrom { get; }

    protected abstract string? Expiry { get; }

    /// <summary>
    /// 0 without a card or with an expiry that can't be parsed. With 2 days and 5 hours to go it is
    /// 3.
    /// </summary>
    private int leftday => MonthCard.DaysUntil(Expiry);

    public override void Draw(ActivityInfoRP info) => setInfo();

    public void setInfo()
    {
        var left = leftday;
        leftDayLabel.Text = $"剩余{left.ToString()}天";
        leftDayLabel.Color = left > 0 ? running : over;
        // They can be tapped all the same: a refusal tells more than a dead button.
        getAwardBtn.NormalSprite = ActivityProxy.HasAward(btnKey) ? "button-gold" : "button-off";
        buyBtn.NormalSprite = left >= BuyFrom + 2 ? "button-off" : "button-night";
        buyText.Text = $"{(left > 0 ? "续 " : "")}{Card.Price.ToString()} 元";
    }

    protected override void Created()
    {
        // The table must give at least two entries, and the first must be a whole number, or
        // int.Parse below throws. With a value of 100 and 30 days the sum reads 3000.
        var everyDay = Costs.CardDay.EXP_DecryptNeed2NeedVOs();
        (moneyText.Text, brandText.Text) = (everyDay[0].Value, everyDay[1].Value);
        nightsText.Text = $"{Days}晚一共";
        sumText.Text = $"{int.Parse(everyDay[0].Value) * Days}";
        getAwardBtn.onClick.Set(getAward);
        buyBtn.onClick.Set(Buy);
        ViewUtil.Explain(itemMoney100, "money");
        ViewUtil.Explain(itemMoney120, "money");
        ViewUtil.Explain(itemConvert, "brand");
        // Whatever has become of a payment elsewhere, here is a new beginning.
        Payments.StopWaiting();
    }

    private void getAward() => Sheets.Ask(View, new GetMonthCardRewardRQ { Type = Type }, () =>
    {
        // The callback gets nothing from the answer, so what is shown comes from the client's own
        // tables.
        Sheets.Open<myspace.AlertItemsPane>(ActivityProxy.HasNewYearAct ? Costs.CardDayInFestival : Costs.CardDay);
        ActivityProxy.Ask();
    }, ActivityProxy.Ask);

    private void Buy()
    {
        // Judged at the tap, whatever the pane showed when it was drawn. With BuyFrom 6, 6 days
        // left lead to the payment and 7 to the bubble.
        if (leftday > BuyFrom) GM.facade.Send(Notices.ShowBubble, $"{Card.Name}剩余天数过多，暂时不能购买哦！");
        else Payments.Pay(Card);
    }
}

public sealed class VipMonthPane : CardPane
{
    protected override int Type => GetMonthCardRewardRQ.MonthCard;

    protected override Purchase Card => new(Costs.MonthCard, MonthCard.Code, "月卡", []);

    protected override int Days => Costs.MonthCardDays;

    protected override int BuyFrom => 6;

    protected override string? Expiry => GameManager.GetPlayerData()?.MonthCardExpiredTime;
}

public sealed class VipWeekPane : CardPane
{
    protected override int Type => GetMonthCardRewardRQ.WeekCard;

    protected override Purchase Card => new(Costs.WeekCard, "vip_week", "周卡", []);

    protected override int Days => Costs.WeekCardDays;

    protected override int BuyFrom => 2;

    protected override string? Expiry => GameManager.GetPlayerData()?.WeekCardExpiredTime;
}
