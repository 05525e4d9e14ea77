using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Sells stamina for crystals, and counts down to the next free point. The server brings the new values by itself.</summary>
public sealed class PowerSupplyPane : BasePopWindow
{
    [Child("timeTxt")] private Label timeTxt = null!;
    [Child("tenBtn/price")] private Label tenTxt = null!;
    [Child("fullBtn/moneyTxt")] private Label moneyTxt = null!;
    [Child("title")] private Label titleTxt = null!;
    [Child("tenBtn")] private Node tenBtn = null!;
    [Child("fullBtn")] private Node fullBtn = null!;
    [Child("closeBtn")] private Node closeBtn = null!;

    protected override bool ClosesBeside => true;

    /// <summary>Crystals for all that is missing; 0 when nothing is.</summary>
    private static int RefillPrice => Math.Max(0, Costs.PointOfStamina * (Players.Client.MaxPower - Players.Client.Power));

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        titleTxt.Text = extra as string ?? "体力不够了";
    }

    public override void Draw() => moneyTxt.Text = RefillPrice.ToString();

    protected override void Created()
    {
        tenTxt.Text = $"{Costs.TenStamina}";
        WhenTapped(tenBtn, buyTenPower);
        WhenTapped(fullBtn, fullPower);
        WhenTapped(closeBtn, Close);
    }

    protected override void Enabled() => CallRepeatedly(nameof(SetCountDownTXT), 0, 1);

    protected override void Disabled() => StopCalls(nameof(SetCountDownTXT));

    // It goes on after the last second: the next point begins as soon as the server has brought this one.
    private void SetCountDownTXT() => timeTxt.Text = Players.UntilNextPower?.ToMinutes() ?? "已满";

    private void buyTenPower() => Buy(BuyPowerRQ.TenPoints, Costs.TenStamina);

    private void fullPower()
    {
        if (RefillPrice > 0) Buy(BuyPowerRQ.FillUp, RefillPrice);
        else GM.facade.Send(Notices.ShowBubble, "体力充沛，不需要补充体力");
    }

    private void Buy(int type, int price)
    {
        if (ViewUtil.CanPay(price)) Ask(new BuyPowerRQ { Type = type }, Close);
    }
}
