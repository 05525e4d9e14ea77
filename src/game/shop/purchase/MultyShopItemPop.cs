/*
 * Lets the player choose how many of a prop to buy and sends the order. Initial takes the offer
 * and starts at one; taps and held buttons go through Change, which keeps the number in range and
 * calls Draw for the price and the confirm button. Buy sends the number and, on success, closes
 * the sheet. ShowMoney marks the offer made in a battle: it shows the purse, picks another picture
 * and sends a notice after the purchase.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Props for the battle: how many, and at once what they cost together.</summary>
public sealed class MultyShopItemPop : BasePopWindow
{
    private const string TEXTUREPATH = "shop";
    private const float Swell = 1.12f;

    [Child("BTN_confirm")] private Button BTN_confirm = null!;
    [Child("BTN_cancle")] private Button BTN_cancle = null!;
    [Child("BTN_Add")] private Button BTN_Add = null!;
    [Child("BTN_Sub")] private Button BTN_Sub = null!;
    [Child("GO_Money")] private Node GO_Money = null!;
    [Child("GO_Money/TX_Money")] private Label TX_Money = null!;
    [Child("GO_Money/BTN_AddMoney")] private Button BTN_AddMoney = null!;
    [Child("TX_BuyNum")] private Label TX_BuyNum = null!;
    [Child("TX_BuyPrice")] private Label TX_BuyPrice = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("TX_Des")] private Label TX_Des = null!;
    [Child("Img_Item")] private PictureWidget Img_Item = null!;

    private ShopItemVO vo = null!;
    /// <summary>
    /// One routine for both buttons, so adding and subtracting can't run at the same time.
    /// </summary>
    private Routine? counting;
    /// <summary>
    /// Runs from 0 to Limits.BoughtAtOnce; Change refuses any step beyond.
    /// </summary>
    private int buyNum;

    protected override bool ClosesBeside => true;

    private int cost => buyNum * vo.Row.Price;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (ShopItemVO)extra!;
        buyNum = 1;
        TX_Name.Text = vo.Row.Name ?? "";
        TX_Des.Text = vo.Row.Item_desc ?? "";
        Img_Item.Picture = GM.asset.getTexture(vo.ShowMoney ? vo.Row.Code! : $"{vo.Row.Code}_{vo.Row.Num}", TEXTUREPATH);
        Img_Item.MakePixelPerfect();
        GO_Money.Active = vo.ShowMoney;
    }

    public override void Draw()
    {
        TX_BuyNum.Text = buyNum.ToString();
        TX_BuyPrice.Text = cost.ToString();
        TX_Money.Text = Players.Client.Money.ToString();
        // 0 can be chosen and costs nothing, which any purse could pay, so it needs a test of its
        // own.
        BTN_confirm.IsEnabled = buyNum > 0 && Players.Client.Money >= cost;
    }

    public override void Push()
    {
        base.Push();
        // A button still held down must not go on counting after this.
        counting?.Stop();
    }

    protected override void Created()
    {
        Counts(BTN_Add, 1);
        Counts(BTN_Sub, -1);
        WhenTapped(BTN_cancle, Close);
        WhenTapped(BTN_confirm, Buy);
        WhenTapped(BTN_AddMoney, () =>
        {
            Close();
            ShopUI.GoTo(ShopUI.PageName.Pay);
        });
    }

    private void Counts(Button button, int step)
    {
        WhenTapped(button, () => Change(step));
        EventListener.Of(button.Node).onPress = (_, isDown) =>
        {
            // Comes with the press as well as the release, so letting go ends the counting even
            // when the sheet is no longer interactive.
            counting?.Stop();
            if (isDown && interactive) counting = StartRoutine(Config.Coroutine.HoldCoroutine(() => Change(step)));
        };
    }

    private void Change(int step)
    {
        if (buyNum + step is < 0 or > Limits.BoughtAtOnce) return;

        buyNum += step;
        Draw();
        // The number jumps to 112 percent and shrinks back within 0.1 seconds.
        TX_BuyNum.Node.Scale = new Vector3(Swell, Swell, 1);
        ScaleTween.Begin(TX_BuyNum.Node, 0.1f, Vector3.One);
    }

    private void Buy()
    {
        // The number may still be changed while the answer is awaited; the message has to name
        // what was ordered.
        var number = buyNum;
        Ask(new BuyItemRQ { Id = vo.Row.Id, Num = number }, () =>
        {
            GM.sound.Play(Purse.Sound);
            // Num counts packs, the message pieces: 3 of a row with 5 each reads x15.
            GM.facade.Send(Notices.ShowBubble, $"道具：{vo.Row.Name} x{number * vo.Row.Num}，购买成功");
            Close();
            if (vo.ShowMoney) GM.facade.Send(Notices.BuyLevelProp);
        });
    }
}
