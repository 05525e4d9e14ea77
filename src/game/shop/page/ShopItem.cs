/*
 * Shows one offer in a grid whose cells are used again for other offers. Whoever fills a cell
 * calls Clear first and then the setters, some of which depend on order: SetTag puts out the limit
 * tag, so SetLimit has to follow it, and EnableBuy(true) after SetLimit would open a sold-out
 * offer again. A cell owns at most one running countdown, which is stopped before another starts
 * and when the cell is disabled. LimitText and Count are static and hold nothing of the cell, so
 * other views can use them.
 */
using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>One thing in the drawer of the shop. The same cells show the goods of all three tabs.</summary>
public sealed class ShopItem : BaseGO
{
    private const int RiseHeight = 24;
    private const float RiseDelay = 0.03f;

    [Child("tag_time")] private Node tag_time = null!;
    [Child("tag_hot")] private Node tag_hot = null!;
    [Child("tag_limit")] private Node tag_limit = null!;
    [Child("expiredTime")] private Node expiredTime = null!;
    [Child("expiredTime/TX_expiredTime")] private Label TX_expiredTime = null!;
    [Child("buyButton")] private Node buyButton = null!;
    [Child("buyButton/Btn_buy")] private Button Btn_buy = null!;
    [Child("buyButton/Btn_buy/TX_Price")] private Label TX_Price = null!;
    [Child("buyButton/Btn_buy/TX_Buy")] private Label TX_Buy = null!;
    [Child("buyButton/Btn_buy/Img_DIAMOND")] private Sprite Img_DIAMOND = null!;
    [Child("CountDown")] private Node CountDown = null!;
    [Child("CountDown/TX_countDown")] private Label TX_countDown = null!;
    [Child("TX_Limit")] private Label TX_Limit = null!;
    [Child("TX_ItemName")] private Label TX_ItemName = null!;
    [Child("Img_item")] private PictureWidget Img_item = null!;
    [Child("Img_Gift")] private Sprite Img_Gift = null!;

    private Routine? countDownEnumerator;
    /// <summary>
    /// Kept so that SetCost can write the price again once the currency has changed; the two
    /// setters may come in either order.
    /// </summary>
    private int price;
    private Cost cost;

    public enum Interact { BuyButton, ExpiredTime }

    public enum Limit { Nil, All, Day }

    /// <summary>
    /// Rows carry these as numbers and ShopUI casts them, so the order of the names counts: 0 Nil,
    /// 1 RMB, 2 Diamond. The same goes for Limit and Tag.
    /// </summary>
    public enum Cost { Nil, RMB, Diamond }

    public enum BG { Common, MonthCard }

    public enum Tag { None, Hot, Time }

    public void SetItemName(string? name) => TX_ItemName.Text = name ?? "";

    public void SetPrice(int price)
    {
        this.price = price;
        Purse.Write(TX_Price, price, isMoney: cost == Cost.RMB);
    }

    public void SetItemImg(string name)
    {
        Img_item.Picture = GM.asset.getTexture(name, Config.Path_Texture_Item);
        if (Img_item.Picture is null) Log.Info("cannot find Img " + name);
        Img_item.MakePixelPerfect();
    }

    public void SetBG(BG bg) => Get<Sprite>()!.EXP_SetSprite(bg == BG.MonthCard ? "月卡_底" : "水晶界面底");

    public void SetTag(Tag tag)
    {
        tag_limit.Active = false;
        tag_time.Active = tag == Tag.Time;
        tag_hot.Active = tag == Tag.Hot;
    }

    public void SetCost(Cost cost)
    {
        this.cost = cost;
        Img_DIAMOND.Node.Active = cost == Cost.Diamond;
        TX_Price.Node.Active = cost is Cost.RMB or Cost.Diamond;
        TX_Buy.Node.Active = cost == Cost.Nil;
        SetPrice(price);
    }

    public void SetGift(int giftNum)
    {
        Img_Gift.Node.Active = giftNum != 0;
        if (giftNum == 0) return;

        // The amount is part of the sprite's name: 60 asks for 送60.
        Img_Gift.EXP_SetSprite($"送{giftNum.ToString()}");
        Img_Gift.MakePixelPerfect();
    }

    public void SetOnclick(Action handler) => Btn_buy.onClick.Set(handler);

    public void EnableBuy(bool enable) => Btn_buy.IsEnabled = enable;

    public void SetLimit(Limit limitType, int buyTimes, int maxTimes)
    {
        tag_limit.Active = limitType != Limit.Nil;
        TX_Limit.Text = LimitText("每天限购", limitType, buyTimes, maxTimes);
        // This can switch the button off but not on, so one disabled for want of money stays so.
        // Clear passes 0 of 0, which would count as sold out but for the test for Nil.
        if (limitType != Limit.Nil && buyTimes >= maxTimes) EnableBuy(false);
    }

    public void SetInteract(Interact interact)
    {
        buyButton.Active = interact == Interact.BuyButton;
        expiredTime.Active = interact == Interact.ExpiredTime;
        if (interact == Interact.ExpiredTime) TX_expiredTime.Text = $"剩余 {MonthCard.DaysLeft.ToString()} 天";
    }

    public void EnalbeCountDown(bool enable, DateTime downTime = default, Action? callback = null)
    {
        // Otherwise the countdown of the cell's last offer would go on writing into the same
        // label.
        countDownEnumerator?.Stop();
        CountDown.Active = enable;
        if (enable) countDownEnumerator = StartRoutine(Count(TX_countDown, downTime, callback));
    }

    /// <summary>
    /// Name, picture, price and tap handler stay from the last use, so whoever fills the cell has
    /// to set them.
    /// </summary>
    public void Clear()
    {
        SetTag(Tag.None);
        SetBG(BG.Common);
        SetGift(0);
        SetCost(Cost.RMB);
        SetInteract(Interact.BuyButton);
        EnableBuy(true);
        SetLimit(Limit.Nil, 0, 0);
        EnalbeCountDown(false);
    }

    /// <summary>Comes up from below, a little later than the cells before it.</summary>
    public void Rise(int index)
    {
        var (fade, rise) = (Get<AlphaTween>()!, Get<PositionTween>()!);
        // The present place is taken as the goal, so the grid must have been laid out before.
        rise.to = Node.Position;
        rise.from = rise.to - new Vector3(0, RiseHeight, 0);
        // The cell with index 3 starts 0.09 seconds late.
        fade.delay = rise.delay = RiseDelay * index;
        fade.ResetToOrigin();
        fade.PlayForward();
        rise.ResetToOrigin();
        rise.PlayForward();
    }

    /// <param name="daily">How the text of a daily limit begins.</param>
    public static string LimitText(string daily, Limit limit, int buyTimes, int maxTimes) =>
        limit == Limit.Nil ? "" : $"{(limit == Limit.Day ? daily : "限购")}{maxTimes.EXP_Int2ChineseInt()}次({buyTimes}/{maxTimes})";

    /// <summary>Counts down to the end of a sale, once a second.</summary>
    public static IEnumerator Count(Label label, DateTime downTime, Action? callback)
    {
        // The server's time is read anew each round, so late ticks don't add up. With an end
        // already past, no text is written and the callback comes straight away.
        while (GameManager.ServerTime < downTime)
        {
            label.Text = (downTime - GameManager.ServerTime).ToWords() + "下架";
            yield return Yielders.GetWaitForSeconds(1);
        }

        // The callback may lead to this very cell being cleared and filled again, which stops this
        // routine, so nothing may have to follow it.
        callback?.Invoke();
    }

    protected override void InitialAction() { }

    protected override void Disabled() => countDownEnumerator?.Stop();
}
