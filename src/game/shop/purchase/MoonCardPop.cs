using Orvane.Engine;

namespace Orvane;

/// <summary>The month card as it is offered.</summary>
/// <param name="GainOnce">What comes at the purchase, besides its days.</param>
public sealed record MoonCardVO(RuleConf_items Card, params IReadOnlyList<NeedVO> GainOnce);

/// <summary>The month card: what comes every day stands there before the price.</summary>
public sealed class MoonCardPop : BasePopWindow
{
    private const int OneColumn = 3;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_confirm/TX_BuyPrice")] private Label TX_BuyPrice = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("TX_Limit")] private Label TX_Limit = null!;
    [Child("Tag_Done")] private Node Tag_Done = null!;
    [Child("DailyPanel/Grid_GainDaily")] private Grid Grid_GainDaily = null!;
    [Child("OncePanel/Grid_GainOnce")] private Grid Grid_GainOnce = null!;
    [Child("OncePanel/Img_Line")] private Node Img_Line = null!;
    [Child("OncePanel/days")] private Node days = null!;

    private RuleConf_items row = null!;

    protected override bool ClosesBeside => true;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        (row, var once) = (MoonCardVO)extra!;
        TX_Name.Text = row.Name ?? "";
        Purse.Write(TX_BuyPrice, row.Price, isMoney: true);
        SaleItem.List(Grid_GainDaily, Costs.CardDay.EXP_DecryptNeed2NeedVOs());
        SaleItem.List(Grid_GainOnce, once);
        days.Active = once.Count == 0;
        Img_Line.Active = once.Count > OneColumn;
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
