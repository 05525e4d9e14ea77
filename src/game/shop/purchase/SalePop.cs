/*
 * Shows one pack and sells it for money or crystals, as its Cost_type says. Initial must have
 * stored the pack before Pop or Draw runs, for both read it. Pop starts the countdown and Draw
 * fills in the rest. A tap goes through Packs.Pay for money, or straight to the server with
 * SalesRQ for crystals.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A pack, opened on the shelf before it is paid: all that is in it, how often it can be had, and until when.</summary>
public sealed class SalePop : BasePopWindow
{
    private const int TwoColumnsFrom = 4;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_confirm/TX_BuyPrice")] private Label TX_BuyPrice = null!;
    [Child("BTN_confirm/Img_Diamond")] private Node Img_Diamond = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("TX_Limit")] private Label TX_Limit = null!;
    [Child("CountDown")] private Node CountDown = null!;
    [Child("CountDown/TX_CountDown")] private Label TX_CountDown = null!;
    [Child("OncePanel/Img_Line")] private Node Img_Line = null!;
    [Child("Img_Item")] private PictureWidget Img_Item = null!;
    [Child("OncePanel/SV_GainDaily/Grid_Gain")] private Grid Grid_Gain = null!;

    private RuleConf_sales pack = null!;

    protected override bool ClosesBeside => true;

    private bool IsForMoney => pack.Cost_type == (int)ShopItem.Cost.RMB;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        pack = (RuleConf_sales)extra!;
    }

    public override void Pop()
    {
        base.Pop();
        // Ends the countdown of an earlier opening, so that two never write the same label.
        StopRoutines();
        var end = SaleTimes.EndOf(pack);
        CountDown.Active = end is not null;
        if (end is { } time) StartRoutine(ShopItem.Count(TX_CountDown, time, Close));
    }

    public override void Draw()
    {
        var (bought, goods) = (GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.GetBuyTime(pack.Code), Packs.GoodsOf(pack));
        TX_Name.Text = pack.Name ?? "";
        // Must agree with Purse.Write, which moves the number 20 aside for this picture: a price
        // of 6 reads "6" at 20 for crystals, "6 元" at 0 for money.
        Img_Diamond.Active = !IsForMoney;
        Purse.Write(TX_BuyPrice, pack.Price, IsForMoney);
        TX_Limit.Text = ShopItem.LimitText("每日限购", (ShopItem.Limit)pack.Limit_type, bought, pack.Limit_num);
        Img_Line.Active = goods.Count >= TwoColumnsFrom;
        // A pack whose code doesn't begin with TH borrows a picture by price: 6 shows the picture
        // named 60.
        Img_Item.Picture = GM.asset.getTexture(pack.Code!.StartsWith("TH", StringComparison.Ordinal) ? pack.Code : $"{pack.Price * 10}", Config.Path_Texture_Item);
        Img_Item.MakePixelPerfect();
        // One bought of one allowed turns the button off. Only crystals are compared with what she
        // owns.
        BTN_confirm.IsEnabled = bought < pack.Limit_num && (IsForMoney || Players.Client.Money >= pack.Price);
        SaleItem.List(Grid_Gain, goods);
    }

    protected override void Created() => WhenTapped(BTN_confirm, () =>
    {
        // Packs.Pay runs Draw after it has dealt with the sale record, so the limit and the button
        // are worked out anew.
        if (IsForMoney) Packs.Pay(this, pack, Draw);
        else Ask(new SalesRQ { SalesCode = pack.Code }, () =>
        {
            GM.sound.Play(Purse.Sound);
            GM.facade.Send(Notices.ShowBubble, $"购买特惠 {pack.Name} 成功");
        });
    });
}
