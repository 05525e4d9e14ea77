using Orvane.Engine;

namespace Orvane;

/// <summary>The month card: what comes every day stands there before the price.</summary>
public sealed class MoonCardPop : BasePopWindow
{
    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_confirm/TX_BuyPrice")] private Label TX_BuyPrice = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("TX_Limit")] private Label TX_Limit = null!;
    [Child("Tag_Done")] private Node Tag_Done = null!;
    [Child("DailyPanel/Grid_GainDaily")] private Grid Grid_GainDaily = null!;

    private RuleConf_items row = null!;

    protected override bool ClosesBeside => true;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        row = (RuleConf_items)extra!;
        TX_Name.Text = row.Name ?? "";
        Purse.Write(TX_BuyPrice, row.Price, isMoney: true);
        SaleItem.List(Grid_GainDaily, Costs.CardDay.EXP_DecryptNeed2NeedVOs());
    }

    // The answer to the payment comes before the one that says how long the card runs.
    public override void Draw()
    {
        var isRunning = MonthCard.IsRunning;
        TX_Limit.Text = $"每月限购一次({(isRunning ? 1 : 0)}/1)";
        Tag_Done.Active = isRunning;
        BTN_confirm.IsEnabled = !isRunning;
    }

    protected override void Created() => WhenTapped(BTN_confirm, () => Payments.Pay(new Purchase(row.Price, $"{row.Id}", row.Name!, [])));
}
