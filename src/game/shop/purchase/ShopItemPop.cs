using Orvane.Engine;

namespace Orvane;

/// <summary>Something that is bought for crystals.</summary>
/// <param name="ShowMoney">The player sees what she has; she is not at the shop, where that stands above.</param>
public sealed record ShopItemVO(RuleConf_items Row, bool ShowMoney);

/// <summary>A single thing in the lamplight: what it is, what it brings, what it costs.</summary>
public sealed class ShopItemPop : BasePopWindow
{
    private const int maxItemLength = 80;
    private const int maxGainItemLength = 50;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_confirm/TX_BuyPrice")] private Label TX_BuyPrice = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("TX_Des")] private Label TX_Des = null!;
    [Child("gain/TX_GainName")] private Label TX_GainName = null!;
    [Child("gain/TX_GainNum")] private Label TX_GainNum = null!;
    [Child("gain/Img_GainItem")] private PictureWidget Img_GainItem = null!;
    [Child("thing/Img_Item")] private PictureWidget Img_Item = null!;

    private RuleConf_items row = null!;

    protected override bool ClosesBeside => true;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        row = ((ShopItemVO)extra!).Row;
        SaleItem.Show(Img_Item, $"{row.Code}_{row.Num}", maxItemLength);
        SaleItem.Show(Img_GainItem, row.Code!, maxGainItemLength);
        TX_BuyPrice.Text = row.Price.ToString();
        TX_Name.Text = row.Name ?? "";
        TX_Des.Text = row.Item_desc ?? "";
        TX_GainName.Text = row.Code!.EXP_DecryptNeed2ItemName() ?? "";
        TX_GainNum.Text = $"X {row.Num}";
    }

    public override void Draw() => BTN_confirm.IsEnabled = Players.Client.Money >= row.Price;

    protected override void Created() => WhenTapped(BTN_confirm, () => Ask(new BuyItemRQ { Id = row.Id, Num = 1 }, () =>
    {
        GM.sound.Play(Purse.Sound);
        // It hops on its shelf.
        var hop = Img_Item.Get<PositionTween>()!;
        hop.ResetToOrigin();
        hop.PlayForward();
        GM.facade.Send(Notices.ShowBubble, $"道具：{row.Name}，购买成功");
    }));
}
