/*
 * Runs the shop page: three tabs that share one grid of ShopItem cells. Display counts the purses
 * and goes to SwitchTo, which lights the tab and hands its rows to Fill; Fill clears each cell and
 * lets FillPay, FillItem or FillDiscount dress it. Two fields steer the drawing: curPage is the
 * tab that is wanted, shown the one whose rows were last laid out since the page opened. Where
 * they differ, the list starts at the top and the cells rise; where they agree, it is a mere
 * refresh. Taps on the goods pass the guard in OnClick and then lead to a payment or a sheet.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The stall in the lamp street: crystals for money, packs, and single things. It can be visited from a battle, too.</summary>
public sealed class ShopUI : FadingPage
{
    private const string OpenSound = "YX087";
    private const float CountTime = 0.4f;

    /// <summary>
    /// Loaded when a grid is first filled, then shared by all tabs.
    /// </summary>
    private readonly LazyProperty<Node> cell = new(static () => GM.asset.loadModuleComPrefab("shop", "ShopItem"));

    [Child("edge/shop/top/gold/TX_Gold")] private Label TX_Gold = null!;
    [Child("edge/shop/top/crystals/TX_Money")] private Label TX_Money = null!;
    [Child("edge/shop/top/BTN_Back")] private Button BTN_Back = null!;
    [Child("edge/shop/tabs/switchToPay")] private Sprite switchToPay = null!;
    [Child("edge/shop/tabs/switchToDiscount")] private Sprite switchToDiscount = null!;
    [Child("edge/shop/tabs/switchToItem")] private Sprite switchToItem = null!;
    [Child("edge/shop/sv_Item")] private ScrollView sv_Item = null!;
    [Child("edge/shop/sv_Item/Grid_Item")] private Grid Grid_Item = null!;

    /// <summary>
    /// Nil from the opening until the first Fill. Count and Fill tell a fresh page from a refresh
    /// by it.
    /// </summary>
    private PageName shown;

    /// <summary>The tabs.</summary>
    public enum PageName { Nil, Pay, Discount, Item }

    /// <summary>The tab that shows when the page opens.</summary>
    public PageName curPage { get; private set; }

    protected override Action? BackAction => Leave;

    private static ShopProxy Proxy => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!;

    /// <summary>Leads to the shop, wherever the player is.</summary>
    /// <param name="page">None: the tab that she saw last.</param>
    public static void GoTo(PageName page = PageName.Nil)
    {
        if (GM.facade.RetrieveMediator(Pages.Shop)?.ViewComponent is not ShopUI shop) return;

        // Has to come before the page is drawn, since Display goes by curPage. SetCurPage itself
        // draws nothing.
        if (page != PageName.Nil) shop.SetCurPage(page);
        // The way back leads to where she came from, not to the shop itself.
        if (shop.interactive_self) shop.Display();
        else PageManager.GoTo(Pages.Shop);
    }

    public void SetCurPage(PageName pageName) => curPage = pageName;

    /// <summary>Offers props in the middle of a battle.</summary>
    public static void ShowMultyItemPop(int itemID)
    {
        if (Proxy.GetItemRuleByID(itemID) is { } row) Sheets.Open<MultyShopItemPop>(new ShopItemVO(row, ShowMoney: true));
        else Log.Error("该ID对应的商品不存在");
    }

    public override void Open()
    {
        // Makes the next drawing a first one: purses without counting, list at the top, cells
        // rising.
        shown = PageName.Nil;
        base.Open();
        GM.sound.Play(OpenSound);
    }

    public override void Display()
    {
        if (!Node.Active || GameManager.GetPlayerData() is not { } player) return;

        // Both purses come before SwitchTo, because Fill sets shown, and Count needs to find it
        // still Nil on a fresh page.
        Count(TX_Gold, player.Gold);
        Count(TX_Money, player.Money);
        SwitchTo(curPage);
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        WhenTapped(BTN_Back, Leave);
        WhenTapped(switchToPay.Node, () => SwitchTo(PageName.Pay));
        WhenTapped(switchToDiscount.Node, () => SwitchTo(PageName.Discount));
        WhenTapped(switchToItem.Node, () => SwitchTo(PageName.Item));
    }

    private static void Leave()
    {
        if (!GM.inPkModule)
        {
            GM.facade.Send(Notices.OpenBars);
            PageManager.Instance?.ShowLastPage();
            return;
        }

        // In a battle the notices go out after the page has changed, and the bars are not opened.
        PageManager.Instance?.ShowLastPage();
        GM.facade.Send(Notices.HideMainUI);
        GM.facade.Send(Notices.PkMoney);
    }

    // What she has just opened the page with stands there at once; what she pays or gets is counted.
    private void Count(Label purse, int now)
    {
        // A count still running would write into the same label. Its half-way number stays there
        // and is where the new count begins.
        Tween.Kill(purse);
        // With 500 on the label and 380 now, it runs down from 500. On a fresh page, or with a
        // text that is no number, both ends are the same.
        var before = shown == PageName.Nil || !int.TryParse(purse.Text, out var last) ? now : last;
        Tween.Value(before, number => purse.Text = number.ToString(), now, CountTime).Id(purse).Play();
    }

    private void SwitchTo(PageName page)
    {
        // Nil is what curPage holds until a tab has been chosen, so the packs are the first tab by
        // default.
        if (page == PageName.Nil) page = PageName.Discount;
        switchToPay.EXP_SetSprite(page == PageName.Pay ? "水晶_亮" : "水晶_暗");
        switchToDiscount.EXP_SetSprite(page == PageName.Discount ? "特惠_亮" : "特惠_暗");
        switchToItem.EXP_SetSprite(page == PageName.Item ? "物品_亮" : "物品_暗");
        // Set before any filling, as Fill and the callback below compare with it.
        curPage = page;
        switch (page)
        {
            case PageName.Pay: Fill(Proxy.Shop.Rule_money, FillPay); break;
            case PageName.Item: Fill(Proxy.Shop.Rule_item, FillItem); break;
            default:
                // The packs may have to be waited for, and the goods of another tab must not stand
                // under this one meanwhile. On a refresh the old cells stay, so nothing flickers.
                if (shown != page) Utils.AdjItemNum(0, Grid_Item, cell!);
                Packs.Know(this, () =>
                {
                    // She may have gone to another tab before the answer came; then it is dropped.
                    // What is on sale is judged now, not when the tab was tapped.
                    if (curPage == page) Fill(Proxy.Shop.Rule_discount.FindAll(static pack => SaleTimes.IsOnSale(pack, GameManager.ServerTime)), FillDiscount);
                });
                break;
        }
    }

    private void Fill<T>(List<T> rows, Action<ShopItem, T> fill)
    {
        Utils.AdjItemNum(rows.Count, Grid_Item, cell!);
        for (var i = 0; i < rows.Count; i++)
        {
            var item = Grid_Item.Node.ChildAt(i)!.Get<ShopItem>()!;
            item.Node.Active = true;
            // The cell may come from another tab, with its tag, limit, background or countdown
            // still on it.
            item.Clear();
            fill(item, rows[i]);
        }

        // Rise takes each cell's place as its goal, so the layout has to be done first.
        Grid_Item.Reposition();
        // New data are no reason to lose the place in the list.
        if (shown == curPage) return;

        shown = curPage;
        sv_Item.ResetPosition();
        for (var i = 0; i < rows.Count; i++) Grid_Item.Node.ChildAt(i)!.Get<ShopItem>()!.Rise(i);
    }

    /// <summary>
    /// No SetCost here: Clear has left the cell at RMB.
    /// </summary>
    private void FillPay(ShopItem item, RuleConf_pay row)
    {
        item.SetPrice(row.Price);
        item.SetItemImg(row.Base_num.ToString());
        item.SetItemName($"{row.Base_num} {"money".EXP_DecryptNeed2ItemName()}");
        item.SetGift(row.Give_num);
        item.SetTag((ShopItem.Tag)row.Status);
        // The label and the purchase name give the base amount, the goods the whole: 60 with a
        // gift of 6 is called 60 and carries 66.
        OnClick(item, () => Payments.Pay(new Purchase(row.Price, $"{row.Id}", $"{row.Base_num} 光耀水晶", [new NeedVO("money", $"{row.Base_num + row.Give_num}")])));
    }

    private void FillItem(ShopItem item, RuleConf_items row)
    {
        item.SetPrice(row.Price);
        item.SetItemName(row.Num > 1 ? $"{row.Name} x{row.Num}" : row.Name);
        item.SetItemImg($"{row.Code}_{row.Num}");
        item.SetTag((ShopItem.Tag)row.Status);
        item.SetCost((ShopItem.Cost)row.Cost_type);
        // The card sets aside what was set above: Nil hides the price and shows the plain buy
        // text. While a card runs, its days stand in place of the button. The return keeps the tap
        // from being handed to Buy.
        if (row.Code == MonthCard.Code)
        {
            if (MonthCard.IsRunning) item.SetInteract(ShopItem.Interact.ExpiredTime);
            item.SetBG(ShopItem.BG.MonthCard);
            item.SetCost(ShopItem.Cost.Nil);
            OnClick(item, () => Sheets.Open<MoonCardPop>(new MoonCardVO(row)));
            return;
        }

        if (row.Cost_type == (int)ShopItem.Cost.Diamond) item.EnableBuy(row.Price <= Players.Client.Money);
        OnClick(item, () => Buy(row));
    }

    private void FillDiscount(ShopItem item, RuleConf_sales row)
    {
        item.SetPrice(row.Price);
        item.SetItemName(row.Name);
        item.SetTag((ShopItem.Tag)row.Status);
        item.SetCost((ShopItem.Cost)row.Cost_type);
        item.SetItemImg(row.Code!);
        // Has to stand before SetLimit. The other way round, a full purse would switch on a pack
        // that has been bought as often as allowed.
        if (row.Cost_type == (int)ShopItem.Cost.Diamond) item.EnableBuy(Players.Client.Money >= row.Price);
        item.SetLimit((ShopItem.Limit)row.Limit_type, Proxy.GetBuyTime(row.Code), row.Limit_num);
        // Without an end there is no countdown, and Clear has already hidden it.
        if (SaleTimes.EndOf(row) is { } end) item.EnalbeCountDown(true, end, () =>
        {
            // Draws the tab again, so that the filter in SwitchTo leaves out the pack whose time
            // is up.
            if (curPage == PageName.Discount) SwitchTo(PageName.Discount);
        });
        OnClick(item, () => Sheets.Open<SalePop>(row));
    }

    private static void Buy(RuleConf_items row)
    {
        // Only what costs RMB goes to Payments. For the rest the code decides, by case: item7
        // opens the sheet with a number to choose, Item7 the one for a single thing.
        if (row.Cost_type == (int)ShopItem.Cost.RMB) Payments.Pay(new Purchase(row.Price, $"{row.Id}", row.Name!, [new NeedVO(row.Code!, $"{row.Num}")]));
        else if (row.Code!.StartsWith("item", StringComparison.Ordinal)) Sheets.Open<MultyShopItemPop>(new ShopItemVO(row, ShowMoney: false));
        else Sheets.Open<ShopItemPop>(new ShopItemVO(row, ShowMoney: false));
    }

    private void OnClick(ShopItem item, Action action) => item.SetOnclick(() =>
    {
        // Checked at the tap, not when the cell is filled. A tap during a request or a payment is
        // dropped without a word, so nothing is ordered twice by tapping fast.
        if (Interactive && !Sheets.IsAsking(this) && !Payments.IsBusy) action();
    });
}

/// <summary>Redraws the shop, and tells whoever wanted a pack that it is gone.</summary>
public sealed class ShopMediator : Mediator
{
    public ShopMediator() : base(Pages.Shop) => On(Notices.DiscountChecked, static isOnSale =>
    {
        if (!isOnSale) GM.facade.Send(Notices.ShowBubble, "该特惠已下架");
    });
}
