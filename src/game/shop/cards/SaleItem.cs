using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>A pack on its shelf: its price, or the stamp once it has been bought as often as it can be today.</summary>
public sealed class SaleItem : Script
{
    [Child("btn")] private Button buyBtn = null!;
    [Child("btn/Label")] private Label price = null!;
    [Child("icon")] private Node doneIconGO = null!;

    public RuleConf_sales curDiscount { get; set; } = null!;

    private bool hasDoneBuy => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.GetBuyTime(curDiscount.Code) >= curDiscount.Limit_num;

    public void SetInfo()
    {
        Node.Active = true;
        Purse.Write(price, curDiscount.Price, isMoney: true);
        doneIconGO.Active = hasDoneBuy;
        buyBtn.Node.Active = !hasDoneBuy;
    }

    protected override void Created() => buyBtn.onClick.Set(() => Packs.Pay(Node.Above<ISheet>()!, curDiscount, SetInfo));
}
